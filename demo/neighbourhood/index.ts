import { Refusal, type Routes } from '../call';
import { createBridge } from './bridge';
import type { Behaviour, SimulatedDevice } from './device';
import { createRadio, type PhoneRadio } from './radio';

/** The devices that stand around, new and not yet set up. */
const createDevices = (): SimulatedDevice[] => [];

export function createNeighbourhood() {
  const devices = createDevices();
  const radio = createRadio(devices);

  /** Changes how a device behaves; what isn't named goes back to normal. */
  function behave(name: string, behaviour: Behaviour) {
    const device = devices.find((one) => one.name === name);
    if (!device) throw new Refusal('404', [`No device ${name} stands around here`, `附近没有设备${name}`]);
    device.behaviour = behaviour;
    if (behaviour.isOff) radio.switchOff(device);
  }

  const routes: Routes = {
    ...createBridge(radio.actions),
    'POST /neighbourhood/device': (call) => behave(call.text('name'), (call.fields.behaviour ?? {}) as Behaviour),
    'POST /neighbourhood/phone': (call) => radio.setPhone(call.fields as Partial<PhoneRadio>),
  };
  return { routes, devices, behave, setPhone: radio.setPhone };
}
