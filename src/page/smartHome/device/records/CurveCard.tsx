import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import LineChart from '@/components/charts/LineChart';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/constants';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceNoData } from '@/components/devicePage/DeviceNoData';

type Props = Pick<React.ComponentProps<typeof LineChart>, 'times' | 'series' | 'unitLeft' | 'unitRight' | 'fixedRightTickValues' | 'fixedRightTickLabels'> & {
  state: 'loading' | 'failed' | 'empty' | 'ready';
  onRetry: () => void;
};

/** The lines of one day, or why there are none. */
export function CurveCard({ state, onRetry, ...chart }: Props) {
  const { t } = useTranslation('smartHome');
  return (
    <View style={{ flex: 1, margin: 12, marginTop: 0, padding: 12, borderRadius: 14, backgroundColor: DEVICE_V2_INNER_SURFACE_BG }}>
      {state === 'ready' ? (
        <LineChart height={240} {...chart} />
      ) : (
        <View style={StyleSheet.absoluteFill}>
          {state === 'loading' ? (
            <DeviceLoading size="small" />
          ) : (
            <DeviceNoData text={t('暂无历史曲线数据')} onRetry={state === 'failed' ? onRetry : undefined} />
          )}
        </View>
      )}
    </View>
  );
}
