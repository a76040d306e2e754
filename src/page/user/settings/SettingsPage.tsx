/*
 * Gathers the general settings: language, units, app files, account removal and the about page.
 * Language is chosen in a sheet here, while units and about have their own pages. Clearing files
 * and removing the account both lay a mask over the navigation while they run and end with a
 * toast, so each path has to take the mask away again.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { languageCodes, toLanguageCode } from '@/i18n/languages';
import { wait } from '@/lib/wait';
import { deleteAppFiles, measureAppFiles } from '@/platform/appFiles';
import { deleteAccount } from '@/queries/account';
import { getFailureText } from '@/services/answers';
import { AUTH_TYPE } from '@/services/serverArea';
import { hideNavMask, showConfirm, showNavMask } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { useAuthKind } from '@/stores/useAuthKind';
import { formatBytes } from './formatBytes';

/** Clearing shows for a moment, so that the tap has a visible answer. */
const CLEARING_MS = 1500;
const MASK = 'rgba(0,0,0,0.6)';

export function SettingsPage() {
  const { t, i18n } = useTranslation();
  // Decides whether the row for removing the account is shown at all.
  const isOwner = useAuthKind() === AUTH_TYPE.USER;
  const [cacheSize, setCacheSize] = useState('—');
  const [isLanguageOpen, setLanguageOpen] = useState(false);

  // Lets a failure through, so each caller catches it; the size shown before then stays, at first
  // the dash.
  const measure = () => measureAppFiles().then((bytes) => setCacheSize(formatBytes(bytes)));

  useEffect(() => {
    measure().catch(() => {});
  }, []);

  async function clearCache() {
    showNavMask({ backgroundColor: MASK });
    // Waits for both: a deletion of 200 ms still shows the mask for 1500 ms, one of 3 s shows it
    // for 3 s. The inner catch turns a failure into false, since a rejection here would skip
    // hideNavMask and leave the mask up.
    const [isCleared] = await Promise.all([deleteAppFiles().catch(() => false), wait(CLEARING_MS)]);
    // Measured after a failure too, as some files may be gone by then.
    await measure().catch(() => {});
    hideNavMask();
    showToast(t(isCleared ? 'settings.cacheCleared' : 'common.operationFailed'), { type: isCleared ? 'success' : 'error', duration: 2000 });
  }

  async function removeAccount() {
    showNavMask({ backgroundColor: MASK });
    try {
      const words = await deleteAccount();
      // An answer without words falls back to the translated text.
      showToast(words || t('common.deleteSuccess'), { type: 'success', duration: 2000 });
    } catch (error) {
      showToast(getFailureText(error, t('forgot.failureTitle')), { type: 'error', duration: 2000 });
    } finally {
      // Stands in finally so that the mask goes after success and failure alike.
      hideNavMask();
    }
  }

  // Nothing is removed until the confirmation calls back.
  const askToRemoveAccount = () =>
    showConfirm(t('确认要注销此账号？'), '', () => void removeAccount(), undefined, t('注销账号'), t('common.cancel'), { danger: true });

  // One code serves both the label in the row and the mark in the sheet, so the two agree.
  const language = toLanguageCode(i18n.language);
  return (
    <Screen title={t('settings.title')}>
      <Section>
        <ListRow icon="translate" title={t('user.language')} value={t(`languages.${language}`)} onPress={() => setLanguageOpen(true)} />
        <ListRow icon="ruler" title={t('settings.systemUnits')} onPress={() => router.push('/page/user/settings/units')} />
        <ListRow icon="trash-can-outline" title={t('settings.systemCache')} value={cacheSize} onPress={() => void clearCache()} />
        {isOwner && <ListRow icon="account-remove-outline" title={t('注销账号')} onPress={askToRemoveAccount} />}
        <ListRow icon="information-outline" title={t('settings.about')} onPress={() => router.push('/page/user/settings/about')} />
      </Section>
      <OptionSheet
        open={isLanguageOpen}
        onClose={() => setLanguageOpen(false)}
        title={t('user.language')}
        options={languageCodes.map((value) => ({ value, label: t(`languages.${value}`) }))}
        selected={language}
        onSelect={(code) => void i18n.changeLanguage(code)}
        cancelLabel={t('common.cancel')}
      />
    </Screen>
  );
}
