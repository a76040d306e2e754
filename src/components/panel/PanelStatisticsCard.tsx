/*
 * Draws one statistics card in two variants, bill and backup, chosen by kind. Both share a frame:
 * two head figures, a coloured band with the total, and a grid of savings by source. The request
 * state wraps all of it, so waiting, failure and missing data are handled in one place. Money puts
 * its unit before the figure, while measured values go through Measure, which puts a smaller unit
 * behind it.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { getBillCurrency, getSavings, panelMetric, type PanelBackup, type PanelBill, type PanelSaving } from '@/models/panel/panel';
import type { PanelHistoryKind } from '@/queries/panel';
import { useUser } from '@/stores/useUser';
import { OverviewCard } from '../energyCard/OverviewCard';
import { FittingText } from '../ui/FittingText';
import { GradientFill } from '../ui/GradientFill';
import { Icon } from '../ui/Icon';
import { IconButton } from '../ui/IconButton';
import { Text } from '../ui/Text';
import { PanelPortPicture } from './PanelPortPicture';
import { PanelRequestState } from './PanelRequestState';

const OWN = 'device-v2.smartPanel.current';
/**
 * Translation keys for each kind. The entry savings names a group of keys, in which the type of
 * each saving picks the label.
 */
const texts = {
  bill: { title: 'currentBill', description: 'billDescription', history: 'billHistory', month: 'monthSaving', year: 'yearSaving', savings: 'saving' },
  backup: { title: 'currentBackup', description: 'backupDescription', history: 'backupHistory', month: 'monthBackup', year: 'yearBackup', savings: 'backup' },
} as const;
/**
 * Cells in a row of the savings grid; the row count and the index of each cell both follow from
 * it.
 */
const IN_ROW = 3;

type Props = {
  kind: PanelHistoryKind;
  /**
   * Null and undefined both count as empty once the query is ready.
   */
  data: (PanelBill & PanelBackup) | null | undefined;
  /** What the data comes from; left out where it is already there. */
  query?: Parameters<typeof PanelRequestState>[0]['query'];
  title?: string;
  subtitle?: string;
  /** The record covers a year, not a month. */
  annual?: boolean;
  onHistory?: () => void;
};

/** What a month or year has cost and saved, or how well the home was kept supplied. */
export function PanelStatisticsCard({ kind, data, query = { state: 'ready' }, title, subtitle, annual = false, onHistory }: Props) {
  // The children of PanelRequestState are built even while it shows something else in their place,
  // so everything here has to cope with missing data.
  const { t } = useTranslation();
  const currency = useUser().user.currency ?? '';
  const text = texts[kind];
  const savings = getSavings(data?.savingList);
  // An empty currency from the savings also falls back to the account's, which is why this is ||
  // and not ??.
  const money = getBillCurrency(data?.savingList) || currency;
  // The default unit applies only when none is passed; an empty one leaves the figure bare,
  // without a leading space.
  const amount = (value: unknown, unit = money) => (
    <>
      {unit ? `${unit} ` : ''}
      {panelMetric(value)}
    </>
  );

  // Savings fill the grid row by row. With 7 of them there are ceil(7 / 3) = 3 rows, and the last
  // one reads indexes 6, 7 and 8; the two undefined entries still become cells, so the columns
  // keep their widths. Without savings the grid is left out altogether.
  return (
    <OverviewCard
      gap={12}
      title={title ?? t(`${OWN}.${text.title}`)}
      subtitle={subtitle ?? t(`${OWN}.${text.description}`)}
      headerRight={onHistory && <IconButton icon="chevron-right" size={24} label={t(`${OWN}.${text.history}`)} onPress={onHistory} />}
    >
      <PanelRequestState query={query} empty={!data} minHeight={200}>
        <View style={{ flexDirection: 'row', gap: 12 }}>
          {kind === 'bill' ? (
            <>
              <Head label={t(`${OWN}.actualPayment`)}>{amount(data?.actualPayment)}</Head>
              <Head label={t(`${OWN}.noSysPayment`)}>{amount(data?.noSysPayment)}</Head>
            </>
          ) : (
            <>
              <Head label={t(`${OWN}.reliability`)} color="#2CE091">
                <Measure value={data?.reliability} unit="%" />
              </Head>
              <Head label={t(`${OWN}.backupPercent`)} color={colors.highlight}>
                <Measure value={data?.backupPercent} unit="%" />
              </Head>
            </>
          )}
        </View>
        <Total caption={t(`${OWN}.${annual ? text.year : text.month}`)}>
          {kind === 'bill'
            ? [amount(data?.totalSaving)]
            : [<Measure key="h" value={data?.backupHour} unit="h" />, <Measure key="e" value={data?.backupELe} unit="kWh" />]}
        </Total>
        {savings.length > 0 && (
          <View style={{ gap: 16, paddingTop: 4 }}>
            {Array.from({ length: Math.ceil(savings.length / IN_ROW) }, (_, row) => (
              <View key={row} style={{ flexDirection: 'row' }}>
                {Array.from({ length: IN_ROW }, (_cell, column) => savings[row * IN_ROW + column]).map((saving, column) => (
                  <Cell key={saving?.id ?? column} saving={saving} isFirst={column === 0} label={saving ? t(`${OWN}.${text.savings}.${saving.type}`) : ''}>
                    {saving && (kind === 'bill' ? amount(saving.saving, saving.unit || money) : <Measure value={saving.saving} unit="kWh" />)}
                  </Cell>
                ))}
              </View>
            ))}
          </View>
        )}
      </PanelRequestState>
    </OverviewCard>
  );
}

