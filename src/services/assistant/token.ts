/** The token as the assistant's back end expects it; some are stored with the word in front. */
export const toBearer = (token: string) => `Bearer ${token.replace(/^\s*bearer\s+/i, '').trim()}`;
