import { useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { leaveScreen, useNavigateOnce } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { createCollectorAdding, readSerialPicture, useCollectorDraft, useCollectorModels } from '@/queries/collector';
import { Button } from '@/components/ui/Button';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { LengthCounter } from '@/components/ui/LengthCounter';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Screen } from '@/components/ui/Screen';
import { SelectField } from '@/components/ui/SelectField';
import { TextField } from '@/components/ui/TextField';
import { getRouteSiteId } from '@/lib/routeParams';
import { pickPictures } from '@/platform/pictures';
import { ServiceRefusal } from '@/services/answers';
import { onAppEvent, showAlert } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { emptyCollectorForm, getSaveError, MAX_NAME_LENGTH, parseScanSerial, toAddDeviceRequest } from '@/models/sites/collector';

/** Adds the data collector through which a site reports to the service. */
export function AddCollectorPage() {
  const { t } = useTranslation();
  const params = useLocalSearchParams();
  const selected = useSelectedSiteId();
  const siteId = getRouteSiteId(params) || selected;
  const navigate = useNavigateOnce();
  const offered = useCollectorModels();
  const draft = useCollectorDraft(siteId);
  const { values, change } = useForm({ of: siteId, stored: draft.data ?? emptyCollectorForm });
  const models = offered.data ?? [];
  // The list knows a model better than an earlier attempt, and knows when it is no longer offered.
  const form = { ...values, model: offered.data ? (models.find(({ deviceModel }) => deviceModel === values.model?.deviceModel) ?? null) : values.model };
  const [isListOpen, setListOpen] = useState(false);
  const { model, serial, name } = form;

  useEffect(
    () =>
      onAppEvent('scanResult', ({ sn }) => {
        const scanned = parseScanSerial(sn);
        if (scanned) change({ serial: scanned });
      }),
    // eslint-disable-next-line react-hooks/exhaustive-deps -- `change` only depends on the site
    [siteId],
  );

  function openModels() {
    if (offered.state === 'ready') setListOpen(true);
    else if (offered.state === 'failed') {
      showAlert(t('common.loadFailed'));
      void offered.refresh();
    }
  }

  /** How often the serial number was typed at. */
  const edits = useRef(0);
  const readPicture = useAction(
    async (_edit: number) => {
      const [picture] = await pickPictures();
      return picture ? readSerialPicture(picture) : null;
    },
    {
      of: siteId,
      onDone: (found, edit) => {
        // What was typed since is newer, and what is being saved stays.
        if (saving.isBusy || edit !== edits.current) return;
        if (found) change({ serial: found });
        else if (found !== null) showAlert(t('home.deviceSerialNotRecognized'));
      },
      onFailure: (_text, error) =>
        showAlert(error instanceof ServiceRefusal ? error.message || t('home.imageRecognitionFailed') : t('home.albumRecognitionFailed')),
    },
  );

  const [addCollector] = useState(createCollectorAdding);
  const saving = useAction(addCollector, {
    of: siteId,
    idOf: (request) => JSON.stringify(request),
    onDone: () => showAlert(t('home.addSuccess'), '', leaveScreen),
    failureText: `${t('home.addCollector')}: ${t('vendors.saveFailed')}`,
    onFailure: (text) => showAlert(text),
  });

  function save() {
    const error = getSaveError(form, siteId, t);
    if (error) showAlert(error);
    else void saving.run(toAddDeviceRequest(form, siteId));
  }

  const canSave = Boolean(model?.deviceModel && serial.trim() && siteId);
  return (
    <Screen
      title={t('home.addCollector')}
      isSaving={saving.isBusy}
      footer={<Button label={t('common.save')} busy={saving.isBusy} disabled={!saving.isBusy && !canSave} onPress={save} />}
    >
      <SelectField
        required
        label={t('home.collectorModel')}
        value={model?.deviceModelName || model?.deviceModel || ''}
        placeholder={t('home.selectCollectorModel')}
        busy={offered.state === 'loading'}
        onPress={openModels}
      />
      <View style={{ gap: 8 }}>
        <FieldLabel required text={t('home.deviceSerial')} />
        <TextField
          verbatim
          accessibleName={t('home.deviceSerial')}
          value={serial}
          onChangeText={(text) => {
            edits.current += 1;
            change({ serial: text });
          }}
          placeholder={t('home.enterDeviceSerial')}
        />
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
          <Button
            kind="secondary"
            icon="qrcode-scan"
            label={t('home.scanSerial')}
            onPress={() => navigate({ pathname: '/page/scan', params: { returnTo: '/page/home/collector', param: 'sn' } })}
            style={{ flexGrow: 1 }}
          />
          <Button
            kind="secondary"
            icon="image-outline"
            label={t('home.recognizeFromAlbum')}
            busy={readPicture.isBusy}
            onPress={() => void readPicture.run(edits.current)}
            style={{ flexGrow: 1 }}
          />
        </View>
      </View>
      <TextField
        required
        label={t('home.deviceName')}
        value={name}
        onChangeText={(text) => change({ name: text })}
        placeholder={t('home.enterDeviceName')}
        maxLength={MAX_NAME_LENGTH}
        right={<LengthCounter text={name} max={MAX_NAME_LENGTH} />}
      />
      <OptionSheet
        open={isListOpen}
        onClose={() => setListOpen(false)}
        title={t('home.collectorModel')}
        options={models.map((one) => ({
          value: one.deviceModel,
          label: one.deviceModelName || one.deviceModel,
          keywords: `${one.deviceModel} ${one.deviceType} ${one.deviceTypeName}`,
        }))}
        selected={model?.deviceModel}
        onSelect={(code) => change({ model: models.find(({ deviceModel }) => deviceModel === code)! })}
        searchPlaceholder={t('common.search')}
        cancelLabel={t('common.cancel')}
        emptyText={t('home.noModel')}
      />
    </Screen>
  );
}
