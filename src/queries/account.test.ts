import { describe, expect, it, vi } from 'vitest';
import { editUser, getUserInfo } from '@/services/api/account';
import type { Encryption } from '@/services/encryption';
import { defaultUser, useAuthStore } from '@/stores/auth';
import { editProfile, type ProfileChanges } from './account';

vi.mock('@/services/api/account', () => ({ editUser: vi.fn(), getUserInfo: vi.fn() }));

describe('saving one field of the profile', () => {
  const user = { ...defaultUser, userId: 7, name: 'Old', email: 'old@x.de', phone: '+4912345678' };
  /** The keys arrive with the second exchange only. */
  const createEncryption = () => {
    let exchanges = 0;
    return {
      updatePubKey: async () => void exchanges++,
      getPublicKey: () => (exchanges > 0 ? 'service key' : null),
      encryptLoginParams: ({ phone, email }: { phone: string; email: string }) => `sealed ${phone} ${email}`,
    } as unknown as Encryption;
  };

  it.each<[ProfileChanges, object]>([
    [{ name: 'Ida' }, { name: 'Ida', email: 'mia@x.de', phone: '+4912345678', cipher: 'sealed +4912345678 mia@x.de' }],
    [{ email: 'ida@x.de' }, { name: 'Mia', email: 'ida@x.de', phone: '+4912345678', cipher: 'sealed +4912345678 ida@x.de' }],
    [{ phone: '555123' }, { name: 'Mia', email: 'mia@x.de', phone: '555123', cipher: 'sealed 555123 mia@x.de' }],
  ])('%o keeps the others', async (changes, sent) => {
    vi.mocked(editUser).mockResolvedValue({ code: '200' });
    // Changed since this phone signed in.
    vi.mocked(getUserInfo).mockResolvedValue({ code: '200', data: { name: 'Mia', email: 'mia@x.de' } });
    useAuthStore.getState().setUser(user);
    await editProfile(async () => createEncryption(), changes);
    expect(editUser).toHaveBeenLastCalledWith(expect.objectContaining({ userId: 7, publicKey: 'service key', ...sent }));
  });
});