/**
 * Returns a fragment with bare text, so it has to sit inside a text component, as it does in Head,
 * Total and Cell.
 */
const Measure = ({ value, unit }: { value: unknown; unit: string }) => (
  <>
    {panelMetric(value)}
    <Text kind="caption" tone="secondary">{` ${unit}`}</Text>
  </>
);

/**
 * Takes an equal share of its row, so two of them split the width in half; the figure may shrink
 * from 18 to 12 to fit.
 */
const Head = ({ label, color = colors.text, children }: { label: string; color?: string; children: ReactNode }) => (
  <View style={{ flex: 1, gap: 6, padding: 12, borderRadius: 12, borderWidth: 1, borderColor: colors.line, backgroundColor: colors.card }}>
    <Text kind="caption" tone="secondary">
      {label}
    </Text>
    <FittingText strong figures fontSize={18} minimumFontSize={12} lineHeight={24} color={color}>
      {children}
    </FittingText>
  </View>
);

/** One or two figures on the card's blue band. */
function Total({ caption, children }: { caption: string; children: ReactNode[] }) {
  // Maps over its children, so even a single figure has to come as an array, as the bill's does.
  // The figures are indented by 28, the icon's 20 plus the gap of 8, which lines them up with the
  // caption. The hidden overflow clips the gradient to the round corners.
  return (
    <View style={{ gap: 8, padding: 14, borderRadius: 12, overflow: 'hidden' }}>
      <GradientFill from="#0070D8" to="#0184BC" direction="right" />
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <View style={{ width: 20, height: 20, borderRadius: 10, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(255,255,255,0.22)' }}>
          <Icon name="check" size={14} />
        </View>
        <Text kind="label" flex={1}>
          {caption}
        </Text>
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, paddingLeft: 28 }}>
        {children.map((figure, index) => (
          <Text key={index} strong figures fontSize={21} lineHeight={27}>
            {figure}
          </Text>
        ))}
      </View>
    </View>
  );
}

/**
 * The border on the left separates neighbours, so the first column goes without one.
 */
function Cell({ saving, isFirst, label, children }: { saving?: PanelSaving; isFirst: boolean; label: string; children: ReactNode }) {
  // An empty box with the same flex holds the place, or a lone saving in the last row would
  // stretch over the full width.
  if (!saving) return <View style={{ flex: 1 }} />;
  return (
    <View style={{ flex: 1, gap: 4, paddingHorizontal: 8, borderLeftWidth: isFirst ? 0 : 1, borderColor: colors.line }}>
      <PanelPortPicture type={saving.type} size={24} />
      <Text fontSize={11} lineHeight={15} tone="secondary">
        {label}
      </Text>
      <FittingText strong figures fontSize={15} minimumFontSize={10} lineHeight={20}>
        {children}
      </FittingText>
    </View>
  );
}
