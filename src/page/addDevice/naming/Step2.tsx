import { useEffect, useImperativeHandle, useState, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { StepTitle } from '@/components/provisioning/StepTitle';
import { Card } from '@/components/ui/Card';
import { LengthCounter } from '@/components/ui/LengthCounter';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';
import { smartHomeModelUsesRoom } from '@/models/smartHome/deviceModels';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import { useAuthStore } from '@/stores/auth';
import { showToast } from '@/stores/toast';
import { isCamera } from '../flow';
import { StepIncomplete, type StepHandle } from '../stepHandle';
import { buildShellyDefaultDeviceName, checkDeviceName, DEVICE_NAME_LENGTH } from './deviceName';
import { CameraEmail } from './CameraEmail';
import { RoomChoices } from './RoomChoices';

type Props = { ref?: Ref<StepHandle>; formModel: FormModel; setFormModel: SetFormModel; siteId: string };

/** Name and room of the new device. */
export function Step2({ ref, formModel, setFormModel, siteId }: Props) {
  const { t } = useTranslation('smartHome');
  const temperatureUnit = useAuthStore((state) => state.user.temperature);
  const { model, deviceName, proposedName } = formModel;
  const [isErrorShown, setErrorShown] = useState(false);
  const problem = checkDeviceName(deviceName);

  // A Shelly tells bit by bit what it is: the proposal follows until the user has a name of his own.
  const proposal = buildShellyDefaultDeviceName(formModel, t);
  const isOpen = deviceName.trim() === '' || deviceName === proposedName;
  useEffect(() => {
    if (proposal && isOpen && deviceName !== proposal) setFormModel((current) => ({ ...current, deviceName: proposal, proposedName: proposal }));
  }, [proposal, isOpen, deviceName, setFormModel]);

  useImperativeHandle(ref, () => ({
    async validate() {
      setErrorShown(problem !== null);
      if (!problem) return;
      showToast(t(problem), { type: 'warning', duration: 2000 });
      throw new StepIncomplete();
    },
  }));

  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ gap: 16, padding: 16 }}>
      <StepTitle title={t('为设备命名')} line={t('给设备起一个易于识别的名称')} />
      <Card style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <View style={{ width: 60, height: 60, borderRadius: 9, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(255,255,255,0.16)' }}>
          <SmartHomeDevicePicture name={resolveSmartHomeDeviceVisual(model, undefined, { context: 'list', temperatureUnit }).image} size={52} />
        </View>
        <Text strong flex={1} numberOfLines={2}>
          {model?.deviceModelName}
        </Text>
      </Card>
      <TextField
        label={t('设备名称')}
        placeholder={t('输入设备名称')}
        value={deviceName}
        onChangeText={(text) => setFormModel((current) => ({ ...current, deviceName: text }))}
        maxLength={DEVICE_NAME_LENGTH}
        error={isErrorShown && problem ? t(problem) : null}
        note={t('1-{{max}}个字符', { max: DEVICE_NAME_LENGTH })}
        right={<LengthCounter text={deviceName} max={DEVICE_NAME_LENGTH} />}
      />
      {smartHomeModelUsesRoom(model) && <RoomChoices siteId={siteId} formModel={formModel} setFormModel={setFormModel} />}
      {isCamera(model) && <CameraEmail siteId={siteId} />}
    </ScrollView>
  );
}
