import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useAction } from '@/hooks/useAction';
import { useEncryption } from '@/hooks/useEncryption';
import { useForm } from '@/hooks/useForm';
import { useLeavePage } from '@/hooks/useLeavePage';
import { CodeField } from '@/components/emailCode/CodeField';
import { useEmailCode } from '@/components/emailCode/useEmailCode';
import { changeOwnerPassword } from '@/queries/account';
import { getFailureText } from '@/services/answers';
import { MissingKeys } from '@/services/serviceKey';
import { showAlert } from '@/stores/events';
import { useUser } from '@/stores/useUser';
import { getEditPasswordErrors, type EditPasswordForm } from './editPasswordForm';

/** An owner's new password, proved by a code sent by e-mail. */
export function EditPassword() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const { user } = useUser();
  const getEncryption = useEncryption();
  const emailCode = useEmailCode();
  const {
    values: form,
    errors,
    isValid,
    field,
  } = useForm<EditPasswordForm>({
    stored: { email: (user.email ?? '').trim(), code: '', newPassword: '', confirmPassword: '' },
    check: getEditPasswordErrors,
    of: user.userId,
  });
  const fail = (message: string | null) => showAlert(t('editPassword.failureTitle'), message);
  const email = form.email.trim();

  async function sendCode() {
    if (errors.email) {
      showAlert(t('editPassword.bindContactFirst'));
      return;
    }
    await emailCode.send(email).catch((error: unknown) => fail(getFailureText(error, t('editPassword.codeSendFailed'))));
  }

  const { run: submit, isBusy: isSubmitting } = useAction(() => changeOwnerPassword(getEncryption, email, form.code, form.newPassword), {
    failureText: `${t('editPassword.title')}: ${t('editPassword.failureMessage')}`,
    onDone: () => showAlert(t('editPassword.successTitle'), t('editPassword.successMessage'), leavePage),
    onFailure: (text, error) => fail(error instanceof MissingKeys ? t('common.encryptionFailed') : text),
  });

  return (
    <Screen
      title={t('editPassword.title')}
      isSaving={isSubmitting}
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
