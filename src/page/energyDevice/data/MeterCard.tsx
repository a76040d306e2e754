/*
 * Draws a meter's headline card in the colours of its power's direction. readMeterStatus reduces
 * the detail to a text and a state, and the state picks the one palette that paints the ground,
 * the icon, the pill and the figure. Label, value and unit come from the primary metric, so the
 * figure still shows when no direction is known.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import type { DeviceDetail } from '@/models/energyDevices/deviceDetail';
import { readMeterStatus } from './cardRules';
import { Figure, HeadlineCard } from './HeadlineCard';

/**
 * Keyed by the states readMeterStatus can return; a new state there needs an entry here and in
 * `words` below.
 */
const looks = {
  buying: {
    accent: '#60a5fa',
    title: '#dbeafe',
    unit: '#cbd5e1',
    tint: '#3b82f6',
    opacity: 0.24,
    pill: 'rgba(96,165,250,0.28)',
    border: 'rgba(96,165,250,0.28)',
  },
  selling: {
    accent: '#34d399',
    title: '#d1fae5',
    unit: '#bbf7d0',
    tint: '#10b981',
    opacity: 0.22,
    pill: 'rgba(52,211,153,0.3)',
    border: 'rgba(52,211,153,0.3)',
  },
  other: {
    accent: '#94a3b8',
    title: '#e2e8f0',
    unit: '#cbd5e1',
    tint: '#64748b',
    opacity: 0.22,
    pill: 'rgba(148,163,184,0.22)',
    border: 'rgba(148,163,184,0.24)',
  },
};

/** A meter's power, and which way it flows. */
export default function MeterCard({ detail }: { detail: DeviceDetail }) {
  const { t } = useTranslation();
  const status = readMeterStatus(detail);
  // Without a status the card takes the grey palette, and the pill is left out altogether.
  const look = looks[status?.state ?? 'other'];
  // Buying and selling are translated, while any other state keeps the service's own text:
  // "Feed-out" is read as buying and shows the words of grid.trade.
  const words = { buying: t('grid.trade'), selling: t('grid.sell'), other: status?.text };
  const { label, value, unit } = detail.primaryMetric;
  return (
    <HeadlineCard tint={look.tint} opacity={look.opacity}>
      <View style={{ position: 'absolute', top: -10, right: -22, opacity: 0.14 }}>
        <Icon name="lightning-bolt" size={124} color={look.accent} />
      </View>
      {status && (
        <View
          style={{
            alignSelf: 'center',
            paddingHorizontal: 12,
            paddingVertical: 4,
            borderRadius: 999,
            borderWidth: 1,
            borderColor: look.border,
            backgroundColor: look.pill,
          }}
        >
          <Text strong kind="label" textAlign="center" color={look.accent}>
            {words[status.state]}
          </Text>
        </View>
      )}
      <View style={{ flex: 1, justifyContent: 'flex-end', gap: 4 }}>
        <Text strong fontSize={15} lineHeight={20} color={look.title}>
          {label}
        </Text>
        <Figure value={value} unit={unit} color={look.accent} unitColor={look.unit} />
      </View>
    </HeadlineCard>
  );
}
