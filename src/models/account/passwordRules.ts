export const MAX_PASSWORD_LENGTH = 20;

/** Letters, digits and everything else: an owner's password holds at least two of the three. */
export function hasTwoTypes(password: string): boolean {
  return [/[a-z]/i, /[0-9]/, /[^a-z0-9]/i].filter((type) => type.test(password)).length >= 2;
}

export function isValidPassword(password: string): boolean {
  return password.length >= 6 && password.length <= MAX_PASSWORD_LENGTH && hasTwoTypes(password);
}

/** Worth telling only once something stands in the second field. */
export const getPasswordMismatch = (password = '', confirmation = '') => confirmation !== '' && confirmation !== password;
