import type WifiManager from 'react-native-wifi-reborn';

type Manager = typeof WifiManager;

const BINDING_LIMIT_MS = 3000;

let isHeld = false;
let lastHold = Promise.resolve();

const bind = (manager: Manager, usesWifi: boolean) => manager.forceWifiUsageWithOptions(usesWifi, { noInternet: true });

async function bindToWifi(manager: Manager): Promise<void> {
  // Without a Wi-Fi the phone would never answer, and take hold of the next one that it joins.
  if (!(await manager.connectionStatus())) throw new Error('The phone is in no Wi-Fi');
  const binding = bind(manager, true);
  await new Promise<void>((resolve, reject) => {
    const timer = setTimeout(() => {
      reject(new Error('The phone does not let the app use its Wi-Fi'));
      // It may still do so later, when nobody is left to let go.
      binding.then(() => (isHeld ? undefined : bind(manager, false))).catch(() => {});
    }, BINDING_LIMIT_MS);
    binding.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/**
 * Keeps the whole app's traffic on the phone's Wi-Fi while the work runs, one work at a time. A device's own Wi-Fi has
 * no internet, so Android would send what is meant for the device, passwords included, over mobile data.
 */
export async function onWifi<Result>(work: () => Promise<Result>): Promise<Result> {
  // The service's client loads this file at the start of the app; the module can wait for the first device.
  const { default: manager } = await import('react-native-wifi-reborn');
  if (!manager) throw new Error('This build has no access to the Wi-Fi');
  const earlier = lastHold;
  let end = () => {};
  lastHold = new Promise((resolve) => {
    end = resolve;
  });
  await earlier;
  isHeld = true;
  try {
    await bindToWifi(manager);
    return await work();
  } finally {
    isHeld = false;
    await bind(manager, false).catch((error: unknown) => console.error('The app could not let go of the Wi-Fi', error));
    end();
  }
}

/** Resolves when the app's traffic can reach the internet again. */
export async function waitForRelease(): Promise<void> {
  let awaited: Promise<void>;
  do {
    awaited = lastHold;
    await awaited;
  } while (awaited !== lastHold);
}
