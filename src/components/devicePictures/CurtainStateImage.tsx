/*
 * Draws a curtain or shutter over its backdrop and animates a mask that cuts the covering away.
 * One shared value, progress, runs from 0 for closed to 1 for open; the black mask rectangles take
 * their size from it. White mask areas keep the drawing, black ones hide it, and the backdrop lies
 * outside the mask, so it appears in the gap.
 */
import { useEffect, useId } from 'react';
import Animated, { useAnimatedProps, useSharedValue, withTiming, type EasingFunction } from 'react-native-reanimated';
import { Defs, G, Mask, Rect } from 'react-native-svg';
import type { SmartHomePicture } from '@/models/smartHome/pictures';
import { DeviceSvg } from './DeviceSvg';
import { backdrops, drawings } from './drawings';

export type CurtainState = 'on' | 'off' | 'default';

/**
 * 'default' gives 0 as 'off' does, so an unknown state looks closed.
 */
const curtainStateProgress = (state: CurtainState) => (state === 'on' ? 1 : 0);

const AnimatedRect = Animated.createAnimatedComponent(Rect);

/** The openings were measured on a picture 176 wide; the drawings are 120 wide. */
const UNIT = 120 / 176;

type Props = {
  source: SmartHomePicture;
  typeId: string;
  state: CurtainState;
  size: number;
  duration?: number;
  easing?: EasingFunction;
};

/** A curtain that opens and closes: window curtains from the middle, shutters from below. */
export function CurtainStateImage({ source, typeId, state, size, duration = 600, easing }: Props) {
  const maskId = `curtain-state-${useId().replaceAll(':', '')}`;
  const target = curtainStateProgress(state);
  // Starting at the target means that the first render shows no movement; later changes of state
  // run from the current value.
  const progress = useSharedValue(target);
  useEffect(() => {
    progress.value = withTiming(target, { duration, ...(easing && { easing }) });
  }, [progress, target, duration, easing]);

  const isWindow = typeId === 'smartWindowCurtain';
  // The left gap grows from the middle: at progress 1 it starts at 60 - 40.9 = 19.1 and is 40.9
  // wide.
  const left = useAnimatedProps(() => ({ x: 60 - 60 * UNIT * progress.value, width: 60 * UNIT * progress.value }));
  const right = useAnimatedProps(() => ({ width: 60 * UNIT * progress.value }));
  // y and height change together to keep the lower edge at 169 * UNIT, about 115.2, while the
  // upper edge rises to 28.6.
  const shutter = useAnimatedProps(() => ({ y: (169 - 127 * progress.value) * UNIT, height: 127 * UNIT * progress.value }));

  return (
    <DeviceSvg size={size}>
      {(paint) => (
        <>
          {backdrops[source]?.(paint)}
          <Defs>
            <Mask id={maskId} x={0} y={0} width={120} height={120} maskUnits="userSpaceOnUse">
              <Rect width={120} height={120} fill="#FFFFFF" />
              {isWindow ? (
                <>
                  <AnimatedRect animatedProps={left} y={2 * UNIT} height={120} fill="#000000" />
                  <AnimatedRect animatedProps={right} x={60} y={2 * UNIT} height={120} fill="#000000" />
                </>
              ) : (
                <AnimatedRect animatedProps={shutter} x={13 * UNIT} width={150.5 * UNIT} fill="#000000" />
              )}
            </Mask>
          </Defs>
          <G mask={`url(#${maskId})`}>{drawings[source](paint)}</G>
        </>
      )}
    </DeviceSvg>
  );
}
