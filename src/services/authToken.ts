let token: string | null = null;
let isKnown = false;

/** The sign-in token that calls to the service carry; null forgets it. */
export function setAuthToken(next: string | null) {
  token = next;
  isKnown = true;
}

export const getAuthToken = () => token;

/** False until the stored sign-in has been read: before that, having no token says nothing. */
export const isAuthTokenKnown = () => isKnown;
