import { expect, it, vi } from 'vitest';
import { provisionConfirmedChargerOcpp } from './ocpp';

const address = 'wss://ocpp.example.com:9000/chargers?zone=a';
const accepted = { status: 'Accepted', key: 'CsmsUrl' };

type Answers = { service?: unknown; set?: object | Error; get?: object | Error; activeSteps?: number };

/** Runs the write against given answers; what came of it, and what the charger was asked. */
async function run({ service = { code: '200', data: address }, set = accepted, get = { ...accepted, value: address }, activeSteps = Infinity }: Answers) {
  const asked: unknown[] = [];
  let steps = 0;
  const options = {
    request: async (method: string, params: object, { retries }: { retries?: number }) => {
      asked.push([method, params, retries]);
      const answer = method === 'Config.Set' ? set : get;
      if (answer instanceof Error) throw answer;
      return { id: 1, result: answer };
    },
    getUrl: async () => {
      if (service instanceof Error) throw service;
      return service;
    },
    isActive: () => ++steps <= activeSteps,
    onWriteStarted: vi.fn(() => void asked.push('write started')),
  };
  const outcome = await provisionConfirmedChargerOcpp(options).catch((error: Error) => error.message);
  return { outcome, asked };
}

it('writes the address as it is, once, and reads it back', async () => {
  expect(await run({ set: { ...accepted, status: 'RebootRequired' } })).toEqual({
    outcome: { status: 'RebootRequired' },
    asked: ['write started', ['Config.Set', { key: 'CsmsUrl', value: address }, 0], ['Config.Get', { key: 'CsmsUrl' }, 0]],
  });
});

const long = (bytes: number) => `ws://h/${'x'.repeat(bytes - 7)}`;
it.each([
  ['https://ocpp.example.com'],
  ['wss://ocpp.example.com/a b'],
  ['wss://ocpp.example.com\n'],
  ['wss://user:secret@ocpp.example.com'],
  ['wss://ocpp.example.com/#charger'],
  ['ocpp.example.com'],
  ['wss://'],
  [''],
  [7],
  [long(257)],
  [`ws://h/${'网'.repeat(84)}`],
])('leaves the charger alone when its server would be %o', async (data) => {
  expect(await run({ service: { code: '200', data } })).toEqual({ outcome: 'HOST_FAILED', asked: [] });
});

it.each([
  [{ code: '200', data: long(256) }, true],
  [{ code: 200, data: address }, true],
  [{ success: true, data: address }, true],
  [{ data: address }, false],
  [{ code: '500', data: address }, false],
  [{ code: '200', success: false, data: address }, false],
  [[address], false],
  [null, false],
  [new Error('offline'), false],
])('judges the answer %o', async (service, isGood) => {
  expect((await run({ service, get: new Error() })).outcome).toBe(isGood ? 'RESULT_UNKNOWN' : 'HOST_FAILED');
});

it.each<[string, Answers, string]>([
  ['refuses', { set: { status: 'Rejected' } }, 'HOST_FAILED'],
  ['has no such setting', { set: { status: 'NotSupported' } }, 'HOST_FAILED'],
  ['says something else', { set: { ...accepted, status: 'Later' } }, 'RESULT_UNKNOWN'],
  ['names no key', { set: { status: 'Accepted' } }, 'RESULT_UNKNOWN'],
  ['gives no answer', { set: new Error() }, 'RESULT_UNKNOWN'],
  ['keeps another address', { get: { ...accepted, value: `${address}/` } }, 'RESULT_UNKNOWN'],
  ['can not be read', { get: new Error() }, 'RESULT_UNKNOWN'],
  ['was given up at the start', { activeSteps: 0 }, 'CANCELLED'],
  ['was given up while it wrote', { activeSteps: 2, set: new Error() }, 'CANCELLED'],
  ['was given up while it read', { activeSteps: 3, get: new Error() }, 'CANCELLED'],
])('tells when the charger %s', async (_what, answers, code) => expect((await run(answers)).outcome).toBe(code));
