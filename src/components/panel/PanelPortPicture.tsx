/*
 * Picks the picture for a port's type: backup loads get the house, listed types a supply picture,
 * and the rest a dimmed device picture without a name.
 */
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { HousePicture, SupplyPicture, type SupplyPictureName } from '@/components/devicePictures/SupplyPicture';
import type { PanelTypeKey } from '@/models/panel/panel';

const pictures: Partial<Record<PanelTypeKey, SupplyPictureName>> = {
  load: 'home',
  controlledLoad: 'home',
  nonBackupLoad: 'home',
  grid: 'grid',
  storage: 'battery',
  pv: 'pv',
  diesel: 'generator',
  chargingPile: 'charger',
};

/** What hangs on a port. */
export function PanelPortPicture({ type, size }: { type: PanelTypeKey | undefined; size: number }) {
  if (type === 'backupLoad') return <HousePicture size={size} />;
  // An undefined type and one missing from the table both end in the dimmed picture.
  const name = type && pictures[type];
  return name ? <SupplyPicture id={name} size={size} /> : <DevicePicture name="" size={size} dimmed />;
}
