import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Screen } from '@/components/ui/Screen';
import { SelectField } from '@/components/ui/SelectField';
import { TextField } from '@/components/ui/TextField';
import { leaveScreen, useNavigateOnce } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { createCameraBinding, useBindableTypes } from '@/queries/siteCameras';
import { onAppEvent, showAlert } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { readScannedSerial } from './scannedSerial';

/** Binds a camera to the selected site by its serial number. */
export function AddDevicePage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const siteId = useSelectedSiteId();
  const { data: types = [], state, refresh } = useBindableTypes();
  const { values, change, field } = useForm({ of: siteId, stored: { type: '', serial: '', password: '' } });
  const [isListOpen, setListOpen] = useState(false);
  const type = types.find(({ deviceType }) => deviceType === values.type) ?? types.find((one) => one.deviceType && one.deviceTypeName);

  useEffect(
    () =>
      onAppEvent('scanResult', ({ sn }) => {
        if (sn) change({ serial: readScannedSerial(sn) });
      }),
    // eslint-disable-next-line react-hooks/exhaustive-deps -- `change` only depends on the site
    [siteId],
  );

  const [bindCamera] = useState(createCameraBinding);
  const binding = useAction(bindCamera, {
    of: siteId,
    onDone: () => showAlert(t('common.saveSuccess'), '', leaveScreen),
    failureText: 'common.operationFailed',
    onFailure: (text) => showAlert(text),
  });

  function save() {
    if (!type) showAlert(t('devices.addDevice.selectDeviceType'));
    // Only cameras can be bound this way.
    else if (type.deviceType !== 'camera' || !siteId) showAlert(t('common.operationFailed'));
    else if (!values.serial.trim()) showAlert(`${t('sites.snLabel')} ${t('common.pleaseFillIn')}`);
    else void binding.run(siteId, values.serial.trim(), values.password.trim());
  }

  return (
    <Screen
      title={t('devices.addDevice.title')}
      isSaving={binding.isBusy}
      rightSlot={
        <IconButton
          icon="qrcode-scan"
          label={t('home.scanSerial')}
          disabled={binding.isBusy}
          onPress={() => navigate({ pathname: '/page/scan', params: { returnTo: '/page/devices/add', param: 'sn' } })}
        />
      }
      footer={<Button label={t('common.save')} busy={binding.isBusy} disabled={!type} onPress={save} />}
    >
      <SelectField
        label={t('devices.addDevice.deviceType')}
        value={type?.deviceTypeName ?? ''}
        placeholder={t('devices.addDevice.selectDeviceType')}
        busy={state === 'loading'}
        onPress={() => (state === 'failed' ? void refresh() : setListOpen(true))}
      />
      <TextField
        {...field('password')}
        verbatim
        secure
        label={t('devices.addDevice.passwordOptional')}
        placeholder={t('devices.addDevice.passwordPlaceholder')}
      />
      <TextField {...field('serial')} verbatim multiline numberOfLines={5} label={t('sites.snLabel')} placeholder={t('sites.snPlaceholder')} />
      <OptionSheet
        open={isListOpen}
        onClose={() => setListOpen(false)}
        title={t('devices.addDevice.deviceType')}
        options={types.map(({ deviceType, deviceTypeName }) => ({ value: deviceType, label: deviceTypeName || deviceType }))}
        selected={type?.deviceType}
        onSelect={(deviceType) => change({ type: deviceType })}
        cancelLabel={t('common.cancel')}
      />
    </Screen>
  );
}
