import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { AppModal } from '@/components/ui/AppModal';
import { Button } from '@/components/ui/Button';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';
import type { SmartHomePicture } from '@/models/smartHome/pictures';

type Props = { visible: boolean; onBack: () => void; image?: SmartHomePicture };

/** An offline camera shows nothing: what can be done about it, and the way back. */
export function CameraOfflineModal({ visible, onBack, image = 'default-model' }: Props) {
  const { t } = useTranslation();
  const say = (name: string) => t(`devices.cameraOffline.${name}`);
  return (
    <AppModal open={visible} onRequestClose={onBack} dismissOnOverlayPress={false} overlayColor="rgba(0,0,0,0.78)" contentStyle={{ gap: 16 }}>
      <ScrollView style={{ flexGrow: 0 }} contentContainerStyle={{ gap: 16 }}>
        <View aria-hidden style={{ alignItems: 'center' }}>
          <SmartHomeDevicePicture name={image} size={200} />
        </View>
        <DialogTitle>{say('title')}</DialogTitle>
        <View style={{ gap: 8 }}>
          <Text strong>{say('subtitle')}</Text>
          {['step1', 'step2', 'step3'].map((step, index) => (
            <Text key={step} kind="label" tone="secondary">
              {`${index + 1}. ${say(step)}`}
            </Text>
          ))}
          <Text kind="label" tone="secondary">
            {say('reconnectHint')}{' '}
            <Text kind="label" strong tone="accent">
              {say('reconnectLink')}
            </Text>
          </Text>
        </View>
      </ScrollView>
      <Button label={t('common.back')} onPress={onBack} />
    </AppModal>
  );
}
