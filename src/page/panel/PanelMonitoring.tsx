/*
 * Lists the panel's ports as tiles, two to a row, in a fixed order by type. Each tile turns a
 * signed power into an amount without sign plus, where the type allows it, a coloured word for the
 * direction. Offline, the tiles stay but lose their power and direction.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelPortPicture } from '@/components/panel/PanelPortPicture';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { toText } from '@/lib/text';
import { getPanelType, panelMetric, panelNumber, panelPorts, type PanelTypeKey, type ValidPort } from '@/models/panel/panel';
import type { PanelLive } from './PanelCircuit';

/**
 * The position in this list is the sort key, so moving an entry moves its tiles. It admits
 * undefined so that indexOf accepts a port whose type is not recognised.
 */
const order: (PanelTypeKey | undefined)[] = ['grid', 'controlledLoad', 'backupLoad', 'nonBackupLoad', 'storage', 'pv', 'diesel', 'chargingPile'];

/**
 * A type missing from the list gives -1, which would sort first; it is turned into 8, the list's
 * length, and goes last. A pv port gets 5. Ports of equal place keep their given order.
 */
const getPlace = ({ portDeviceType }: ValidPort) => {
  const place = order.indexOf(getPanelType(portDeviceType));
  return place < 0 ? order.length : place;
};

const GIVES = '#36C763';
const TAKES = '#F5A84B';
type Direction = { text: string; color: string; arrow?: IconName };

/** Bought or sold, charged or discharged; everything else has one direction only. */
function getDirection(type: PanelTypeKey | undefined, power: number | null): Direction | null {
  // Null and 0 both end here, so an idle port shows no direction.
  if (!power) return null;
  const isGiving = power > 0;
  const color = isGiving ? GIVES : TAKES;
  // The grid gets a word but no arrow: 3 reads as importing, -3 as exporting. Only storage and
  // charging piles reach the arrows below.
  if (type === 'grid') return { color, text: isGiving ? 'device-v2.energyOverview.importing' : 'device-v2.energyOverview.exporting' };
  if (type !== 'storage' && type !== 'chargingPile') return null;
  return { color, text: isGiving ? 'device-v2.discharging' : 'device-v2.charging', arrow: isGiving ? 'arrow-up' : 'arrow-down' };
}

/** The power at each port right now. */
export function PanelMonitoring({ ports: query, canDisplayData }: PanelLive) {
  const { t } = useTranslation();
  const ports = panelPorts(query.data).sort((a, b) => getPlace(a) - getPlace(b));
  return (
    <View style={{ gap: 12 }}>
      <Text role="heading" aria-level={2} strong>
        {t('device-v2.smartPanel.current.monitoring')}
      </Text>
      <PanelRequestState query={query} empty={ports.length === 0}>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
          {ports.map((port) => (
            <Tile key={port.portId} port={port} canDisplayData={canDisplayData} />
          ))}
        </View>
      </PanelRequestState>
    </View>
  );
}

function Tile({ port, canDisplayData }: { port: ValidPort; canDisplayData: boolean }) {
  const { t } = useTranslation();
  const type = getPanelType(port.portDeviceType);
  // Null offline, which clears the number and, through getDirection, the pill and arrow as well.
  const power = canDisplayData ? panelNumber(port.power) : null;
  // Must take the signed power, since the tile prints only the absolute value. Storage at -2.5
  // shows 2.5 with a down arrow and the charging text.
  const direction = getDirection(type, power);
  // The name sent with the port wins, then the translated type name, and the port id if the type
  // is unknown too, so a tile can still be told apart.
  const name = toText(port.portDeviceTypeName) || (type ? t(`device-v2.smartPanel.current.nodes.${type}`) : port.portId);
  // Two tiles take 96.6% of the row, and space-between turns the remaining 3.4% into the gap. Much
  // wider tiles would wrap into a single column.
  return (
    <PanelCard style={{ width: '48.3%' }}>
      <View style={{ minHeight: 96, justifyContent: 'space-between', gap: 8, padding: 12 }}>
        <View style={{ flexDirection: 'row', alignItems: 'flex-start', gap: 6 }}>
          <View style={{ opacity: canDisplayData ? 1 : 0.5 }}>
            <PanelPortPicture type={type} size={22} />
          </View>
          <Text kind="caption" lineHeight={18} flex={1}>
            {name}
          </Text>
        </View>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 4 }}>
          <View style={{ flexDirection: 'row', alignItems: 'center' }}>
            <Text strong figures fontSize={20} lineHeight={26}>
              {panelMetric(power === null ? null : Math.abs(power))}
              <Text kind="caption" tone="secondary">{` ${toText(port.powerUnit) || 'kW'}`}</Text>
            </Text>
            {direction?.arrow && <Icon name={direction.arrow} size={18} color={direction.color} />}
          </View>
          {direction && <StatusPill compact text={t(direction.text)} color={direction.color} />}
        </View>
      </View>
    </PanelCard>
  );
}
