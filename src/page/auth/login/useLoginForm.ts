import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { signIn, SignInRefused } from '@/queries/signIn';
import { clearRememberedLogin, loadRememberedLogin } from '@/services/authStorage';
import type { Encryption } from '@/services/encryption';
import { AUTH_TYPE, ensureAuthTypeReady, getAuthType, switchAuthType, type AuthType } from '@/services/serverArea';
import { consumeServiceTermsAgreement } from '@/stores/serviceTermsDecision';
import { showToast } from '@/stores/toast';
import { useUser } from '@/stores/useUser';
import { canSubmitLoginForm, getLoginFormErrors, getRememberedLoginState } from './loginRules';

const TOAST_MS = 2000;

const emptyForm = { username: '', password: '' };

/** What the sign-in screen holds: the role, the typed account, the ticked boxes and the running attempt. */
export function useLoginForm() {
  const { t } = useTranslation();
  const { setUser, pushTokens } = useUser();

  const [role, setRole] = useState<AuthType>(AUTH_TYPE.USER);
  const [form, setForm] = useState(emptyForm);
  const [touched, setTouched] = useState({ username: false, password: false });
  const [rememberPassword, setRememberPassword] = useState(false);
  const [agree, setAgree] = useState(false);
  const [loading, setLoading] = useState(false);
  /** The password is the remembered one, which nobody has typed here. */
  const [isPasswordUntouched, setPasswordUntouched] = useState(false);
  /** Changes with every reload of a remembered login, which hides the password again. */
  const [fillNumber, setFillNumber] = useState(0);

  const isSubmitting = useRef(false);
  const isSwitching = useRef(false);
  const encryption = useRef<Encryption | null>(null);

  const fill = useCallback(async (authType: AuthType, isCurrent: () => boolean) => {
    const remembered = getRememberedLoginState(await loadRememberedLogin(authType));
    if (!isCurrent()) return;
    setForm({ username: remembered.username, password: remembered.password });
    setTouched({ username: remembered.shouldValidate, password: remembered.shouldValidate });
    setRememberPassword(remembered.rememberPassword);
    setAgree(remembered.agree);
    setPasswordUntouched(remembered.password !== '');
    setFillNumber((number) => number + 1);
  }, []);

  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      const decision = consumeServiceTermsAgreement();
      void ensureAuthTypeReady().then(async () => {
        if (!isFocused) return;
        setRole(getAuthType());
        if (decision) setAgree(decision === 'agreed');
        else await fill(getAuthType(), () => isFocused);
      });
      return () => {
        isFocused = false;
      };
    }, [fill]),
  );

  async function selectAuthType(next: AuthType) {
    // The switch toggles, so two quick taps must not both reach it.
    if (next === role || isSwitching.current || isSubmitting.current) return;
    isSwitching.current = true;
    try {
      const switched = await switchAuthType();
      setRole(switched);
      await fill(switched, () => true);
    } catch {
      showToast(t('common.pleaseRetry'), { type: 'error', duration: TOAST_MS });
    } finally {
      isSwitching.current = false;
    }
  }

  function changeRememberPassword(remember: boolean) {
    setRememberPassword(remember);
    if (!remember) void clearRememberedLogin(role);
  }

  function changeField(field: keyof typeof emptyForm, text: string) {
    setForm((current) => ({ ...current, [field]: text }));
    setTouched((current) => ({ ...current, [field]: true }));
    if (field === 'password') setPasswordUntouched(false);
    if (field === 'password' && text === '' && rememberPassword) changeRememberPassword(false);
  }

  async function getEncryption(): Promise<Encryption> {
    if (!encryption.current) {
      const module = await import('@/services/encryption');
      encryption.current = new module.Encryption(false);
    }
    return encryption.current;
  }

  async function submit() {
    if (isSubmitting.current) return;
    isSubmitting.current = true;
    setLoading(true);
    try {
      const credentials = { role, account: form.username.trim(), password: form.password };
      setUser(await signIn(credentials, { encryption: getEncryption, pushTokens, remember: rememberPassword }));
    } catch (error) {
      const refused = error instanceof SignInRefused ? error : null;
      showToast(refused?.serviceMessage || t(refused?.textKey ?? 'forgot.failureMessage'), { type: 'error', duration: TOAST_MS });
    } finally {
      isSubmitting.current = false;
      setLoading(false);
    }
  }

  const errors = getLoginFormErrors(form);
  const isValid = !errors.username && !errors.password;
  return {
    role,
    form,
    errors: { username: touched.username ? errors.username : null, password: touched.password ? errors.password : null },
    fillNumber,
    isPasswordUntouched,
    rememberPassword,
    agree,
    loading,
    isValid,
    canSubmit: canSubmitLoginForm({ agree, isValid, loading }),
    selectAuthType,
    changeField,
    changeRememberPassword,
    setAgree,
    submit,
  };
}
