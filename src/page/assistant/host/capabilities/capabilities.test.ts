/*
 * Runs the scripts that give a web page its interfaces to the app, with the tests playing the app:
 * they call an interface, look at what the page posted and answer it. Success and failure both
 * come back as plain values, so one comparison serves for either. Time is faked, which lets
 * deadlines of minutes pass at once. For navigation and the charger's set-up, the app's own
 * parsers judge the same input, so that the two sides can't drift apart unnoticed.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { openTestPage } from '@/models/webBridge/page.fixture';
import { parseChargerProvisioningRequest } from '@/services/assistant/chargerProvisioning';
import { sampleRequest } from '@/services/assistant/provisioning.fixture';
import { parseCameraDetailNavigationTarget, parseChargerNavigationTarget, parseElectricityPriceNavigationTarget } from '../navigationTargets';
import { buildChartFullscreenBridgeScript } from './chartFullscreen';
import { buildChargerNavigationBridgeScript } from './navigation';
import { buildChargerProvisioningBridgeScript } from './provisioning';
import { buildBluetoothBridgeScript, buildQrBridgeScript } from './scans';

// The expiry times in the set-up cases are measured from this moment: 08:05 leaves 300 000 ms.
beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-10-01T08:00:00Z') }));
afterEach(() => void vi.useRealTimers());

/** A page that has the interface; `call` gives what a call resolves with, or its error code. */
function openPage(script: string, name: string) {
  const page = openTestPage();
  // Run twice on purpose: a second injection into the same page must leave a working interface.
  page.run(script);
  page.run(script);
  // The globals are set before the code runs, so it can name them, as in "scan({ signal })". They
  // stay on the page, and a later call may use them again.
  const call = (code: string, globals: object = {}) => {
    Object.assign(page.globals, globals);
    // The way through JSON leaves plain data to compare. A rejection is turned into its message,
    // which is the error code.
    const outcome = page.run<Promise<unknown>>(`window.${name}.${code}`).then(
      (value) => JSON.parse(JSON.stringify(value)) as unknown,
      (error: Error) => error.message,
    );
    return outcome;
  };
  return { ...page, call };
}

describe('a scan', () => {
  const open = () => openPage(buildQrBridgeScript(), '__ENERGY_AGENT_QR__');

  it.each([
    [{ outcome: 'scanned', text: 'SN 1\u0085' }, { text: 'SN 1\u0085' }],
    [{ outcome: 'scanned', text: 'x'.repeat(2049) }, 'QR_SCAN_FAILED'],
    [{ outcome: 'scanned', text: '   ' }, 'QR_SCAN_FAILED'],
    [{ outcome: 'scanned', text: 'a\tb' }, 'QR_SCAN_FAILED'],
    [{ outcome: 'denied' }, 'QR_SCAN_DENIED'],
    [{ outcome: 'cancelled' }, 'QR_SCAN_CANCELLED'],
    [null, 'QR_SCAN_FAILED'],
  ])('that is answered %j', async (payload, outcome) => {
    const page = open();
    const scan = page.call('scan()');
    // This answer carries another request's id. If the page took it, the scan would end with the
    // wrong text before the real answer comes.
    page.answer('energy-agent/qr-result', { outcome: 'scanned', text: 'for another' }, 'other:1');
    page.answer('energy-agent/qr-result', payload);
    expect(await scan).toEqual(outcome);
  });

  it('runs one at a time, and can be called off', async () => {
    const page = open();
    const controller = new AbortController();
    const first = page.call('scan({ signal })', { signal: controller.signal });
    // The second scan is refused at once, while the first goes on undisturbed.
    expect(await page.call('scan()')).toBe('QR_SCAN_BUSY');
    controller.abort();
    expect(await first).toBe('QR_SCAN_CANCELLED');
    // The list is complete: the refused scan posted nothing, and the cancellation carries the id
    // of the scan that it ends.
    expect(page.posted).toEqual([
      { type: 'energy-agent/scan-qr', requestId: expect.stringMatching(/^[a-z0-9]+:1$/) },
      { type: 'energy-agent/cancel-qr', requestId: page.posted[0]!.requestId },
    ]);
    // The cancelled scan has freed the place, so this one starts, and ends by itself within 120 s
    // when nobody answers.
    const second = page.call('scan({})');
    await vi.advanceTimersByTimeAsync(120_000);
    expect(await second).toBe('QR_SCAN_TIMEOUT');
    // Without the app's message channel a call fails at once and doesn't wait for the time limit.
    page.globals.ReactNativeWebView = undefined;
    expect(await page.call('scan()')).toBe('unavailable');
  });

  it.each([
    [
      { id: 'A4:C1', name: '', rssi: 1 },
      { id: 'A4:C1', name: '' },
    ],
    [{ id: '', name: 'x' }, 'BLUETOOTH_SCAN_FAILED'],
    [{ id: 'A4 C1', name: 'x' }, 'BLUETOOTH_SCAN_FAILED'],
    [{ id: 'A4', name: 'x\u0085' }, 'BLUETOOTH_SCAN_FAILED'],
    [undefined, 'BLUETOOTH_SCAN_FAILED'],
  ])('for a charger gives %j as %j', async (device, outcome) => {
    const page = openPage(buildBluetoothBridgeScript(), '__ENERGY_AGENT_BLUETOOTH__');
    const scan = page.call('scan()');
    page.answer('energy-agent/bluetooth-result', { outcome: 'selected', device });
    expect(await scan).toEqual(outcome);
  });
});

