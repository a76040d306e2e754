import { setBadgeCount } from '@/platform/push';
import { clearAuthTokenFromStorage } from '@/services/authStorage';
import { setAuthToken } from '@/services/request';
import { useAuthStore } from '@/stores/auth';
import { clearUserDataCaches } from '@/stores/session';

/** Forgets the signed-in user on this phone; the sign-in kind, the area and remembered logins stay. */
export function endSession() {
  void setBadgeCount(0);
  setAuthToken(null);
  void clearAuthTokenFromStorage();
  clearUserDataCaches();
  useAuthStore.getState().setUser({ username: null, token: null, userId: null, email: '' });
}
