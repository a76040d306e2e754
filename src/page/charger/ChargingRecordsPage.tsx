/*
 * Lists a charger's past charges as cards in a paged list. The route gives the device id, the
 * query gives the pages and the total, and PagedSections draws one ChargingRecordCard for each
 * record. The cards hold no state and do no calculation on times or amounts: the record's texts
 * are shown as they come.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { PagedSections } from '@/components/ui/PagedSections';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import { getChargingRecordStatusTone, type ChargingRecord } from '@/models/charger/records';
import { useChargingRecords } from '@/queries/charger';

/** The charges that are over, latest first. */
export function ChargingRecordsPage() {
  const { t } = useTranslation();
  const { deviceId } = useTextParams<'deviceId'>();
  const records = useChargingRecords(toText(deviceId));
  // The header counts records.total, not the rows loaded so far, so with 20 rows of 57 it says 57.
  // It is left out while there are no rows, which keeps a count from standing above the empty
  // text. Each row is identified by the record's id, so ids must differ within the list.
  return (
    <Screen scroll={false} title={t('device-v2.chargingPileFeatures.chargingRecords.title')}>
      <PagedSections
        list={records}
        idOf={({ id }) => id}
        emptyText={t('device-v2.chargingPileFeatures.chargingRecords.empty')}
        endText={t('home.noMore')}
        header={
          records.items.length > 0 ? (
            <Text kind="label" tone="secondary">
              {t('device-v2.chargingPileRecords.total', { count: records.total })}
            </Text>
          ) : undefined
        }
        renderItem={(record) => <ChargingRecordCard record={record} />}
      />
    </Screen>
  );
}

/**
 * One charge, top to bottom: the date, the start and end with the duration between them, a reason
 * if the record has one, and the energy.
 */
function ChargingRecordCard({ record }: { record: ChargingRecord }) {
  const { t } = useTranslation();
  // Values fill the gaps in a text, such as the reason in 'abnormalReason'; most texts here have
  // none.
  const say = (key: string, values: Record<string, string> = {}) => t(`device-v2.chargingPileRecords.${key}`, values);
  const { date, startTime, endTime, duration, status, statusDisplay, abnormalReason, energy } = record;
  // A clock time above its label, shared by both ends of the charge so that they look alike.
  const time = (clock: string, label: string) => (
    <View style={{ alignItems: 'center', gap: 2 }}>
      <Text kind="title" figures>
        {clock}
      </Text>
      <Text kind="caption" tone="secondary">
        {label}
      </Text>
    </View>
  );
  // The status word and the reason take their colour from the same status, so they match. The
  // energy row needs a bare label, but its text is one that also has room for the amount. The
  // amount is filled in as nothing and a colon left at the end is cut, in its plain or full-width
  // form: 'Energy: ' becomes 'Energy'. A colon elsewhere in the text stays.
  return (
    <Card style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <Icon name="lightning-bolt" size={18} color={colors.accent} />
        <Text strong flex={1}>
          {say('charging')}
        </Text>
        <Text kind="label" tone="secondary" figures>
          {date}
        </Text>
      </View>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 }}>
        {time(startTime, say('startCharging'))}
        <View style={{ flex: 1, alignItems: 'center', gap: 4 }}>
          <Text kind="caption" figures textAlign="center">
            {duration}
          </Text>
          <View style={{ width: 56, borderTopWidth: 1, borderStyle: 'dashed', borderColor: colors.textFaint }} />
          <Text kind="caption" color={getChargingRecordStatusTone(status)}>
            {statusDisplay}
          </Text>
        </View>
        {time(endTime, say('endCharging'))}
      </View>
      {abnormalReason && (
        <Text kind="label" color={getChargingRecordStatusTone(status)}>
          {say('abnormalReason', { reason: abnormalReason })}
        </Text>
      )}
      <View style={{ flexDirection: 'row', justifyContent: 'space-between', paddingTop: 10, borderTopWidth: 1, borderColor: colors.line }}>
        <Text kind="label" tone="secondary">
          {say('totalEnergy', { energy: '' }).replace(/[:：]\s*$/, '')}
        </Text>
        <Text kind="label" strong figures>
          {energy}
        </Text>
      </View>
    </Card>
  );
}
