/*
 * Runs the phone's variants of the platform facilities in Node, with the native modules behind
 * them replaced by one shared object of spies. A test sets how a spy answers, loads its facility
 * through `phone`, calls it, then checks the result and the calls the spies recorded. The spies
 * are reset before every test, but plain fields of the shared object and modules already loaded
 * stay as they are. A test that needs a module evaluated under other settings therefore changes
 * the settings first and resets the module registry before loading. One suite reads source files
 * instead and compares what the two variants export.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

/** Tests resolve to the browser's variants; the phone's must be named in full. */
const phone = <Facility>(name: string) => import(/* @vite-ignore */ `./${name}/index.ts`) as Promise<Facility>;

/**
 * A function rather than a ready promise, so that a rejection comes into being when a mock is
 * called and not while the tests are being declared.
 */
const refuse = () => Promise.reject(new Error('refused'));

/**
 * Vitest lifts the `vi.mock` calls above the imports, so the object their factories read has to be
 * hoisted with them.
 */
const native = vi.hoisted(() => ({
  secure: { getItemAsync: vi.fn(), setItemAsync: vi.fn(), deleteItemAsync: vi.fn() },
  plain: { getItem: vi.fn(), setItem: vi.fn(), removeItem: vi.fn() },
  picker: {
    requestCameraPermissionsAsync: vi.fn(),
    requestMediaLibraryPermissionsAsync: vi.fn(),
    launchCameraAsync: vi.fn(),
    launchImageLibraryAsync: vi.fn(),
  },
  camera: { getCameraPermissionsAsync: vi.fn(), requestCameraPermissionsAsync: vi.fn() },
  android: { version: 34, check: vi.fn(), requestMultiple: vi.fn() },
  openSettings: vi.fn(),
  updates: { isEnabled: true, checkForUpdateAsync: vi.fn() },
  netInfo: { configure: vi.fn(), fetch: vi.fn() },
  screen: { lockAsync: vi.fn(), setHidden: vi.fn() },
  splash: { setOptions: vi.fn(), preventAutoHideAsync: vi.fn(), hideAsync: vi.fn() },
  application: { getAndroidId: vi.fn(), nativeApplicationVersion: null as string | null, nativeBuildVersion: null },
  folders: { cache: [] as unknown[], document: [] as unknown[] },
  backKey: { addEventListener: vi.fn() },
  location: { requestForegroundPermissionsAsync: vi.fn() },
  wifi: { loadWifiList: vi.fn(), connectionStatus: vi.fn(), forceWifiUsageWithOptions: vi.fn() },
  tcp: { createConnection: vi.fn() },
  constants: { executionEnvironment: 'bare', expoConfig: { version: '1.2.3' } },
  notifications: {
    setNotificationHandler: vi.fn(),
    getPermissionsAsync: vi.fn(),
    requestPermissionsAsync: vi.fn(),
    getExpoPushTokenAsync: vi.fn(),
    getDevicePushTokenAsync: vi.fn(),
    addNotificationReceivedListener: vi.fn(),
    addNotificationResponseReceivedListener: vi.fn(),
    getLastNotificationResponse: vi.fn(),
    clearLastNotificationResponse: vi.fn(),
    setBadgeCountAsync: vi.fn(),
  },
}));

