import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Screen } from '@/components/ui/Screen';
import { TextField } from '@/components/ui/TextField';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { useEncryption } from '@/hooks/useEncryption';
import { useLeavePage } from '@/hooks/useLeavePage';
import { firstText } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { CodeField } from '@/components/emailCode/CodeField';
import { useEmailCode } from '@/components/emailCode/useEmailCode';
import { setControlPassword } from '@/queries/account';
import { getFailureText } from '@/services/answers';
import { MissingKeys } from '@/services/serviceKey';
import { showAlert } from '@/stores/events';
import { useUser } from '@/stores/useUser';
import { getControlPasswordErrors, getControlPasswordVerificationEmail, type ControlPasswordForm } from './controlPasswordForm';

/** Sets the password that guards commands to a site's devices, proved by a code sent by e-mail. */
export function EditControlPassword() {
  const { t } = useTranslation();
  const { user } = useUser();
  const params: RouteParams = useLocalSearchParams();
  const siteId = firstParam(params.containerId).trim();
  const leavePage = useLeavePage();
  const getEncryption = useEncryption();
  const emailCode = useEmailCode();

  const form = useForm<ControlPasswordForm>({
    of: siteId,
    stored: { email: firstText(user.email, firstParam(params.email)), code: firstParam(params.code).trim(), password: '', confirm: '' },
    check: getControlPasswordErrors,
  });
  const { values, isValid, field } = form;
  const fail = (message: string | null) => showAlert(t('common.saveFailed'), message);

  async function sendCode() {
    const email = getControlPasswordVerificationEmail(values.email);
    if (email) await emailCode.send(email).catch((error: unknown) => fail(getFailureText(error, t('editPassword.codeSendFailed'))));
    else fail(t('validation.emailInvalid'));
  }

  const saving = useAction(() => setControlPassword(getEncryption, siteId, values.email.trim(), values.code, values.password), {
    of: siteId,
    onDone: () => showAlert(t('controlPassword.successTitle'), t('controlPassword.successMessage'), leavePage),
    failureText: `${t('controlPassword.title')}: ${t('forgot.failureMessage')}`,
    onFailure: (text, error) => fail(error instanceof MissingKeys ? t('common.encryptionFailed') : text),
  });
  const isSaving = saving.isBusy;
  const save = () => (siteId ? void saving.run() : fail(t('controlPassword.userMissing')));

  return (
    <Screen
      title={t('controlPassword.title')}
      isSaving={isSaving}
      footer={<Button label={t(isSaving ? 'controlPassword.saving' : 'common.save')} busy={isSaving} disabled={!isSaving && !isValid} onPress={save} />}
    >
      <TextField icon="email-outline" placeholder={t('editPassword.emailPlaceholder')} keyboardType="email-address" autoComplete="email" {...field('email')} />
      <CodeField
        value={values.code}
        onChange={field('code').onChangeText}
        error={field('code').error}
        placeholder={t('editPassword.codePlaceholder')}
        code={emailCode}
        sendLabel={t('editPassword.sendCode')}
        sendingLabel={t('forgot.submitting')}
        onSend={() => void sendCode()}
      />
      <TextField secure icon="lock-outline" placeholder={t('controlPassword.passwordPlaceholder')} autoComplete="off" {...field('password')} />
      <TextField secure icon="lock-outline" placeholder={t('controlPassword.confirmPlaceholder')} autoComplete="off" {...field('confirm')} />
    </Screen>
  );
}
