import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { openSystemSettings } from '@/platform/links';
import type { CameraAccess } from '@/platform/scanner';
import { showToast } from '@/stores/toast';

type Props = { state: CameraAccess['state']; onAsk: () => void; isReading: boolean; onPickPicture: () => void };

/** Stands in for the camera's picture, with what can be done about it. */
export function CameraNotice({ state, onAsk, isReading, onPickPicture }: Props) {
  const { t } = useTranslation();
  const openSettings = () => openSystemSettings().catch(() => showToast(t('permissions.webFallback'), { type: 'warning', duration: 2000 }));
  return (
    <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24, padding: 32 }}>
      <Icon name="camera-off-outline" size={72} color="#5B6574" />
      <Text textAlign="center">{t(state === 'absent' ? 'scan.noCamera' : 'scan.permissionPrompt')}</Text>
      <View style={{ width: '100%', maxWidth: 320, gap: 12 }}>
        {state === 'askable' && <Button label={t('scan.request')} onPress={onAsk} />}
        {state === 'refused' && <Button label={t('permissions.goToSettings')} onPress={() => void openSettings()} />}
        <Button
          kind={state === 'absent' ? 'primary' : 'secondary'}
          icon="image-outline"
          label={t('common.chooseFromAlbum')}
          busy={isReading}
          onPress={onPickPicture}
        />
      </View>
    </View>
  );
}
