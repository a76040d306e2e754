import { toText } from '@/lib/text';

export const getChargingPileAlertMessage = (alert: { message?: unknown } | null | undefined) => toText(alert?.message) || undefined;

const toastOnlyEvents = ['unplugged', 'online', 'charged'];

/** Events that pass with a toast and leave no alert. */
export const isToastOnlyChargingPileEvent = (event: string) => toastOnlyEvents.includes(event);
