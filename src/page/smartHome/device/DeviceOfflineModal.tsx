/*
 * Shows a dialog saying that a device is offline, with its dimmed picture and three numbered
 * checks: power, router, and a changed router name or password. It holds no state of its own: the
 * parent shows it through `visible`, and the button and a close request both end in `onConfirm`.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { AppModal } from '@/components/ui/AppModal';
import { Button } from '@/components/ui/Button';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { SmartHomePicture } from '@/models/smartHome/pictures';

/**
 * `onConfirm` has to lead to `visible` becoming false, since nothing in here hides the dialog.
 */
type Props = { visible: boolean; image: SmartHomePicture; onConfirm: () => void };

/** Tells that a device can't be reached, and what to look at. */
export function DeviceOfflineModal({ visible, image, onConfirm }: Props) {
  const { t } = useTranslation('smartHome');
  // The button stands outside the scroll view, so long texts scroll without carrying it away. With
  // `flexGrow: 0` the scroll view takes no more height than its content needs.
  return (
    <AppModal open={visible} onRequestClose={onConfirm} dismissOnOverlayPress={false} contentStyle={{ gap: 16 }}>
      <ScrollView style={{ flexGrow: 0 }} contentContainerStyle={{ gap: 16 }}>
        <View style={{ alignItems: 'center' }}>
          <SmartHomeDevicePicture name={image} size={112} opacity={0.6} />
        </View>
        <DialogTitle>{t('设备已离线')}</DialogTitle>
        <View style={{ gap: 8 }}>
          <Text strong>{t('请依次检查:')}</Text>
          <Text tone="secondary">1. {t('请检查您的设备是否有电')}</Text>
          <Text tone="secondary">2. {t('您的设备连接的路由器是否正常工作')}</Text>
          <Text tone="secondary">
            3. {t('检查是否修改了路由器的名称或密码，可以尝试')}{' '}
            <Text strong color={colors.warning}>
              {t('重新连接')}
            </Text>
          </Text>
        </View>
      </ScrollView>
      <Button label={t('确定')} onPress={onConfirm} />
    </AppModal>
  );
}
