/*
 * Checks without a network how Wi-Fi settings reach a breaker, a socket and a storage module. The
 * two HTTP devices get one request each through a mocked `ask`; the storage module's session gets
 * its connection from `open`, whose answers and hang-ups a test triggers by hand. Waiting runs on
 * a fake clock, so a test has to advance the time before a connection counts as up or a limit
 * strikes.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { configureBreaker, configureSocket, type SendOutcome } from './httpDevices';
import { openStorageModule } from './storageModule';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The blanks at the ends and the `&` and `=` would show any trimming or encoding on the way to the
 * device.
 */
const home = { ssid: ' My Home ', password: 'p&q=1 ' };
const site = { siteTimezone: 'Australia/Sydney', serviceAddress: 'https://oc.example.com' };

it('sends name and password to a breaker as they were typed', async () => {
  const ask = vi.fn(async () => undefined);
  expect(await configureBreaker(ask, home)).toBe('sent');
  expect(ask).toHaveBeenCalledExactlyOnceWith({ ssid: ' My Home ', wifi_password: 'p&q=1 ' }, expect.anything());
});

// `URL` leaves `port` empty for a scheme's default, so 443 or 80 has to come from the protocol,
// while 15000 is kept and the path dropped. An empty text and a name without a scheme don't parse.
it.each([
  ['https://oc.example.com', { host: 'oc.example.com', port: '443' }],
  ['http://oc.example.com', { host: 'oc.example.com', port: '80' }],
  ['https://oc.example.com:15000/api', { host: 'oc.example.com', port: '15000' }],
  ['', 'badServiceAddress'],
  ['oc.example.com', 'badServiceAddress'],
])('tells a socket of the service at "%s": %o', async (serviceAddress, service) => {
  const ask = vi.fn(async () => undefined);
  const outcome = await configureSocket(ask, home, { ...site, serviceAddress });
  const sent = typeof service === 'string' ? [] : [[{ ssid: ' My Home ', pass: 'p&q=1 ', ...service }, expect.anything()]];
  expect([outcome, ask.mock.calls]).toEqual([typeof service === 'string' ? service : 'sent', sent]);
});

it('sends nothing to a socket of a site without a time zone', async () => {
  const ask = vi.fn(async () => undefined);
  expect(await configureSocket(ask, home, { ...site, siteTimezone: '  ' })).toBe('noTimezone');
  expect(ask).not.toHaveBeenCalled();
});

// Each row ends with the outcome and the fake milliseconds until it. An answer after 12 seconds
// comes too late for the limit of 10, so the limit decides.
it.each<[string, (after: (ms: number) => Promise<void>, leave: () => void) => Promise<unknown>, SendOutcome, number]>([
  ['refuses', () => Promise.reject(new Error('HTTP 500')), 'failed', 0],
  ['answers after 12 seconds', (after) => after(12_000), 'timedOut', 10_000],
  ['is left', (after, leave) => after(500).then(leave), 'ended', 500],
])('ends the request to a device that %s', async (_what, answer, outcome, duration) => {
  const startedAt = Date.now();
  const left = new AbortController();
  const after = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
  let signal: AbortSignal | undefined;
  const result = configureBreaker(
    (_query, options) => {
      signal = options.signal;
      // The extra minute keeps a late or abandoned answer from counting as a success; a rejection
      // skips it and arrives at once.
      return answer(after, () => left.abort()).then(() => after(60_000));
    },
    home,
    left.signal,
  ).then((ended) => [ended, Date.now() - startedAt]);
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await result).toEqual([outcome, duration]);
  expect(signal!.aborted).toBe(true);
});

/** A module that answers by hand. */
function open({ isThere = true } = {}) {
  const sent: string[] = [];
  const log: string[] = [];
  const attempts: number[] = [];
  const startedAt = Date.now();
  const onNetworks = vi.fn();
  const onConnection = vi.fn();
  // `answer` and `close` do nothing until a connection is made; each new connection points them at
  // its own listeners.
  const module = { isThere, end: vi.fn(), answer: (_text: string | Buffer) => {}, close: () => {} };
  const session = openStorageModule(
    async (target, { onData, onEnd }) => {
      expect(target).toMatchObject({ host: '192.168.4.1', port: 333 });
      attempts.push(Date.now() - startedAt);
      if (!module.isThere) throw new Error('refused');
      module.answer = (text) => onData(Buffer.from(text));
      module.close = onEnd;
      return { write: (bytes) => void sent.push(Buffer.from(bytes).toString()), end: module.end };
    },
    { onConnection, onNetworks, onLog: (line) => void log.push(line) },
  );
  return { module, session, sent, log, attempts, onNetworks, onConnection };
}

const set = '{"protoId":2,"wifiinfo":{"wifissid":" My Home ","passwd":"p&q=1 "}}';
const passTime = (ms: number) => vi.advanceTimersByTimeAsync(ms);

