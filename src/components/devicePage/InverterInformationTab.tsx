/*
 * Loads the brief of the device named in the route and lists it in two cards: fixed rows, then the
 * additional ones from the service. The data comes either from the caller's loader or from the
 * signed-in user's site. Until there is a brief, the tab shows a spinner or an empty state. Name
 * and serial rows can be pressed, to rename the device or to copy the number.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { isDeviceEmptyText } from '@/lib/displayText';
import { toText } from '@/lib/text';
import { useDeviceBrief } from '@/queries/energyDevices';
import type { DeviceBrief } from '@/services/api/energyDevice';
import { useSelectedSiteId } from '@/stores/site';
import { useUser } from '@/stores/useUser';
import { getExtendRows, getFixedRows, getBriefStatusColor, type BriefRow } from './deviceBrief';
import { copySerial } from './copySerial';
import { DeviceLoading } from './DeviceLoading';
import { DeviceNameEditModal } from './DeviceNameEditModal';
import { DeviceNoData } from './DeviceNoData';
import { DeviceScroll } from './DeviceScroll';

/**
 * Replaces the dialog's default limit of 20.
 */
const NAME_LIMIT = 32;

type Props = {
  /** Nothing is loaded before. */
  isActive?: boolean;
  /** Reads the device in place of the site's list. */
  loadBrief?: () => Promise<DeviceBrief | null | undefined>;
  /** A refresh without a device keeps the one that is shown. */
  preserveDataOnRefresh?: boolean;
};

/** What a device is, whatever its kind: its name, its maker, and what the service adds. Chargers and panels show it, too. */
export function InverterInformationTab({ isActive = false, loadBrief, preserveDataOnRefresh = false }: Props) {
  const { t, i18n } = useTranslation();
  const { deviceId, deviceTypeId } = useTextParams<'deviceId' | 'deviceTypeId'>();
  const { user, siteTimezone } = useUser();
  const siteId = useSelectedSiteId();
  // A caller's loader is enough by itself; without one, both a token and a selected site are
  // needed.
  const canLoad = Boolean(loadBrief || (user.token && siteId));
  const asked = useDeviceBrief({ siteId, deviceId, deviceTypeId, loadBrief, enabled: isActive && canLoad });
  const { data, state, refresh, pull } = asked;
  const [isRenaming, setRenaming] = useState(false);

  const lastLoader = useRef(loadBrief);
  // Runs after every render and refreshes only when the loader is a different function. The first
  // run finds the same one and does nothing. Callers should keep the function's identity stable,
  // since an inline arrow would count as new each time they render.
  useEffect(() => {
    if (lastLoader.current !== loadBrief) void refresh();
    lastLoader.current = loadBrief;
  });

  const [kept, setKept] = useState(data);
  // Remembers the latest brief during render. The comparison ends the extra render: on the next
  // pass data equals kept, so nothing is set again. Empty data doesn't overwrite it.
  if (data && data !== kept) setKept(data);
  // If a refresh returns null, the remembered brief is shown only with preserveDataOnRefresh;
  // otherwise the empty state appears.
  const brief = data ?? (preserveDataOnRefresh ? kept : null);

  if (!brief) {
    // An inactive tab without a brief shows the spinner whatever the state. An active one that
    // can't load goes straight to the empty state, and without pull to refresh.
    if (isActive ? canLoad && state === 'loading' : true) return <DeviceLoading />;
    return (
      <DeviceScroll pull={canLoad ? pull : undefined}>
        <DeviceNoData text={t('device-v2.info.noData')} of={asked} />
      </DeviceScroll>
    );
  }

  // The list may lack the device and give another one, which must not be renamed.
  const isOwn = toText(brief.deviceId) === toText(deviceId) && toText(deviceId) !== '';
  const extendRows = getExtendRows(brief, i18n.language, siteTimezone);
  // The order of the checks matters: the device's own name opens the rename dialog, a serial with
  // content can be copied, and the rest is plain. Only rows with a field have labels that are
  // translation keys; other labels are shown as they are.
  const renderRow = (row: BriefRow) => {
    const label = row.field ? t(row.label) : row.label;
    if (row.field === 'deviceName' && isOwn) return <Row key={row.key} label={label} value={row.value} icon="pencil" onPress={() => setRenaming(true)} />;
    if (row.isSerial && !isDeviceEmptyText(row.value)) {
      return <Row key={row.key} label={label} value={row.value} icon="content-copy" onPress={() => void copySerial(row.value)} />;
    }
    // Passing undefined lets Row apply its default text colour.
    return <Row key={row.key} label={label} value={row.value} color={row.field === 'status' ? getBriefStatusColor(row.value) : undefined} />;
  };

  return (
    <DeviceScroll pull={pull}>
      <Rows>{getFixedRows(brief).map(renderRow)}</Rows>
      {extendRows.length > 0 && <Rows>{extendRows.map(renderRow)}</Rows>}
      <DeviceNameEditModal
        open={isRenaming}
        maxLength={NAME_LIMIT}
        siteId={siteId}
        device={{ deviceId: brief.deviceId, deviceName: brief.deviceName }}
        onRequestClose={() => setRenaming(false)}
      />
    </DeviceScroll>
  );
}

const Rows = ({ children }: { children: React.ReactNode }) => <Card style={{ padding: 0, paddingVertical: 6 }}>{children}</Card>;

type RowProps = { label: string; value: string; color?: string; icon?: IconName; onPress?: () => void };

function Row({ label, value, color = colors.text, icon, onPress }: RowProps) {
  const content = (
    <View style={{ minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 18 }}>
      <Text kind="label" tone="secondary" flexShrink={0} maxWidth="50%">
        {label}
      </Text>
      <Text kind="label" flex={1} textAlign="right" color={color}>
        {value}
      </Text>
      {icon && <Icon name={icon} size={16} color={colors.quiet} />}
    </View>
  );
  // Rows without an action stay outside Touchable, so they give no press feedback.
  return onPress ? <Touchable onPress={onPress}>{content}</Touchable> : content;
}
