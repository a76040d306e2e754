/*
 * Renders cards to static markup and checks which texts they show and in which order. `read` boils
 * the markup down to one string with bars between the texts, and a table of cases pairs each card
 * with the parts to be found in it. No browser is needed: dialogs are replaced by their children,
 * and the theme and user contexts are supplied around each card.
 */
import { TamaguiProvider } from '@tamagui/core';
import type { ReactElement } from 'react';
// @ts-expect-error -- the package brings no types
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, it, vi } from 'vitest';
import '@/i18n';
import { PanelStatisticsCard } from '@/components/panel/PanelStatisticsCard';
import { config } from '@/components/theme';
import { transformBreaker, transformRelay } from './uncalled/modules';
import { composeSmartPanelOverview } from './uncalled/panelRecords';
import { UserContext, type UserContextValue } from '@/stores/useUser';
import { BreakerDataList } from './uncalled/breakers/BreakerDataList';
import { BreakerPanelSection } from './uncalled/breakers/BreakerPanelSection';
import { ContactIndicator } from './controller/ContactIndicator';
import { LoadControlCard } from './uncalled/LoadControlCard';
import { LoadDataSection } from './uncalled/LoadDataSection';
import { PanelEnergyFlowCard } from './uncalled/PanelEnergyFlowCard';
import { PanelIndicatorsCard } from './uncalled/PanelIndicatorsCard';
import { RunModeSelectModal, StrategySelectModal } from './uncalled/PanelSelectModals';

// A dialog's window needs a browser; what stands in it doesn't.
vi.mock('@/components/ui/AppModal', () => ({ AppModal: ({ children }: { children: ReactElement }) => children }));

/** The texts of a card from top to bottom; what is said only to screen readers stands in brackets. */
function read(card: ReactElement): string {
  const page: string = renderToStaticMarkup(
    <TamaguiProvider config={config} defaultTheme="dark">
      <UserContext value={{ user: {} } as UserContextValue}>{card}</UserContext>
    </TamaguiProvider>,
  );
  // The order of the steps matters. Styles go first, since their content would otherwise read as
  // text; then labelled tags turn into brackets before all other tags are dropped. Neighbouring
  // tags and bars melt into one bar, so `<p>Grid</p><p>--</p>` becomes `|Grid|--|`.
  return page
    .replace(/<style.*?<\/style>/gs, '')
    .replace(/<[^>]*aria-label="([^"]*)"[^>]*>/g, '[$1]|')
    .replace(/(<[^>]*>)+/g, '|')
    .replace(/\|+/g, '|');
}

const nothing = () => {};
/**
 * One breaker with a voltage and one with nothing but its status. The cases expect 229.6 to be
 * shown as 230 V and a count of 1/2 closed.
 */
const breakers = [
  { breakerName: 'QF2', status: 1, voltage: 229.6, voltageUnit: 'V' },
  { breakerName: 'QF5', status: 0 },
].map(transformBreaker);
/**
 * KM2 has no status on purpose of the count: with one state unknown, the relays are expected to
 * show `--` instead of a number.
 */
const relays = [{ deviceName: 'KM1', status: 1 }, { deviceName: 'KM2' }].map(transformRelay);
/**
 * The loaded state that several cases share. One case overrides `relayLoading` and expects the
 * loading label although the relays are there.
 */
const known = { breakers, relays, breakerLoading: false, relayLoading: false };
/**
 * Only the solar power is given, so the other nodes are expected to show `--`.
 */
const overview = composeSmartPanelOverview({ request: {}, power: { pvPower: 5, pvEnable: true } });
/**
 * The entry named Roof stands third here, yet its name is expected first on the card. The negative
 * power is expected without its sign, as 3.00 kW.
 */
const indicatorList = [{ type: 0, power: -3, cost: 2, costUnit: '€' }, { type: 8 }, { type: 5, typeName: 'Roof' }, { type: 77, power: 1 }];

