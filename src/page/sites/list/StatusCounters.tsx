import { useTranslation } from 'react-i18next';
import { Pressable, ScrollView, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { toDeviceDisplayText } from '@/lib/displayText';
import type { ContainerStatistic } from '@/services/api/site';
import { GradientFill } from './GradientFill';
import { getStatusAccentColor, toFilterStatus, type StatusFilter } from './siteStatus';

type Props = { statistics: ContainerStatistic[]; filter: StatusFilter; onSelect: (filter: StatusFilter) => void };

/** How many sites there are of each status; a press shows only those. */
export function StatusCounters({ statistics, filter, onSelect }: Props) {
  const { t } = useTranslation();
  if (statistics.length === 0) {
    return (
      <View
        style={{
          height: 60,
          marginHorizontal: 16,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: 12,
          backgroundColor: 'rgba(255,255,255,0.05)',
        }}
      >
        <Text kind="label" tone="secondary">
          {t('home.noStatistics')}
        </Text>
      </View>
    );
  }
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={{ flexGrow: 0 }}
      contentContainerStyle={{ flexGrow: 1, gap: 6, paddingHorizontal: 16 }}
    >
      {statistics.map((statistic, index) => {
        const own = toFilterStatus(statistic);
        const isSelected = own === filter;
        const name = toDeviceDisplayText(statistic.statusName);
        const count = toDeviceDisplayText(statistic.count);
        return (
          <Pressable
            key={index}
            role="button"
            aria-label={`${name}, ${count}`}
            aria-pressed={isSelected}
            disabled={own === null}
            onPress={() => onSelect(isSelected ? '' : own!)}
            style={({ pressed }) => ({
              flexGrow: 1,
              minWidth: 52,
              height: 60,
              alignItems: 'center',
              justifyContent: 'center',
              paddingHorizontal: 6,
              borderRadius: 12,
              backgroundColor: 'rgba(255,255,255,0.05)',
              overflow: 'hidden',
              opacity: pressed ? 0.7 : 1,
            })}
          >
            {isSelected && <GradientFill from="#23B5FF" to="#178DFF" direction="down" />}
            <Text kind="title" figures color={isSelected ? '#FFFFFF' : getStatusAccentColor(own)}>
              {count}
            </Text>
            <Text fontSize={11} lineHeight={14} numberOfLines={1} color={isSelected ? '#FFFFFF' : '$secondaryLabel'}>
              {name}
            </Text>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}
