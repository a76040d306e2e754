import type { Central, Peripheral } from '@/platform/bluetooth/types';

export type LinkView<Device, Opened> = {
  /** The device that is being connected; empty when none is. */
  connectingId: string;
  /** The device that is connected and known. */
  connected: { device: Device; opened: Opened } | null;
};

type Options<Device, Opened> = {
  getCentral: () => Promise<Central | null>;
  timeoutMs: number;
  /** Gets to know the device; null when the screen has turned it down. */
  open: (peripheral: Peripheral, device: Device, isCurrent: () => boolean) => Promise<Opened | null>;
  /** Ends what `open` began. The link itself ends anyway. */
  close?: (opened: Opened) => void;
  show: (view: LinkView<Device, Opened>) => void;
  onConnected: (device: Device, opened: Opened) => void;
  /** The link ended by itself. */
  onLost: (device: Device, reason: Error | null) => void;
  /** `hadLink`: the device was reached, and something went wrong afterwards. */
  onFailure: (error: unknown, device: Device, hadLink: boolean) => void;
};

/** Holds the link to one device at a time. */
export function createDeviceLink<Device extends { id: string }, Opened>(options: Options<Device, Opened>) {
  type Link = { device: Device; peripheral: Peripheral; opened: Opened | null; stopWatching: () => void; isEndExpected: boolean };
  let held: Link | null = null;
  let connectingId = '';
  let isOver = false;

  const update = () => {
    if (!isOver) options.show({ connectingId, connected: held?.opened ? { device: held.device, opened: held.opened } : null });
  };

  function forget(link: Link) {
    held = null;
    link.stopWatching();
    if (link.opened) options.close?.(link.opened);
    update();
  }

  async function drop() {
    const link = held;
    if (!link) return;
    forget(link);
    await link.peripheral.end().catch(() => undefined);
  }

  function hold(device: Device, peripheral: Peripheral): Link {
    const link: Link = { device, peripheral, opened: null, stopWatching: () => {}, isEndExpected: false };
    held = link;
    link.stopWatching = peripheral.onDisconnect((reason) => {
      if (held !== link) return;
      forget(link);
      if (!link.isEndExpected) options.onLost(device, reason);
    });
    return link;
  }

  async function run(device: Device) {
    let link: Link | null = null;
    try {
      const central = await options.getCentral();
      if (!central || isOver) return;
      await drop();
      const peripheral = await central.connect(device.id, { timeoutMs: options.timeoutMs });
      if (isOver) return void peripheral.end().catch(() => undefined);
      link = hold(device, peripheral);
      const isCurrent = () => !isOver && held === link;
      const opened = await options.open(peripheral, device, isCurrent);
      if (!isCurrent()) {
        if (opened) options.close?.(opened);
      } else if (opened) {
        link.opened = opened;
        update();
        options.onConnected(device, opened);
      } else await drop();
    } catch (error) {
      // Of a lost link the user has heard already.
      if (isOver || (link && held !== link)) return;
      await drop();
      options.onFailure(error, device, link !== null);
    }
  }

  return {
    /** False while another device is being connected. */
    async connect(device: Device): Promise<boolean> {
      if (connectingId || isOver) return false;
      connectingId = device.id;
      update();
      await run(device);
      connectingId = '';
      update();
      return true;
    },
    /** The device that is connected now, with its link. */
    get: () => (held?.opened ? { device: held.device, peripheral: held.peripheral, opened: held.opened } : null),
    /** Learns something new about the connected device. */
    change(opened: Opened) {
      if (!held?.opened) return;
      held.opened = opened;
      update();
    },
    /** The device is about to restart: the end of its link is no fault. */
    expectEnd() {
      if (held) held.isEndExpected = true;
    },
    drop,
    end() {
      isOver = true;
      void drop();
    },
  };
}
