/*
 * Turns the Base64 value read from a device into networks, or into a reason why there are none.
 * The text is decoded, stripped and parsed; valid JSON is matched against the known shapes, and
 * anything else is searched for the complete objects of a cut array. Networks from either way pass
 * through the same clean-up of names, and bad Base64 or JSON ends as a reason, not as an
 * exception.
 */
import { decodeText, fromBase64 } from '@/lib/bytes';
import { isRecord, parseJson, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { withoutWifiList, type BleWifiResult, type DeviceWifiNetwork } from '../wifiNetworks';

/**
 * Comes with `ok: true`: the networks are usable, but some may be missing.
 */
const PARTIAL = 'wifi_list_truncated_partial';

const toWords = (value: unknown) => (isMissing(value) ? '' : String(value));

/** The networks of a list, each name once: the first entry of a name wins. */
function normalizeSsids(list: unknown): DeviceWifiNetwork[] {
  // Keyed by the name in lower case, so "Home" and a later "HOME" are one network, kept in the
  // first spelling and place.
  const networks = new Map<string, DeviceWifiNetwork>();
  for (const entry of Array.isArray(list) ? list : []) {
    const { ssid: name, signal, security } = (entry ?? {}) as Loose;
    const ssid = toText(name);
    if (ssid && !networks.has(ssid.toLowerCase())) networks.set(ssid.toLowerCase(), { ssid, signal: toWords(signal), security: toWords(security) });
  }
  return [...networks.values()];
}

/** The JSON object that starts here, up to its closing brace; null when the text ends before. */
function sliceBalancedJsonObject(text: string, start: number): string | null {
  let depth = 0;
  let isInString = false;
  for (let position = start; position < text.length; position++) {
    const letter = text[position];
    if (isInString) {
      // Jumps over the escaped letter, so the quote in `a\"{` doesn't end the string and the brace
      // behind it isn't counted.
      if (letter === '\\') position += 1;
      else if (letter === '"') isInString = false;
    } else if (letter === '"') isInString = true;
    else if (letter === '{') depth += 1;
    else if (letter === '}' && --depth === 0) return text.slice(start, position + 1);
  }
  return null;
}

/** The complete objects of the first array in a text that the link cut short. */
function salvageWifiArrayFromTruncatedJson(text: string): Loose[] {
  const found: Loose[] = [];
  // Without a bracket `indexOf` gives -1, so the position is 0 and the loop doesn't start.
  let position = text.indexOf('[') + 1;
  while (position > 0) {
    while (/[\s,]/.test(text[position] ?? '')) position += 1;
    // Anything but an object ends the search, as does an object that the text breaks off.
    const part = text[position] === '{' ? sliceBalancedJsonObject(text, position) : null;
    if (part === null) break;
    try {
      found.push(JSON.parse(part));
    } catch {
      break;
    }
    position += part.length;
  }
  return found;
}

function readList(list: unknown[]): BleWifiResult | null {
  // Must come first: `every` is true for an empty list, which would then pass as a list of names.
  if (list.length === 0) return null;
  if (list.every((entry) => typeof entry === 'string')) return { ok: true, ssids: normalizeSsids(list.map((ssid) => ({ ssid }))) };
  return list.every((entry) => typeof entry === 'object' && entry !== null) ? { ok: true, ssids: normalizeSsids(list) } : null;
}

function readParsed(parsed: unknown): BleWifiResult | null {
  if (Array.isArray(parsed)) return readList(parsed);
  if (!isRecord(parsed)) return null;
  const { cmd, result, ssids, reason } = parsed;
  if (cmd === 'getWifiRespond') {
    // A refusal drops any networks sent with it. The reason is the device's own, else its result,
    // such as "denied", else 'fail'.
    if (result !== 'ok') return withoutWifiList(toWords(reason) || toWords(result) || 'fail');
    return { ok: true, ssids: normalizeSsids(ssids), ...(!isMissing(reason) && { reason: String(reason) }) };
  }
  return Array.isArray(ssids) ? { ok: true, ssids: normalizeSsids(ssids) } : null;
}

const base64DecodeToUtf8 = (value: string): string => decodeText(fromBase64(value));

/** Reads what a device keeps as its Wi-Fi list, in any of the shapes that devices use. */
export function parseWifiPayloadFromBase64(value: string | null | undefined): BleWifiResult {
  if (!value) return withoutWifiList('read_empty');
  let text: string;
  try {
    // Blanks and NULs may alternate in front, so both are stripped together. NULs at the end stay
    // and send the text to salvaging.
    text = base64DecodeToUtf8(value)
      .trimStart()
      .replace(/^[\0\s]+/, '')
      .trim();
  } catch {
    return withoutWifiList('read_parse_failed');
  }
  if (!text) return withoutWifiList('read_empty');
  const parsed = parseJson(text);
  // Undefined means invalid JSON. A valid `null` goes on to `readParsed`, which turns it down.
  if (parsed === undefined) {
    const salvaged = salvageWifiArrayFromTruncatedJson(text);
    if (salvaged.length === 0) return withoutWifiList('read_parse_failed');
    console.warn(`[BleWifi] the list was cut off; ${salvaged.length} networks are whole`);
    return { ok: true, ssids: normalizeSsids(salvaged), reason: PARTIAL };
  }
  return readParsed(parsed) ?? withoutWifiList('read_parse_failed');
}
