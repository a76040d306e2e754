/*
 * Shows the site counts as a row of buttons that also set the list's filter. Each counter is
 * translated into a filter value, which decides whether it is selected, whether it can be pressed
 * and which colour its number has. The filter itself belongs to the parent; a press only reports
 * the new choice.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { GradientFill } from '@/components/ui/GradientFill';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebouncedCallback } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText } from '@/lib/displayText';
import type { SiteStatistic } from '@/services/api/site';
import { getStatusAccentColor, toFilterStatus, type StatusFilter } from './siteStatus';

type Props = { statistics: SiteStatistic[]; filter: StatusFilter; onSelect: (filter: StatusFilter) => void };

/** How many sites there are of each status; a press shows only those. */
export function StatusCounters({ statistics, filter, onSelect }: Props) {
  const { t } = useTranslation();
  // The second tap of a double tap would take the choice back.
  const select = useDebouncedCallback(onSelect, 1000);
  // The placeholder has the height of the counters, so the list below does not jump when they
  // arrive.
  if (statistics.length === 0) {
    return (
      <View
        style={{
          height: 60,
          marginHorizontal: 16,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: 12,
          backgroundColor: colors.card,
        }}
      >
        <Text kind="label" tone="secondary">
          {t('home.noStatistics')}
        </Text>
      </View>
    );
  }
  // The scroll view must not grow in height, but its content may grow in width: a few counters
  // spread across the screen, and many scroll.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={{ flexGrow: 0 }}
      contentContainerStyle={{ flexGrow: 1, gap: 6, paddingHorizontal: 16 }}
    >
      {statistics.map((statistic, index) => {
        // The total gives an empty filter and an unknown counter gives null. Test for null here,
        // not for falsiness, or the total could no longer be pressed.
        const own = toFilterStatus(statistic);
        // The filter is never null, so an unknown counter is never drawn as selected.
        const isSelected = own === filter;
        const name = toDeviceDisplayText(statistic.statusName);
        const count = toDeviceDisplayText(statistic.count);
        // Pressing the selected counter clears the filter: with 3 active, a press on 3 reports an
        // empty value. The assertion on own holds because a counter with null is disabled. The
        // index serves as key because two counters may share a status or have none.
        return (
          <Touchable
            key={index}
            aria-pressed={isSelected}
            disabled={own === null}
            onPress={() => select(isSelected ? '' : own!)}
            style={{
              flexGrow: 1,
              minWidth: 52,
              height: 60,
              alignItems: 'center',
              justifyContent: 'center',
              paddingHorizontal: 6,
              borderRadius: 12,
              backgroundColor: colors.card,
              overflow: 'hidden',
            }}
          >
            {isSelected && <GradientFill from="#23B5FF" to="#178DFF" />}
            <Text kind="title" figures color={isSelected ? colors.text : getStatusAccentColor(own)}>
              {count}
            </Text>
            <Text fontSize={11} lineHeight={14} numberOfLines={1} color={isSelected ? colors.text : '$secondaryLabel'}>
              {name}
            </Text>
          </Touchable>
        );
      })}
    </ScrollView>
  );
}
