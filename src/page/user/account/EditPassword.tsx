import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useTextForm } from '@/hooks/useTextForm';
import { useEncryption } from '@/hooks/useEncryption';
import { CodeField } from '@/components/emailCode/CodeField';
import { useEmailCode } from '@/components/emailCode/useEmailCode';
import { editUser } from '@/services/api/account';
import { getFailureText, requireSuccess } from '@/services/answers';
import { MissingKeys, requireServiceKey } from '@/services/serviceKey';
import { showAlert } from '@/stores/events';
import { useUser } from '@/stores/useUser';
import { useLeavePage } from '../useLeavePage';
import { getEditPasswordErrors, type EditPasswordForm } from './editPasswordForm';

/** An owner's new password, proved by a code sent by e-mail. */
export function EditPassword() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const { user } = useUser();
  const getEncryption = useEncryption();
  const emailCode = useEmailCode();
  const [isSubmitting, setSubmitting] = useState(false);

  const { form, errors, isValid, field } = useTextForm<EditPasswordForm>(
    { email: (user.email ?? '').trim(), code: '', newPassword: '', confirmPassword: '' },
    getEditPasswordErrors,
  );
  const fail = (message: string | null) => showAlert(t('editPassword.failureTitle'), message);
  const email = form.email.trim();

  async function sendCode() {
    if (errors.email) {
      showAlert(t('editPassword.bindContactFirst'));
      return;
    }
    await emailCode.send(email).catch((error: unknown) => fail(getFailureText(error, t('editPassword.codeSendFailed'))));
  }

  async function submit() {
    setSubmitting(true);
    try {
      const encryption = await getEncryption();
      const publicKey = await requireServiceKey(encryption);
      const password = encryption.encryptPassWord(form.newPassword);
      if (!password) throw new MissingKeys();
      requireSuccess(
        await editUser({
          userId: user.userId ?? '',
          name: user.name ?? user.username ?? '',
          loginEnable: user.loginEnable || 1,
          email,
          password,
          publicKey,
          cipher: encryption.encryptLoginParams({ password, phone: '', email }),
          code: form.code,
        }),
      );
      showAlert(t('editPassword.successTitle'), t('editPassword.successMessage'), leavePage);
    } catch (error) {
      fail(error instanceof MissingKeys ? t('common.encryptionFailed') : getFailureText(error, t('editPassword.failureMessage')));
    } finally {
      setSubmitting(false);
    }
  }

  return (
    <Screen
      title={t('editPassword.title')}
      footer={
        <Button
          label={t(isSubmitting ? 'editPassword.submitting' : 'common.save')}
          busy={isSubmitting}
          disabled={!isSubmitting && !isValid}
          onPress={() => void submit()}
        />
      }
    >
      <Text tone="secondary">{t('editPassword.description')}</Text>
      <TextField icon="email-outline" placeholder={t('editPassword.emailPlaceholder')} keyboardType="email-address" autoComplete="email" {...field('email')} />
      <CodeField
        value={form.code}
        onChange={field('code').onChangeText}
        error={field('code').error}
        placeholder={t('editPassword.codePlaceholder')}
        code={emailCode}
        sendLabel={t('editPassword.sendCode')}
        onSend={() => void sendCode()}
      />
      <TextField secure icon="lock-outline" placeholder={t('editPassword.newPasswordPlaceholder')} autoComplete="off" {...field('newPassword')} />
      <TextField secure icon="lock-outline" placeholder={t('editPassword.confirmPasswordPlaceholder')} autoComplete="off" {...field('confirmPassword')} />
    </Screen>
  );
}
