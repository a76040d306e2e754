/*
 * Turns a picture name into an energy device's drawing on the shared canvas, faded to 0.45 when
 * dimmed. A name without an entry gets the general device picture.
 */
import { memo } from 'react';
import type { DevicePictureName } from '@/models/energyDevices/deviceOverview';
import { DeviceSvg, type Drawing } from './DeviceSvg';
import {
  anyDevice,
  charger,
  communicationRod,
  inverter,
  meter,
  pluggedCharger,
  pluggedRoundCharger,
  roundCharger,
  smartPanel,
  solar,
  storage,
} from './energyDrawings';

/**
 * The satisfies check demands a drawing for each DevicePictureName, while the Map accepts any
 * string and finds no inherited object members.
 */
const drawings = new Map<string, Drawing>(
  Object.entries({
    inverter,
    storage,
    communicationRod,
    meter,
    solar,
    smartPanel,
    device_factory_0012: charger,
    device_factory_0013: roundCharger,
    'device_factory_0012-charging': pluggedCharger,
    'device_factory_0013-charging': pluggedRoundCharger,
  } satisfies Record<DevicePictureName, Drawing>),
);

type Props = { name: string; size: number; dimmed?: boolean };

export const DevicePicture = memo(function DevicePicture({ name, size, dimmed = false }: Props) {
  return (
    <DeviceSvg size={size} opacity={dimmed ? 0.45 : 1}>
      {drawings.get(name) ?? anyDevice}
    </DeviceSvg>
  );
});