vi.mock('expo', () => ({ requireOptionalNativeModule: () => ({}) }));
vi.mock('expo-secure-store', () => native.secure);
vi.mock('@react-native-async-storage/async-storage', () => ({ default: native.plain }));
vi.mock('expo-image-picker', () => native.picker);
vi.mock('expo-camera', () => ({ Camera: native.camera }));
// The permissions module reads both location functions into its table while it loads, and Vitest
// throws when an export that a factory left out is read. The null is enough, because no test here
// configures the location.
vi.mock('expo-location', () => ({ getForegroundPermissionsAsync: null, ...native.location }));
vi.mock('react-native-wifi-reborn', () => ({ default: native.wifi }));
vi.mock('react-native-tcp-socket', () => ({ default: native.tcp }));
// A marker to compare with, not a function: the random source test looks at what was installed and
// does not call it.
vi.mock('expo-crypto', () => ({ getRandomValues: 'secure source' }));
vi.mock('expo-updates', () => native.updates);
vi.mock('@react-native-community/netinfo', () => ({ default: native.netInfo }));
// The lock object must exist because the screen module destructures it on loading. Its members are
// undefined here, so tests judge a turn by the calls and the status bar, not by the lock's value.
vi.mock('expo-screen-orientation', () => ({ lockAsync: native.screen.lockAsync, OrientationLock: {} }));
vi.mock('expo-splash-screen', () => native.splash);
// A plain function and no spy, so the reset before each test leaves its refusal in place.
vi.mock('expo-system-ui', () => ({ setBackgroundColorAsync: () => Promise.reject(new Error('refused')) }));
vi.mock('expo-application', () => native.application);
vi.mock('expo-device', () => ({ deviceName: null, modelName: 'Model' }));
vi.mock('expo-constants', () => ({ default: native.constants, ExecutionEnvironment: { StoreClient: 'storeClient' } }));
vi.mock('expo-file-system', () => {
  class Directory {
    constructor(
      public name: string,
      private entries: unknown[],
    ) {}
    list = () => this.entries;
    delete = vi.fn();
  }
  // The folders are looked up at the time of listing, so a test may replace `native.folders` after
  // this factory has run.
  return { Directory, Paths: { cache: { list: () => native.folders.cache }, document: { list: () => native.folders.document } } };
});
vi.mock('react-native', () => ({
  BackHandler: native.backKey,
  Linking: { openSettings: native.openSettings },
  NativeModules: {},
  PermissionsAndroid: {
    PERMISSIONS: { BLUETOOTH_SCAN: 'scan', BLUETOOTH_CONNECT: 'connect', ACCESS_FINE_LOCATION: 'location' },
    RESULTS: { NEVER_ASK_AGAIN: 'never_ask_again' },
    check: native.android.check,
    requestMultiple: native.android.requestMultiple,
  },
  Platform: {
    // A getter, so that a version set by a test counts even when the module under test was loaded
    // earlier.
    get Version() {
      return native.android.version;
    },
  },
  StatusBar: { setHidden: native.screen.setHidden },
}));
// What the phone's facilities take from each other is the phone's as well.
vi.mock('./links', () => phone('links'));
vi.mock('./push', () => phone('push'));
// The cast to string makes the path no literal for TypeScript, which would otherwise object to the
// `.ts` ending. The ending itself is needed to get past the browser variant.
vi.mock('./orientation/screen', () => import('./orientation/screen.ts' as string));

/** The push service is loaded with `require`, which mocks don't reach. */
const pushModule = require.resolve('expo-notifications');
// `require` looks in this cache by resolved file name before it loads anything, so an entry marked
// as loaded hands out the spies as the module's exports.
require.cache[pushModule] = Object.assign(Object.create(null), { id: pushModule, filename: pushModule, loaded: true, exports: native.notifications });

// Clears recorded calls and the answers set by earlier tests. Plain fields such as
// `executionEnvironment` or `android.version` are untouched. The `void` keeps the hook from
// returning a value, as Vitest would run a returned function as clean-up.
beforeEach(() => void vi.resetAllMocks());

