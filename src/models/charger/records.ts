/*
 * Turns a loosely typed charge record into texts ready to show, with "-" where a text is empty,
 * and picks the colour for its status.
 */
import { colors } from '@/lib/colors';
import { firstText, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';

type ChargingRecordStatus = 'charging' | 'completed' | 'abnormal';

/** One charge, in the service's own words. */
export type ChargingRecord = {
  id: string;
  date: string;
  duration: string;
  startTime: string;
  endTime: string;
  status: ChargingRecordStatus;
  statusDisplay: string;
  abnormalReason?: string;
  energy: string;
};

export function toChargingRecord(record: Loose): ChargingRecord {
  const shown = (value: unknown) => toText(value) || '-';
  // The comparison is strict: only the numbers 0 and 1 count, so the text "1" or a missing status
  // becomes "abnormal".
  const status: ChargingRecordStatus = record.status === 0 ? 'charging' : record.status === 1 ? 'completed' : 'abnormal';
  // `abnormalReason` exists as a key only on an abnormal record, as "-" when no reason came; empty
  // energy reads "0kWh", not "-".
  return {
    id: firstText(record.chargingRecordId, record.id),
    date: shown(record.date),
    duration: shown(record.durationDisplay),
    startTime: shown(record.startTimeDisplay),
    endTime: shown(record.endTimeDisplay),
    status,
    statusDisplay: shown(record.statusDisplay),
    ...(status === 'abnormal' && { abnormalReason: shown(record.stopReason) }),
    energy: `${toText(record.energyKwh) || 0}kWh`,
  };
}

export const getChargingRecordStatusTone = (status: ChargingRecordStatus) => (status === 'abnormal' ? colors.bad : colors.good);
