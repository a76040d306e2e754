import { beforeEach, expect, it, vi } from 'vitest';

type Module = typeof import('./fullscreenController');
let createNativeChartFullscreenController: Module['createNativeChartFullscreenController'];

/** A phone whose turns can be held up or refused; it writes down what happens. */
function makePhone() {
  const log: string[] = [];
  const phone = { mayEnter: true, ownsLandscape: true, refuses: '' as '' | 'enterLandscape' | 'restore', held: null as Promise<void> | null };
  const act = (name: 'capture' | 'enterLandscape' | 'restore') => async () => {
    log.push(name);
    if (name === 'enterLandscape') await phone.held;
    if (phone.refuses === name) throw new Error(`${name} refused`);
  };
  const capture = act('capture');
  const controller = createNativeChartFullscreenController({
    canEnter: () => phone.mayEnter,
    capture: async () => (await capture(), 'upright'),
    enterLandscape: act('enterLandscape'),
    ownsLandscape: async () => phone.ownsLandscape,
    restore: act('restore'),
    setVisible: (isVisible) => log.push(isVisible ? 'shown' : 'hidden'),
    onExit: () => log.push('left'),
  });
  return { phone, log, controller };
}

const outcome = (call: Promise<{ active: boolean }>) =>
  call.then(
    ({ active }) => active,
    (error: Error) => error.message,
  );

beforeEach(async () => {
  vi.resetModules();
  ({ createNativeChartFullscreenController } = await import('./fullscreenController'));
});

it('turns the phone once, and back', async () => {
  const { controller, log } = makePhone();
  expect(await Promise.all([outcome(controller.enter()), outcome(controller.enter())])).toEqual([true, true]);
  expect([controller.isActive(), controller.isBusy()]).toEqual([true, true]);
  expect(await outcome(controller.exit())).toBe(false);
  expect(log).toEqual(['capture', 'enterLandscape', 'shown', 'restore', 'hidden', 'left']);
  expect(controller.isBusy()).toBe(false);
});

it('lets an exit overtake an entry', async () => {
  const early = makePhone();
  expect(await Promise.all([outcome(early.controller.enter()), outcome(early.controller.exit())])).toEqual(['CHART_FULLSCREEN_UNAVAILABLE', false]);
  expect(early.log).toEqual(['hidden', 'left']);

  const late = makePhone();
  let turn = () => {};
  late.phone.held = new Promise((resolve) => (turn = resolve));
  const entry = outcome(late.controller.enter());
  await vi.waitFor(() => expect(late.log).toContain('enterLandscape'));
  const exit = outcome(late.controller.exit());
  turn();
  expect(await Promise.all([entry, exit])).toEqual(['CHART_FULLSCREEN_CANCELLED', false]);
  expect(late.log).toEqual(['capture', 'enterLandscape', 'restore', 'hidden', 'hidden', 'left']);
});

it('says nothing of an exit where nothing was turned, and leaves alone what somebody else turned', async () => {
  const { controller, log, phone } = makePhone();
  expect(await outcome(controller.exit())).toBe(false);
  expect(log).toEqual(['hidden']);
  await controller.enter();
  phone.ownsLandscape = false;
  await controller.exit();
  expect(log).not.toContain('restore');
});

it('refuses to enter again until a failed way back has succeeded', async () => {
  const { controller, phone } = makePhone();
  await controller.enter();
  phone.refuses = 'restore';
  expect(await outcome(controller.exit())).toBe('restore refused');
  expect([controller.isBusy(), controller.hasNativeState()]).toEqual([true, true]);
  expect(await outcome(controller.enter())).toBe('CHART_FULLSCREEN_RESTORE_REQUIRED');
  phone.refuses = '';
  await outcome(controller.exit());
  expect(await outcome(controller.enter())).toBe(true);
});

it('hands a pending way back to the next controller', async () => {
  const gone = makePhone();
  await gone.controller.enter();
  gone.phone.refuses = 'restore';
  expect(await outcome(gone.controller.dispose())).toBe('restore refused');
  expect(gone.log.at(-1)).toBe('hidden');

  const next = makePhone();
  expect(next.controller.isBusy()).toBe(true);
  expect(await outcome(next.controller.enter())).toBe('restore refused');
  gone.phone.refuses = '';
  gone.log.length = 0;
  expect(await outcome(next.controller.enter())).toBe(true);
  expect(gone.log).toEqual(['restore', 'hidden']);
  await next.controller.exit();
  expect(next.controller.isBusy()).toBe(false);
});
