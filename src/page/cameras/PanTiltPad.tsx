/*
 * Draws a round pad with four sides and turns touches on it into start and stop orders for the
 * camera. A press lives in a ref from begin to end, and every way of finishing it leads through
 * the same end function: lifting the finger, sliding off the side, leaving the app, switching the
 * camera or the pad, unmounting. The colouring is not kept here but reported to the parent and
 * read back as the active direction.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { AppState, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Svg, { Circle, Path } from 'react-native-svg';
import { Icon } from '@/components/ui/Icon';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { directionAt, drawSectors, PAD_HUB, PAD_SIZE, type createSectorPath, type PtzDirection } from './pad';

/** How far one press of a key or a screen reader turns the camera. */
const NUDGE_MS = 500;

const chevrons = { up: 'chevron-up', right: 'chevron-right', down: 'chevron-down', left: 'chevron-left' } as const;
/**
 * Half of what a 44 wide arrow leaves over goes on each side of it, which puts the arrow in the
 * middle of its edge. The 44 must match the chevron style below.
 */
const places = {
  up: { top: 0, left: (PAD_SIZE - 44) / 2 },
  right: { right: 0, top: (PAD_SIZE - 44) / 2 },
  down: { bottom: 0, left: (PAD_SIZE - 44) / 2 },
  left: { left: 0, top: (PAD_SIZE - 44) / 2 },
} as const;

export type PanTiltProps = {
  selectedDeviceId: string | undefined;
  isPtzEnabled: boolean;
  onTogglePtzEnabled: () => void;
  ptzActive: PtzDirection | null;
  onPtzActiveChange: (direction: PtzDirection | null) => void;
  /** Each "start" is followed by one "stop", told to the same function: it ends what it began, whatever is shown by then. */
  onPtz: (direction: PtzDirection, action: 'start' | 'stop') => void;
  createSectorPath: typeof createSectorPath;
};

/** Turns the camera for as long as a finger rests on one of its sides. */
export function PanTiltPad({ selectedDeviceId, isPtzEnabled, onTogglePtzEnabled, ptzActive, onPtzActiveChange, onPtz, createSectorPath }: PanTiltProps) {
  const { t } = useTranslation();
  // A ref and not state, because the gesture, the timer and the effects must see the current press
  // at once, from whichever render they were made in.
  const press = useRef<{ direction: PtzDirection; end: () => void }>(null);

  // The ref is emptied before the press is told to end, so a second call finds nothing and sends
  // no second stop.
  const end = () => {
    const held = press.current;
    press.current = null;
    held?.end();
  };
  const begin = (direction: PtzDirection | null) => {
    // A touch outside the four sides, a switched-off pad or a press already under way starts
    // nothing, so two presses can't overlap.
    if (!direction || !isPtzEnabled || press.current) return;
    press.current = {
      direction,
      // Keeps the direction and the callbacks of the render in which the press began. If the
      // parent passes new ones meanwhile, the stop still goes where the start went.
      end: () => {
        onPtzActiveChange(null);
        onPtz(direction, 'stop');
      },
    };
    onPtzActiveChange(direction);
    onPtz(direction, 'start');
  };

  // Nothing happens when the effect runs; the work is in its cleanup, which React calls before the
  // next run and on unmount. A camera switched under a resting finger is therefore stopped first.
  useEffect(() => end, [selectedDeviceId, isPtzEnabled]);
  useEffect(() => {
    // In the background the lifting of the finger may go unnoticed, and the camera would keep
    // turning. The end function of the first render will do here, since it reads nothing but the
    // ref.
    const subscription = AppState.addEventListener('change', (state) => state !== 'active' && end());
    return () => subscription.remove();
  }, []);

  // Fingers don't reach the arrow buttons, as the layer around them lets touches through to the
  // gesture. A nudge has no release to wait for, so a timer ends it after 500 ms.
  const nudge = (direction: PtzDirection) => {
    begin(direction);
    setTimeout(end, NUDGE_MS);
  };

  const hold = Gesture.Pan()
    .minDistance(0)
    .runOnJS(true)
    .onBegin(({ x, y }) => begin(directionAt(x, y, false)))
    .onUpdate(({ x, y }) => {
      // Sliding off the side ends the press, and sliding on to another side starts no new one:
      // begin is called only when a finger comes down. The end that follows on lifting then finds
      // nothing left to do.
      if (press.current && directionAt(x, y, true) !== press.current.direction) end();
    })
    .onFinalize(end);

  return (
    <View style={{ width: PAD_SIZE, height: PAD_SIZE }}>
      <GestureDetector gesture={hold} touchAction="none" userSelect="none">
        <View style={[StyleSheet.absoluteFill, { opacity: isPtzEnabled ? 1 : 0.5 }]}>
          <View pointerEvents="none" style={StyleSheet.absoluteFill}>
            <Svg width={PAD_SIZE} height={PAD_SIZE}>
              <Circle cx={PAD_SIZE / 2} cy={PAD_SIZE / 2} r={PAD_SIZE / 2} fill="#000" />
              {drawSectors(createSectorPath).map(({ direction, path }) => (
                <Path key={direction} d={path} fill={direction === ptzActive ? colors.highlight : '#000'} />
              ))}
            </Svg>
            {drawSectors(createSectorPath).map(({ direction }) => (
              <View key={direction} style={[styles.chevron, places[direction]]}>
                <Touchable label={t(`devices.cameraPtz.${direction}`)} disabled={!isPtzEnabled} onPress={() => nudge(direction)} style={styles.chevron}>
                  <Icon name={chevrons[direction]} color={direction === ptzActive ? colors.text : colors.highlight} />
                </Touchable>
              </View>
            ))}
          </View>
        </View>
      </GestureDetector>
      <View style={styles.hub}>
        <Touchable aria-pressed={isPtzEnabled} label={t('devices.cameraPtz.pad')} onPress={onTogglePtzEnabled} style={styles.button}>
          <Icon name="pan" size={32} color={isPtzEnabled ? colors.highlight : colors.text} />
        </Touchable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chevron: { position: 'absolute', width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  hub: { position: 'absolute', left: (PAD_SIZE - PAD_HUB) / 2, top: (PAD_SIZE - PAD_HUB) / 2, width: PAD_HUB, height: PAD_HUB },
  button: {
    flex: 1,
    alignItems: 'center',
    borderRadius: PAD_HUB / 2,
    backgroundColor: 'rgba(255,255,255,0.2)',
    boxShadow: '0 2px 8px rgba(0,0,0,0.5)',
  },
});
