import { isEmailAddress } from '@/models/account/emailAddress';
import { isValidPassword } from '@/models/account/passwordRules';

export type RegisterForm = { email: string; code: string; password: string; confirmation: string };

/** What is wrong with each field; null where nothing is. */
export const getRegisterErrors = ({ email, code, password, confirmation }: RegisterForm) => ({
  email: isEmailAddress(email) ? null : 'validation.emailInvalid',
  code: code.trim() ? null : 'signUp.codePlaceholder',
  password: isValidPassword(password) ? null : 'validation.passwordComplex',
  confirmation: password === confirmation ? null : 'validation.passwordMismatch',
});
