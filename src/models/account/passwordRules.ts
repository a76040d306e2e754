export const MAX_PASSWORD_LENGTH = 20;

/** Letters, digits and everything else: an owner's password holds at least two of the three. */
export function hasTwoTypes(password: string): boolean {
  return [/[a-z]/i, /[0-9]/, /[^a-z0-9]/i].filter((type) => type.test(password)).length >= 2;
}

export function isValidPassword(password: string): boolean {
  return password.length >= 6 && password.length <= MAX_PASSWORD_LENGTH && hasTwoTypes(password);
}

/** What is wrong with a code that was mailed. */
export const getCodeError = (code: string) => (code.length >= 4 ? null : 'validation.codeMin');

/** Worth telling only once something stands in the second field. */
export const getPasswordMismatch = (password = '', confirmation = '') => confirmation !== '' && confirmation !== password;