describe('navigation', () => {
  const open = () => openPage(buildChargerNavigationBridgeScript(), '__ENERGY_AGENT_NAVIGATION__');
  // Each emoji takes two UTF-16 units, so this id is 256 units long and still valid: the limit of
  // 128 counts whole characters. A device id of 129 letters is refused below.
  const [home, device] = [{ homeId: '😀'.repeat(128) }, { deviceId: 'd', homeId: 'h' }];

  // The app checks the same targets once more.
  it.each<[operation: string, prefix: string, target: object, parse: (value: unknown) => object | null, isValid: boolean]>([
    ['openCameraList', 'CAMERA_LIST', home, parseElectricityPriceNavigationTarget, true],
    ['openElectricityPrice', 'ELECTRICITY_PRICE', { homeId: 'a\u0085' }, parseElectricityPriceNavigationTarget, false],
    ['openCamera', 'CAMERA', device, parseChargerNavigationTarget, true],
    ['openCamera', 'CAMERA', { ...device, extra: 1 }, parseChargerNavigationTarget, false],
    ['openCharger', 'CHARGER', { ...device, deviceId: 'd ' }, parseChargerNavigationTarget, false],
    ['openCharger', 'CHARGER', { ...device, deviceId: 'd'.repeat(129) }, parseChargerNavigationTarget, false],
    ['openCameraDetail', 'CAMERA_DETAIL', device, parseCameraDetailNavigationTarget, false],
    ['openCameraDetail', 'CAMERA_DETAIL', { ...device, deviceName: 'Garage' }, parseCameraDetailNavigationTarget, true],
  ])('%s (%s) checks its target', async (operation, prefix, target, parse, isValid) => {
    const page = open();
    const call = page.call(`${operation}(target)`, { target });
    // The parser gives back the target or null, and the page has to come to the same verdict.
    expect(parse(target)).toEqual(isValid ? target : null);
    if (!isValid) {
      // A refused target never reaches the app: the list of messages stays empty.
      expect([await call, page.posted]).toEqual([`${prefix}_NAVIGATION_INVALID_TARGET`, []]);
      return;
    }
    expect(page.posted[0]!.payload).toEqual(target);
    // The answer's type is the request's own type with "-result" added, whichever screen was asked
    // for.
    page.answer(`${page.posted[0]!.type}-result`, { outcome: 'succeeded' });
    expect(await call).toEqual({ opened: true });
  });

  it('leads to one screen at a time, and not for ever', async () => {
    const page = open();
    const first = page.call('openCharger(target)', { target: device });
    // The place is shared by all the operations tested here, so a camera list has to wait for a
    // charger. The code still bears the prefix of the refused operation.
    expect(await page.call('openCameraList(target)', { target: home })).toBe('CAMERA_LIST_NAVIGATION_UNAVAILABLE');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await first).toBe('CHARGER_NAVIGATION_FAILED');
    // Neither the refused call nor the time limit has posted anything more.
    expect(page.posted).toHaveLength(1);
  });
});

