/*
 * Shows two fixed groups of loads, each as a card with its name, mode, description and three
 * example pictures. No panel data enters here: the groups table supplies icons, colours and word
 * keys, and LoadSection turns each entry into a card through translation.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { GradientMaterialIcon } from '@/components/energyCard/GradientMaterialIcon';
import { PanelCard } from '@/components/panel/PanelCard';
import type { IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';

/**
 * The strings in name, mode and examples are translation keys rather than text to show. In an
 * example the icon comes first and the key of its spoken label second.
 */
type Group = { icon: IconName; name: 'criticalLoad' | 'nonCriticalLoad'; mode: string; color: string; examples: [IconName, text: string][] };

/**
 * The order here is the order on the page. Each name serves as React key and as the stem of a
 * second translation key, so a new group needs both entries: "criticalLoad" also calls for
 * "criticalLoadDescription".
 */
const groups: Group[] = [
  {
    icon: 'gauge',
    name: 'criticalLoad',
    mode: 'alwaysOn',
    color: '#2CE091',
    examples: [
      ['lightbulb-outline', 'lighting'],
      ['fridge-outline', 'refrigerator'],
      ['cctv', 'camera'],
    ],
  },
  {
    icon: 'leaf',
    name: 'nonCriticalLoad',
    mode: 'smartControl',
    color: '#3491FF',
    examples: [
      ['air-conditioner', 'airConditioner'],
      ['washing-machine', 'washingMachine'],
      ['water-pump', 'waterPump'],
    ],
  },
];

/** What a panel keeps on in any case, and what it switches off when energy is short. */
export function LoadControlCard() {
  const { t } = useTranslation();
  return (
    <View style={{ gap: 12 }}>
      <Text role="heading" aria-level={2} strong>
        {t('device-v2.energyOverview.loadControl')}
      </Text>
      {groups.map((group) => (
        <LoadSection key={group.name} {...group} />
      ))}
    </View>
  );
}

/**
 * The mode appears twice, as the coloured pill and as the line above the description. The examples
 * are pictures without visible words, so their translated name is given as the accessible label;
 * three at 31% of the width leave 7% to be spread between them.
 */
function LoadSection({ icon, name, mode, color, examples }: Group) {
  const { t } = useTranslation();
  // Adds the common prefix, so the table can hold short keys: "leaf" stays an icon name, while
  // "smartControl" becomes a full translation path.
  const own = (key: string) => t(`device-v2.energyOverview.${key}`);
  return (
    <PanelCard>
      <View style={{ gap: 12, padding: 16 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <GradientMaterialIcon name={icon} size={22} />
          <Text strong flex={1}>
            {own(name)}
          </Text>
          <StatusPill text={own(mode)} color={color} />
        </View>
        <Text strong kind="label">
          {own(mode)}
        </Text>
        <Text kind="label" tone="secondary">
          {own(`${name}Description`)}
        </Text>
        <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
          {examples.map(([picture, text]) => (
            <View
              key={text}
              role="img"
              aria-label={own(text)}
              style={{ width: '31%', aspectRatio: 1.2, alignItems: 'center', justifyContent: 'center', borderRadius: 12, backgroundColor: colors.card }}
            >
              <GradientMaterialIcon name={picture} size={44} />
            </View>
          ))}
        </View>
      </View>
    </PanelCard>
  );
}
