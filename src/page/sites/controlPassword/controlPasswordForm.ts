import { isEmailAddress } from '@/models/account/emailAddress';
import { getCodeError } from '@/models/account/passwordRules';

export type ControlPasswordForm = { email: string; code: string; password: string; confirm: string };

const MIN_LENGTH = 4;

/** The address to which a verification code can go. */
export function getControlPasswordVerificationEmail(text: string): string | null {
  return isEmailAddress(text) ? text.trim() : null;
}

/** What is wrong with each field; null where nothing is. Blanks belong to the password. */
export function getControlPasswordErrors({ email, code, password, confirm }: ControlPasswordForm) {
  return {
    email: getControlPasswordVerificationEmail(email) ? null : 'validation.emailInvalid',
    code: getCodeError(code),
    password: password.length >= MIN_LENGTH ? null : 'controlPassword.passwordMin',
    confirm: confirm.length < MIN_LENGTH ? 'controlPassword.passwordMin' : confirm === password ? null : 'validation.passwordMismatch',
  };
}
