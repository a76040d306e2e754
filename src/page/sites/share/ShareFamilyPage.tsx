import { useLocalSearchParams } from 'expo-router';
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, View } from 'react-native';
import { leaveScreen } from '@/hooks/navigation';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { CloseButton } from '@/components/ui/CloseButton';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { QrCode } from '@/components/ui/QrCode';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { drawQrPicture } from '@/lib/qrPicture';
import { firstParam, getRouteSiteId, type RouteParams } from '@/lib/routeParams';
import { AlbumAccessDenied, savePicture } from '@/platform/album';
import { showAlert } from '@/stores/events';
import { useJoinCode } from './useJoinCode';

const CODE_SIZE = 220;
const MARGIN = 22;
const frame = { width: CODE_SIZE + 2 * MARGIN, height: CODE_SIZE + 2 * MARGIN, borderRadius: 16, alignItems: 'center', justifyContent: 'center' } as const;

/** The code that lets others ask to join the site. */
export function ShareFamilyPage() {
  const { t } = useTranslation();
  const params: RouteParams = useLocalSearchParams();
  const siteName = firstParam(params.familyName);
  const { creator, address, squares, failure, retry } = useJoinCode(getRouteSiteId(params), siteName);
  const isSaving = useRef(false);

  async function saveQrToAlbum() {
    if (!squares || isSaving.current) return;
    isSaving.current = true;
    try {
      await savePicture(`site-qr-${Date.now()}.png`, drawQrPicture(squares));
      showAlert(t('sites.saveSuccess'));
    } catch (error) {
      showAlert(t(error instanceof AlbumAccessDenied ? 'sites.permissionDenied' : 'sites.saveFailed'));
    } finally {
      isSaving.current = false;
    }
  }

  return (
    <Screen title={siteName} rightSlot={<CloseButton onPress={leaveScreen} />}>
      <Card style={{ alignItems: 'center', gap: 24, paddingVertical: 32 }}>
        <View style={{ gap: 4 }}>
          <Text kind="title" textAlign="center">
            {creator || t('sites.ownerName')}
          </Text>
          <Text kind="label" tone="secondary" textAlign="center">
            {address || t('sites.noLocation')}
          </Text>
        </View>
        {squares ? (
          <Pressable
            role="button"
            aria-label={t('sites.saveHint')}
            onLongPress={() => void saveQrToAlbum()}
            style={({ pressed }) => [frame, { backgroundColor: '#fff', opacity: pressed ? 0.85 : 1 }]}
          >
            <QrCode squares={squares} size={CODE_SIZE} />
          </Pressable>
        ) : (
          <View style={[frame, { gap: 16, padding: 16, backgroundColor: 'rgba(255,255,255,0.06)' }]}>
            {failure === null ? (
              <CupertinoActivityIndicator size="large" />
            ) : (
              <>
                <Text kind="label" tone="secondary" textAlign="center" role="alert">
                  {failure}
                </Text>
                <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={retry} />
              </>
            )}
          </View>
        )}
        <Text kind="label" tone="secondary" textAlign="center">
          {t('sites.saveHint')}
        </Text>
      </Card>
    </Screen>
  );
}
