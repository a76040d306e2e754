/*
 * Feeds one table of service answers to both control-password queries, with the API and the
 * encryption mocked, and so holds the two to the same reading: only a literal `true` counts as
 * yes, and a refusal rejects with the service's own words.
 */
import { expect, it, vi } from 'vitest';
import { checkContainerControlPassword, isContainerControlPasswordSet } from '@/services/api/smartHome';
import { checkControlPassword, readHasControlPassword } from './controlPassword';

vi.mock('@/services/api/smartHome');
vi.mock('@/services/encryption', () => ({
  Encryption: class {
    updatePubKey = async () => {};
    getPublicKey = () => 'key';
    sm2 = (text: string) => `<${text}>`;
  },
}));

it.each([
  [{ code: '200', data: true }, true],
  [{ data: true }, true],
  [{ code: '200', msg: 'Success', data: false }, false],
  [{ code: '200', data: 'true' }, false],
  [{ code: '1008', msg: 'One try left', data: true }, 'One try left'],
  [{ success: false, message: 'One try left', data: true }, 'One try left'],
])('a control password, or the question for one, that is answered with %j counts as %s', async (given, outcome) => {
  const answer = given as { data: boolean };
  vi.mocked(checkContainerControlPassword).mockResolvedValue(answer);
  vi.mocked(isContainerControlPasswordSet).mockResolvedValue(answer);
  // Turns a rejection into its message, so that one expected value can be a boolean or an error
  // text.
  const say = (error: Error) => error.message;
  expect([await checkControlPassword('7', '1234').catch(say), await readHasControlPassword('7').catch(say)]).toEqual([outcome, outcome]);
  // The mocked cipher wraps its text in angle brackets, so `04<1234>` proves that the prefix
  // stands before the encrypted password.
  expect(checkContainerControlPassword).toHaveBeenLastCalledWith({ containerId: '7', publicKey: 'key', password: '04<1234>' });
});
