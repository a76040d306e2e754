import { isEmailAddress } from '@/models/account/emailAddress';
import { getCodeError, getPasswordMismatch, isValidPassword } from '@/models/account/passwordRules';

export type ResetForm = { email: string; password: string; confirmPassword: string; code: string };

/** What is wrong with each field; null where nothing is. */
export function getResetErrors({ email, password, confirmPassword, code }: ResetForm) {
  const rule = (isRight: boolean, text: string) => (isRight ? null : text);
  return {
    email: rule(isEmailAddress(email), 'validation.emailInvalid'),
    code: getCodeError(code),
    password: rule(isValidPassword(password), 'validation.passwordComplex'),
    confirmPassword: getPasswordMismatch(password, confirmPassword)
      ? 'validation.passwordMismatch'
      : rule(isValidPassword(confirmPassword), 'validation.passwordComplex'),
  };
}
