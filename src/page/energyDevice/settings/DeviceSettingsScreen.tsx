/*
 * Loads one group of device settings named by the route and puts it into a form. The route's
 * parameters are split into what is only shown or passed on and the query, which serves for
 * loading, for saving and as the form's identity. Without data the screen shows either the loading
 * state or the empty notice.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceNoData } from '@/components/devicePage/DeviceNoData';
import { AppHeader } from '@/components/ui/AppHeader';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { PageBackground } from '@/components/ui/PageBackground';
import { useTextParams } from '@/hooks/useTextParams';
import { useDeviceSettings } from '@/queries/deviceSettings';
import { useReadHere } from '@/queries/useReadHere';
import { SettingsForm } from './SettingsForm';

type Params = 'settingKey' | 'targetActionType' | 'title' | 'deviceId' | 'homeId' | 'parentId' | 'deviceTypeId' | 'factoryType' | 'sn';

/** One group of a device's settings, as the service describes them. */
export function DeviceSettingsScreen() {
  const { t } = useTranslation();
  // Whatever isn't taken out here becomes part of the query; a parameter added to Params therefore
  // also changes the form's key.
  const { title, sn, ...query } = useTextParams<Params>();
  const settings = useReadHere(useDeviceSettings(query));
  const { data: detail, state } = settings;
  // Data are asked for first: a failed reload puts a notice above the form and leaves what was
  // typed in place. Another query gives the form a new key, which mounts it afresh, so texts typed
  // for one group can't end up in another.
  return (
    <PageBackground>
      <AppHeader title={title || t('device-v2.settings.parameterSettings')} />
      {detail ? (
        <>
          {settings.error && (
            <View style={{ paddingHorizontal: 16, paddingTop: 16 }}>
              <LoadFailedNotice of={settings} />
            </View>
          )}
          <SettingsForm key={JSON.stringify(query)} detail={detail} query={query} sn={sn} />
        </>
      ) : state === 'loading' ? (
        <DeviceLoading />
      ) : (
        <DeviceNoData text={t('device-v2.settings.noParameterConfig')} of={settings} />
      )}
    </PageBackground>
  );
}
