let token: string | null = null;

/** The sign-in token that calls to the service carry; null forgets it. */
export function setAuthToken(next: string | null) {
  token = next;
}

export const getAuthToken = () => token;
