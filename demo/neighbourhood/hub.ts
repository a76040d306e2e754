import type { Fields } from '../call';
import type { GattService, Link, SimulatedDevice } from './device';
import { joinWifi, networks } from './wifi';

const SERVICE = '12345678-1234-5678-1234-56789abcdef0';
const SETTINGS = '12345678-1234-5678-1234-56789abcdef1';
const NETWORKS = '12345678-1234-5678-1234-56789abcdef2';
const JOIN_MS = 1500;
const LATE_MS = 8000;

type Profile = {
  id: string;
  name: string;
  rssi: number;
  /** More networks than one value holds, as in a block of flats. */
  hasManyNeighbours?: boolean;
};

/** A hub for small sensors. It learns the home's Wi-Fi as one JSON text, and tells with one byte whether it could join. */
export function createHub({ id, name, rssi, hasManyNeighbours }: Profile): SimulatedDevice {
  const listNetworks = () => {
    const neighbours = Array.from({ length: hasManyNeighbours ? 12 : 0 }, (_, flat) => ({
      ssid: `Flat ${flat + 1}`,
      signal: String(-60 - flat),
      security: 'WPA2',
    }));
    const list = [...networks.map(({ name: ssid, level, security }) => ({ ssid, signal: String(level), security })), ...neighbours];
    return Buffer.from(JSON.stringify(list));
  };

  async function join({ interface: port, ssid, password }: Fields, link: Link) {
    const { answers, dropsAt } = device.behaviour;
    await new Promise((resolve) => setTimeout(resolve, answers === 'late' ? LATE_MS : JOIN_MS));
    if (dropsAt) {
      link.drop();
      return;
    }
    const hasJoined = port === 'wan' && joinWifi(String(ssid), String(password)) === 'joined';
    if (answers === 'never') return;
    // A byte that means nothing comes before the one that does.
    if (answers === 'wrongly') link.tell(SETTINGS, Buffer.of(2));
    link.tell(SETTINGS, Buffer.of(hasJoined ? 1 : 0));
    if (answers === 'twice') link.tell(SETTINGS, Buffer.of(hasJoined ? 1 : 0));
  }

  const accept = (link: Link): GattService[] => [
    {
      uuid: SERVICE,
      characteristics: [
        { uuid: SETTINGS, can: ['write', 'writeWithoutResponse', 'notify'], write: (value) => void join(JSON.parse(value.toString()) as Fields, link) },
        { uuid: NETWORKS, can: ['read'], read: listNetworks },
      ],
    },
  ];
  const device: SimulatedDevice = { name, behaviour: {}, bluetooth: { id, name, serviceUuids: [SERVICE], rssi, maxMtu: 517, accept } };
  return device;
}