it('asks the storage module for its networks, then gives it the settings', async () => {
  const { module, session, sent, log, onNetworks, onConnection } = open();
  await passTime(0);
  expect(onConnection).toHaveBeenCalledOnce();
  const wifiinfo = [{ name: 'Café', strength: -60, more: 1 }];
  module.answer(JSON.stringify({ protoId: 1, wifiinfo }));
  expect(onNetworks).toHaveBeenCalledExactlyOnceWith(wifiinfo);
  const outcome = session.configure(home);
  module.answer('{"protoId":2,"code":0,"wifiinfo":{"wifissid":"My Home","passwd":"p&q=1 "}}');
  expect(await outcome).toBe('done');
  expect(sent).toEqual(['{"protoId":1}', set]);
  expect(module.end).toHaveBeenCalledOnce();
  expect(log).toContain('{"protoId":2,"wifiinfo":{"wifissid":" My Home "}}');
  // The settings sent and the module's echo both carry the password, and each is logged without
  // it.
  expect(log.join()).not.toContain('p&q');
});

// The é is the bytes C3 A9, which arrive apart: until the closing piece, the joined bytes don't
// parse and are kept. `{"name":"A"}` parses alone but has no `protoId`, so it too is only kept.
// After the `?` the joined text stays unreadable, but the second chunk is a message by itself. An
// empty or missing list is still reported, as `[]`.
it.each<[string, (Buffer | string)[], unknown[]]>([
  [
    'cut within a letter',
    [Buffer.from('{"protoId":1,"wifiinfo":[{"name":"Caf\u00c3'.slice(0, -1), 'latin1'), Buffer.from([0xc3]), Buffer.from([0xa9]), '"}]}'],
    [[{ name: 'Café' }]],
  ],
  ['cut where a piece is JSON of its own', ['{"protoId":1,"wifiinfo":[', '{"name":"A"}', ']}'], [[{ name: 'A' }]]],
  ['behind something unreadable', ['?', '{"protoId":1,"wifiinfo":[{"name":"A"}]}'], [[{ name: 'A' }]]],
  ['empty', ['{"protoId":1,"wifiinfo":[]}'], [[]]],
  ['missing', ['{"protoId":1}'], [[]]],
])('reads a list that is %s', async (_how, chunks, lists) => {
  const { module, onNetworks } = open();
  await passTime(0);
  chunks.forEach((chunk) => module.answer(chunk));
  expect(onNetworks.mock.calls.map(([list]) => list)).toEqual(lists);
});

// Only the number 0 is a yes, so the text "0" counts as a refusal. Neither a refusal nor a timeout
// ends the connection, which is why the second try needs no new one.
it.each<[string, string | null, string, number]>([
  ['refuses', '{"protoId":2,"code":1}', 'refused', 0],
  ['says its yes as text', '{"protoId":2,"code":"0"}', 'refused', 0],
  ['says nothing', null, 'timedOut', 10_000],
])('fails the settings of a module that %s, and lets them be sent again', async (_what, answer, expected, after) => {
  const { module, session, sent } = open();
  await passTime(0);
  const outcome = session.configure(home);
  if (answer) module.answer(answer);
  await passTime(after);
  expect(await outcome).toBe(expected);
  const again = session.configure(home);
  module.answer('{"protoId":2,"code":0}');
  expect([await again, sent.filter((text) => text === set).length]).toEqual(['done', 2]);
});

// Failed attempts start 5 seconds apart, at 0, 5000 and 10,000 ms; the last one succeeds because
// the module is back from 9000. After a connection the pause counts from its end instead: closed
// at 12,000, tried again at 17,000.
it('tries every 5 seconds to reach the module, and sends nothing while it is away', async () => {
  const { module, session, sent, attempts, onNetworks } = open({ isThere: false });
  await passTime(9000);
  expect(await session.configure(home)).toBe('notConnected');
  module.isThere = true;
  await passTime(3000);
  module.answer('{"protoId":1,"wifi');
  module.close();
  await passTime(5000);
  // What was left of the old connection does not spoil the new one's first message.
  module.answer('{"protoId":1,"wifiinfo":[{"name":"A"}]}');
  expect(onNetworks).toHaveBeenCalledExactlyOnceWith([{ name: 'A' }]);
  expect([attempts, sent]).toEqual([
    [0, 5000, 10_000, 17_000],
    ['{"protoId":1}', '{"protoId":1}'],
  ]);
  session.stop();
  // The mocked `end` doesn't report the connection's end, so the test does; otherwise the session
  // would still be waiting, and the lack of a fifth attempt would prove nothing.
  module.close();
  await passTime(20_000);
  expect(attempts).toHaveLength(4);
});

it('leads to typing the name when the module names no network in time', async () => {
  const { onNetworks } = open();
  await passTime(10_000);
  expect(onNetworks).toHaveBeenCalledExactlyOnceWith([]);
});

it('ends the wait for an answer with the page', async () => {
  const { session } = open();
  await passTime(0);
  const outcome = session.configure(home);
  session.stop();
  expect(await outcome).toBe('ended');
});
