/*
 * Shows the chosen item's label as a pill that opens a popover with all items. The popover owns
 * the open state, while the caller owns the value: a press reports the new value and closes the
 * panel, and the label changes only once the caller passes that value back.
 */
import { Pressable, View } from 'react-native';
import { Icon } from '../ui/Icon';
import { Popover } from '../ui/Popover';
import { Text } from '../ui/Text';
import { DEVICE_V2_PANEL_BG } from './constants';

const ACCENT = '#4DB1FF';

type Props = {
  value: string;
  onValueChange: (value: string) => void;
  /**
   * Values must be unique: they serve as React keys, and the label comes from the first match.
   */
  items: { label: string; value: string }[];
  /** Shown while no item is chosen. */
  selectLabel?: string;
};

/** A compact drop-down for a short list, such as the kind of period of a chart. */
export function SelectControl({ value, onValueChange, items, selectLabel = '' }: Props) {
  // With items day and month, the value month shows that item's label, while a value such as year
  // matches none and shows selectLabel. The same text is read out as the button's name.
  const label = items.find((item) => item.value === value)?.label ?? selectLabel;
  return (
    <Popover
      trigger={({ open, isOpen }) => (
        <Pressable
          role="button"
          aria-label={label}
          aria-expanded={isOpen}
          hitSlop={8}
          onPress={open}
          style={({ pressed }) => ({
            flexDirection: 'row',
            alignItems: 'center',
            gap: 4,
            minHeight: 32,
            paddingHorizontal: 10,
            borderRadius: 999,
            backgroundColor: pressed ? (isOpen ? 'rgba(18,151,255,0.12)' : 'rgba(255,255,255,0.05)') : 'transparent',
            opacity: pressed ? 0.8 : 1,
            transform: [{ scale: pressed ? 0.97 : 1 }],
          })}
        >
          <Text kind="label" color={ACCENT} numberOfLines={1} flexShrink={1}>
            {label}
          </Text>
          <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={ACCENT} />
        </Pressable>
      )}
      panelStyle={{ padding: 8, borderRadius: 12, borderWidth: 1, borderColor: 'rgba(255,255,255,0.14)', backgroundColor: DEVICE_V2_PANEL_BG }}
    >
      {(close) => (
        <View style={{ gap: 2 }}>
          {items.map((item) => {
            // Compared with the caller's value on each render, so the mark follows that value and
            // not the last press.
            const isChosen = item.value === value;
            return (
              <Pressable
                key={item.value}
                role="menuitem"
                aria-selected={isChosen}
                onPress={() => {
                  // Reported before the panel closes, and also when the item was chosen already,
                  // so the caller must cope with receiving the same value again.
                  onValueChange(item.value);
                  close();
                }}
                style={({ pressed }) => ({
                  minHeight: 44,
                  minWidth: 120,
                  justifyContent: 'center',
                  paddingHorizontal: 14,
                  borderRadius: 8,
                  backgroundColor: pressed ? 'rgba(18,151,255,0.2)' : isChosen ? 'rgba(18,151,255,0.15)' : 'transparent',
                  opacity: pressed ? 0.8 : 1,
                })}
              >
                <Text kind="label" color={isChosen ? ACCENT : '#E5E7EB'}>
                  {item.label}
                </Text>
              </Pressable>
            );
          })}
        </View>
      )}
    </Popover>
  );
}
