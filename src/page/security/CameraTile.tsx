/*
 * Picks one camera of a site and shows it as a card that leads to that camera's own page or to the
 * full list. The site's camera list decides which one is shown, and the covers hook supplies its
 * picture, laid over a blurred stand-by that stays visible when there is none. The online test and
 * the route builder are exported, so the camera list page judges and links cameras by the same
 * rules. Nothing is rendered for a site without cameras.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { Image, StyleSheet, View } from 'react-native';
import { BlurredPicture } from '@/components/cameras/BlurredPicture';
import { useCameraCovers } from '@/components/cameras/useCameraCovers';
import { useCameraSdk } from './useCameraSdk';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { toText } from '@/lib/text';
import { isCameraOfflineStatus } from '@/models/cameras/playerErrors';
import { getSmartHomeDeviceDetailPath } from '@/models/smartHome/deviceRoute';
import { useSiteCameras, type ListedCamera } from '@/queries/siteCameras';
import { useAuthStore } from '@/stores/auth';

/**
 * Accepts the number 1 and the text "1"; a missing status becomes NaN and fails. Not being online
 * is not yet being offline, which isCameraOfflineStatus decides separately.
 */
export const isCameraOnline = ({ status }: ListedCamera) => Number(status) === 1;

/** The address of a camera's own page, which may belong to another site than the selected one. */
export const getCameraRoute = ({ deviceId, fileId, deviceName, deviceSerial, deviceModel }: ListedCamera, siteId: string) =>
  `${getSmartHomeDeviceDetailPath({ deviceId, fileId, deviceName, deviceTypeId: 'yscamera', iotGatewaySn: deviceSerial, deviceModel })}&homeId=${encodeURIComponent(siteId)}` as const;

/** One camera of the site, an online one before others, with its latest picture. */
export function CameraTile({ siteId, title }: { siteId: string; title?: string }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const token = useAuthStore(({ user }) => user.token);
  const { data: cameras = [], isShutOut, isPresent } = useSiteCameras(siteId);
  // With statuses 0, 1, 1 the second camera is chosen; with none online, the first. An empty list
  // gives undefined.
  const camera = cameras.find(isCameraOnline) ?? cameras[0];
  // Keeps the same array while the camera object is the same, so the covers hook isn't handed a
  // new list on every render.
  const shown = useMemo(() => (camera ? [camera] : []), [camera]);
  // Hooks have to stay above the early return below: React needs the same hooks in each render,
  // also when the first camera arrives later.
  const covers = useCameraCovers(siteId, shown, useCameraSdk(siteId), !isShutOut, token);
  if (!camera) return null;
  const cover = isShutOut ? undefined : covers(camera);
  // A status from a list that isn't present proves nothing, so the tile then keeps its play icon
  // instead of claiming the camera is offline.
  const isOffline = isPresent && isCameraOfflineStatus(camera.status);
  const name = toText(camera.deviceName) || t('security.camera.title');
  // A given title takes the heading, and the camera's name moves to the caption on the picture.
  // Without a title the name is the heading, and the caption appears for an offline camera alone.
  return (
    <Card style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, marginVertical: -8 }}>
        <Text strong flex={1} numberOfLines={1}>
          {title ?? name}
        </Text>
        <TextLink label={t('security.camera.viewAll')} onPress={() => navigate('/page/security/cameras')} />
      </View>
      <Touchable
        label={`${t(isOffline ? 'security.pages.common.offline' : 'security.camera.play')}, ${name}`}
        disabled={!toText(camera.deviceId)}
        onPress={() => navigate(getCameraRoute(camera, siteId))}
        style={{ aspectRatio: 16 / 9, borderRadius: 12, overflow: 'hidden', alignItems: 'center' }}
      >
        <BlurredPicture />
        {cover && <Image source={{ uri: cover }} style={StyleSheet.absoluteFill} />}
        <View style={{ width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.5)' }}>
          <Icon name={isOffline ? 'wifi-off' : 'play'} size={26} />
        </View>
        {(title || isOffline) && (
          <Text kind="label" numberOfLines={1} style={{ position: 'absolute', left: 12, right: 12, bottom: 8 }}>
            {[title && name, isOffline && t('security.pages.common.offline')].filter(Boolean).join(' · ')}
          </Text>
        )}
      </Touchable>
    </Card>
  );
}
