import { toText } from './text';

/** Shown in place of a value that is not known. */
export const DEVICE_EMPTY_TEXT = '--';

const emptyTexts = ['', '-', '--', '—'];

export const isDeviceEmptyText = (value: unknown) => emptyTexts.includes(toText(value));

export const toDeviceDisplayText = (value: unknown) => (isDeviceEmptyText(value) ? DEVICE_EMPTY_TEXT : toText(value));
