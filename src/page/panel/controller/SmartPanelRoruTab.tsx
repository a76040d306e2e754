/*
 * Loads one panel's controller and lays it out as a scrolling page that a pull refreshes. The
 * controller query governs the outer request state, while the inputs and the device details are
 * given queries of their own, so each section follows its own request inside the page. Values come
 * prepared in the record; what remains here is to translate them, pick their colours and put a
 * placeholder where a reading is marked as not available.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { FittingText } from '@/components/ui/FittingText';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { ControllerInfoRow, SmartPanelRoruRecord } from '@/models/panel/controller';
import { getSmartPanelStatusColor } from '@/models/panel/strategyWords';
import type { Asked } from '@/queries/asked';
import { refreshPanel, usePanelController, type PanelId } from '@/queries/panel';
import { usePull } from '@/queries/useLiveQuery';
import { ContactIndicator } from './ContactIndicator';

/**
 * Shared prefix of the translation keys used here, so a group and a value can be appended to it.
 */
const OWN = 'device-v2.smartPanel';

/** The panel's controller: its load, its inputs, and what it is. */
export function SmartPanelRoruTab({ panel }: { panel: PanelId }) {
  // The record can still be missing while the controller query is pending, which is why Controller
  // is mounted only once it is there and may read its fields without checks.
  const { record, controller, inputs, brief } = usePanelController(panel);
  const pull = usePull(() => refreshPanel(panel));
  return (
    <DeviceScroll pull={pull}>
      <PanelRequestState query={controller} minHeight={360}>
        {record && <Controller record={record} inputs={inputs} brief={brief} />}
      </PanelRequestState>
    </DeviceScroll>
  );
}

/**
 * Taken from the hook's return type, so the two queries stay in step with it; record is declared
 * apart because here it must be present.
 */
type ControllerProps = Pick<ReturnType<typeof usePanelController>, 'inputs' | 'brief'> & { record: SmartPanelRoruRecord };

/**
 * Builds the page from a loaded record. The header card is left out when both its lines are empty,
 * and the details section when it has no rows, whereas the inputs' section is shown even without
 * contacts so that its query state has a place. The contact count waits for inputs.data, so that
 * no count appears before the inputs have been read. Contact keys join id and index, which keeps
 * them distinct even if two contacts share an id.
 */
function Controller({ record, inputs, brief }: ControllerProps) {
  const { t } = useTranslation();
  const { deviceName, model, operatingSystem, firmwareVersion, dryContacts, deviceInfo } = record;
  // The Set drops a model equal to the device name and the filter drops empty parts: "A" and "A"
  // give "A", "A" and "B" give "A · B", and two empty values give an empty title.
  const title = [...new Set([deviceName, model])].filter(Boolean).join(' · ');
  // The version is tested before it is translated, so a missing one leaves no label without a
  // number and no stray separator.
  const subtitle = [operatingSystem, firmwareVersion && t(`${OWN}.roru.firmware`, { version: firmwareVersion })].filter(Boolean).join(' · ');
  return (
    <>
      {(title || subtitle) && (
        <PanelCard>
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 }}>
            <View style={{ width: 48, height: 48, borderRadius: 10, alignItems: 'center', justifyContent: 'center', backgroundColor: '#17772E' }}>
              <Text strong kind="caption">
                RORU
              </Text>
            </View>
            <View style={{ flex: 1, gap: 4 }}>
              <Text strong>{title}</Text>
              <Text kind="caption" tone="secondary">
                {subtitle}
              </Text>
            </View>
          </View>
        </PanelCard>
      )}
      <View style={{ flexDirection: 'row', gap: 8 }}>
        <Metric label={t(`${OWN}.roru.cpu`)}>{record.cpuAvailable && `${record.cpuUsage}${record.cpuUnit}`}</Metric>
        <Metric label={t(`${OWN}.roru.memory`)}>{record.memoryAvailable && `${record.memoryUsed}/${record.memoryTotal}${record.memoryUnit}`}</Metric>
        <Metric label={t(`${OWN}.roru.communication`)} color={getSmartPanelStatusColor(record.communicationStatus)}>
          {record.communicationStatusAvailable && t(`${OWN}.status.${record.communicationStatus}`)}
        </Metric>
      </View>
      <Section title={t(`${OWN}.roru.dryContacts`)} detail={inputs.data && t(`${OWN}.roru.contactCount`, { count: dryContacts.length })} query={inputs}>
        {dryContacts.map(({ id, nameKey, displayName, active, statusAvailable }, index) => (
          <Row key={`${id} ${index}`} label={id} isFirst={index === 0}>
            <Text kind="label" flex={1} textAlign="right">
              {displayName ?? t(`${OWN}.roru.contacts.${nameKey}`, { defaultValue: '' })}
            </Text>
            <ContactIndicator active={active} available={statusAvailable} />
          </Row>
        ))}
      </Section>
      {deviceInfo.length > 0 && (
        <Section title={t(`${OWN}.roru.deviceInfo`)} query={brief}>
          {deviceInfo.map(({ key, ...row }, index) => (
            <Row key={key} label={t(`${OWN}.roru.info.${row.labelKey}`)} isFirst={index === 0}>
              <InfoValue {...row} />
            </Row>
          ))}
        </Section>
      )}
    </>
  );
}

