/*
 * Shows the running strategy with its description, and below it the grid's voltage and power. The
 * name and readings come from the indicators, while the description is looked up in the strategies
 * list. The two sources load separately, so the card must work with either one missing. Only the
 * indicators decide whether the card shows its content or its request state.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toText } from '@/lib/text';
import { getPanelStatus, isRunning, panelMetric, type PanelStrategy } from '@/models/panel/panel';
import { toPanelParams, type PanelId, type usePanelIndicators } from '@/queries/panel';

/**
 * Strategies may be undefined, because the list comes from a separate request that can arrive
 * later or not at all.
 */
type Props = { indicators: ReturnType<typeof usePanelIndicators>; strategies: PanelStrategy[] | undefined; panel: PanelId };

/** The running strategy and the grid's readings; leads to the other strategies. */
export function PanelOperatingCard({ indicators, strategies, panel }: Props) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { data } = indicators;
  // The status is used in two ways below. The strategy name and description need exactly 'online',
  // whereas the readings are blanked only for 'offline'. With any other status the readings still
  // show while the name gives the empty text.
  const status = getPanelStatus(data);
  const isOnline = status === 'online';
  // An empty string stands for no name, and the empty text replaces it where it is drawn.
  const name = isOnline ? toText(data?.currStrategyName) : '';
  // Takes the first strategy that counts as running. With no list, no running strategy or no
  // description this is an empty string, and the line is left out altogether rather than filled
  // with a placeholder.
  const description = isOnline ? toText(strategies?.find(isRunning)?.strategyDesc) : '';
  // Each label is both the React key and the last part of the translation key, so it must be
  // unique and exist in the translations. The const assertion keeps the labels as literal types
  // instead of plain strings.
  const readings = [
    { label: 'gridVoltage', value: data?.gridVoltage, unit: data?.gridVoltageUnit },
    { label: 'gridPower', value: data?.gridPower, unit: data?.gridPowerUnit },
  ] as const;
  // The touchable covers the strategy and the readings alike, so a press anywhere on the content
  // opens the strategy page for this panel. It sits inside the request state and belongs to the
  // loaded content.
  return (
    <PanelCard>
      <PanelRequestState query={indicators} minHeight={160}>
        <Touchable onPress={() => navigate({ pathname: '/page/devices-v2/devices/smartPanel/strategy', params: toPanelParams(panel) })}>
          <View style={{ minHeight: 80, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, backgroundColor: 'rgba(54,199,99,0.2)' }}>
            <View style={{ width: 44, height: 44, borderRadius: 22, borderWidth: 1, borderColor: '#36C763', alignItems: 'center', justifyContent: 'center' }}>
              <Icon name="transmission-tower" size={24} color="#36C763" />
            </View>
            <View style={{ flex: 1, gap: 2 }}>
              <Text strong fontSize={18} lineHeight={24}>
                {name || DEVICE_EMPTY_TEXT}
              </Text>
              {description ? (
                <Text kind="caption" tone="secondary">
                  {description}
                </Text>
              ) : null}
            </View>
            <Icon name="chevron-right" />
          </View>
          <View style={{ flexDirection: 'row', paddingVertical: 16 }}>
            {readings.map(({ label, value, unit }) => (
              <View key={label} style={{ flex: 1, alignItems: 'center', gap: 4 }}>
                <Text kind="caption" tone="secondary">
                  {t(`device-v2.smartPanel.current.${label}`)}
                </Text>
                <Text strong figures fontSize={22} lineHeight={28}>
                  {status === 'offline' ? DEVICE_EMPTY_TEXT : panelMetric(value)}
                  <Text kind="caption" tone="secondary">{` ${toText(unit)}`}</Text>
                </Text>
              </View>
            ))}
          </View>
        </Touchable>
      </PanelRequestState>
    </PanelCard>
  );
}
