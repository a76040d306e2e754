/*
 * Draws the fixed rows of the layout table and fills them with what is known of each breaker and
 * relay. Table and data meet in a map: a slot's `data` key finds its entry, and a slot without an
 * entry is still drawn, but with no dot or handle. The selection is kept here as such a key,
 * passed down to the rows to mark the module and looked up again for the card below them. Pressing
 * a module replaces the key, and until the user does, the first known module is chosen once
 * loading is over.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { PanelCard } from '@/components/panel/PanelCard';
import { GradientFill } from '@/components/ui/GradientFill';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { formatMetricValue, getModuleState, type MetricKey, type SmartPanelBreaker, type SmartPanelRelay } from '../modules';
import { findFirstModule, getModuleEntries, moduleRows, type ModuleEntry, type PanelModule } from './moduleLayout';
import { IndicatorDot, ModulePill, ModuleTitle } from './ModuleParts';

/**
 * Widths follow from this height by the aspect of each slot: a narrow module is at most 122 ×
 * 10/37, about 33 wide, and a wide one 122 × 46/111, about 51.
 */
const MODULE_HEIGHT = 122;

type Props = {
  breakers: SmartPanelBreaker[];
  relays: SmartPanelRelay[];
  /** Everything is there: a module can be chosen for the user. */
  selectionReady: boolean;
};

/** The panel's rows of modules as they look; the chosen one tells its readings. */
export function SmartPanelModel({ breakers, relays, selectionReady }: Props) {
  const entries = useMemo(() => getModuleEntries(breakers, relays), [breakers, relays]);
  // A key and not the entry itself, so the card shows fresh readings when the lists are replaced.
  // Undefined means that nothing has been chosen yet.
  const [selected, setSelected] = useState<string>();
  // State is set during the render, which React allows only under a condition that ends: once
  // `selected` is set, `first` is undefined and the next pass sets nothing. Waiting for both lists
  // matters because the choice is kept. If the relays came first, KM1 would be chosen and would
  // stay so, though QF1 stands before it.
  const first = selectionReady && selected === undefined ? findFirstModule(entries) : undefined;
  // The first choice stays, also when others come before it later.
  if (first !== undefined) setSelected(first);
  return (
    <View style={{ gap: 12 }}>
      {moduleRows.map((modules, row) => (
        <ModelRow key={row} modules={modules} entries={entries} selected={selected} onSelect={setSelected} />
      ))}
      {selected !== undefined && <SelectedModuleCard entry={entries.get(selected)} />}
    </View>
  );
}

type RowProps = { modules: PanelModule[]; entries: ReadonlyMap<string, ModuleEntry>; selected?: string; onSelect: (data: string) => void };

/**
 * Slots share the row's width by weight. Those with a data key can be pressed even when nothing is
 * known of them, and the card then says that there is no data; the others are drawn without a
 * touch area.
 */
const ModelRow = ({ modules, entries, selected, onSelect }: RowProps) => (
  <PanelCard style={{ backgroundColor: DEVICE_V2_INNER_SURFACE_BG }}>
    <View style={{ position: 'absolute', top: 9, left: 0, right: 0, height: 14, borderRadius: 7, overflow: 'hidden' }}>
      <GradientFill from="#111415" to="#555B5D" />
    </View>
    <View style={{ flexDirection: 'row', gap: 1, paddingTop: 9, paddingBottom: 9 }}>
      {modules.map((module) => {
        // Taken out as a constant so that the check on `data` still holds inside the `onPress`
        // callback; TypeScript forgets such a check on `module.data` there.
        const { id, data, weight } = module;
        return (
          <View key={id} style={{ flex: weight, alignItems: 'center' }}>
            {data ? (
              <Touchable
                label={module.label}
                aria-pressed={data === selected}
                size={{ width: 44, height: MODULE_HEIGHT }}
                onPress={() => onSelect(data)}
                style={{ width: '100%', alignItems: 'center' }}
              >
                <ModelModule module={module} entry={entries.get(data)} isSelected={data === selected} />
              </Touchable>
            ) : (
              <ModelModule module={module} />
            )}
          </View>
        );
      })}
    </View>
  </PanelCard>
);

