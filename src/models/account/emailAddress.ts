const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export const isEmailAddress = (text: string) => EMAIL.test(text.trim());

/** An owner signs in with an e-mail address; nothing else is an account. */
export const getUserLoginAccountType = (account: string) => (isEmailAddress(account) ? 'email' : 'invalid');
