import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { getPanelStatus, getPanelType, panelMetric, panelNumber, type PanelIndicators, type PanelTypeKey } from '@/models/panel/panel';

export type PanelIndicator = {
  id: string;
  type?: PanelTypeKey;
  /** The service's own name for it. */
  name: string;
  cost: string;
  costUnit: string;
  power: string;
  powerUnit: string;
  /** What the site gains by, or loses by; left out where nothing flows. */
  isUp?: boolean;
};

/** Cost and power of each kind of device, the solar panels first. They are known only while the panel is online. */
export function listPanelIndicators(data: PanelIndicators | null | undefined): PanelIndicator[] {
  const isOnline = getPanelStatus(data) === 'online';
  const indicators = readRecords(data?.indicatorList).map((row, index): PanelIndicator => {
    const type = getPanelType(row.type);
    const power = isOnline ? panelNumber(row.power) : null;
    return {
      id: `${toText(row.type)}-${index}`,
      type,
      name: toText(row.typeName),
      cost: panelMetric(isOnline ? row.cost : null),
      costUnit: toText(row.costUnit),
      power: panelMetric(power === null ? null : Math.abs(power)),
      powerUnit: toText(row.powerUnit) || 'kW',
      ...(type && power && { isUp: type === 'grid' ? power < 0 : power > 0 }),
    };
  });
  return [...indicators.filter(({ type }) => type === 'pv'), ...indicators.filter(({ type }) => type !== 'pv')];
}
