/*
 * Shows one day's curves in a card, with LoadState deciding from the query and isEmpty whether the
 * chart or a message appears.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import LineChart from '@/components/charts/LineChart';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { LoadState } from '@/components/ui/LoadState';
import type { Asked } from '@/queries/asked';

/**
 * Taken from the chart's own props so the two can't drift apart; everything besides `of` and
 * `isEmpty` is handed on to LineChart unchanged.
 */
type Props = Pick<React.ComponentProps<typeof LineChart>, 'times' | 'series' | 'unitLeft' | 'unitRight' | 'fixedRightTickValues' | 'fixedRightTickLabels'> & {
  of: Asked;
  isEmpty: boolean;
};

/** The lines of one day, or why there are none. */
export function CurveCard({ of, isEmpty, ...chart }: Props) {
  const { t } = useTranslation('smartHome');
  return (
    <View style={{ flex: 1, margin: 12, marginTop: 0, padding: 12, borderRadius: 14, backgroundColor: DEVICE_V2_INNER_SURFACE_BG }}>
      <LoadState of={of} isEmpty={isEmpty} emptyText={t('暂无历史曲线数据')}>
        <LineChart height={240} {...chart} />
      </LoadState>
    </View>
  );
}
