import i18n from '@/i18n';
import { isRecord, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';

type PlayerMessageType = 'firstFrame' | 'start' | 'stop' | 'ended' | 'error' | 'other';

export type FormattedPlayerError = { code: string; message: string; description: string };

/** The maker's codes that mean an offline camera. Others read "offline" too, but name other things. */
const offlineCodes = ['102003', '120007', '120023', '120024', '120029', '380121', '380123', '380209', '380342', '380343'];

const namedTypes = new Map<unknown, PlayerMessageType>([
  ['firstFrame', 'firstFrame'],
  ['start', 'start'],
  ['startPlayback', 'start'],
  ['stop', 'stop'],
  ['stopPlayback', 'stop'],
]);

const numberedTypes: Record<'android' | 'ios', Record<number, PlayerMessageType>> = {
  android: { 103: 'error', 133: 'stop', 201: 'ended', 206: 'error' },
  ios: { 12: 'ended', 13: 'ended' },
};

/** The first code field that is there at all; an empty one counts. */
const getCode = ({ code, errorCode, errCode, what }: Loose): unknown => [code, errorCode, errCode, what].find((value) => !isMissing(value));

const readText = (value: unknown) => (typeof value === 'string' ? value.trim() : '');

export function getPlayerMessageType(payload: Loose, platform: 'android' | 'ios'): PlayerMessageType {
  return namedTypes.get(payload.message) ?? numberedTypes[platform][Number(payload.code || 0)] ?? 'other';
}

/** On Android an error message carries the failure's own code in `arg1`. */
export function getPlayerFailure(payload: Loose): Loose {
  const code = Number(payload.arg1 || 0);
  return code ? { ...payload, code } : payload;
}

export const isCameraOfflineStatus = (status: unknown) => status === 0 || status === '0';

export function isCameraOfflinePlayerError(payload: Loose | null | undefined): boolean {
  if (!payload) return false;
  if (offlineCodes.includes(toText(getCode(payload)))) return true;
  const words = [payload.message, payload.error, payload.description].map(readText).join(' ').toLowerCase();
  return words.includes('offline') || words.includes('离线');
}

/** A failure in words for the user, in the present language. The texts must have been loaded: `loadCameraErrorTexts`. */
export function formatPlayerError(payload: Loose | null | undefined): FormattedPlayerError {
  const record = payload ?? {};
  const code = toText(getCode(record)) || 'Unknown';
  const describe = (key: string) => {
    const text = i18n.t(key, { ns: 'ys7ErrorCodes' }).trim();
    return text === key ? '' : text;
  };
  return { code, message: readText(record.message) || readText(record.error), description: describe(code) || describe('unknownDescription') };
}

/** Code and words of an error or message, as the tests below read them. */
function readFailure(value: unknown): { code: number; text: string } {
  const record = isRecord(value) ? value : {};
  return { code: Number(getCode(record) || 0), text: toText(record.message || record.error).toLowerCase() };
}

export function isWrongVerifyError(value: unknown): boolean {
  const { code, text } = readFailure(value);
  const isNamed = ['验证码', 'verifycode', 'verify code'].some((word) => text.includes(word));
  return (isRecord(value) && value.verifyCodeError === true) || code === 400036 || isNamed || ['verify', 'code', 'error'].every((word) => text.includes(word));
}

export function isAccessTokenInvalidError(value: unknown): boolean {
  const { code, text } = readFailure(value);
  return code === 110002 || (text.includes('accesstoken') && ['异常', '过期', 'expired', 'invalid'].some((word) => text.includes(word)));
}
