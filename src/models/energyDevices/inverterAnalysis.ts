/*
 * Describes which figures the analysis of an inverter shows for each type of energy, and fills
 * them from the service's statistics. The `types` table drives the rest: the list of choices, the
 * default, the number sent to the service and the metrics to read. buildInverterAnalysis picks a
 * type and reads its figures from the records by period, and getMetricTextKey later turns a
 * metric's label into a text key.
 */
import { toDeviceDisplayText } from '@/lib/displayText';
import { isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { EleStatisticsType } from '@/services/api/energyDevice';

type Period = 'day' | 'month' | 'total';
/**
 * `period` picks the record in the answer, `field` the figure within it, and `label` is what
 * getMetricTextKey takes apart.
 */
type InverterAnalysisMetricSpec = { period: Period; field: string; label: string };

export type InverterAnalysisMetric = { label: string; value: string; unit: string };
export type InverterAnalysisGroup = { key: string; label: string; items: InverterAnalysisMetric[] };
export type InverterAnalysis = { topGroups: InverterAnalysisGroup[] };

const metric = (period: Period, field: string, label: string): InverterAnalysisMetricSpec => ({ period, field, label });

/**
 * The first entry is also the default and the fallback for unknown keys, so the order matters. `as
 * const` keeps the keys literal, from which InverterAnalysisType is made.
 */
const types = [
  {
    key: 'pv',
    type: 1,
    metrics: [
      metric('day', 'generation', 'todayGeneration'),
      metric('month', 'generation', 'monthGeneration'),
      metric('total', 'generation', 'totalGeneration'),
    ],
  },
  {
    key: 'battery',
    type: 2,
    metrics: [
      metric('day', 'charge', 'dayCharge'),
      metric('day', 'discharge', 'dayDischarge'),
      metric('month', 'charge', 'monthCharge'),
      metric('month', 'discharge', 'monthDischarge'),
      metric('total', 'charge', 'totalCharge'),
      metric('total', 'discharge', 'totalDischarge'),
    ],
  },
  {
    key: 'grid',
    type: 3,
    metrics: [
      metric('day', 'purchase', 'dayPurchase'),
      metric('day', 'sold', 'daySold'),
      metric('month', 'purchase', 'monthPurchase'),
      metric('month', 'sold', 'monthSold'),
      metric('total', 'purchase', 'totalPurchase'),
      metric('total', 'sold', 'totalSold'),
    ],
  },
  {
    key: 'load',
    type: 4,
    // The service has one name for what is generated and what is consumed.
    metrics: [
      metric('day', 'generation', 'dayConsumption'),
      metric('month', 'generation', 'monthConsumption'),
      metric('total', 'generation', 'totalConsumption'),
    ],
  },
] as const satisfies { key: string; type: EleStatisticsType; metrics: InverterAnalysisMetricSpec[] }[];

export type InverterAnalysisType = (typeof types)[number]['key'];

export const INVERTER_ANALYSIS_TYPES = types.map(({ key }) => ({ key, label: key }));
export const DEFAULT_INVERTER_ANALYSIS_TYPE: InverterAnalysisType = types[0].key;

const buildAnalysisMetric = (record: unknown, field: string, label: string): InverterAnalysisMetric => {
  // A period that is missing or no record is read as an empty one, so its metrics still appear,
  // with an empty-value text.
  const values: Loose = isRecord(record) ? record : {};
  // The unit sits beside the figure under a derived name: `generation` has its unit in
  // `generationUnit`.
  return { label, value: toDeviceDisplayText(values[field]), unit: toText(values[`${field}Unit`]) };
};

/**
 * The keys are the part of a label after its period, capital included. A new kind of figure needs
 * an entry here, or its label is shown untranslated.
 */
const textKeys = new Map([
  ['Generation', 'Power'],
  ['Charge', 'Charging'],
  ['Discharge', 'Discharging'],
  ['Purchase', 'Purchase'],
  ['Sold', 'Sale'],
  ['Consumption', 'ConsumedEle'],
]);

/** The text key of a metric's label; a label without one shows as it is. */
export function getMetricTextKey(label: string): string {
  // "dayCharge" splits into "day" and "Charge" and gives "device-v2.analysis.todayCharging";
  // "today" and "day" thus share their texts. A label that does not match leaves `figure` empty,
  // which finds no text.
  const [, period, figure = ''] = /^(today|day|month|total)(\w+)$/.exec(label) ?? [];
  const text = textKeys.get(figure);
  return text ? `device-v2.analysis.${period === 'day' ? 'today' : period}${text}` : label;
}

/**
 * An unknown key falls back to pv instead of failing, for the number and the metrics alike.
 */
const findType = (typeKey: string) => types.find(({ key }) => key === typeKey) ?? types[0];

/** What the service calls a type. */
export const getAnalysisTypeNumber = (typeKey: string): EleStatisticsType => findType(typeKey).type;

export function buildInverterAnalysis(data: Loose, typeKey: string): InverterAnalysis {
  const { key, metrics } = findType(typeKey);
  // The group carries the key of the type that was found, which differs from `typeKey` after a
  // fallback.
  return { topGroups: [{ key, label: key, items: metrics.map(({ period, field, label }) => buildAnalysisMetric(data[period], field, label)) }] };
}
