/*
 * Tests the account commands where the session or the service's data changes under them. The
 * service calls are mocked while the auth store is the real one, so a test can sign somebody else
 * in from within a mocked answer and then check whose data was sent or whose session ended.
 */
import { describe, expect, it, vi } from 'vitest';
import type { PickedPicture } from '@/platform/pictures';
import { deleteAccount as sendAccountDeletion, editUser, getUserInfo, logout } from '@/services/api/account';
import { upload } from '@/services/api/common';
import type { Encryption } from '@/services/encryption';
import { setAuthToken } from '@/services/request';
import { defaultUser, useAuthStore } from '@/stores/auth';
import { changeAvatar, deleteAccount, editProfile, signOut, type ProfileChanges } from './account';

// The mocks give undefined until a test sets their answer.
vi.mock('@/services/api/account', () => ({ deleteAccount: vi.fn(), editUser: vi.fn(), getUserInfo: vi.fn(), logout: vi.fn() }));
vi.mock('@/services/api/common', () => ({ upload: vi.fn() }));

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

  // Each row changes one field. The others come from the service's present profile, so "Mia"
  // replaces the session's "Old"; the phone, which that profile lacks, comes from the session. The
  // cipher must seal the same phone and email that are sent in the open.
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

  it('gives nobody the picture of who was signed in when its upload began', async () => {
    // Earlier cases have called it, and the check below is that no call was made.
    vi.mocked(editUser).mockClear();
    setAuthToken('first');
    useAuthStore.getState().setUser({ ...user, token: 'first' });
    vi.mocked(upload).mockImplementation(async () => {
      // Plays a new sign-in during the upload. The command remembers the user it began with and
      // compares that token with the present one before it saves; without this the picture would
      // be sent after its owner had left.
      setAuthToken('second');
      useAuthStore.getState().setUser({ ...user, userId: 8, token: 'second' });
      return { code: '200', data: { id: 'me.png' } };
    });
    await expect(changeAvatar(async () => createEncryption(), { uri: 'me.png' } as PickedPicture)).rejects.toThrow();
    expect(editUser).not.toHaveBeenCalled();
  });
});

describe.each([
  ['signing out', signOut, logout],
  ['deleting the account', deleteAccount, sendAccountDeletion],
])('%s', (_name, leave, call) => {
  // The token doubles as the user's id, so two sign-ins differ in both.
  const signIn = (token: string) => useAuthStore.getState().setUser({ ...defaultUser, userId: token, token });
  const getToken = () => useAuthStore.getState().user.token;

  it('ends the session', async () => {
    signIn('first');
    vi.mocked(call as () => Promise<object>).mockResolvedValue({ code: '200' });
    await leave();
    expect(getToken()).toBeNull();
  });

  it('ends nobody else’s session when the answer comes late', async () => {
    signIn('first');
    // The session changes while the answer is on its way. The command must reject rather than go
    // on to `shows`, which ends whatever session it finds, here the second one.
    vi.mocked(call as () => Promise<object>).mockImplementation(async () => {
      signIn('second');
      return { code: '200' };
    });
    await expect(leave()).rejects.toThrow();
    expect(getToken()).toBe('second');
  });
});