describe('every facility', () => {
  // Takes names from lines that begin with `export`, and the text itself for lists and stars. The
  // phone's permissions index gives `configureDevicePermission` and `type * from './types';`. A
  // type declared in place is passed over, and sorting makes the order of declarations irrelevant.
  const exportsOf = (file: string) =>
    [...readFileSync(file, 'utf8').matchAll(/^export (?:async )?(?:(?:function|const|let|class) (\w+)|((?:type )?[*{].*))/gm)]
      .map(([, name, list]) => name ?? list)
      .sort();
  // Tries `.ts` before `.tsx` and yields undefined when neither exists.
  const find = (folder: string, name: string) => ['ts', 'tsx'].map((extension) => path.join(folder, `${name}.${extension}`)).find(existsSync);
  // Folders without a browser variant drop out, since they have nothing to be compared with. A new
  // folder that has one joins the check by itself.
  const facilities = readdirSync(import.meta.dirname, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => ({
      name,
      phoneFile: find(path.join(import.meta.dirname, name), 'index'),
      webFile: find(path.join(import.meta.dirname, name), 'index.web'),
    }))
    .filter(({ webFile }) => webFile);

  it.each(facilities)('$name offers the same on phones as in browsers', ({ phoneFile, webFile }) => {
    const offered = exportsOf(phoneFile!);
    // Two files in which the pattern found nothing would be equal as well, so an empty list has to
    // fail first.
    expect(offered).not.toEqual([]);
    expect(offered).toEqual(exportsOf(webFile!));
  });
});

describe('storage', () => {
  it('keeps secrets in the keystore only, and deletes them there', async () => {
    const { secureStore } = await phone<typeof import('./storage')>('storage');
    await secureStore.setItem('token', 'secret');
    await secureStore.deleteItem('token');
    expect(native.secure.setItemAsync).toHaveBeenCalledExactlyOnceWith('token', 'secret');
    expect(native.secure.deleteItemAsync).toHaveBeenCalledExactlyOnceWith('token');
    // Joins the recorded calls of both plain spies, so a single write or removal outside the
    // keystore would show up in the list.
    expect([native.plain.setItem, native.plain.removeItem].flatMap(({ mock }) => mock.calls)).toEqual([]);
  });

  it('deletes plain values, and hides no failure', async () => {
    const { plainStore, secureStore } = await phone<typeof import('./storage')>('storage');
    await plainStore.deleteItem('site');
    expect(native.plain.removeItem).toHaveBeenCalledExactlyOnceWith('site');
    // A keystore that cannot be read must reject; an empty answer would look to the caller like a
    // value that was never stored.
    native.secure.getItemAsync.mockImplementation(refuse);
    await expect(secureStore.getItem('token')).rejects.toThrow('refused');
  });
});

describe('push notifications', () => {
  const push = () => phone<typeof import('./push')>('push');
  // `granted` is false while the status says granted, so the tests that expect tokens from this
  // answer need the status to be enough by itself.
  const allow = () => native.notifications.getPermissionsAsync.mockResolvedValue({ granted: false, canAskAgain: false, status: 'granted' });

  // The permission is still open here. Looking for tokens must neither show the system's question
  // nor fetch a device token.
  it('yields no tokens without the permission, and does not ask for it', async () => {
    native.notifications.getPermissionsAsync.mockResolvedValue({ granted: false, canAskAgain: true, status: 'undetermined' });
    expect(await (await push()).getPushTokensIfGranted()).toEqual({});
    expect(native.notifications.requestPermissionsAsync).not.toHaveBeenCalled();
    expect(native.notifications.getDevicePushTokenAsync).not.toHaveBeenCalled();
  });

  // A row holds its name, the answers of the Expo and device token calls, and the expected tokens.
  // One failing call must not cost the other token. `toEqual` ignores undefined members, so a
  // token may be left out or undefined.
  it.each([
    ['both tokens', () => Promise.resolve({ data: 'expo' }), () => Promise.resolve({ data: 'device' }), { expoPushToken: 'expo', devicePushToken: 'device' }],
    ['the other token when one fails', refuse, () => Promise.resolve({ data: 'device' }), { devicePushToken: 'device' }],
    ['no token for an empty answer', () => Promise.resolve({ data: 'expo' }), () => Promise.resolve({}), { expoPushToken: 'expo' }],
  ])('yields %s', async (_name, expo, device, tokens) => {
    vi.stubEnv('EXPO_PUBLIC_PUSH_PROJECT_ID', 'project');
    // With the project id already set, forgetting the loaded modules makes the push module
    // evaluate again and find it.
    vi.resetModules();
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    allow();
    native.notifications.getExpoPushTokenAsync.mockImplementation(expo);
    native.notifications.getDevicePushTokenAsync.mockImplementation(device);
    expect(await (await push()).getPushTokensIfGranted()).toEqual(tokens);
    vi.unstubAllEnvs();
  });

  it('does without inside the development host', async () => {
    // Equals the `StoreClient` value in the mock of expo-constants. It is set before the modules
    // are reset, so the push module loads as if inside that host.
    native.constants.executionEnvironment = 'storeClient';
    vi.resetModules();
    const service = await push();
    // The system would allow notifications, so the empty tokens and the false below can come from
    // the host alone.
    allow();
    expect([await service.getPushTokensIfGranted(), await service.areSystemNotificationsEnabled()]).toEqual([{}, false]);
    await expect(service.getNotificationPermissionsAsync()).rejects.toThrow('Notifications are unavailable');
    // Subscribing must still return a function that can be called to stop, although no listener
    // was added.
    service.addNotificationListeners({})();
    expect(native.notifications.addNotificationReceivedListener).not.toHaveBeenCalled();
    // The reset before each test does not reach this plain field. The modules are dropped too, or
    // later tests would get the push module that was loaded for the host.
    native.constants.executionEnvironment = 'bare';
    vi.resetModules();
  });

  // The notification that started the app arrives twice, as the last response and through the
  // listener, and must count once. The later taps carry no identifier and both count. Four
  // deliveries thus give three calls: alarm 1, alarm 7, and an empty object for data that is null.
  it('hands over the data of a tapped notification until it is told to stop', async () => {
    const remove = vi.fn();
    native.notifications.addNotificationReceivedListener.mockReturnValue({ remove });
    native.notifications.addNotificationResponseReceivedListener.mockReturnValue({ remove });
    const onTap = vi.fn();
    const startedBy = { notification: { request: { identifier: 'a', content: { data: { alarmId: 1 } } } } };
    native.notifications.getLastNotificationResponse.mockReturnValue(startedBy);
    const stop = (await push()).addNotificationListeners({ onTap });
    // Takes the listener that the module registered, so the test can play the system and deliver
    // taps.
    const tap = native.notifications.addNotificationResponseReceivedListener.mock.calls[0]![0] as (response: object) => void;
    tap(startedBy);
    tap({ notification: { request: { content: { data: { alarmId: 7 } } } } });
    tap({ notification: { request: { content: { data: null } } } });
    expect(onTap.mock.calls).toEqual([[{ alarmId: 1 }], [{ alarmId: 7 }], [{}]]);
    expect(native.notifications.clearLastNotificationResponse).toHaveBeenCalled();
    stop();
    // One removal for received notifications and one for taps.
    expect(remove).toHaveBeenCalledTimes(2);
  });
});

describe('pictures', () => {
  const pictures = () => phone<typeof import('./pictures')>('pictures');

  it('opens no camera that the user refused', async () => {
    native.picker.requestCameraPermissionsAsync.mockResolvedValue({ granted: false });
    // The error class comes from the same load as the function; after a module reset another load
    // would have a different class, and the instance check would fail.
    const { pickPictures, PictureAccessDenied } = await pictures();
    await expect(pickPictures({ source: 'camera' })).rejects.toBeInstanceOf(PictureAccessDenied);
    expect(native.picker.launchCameraAsync).not.toHaveBeenCalled();
  });

  // Closing the album without a choice gives null assets, which must become an empty list and not
  // an error. The refused permission matters only in the second call, which asks for it.
  it('shows the album without a permission, unless the page asks for it', async () => {
    native.picker.launchImageLibraryAsync.mockResolvedValue({ canceled: true, assets: null });
    native.picker.requestMediaLibraryPermissionsAsync.mockResolvedValue({ granted: false });
    const { pickPictures, PictureAccessDenied } = await pictures();
    expect(await pickPictures()).toEqual([]);
    expect(native.picker.requestMediaLibraryPermissionsAsync).not.toHaveBeenCalled();
    await expect(pickPictures({ asksAlbumAccess: true })).rejects.toBeInstanceOf(PictureAccessDenied);
  });

  // The mocked picker returns three pictures despite the limit of 2, so the facility has to cut
  // the list itself. The first gets a made-up name, the JPEG type and size 0; the second keeps
  // `B.PNG` and gets `image/png` in spite of the capitals.
  it('names pictures that came without a name, and keeps to the limit', async () => {
    const assets = [{ uri: 'file:a' }, { uri: 'file:b', fileName: 'B.PNG', fileSize: 9 }, { uri: 'file:c' }];
    native.picker.launchImageLibraryAsync.mockResolvedValue({ assets });
    expect(await (await pictures()).pickPictures({ limit: 2, what: 'avatar' })).toEqual([
      { uri: 'file:a', name: expect.stringMatching(/^avatar_\d+\.jpg$/), type: 'image/jpeg', size: 0 },
      { uri: 'file:b', name: 'B.PNG', type: 'image/png', size: 9 },
    ]);
  });
});

describe('permissions', () => {
  const configure = async (kind: 'camera' | 'bluetooth') => (await phone<typeof import('./permissions')>('permissions')).configureDevicePermission(kind);

  // A row gives the state before asking, the answer to the question, the result, and how often the
  // settings open. The answer is null where no question may be asked. A final refusal in the
  // prompt returns `settings-required` but opens nothing, which leaves that step to the caller.
  it.each([
    ['granted', { granted: true, canAskAgain: true }, null, 'settings', 1],
    ['refused for good', { granted: false, canAskAgain: false }, null, 'settings', 1],
    ['still open, then refused', { granted: false, canAskAgain: true }, { granted: false, canAskAgain: true }, 'requested', 0],
    ['still open, then refused for good', { granted: false, canAskAgain: true }, { granted: false, canAskAgain: false }, 'settings-required', 0],
  ])('treats a camera that is %s', async (_name, state, answer, result, openings) => {
    native.camera.getCameraPermissionsAsync.mockResolvedValue(state);
    native.camera.requestCameraPermissionsAsync.mockResolvedValue(answer);
    expect(await configure('camera')).toBe(result);
    expect(native.openSettings).toHaveBeenCalledTimes(openings);
  });

  // Only `scan` counts as granted. Version 30 needs the location, which is missing. Version 31
  // needs scan and connect, so connect alone remains to be asked for. The answer `never_ask_again`
  // then turns into `settings-required`.
  it.each([
    [30, ['location']],
    [31, ['connect']],
  ])('asks Android %d only for what Bluetooth still lacks', async (version, missing) => {
    native.android.version = version;
    native.android.check.mockImplementation(async (permission: string) => permission === 'scan');
    native.android.requestMultiple.mockResolvedValue({ [missing[0]!]: 'never_ask_again' });
    expect(await configure('bluetooth')).toBe('settings-required');
    expect(native.android.requestMultiple).toHaveBeenCalledExactlyOnceWith(missing);
  });
});

describe('app files', () => {
  // The 30 bytes are `locked`, `a` and the nested `b` at 10 each: an unknown size counts as 0, and
  // the two runtime entries are left out. Deleting goes on after `locked` throws, so the folder
  // and `last` still go, and false reports what stayed.
  it('deletes what it can, spares what the runtime needs, and tells when something stayed', async () => {
    const file = (name: string, size: number | null = 10) => ({ name, size, delete: vi.fn() });
    // The cast describes the mock's constructor, which takes a name and the entries.
    const { Directory } = (await import('expo-file-system')) as unknown as { Directory: new (name: string, entries: unknown[]) => { delete: () => void } };
    const [locked, runtime, storage, last] = [file('locked'), file('.expo-internal'), file('RCTAsyncLocalStorage'), file('last', null)];
    const folder = new Directory('pictures', [file('a'), new Directory('inner', [file('b')])]);
    native.folders = { cache: [locked, runtime, folder], document: [storage, last] };
    locked.delete.mockImplementation(() => {
      throw new Error('busy');
    });
    const { deleteAppFiles, measureAppFiles } = await phone<typeof import('./appFiles')>('appFiles');
    expect(await measureAppFiles()).toBe(30);
    expect(await deleteAppFiles()).toBe(false);
    expect([folder, last].map((entry) => vi.mocked(entry.delete).mock.calls.length)).toEqual([1, 1]);
    expect([runtime, storage].flatMap((entry) => entry.delete.mock.calls)).toEqual([]);
  });
});

// The lock refuses both turns, yet the status bar is still hidden and then shown: `setHidden` gets
// true, then false.
it('lives with a phone that will not turn, nor move its splash', async () => {
  for (const call of [native.screen.lockAsync, native.splash.preventAutoHideAsync, native.splash.hideAsync, native.notifications.setBadgeCountAsync])
    call.mockImplementation(refuse);
  const { enterLandscape, exitPortrait } = await phone<typeof import('./orientation')>('orientation');
  await enterLandscape();
  await exitPortrait();
  expect(native.screen.setHidden.mock.calls).toEqual([[true], [false]]);
  const splash = await phone<typeof import('./splashScreen')>('splashScreen');
  // These splash calls are not awaited, so a refusal inside them has no caller to catch it and
  // must be handled within the facility.
  splash.holdNativeSplash(300);
  splash.hideNativeSplash();
  splash.setWindowBackground('#000000');
  await (await phone<typeof import('./push')>('push')).setBadgeCount(3);
  // A rejection that nobody handled would fail the run by now.
  await new Promise((resolve) => setTimeout(resolve));
});

it.each([undefined, {}])('gives the ciphers a secure random source where the engine has %o', async (crypto) => {
  vi.stubGlobal('crypto', crypto);
  (await phone<typeof import('./random')>('random')).installRandomSource();
  // Read before the globals are put back, because that step restores the engine's own `crypto`.
  const installed: unknown = globalThis.crypto.getRandomValues;
  vi.unstubAllGlobals();
  expect(installed).toBe('secure source');
});

it('asks for no update where updates are switched off', async () => {
  const { appUpdates } = await phone<typeof import('./updates')>('updates');
  native.updates.isEnabled = false;
  native.updates.checkForUpdateAsync.mockImplementation(refuse);
  expect(await appUpdates.isAvailable()).toBe(false);
});

// The package's version and the device's name are both null in the mocks, so the configured
// version and the model name step in. The build number has no substitute and stays null.
it('names the configured version when the package does not tell its own', async () => {
  const device = await phone<typeof import('./device')>('device');
  expect([device.getAppVersion(), device.getDeviceName(), device.getAppBuild()]).toEqual(['1.2.3', 'Model', null]);
});

// A handler that returns nothing has used the key; an explicit false is what passes it on.
it.each([
  ['takes the back key for itself', undefined, true],
  ['passes the back key on when it has no use for it', false as const, false],
])('%s, until it is told to stop', async (_what, use, isTaken) => {
  const remove = vi.fn();
  native.backKey.addEventListener.mockReturnValue({ remove });
  const { onBackKey } = await phone<typeof import('./backKey')>('backKey');
  const stop = onBackKey(() => use);
  // The second argument of `addEventListener` is the handler. React Native takes true from it as a
  // sign that the press is dealt with.
  expect((native.backKey.addEventListener.mock.calls[0]![1] as () => boolean)()).toBe(isTaken);
  stop();
  expect(remove).toHaveBeenCalledOnce();
});

it('takes only a good answer for a working connection', async () => {
  const { configureReachability } = await phone<typeof import('./connectivity')>('connectivity');
  configureReachability({ url: 'https://example.com', longIntervalMs: 1, shortIntervalMs: 1, timeoutMs: 1 });
  // Pulls the test function out of the options given to NetInfo, to feed it responses directly;
  // the intervals play no part because `configure` is a spy.
  const { reachabilityTest } = native.netInfo.configure.mock.calls[0]![0] as { reachabilityTest: (response: object) => Promise<boolean> };
  expect([await reachabilityTest({ status: 200 }), await reachabilityTest({ status: 302 })]).toEqual([true, false]);
});

describe('the Wi-Fi', () => {
  // Office is heard twice, at -92 and -42, and the stronger reading stays. The trailing space in
  // one name and the small first letter in another must survive, as they make different networks.
  // The expected list runs from the strongest to the weakest.
  const heard = [
    { SSID: 'Office', level: -92 },
    { SSID: 'Café ', level: -60 },
    { SSID: 'Office', level: -42 },
    { SSID: 'office', level: -80 },
  ];
  const networks = [
    { name: 'Office', strength: -42 },
    { name: 'Café ', strength: -60 },
    { name: 'office', strength: -80 },
  ];

  // A coarse location is granted and still counts as refused, since the list needs the fine one.
  it.each([
    ['fine', true, { state: 'ready', networks }],
    ['coarse', true, { state: 'refused' }],
    ['none', false, { state: 'refused' }],
  ])('is listed by the strongest reading of each name, with a %s location only', async (accuracy, granted, list) => {
    native.location.requestForegroundPermissionsAsync.mockResolvedValue({ granted, android: { accuracy } });
    native.wifi.loadWifiList.mockResolvedValue(heard);
    expect(await (await phone<typeof import('./wifi')>('wifi')).listWifi()).toEqual(list);
  });

  it('does not pass for left while it asks for the location', async () => {
    // The count of open prompts lives in the module, so this must be the same instance that the
    // Wi-Fi facility uses; no module reset may come between the two imports.
    const { isPromptOpen } = (await import('./permissions/prompt.ts' as string)) as typeof import('./permissions/prompt');
    let isAsking = false;
    native.location.requestForegroundPermissionsAsync.mockImplementation(async () => {
      // Sampled while the question is open. Afterwards the count must be back at zero, although
      // the user refused.
      isAsking = isPromptOpen();
      return { granted: false };
    });
    await (await phone<typeof import('./wifi')>('wifi')).listWifi();
    expect([isAsking, isPromptOpen()]).toEqual([true, false]);
  });
});

describe("a device's own Wi-Fi", () => {
  const network = () => phone<typeof import('./deviceNetwork')>('deviceNetwork');
  /** Every step that matters, in its order. */
  let steps: string[];

  // Runs after the outer hook, which would otherwise wipe the answers set here. Fake timers let
  // the waiting limits pass at once.
  beforeEach(() => {
    steps = [];
    vi.useFakeTimers();
    native.wifi.connectionStatus.mockResolvedValue(true);
    native.wifi.forceWifiUsageWithOptions.mockImplementation(async (isHeld: boolean) => void steps.push(isHeld ? 'hold' : 'release'));
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  // The second row's failure carries the full address with its password. The expected error has a
  // fixed text, so nothing of the address reaches the caller or a log.
  it.each<[string, () => Promise<Response>, unknown]>([
    ['answers', async () => new Response('Saved'), 'Saved'],
    ['gives no answer', () => Promise.reject(new Error('no route to http://10.10.10.1/?pass=secret')), new Error('The device gave no answer')],
  ])('is held around a request to a device that %s, and let go before the service is asked again', async (_what, answer, result) => {
    const { fetchFromDevice, whenWifiIsFree } = await network();
    let free: Promise<unknown> | undefined;
    vi.stubGlobal('fetch', (address: string, options: RequestInit) => {
      // Records the names of the options too, so that an added or dropped one changes the expected
      // step.
      steps.push(`GET ${address} ${Object.keys(options).join()}`);
      // Asks for the free Wi-Fi in the middle of the request, when it is still held; `service` may
      // follow only after `release`.
      free = whenWifiIsFree().then(() => steps.push('service'));
      return answer();
    });
    const asked = fetchFromDevice('http://10.10.10.1/?pass=secret').then((response) => response.text());
    // Turns a rejection into a value, so one comparison serves both rows.
    expect(await asked.catch((error: unknown) => error)).toEqual(result);
    await free;
    expect(steps).toEqual(['hold', 'GET http://10.10.10.1/?pass=secret signal,credentials', 'release', 'service']);
  });

  // In the first case the phone reports no Wi-Fi; in the second the hold never settles, and only a
  // time limit can end the wait. Neither may lead to a fetch, because the password is part of the
  // address.
  it.each<[string, () => void]>([
    ['is in no Wi-Fi', () => native.wifi.connectionStatus.mockResolvedValue(false)],
    [
      'does not let the app use it',
      () => native.wifi.forceWifiUsageWithOptions.mockImplementation((isHeld) => (isHeld ? new Promise(() => {}) : Promise.resolve())),
    ],
  ])('gets no password from a phone that %s', async (_what, prepare) => {
    prepare();
    const fetched = vi.fn();
    vi.stubGlobal('fetch', fetched);
    const asked = (await network()).fetchFromDevice('http://10.10.10.1/?pass=secret').catch((error: Error) => error.message);
    await vi.runAllTimersAsync();
    expect(await asked).toMatch(/^The phone /);
    expect(fetched).not.toHaveBeenCalled();
    // The last call must be a release even though no hold was confirmed.
    expect(native.wifi.forceWifiUsageWithOptions.mock.calls.at(-1)).toEqual([false, { noInternet: true }]);
  });

  // The hold is granted after the caller has given up. The first release belongs to the timeout;
  // the late `hold` then needs a second one, or the app would stay bound to a Wi-Fi without
  // internet.
  it('lets go of a Wi-Fi that came too late', async () => {
    let grant = () => {};
    native.wifi.forceWifiUsageWithOptions.mockImplementation((isHeld) =>
      isHeld ? new Promise<void>((resolve) => (grant = () => resolve(void steps.push('hold')))) : Promise.resolve(void steps.push('release')),
    );
    const asked = (await network()).fetchFromDevice('http://10.10.10.1/').catch(() => null);
    await vi.runAllTimersAsync();
    await asked;
    grant();
    await vi.runAllTimersAsync();
    expect(steps).toEqual(['release', 'hold', 'release']);
  });

  it('is held for a connection only until that is up', async () => {
    const listeners: Record<string, (value?: unknown) => void> = {};
    // Keeps one listener per event name, so the test can raise socket events by calling them.
    const socket = { on: (event: string, listener: () => void) => (listeners[event] = listener), write: vi.fn(), destroy: vi.fn() };
    native.tcp.createConnection.mockImplementation((options, onUp) => {
      steps.push(`connect ${Object.keys(options).join()}`);
      // The connection comes up after 100 ms of fake time, well within the limit of 4000.
      setTimeout(onUp, 100);
      return socket;
    });
    const [onData, onEnd] = [vi.fn(), vi.fn()];
    const connecting = (await network()).connectToDevice({ host: '192.168.4.1', port: 333, timeoutMs: 4000 }, { onData, onEnd });
    await vi.runAllTimersAsync();
    const connection = await connecting;
    // Choosing the interface here would hold the whole app to it for good.
    expect(steps).toEqual(['hold', 'connect host,port,connectTimeout', 'release']);
    listeners.data!(Buffer.from('{}'));
    connection.write(Buffer.from('a'));
    // An error is followed by a close, as on a real socket, but the owner must hear of one end
    // only. The write after it must not reach the socket, which leaves one call in each count.
    listeners.error!('reset');
    listeners.close!();
    connection.write(Buffer.from('b'));
    expect([onData.mock.calls.length, onEnd.mock.calls.length, socket.write.mock.calls.length]).toEqual([1, 1, 1]);
  });
});