describe("a charger's set-up", () => {
  const open = () => openPage(buildChargerProvisioningBridgeScript(), '__ENERGY_AGENT_INTERACTIONS__');
  const receiptRef = 'r'.repeat(43);

  // A reference of 43 characters is accepted and one of 42 is not, even though the app reports
  // success. An unknown failure code becomes the general one.
  it.each([
    [{ outcome: 'succeeded', receiptRef }, { receiptRef }],
    [{ outcome: 'succeeded', receiptRef: 'r'.repeat(42) }, 'CHARGER_PROVISIONING_FAILED'],
    [{ outcome: 'failed', code: 'SERIAL_MISMATCH' }, 'CHARGER_PROVISIONING_SERIAL_MISMATCH'],
    [{ outcome: 'failed', code: 'OTHER' }, 'CHARGER_PROVISIONING_FAILED'],
    [{ outcome: 'cancelled' }, 'CHARGER_PROVISIONING_CANCELLED'],
  ])('that is answered %j, and is not tried again', async (payload, outcome) => {
    const page = open();
    const call = page.call('execute(request)', { request: sampleRequest });
    expect(page.posted[0]!.payload).toEqual(sampleRequest);
    page.answer('energy-agent/provision-charger-result', payload);
    expect(await call).toEqual(outcome);
    // The same request is still among the page's globals. It is refused as a duplicate whatever
    // the first outcome was, so a failed or cancelled set-up needs a new interaction id.
    expect(await page.call('execute(request)')).toBe('CHARGER_PROVISIONING_DUPLICATE');
  });

  it('is checked by the same rules on both sides', async () => {
    const page = open();
    // Changes single fields of the target and keeps the others, where a plain spread would replace
    // the target as a whole.
    const target = (fields: object) => ({ target: { ...sampleRequest.target, ...fields } });
    // The cases lie close to the rules' edges: 2 ** 53 is one above the largest safe integer, 30
    // February has the right form but is no day, and 120 and 121 plugs tell characters from UTF-16
    // units.
    const changes = [
      {},
      { protocolVersion: 2 },
      { sessionId: 'a/b' },
      { activityId: '' },
      { revision: 1.5 },
      { revision: 2 ** 53 },
      { capabilityId: 'x' },
      { challenge: 'c'.repeat(44) },
      { expiresAt: '2026-02-30T08:30:00Z' },
      { expiresAt: '2026-10-01T08:30:00.1234Z' },
      { expiresAt: '2026-10-01 08:30:00Z' },
      { extra: 1 },
      target({ label: '🔌'.repeat(120) }),
      target({ label: '🔌'.repeat(121) }),
      target({ reference: 'ü' }),
      target({ more: 1 }),
    ];
    for (const [index, change] of changes.entries()) {
      // A fresh id for each case, as a repeated one would be refused as a duplicate before its
      // fields told anything.
      const request = { ...sampleRequest, interactionId: `i${index}`, ...change };
      const call = page.call('execute(request)', { request });
      page.answer('energy-agent/provision-charger-result', { outcome: 'cancelled' });
      // What is expected comes from the app's parser and not from a table. "Cancelled" shows that
      // the page let the request through, and the index names the case that fails.
      const isTaken = parseChargerProvisioningRequest(request) !== null;
      expect([index, await call]).toEqual([index, isTaken ? 'CHARGER_PROVISIONING_CANCELLED' : 'CHARGER_PROVISIONING_INVALID_REQUEST']);
    }
  });

  // The limit is the time left until the expiry, but at most 600 000 ms: 08:20 would leave 1 200
  // 000 ms and is cut to half of that.
  it.each([
    ['2026-10-01T08:05:00Z', 300_000],
    ['2026-10-01T08:20:00Z', 600_000],
  ])('that ends at %s is given up after %d ms', async (expiresAt, limit) => {
    const page = open();
    let outcome: unknown;
    void page.call('execute(request)', { request: { ...sampleRequest, expiresAt } }).then((value) => (outcome = value));
    // Stops one millisecond short, which proves that the request isn't given up too early. The
    // last millisecond then ends it, and the app is told to cancel.
    await vi.advanceTimersByTimeAsync(limit - 1);
    expect(outcome).toBeUndefined();
    await vi.advanceTimersByTimeAsync(1);
    expect([outcome, page.posted.at(-1)!.type]).toEqual(['CHARGER_PROVISIONING_EXPIRED', 'energy-agent/cancel-provision-charger']);
  });
});

