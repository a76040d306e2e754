/*
 * Shows the chosen label on a small trigger and opens a panel with the items as radio buttons.
 * Whether the panel is open is the popover's affair, which passes open and close to the functions
 * that render trigger and content. The choice itself stays with the caller and comes back in as
 * value.
 */
import { ScrollView } from 'react-native';
import { DEVICE_V2_PANEL_BG } from '@/components/devicePage/deviceColors';
import { Icon } from '@/components/ui/Icon';
import { Popover } from '@/components/ui/Popover';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';

/**
 * Values serve as React keys and decide which item is chosen, so each may occur only once in the
 * list.
 */
type Props = {
  value: string;
  onValueChange: (value: string) => void;
  items: { label: string; value: string }[];
  /** Shown while no item is chosen. */
  selectLabel?: string;
};

/** A compact drop-down for a short list, such as the kind of period of a chart. */
export function SelectControl({ value, onValueChange, items, selectLabel = '' }: Props) {
  // A value that matches no item falls back to selectLabel. For the popover's name it is the other
  // way round: selectLabel comes first, and the item's label steps in when that is empty.
  const label = items.find((item) => item.value === value)?.label ?? selectLabel;
  return (
    <Popover
      label={selectLabel || label}
      role="radiogroup"
      trigger={({ open, isOpen }) => (
        <Touchable
          label={label}
          aria-expanded={isOpen}
          size={{ width: 44, height: 32 }}
          onPress={open}
          style={{ flexDirection: 'row', alignItems: 'center', gap: 4, minWidth: 44, minHeight: 32, paddingHorizontal: 10, borderRadius: 16 }}
        >
          <Text kind="label" color={colors.chosen} numberOfLines={1} flexShrink={1}>
            {label}
          </Text>
          <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={colors.chosen} />
        </Touchable>
      )}
      panelStyle={{ padding: 8, borderRadius: 12, borderWidth: 1, borderColor: colors.raised, backgroundColor: DEVICE_V2_PANEL_BG }}
    >
      {(close) => (
        <ScrollView contentContainerStyle={{ gap: 2 }}>
          {items.map((item) => {
            // Compared by value, so at most one item is marked as long as the values differ.
            const isChosen = item.value === value;
            return (
              <Touchable
                key={item.value}
                role="radio"
                aria-checked={isChosen}
                onPress={() => {
                  // The choice is reported before the panel closes. Pressing the item already
                  // chosen reports it again, so the caller must accept an unchanged value.
                  onValueChange(item.value);
                  close();
                }}
                style={{ minWidth: 120, paddingHorizontal: 14, borderRadius: 8, backgroundColor: isChosen ? colors.chosenGround : 'transparent' }}
              >
                <Text kind="label" color={isChosen ? colors.chosen : colors.text}>
                  {item.label}
                </Text>
              </Touchable>
            );
          })}
        </ScrollView>
      )}
    </Popover>
  );
}
