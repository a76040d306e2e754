/** The accounts to try the app with, and everybody else. */
export type AccountKind = 'owner' | 'installer' | 'member' | 'other';

export type Account = {
  id: string;
  kind: AccountKind;
  /** An e-mail address, or the installer's login code. */
  login: string;
  password: string;
  name: string;
  email: string;
  phone: string;
  avatar: string;
  country: string;
  temperature: string;
  currency: string;
};
