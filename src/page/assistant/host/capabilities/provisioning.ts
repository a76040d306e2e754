import { CHARGER_PROVISIONING_CAPABILITY } from '@/services/assistant/chargerProvisioning';
import { buildCapabilityScript } from './request';

// The page's side checks a request by the rules of `parseChargerProvisioningRequest`; one table of cases tests both.
const script = buildCapabilityScript(
  '__ENERGY_AGENT_INTERACTIONS__',
  String.raw`
  const prefix = 'CHARGER_PROVISIONING_';
  const capabilityId = '${CHARGER_PROVISIONING_CAPABILITY}';
  const reasons = ['SERIAL_MISMATCH', 'HOST_FAILED', 'NETWORK_FAILED', 'RESULT_UNKNOWN'];
  const usedKeys = new Set();
  let isPending = false;

  const isMatch = (value, pattern) => typeof value === 'string' && pattern.test(value);
  const isId = (value) => isMatch(value, /^[\w-]{1,128}$/);
  const isReference = (value) => isMatch(value, /^[\w-]{43}$/);
  const isInstant = (value) => {
    if (!isMatch(value, /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{1,3})?Z$/)) return false;
    const time = Date.parse(value);
    return isFinite(time) && new Date(time).toISOString().slice(0, 19) === value.slice(0, 19);
  };
  const requestKeys = ['protocolVersion', 'sessionId', 'activityId', 'interactionId', 'revision', 'capabilityId', 'target', 'challenge', 'expiresAt'];
  const normalize = (request) => {
    if (!hasExactKeys(request, requestKeys) || !hasExactKeys(request.target, ['label', 'reference'])) return null;
    const { protocolVersion, sessionId, activityId, interactionId, revision, target, challenge, expiresAt } = request;
    const { label, reference } = target;
    const isValid =
      protocolVersion === 1 &&
      request.capabilityId === capabilityId &&
      [sessionId, activityId, interactionId, reference].every(isId) &&
      Number.isSafeInteger(revision) &&
      revision >= 1 &&
      typeof label === 'string' &&
      label !== '' &&
      Array.from(label).length <= 120 &&
      isReference(challenge) &&
      isInstant(expiresAt);
    return isValid
      ? { protocolVersion, sessionId, activityId, interactionId, revision, capabilityId, target: { label, reference }, challenge, expiresAt }
      : null;
  };

  const capability = {
    getCapabilities: () => [capabilityId],
    execute(given, signal) {
      const request = normalize(given);
      if (!request) return refuse(prefix + 'INVALID_REQUEST');
      if (signal && signal.aborted) return refuse(prefix + 'CANCELLED');
      const timeLeft = Date.parse(request.expiresAt) - Date.now();
      if (timeLeft <= 0) return refuse(prefix + 'EXPIRED');
      const key = request.sessionId + '/' + request.interactionId;
      if (usedKeys.has(key)) return refuse(prefix + 'DUPLICATE');
      if (isPending) return refuse(prefix + 'BUSY');
      if (usedKeys.size >= 64 || !hasChannel()) return refuse(prefix + 'UNAVAILABLE');
      usedKeys.add(key);
      isPending = true;
      return ask({
        type: 'energy-agent/provision-charger',
        resultType: 'energy-agent/provision-charger-result',
        cancelType: 'energy-agent/cancel-provision-charger',
        payload: request,
        limit: Math.min(timeLeft, 600000),
        signal,
        codes: { cancelled: prefix + 'CANCELLED', timeout: prefix + 'EXPIRED', failed: prefix + 'FAILED' },
        read({ outcome, receiptRef, code }) {
          if (outcome === 'cancelled') return prefix + 'CANCELLED';
          if (outcome === 'succeeded' && isReference(receiptRef)) return { receiptRef };
          return prefix + (outcome !== 'succeeded' && reasons.includes(code) ? code : 'FAILED');
        },
        onSettled: () => (isPending = false),
      });
    },
  };`,
);

/** Puts a charger on the Wi-Fi. */
export const buildChargerProvisioningBridgeScript = () => script;
