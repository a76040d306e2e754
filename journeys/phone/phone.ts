import { randomFillSync, randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import vm from 'node:vm';
import { phoneBundle, readVersion } from '../../scripts/build.mjs';
import { openTestPage } from '../../src/models/webBridge/page.fixture';
import { ahead, moveClock } from '../clock';
import { layOut, type Family, type Screen, type View } from './layout';
import { makeNativeModules } from './nativeModules';
import { installNativeSide } from './nativeSide';
import { installWorklets, makeRealm, natives } from './worklets';

/** What Node has and the phone's engine lacks. */
const missingInHermes = [
  'Array.prototype.toSorted',
  'FinalizationRegistry',
  'WebAssembly',
  'Atomics',
  'SharedArrayBuffer',
  ...['PluralRules', 'RelativeTimeFormat', 'ListFormat', 'Segmenter', 'DisplayNames', 'Locale'].map((name) => `Intl.${name}`),
];

const splitVersion = (version: string) => {
  const [major, minor, patch] = version.split('.').map(Number);
  return { major, minor, patch };
};

/** What is looked for: a text, or the label or placeholder of a control, or a view that a function knows. */
type Wanted = string | RegExp | ((view: View) => boolean);
type SeeOptions = { /** Which one, counted from the end if negative. */ index?: number; timeMs?: number };

type PhoneOptions = {
  /** The address of the stand-in service. */
  service: string;
  /** What an earlier phone has stored, for a restart. */
  storage?: { plain: Map<string, string>; secure: Map<string, string> };
  language?: string;
  timeZone?: string;
  width?: number;
  height?: number;
  /** The data of the notification whose tap starts the app. */
  tapped?: object;
  /** The screen whose link starts the app. */
  linked?: string;
};

/**
 * A phone that runs the app's own Android bundle: React Native's script, its layout engine and a second realm for worklets are real, the native
 * side is played. That finds what browsers forgive. Start the app anew with the `storage` of a phone that was stopped.
 */
export function startPhone({
  service,
  storage = { plain: new Map(), secure: new Map() },
  language = 'en-AU',
  timeZone = 'Australia/Sydney',
  width = 390,
  height = 844,
  tapped,
  linked,
}: PhoneOptions) {
  const screen: Screen = { width, height, scale: 2, insets: { top: 30, right: 0, bottom: 24, left: 0 } };
  const rn = makeRealm(vm.createContext({}));
  for (const name of missingInHermes) rn.run(`delete ${name}`);
  rn.run(`(${moveClock.toString()})(${ahead})`);
  /** The app's code gets objects of its own realm. */
  const inApp = (value: unknown) => rn.run(`(${JSON.stringify(value)})`);

  /** Exceptions, errors on the app's console, text outside a Text, native modules without answers. */
  const faults: string[] = [];
  const onFault = (fault: string) => void (faults.includes(fault) || faults.push(fault));
  const onCrash = (where: string, error: unknown) => onFault(`${where}: ${(error as Error)?.stack ?? error}`);

  let isStopped = false;
  const guard = <T>(work: () => T): T | undefined => {
    try {
      return isStopped ? undefined : work();
    } catch (error) {
      onCrash('exception', error);
      return undefined;
    }
  };
  const onRejection = (reason: unknown) => {
    if (reason instanceof rn.global.Error) onCrash('rejected promise', reason);
  };
  process.on('unhandledRejection', onRejection);
  const timers = new Set<NodeJS.Timeout>();
  const remember = (timer: NodeJS.Timeout) => {
    timers.add(timer);
    return Number(timer);
  };

  // ---- places
  const isHidden = ({ props, family }: View) =>
    props.display === 'none' ||
    (family.name === 'RNSScreen' && props.activityState === 0) ||
    (family.name === 'RNSScreenStackHeaderConfig' && Boolean(props.hidden)) ||
    family.name === 'DebuggingOverlay';
  /** Of a stack of screens the last one covers the others, unless it lets them show through. */
  function shownIn({ family, children }: View): View[] {
    const shown = children.filter((child) => !isHidden(child));
    if (family.name !== 'RNSScreenStack') return shown;
    const cover = shown.findLastIndex(({ props }) => !/transparent/i.test(String(props.stackPresentation ?? '')));
    return shown.slice(Math.max(0, cover));
  }
  const getRoots = (): View[] => [...native.roots.values()].flat();

  /** The pages in the app's web views, by the views' numbers. They are empty but for what the app brings. */
  const webPages = new Map<number, ReturnType<typeof openWebPage>>();
  function openWebPage({ family, props }: View) {
    const { uri = 'about:blank' } = props.newSource as { uri?: string };
    /** Any frame inside the page can post as well. */
    const postFrom = (address: string, data: string) => send(family, 'topMessage', { data, url: new URL(address).origin });
    const page = openTestPage(uri, (data) => postFrom(uri, data));
    for (const script of [props.injectedJavaScriptBeforeContentLoaded, props.injectedJavaScript]) if (script) page.run(String(script));
    /** Another document has taken the page's place. */
    const moveTo = (url: string) => send(family, 'topLoadingStart', { url, loading: true, canGoBack: true, title: '' });
    /** The web view asks its view's name before it gives out camera and microphone. */
    const mayListen = props.nativeID === new URL(uri).origin;
    return { ...page, postFrom, moveTo, mayListen };
  }
  function onCommand({ tag }: Family, command: string, [script]: unknown[]) {
    if (command === 'injectJavaScript') webPages.get(tag)?.run(String(script));
  }

  let isLaidOut = true;
  function update() {
    for (const { view, isNew, isMoved } of layOut(getRoots(), screen, shownIn)) {
      const { family, props } = view;
      const { x, y, width, height } = family.layout!;
      if (isMoved && props.onLayout) setTimeout(send, 0, family, 'topLayout', { layout: { x, y, width, height } }, 3);
      if (isNew && family.name === 'RNCWebView') webPages.set(family.tag, openWebPage(view));
      if (isNew) for (const [type, payload] of native.views[family.name]?.(props) ?? []) setTimeout(send, 0, family, type, payload, 3);
    }
  }
  function onCommit() {
    if (!isLaidOut) return;
    isLaidOut = false;
    setTimeout(() => {
      isLaidOut = true;
      guard(update);
    }, 0);
  }

  const worklets = installWorklets({
    rn,
    versions: { worklets: readVersion('react-native-worklets'), reanimated: readVersion('react-native-reanimated') },
    onCrash,
    updateProps(operations: { shadowNodeWrapper: object; updates: Record<string, unknown> }[]) {
      for (const { shadowNodeWrapper, updates } of operations) {
        const { family } = natives.get(shadowNodeWrapper) as View;
        family.animated = { ...family.animated, ...updates };
        const movesOthers = Object.keys(updates).some((name) => !/^(transform|opacity|zIndex|pointerEvents|\w*[cC]olor)$/.test(name));
        if (movesOthers && !family.name.startsWith('RNSVG')) onCommit();
      }
    },
  });

  // ---- the network
  async function ask(url: string, init: RequestInit) {
    if (url.startsWith('https://exp.host/')) return Response.json({ data: { expoPushToken: 'ExponentPushToken[phone]' } });
    if (!url.startsWith(phoneBundle.service)) throw new Error(`Unable to resolve host: ${url}`);
    return fetch(url.replace(phoneBundle.service, service), init);
  }
  type Settle = (failure: string | null, head?: unknown, bytes?: Uint8Array) => void;
  type NativeInit = { method: string; headers: Iterable<Iterable<string>>; redirect: RequestRedirect };
  function startFetch(url: string, { method, headers, redirect }: NativeInit, body: Uint8Array | null, settle: Settle) {
    const abort = new AbortController();
    const pairs = Array.from(headers, (pair) => Array.from(pair) as [string, string]);
    const finish = async () => {
      const response = await ask(url, { method, redirect, headers: pairs, body: body?.length ? Buffer.from(body) : undefined, signal: abort.signal });
      const { status, statusText, redirected } = response;
      const bytes = new Uint8Array(await response.arrayBuffer());
      guard(() => settle(null, inApp({ status, statusText, url, redirected, headers: [...response.headers] }), bytes));
    };
    finish().catch((error: Error) => guard(() => settle(String(error.cause ?? error.message))));
    return () => abort.abort();
  }

  let priority = 3;
  let timesLeft = 0;
  let refused = /^$/;
  const host = {
    natives,
    screen,
    storage,
    language,
    timeZone,
    startedBy: inApp(tapped ? { actionIdentifier: 'default', notification: { request: { identifier: 'first', content: { data: tapped } } } } : null),
    firstLink: linked ? `quon://${linked}` : null,
    guard,
    onCommit,
    onCommand,
    btoa,
    atob,
    workletModules: worklets.modules,
    reactNativeVersion: inApp(splitVersion(readVersion('react-native'))),
    expoVersion: inApp({ version: readVersion('expo-modules-core'), ...splitVersion(readVersion('expo-modules-core')) }),
    manifest: JSON.stringify({ name: 'App', slug: 'app', scheme: 'quon', version: '1.0.0' }),
    now: () => performance.now(),
    log: (level: number, message: string) => void (level > 2 && onFault(`console: ${message}`)),
    onException: ({ isFatal, message, stack }: { isFatal: boolean; message: string; stack?: { methodName: string }[] }) =>
      onFault([isFatal ? 'fatal exception' : 'exception', message, ...Array.from(stack ?? [], ({ methodName }) => methodName)].join('\n  ')),
    onMissingModule: (name: string) => onFault(`the native module ${name} has no answers: add it to nativeModules.js`),
    setTimeout: (callback: () => void, time: number) => remember(setTimeout(callback, time)),
    setInterval: (callback: () => void, time: number) => remember(setInterval(callback, time)),
    clearTimeout: (id: number) => clearTimeout(id),
    getPriority: () => priority,
    onLeave: () => void timesLeft++,
    isRefused: (permission: string) => refused.test(permission),
    fillRandomly: (array: Uint8Array) => randomFillSync(array),
    makeUuid: () => randomUUID(),
    toBytes: (text: string) => Buffer.from(text, 'utf8'),
    toText: (bytes: Uint8Array) => Buffer.from(bytes).toString('utf8'),
    fetch: startFetch,
  };
  const install = (part: (...given: never[]) => unknown) => rn.run(`(${part.toString()})`);
  const native = install(installNativeSide)(host, install(makeNativeModules)) as ReturnType<typeof installNativeSide>;

  function send(family: Family, type: string, payload: Record<string, unknown>, importance = 1) {
    worklets.emit(family.tag, type.replace(/^top/, 'on'), payload);
    priority = importance;
    guard(() => native.dispatch(family.handle, type, inApp({ ...payload, target: family.tag })));
    priority = 3;
  }

  // ---- what is on the screen
  const getText = ({ props, children }: View): string => (typeof props.text === 'string' ? props.text : children.map(getText).join(''));
  function getVisible(): View[] {
    const withChildren = (view: View): View[] => [view, ...shownIn(view).flatMap(withChildren)];
    return getRoots().flatMap(withChildren);
  }
  const fits = (text: unknown, wanted: string | RegExp) => typeof text === 'string' && (wanted instanceof RegExp ? wanted.test(text) : text === wanted);
  const isWanted = (view: View, wanted: Wanted) => {
    if (typeof wanted === 'function') return wanted(view);
    const { accessibilityLabel, placeholder } = view.props;
    return fits(accessibilityLabel ?? placeholder, wanted) || (view.family.name === 'RCTText' && fits(getText(view), wanted));
  };
  const wait = (timeMs: number) => new Promise<void>((resolve) => setTimeout(resolve, timeMs));

  async function see(wanted: Wanted, { index = 0, timeMs = 30_000 }: SeeOptions = {}): Promise<View> {
    for (const end = Date.now() + timeMs; ; await wait(20)) {
      const found = getVisible()
        .filter((view) => isWanted(view, wanted))
        .at(index);
      if (found?.family.layout) return found;
      if (Date.now() > end) {
        const texts = getVisible().filter(({ family }) => family.name === 'RCTText');
        throw new Error([`${wanted} doesn't appear. On the screen: ${texts.map(getText).join(' | ')}`, ...faults].join('\n'));
      }
    }
  }

  const getMiddle = ({ family }: View) => {
    const { pageX, pageY, width, height } = family.layout!;
    return { pageX: pageX + width / 2, pageY: pageY + height / 2 };
  };

  /** Puts a finger on the middle of a view; another one can get the touch. */
  async function touch(view: View, { family }: View = view) {
    const changed = { identifier: 0, ...getMiddle(view), locationX: 1, locationY: 1, timestamp: Date.now(), target: family.tag };
    send(family, 'topTouchStart', { ...changed, touches: [changed], changedTouches: [changed] });
    await wait(60);
    send(family, 'topTouchEnd', { ...changed, touches: [], changedTouches: [changed] });
    await wait(30);
  }

  /** Presses it even if something lies above it: see `tap`. */
  async function press(wanted: Wanted, index = 0) {
    await touch(await see(wanted, { index }));
  }

  /** React Native makes no view of the phone from what neither shows nor does anything: touches go through it. */
  const takesTouches = ({ family, props }: View) =>
    !/^(none|box-none)$/.test(String(props.pointerEvents)) &&
    (family.name !== 'RCTView' || props.collapsable === false || Boolean(props.accessible ?? props.backgroundColor));

  /** Touches the screen where it is, as a finger does: whatever lies on top there gets the touch. */
  async function tap(wanted: Wanted, index = 0) {
    const view = await see(wanted, { index });
    const { pageX, pageY } = getMiddle(view);
    const isBelowFinger = ({ family: { layout } }: View) =>
      layout && pageX >= layout.pageX && pageX < layout.pageX + layout.width && pageY >= layout.pageY && pageY < layout.pageY + layout.height;
    const top = getVisible().findLast((other) => isBelowFinger(other) && takesTouches(other));
    await touch(view, top);
  }

  async function type(wanted: Wanted, text: string, index = 0) {
    const { family } = await see(wanted, { index });
    send(family, 'topFocus', {});
    send(family, 'topChange', { text, eventCount: 1 });
    send(family, 'topBlur', {});
    await wait(20);
  }

  const hasRole =
    (role: string) =>
    ({ props }: View) =>
      props.role === role || props.accessibilityRole === role;
  const isField = ({ family }: View) => family.name === 'AndroidTextInput';

  /** Signs in on the page that a new phone shows. */
  async function signIn({ account, password }: { account: string; password: string }) {
    await see(isField, { index: 1 });
    if (!account.includes('@')) await press(hasRole('tab'), 1);
    await type(isField, account);
    await type(isField, password, 1);
    await press(hasRole('checkbox'), 1);
    await press(hasRole('button'), -1);
    await see(hasRole('tab'), { index: 4 });
  }

  async function pressBack() {
    const dialog = getVisible().findLast(({ family }) => family.name === 'RCTModalHostView');
    if (dialog) send(dialog.family, 'topRequestClose', {});
    else native.emit('hardwareBackPress', inApp({}));
    await wait(50);
  }

  /** Opens a screen as a link from outside does. */
  async function openLink(route: string) {
    native.openLink(`quon://${route}`);
    await wait(50);
  }

  const notify = (data: object) => ({ request: { identifier: randomUUID(), content: { data } } });

  /** A notification comes while the app is open. */
  async function receive(data: object) {
    native.emit('onDidReceiveNotification', inApp(notify(data)));
    await wait(50);
  }

  async function tapNotification(data: object) {
    native.emit('onDidReceiveNotificationResponse', inApp({ actionIdentifier: 'default', notification: notify(data) }));
    await wait(50);
  }

  async function setAppState(state: 'active' | 'background') {
    native.emit('appStateDidChange', inApp({ app_state: state }));
    await wait(50);
  }

  /** Opens the keyboard over the lower end of the screen. */
  async function openKeyboard(height: number) {
    const endCoordinates = { screenX: 0, screenY: screen.height - height, width: screen.width, height };
    native.emit('keyboardDidShow', inApp({ duration: 0, easing: 'keyboard', endCoordinates }));
    await wait(50);
  }

  /** The lower edge of a view on the glass, with the moves of the animations around it. */
  function getBottom(view: View): number {
    const contains = (parent: View): boolean => parent.family === view.family || parent.children.some(contains);
    const steps = getVisible()
      .filter(contains)
      .flatMap(({ family }) => (Array.isArray(family.animated?.transform) ? (family.animated.transform as { translateY?: number }[]) : []));
    const { pageY, height } = view.family.layout!;
    return steps.reduce((sum, { translateY = 0 }) => sum + translateY, pageY + height);
  }

  /** As `getBottom`, once nothing has moved the view for a second. */
  async function waitForBottom(view: View): Promise<number> {
    for (let [bottom, since] = [getBottom(view), Date.now()]; ; await wait(50)) {
      if (getBottom(view) !== bottom) [bottom, since] = [getBottom(view), Date.now()];
      else if (Date.now() - since >= 1000) return bottom;
    }
  }

  /** What stands in the web view with this name. */
  async function getWebPage(name: string, options?: SeeOptions) {
    const { family } = await see(({ family: { name: kind }, props }) => kind === 'RNCWebView' && props.accessibilityLabel === name, options);
    return webPages.get(family.tag)!;
  }

  function stop() {
    isStopped = true;
    worklets.stop();
    for (const timer of timers) clearTimeout(timer);
    process.off('unhandledRejection', onRejection);
  }

  new vm.Script(readFileSync(phoneBundle.file, 'utf8'), { filename: 'app' }).runInContext(rn.context);
  guard(native.start);
  return {
    faults,
    storage,
    screen,
    wait,
    see,
    press,
    tap,
    type,
    signIn,
    pressBack,
    openLink,
    receive,
    tapNotification,
    setAppState,
    openKeyboard,
    waitForBottom,
    getWebPage,
    stop,
    /** The user keeps what these permissions stand for from the app, and is asked no more. */
    refuse: (permissions: RegExp) => void (refused = permissions),
    getTimesLeft: () => timesLeft,
  };
}
