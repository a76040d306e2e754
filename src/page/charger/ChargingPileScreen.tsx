/*
 * Builds the page of one charger from the route's parameters: a title, a menu with the delete
 * entry, and four tabs. The data and alarm tabs get the charger as props, whereas the analysis tab
 * reads the route itself. Deleting runs from the menu through a confirmation to the request, and
 * its success shows a toast and leaves the page.
 */
import { useTranslation } from 'react-i18next';
import { AlarmCenterPage } from '@/components/alarms/AlarmCenterPage';
import { InverterInformationTab } from '@/components/devicePage/InverterInformationTab';
import { DevicePage, type DevicePageTab } from '@/components/devicePage/DevicePage';
import { DeviceActionMenu } from '@/components/ui/DeviceActionMenu';
import { useAction } from '@/hooks/useAction';
import { useLeavePage } from '@/hooks/useLeavePage';
import { useTextParams } from '@/hooks/useTextParams';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText } from '@/lib/read';
import { toText } from '@/lib/text';
import { deleteDevice } from '@/queries/deviceChanges';
import { showConfirm } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { ChargingPileAnalysisTab } from './ChargingPileAnalysisTab';
import { ChargingPileDataTab } from './live/ChargingPileDataTab';

/**
 * Identifiers that can arrive in place of a readable name; the title replaces them with the
 * translated word.
 */
const TYPE_WORDS = ['charging_pile', 'chargingPile'];

/** The page of one charger. */
export function ChargingPileScreen() {
  const { t } = useTranslation();
  const params = useTextParams<'deviceId' | 'homeId' | 'deviceTypeId' | 'deviceTypeName'>();
  const leavePage = useLeavePage();
  const charger = { deviceId: toText(params.deviceId), siteId: toText(params.homeId) };

  // The type's name goes before its id, and the placeholder stands in when neither has text.
  const name = firstText(params.deviceTypeName, params.deviceTypeId) || DEVICE_EMPTY_TEXT;
  const removal = useAction(() => deleteDevice(charger.siteId, charger.deviceId), {
    of: charger.deviceId,
    onDone: () => {
      showToast(t('device-v2.deleteSuccess'), { type: 'success', duration: 2000 });
      leavePage();
    },
    failureText: 'device-v2.deleteFailed',
  });
  // The menu entry only opens the dialog. The request is in the callback handed to it, so nothing
  // is deleted before that runs.
  const askToRemove = () =>
    showConfirm(t('device-v2.deleteDevice'), t('device-v2.deleteDeviceConfirm'), () => void removal.run(), undefined, t('common.confirm'), t('common.cancel'), {
      danger: true,
    });

  // The key doubles as the end of the translation key: 'alarm' reads 'device-v2.index.alarm'. A
  // new tab therefore needs a text of that name.
  const tab = (key: string, render: DevicePageTab['render']): DevicePageTab => ({ key, label: t(`device-v2.index.${key}`), render });
  // Without a device id there is nothing to delete, so the menu is left out.
  return (
    <DevicePage
      title={TYPE_WORDS.includes(name) ? t('device-v2.chargingPile') : name}
      menu={
        charger.deviceId !== '' && <DeviceActionMenu entries={[{ key: 'delete', text: t('device-v2.deleteDevice'), isDanger: true, onPress: askToRemove }]} />
      }
      tabs={[
        tab('data', () => <ChargingPileDataTab charger={charger} />),
        tab('analysis', () => <ChargingPileAnalysisTab />),
        tab('alarm', () => <AlarmCenterPage deviceId={charger.deviceId} embedded />),
        tab('info', () => <InverterInformationTab isActive />),
      ]}
    />
  );
}
