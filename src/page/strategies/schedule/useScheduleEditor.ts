import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLeaveGuard } from '@/hooks/useLeaveGuard';
import { toText } from '@/lib/text';
import { getStoredId, isStored, readSlots, toScheduleParams, type ModeOption, type ScheduleSlotDraft } from '@/models/strategies/slots';
import type { Vendor } from '@/models/strategies/vendors';
import { isScheduleOn, readIsScheduleOn, readSchedule, removeSlot, saveStrategy, useCurrentStrategy, useSchedule } from '@/queries/strategies';
import { useReadHere } from '@/queries/useReadHere';
import { showAlert } from '@/stores/events';
import { useStrategyAction } from '../useStrategyAction';

type Options = {
  siteId: string;
  vendor: Vendor;
  /** The schedule strategy whose slots are edited. */
  strategyMode: string;
  strategyName?: string;
  modes: ModeOption[];
};

/**
 * The time slots of one site's schedule: what is stored, under what the user has changed since.
 * Nothing is saved before the stored slots were read, or a save would delete them.
 */
export function useScheduleEditor({ siteId, vendor, strategyMode, strategyName, modes }: Options) {
  const { t } = useTranslation();
  const schedule = useReadHere(useSchedule(siteId, strategyMode));
  const current = useReadHere(useCurrentStrategy(siteId));
  const isOn = current.data && isScheduleOn(current.data);

  const stored = useMemo(() => schedule.data && readSlots(schedule.data, vendor, modes), [schedule.data, vendor, modes]);
  const [edits, setEdits] = useState<{ of: string; slots: ScheduleSlotDraft[] } | null>(null);
  const of = `${siteId}:${strategyMode}`;
  const edited = edits?.of === of ? edits.slots : null;
  const slots = edited ?? stored ?? [];
  const change = (next: ScheduleSlotDraft[]) => setEdits({ of, slots: next });
  /** Takes a slot out of the page; the next save takes it out of the schedule. */
  const drop = (slot: ScheduleSlotDraft) => change(slots.filter(({ id }) => id !== slot.id));
  const isChanged = edited !== null && JSON.stringify(toScheduleParams(edited, vendor)) !== JSON.stringify(toScheduleParams(stored ?? [], vendor));
  useLeaveGuard(isChanged);

  const save = useStrategyAction(
    siteId,
    async (sent: ScheduleSlotDraft[]) => {
      // What was never read must not be switched on by a save.
      const isEnabled = isOn ?? (await readIsScheduleOn(siteId));
      await saveStrategy(siteId, {
        strategyName: toText(strategyName) || t('vendors.strategyTemplate'),
        strategyMode,
        type: 2,
        scheduleEnabled: isEnabled ? 1 : 0,
        ...(vendor === 'FOX' && { paramList: [] }),
        scheduleParams: toScheduleParams(sent, vendor),
      });
    },
    {
      success: 'common.saveSuccess',
      refusal: 'vendors.saveFailed',
      failureTitle: 'common.tips',
      onDone: (_done, sent) => {
        // What was changed meanwhile stays, though the service has numbered the saved slots anew.
        const renumber = (slot: ScheduleSlotDraft) => (sent.some(({ id }) => id === slot.id) ? { ...slot, id: `saved-${slot.id}` } : slot);
        setEdits((held) => (held && held.slots !== sent ? { ...held, slots: held.slots.map(renumber) } : null));
      },
    },
  );

  /** Saved slots get their numbers from the service, which may not have told them yet. */
  async function findStoredId(slot: ScheduleSlotDraft): Promise<number | null> {
    const known = getStoredId(slot);
    if (known !== null) return known;
    const listed = readSlots(await readSchedule(siteId, strategyMode), vendor, modes);
    const same = listed.find(({ modeCode, start, end }) => modeCode === slot.modeCode && start === slot.start && end === slot.end);
    return same ? getStoredId(same) : null;
  }

  const [removingId, setRemovingId] = useState<string | null>(null);
  const removal = useStrategyAction(
    siteId,
    async (slot: ScheduleSlotDraft) => {
      setRemovingId(slot.id);
      try {
        const id = await findStoredId(slot);
        if (id === null) return false;
        await removeSlot(siteId, strategyMode, id);
        return true;
      } finally {
        setRemovingId(null);
      }
    },
    {
      refusal: 'vendors.deleteFailed',
      failureTitle: 'common.tips',
      onDone: (isDeleted, slot) => {
        // What the service can't name leaves the schedule with the next save.
        if (!isDeleted) return drop(slot);
        if (edited) drop(slot);
        showAlert(t('common.tips'), t('common.deleteSuccess'));
      },
    },
  );

  return {
    schedule,
    /** All that was read of what is stored. */
    answers: [schedule, current],
    slots,
    /** Whether the schedule runs; undefined while that is unknown. */
    isOn,
    isReady: schedule.state === 'ready',
    hasStored: Boolean(stored?.length),
    add: (slot: ScheduleSlotDraft) => change([...slots, slot]),
    edit: (slot: ScheduleSlotDraft) => change(slots.map((one) => (one.id === slot.id ? slot : one))),
    drop,
    /** Deletes a stored slot on the service at once. */
    remove: (slot: ScheduleSlotDraft) => (isStored(slot) ? void removal.run(slot) : drop(slot)),
    removingId,
    save: () => void save.run(slots),
    isSaving: save.isBusy,
  };
}

export type ScheduleEditor = ReturnType<typeof useScheduleEditor>;
