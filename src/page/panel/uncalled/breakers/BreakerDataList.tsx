/*
 * Lays out breakers and relays under two headings, each half with its own loading flag, so one can
 * show while the other still waits. The same flag passes null to the heading, which then leaves
 * out its count instead of counting a list that has not come. Breakers get a card each with their
 * metrics, formatted by the shared rules of the modules file, while relays share a single card as
 * rows. Titles and switch pills are the ones the drawn panel uses, so both views word a module
 * alike.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { formatMetricValue, type MetricKey, type ModuleState, type SmartPanelBreaker, type SmartPanelRelay } from '../modules';
import { ModulePill, ModuleTitle } from './ModuleParts';

/**
 * Typed over `MetricKey`, so a new metric does not compile until it has an icon and a colour here;
 * the list below looks them up without a check.
 */
const metricLooks: Record<MetricKey, { icon: IconName; color: string }> = {
  voltage: { icon: 'flash-outline', color: '#4DA3FF' },
  current: { icon: 'current-ac', color: '#34C7D9' },
  power: { icon: 'lightning-bolt-outline', color: '#FF9F0A' },
  frequency: { icon: 'sine-wave', color: '#B07CFF' },
  energy: { icon: 'counter', color: '#36C763' },
};

/**
 * The flags travel beside the lists because an empty list alone cannot tell "none" from "not here
 * yet".
 */
export type BreakerLists = { breakers: SmartPanelBreaker[]; relays: SmartPanelRelay[]; breakerLoading: boolean; relayLoading: boolean };

/** Every breaker with its readings, and every relay with what it is for. */
export function BreakerDataList({ breakers, relays, breakerLoading, relayLoading }: BreakerLists) {
  const { t, i18n } = useTranslation();
  // A relay's own description wins. Otherwise the key is built from its name: "KM 1" gives
  // `km1Description`. It is checked with `exists` first, since `t` by default hands back the key
  // itself when there is no translation, and the user would see it.
  const describe = ({ description, descriptionKey }: SmartPanelRelay) => {
    const key = `device-v2.smartPanel.relays.${descriptionKey}`;
    return description ?? (i18n.exists(key) ? t(key) : '');
  };
  // Modules without a name or id share the same placeholder id, so the list keys add the index to
  // stay unique. In the relay rows `index && 1` is 0 for the first and 1 for the rest, which draws
  // lines between rows but not above the first.
  return (
    <View style={{ gap: 12 }}>
      <Heading text={t('device-v2.smartPanel.breakers.title')} modules={breakerLoading ? null : breakers} />
      <PanelRequestState query={{ state: breakerLoading ? 'loading' : 'ready' }} minHeight={132}>
        {breakers.map((breaker, index) => (
          <PanelCard key={`${breaker.id} ${index}`}>
            <View style={{ gap: 12, padding: 16 }}>
              <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
                <ModuleTitle module={breaker} />
                <ModulePill module={breaker} />
              </View>
              <View style={{ flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 8 }}>
                {breaker.metrics.map((metric) => (
                  <View
                    key={metric.key}
                    accessible
                    aria-label={`${t(`device-v2.smartPanel.metrics.${metric.key}`)} ${formatMetricValue(metric)}`}
                    style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}
                  >
                    <Icon name={metricLooks[metric.key].icon} size={16} color={metricLooks[metric.key].color} />
                    <Text kind="label" figures>
                      {formatMetricValue(metric)}
                    </Text>
                  </View>
                ))}
              </View>
            </View>
          </PanelCard>
        ))}
      </PanelRequestState>
      <Heading text={t('device-v2.smartPanel.relays.title')} modules={relayLoading ? null : relays} />
      <PanelRequestState query={{ state: relayLoading ? 'loading' : 'ready' }} minHeight={112}>
        <PanelCard>
          {relays.map((relay, index) => (
            <View
              key={`${relay.id} ${index}`}
              style={{ flexDirection: 'row', alignItems: 'center', gap: 8, padding: 16, borderTopWidth: index && 1, borderColor: colors.line }}
            >
              <View style={{ flex: 1, gap: 4 }}>
                <ModuleTitle module={relay} fontSize={14} />
                <Text kind="caption" tone="secondary">
                  {describe(relay)}
                </Text>
              </View>
              <ModulePill module={relay} />
            </View>
          ))}
        </PanelCard>
      </PanelRequestState>
    </View>
  );
}

/** Counts the closed ones once the state of all is known. */
function Heading({ text, modules }: { text: string; modules: readonly ModuleState[] | null }) {
  const { t } = useTranslation();
  // `every` is true for an empty list, so the length is checked too, or the heading would count 0
  // of 0. One module of unknown state is enough to hold the count back: its `closed` is false
  // merely for want of a status, and it would pass for an open one.
  const isKnown = modules && modules.length > 0 && modules.every(({ statusAvailable }) => statusAvailable);
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
      <Text role="heading" aria-level={2} strong flex={1}>
        {text}
      </Text>
      {modules && (
        <Text kind="label" figures tone="secondary">
          {isKnown
            ? t('device-v2.smartPanel.closedSummary', { closed: modules.filter(({ closed }) => closed).length, total: modules.length })
            : DEVICE_EMPTY_TEXT}
        </Text>
      )}
    </View>
  );
}