describe('a chart in full screen', () => {
  const open = () => {
    const page = openPage(buildChartFullscreenBridgeScript(), '__ENERGY_AGENT_CHART_FULLSCREEN__');
    // Shortens the posted types to "enter" and "exit", so that the order of messages can be read
    // from a list.
    const sent = () => page.posted.map(({ type }) => type.replace('energy-agent/chart-fullscreen-', ''));
    const answer = (outcome: string, active: boolean) => page.answer('energy-agent/chart-fullscreen-result', { outcome, active });
    return { ...page, sent, reply: answer };
  };

  it('enters and exits in turn, and tells who listens', async () => {
    const page = open();
    // The listener lives in the page's own code; "heard" is a global there, which a later run can
    // read.
    page.run('var heard = []; var stop = __ENERGY_AGENT_CHART_FULLSCREEN__.subscribe(({ active }) => heard.push(active));');
    const enter = page.call('enter()');
    page.reply('succeeded', true);
    expect(await enter).toEqual({ active: true });
    // Sent by the app unasked, as when full screen ends without the page's doing. The listener
    // hears true from the entry and false from this, then nothing more after stop().
    page.answer('energy-agent/chart-fullscreen-change', { active: false });
    page.run('stop()');
    const exit = page.call('exit()');
    page.reply('succeeded', false);
    expect([await exit, page.run('heard.join()')]).toEqual([{ active: false }, 'true,false']);
    expect(() => page.run('__ENERGY_AGENT_CHART_FULLSCREEN__.subscribe(1)')).toThrow('CHART_FULLSCREEN_INVALID_LISTENER');
  });

  it('lets an exit overtake an entry, and enters only after it', async () => {
    const page = open();
    const enter = page.call('enter()');
    const exit = page.call('exit()');
    // The entry is given up as soon as the exit is asked for, without an answer from the app.
    expect(await enter).toBe('CHART_FULLSCREEN_CANCELLED');
    // Until the exit is answered, the page can't know that the screen is free, so a new entry is
    // refused and not posted.
    expect(await page.call('enter()')).toBe('CHART_FULLSCREEN_CLEANUP_REQUIRED');
    page.reply('succeeded', false);
    expect([await exit, page.sent()]).toEqual([{ active: false }, ['enter', 'exit']]);
    // Left without an answer: it matters here only that the message goes out again after the exit
    // has succeeded.
    void page.call('enter()');
    expect(page.sent()).toEqual(['enter', 'exit', 'enter']);
  });

  // A failed entry that left nothing active needs no exit. One that is still active does, and so
  // does a success that reports itself inactive, because the two contradict each other.
  it.each([
    ['failed', false, 'FAILED', ['enter']],
    ['failed', true, 'FAILED', ['enter', 'exit']],
    ['succeeded', false, 'INVALID_RESPONSE', ['enter', 'exit']],
  ])('cleans up after an entry that %s with active %s', async (outcome, active, code, sent) => {
    const page = open();
    const enter = page.call('enter()');
    page.reply(outcome, active);
    expect([await enter, page.sent()]).toEqual([`CHART_FULLSCREEN_${code}`, sent]);
  });

  it('cleans up once, and waits for an exit that succeeds', async () => {
    const page = open();
    const enter = page.call('enter()');
    // The entry gets 10 s. Its outcome is then unknown, so the page sends an exit to be sure.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await enter).toBe('CHART_FULLSCREEN_TIMEOUT');
    await vi.advanceTimersByTimeAsync(60_000);
    // The exit gets no answer either, yet it isn't repeated in the next 60 s. Entering stays
    // blocked, since no exit has succeeded.
    expect(page.sent()).toEqual(['enter', 'exit']);
    expect(await page.call('enter()')).toBe('CHART_FULLSCREEN_CLEANUP_REQUIRED');
  });
});
