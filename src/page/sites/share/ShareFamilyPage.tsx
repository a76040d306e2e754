import { useLocalSearchParams } from 'expo-router';
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { CloseButton } from '@/components/ui/CloseButton';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { leaveScreen } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { getQrSquares } from '@/lib/qrCode';
import { drawQrPicture } from '@/lib/qrPicture';
import { firstText, readRecords } from '@/lib/read';
import { firstParam, getRouteSiteId, type RouteParams } from '@/lib/routeParams';
import { ROLE } from '@/models/members/memberRules';
import { AlbumAccessDenied, savePicture } from '@/platform/album';
import { askFailed } from '@/queries/asked';
import { useSiteDetail, useJoinCode } from '@/queries/siteMembers';
import { getFailureText } from '@/services/answers';
import { showAlert } from '@/stores/events';
import { QrCode } from './QrCode';

const CODE_SIZE = 220;
const MARGIN = 22;
const frame = { width: CODE_SIZE + 2 * MARGIN, height: CODE_SIZE + 2 * MARGIN, borderRadius: 16, alignItems: 'center', justifyContent: 'center' } as const;

/** The code that lets others ask to join the site. */
export function ShareFamilyPage() {
  const { t } = useTranslation();
  const params: RouteParams = useLocalSearchParams();
  const siteName = firstParam(params.familyName);
  const siteId = getRouteSiteId(params);
  const detail = useSiteDetail(siteId);
  const site = detail.data;
  const code = useJoinCode(siteId, siteName);
  const squares = useMemo(() => (code.data ? getQrSquares(code.data) : null), [code.data]);
  const creator = readRecords(site?.familyMemberInfoDTOS).find(({ familyRoleType }) => Number(familyRoleType) === ROLE.CREATOR);
  const failure = siteId ? getFailureText(code.error, t('common.loadFailed')) : t('home.siteInfoMissingRetry');

  const save = useAction(async () => savePicture(`site-qr-${Date.now()}.png`, drawQrPicture(squares!)), {
    onDone: () => showAlert(t('sites.saveSuccess')),
    onFailure: (_text, error) => showAlert(t(error instanceof AlbumAccessDenied ? 'sites.permissionDenied' : 'sites.saveFailed')),
  });

  return (
    <Screen title={siteName} rightSlot={<CloseButton onPress={leaveScreen} />}>
      {squares && code.error && <LoadFailedNotice of={code} />}
      <Card style={{ alignItems: 'center', gap: 24, paddingVertical: 32 }}>
        <View style={{ gap: 4, minHeight: 50 }}>
          {site && (
            <>
              <Text kind="title" textAlign="center">
                {firstText(creator?.familyMemberName) || t('sites.ownerName')}
              </Text>
              <Text kind="label" tone="secondary" textAlign="center">
                {firstText(site.familyAddress) || t('sites.noLocation')}
              </Text>
            </>
          )}
        </View>
        {squares ? (
          <Touchable label={t('sites.saveHint')} onLongPress={() => void save.run()} style={[frame, { backgroundColor: '#fff' }]}>
            <QrCode squares={squares} size={CODE_SIZE} />
          </Touchable>
        ) : (
          <View style={[frame, { gap: 16, padding: 16, backgroundColor: colors.card }]}>
            {siteId && code.state === 'loading' ? (
              <CupertinoActivityIndicator size="large" />
            ) : (
              <>
                <Text kind="label" tone="secondary" textAlign="center" role="alert">
                  {failure}
                </Text>
                <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={() => askFailed([detail, code])} />
              </>
            )}
          </View>
        )}
        {squares && (
          <Text kind="label" tone="secondary" textAlign="center">
            {t('sites.saveHint')}
          </Text>
        )}
      </Card>
    </Screen>
  );
}
