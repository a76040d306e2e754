/*
 * Joins a device search and a device link into one hook for a screen. Both are created at mount
 * and push their views into React state, and the link gets its radio from the search through
 * getCentral, so the two share one. Events reach the options of the latest render through a ref,
 * while the filter, service ids and time limits stay those of the first render.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createCentral } from '@/platform/bluetooth';
import type { Advertisement, Peripheral } from '@/platform/bluetooth/types';
import { createDeviceLink, type LinkView } from './deviceLink';
import { createDeviceSearch, isDestroyed, noSearchYet, type FoundDevice, type SearchProblem } from './deviceSearch';

type Options<Opened> = {
  /** What never changes while the screen is there. */
  serviceUuids?: string[];
  adapterTimeoutMs?: number;
  limit?: { ms: number; isRenewed?: boolean };
  connectTimeoutMs: number;
  accepts: (found: Advertisement) => boolean;

  /**
   * Once isCurrent gives false, the link is no longer held or the screen has ended; anything
   * returned after that goes to close and is never shown as connected.
   */
  open: (peripheral: Peripheral, device: FoundDevice, isCurrent: () => boolean) => Promise<Opened | null>;
  close?: (opened: Opened) => void;
  onProblem: (problem: SearchProblem) => void;
  onStarted?: () => void;
  onFound?: (device: FoundDevice) => void;
  onConnected?: (device: FoundDevice, opened: Opened) => void;
  onLost?: (device: FoundDevice, reason: Error | null) => void;
  onFailure?: (error: unknown, device: FoundDevice, hadLink: boolean) => void;
};

/** The devices around the phone, and the link to one of them. Both end with the screen. */
export function useNearbyDevices<Opened>(options: Options<Opened>) {
  // Refreshed after each commit, so a late radio event meets the screen's present callbacks and
  // not the ones captured at mount.
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const [view, showSearch] = useState(noSearchYet);
  const [links, showLink] = useState<LinkView<FoundDevice, Opened>>({ connectingId: '', connected: null });
  // The initializer form matters: search and link hold timers, the radio and the connection, which
  // a new pair on each render would lose track of.
  const [radio] = useState(() => {
    const search = createDeviceSearch({
      createCentral,
      serviceUuids: options.serviceUuids,
      adapterTimeoutMs: options.adapterTimeoutMs,
      limit: options.limit,
      accepts: options.accepts,
      show: showSearch,
      onProblem: (problem) => latest.current.onProblem(problem),
      onStarted: () => latest.current.onStarted?.(),
      onFound: (device) => latest.current.onFound?.(device),
    });
    const link = createDeviceLink<FoundDevice, Opened>({
      getCentral: search.getCentral,
      timeoutMs: options.connectTimeoutMs,
      open: (...given) => latest.current.open(...given),
      close: (opened) => latest.current.close?.(opened),
      show: showLink,
      onConnected: (...given) => latest.current.onConnected?.(...given),
      onLost: (...given) => latest.current.onLost?.(...given),
      onFailure: (error, ...given) => {
        // The search keeps its radio for reuse, so a destroyed one would be handed out again;
        // forgetting it makes the next search or connection open another.
        if (isDestroyed(error)) search.renewCentral();
        latest.current.onFailure?.(error, ...given);
      },
    });
    return { search, link };
  });
  useEffect(
    () => () => {
      // The link goes first, so that the peripheral is told to end before the radio under it is
      // destroyed.
      radio.link.end();
      radio.search.end();
    },
    [radio],
  );
  // The search and link objects stay the same between renders, so effects may depend on them
  // without running again.
  return { view, ...links, ...radio };
}
