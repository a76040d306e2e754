/*
 * Builds the Shelly part of the request that creates a device, from what the earlier steps left in
 * the form. One function gathers the records, and another wraps them in the fields that the
 * request needs. The wizard spreads these fields over the common ones, so a field of the same name
 * is replaced by the one from here.
 */
import { firstText, type Loose } from '@/lib/read';
import { withoutSecrets } from '@/lib/secrets';
import { toText } from '@/lib/text';
import type { FormModel } from '@/models/addDevice/formModel';
import { getShellyComponentKeys } from '@/protocols/shelly/capability';
import { getShellySerial } from '@/protocols/shelly/setup';

/** The serial number under which the service knows the device. */
export const getShellyDeviceSn = ({ snCode, shellyDeviceInfo, shellyProbe }: FormModel): string =>
  toText(snCode) || getShellySerial(shellyDeviceInfo ?? shellyProbe?.deviceInfo);

/** Everything that is known of a Shelly, for the service's records. Passwords and keys never leave with it. */
function buildShellyAddDeviceExtraInfo(form: FormModel) {
  const { shellyProbe, shellyCapability, shellyMqttWriteResult } = form;
  // Without a probe the defaults apply: an empty transport, and null for the other two.
  const { transport = '', channel = null, mosRpc = null } = shellyProbe ?? {};
  const components = form.shellyComponents ?? [];
  const { certificates, deviceConfig, restartRequired, rebootRequested, rebootResult } = shellyMqttWriteResult ?? {};
  // Gaps become null, an empty text or false, so nearly every key is present whatever the form
  // holds. The reboot status has three values: empty before a write result exists, then "sent" or
  // "none" depending on whether a reboot was requested.
  return {
    protocol: 'shelly',
    deviceSn: getShellyDeviceSn(form),
    deviceInfo: form.shellyDeviceInfo ?? shellyProbe?.deviceInfo ?? null,
    components,
    capability: shellyCapability ?? null,
    wifiStatus: form.shellyWifiStatus ?? null,
    mqttConfig: withoutSecrets(form.shellyMqttConfig ?? null),
    mqttRawConfig: withoutSecrets(form.shellyMqttRawConfig ?? null),
    mqttWriteStatus: form.shellyMqttWriteStatus ?? null,
    mqttWriteResult: withoutSecrets(shellyMqttWriteResult ?? null),
    mqttWriteError: form.shellyMqttWriteError ?? '',
    mqttCertificateSummary: certificates ?? null,
    mqttDeviceConfig: withoutSecrets(deviceConfig ?? null),
    mqttRestartRequired: restartRequired === true,
    mqttRebootStatus: shellyMqttWriteResult ? (rebootRequested ? 'sent' : 'none') : '',
    mqttRebootResult: rebootResult ?? null,
    transport,
    rpcChannel: channel,
    mosRpc,
    rpc: { transport, channel, mosRpc },
    componentKeys: shellyCapability?.componentKeys ?? getShellyComponentKeys(components),
  };
}

/** What the service is told of a new Shelly beside the fields of every device. */
export function buildShellyFields(form: FormModel): Loose {
  const extraInfo = buildShellyAddDeviceExtraInfo(form);
  const { deviceSn, deviceInfo, componentKeys } = extraInfo;
  // The records go out twice, as an object and as JSON text under deviceInfo. The local deviceInfo
  // is something else: the device's own description, whose id and mac stand in when there is no
  // serial number.
  return {
    protocol: 'shelly',
    extraInfo,
    deviceInfo: JSON.stringify(extraInfo),
    thirdDeviceId: firstText(deviceSn, deviceInfo?.id, deviceInfo?.mac),
    mac: deviceInfo?.mac,
    componentKeys,
    capabilityKind: form.shellyCapability?.kind,
    deviceSN: deviceSn,
  };
}
