import { useTranslation } from 'react-i18next';
import type { ChargerInfo } from '@/protocols/charger/connection';
import { Card } from '../ui/Card';
import { Text } from '../ui/Text';

/** What a charger says of itself. */
export function ChargerInfoCard({ info: { deviceId, protocol, version, features } }: { info: ChargerInfo }) {
  const { t } = useTranslation('smartHome');
  const lines = [
    [t('设备ID'), deviceId || '—'],
    [t('协议'), `${protocol || '—'} v${version || '—'}`],
    [t('能力'), features.join(', ') || '—'],
  ];
  return (
    <Card style={{ gap: 4 }}>
      <Text role="heading" aria-level={2} strong>
        {t('设备信息')}
      </Text>
      {lines.map(([name, value]) => (
        <Text key={name} kind="label" tone="secondary">
          {`${name}: ${value}`}
        </Text>
      ))}
    </Card>
  );
}
