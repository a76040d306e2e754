/*
 * Builds two scripts from one template, for QR codes and for Bluetooth devices. Each lets one scan
 * run at a time through `ask` and passes on what its own reader accepts; all else becomes an error
 * code.
 */
import { buildCapabilityScript } from './request';

/** `read` gives what the page gets for an answer that found something, or null. */
const buildScanScript = (name: string, kind: 'qr' | 'bluetooth', found: string, read: string) => {
  // For `qr` this gives `QR_SCAN_`, so a second scan during the first is refused with
  // `QR_SCAN_BUSY`.
  const prefix = `${kind.toUpperCase()}_SCAN_`;
  // `ask` rejects when `read` returns a string and resolves otherwise, so a reader's null has to
  // turn into `codes.failed` here.
  return buildCapabilityScript(
    name,
    String.raw`
  let isPending = false;
  const codes = { cancelled: '${prefix}CANCELLED', timeout: '${prefix}TIMEOUT', failed: '${prefix}FAILED' };
  const readFound = ${read};
  const capability = {
    scan(options) {
      const signal = options && options.signal;
      if (isPending) return refuse('${prefix}BUSY');
      if (signal && signal.aborted) return refuse(codes.cancelled);
      if (!hasChannel()) return refuse('unavailable');
      isPending = true;
      return ask({
        type: 'energy-agent/scan-${kind}',
        resultType: 'energy-agent/${kind}-result',
        cancelType: 'energy-agent/cancel-${kind}',
        limit: 120000,
        signal,
        codes,
        read(answer) {
          if (answer.outcome === 'denied') return '${prefix}DENIED';
          if (answer.outcome === 'cancelled') return codes.cancelled;
          return (answer.outcome === '${found}' && readFound(answer)) || codes.failed;
        },
        onSettled: () => (isPending = false),
      });
    },
  };`,
  );
};

/**
 * `String.raw` keeps the backslashes for the page's own regular expression. The text is passed on
 * untrimmed.
 */
const qrScript = buildScanScript(
  '__ENERGY_AGENT_QR__',
  'qr',
  'scanned',
  String.raw`({ text }) =>
    typeof text === 'string' && text.trim() !== '' && text.length <= 2048 && !/[\u0000-\u001f\u007f]/.test(text) ? { text } : null`,
);

/**
 * `isRecord` comes from the routines that precede every capability's body. A device may have an
 * empty name but not an empty id, and its other fields are left out.
 */
const bluetoothScript = buildScanScript(
  '__ENERGY_AGENT_BLUETOOTH__',
  'bluetooth',
  'selected',
  String.raw`({ device }) => {
    const controls = /[\u0000-\u001f\u007f-\u009f]/;
    if (!isRecord(device)) return null;
    const { id, name } = device;
    const isId = typeof id === 'string' && id !== '' && id.length <= 128 && !/\s/.test(id) && !controls.test(id);
    const isName = typeof name === 'string' && name.length <= 120 && !controls.test(name);
    return isId && isName ? { id, name } : null;
  }`,
);

/** Reads a code with the phone's camera. */
export const buildQrBridgeScript = () => qrScript;

/** Lets the user choose a charger nearby. */
export const buildBluetoothBridgeScript = () => bluetoothScript;
