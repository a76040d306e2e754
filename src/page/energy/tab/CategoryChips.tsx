/*
 * Shows a scrolling row of tabs and brings the selected one to the left edge as far as the row
 * allows. Layout events deliver the chips' positions and the widths of row and content; once these
 * are known, an effect scrolls. The selection itself is held by the parent.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { GradientBar } from '@/components/devicePage/GradientBar';
import { EdgeFade } from '@/components/ui/EdgeFade';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import type { CategoryKey } from './deviceCards';

const HEIGHT = 42;
/**
 * Part of the measured content width, so the check for the edge fade takes it off again: empty
 * padding alone shouldn't cause a fade.
 */
const END_PADDING = 25;

type Props = { chips: { key: CategoryKey; label: string }[]; selected: CategoryKey; onSelect: (key: CategoryKey) => void };

/** The device types of the site, to look at one of them. */
export function CategoryChips({ chips, selected, onSelect }: Props) {
  const row = useRef<ScrollView>(null);
  // Filled chip by chip as layouts arrive. The updater form keeps the entries of other chips when
  // several report before the next render.
  const [positions, setPositions] = useState<Partial<Record<CategoryKey, number>>>({});
  const [width, setWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const position = positions[selected];
  // Stops at the end of the row: a chip at 300 in content of 400 and a width of 250 gives 150.
  // Undefined until the chip is measured.
  const offset = position === undefined ? undefined : Math.min(position, Math.max(0, contentWidth - width));

  // The first placement jumps and later ones glide. A ref is enough, since nothing drawn depends
  // on it.
  const wasPlaced = useRef(false);
  useEffect(() => {
    // Scrolling before all three are measured would use up the unanimated first placement on a
    // wrong offset.
    if (!width || !contentWidth || offset === undefined) return;
    row.current?.scrollTo({ x: offset, animated: wasPlaced.current });
    wasPlaced.current = true;
  }, [width, contentWidth, offset]);

  return (
    <View style={{ flex: 1, height: HEIGHT }}>
      <ScrollView
        ref={row}
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onContentSizeChange={setContentWidth}
        contentContainerStyle={{ gap: 20, paddingRight: END_PADDING }}
      >
        {chips.map(({ key, label }) => {
          const isSelected = key === selected;
          return (
            <Touchable
              key={key}
              role="tab"
              aria-selected={isSelected}
              onPress={() => onSelect(key)}
              onLayout={({ nativeEvent }) => setPositions((current) => ({ ...current, [key]: nativeEvent.layout.x }))}
              size={{ width: 32, height: HEIGHT }}
              style={{ height: HEIGHT, minWidth: 32, alignItems: 'center', justifyContent: 'center', gap: 4 }}
            >
              <Text strong={isSelected} fontSize={15} lineHeight={20} color={isSelected ? colors.text : colors.quiet} numberOfLines={1}>
                {label}
              </Text>
              <GradientBar width={18} height={4} visible={isSelected} />
            </Touchable>
          );
        })}
      </ScrollView>
      {width > 0 && contentWidth - END_PADDING > width + 1 && <EdgeFade width={60} color="#262B35" />}
    </View>
  );
}
