/*
 * Shows an inverter's figures for a chosen type, with pills above them to change the type. The
 * card keeps no state: the type, the figures, the waiting and the failure all come from the
 * parent, and a press on a pill goes back to it through onChange. Figures, when given, win over
 * the spinner and the text for no data. A failure notice is added below whatever else is shown.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PillChoice } from '@/components/chartControls/PillChoice';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { getMetricTextKey, INVERTER_ANALYSIS_TYPES, type InverterAnalysisMetric, type InverterAnalysisType } from '@/models/energyDevices/inverterAnalysis';
import type { Asked } from '@/queries/asked';
import { Figure } from '../data/HeadlineCard';

/**
 * The fields can be set side by side, for example old metrics together with a failure; then the
 * figures stay and the notice appears under them.
 */
type Props = {
  type: InverterAnalysisType;
  /**
   * The pill moves only when the parent passes the new type back.
   */
  onChange: (type: InverterAnalysisType) => void;
  /** Undefined while there are none. */
  metrics?: InverterAnalysisMetric[];
  /**
   * Matters only without metrics: it chooses between the spinner and the text for no data.
   */
  isLoading: boolean;
  /** Given when the figures could not be read. */
  failed?: Asked;
};

/** What this inverter has done: today, this month and in total. */
export function TotalsCard({ type, onChange, metrics, isLoading, failed }: Props) {
  const { t } = useTranslation();
  return (
    <Card style={{ gap: 16 }}>
      <View style={{ alignItems: 'center' }}>
        <PillChoice
          look="pills"
          value={type}
          options={INVERTER_ANALYSIS_TYPES.map(({ key, label }) => ({ key, label: t(`device-v2.analysis.${label}`) }))}
          onChange={onChange}
        />
      </View>
      {metrics ? (
        <MetricRow items={metrics} />
      ) : (
        <View style={{ minHeight: 96, alignItems: 'center', justifyContent: 'center' }}>
          {isLoading ? (
            <CupertinoActivityIndicator size="small" />
          ) : (
            <Text kind="label" tone="secondary">
              {t('device-v2.analysis.noData')}
            </Text>
          )}
        </View>
      )}
      {failed && <LoadFailedNotice of={failed} />}
    </Card>
  );
}

/** Figures in rows of two. */
function MetricRow({ items }: { items: InverterAnalysisMetric[] }) {
  // Each figure takes half the width, so five figures make three rows. The space between the two
  // is padding inside each half, because a column gap would make a pair wider than the row and
  // wrap it. The label is the React key and must be unique within the list.
  const { t } = useTranslation();
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 }}>
      {items.map(({ label, value, unit }) => (
        <View key={label} style={{ width: '50%', gap: 2, paddingRight: 8 }}>
          <Figure value={value} unit={unit} color={colors.text} unitColor={colors.quiet} size={22} />
          <Text kind="caption" tone="secondary">
            {t(getMetricTextKey(label))}
          </Text>
        </View>
      ))}
    </View>
  );
}
