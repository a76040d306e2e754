/*
 * Shows the name of the strategy that a panel is running and opens the strategy page when pressed.
 * The card can be pressed only once the indicators are ready; until then the same header stands
 * above the request's state. The status pill in the header reads the same data as the name, so the
 * two agree.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toText } from '@/lib/text';
import { getPanelStatus } from '@/models/panel/panel';
import { toPanelParams, type PanelId, type usePanelIndicators } from '@/queries/panel';
import { PanelStatusPill } from './PanelStatusPill';
import { StrategyIcon } from './StrategyIcon';

/** The strategy that the panel follows, and the way to another one. */
export function PanelStrategyCard({ indicators, request }: { indicators: ReturnType<typeof usePanelIndicators>; request: PanelId }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { data } = indicators;
  // The name is used only while the panel is online. In any other state it stays empty and the
  // placeholder is shown, even if the data still holds a strategy name.
  const name = getPanelStatus(data) === 'online' ? toText(data?.currStrategyName) : '';
  // Both branches below use this header. In the ready state it sits inside the touchable, so a
  // press on it navigates as well.
  const header = (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 8,
        paddingHorizontal: 16,
        paddingVertical: 12,
        borderBottomWidth: 1,
        borderColor: 'rgba(255,255,255,0.08)',
        backgroundColor: colors.card,
      }}
    >
      <StrategyIcon />
      <Text strong flex={1}>
        {t('device-v2.smartPanel.current.runningStrategy')}
      </Text>
      <PanelStatusPill indicators={data} />
    </View>
  );
  // The body is at least 64 high in either branch, which limits the jump when the data arrives.
  return (
    <PanelCard>
      {indicators.state === 'ready' ? (
        <Touchable onPress={() => navigate({ pathname: '/page/devices-v2/devices/smartPanel/strategy', params: toPanelParams(request) })}>
          {header}
          <View style={{ minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 }}>
            <Text fontSize={18} lineHeight={24} flex={1}>
              {name || DEVICE_EMPTY_TEXT}
            </Text>
            <Icon name="chevron-right" size={24} color={colors.accent} />
          </View>
        </Touchable>
      ) : (
        <>
          {header}
          <PanelRequestState query={indicators} minHeight={64} />
        </>
      )}
    </PanelCard>
  );
}
