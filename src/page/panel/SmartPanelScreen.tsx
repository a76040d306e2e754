/*
 * Puts together the page of one panel: four tabs, a menu and the dialog that deletes the device.
 * The route says which panel it is, and its brief serves twice: as a live query for the name in
 * the dialog, and through `loadBrief` for the information tab. The menu only opens the dialog; the
 * page is left once the dialog reports that it has completed.
 */
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AlarmCenterPage } from '@/components/alarms/AlarmCenterPage';
import { DeleteDeviceModal } from '@/components/devicePage/DeleteDeviceModal';
import { InverterInformationTab } from '@/components/devicePage/InverterInformationTab';
import { DevicePage } from '@/components/devicePage/DevicePage';
import { DeviceActionMenu } from '@/components/ui/DeviceActionMenu';
import { useLeavePage } from '@/hooks/useLeavePage';
import { useTextParams } from '@/hooks/useTextParams';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { readPanelBrief, usePanelBrief } from '@/queries/panel';
import { SmartPanelHistoryTab } from './SmartPanelHistoryTab';
import { SmartPanelOverviewTab } from './SmartPanelOverviewTab';
import { usePanelRoute } from './usePanelRoute';

/** The page of one smart panel. */
export function SmartPanelScreen() {
  const { t } = useTranslation();
  const { deviceTypeId, deviceTypeName } = useTextParams<'deviceTypeId' | 'deviceTypeName'>();
  const panel = usePanelRoute();
  // Taken out as single values so that `loadBrief` can depend on them and not on the identity of
  // the route's object.
  const { siteId, deviceId } = panel;
  const leavePage = useLeavePage();
  const [isDeleting, setDeleting] = useState(false);

  const title = t('device-v2.smartPanel.title');
  const { data: brief } = usePanelBrief(panel);
  // The list may lack this panel: another one's name must not stand in the question.
  const ownName = toText(brief?.deviceId) === deviceId ? toText(brief?.deviceName) : '';
  // When neither route parameter gives a text, the placeholder for empty values stands in, so the
  // name is never blank.
  const typeName = firstText(deviceTypeName, deviceTypeId) || DEVICE_EMPTY_TEXT;
  // The panel's own name wins, then the type's. A type given as the bare code 'smartPanel' is
  // replaced by the translated title.
  const name = ownName || (typeName === 'smartPanel' ? title : typeName);

  // Fills in the status text where the brief brings none. An existing text is kept, a missing
  // status becomes the placeholder, and any other value counts as online only if it equals 1 as a
  // number: '1' gives online, 0 and 2 give offline. The result is a copy, so the object that was
  // read stays as it was. The callback changes only with the panel or the language function.
  const loadBrief = useCallback(async () => {
    const read = await readPanelBrief({ siteId, deviceId });
    if (!read || toText(read.communicationStatusName)) return read;
    const { communicationStatus: status } = read;
    const text = isMissing(status) ? DEVICE_EMPTY_TEXT : t(`device-v2.smartPanel.status.${Number(status) === 1 ? 'online' : 'offline'}`);
    return { ...read, communicationStatusName: text };
  }, [siteId, deviceId, t]);

  return (
    <DevicePage
      title={title}
      menu={<DeviceActionMenu onDeletePress={() => setDeleting(true)} />}
      tabs={[
        { key: 'overview', label: t('device-v2.smartPanel.tabs.overview'), render: () => <SmartPanelOverviewTab /> },
        { key: 'history', label: t('device-v2.smartPanel.tabs.history'), render: () => <SmartPanelHistoryTab {...panel} embedded /> },
        { key: 'alarm', label: t('device-v2.index.alarm'), render: () => <AlarmCenterPage deviceId={deviceId} embedded /> },
        { key: 'info', label: t('device-v2.index.info'), render: () => <InverterInformationTab isActive loadBrief={loadBrief} preserveDataOnRefresh /> },
      ]}
    >
      <DeleteDeviceModal
        open={isDeleting}
        isFinal
        siteId={siteId}
        device={{ deviceId, deviceName: name }}
        onRequestClose={() => setDeleting(false)}
        onCompleted={leavePage}
      />
    </DevicePage>
  );
}
