import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigateOnce } from '@/hooks/navigation';
import { Button } from '@/components/ui/Button';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useEncryption } from '@/hooks/useEncryption';
import { registerUser } from '@/services/api/account';
import { getFailureText, requireSuccess } from '@/services/answers';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { AgreementRow } from '../AgreementRow';
import { CodeField } from '@/components/emailCode/CodeField';
import { getUserLoginAccountType } from '@/models/account/loginViewModel';
import { getPasswordMismatch, isValidPassword, MAX_PASSWORD_LENGTH } from '@/models/account/passwordRules';
import { useEmailCode } from '@/components/emailCode/useEmailCode';

/** A new owner's account, proved by a code sent to the e-mail address. */
export function RegisterPage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const navigation = useNavigation();
  const getEncryption = useEncryption();
  const emailCode = useEmailCode();
  const [email, setEmail] = useState('');
  const [isEmailLeft, setEmailLeft] = useState(false);
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  const [agree, setAgree] = useState(false);
  const [isSubmitting, setSubmitting] = useState(false);

  const address = email.trim();
  const isEmailValid = getUserLoginAccountType(address) === 'email';
  const isPasswordValid = isValidPassword(password);
  const isFilled = isEmailValid && code.trim() !== '' && isPasswordValid && password === confirmation;
  const fail = (text: string | null) => showToast(text, { type: 'error', duration: 2000 });

  /** A code belongs to the address that it was sent to. */
  function changeEmail(text: string) {
    if (text === email) return;
    setEmail(text);
    setCode('');
    emailCode.reset();
  }

  async function sendCode() {
    try {
      if (await emailCode.send(address)) showToast(t('signUp.codeSent'), { type: 'success', duration: 2000 });
    } catch (error) {
      fail(getFailureText(error, t('signUp.codeSendFailed')));
    }
  }

  async function submit() {
    setSubmitting(true);
    try {
      const encryption = await getEncryption();
      await encryption.updatePubKey();
      const encrypted = encryption.encryptPassWord(password);
      const publicKey = encryption.getPublicKey();
      if (!encrypted || !publicKey) {
        fail(t('common.encryptionFailed'));
        return;
      }
      requireSuccess(await registerUser({ email: address, emailCode: code.trim(), password: encrypted, publicKey }));
      showAlert(t('signUp.successTitle'), t('signUp.successMessage'), () => navigation.isFocused() && router.replace('/page/auth/login'));
    } catch (error) {
      fail(getFailureText(error, t('signUp.failureMessage')));
    } finally {
      setSubmitting(false);
    }
  }

  return (
    <Screen
      title={t('signUp.title')}
      footer={
        <Button
          label={t(isSubmitting ? 'signUp.submitting' : 'forgot.submit')}
          busy={isSubmitting}
          disabled={!isSubmitting && !(agree && isFilled)}
          onPress={() => void submit()}
        />
      }
    >
      <Text tone="secondary">{t('signUp.description')}</Text>
      <TextField
        icon="email-outline"
        value={email}
        onChangeText={changeEmail}
        onBlur={() => setEmailLeft(true)}
        placeholder={t('signUp.emailPlaceholder')}
        error={isEmailLeft && address && !isEmailValid ? t('validation.emailInvalid') : null}
        keyboardType="email-address"
        autoComplete="email"
        autoCapitalize="none"
        autoCorrect={false}
      />
      <CodeField
        value={code}
        onChange={setCode}
        placeholder={t('signUp.codePlaceholder')}
        code={emailCode}
        sendLabel={t('signUp.sendCode')}
        getWaitLabel={(seconds) => `${t('signUp.sendCode')} (${seconds})`}
        onSend={() => void sendCode()}
        disabled={!isEmailValid}
      />
      <TextField
        secure
        icon="lock-outline"
        value={password}
        onChangeText={setPassword}
        placeholder={t('signUp.passwordPlaceholder')}
        note={t('validation.passwordComplex')}
        error={password && !isPasswordValid ? t('validation.passwordComplex') : null}
        maxLength={MAX_PASSWORD_LENGTH}
        autoComplete="new-password"
        autoCapitalize="none"
      />
      <TextField
        secure
        icon="lock-outline"
        value={confirmation}
        onChangeText={setConfirmation}
        placeholder={t('signUp.confirmPasswordPlaceholder')}
        error={getPasswordMismatch(password, confirmation) ? t('validation.passwordMismatch') : null}
        maxLength={MAX_PASSWORD_LENGTH}
        autoComplete="new-password"
        autoCapitalize="none"
      />
      <AgreementRow
        agree={agree}
        onChange={setAgree}
        isAwaited={isFilled}
        onOpen={(text) => navigate(text === 'protocol' ? '/page/user/privacy/user-protocol' : '/page/user/privacy/privacy-policy')}
      />
    </Screen>
  );
}