/** One module; its handle is up while it is closed, and missing while nobody knows. */
function ModelModule({ module: { label, aspect, handle }, entry, isSelected = false }: { module: PanelModule; entry?: ModuleEntry; isSelected?: boolean }) {
  // A slot without an aspect, such as `qf8-empty`, draws nothing, but its wrapper keeps its share
  // of the width and so holds the neighbours in place.
  if (!aspect) return null;
  // No entry counts as unknown, which also leaves out the handle below; drawing it either way
  // would claim a position nobody has reported.
  const state = entry ? getModuleState(entry.item) : 'unknown';
  return (
    <View style={{ width: '100%', maxWidth: MODULE_HEIGHT * aspect, height: MODULE_HEIGHT, borderRadius: 3, backgroundColor: '#E3E8EE', alignItems: 'center' }}>
      <View style={{ position: 'absolute', top: '16%', bottom: '16%', left: 0, right: 0, backgroundColor: '#3A4350' }} />
      <View style={{ position: 'absolute', top: '23%', right: '8%' }}>
        <IndicatorDot status={entry?.item.indicatorStatus} />
      </View>
      <Text
        strong
        fontSize={11}
        lineHeight={14}
        numberOfLines={1}
        color={label?.startsWith('QF') ? '#9DB7D8' : colors.text}
        style={{ position: 'absolute', top: '34%' }}
      >
        {label}
      </Text>
      {handle && state !== 'unknown' && (
        <View
          style={{
            position: 'absolute',
            top: state === 'closed' ? '53%' : '66%',
            width: handle === 'wide' ? '72%' : '64%',
            height: 14,
            borderRadius: 2,
            backgroundColor: state === 'closed' ? '#2D6FC2' : '#8B95A1',
          }}
        />
      )}
      {isSelected && (
        <View style={[StyleSheet.absoluteFill, { borderWidth: 1, borderColor: 'rgba(77,163,255,0.9)', backgroundColor: 'rgba(77,163,255,0.1)' }]} />
      )}
    </View>
  );
}

/**
 * Sets the order of the cells and keeps all five in place, whatever metrics the chosen module has.
 */
const metricKeys: MetricKey[] = ['voltage', 'current', 'power', 'frequency', 'energy'];

function SelectedModuleCard({ entry }: { entry?: ModuleEntry }) {
  const { t } = useTranslation();
  // Relays carry no metrics, so each of their cells falls back to the placeholder.
  const metrics = entry?.kind === 'breaker' ? entry.item.metrics : [];
  return (
    <PanelCard>
      <View style={{ minHeight: 155, justifyContent: 'center', gap: 12, padding: 16 }}>
        {entry ? (
          <>
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
              <ModuleTitle module={entry.item} />
              <ModulePill module={entry.item} />
            </View>
            <View style={{ height: 1, backgroundColor: colors.line }} />
            <View style={{ flexDirection: 'row', flexWrap: 'wrap', rowGap: 8 }}>
              {metricKeys.map((key) => {
                // Undefined for a relay. A breaker's metric is found even without a reading, and
                // `formatMetricValue` then gives the placeholder.
                const metric = metrics.find((one) => one.key === key);
                return (
                  <View key={key} style={{ width: '50%' }}>
                    <Text kind="caption" tone="secondary">
                      {t(`device-v2.smartPanel.metrics.${key}`)}
                    </Text>
                    <Text strong figures>
                      {metric ? formatMetricValue(metric) : DEVICE_EMPTY_TEXT}
                    </Text>
                  </View>
                );
              })}
            </View>
          </>
        ) : (
          <Text tone="secondary" textAlign="center">
            {t('device-v2.data.noData')}
          </Text>
        )}
      </View>
    </PanelCard>
  );
}
