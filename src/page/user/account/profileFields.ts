import { isEmailAddress } from '@/models/account/emailAddress';

export const MAX_USERNAME_LENGTH = 20;

type Problem = { key: string; values: { max?: number } };

/** What is wrong with a trimmed value; null when nothing is. */
export const profileFieldRules = {
  email: (value: string): Problem | null => (isEmailAddress(value) ? null : { key: 'validation.emailInvalid', values: {} }),
  phone: (value: string): Problem | null => (/^\+?\d{6,20}$/.test(value) ? null : { key: 'validation.phoneInvalid', values: {} }),
  name(value: string): Problem | null {
    if (!value) return { key: 'validation.enterUsername', values: {} };
    return value.length > MAX_USERNAME_LENGTH ? { key: 'validation.nameMaxLength', values: { max: MAX_USERNAME_LENGTH } } : null;
  },
};

export type ProfileField = keyof typeof profileFieldRules;