/** Where the service has no words, the record holds the names of ours. */
const ownWords: Record<string, string> = { communicationStatus: 'status', runMode: 'runMode', strategy: 'strategy' };

/**
 * Shows one detail at the right of its row. A status, where the row has one, decides the colour;
 * the wording depends on labelKey alone, so the two are independent.
 */
function InfoValue({ labelKey, value, status }: Omit<ControllerInfoRow, 'key'>) {
  const { t } = useTranslation();
  // For labelKey "runMode" and value "x" the key ends in "runMode.x", and "x" itself is shown if
  // there is no translation. A labelKey outside the table gives undefined, and the value is then
  // shown as it came.
  const group = ownWords[labelKey];
  return (
    <Text kind="label" flex={1} textAlign="right" color={status ? getSmartPanelStatusColor(status) : colors.text}>
      {group ? t(`${OWN}.${group}.${value}`, { defaultValue: value }) : value}
    </Text>
  );
}

/**
 * Callers pass `available && text`, so children is false when a reading is missing. Both false and
 * an empty string give the placeholder in the quiet colour, so a status colour never lands on a
 * placeholder. A usage of 0 still shows, because it arrives as text such as "0%".
 */
const Metric = ({ label, color = colors.text, children }: { label: string; color?: string; children: string | false }) => (
  <PanelCard style={{ flex: 1 }}>
    <View style={{ gap: 6, padding: 12 }}>
      <FittingText tone="secondary" fontSize={12} minimumFontSize={9} lineHeight={16}>
        {label}
      </FittingText>
      <FittingText strong figures fontSize={15} minimumFontSize={9} lineHeight={20} color={children ? color : colors.quiet}>
        {children || DEVICE_EMPTY_TEXT}
      </FittingText>
    </View>
  </PanelCard>
);

/**
 * Title and detail stand outside the request state, so the heading stays in place whatever the
 * query is doing; only the children are handed to it.
 */
const Section = ({ title, detail, query, children }: { title: string; detail?: string; query: Asked; children: ReactNode }) => (
  <PanelCard>
    <View style={{ padding: 16 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, paddingBottom: 8 }}>
        <Text role="heading" aria-level={2} strong flex={1}>
          {title}
        </Text>
        <Text kind="caption" tone="secondary">
          {detail}
        </Text>
      </View>
      <PanelRequestState query={query} minHeight={88}>
        {children}
      </PanelRequestState>
    </View>
  </PanelCard>
);

/**
 * The dividing line belongs to the upper edge of a row, so the first row goes without one and none
 * trails after the last.
 */
const Row = ({ label, isFirst, children }: { label: string; isFirst: boolean; children: ReactNode }) => (
  <View style={{ minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: isFirst ? 0 : 1, borderColor: colors.line }}>
    <Text kind="label" tone="secondary">
      {label}
    </Text>
    {children}
  </View>
);
