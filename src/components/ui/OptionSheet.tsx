import { useState } from 'react';
import { Pressable } from 'react-native';
import { AppSheet } from './AppSheet';
import { Button } from './Button';
import { Icon } from './Icon';
import { SearchField } from './SearchField';
import { Text } from './Text';

export type Option<Value> = { label: string; value: Value };

type Props<Value> = {
  open: boolean;
  onClose: () => void;
  title: string;
  options: Option<Value>[];
  selected?: Value | null;
  onSelect: (value: Value) => void;
  /** Offers a search field; for long lists. */
  searchPlaceholder?: string;
  /** Offers a way out that changes nothing. */
  cancelLabel?: string;
};

/** Picks one of a list. */
export function OptionSheet<Value extends string | number>({ open, onClose, title, options, selected, onSelect, searchPlaceholder, cancelLabel }: Props<Value>) {
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  const shown = wanted ? options.filter(({ label }) => label.toLowerCase().includes(wanted)) : options;
  return (
    <AppSheet open={open} onOpenChange={(isOpen) => !isOpen && onClose()} snapPoints={searchPlaceholder ? [80] : []} onAfterDismiss={() => setSearch('')}>
      <AppSheet.Frame style={{ gap: 8 }}>
        <Text role="heading" kind="title" textAlign="center">
          {title}
        </Text>
        {searchPlaceholder ? <SearchField value={search} onChange={setSearch} placeholder={searchPlaceholder} /> : null}
        <AppSheet.ScrollView style={{ maxHeight: 440 }} keyboardShouldPersistTaps="handled">
          {shown.map(({ label, value }) => (
            <Pressable
              key={value}
              role="radio"
              aria-checked={value === selected}
              onPress={() => {
                onSelect(value);
                onClose();
              }}
              style={({ pressed }) => ({
                minHeight: 48,
                flexDirection: 'row',
                alignItems: 'center',
                justifyContent: 'space-between',
                gap: 12,
                paddingHorizontal: 8,
                borderRadius: 8,
                backgroundColor: pressed ? 'rgba(255,255,255,0.08)' : 'transparent',
              })}
            >
              <Text flexShrink={1}>{label}</Text>
              {value === selected && <Icon name="check" size={22} color="#0A84FF" />}
            </Pressable>
          ))}
        </AppSheet.ScrollView>
        {cancelLabel ? <Button kind="secondary" label={cancelLabel} onPress={onClose} /> : null}
      </AppSheet.Frame>
    </AppSheet>
  );
}
