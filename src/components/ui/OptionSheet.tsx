import { useState, type ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/lib/colors';
import { AppSheet } from './AppSheet';
import { Button } from './Button';
import { Icon } from './Icon';
import { SearchField } from './SearchField';
import { DialogTitle } from './DialogTitle';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Option<Value> = {
  label: string;
  value: Value;
  /** Also found by these words, such as the name in the other language. */
  keywords?: string;
  /** Before the label. */
  icon?: ReactElement;
};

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
  /** Stands in place of a long list without a match. */
  emptyText?: string;
};

const ROW_HEIGHT = 48;
const rowLayout = (_rows: unknown, index: number) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index });

/** Picks one of a list. */
export function OptionSheet<Value extends string | number>(props: Props<Value>) {
  const { open, onClose, title, options, selected, onSelect, searchPlaceholder, cancelLabel, emptyText } = props;
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  const shown = wanted ? options.filter(({ label, keywords = '' }) => `${label} ${keywords}`.toLowerCase().includes(wanted)) : options;

  const heading = <DialogTitle>{title}</DialogTitle>;
  const cancel = cancelLabel ? <Button kind="secondary" label={cancelLabel} onPress={onClose} /> : null;
  const renderRow = ({ label, value, icon }: Option<Value>, isLongList = false) => (
    <Touchable
      key={value}
      role="radio"
      aria-checked={value === selected}
      label={label}
      onPress={() => {
        onSelect(value);
        onClose();
      }}
      style={{ minHeight: ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12, paddingHorizontal: 8 }}
    >
      {icon}
      <Text flex={1} numberOfLines={isLongList ? 1 : 2}>
        {label}
      </Text>
      {value === selected && <Icon name="check" size={22} color={colors.accent} />}
    </Touchable>
  );

  return (
    <AppSheet open={open} onOpenChange={(isOpen) => !isOpen && onClose()} snapPoints={searchPlaceholder ? [80] : []} onAfterDismiss={() => setSearch('')}>
      {searchPlaceholder ? (
        <View style={{ flex: 1, gap: 8, paddingHorizontal: 16, paddingBottom: Math.max(bottom, 12) }}>
          {heading}
          <SearchField value={search} onChange={setSearch} placeholder={searchPlaceholder} />
          <AppSheet.FlatList
            // What is found begins at its top.
            key={wanted}
            style={{ flex: 1 }}
            data={shown}
            keyExtractor={({ value }: Option<Value>) => String(value)}
            renderItem={({ item }: { item: Option<Value> }) => renderRow(item, true)}
            getItemLayout={rowLayout}
            initialNumToRender={20}
            keyboardShouldPersistTaps="handled"
            ListEmptyComponent={
              <Text tone="secondary" textAlign="center" marginTop={32}>
                {emptyText ?? t('common.noData')}
              </Text>
            }
          />
          {cancel}
        </View>
      ) : (
        <AppSheet.Frame style={{ gap: 8, paddingTop: 0 }}>
          {heading}
          <AppSheet.ScrollView style={{ maxHeight: 440 }}>{shown.map((option) => renderRow(option))}</AppSheet.ScrollView>
          {cancel}
        </AppSheet.Frame>
      )}
    </AppSheet>
  );
}
