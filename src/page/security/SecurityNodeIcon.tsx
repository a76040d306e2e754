import type { SecuritySystemKey } from '@/models/security/states';
import { Icon, type IconName } from '@/components/ui/Icon';

const icons: Record<SecuritySystemKey, IconName> = { video: 'cctv', entrance: 'door', fire: 'fire', electrical: 'lightning-bolt' };

type Props = { type: SecuritySystemKey; color: string; width: number; height: number };

/** The pictogram of one of the four protection systems. */
export function SecurityNodeIcon({ type, color, width, height }: Props) {
  return <Icon name={icons[type]} color={color} size={Math.min(width, height)} />;
}