// Each row holds the name of the case, the card, and the parts that must follow one another in its
// text. Some rows settle which input wins: empty data beats `loading`, and an offline status
// blanks figures that are there. In the loads case, `di2` comes before `DI5` and is written in
// capitals, while `KM1` isn't counted, hence `--/2`.
it.each<[string, ReactElement, string[]]>([
  [
    'the solar panels come first',
    <PanelIndicatorsCard data={{ communicationStatus: 1, indicatorList }} />,
    ['Roof|', 'Grid|', '€ |2.00', '3.00 kW', 'VTX|', '--|', '1.00 kW'],
  ],
  ['an offline panel has no figures', <PanelIndicatorsCard data={{ communicationStatus: 0, indicatorList }} />, ['Grid|', '€ |--', '-- kW']],
  ['indicators load', <PanelIndicatorsCard loading />, ['[Loading']],
  ['there are no indicators', <PanelIndicatorsCard data={{}} loading />, ['No Data Available']],
  ['the first known module is chosen', <BreakerPanelSection {...known} />, ['[QF1]', '[KM1]', 'QF2|Closed|', '230 V', 'Frequency|--']],
  [
    'modules are counted once all are known',
    <BreakerDataList {...known} />,
    ['Breakers|1/2 closed', 'Contactors / Relays|--|KM1|Grid / off-grid interlock|Closed'],
  ],
  ['nothing is counted before it is there', <BreakerDataList {...known} relayLoading />, ['QF5', 'Contactors / Relays|[Loading']],
  ['nodes show what they know', <PanelEnergyFlowCard {...overview} nodes={overview.energyNodes} />, ['PV|5.0 kW', 'Grid|--', 'Backup Load|--']],
  [
    'loads without a reading keep their place',
    <LoadDataSection
      loads={[{ loadType: 2, voltage: '229.5' }]}
      di={[{ diCode: 'DI5', status: 1 }, { diCode: 'di2', status: 3 }, { diCode: 'KM1' }]}
      loadLoading={false}
      diLoading={false}
    />,
    ['Important Load|Voltage|--', 'Non-important Load|Voltage|229.50 V', '--/2|DI2|--|--|DI5|--|Closed'],
  ],
  [
    'a bill tells what was paid and what it would have been',
    <PanelStatisticsCard kind="bill" data={{ actualPayment: 20, noSysPayment: 50, totalSaving: 30 }} />,
    ['Actual Payment|20.00', 'Estimate Payment|50.00', '30.00'],
  ],
  ['loads say how they are kept on', <LoadControlCard />, ['Critical Load|Always On', '[Lighting]', 'Non-critical Load|Smart Control']],
  [
    'a mode is chosen by its name',
    <RunModeSelectModal visible value="manual" options={[{ code: 1, mode: 'manual' }]} onClose={nothing} onSelect={nothing} />,
    ['Switch Operating Mode', 'Manual', 'Cancel'],
  ],
  [
    'the service’s own name of a strategy counts',
    <StrategySelectModal
      visible
      options={[
        { code: 1, strategy: 'offGrid', label: 'Island' },
        { code: 2, strategy: 'economy' },
      ]}
      onClose={nothing}
      onSelect={nothing}
    />,
    ['Switch Operating Status', 'Island', 'Economic Mode', 'Cancel'],
  ],
  ['strategies load', <StrategySelectModal visible loading options={[]} onClose={nothing} onSelect={nothing} />, ['[Loading', 'Cancel']],
  ['an input that nobody knows has no lamp', <ContactIndicator active available={false} />, ['--']],
])('%s', (_what, card, texts) => {
  const text = read(card);
  // Each search begins where the last match began, which enforces the order but lets neighbouring
  // parts overlap. A part that isn't found gives -1 and fails at once, with the whole text in the
  // message.
  let from = 0;
  for (const part of texts) {
    from = text.indexOf(part, from);
    expect(from, `"${part}" in ${text}`).toBeGreaterThanOrEqual(0);
  }
});
