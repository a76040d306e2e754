/*
 * Draws a small round lamp for one input, or the placeholder text when its state is not available.
 * The clock is requested as running only for an input that is both available and active, and its
 * hook stands before the early return so that the hooks keep their order when availability
 * changes.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Mover, useFlowAnimationClock } from '@/components/flow/motion';
import { statusColors } from '@/components/panel/panelColors';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';

const SIZE = 7;
const PULSE_MS = 1300;
/**
 * Indexes 0, 1 and 2 become the positions 0, 0.5 and 1. Opacity starts and ends at 1, so a repeat
 * joins without a jump.
 */
const pulse = [1, 0.2, 1].map((opacity, index) => ({ at: index / 2, x: 0, y: 0, opacity }));

/** An input's lamp: it pulses while the input is on. */
export function ContactIndicator({ active, available }: { active: boolean; available: boolean }) {
  const { t } = useTranslation();
  const clock = useFlowAnimationClock(active && available);
  if (!available) return <Text kind="label">{DEVICE_EMPTY_TEXT}</Text>;
  const dot = <View style={{ width: SIZE, height: SIZE, borderRadius: SIZE / 2, backgroundColor: statusColors[active ? 'online' : 'offline'] }} />;
  return (
    <View role="img" aria-label={t(`device-v2.smartPanel.switch.${active ? 'closed' : 'open'}`)}>
      {active ? (
        <Mover frames={pulse} clock={clock} period={PULSE_MS} phase={0}>
          {dot}
        </Mover>
      ) : (
        dot
      )}
    </View>
  );
}
