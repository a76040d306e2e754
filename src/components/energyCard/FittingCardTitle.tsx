import { useState } from 'react';
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';

export const CARD_TITLE_SIZE = 18;
const LINE_HEIGHT = 24;

/** A title on one line, smaller where it would not fit. An unseen copy that may wrap tells whether it does. */
export function FittingCardTitle({ title, minimumSize }: { title: string; minimumSize: number }) {
  const [width, setWidth] = useState(0);
  const [fit, setFit] = useState({ key: '', size: CARD_TITLE_SIZE });
  const key = `${title}|${width}|${minimumSize}`;
  const size = fit.key === key ? fit.size : CARD_TITLE_SIZE;

  /** A late report about an earlier size must not shrink the title twice. */
  const shrink = () => setFit((current) => (current.key === key && current.size !== size ? current : { key, size: Math.max(minimumSize, size - 1) }));

  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => {
        if (Math.abs(layout.width - width) >= 0.5) setWidth(layout.width);
      }}
    >
      <Text role="heading" aria-level={2} strong fontSize={size} lineHeight={LINE_HEIGHT} color="#FFFFFF" numberOfLines={1}>
        {title}
      </Text>
      {width > 0 && size > minimumSize && (
        <View
          key={`${key}|${size}`}
          aria-hidden
          pointerEvents="none"
          style={{ position: 'absolute', top: 0, left: 0, width, opacity: 0 }}
          onLayout={({ nativeEvent: { layout } }) => {
            if (layout.height > LINE_HEIGHT * 1.5) shrink();
          }}
        >
          <Text strong fontSize={size} lineHeight={LINE_HEIGHT}>
            {title}
          </Text>
        </View>
      )}
    </View>
  );
}
