import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { formatNowKey, shiftDayKey } from '@/lib/siteTime';
import { useSiteStore } from '@/stores/site';
import { Icon, type IconName } from '../ui/Icon';
import { Touchable } from '../ui/Touchable';

type Props = {
  /** "YYYY-MM-DD", in the calendar of the site. */
  day: string;
  onChange: (day: string) => void;
  /** The first day on offer; none: any number of days back. */
  earliest?: string;
  /** Ends with the site's today. */
  maxToday?: boolean;
  /** Opens a calendar; `label` says so, with the day that is chosen. */
  onPress: () => void;
  label: string;
  /** The day as the page writes it. */
  children: ReactNode;
};

/** One day, with those beside it a tap away and a calendar behind it. */
export function DayStepper({ day, onChange, earliest, maxToday = true, onPress, label, children }: Props) {
  const { t } = useTranslation('smartHome');
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const isFirst = earliest !== undefined && day <= earliest;
  const isLast = maxToday && day >= formatNowKey('day', siteTimezone);
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
      <Step icon="chevron-left" label={t('smartLock.previousDay')} disabled={isFirst} onPress={() => onChange(shiftDayKey(day, -1))} />
      <Touchable label={label} onPress={onPress} style={{ flex: 1, alignItems: 'center' }}>
        {children}
      </Touchable>
      <Step icon="chevron-right" label={t('smartLock.nextDay')} disabled={isLast} onPress={() => onChange(shiftDayKey(day, 1))} />
    </View>
  );
}

function Step({ icon, ...button }: { icon: IconName; label: string; disabled: boolean; onPress: () => void }) {
  return (
    <Touchable {...button} style={{ alignItems: 'center' }}>
      <Icon name={icon} color={colors.text} />
    </Touchable>
  );
}
