/*
 * Reads a charger's state on mount, when the charger or refresh token changes, on each poll, and
 * when the caller asks. All of these share one read function, whose running number lets just the
 * newest answer through. Refs carry the last snapshot and the callback, so neither makes a new
 * read function and restarts the effect.
 */
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useAppStateAwarePolling } from '@/queries/polling';
import { toChargingPileStatusSnapshot, type ChargingPileStatusSnapshot } from '@/models/charger/status';
import { requireSuccess } from '@/services/answers';
import { getChargingStatus } from '@/services/api/charging';

const POLL_MS = 5000;

type Options = {
  homeId: string;
  deviceId: string;
  pollingEnabled: boolean;
  refreshToken: number;
  /** The charger went from one state to another while the user looked on. */
  onStatusChange?: () => void;
};

/** The live state of one charger. A failed read keeps its last one. */
export function useChargerStatus({ homeId, deviceId, pollingEnabled, refreshToken, onStatusChange }: Options) {
  const charger = homeId && deviceId ? `${homeId}:${deviceId}` : '';
  // The snapshot is stored with its charger, so one charger's state is never returned for another.
  const [shown, setShown] = useState<{ charger: string; snapshot?: ChargingPileStatusSnapshot }>({ charger: '' });
  const last = useRef(shown);
  const reads = useRef(0);
  const notify = useRef(onStatusChange);
  useLayoutEffect(() => {
    notify.current = onStatusChange;
  });

  const read = useCallback(async () => {
    if (!charger) return;
    const own = ++reads.current;
    // Undefined for a charger not yet read, so its first snapshot reports no change.
    const previous = last.current.charger === charger ? last.current.snapshot : undefined;
    const show = (snapshot: ChargingPileStatusSnapshot | undefined) => {
      last.current = { charger, snapshot };
      setShown(last.current);
    };
    try {
      const answer = await getChargingStatus({ deviceId, containerId: homeId });
      const snapshot = toChargingPileStatusSnapshot(requireSuccess(answer) ?? {});
      // A slower, older answer must not overwrite a newer one.
      if (own !== reads.current) return;
      show(snapshot);
      if (previous && previous.mode !== snapshot.mode) notify.current?.();
    } catch (error) {
      if (own !== reads.current) return;
      console.warn('getEnergyOverviewChargingStatus error', error);
      // Also files the charger as read, so a failed first read ends the loading state.
      show(previous);
    }
  }, [charger, homeId, deviceId]);

  useEffect(() => {
    void read();
    // Makes an answer still under way at unmount or a change of charger count as outdated.
    return () => {
      reads.current += 1;
    };
  }, [read, refreshToken]);

  // The effect above already does the first read.
  useAppStateAwarePolling({ enabled: pollingEnabled && Boolean(charger), intervalMs: POLL_MS, refresh: read, resetKey: charger, runImmediately: false });

  const isRead = shown.charger === charger;
  return { snapshot: isRead ? shown.snapshot : undefined, isLoading: !isRead, read };
}
