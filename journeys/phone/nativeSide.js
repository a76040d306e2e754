/**
 * What React Native and Expo find on a phone: the engine's globals, the tree of views, and the native modules.
 * It runs inside the app's own realm, from its text: it may use its arguments only. `host` is the side of Node.
 */
export function installNativeSide(host, makeModules) {
  const global = globalThis;
  const none = () => {};

  // ---- the engine
  global.RN$Bridgeless = true;
  global.__nativeComponentRegistry__hasComponent = (name) => name !== 'RNEZPlayerView';
  global.RN$LegacyInterop_UIManager_getConstants = () => ({});
  global.RN$LegacyInterop_UIManager_getConstantsForViewManager = () => ({ NativeProps: {} });
  global.RN$LegacyInterop_UIManager_getDefaultEventTypes = () => ({});
  global.HermesInternal = {
    hasPromise: () => true,
    enablePromiseRejectionTracker: none,
    getRuntimeProperties: () => ({ 'OSS Release Version': 'none' }),
    getInstrumentedStats: () => ({}),
  };
  global.nativePerformanceNow = host.now;
  global.nativeLoggingHook = (message, level) => host.log(level, message);
  for (const name of ['setTimeout', 'setInterval']) {
    global[name] = (callback, time, ...args) => host[name](() => host.guard(() => callback(...args)), time);
  }
  global.clearTimeout = global.clearInterval = host.clearTimeout;
  global.requestAnimationFrame = (callback) => global.setTimeout(() => callback(host.now()), 16);
  global.cancelAnimationFrame = global.clearTimeout;
  global.btoa = host.btoa;
  global.atob = host.atob;
  global.TextEncoder = class TextEncoder {
    encoding = 'utf-8';
    encode(text = '') {
      return Uint8Array.from(host.toBytes(String(text)));
    }
  };
  const callables = {};
  global.RN$registerCallableModule = (name, make) => (callables[name] = make);
  const emit = (name, payload) => host.guard(() => callables.RCTDeviceEventEmitter().emit(name, payload));

  // ---- the tree of views: React holds a node for each version of a view
  const viewOf = (node) => host.natives.get(node);
  const toNode = (view) => {
    const node = {};
    host.natives.set(node, view);
    return node;
  };
  const change = (node, changes) => toNode({ ...viewOf(node), ...changes });
  const withProps = (node, props) => ({ props: { ...viewOf(node).props, ...props } });
  const layoutOf = (node) => viewOf(node)?.family.layout ?? { x: 0, y: 0, width: 0, height: 0, pageX: 0, pageY: 0 };
  let dispatch = none;
  const roots = new Map();
  const ui = {
    createNode: (tag, name, _rootTag, props, handle) => toNode({ family: { tag, name, handle }, props: { ...props }, children: [] }),
    cloneNode: (node) => change(node, {}),
    cloneNodeWithNewChildren: (node, children = []) => change(node, { children: children.map(viewOf) }),
    cloneNodeWithNewProps: (node, props) => change(node, withProps(node, props)),
    cloneNodeWithNewChildrenAndProps: (node, children, props) =>
      change(node, { children: props ? children.map(viewOf) : [], ...withProps(node, props ?? children) }),
    createChildSet: () => [],
    appendChild: (parent, child) => {
      viewOf(parent).children.push(viewOf(child));
      return parent;
    },
    appendChildToSet: (set, child) => void set.push(child),
    completeRoot: (rootTag, set) => {
      roots.set(rootTag, set.map(viewOf));
      host.onCommit();
    },
    registerEventHandler: (handler) => (dispatch = handler),
    measure: (node, callback) => {
      const { x, y, width, height, pageX, pageY } = layoutOf(node);
      callback(x, y, width, height, pageX, pageY);
    },
    measureInWindow: (node, callback) => {
      const { pageX, pageY, width, height } = layoutOf(node);
      callback(pageX, pageY, width, height);
    },
    measureLayout: (node, other, _fail, success) => {
      const [own, its] = [layoutOf(node), layoutOf(other)];
      success(own.pageX - its.pageX, own.pageY - its.pageY, own.width, own.height);
    },
    getBoundingClientRect: (node) => {
      const { pageX, pageY, width, height } = layoutOf(node);
      return [pageX, pageY, width, height];
    },
    setNativeProps: (node, props) => void Object.assign(viewOf(node).props, props),
    findNodeAtPoint: (_node, _x, _y, callback) => callback(null),
    findShadowNodeByTag_DEPRECATED: () => null,
    compareDocumentPosition: () => 0,
    configureNextLayoutAnimation: none,
    sendAccessibilityEvent: none,
    setIsJSResponder: none,
    dispatchCommand: (node, command, args) => host.onCommand(viewOf(node).family, command, [...args]),
    unstable_DiscreteEventPriority: 1,
    unstable_ContinuousEventPriority: 2,
    unstable_DefaultEventPriority: 3,
    unstable_IdleEventPriority: 4,
    unstable_getCurrentEventPriority: host.getPriority,
  };
  global.nativeFabricUIManager = ui;

  // ---- the classes that Expo's modules are made of
  class EventEmitter {
    _listeners = new Map();
    addListener(name, listener) {
      const all = this._listeners.get(name) ?? new Set();
      this._listeners.set(name, all.add(listener));
      if (all.size === 1) this.startObserving?.(name);
      return { remove: () => this.removeListener(name, listener) };
    }
    removeListener(name, listener) {
      this._listeners.get(name)?.delete(listener);
    }
    removeAllListeners(name) {
      this._listeners.delete(name);
    }
    listenerCount(name) {
      return this._listeners.get(name)?.size ?? 0;
    }
    emit(name, ...args) {
      for (const listener of [...(this._listeners.get(name) ?? [])]) listener.apply(this, args);
    }
  }
  class NativeModule extends EventEmitter {}
  let objects = 0;
  class SharedObject extends EventEmitter {
    __expo_shared_object_id__ = ++objects;
    release() {}
  }
  class SharedRef extends SharedObject {}

  // ---- Expo's fetch
  class NativeResponse extends SharedObject {
    #head = {};
    #bytes;
    settle(head, bytes) {
      this.#head = head;
      this.#bytes = bytes;
    }
    get bodyUsed() {
      return false;
    }
    get _rawHeaders() {
      return this.#head.headers;
    }
    get status() {
      return this.#head.status;
    }
    get statusText() {
      return this.#head.statusText;
    }
    get url() {
      return this.#head.url;
    }
    get redirected() {
      return this.#head.redirected;
    }
    async startStreaming() {
      return Uint8Array.from(this.#bytes);
    }
    cancelStreaming() {}
    async arrayBuffer() {
      return Uint8Array.from(this.#bytes).buffer;
    }
    async text() {
      return host.toText(this.#bytes);
    }
  }
  class NativeRequest extends SharedObject {
    constructor(response) {
      super();
      this.response = response;
      this.cancel = none;
    }
    start(url, init, body) {
      return new Promise((resolve, reject) => {
        this.cancel = host.fetch(url, init, body, (failure, head, bytes) => {
          if (failure) {
            reject(new Error(failure));
          } else {
            this.response.settle(head, bytes);
            resolve(this.response);
          }
        });
      });
    }
  }

  // ---- native modules
  const { reactNative, expo, views, absent } = makeModules({ host, emit, SharedObject });
  Object.assign(reactNative, host.workletModules, {
    NativeDOMCxx: { ...ui, isConnected: () => true, linkRootNode: () => ({}), getParentNode: () => null, getChildNodes: () => [] },
  });
  expo.ExpoFetchModule = { NativeRequest, NativeResponse };
  /** A table that tells when a module is asked for that it doesn't know. */
  const makeTable = (modules, prepare) => {
    const found = new Map();
    const get = (_table, name) => {
      if (typeof name !== 'string') return undefined;
      if (!found.has(name)) {
        if (!modules[name] && !absent.has(name)) host.onMissingModule(name);
        found.set(name, modules[name] ? prepare(modules[name]) : null);
      }
      return found.get(name);
    };
    return new Proxy({}, { get });
  };
  /** A method that a module doesn't name does nothing. */
  global.nativeModuleProxy = makeTable(reactNative, (own) => {
    const get = (_own, name) => own[name] ?? (typeof name === 'string' && name !== 'then' ? none : undefined);
    return new Proxy(own, { get });
  });
  const granted = { status: 'granted', granted: true, canAskAgain: true, expires: 'never' };
  const refused = { status: 'denied', granted: false, canAskAgain: false, expires: 'never' };
  const answerFor = (name) => {
    if (/PermissionsAsync$/.test(name)) return async () => (host.isRefused(name) ? refused : granted);
    return /Async$|^(prevent|hide|set|clear)/.test(name) ? async () => {} : undefined;
  };
  global.expo = {
    modules: makeTable(expo, (own) => {
      const module = Object.assign(new NativeModule(), { ViewPrototypes: {}, removeListeners: none }, own);
      return new Proxy(module, { get: (_module, name) => module[name] ?? (typeof name === 'string' ? answerFor(name) : undefined) });
    }),
    EventEmitter,
    NativeModule,
    SharedObject,
    SharedRef,
    expoModulesCoreVersion: host.expoVersion,
    cacheDir: 'file:///data/cache/',
    documentsDir: 'file:///data/files/',
    uuidv4: host.makeUuid,
    uuidv5: host.makeUuid,
    reloadAppAsync: async () => {},
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
  };

  return {
    emit,
    roots,
    views,
    dispatch: (...args) => dispatch(...args),
    start: () => callables.AppRegistry().runApplication('main', { rootTag: 11, initialProps: {} }, 0),
    openLink: (url) => {
      emit('url', { url });
      global.expo.modules.ExpoLinking.emit('onURLReceived', { url });
    },
  };
}
