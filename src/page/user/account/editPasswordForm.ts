import { isEmailAddress } from '@/models/account/emailAddress';
import { getCodeError, hasTwoTypes, MAX_PASSWORD_LENGTH } from '@/models/account/passwordRules';

export type EditPasswordForm = { email: string; code: string; newPassword: string; confirmPassword: string };

const getNewPasswordError = (password: string) => {
  if (password.length < 6) return 'validation.newPasswordMin';
  if (password.length > MAX_PASSWORD_LENGTH) return 'validation.passwordMax';
  return hasTwoTypes(password) ? null : 'validation.passwordComplex';
};

/** What is wrong with each field; null where nothing is. */
export function getEditPasswordErrors({ email, code, newPassword, confirmPassword }: EditPasswordForm) {
  return {
    email: isEmailAddress(email) ? null : 'validation.emailInvalid',
    code: getCodeError(code),
    newPassword: getNewPasswordError(newPassword),
    confirmPassword: confirmPassword.length < 6 ? 'validation.newPasswordMin' : confirmPassword === newPassword ? null : 'validation.passwordMismatch',
  };
}
