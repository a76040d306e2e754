import { describe, expect, it } from 'vitest';
import { getFailureText, requireAccepted, requireRecord, ServiceRefusal } from './answers';
import type { ApiEnvelope } from './request';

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

it("tells the service's own words about a refusal", () => {
  const fail = (given: unknown) => {
    try {
      return requireAccepted(answer(given));
    } catch (error) {
      return getFailureText(error, 'Operation failed');
    }
  };
  expect(fail({ success: false, code: '409', msg: 'Locked by the car' })).toBe('Locked by the car');
  expect(fail({ success: false })).toBe('Operation failed');
  expect(fail({ success: true, data: 7 })).toBe(7);
});
