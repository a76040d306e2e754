import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView } from 'react-native';
import { getPageTexts } from '@/i18n/pageTexts';
import { isChargerAdvertisement } from '@/protocols/charger/advertisement';
import { parseBluetoothDeviceSelection, type BluetoothDeviceSelection } from '@/services/assistant/chargerProvisioning';
import { Text } from '../ui/Text';
import { DeviceRow } from './DeviceRow';
import type { FoundDevice } from './deviceSearch';
import { SearchCard } from './SearchCard';
import { tellSearchProblem } from './toasts';
import { useNearbyDevices } from './useNearbyDevices';

/** After this time a single charger needs no choice. */
const CHOICE_MS = 5000;

export type ChargerDiscoveryProps = {
  discoveryEnglish?: boolean;
  onDeviceSelected?: (device: BluetoothDeviceSelection) => void;
  onDiscoveryError?: (outcome: 'denied' | 'failed') => void;
};

const toSelection = ({ id, name }: Pick<FoundDevice, 'id' | 'name'>) => parseBluetoothDeviceSelection({ id, name });

/** Only finds chargers: reports the one that is chosen, or why there is none, once. */
export function ChargerDiscovery({ discoveryEnglish = false, onDeviceSelected, onDiscoveryError }: ChargerDiscoveryProps) {
  const { t } = useTranslation('smartHome');
  const isOver = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const { view, search } = useNearbyDevices<never>({
    accepts: (found) => isChargerAdvertisement(found) && toSelection({ id: found.id, name: found.localName || found.name || '' }) !== null,
    connectTimeoutMs: 0,
    open: async () => null,
    onProblem: (problem) => {
      if (isOver.current) return;
      isOver.current = true;
      tellSearchProblem(problem, t);
      const isDenied =
        problem.kind === 'refused' || (problem.kind === 'off' && problem.state === 'unauthorized') || (problem.kind === 'failed' && problem.isDenied);
      onDiscoveryError?.(isDenied ? 'denied' : 'failed');
    },
    onStarted: () => {
      clearTimeout(timer.current);
      timer.current = setTimeout(() => {
        const [only, ...others] = search.getDevices();
        if (only && others.length === 0) select(only);
        else search.stop();
      }, CHOICE_MS);
    },
  });
  useEffect(() => {
    void search.start();
    return () => clearTimeout(timer.current);
  }, [search]);

  function select(device: FoundDevice) {
    const selection = toSelection(device);
    if (isOver.current || !selection) return;
    isOver.current = true;
    search.stop();
    onDeviceSelected?.(selection);
  }

  const tPage = getPageTexts(discoveryEnglish);
  return (
    <ScrollView contentContainerStyle={{ flexGrow: 1, gap: 12, padding: 16 }}>
      <Text role="status" kind="label" tone="secondary">
        {tPage(view.isScanning || view.isRadarShown ? 'hostDialogs.discovery.scanning' : 'hostDialogs.discovery.choose')}
      </Text>
      <SearchCard
        view={view}
        advice={t('请确认充电桩已进入配网模式')}
        onRescan={() => void search.start()}
        renderDevice={(device) => <DeviceRow key={device.id} device={device} label={tPage('hostDialogs.discovery.select')} onPress={() => select(device)} />}
      />
    </ScrollView>
  );
}
