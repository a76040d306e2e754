import { getErrorText } from '@/lib/text';

/** Lines for developers. They carry methods, ids and lengths, never what a request or an answer holds. */
export const log = (step: string, details?: unknown) => console.log(`[Shelly BLE] ${step}`, details ?? '');

export const warn = (step: string, error: unknown, details?: object) => console.warn(`[Shelly BLE] ${step}`, { ...details, message: getErrorText(error) });
