/*
 * Draws curtains and, separately, what can be seen once they open. The shapes of each pair line
 * up, because CurtainStateImage cuts gaps into the covering at fixed places; moving a shape here
 * can mean changing the mask there.
 */
import { Path, Rect } from 'react-native-svg';
import type { Drawing } from './DeviceSvg';

/** Curtains cover what is drawn behind them, so that they can be seen to open. */
export const windowBehind: Drawing = ({ glass }) => (
  <>
    <Rect x={17} y={20} width={86} height={84} rx={4} fill="#CBD6E2" />
    <Rect x={23} y={26} width={74} height={72} rx={2} fill={glass} />
    <Path d="M60 26 V98 M23 62 H97" stroke="#CBD6E2" strokeWidth={4} />
    <Path d="M6 11 H114" stroke="#6C7A8D" strokeWidth={5} strokeLinecap="round" />
  </>
);

/**
 * The rail is the same as in windowBehind, so it looks unbroken where the mask cuts this one away.
 * Fully open, about 11 units of cloth remain at each side.
 */
export const windowCurtain: Drawing = ({ shell, steel }) => (
  <>
    <Path d="M8 12 H60 V110 Q54 106 47 110 T34 110 T21 110 T8 110 Z M60 12 H112 V110 Q105 106 99 110 T86 110 T73 110 T60 110 Z" fill={shell} />
    <Path d="M21 16 V106 M34 16 V106 M47 16 V106 M73 16 V106 M86 16 V106 M99 16 V106" stroke="#A7B5C5" strokeWidth={3.5} strokeLinecap="round" />
    <Path d="M60 12 V108" stroke={steel} strokeWidth={2.5} />
    <Path d="M6 11 H114" stroke="#6C7A8D" strokeWidth={5} strokeLinecap="round" />
  </>
);

/**
 * The opening has the same bounds as the shutter's slats.
 */
export const doorwayBehind: Drawing = ({ glass }) => (
  <>
    <Rect x={9} y={24} width={102} height={90} fill={glass} />
    <Path d="M9 114 L40 84 H80 L111 114 Z" fill="#FFFFFF" opacity={0.09} />
  </>
);

/**
 * The box ends at 28, just above the highest edge of the gap at 28.6, so it stays when the shutter
 * is open.
 */
export const rollerShutter: Drawing = ({ shell, steel }) => (
  <>
    <Rect x={9} y={24} width={102} height={90} fill={shell} />
    <Path d="M9 42 H111 M9 56 H111 M9 70 H111 M9 84 H111 M9 98 H111" stroke="#9DACBD" strokeWidth={3} />
    <Rect x={3} y={24} width={6} height={91} rx={2} fill={steel} />
    <Rect x={111} y={24} width={6} height={91} rx={2} fill={steel} />
    <Rect x={2} y={6} width={116} height={22} rx={7} fill={steel} />
    <Rect x={2} y={6} width={116} height={18} rx={7} fill={shell} />
  </>
);
