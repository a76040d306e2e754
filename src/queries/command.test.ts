import { expect, it, vi } from 'vitest';
import { ServiceRefusal } from '@/services/answers';
import { isCancelled } from '@/services/request';
import { defaultUser, useAuthStore } from '@/stores/auth';
import { command } from './command';

const signIn = (token: string | null) => useAuthStore.getState().setUser({ ...defaultUser, userId: token, token });

it.each([
  ['its yes shows for who sent it', 'first', true, 'done'],
  ['its yes is told to who was signed out meanwhile', null, false, 'done'],
  ['its yes is nothing to somebody else', 'second', false, 'cancelled'],
])('%s', async (_name, present, isShown, outcome) => {
  signIn('first');
  const shows = vi.fn();
  const save = command({ send: async () => (signIn(present), 'done'), shows });
  expect(await save().catch((error: unknown) => isCancelled(error) && 'cancelled')).toBe(outcome);
  expect(shows).toHaveBeenCalledTimes(isShown ? 1 : 0);
});

it('its refusal is nothing to somebody else', async () => {
  signIn('first');
  const save = command({
    async send() {
      signIn('second');
      throw new ServiceRefusal('Not yours');
    },
  });
  expect(isCancelled(await save().catch((error: unknown) => error))).toBe(true);
});
