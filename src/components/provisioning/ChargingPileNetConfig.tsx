import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';
import { BluetoothWifiStep } from './BluetoothWifiStep';
import { ChargerDiscovery, type ChargerDiscoveryProps } from './ChargerDiscovery';
import { ChargerInfoCard } from './ChargerInfoCard';
import { chargerProtocol } from './chargerProtocol';
import { ChargerTargetSetup, type ChargerTargetSetupProps } from './ChargerTargetSetup';
import type { NetConfigHandle } from './WifiConfig';

type WizardProps = { ref?: Ref<NetConfigHandle>; formModel: FormModel; setFormModel: SetFormModel; onDeviceAlreadyNetworked?: () => void };

type Props =
  | ({ discoveryOnly: true; provisioningTarget?: undefined } & ChargerDiscoveryProps)
  | ({ discoveryOnly?: false } & ChargerTargetSetupProps)
  | ({ discoveryOnly?: false; provisioningTarget?: undefined } & WizardProps);

/** EV chargers over Bluetooth: in the add-device wizard, to pick one for a web page, and to set up the one that a page has confirmed. */
export function ChargingPileNetConfig(props: Props) {
  if (props.discoveryOnly) return <ChargerDiscovery {...props} />;
  if (props.provisioningTarget) return <ChargerTargetSetup {...props} />;
  return <ChargerWizardStep {...props} />;
}

function ChargerWizardStep(props: WizardProps) {
  const { t } = useTranslation('smartHome');
  return (
    <BluetoothWifiStep
      {...props}
      protocol={chargerProtocol}
      advice={t('请确认充电桩已进入配网模式')}
      renderInfo={({ info }) => <ChargerInfoCard info={info} />}
    />
  );
}
