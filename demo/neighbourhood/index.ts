/*
 * Puts the simulated devices together with the phone's radio and Wi-Fi, and offers them as routes
 * of the demo server. The app's calls go through the bridge to the actions of the radio and the
 * Wi-Fi, while the `/neighbourhood/` routes change how a device or the phone behaves.
 */
import { Refusal, type Routes } from '../call';
import type { Gateways } from '../gateways';
import { createAccessPoints } from './accessPoints';
import { createBridge, type Actions } from './bridge';
import { createCharger } from './charger';
import type { Behaviour, SimulatedDevice } from './device';
import { createHub } from './hub';
import { createPhoneWifi, type PhoneWifi } from './phoneWifi';
import { createRadio, type PhoneRadio } from './radio';
import { createShellies } from './shelly';

/** The devices that stand around, new and not yet set up. */
const createDevices = (gateways: Gateways): SimulatedDevice[] => [
  createCharger({
    id: 'C4:7F:51:0A:00:42',
    name: 'ZOZ1.1-0042',
    serial: 'ZDEV07K2604120000042',
    rssi: -52,
    report: gateways.introduce('ZDEV07K2604120000042'),
  }),
  // The neighbour's, with older software that sees no networks.
  createCharger({
    id: 'C4:7F:51:0A:00:57',
    name: 'ZOZ1.1-0057',
    serial: 'ZDEV07K2511030000057',
    rssi: -84,
    version: '1.0.3',
    features: ['wifiSetConfig'],
    report: gateways.introduce('ZDEV07K2511030000057'),
  }),
  createHub({ id: 'D8:3A:DD:3F:07:A2', name: 'Hub 3F07', rssi: -61 }),
  ...createShellies(gateways),
  ...createAccessPoints(gateways),
];

/** `others`: what else the browser build reaches over the same line. */
export function createNeighbourhood(gateways: Gateways, others: Actions = {}) {
  // The radio, the Wi-Fi and `behave` share this one array, so a device pushed onto it later can
  // be found too.
  const devices = createDevices(gateways);
  const radio = createRadio(devices);
  const wifi = createPhoneWifi(devices);

  /** Changes how a device behaves; what isn't named goes back to normal. */
  function behave(name: string, behaviour: Behaviour) {
    const device = devices.find((one) => one.name === name);
    if (!device) throw new Refusal('404', [`No device ${name} stands around here`, `附近没有设备${name}`]);
    // Replaced, not merged: `{}` clears every fault, `isOff` included.
    device.behaviour = behaviour;
    if (behaviour.isOff) radio.switchOff(device);
  }

  // `others` is spread last, so an action there takes the place of one with the same name.
  const routes: Routes = {
    ...createBridge({ ...radio.actions, ...wifi.actions, ...others }),
    'POST /neighbourhood/device': (call) => behave(call.text('name'), (call.fields.behaviour ?? {}) as Behaviour),
    'POST /neighbourhood/phone': (call) => radio.setPhone(call.fields as Partial<PhoneRadio>),
    'POST /neighbourhood/phoneWifi': (call) => wifi.setPhone(call.fields as Partial<PhoneWifi>),
  };
  // This `setPhone` is the radio's; the phone's Wi-Fi is changed through its route.
  return { routes, devices, behave, setPhone: radio.setPhone };
}
