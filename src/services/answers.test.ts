import { describe, expect, it } from 'vitest';
import { getFailureText, requireAccepted, requireData, requireDeletion, requireRecord, requireSuccess, ServiceRefusal } from './answers';
import { RequestError, type ApiEnvelope } from './request';

const answer = (value: unknown) => value as ApiEnvelope<object>;

describe('the record of an answer', () => {
  it.each([
    ['inside an envelope', { code: '200', data: { power: 3 } }, { power: 3 }],
    ['without an envelope', { power: 3 }, { power: 3 }],
    ['of a service that has nothing to say', { code: 200, data: null }, {}],
  ])('is read %s', (_, given, record) => expect(requireRecord(answer(given))).toEqual(record));

  it.each([
    ['a refusal', { code: '500', msg: 'busy', data: { power: 3 } }],
    ["a gateway's web page", '<html>Bad gateway</html>'],
    ['a text in place of a record', { code: '200', data: 'soon' }],
  ])('is never made of %s', (_, given) => expect(() => requireRecord(answer(given))).toThrow(ServiceRefusal));
});

describe('a success', () => {
  const outcome = (read: typeof requireSuccess, given: unknown) => {
    try {
      return read(answer(given)) ?? 'done';
    } catch (error) {
      return getFailureText(error, 'Operation failed');
    }
  };

  it.each([
    ['a refusal', { success: false, code: '409', msg: 'Locked by the car' }, 'Locked by the car'],
    ['a refusal in the words of another service', { code: 500, message: 'Busy' }, 'Busy'],
    ['a refusal without words', { success: false }, 'Operation failed'],
    ['a refusal whose words are blank', { code: '500', msg: ' ' }, 'Operation failed'],
    ['a code alone', { code: '500' }, 'Operation failed'],
    ['a web page', '<html>Sign in to this Wi-Fi</html>', 'Operation failed'],
    ['nothing at all', undefined, 'Operation failed'],
  ])('is never made of %s', (_, given, text) => {
    expect([requireSuccess, requireAccepted, requireData].map((read) => outcome(read, given))).toEqual([text, text, text]);
  });

  it('is any answer with data where these decide', () => {
    expect(outcome(requireData, { code: '0', data: 7 })).toBe(7);
    expect(outcome(requireData, { code: '200', success: false, data: 7, msg: 'Busy' })).toBe('Busy');
  });

  it('needs no code', () => {
    expect(outcome(requireSuccess, { data: 7 })).toBe(7);
    expect(outcome(requireSuccess, { code: '', data: 7 })).toBe(7);
    expect(outcome(requireAccepted, { success: true, data: 7 })).toBe(7);
  });

  it.each([
    [{ code: 200, msg: 'Success' }, 'done'],
    [{ msg: 'Not allowed' }, 'Not allowed'],
    [{ success: true }, 'Operation failed'],
    [{ success: false, code: '200' }, 'Operation failed'],
  ])('of a deletion is told by its code: %j', (given, text) => expect(outcome(requireDeletion as typeof requireSuccess, given)).toBe(text));
});

it('finds the reason in an answer that failed', () => {
  const failed = (data: unknown, isSessionOver = false) =>
    getFailureText(new RequestError('HTTP_400', 'HTTP 400', { status: 400, data, isSessionOver }), 'Operation failed');
  expect(failed({ msg: 'The serial number is taken' })).toBe('The serial number is taken');
  expect(failed('<html>')).toBe('Operation failed');
  expect(failed({ msg: 'Unauthorized' }, true)).toBeNull();
});
