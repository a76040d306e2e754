import { languages, toLanguageCode } from '@/i18n/languages';
import type { RememberedLogin } from '@/services/authStorage';
import { AUTH_TYPE, type AuthType } from '@/services/serverArea';

const MIN_PASSWORD_LENGTH = 6;

export function getLoginRoleActions(role: AuthType) {
  const isOwner = role === AUTH_TYPE.USER;
  return {
    showForgotPassword: isOwner,
    showStaticRegister: isOwner,
    showRememberPassword: true,
    registerPath: isOwner ? ('/page/auth/register' as const) : null,
  };
}

export function getRememberedLoginState(remembered: RememberedLogin | null) {
  const exists = remembered !== null;
  return {
    username: remembered?.username ?? '',
    password: remembered?.password ?? '',
    rememberPassword: exists,
    agree: exists,
    shouldValidate: exists,
  };
}

export function getLoginRegionEntry(areaLabel: string, languageCode: string) {
  return { label: `${areaLabel}／${languages[toLanguageCode(languageCode)].name}`, route: '/page/region' as const };
}

export function getLoginFormErrors({ username, password }: { username: string; password: string }) {
  return {
    username: username.trim() ? null : ('validation.enterUsername' as const),
    password: password.length >= MIN_PASSWORD_LENGTH ? null : ('validation.passwordMin' as const),
  };
}

export function canSubmitLoginForm({ agree, isValid, loading }: { agree: boolean; isValid: boolean; loading: boolean }) {
  return agree && isValid && !loading;
}
