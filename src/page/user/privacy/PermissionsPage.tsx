import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { openSystemSettings } from '@/platform/links';
import { configureDevicePermission, type DevicePermissionKind } from '@/platform/permissions';
import { updateDevicePushToken } from '@/services/api/account';
import { showAlert, showConfirm } from '@/stores/events';
import { useUser } from '@/stores/useUser';
import { useNotificationPermission } from './useNotificationPermission';

const rows: { kind: DevicePermissionKind; icon: IconName }[] = [
  { kind: 'location', icon: 'map-marker-radius-outline' },
  { kind: 'camera', icon: 'camera-outline' },
  { kind: 'bluetooth', icon: 'bluetooth' },
  { kind: 'microphone', icon: 'microphone-outline' },
  { kind: 'notifications', icon: 'bell-outline' },
];

const asText = (value: unknown) => String(value ?? '').trim();

/** Why the app wants each device permission, and the way to grant or change it. */
export function PermissionsPage() {
  const { t } = useTranslation();
  const { user, deviceId } = useUser();
  const { refreshNotificationPermission } = useNotificationPermission();
  const isRunning = useRef(false);
  const [isDisabled, setDisabled] = useState(false);

  const fail = () => showAlert(t('common.operationFailed'));

  async function registerPushTokens() {
    const tokens = await refreshNotificationPermission();
    const [userId, phone] = [asText(user.userId), asText(deviceId)];
    if (!tokens?.devicePushToken && !tokens?.expoPushToken) return;
    if (userId && phone) await updateDevicePushToken({ userId, deviceId: phone, ...tokens });
  }

  async function configure(kind: DevicePermissionKind) {
    if (isRunning.current) return;
    isRunning.current = true;
    setDisabled(true);
    try {
      const result = await configureDevicePermission(kind);
      if (kind === 'notifications' && result === 'requested') registerPushTokens().catch(() => {});
      if (result === 'asked-on-use') showAlert(t(`permissions.${kind}.title`), t('permissions.askedOnUse'));
      if (result === 'settings-required') {
        const open = () => void openSystemSettings().catch(fail);
        showConfirm(t(`permissions.${kind}.title`), t('permissions.settingsRequired'), open, undefined, t('permissions.goToSettings'), t('common.cancel'));
      }
    } catch {
      fail();
    } finally {
      isRunning.current = false;
      setDisabled(false);
    }
  }

  return (
    <Screen title={t('privacy.permissions')}>
      {rows.map(({ kind, icon }) => (
        <Card key={kind} style={{ gap: 8 }}>
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
            <Icon name={icon} size={22} color="#8FB8E8" />
            <Text strong flex={1}>
              {t(`permissions.${kind}.title`)}
            </Text>
            <Pressable
              role="button"
              aria-label={`${t(`permissions.${kind}.title`)}: ${t('permissions.goToSettings')}`}
              disabled={isDisabled}
              hitSlop={12}
              onPress={() => void configure(kind)}
              style={({ pressed }) => ({ flexDirection: 'row', alignItems: 'center', opacity: isDisabled ? 0.45 : pressed ? 0.6 : 1 })}
            >
              <Text kind="label" tone="accent">
                {t('permissions.goToSettings')}
              </Text>
              <Icon name="chevron-right" size={18} color="#0A84FF" />
            </Pressable>
          </View>
          <Text kind="label" tone="secondary">
            {t(`permissions.${kind}.desc`)}
          </Text>
        </Card>
      ))}
    </Screen>
  );
}
