import type { Ref } from 'react';
import { ChargingPileNetConfig } from '@/components/provisioning/ChargingPileNetConfig';
import { getSmartHomeModelNetConfigKind } from '@/models/smartHome/deviceModels';
import { BluetoothNetConfig } from './BluetoothNetConfig';
import { NetConfig } from './NetConfig';
import type { NetworkProps } from './networkProps';
import { ShellyNetConfig, type ShellyNetConfigHandle } from './ShellyNetConfig';

/** The way in which the chosen model comes into the network. */
export function NetConfigRouter({ ref, ...props }: NetworkProps<ShellyNetConfigHandle>) {
  const { model } = props.formModel;
  const kind = model ? getSmartHomeModelNetConfigKind(model) : 'none';
  if (kind === 'shellyBle') return <ShellyNetConfig ref={ref} {...props} />;
  const own = ref as Ref<{ configNet: () => Promise<unknown> }>;
  if (kind === 'chargingPileBle') return <ChargingPileNetConfig ref={own} {...props} />;
  if (kind === 'none') return <BluetoothNetConfig ref={own} {...props} />;
  return <NetConfig ref={own} {...props} kind={kind} />;
}
