/*
 * Lays out one kind of energy as a large tile with its total beside three smaller rows for day,
 * month and year. All four figures come from one loose record of site totals, whose field names
 * are put together from a period and the configured field. The same accent colours the icon, the
 * figures and, thinned out, the backgrounds. When the record is null, the layout stays and each
 * figure shows the placeholder text without a unit.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { CARD_RADIUS, CardSvg } from '@/components/ui/CardSvg';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { Figure } from '../data/HeadlineCard';

/**
 * What sets one kind of energy apart from another: its look, and the name parts from which field
 * names and text keys are built.
 */
export type GroupConfig = {
  /**
   * Tells the groups apart for whoever lists them; MetricGroup does not read it.
   */
  key: string;
  /**
   * Has to be a hex colour of six digits, as two alpha digits are put after it: 26 gives about 15
   * percent (38 of 255), 33 gives 20 percent.
   */
  accent: string;
  icon: IconName;
  /** The energy's name in the site's totals. */
  field: string;
  /** Ends the text keys of its figures. */
  text: string;
};

/**
 * The order of the small rows, and at the same time the first part of their field names.
 */
const periods = ['day', 'month', 'year'] as const;

/** One kind of energy: in total, and of today, this month and this year. Without totals nothing is known. */
export function MetricGroup({ cfg: { accent, icon, field, text }, data }: { cfg: GroupConfig; data: Loose | null }) {
  const { t } = useTranslation();
  const read = (period: string) => {
    // With the field 'Load' and the period 'day' this reads dayLoadEle, and its unit from
    // dayLoadEleUnit. The spelling must match the record exactly.
    const name = `${period}${field}Ele`;
    return data ? { value: toText(data[name]), unit: toText(data[`${name}Unit`]) } : { value: DEVICE_EMPTY_TEXT, unit: '' };
  };
  const total = read('total');
  return (
    <View style={{ flexDirection: 'row', gap: 12 }}>
      <View style={{ flex: 1, gap: 10, padding: 14, borderRadius: CARD_RADIUS, overflow: 'hidden', backgroundColor: `${accent}26` }}>
        <CardSvg fillOpacity={0} />
        <View style={{ width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center', backgroundColor: `${accent}33` }}>
          <Icon name={icon} size={20} color={accent} />
        </View>
        <Text kind="label" color="#e5e7eb">
          {t(`stats.total${text}`)}
        </Text>
        <Figure value={total.value} unit={total.unit} color={accent} unitColor="#9ca3af" size={22} />
      </View>
      <View style={{ flex: 1.15, gap: 6 }}>
        {periods.map((period) => {
          // The row of the day reads fields that begin with 'day', but its text key begins with
          // 'today'.
          const { value, unit } = read(period);
          return (
            <View
              key={period}
              style={{
                flexGrow: 1,
                minHeight: 40,
                flexDirection: 'row',
                flexWrap: 'wrap',
                alignItems: 'center',
                alignContent: 'center',
                columnGap: 4,
                paddingHorizontal: 10,
                paddingVertical: 6,
                borderRadius: 12,
                backgroundColor: period === 'day' ? `${accent}26` : 'rgba(255,255,255,0.05)',
              }}
            >
              <Text kind="caption" color="#c4cad4" flexGrow={1}>
                {t(`stats.${period === 'day' ? 'today' : period}${text}`)}
              </Text>
              <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
                <Text strong figures fontSize={14} lineHeight={20} color={accent}>
                  {value}
                </Text>
                <Text kind="caption" color="#9ca3af" minWidth={26}>
                  {unit}
                </Text>
              </View>
            </View>
          );
        })}
      </View>
    </View>
  );
}
