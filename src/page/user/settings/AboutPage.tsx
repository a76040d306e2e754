/*
 * Shows the app's version and looks for a newer one on request. The check runs through useAction,
 * which keeps the button busy and passes the answer to tell; that either offers the download in an
 * alert or says in a toast that the version is the latest.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { compareVersion, getAppVersion, getUpdateDownloadUrl, readVersions } from '@/services/appVersion';
import { Button } from '@/components/ui/Button';
import { Logo } from '@/components/ui/Logo';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { openLink } from '@/platform/links';
import type { VersionCheckInfo } from '@/services/api/common';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';

/** The version without one closing zero: 1.2.0 reads 1.2. */
const toDisplayVersion = (version: string) => version.replace(/\.0+$/, '');

export function AboutPage() {
  const { t } = useTranslation();
  // The fallback is used for the display and for the comparison alike.
  const version = getAppVersion() ?? '1.0.0';

  // tell can be named before it appears, because function declarations are hoisted.
  const { run: checkForUpdate, isBusy: isChecking } = useAction(() => readVersions(version), {
    onDone: tell,
    onFailure: () => showToast(t('about.checkFailed'), { type: 'error', duration: 2000 }),
  });

  function tell(data: VersionCheckInfo) {
    // Only the result 1 leads to the alert; any other result counts as up to date. The full
    // version is compared, not the shortened one on display.
    if (compareVersion(data.latestVersion, version) === 1) {
      // Runs when the alert calls it back; a link that fails to open is passed over silently.
      const open = () => void openLink(getUpdateDownloadUrl(data)).catch(() => {});
      showAlert(t('about.forceUpdateTitle'), t('about.updateAvailable'), open, t('about.forceUpdateButton'));
    } else showToast(t('about.latestVersion'), { duration: 2000 });
  }

  return (
    <Screen
      title={t('settings.about')}
      footer={<Button label={t(isChecking ? 'about.checking' : 'about.checkUpdate')} busy={isChecking} onPress={() => void checkForUpdate()} />}
    >
      <View style={{ alignItems: 'center', gap: 12, paddingTop: 72 }}>
        <Logo size={80} />
        <Text fontSize={18} lineHeight={24} letterSpacing={2}>
          LUMORA
        </Text>
        <Text strong figures fontSize={22} lineHeight={28}>
          {`Version ${toDisplayVersion(version)}`}
        </Text>
      </View>
    </Screen>
  );
}
