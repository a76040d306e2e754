import { Children, Fragment, type ReactNode } from 'react';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Text } from './Text';

/** Related rows on one surface, under an optional heading. */
export function Section({ title, children }: { title?: string; children: ReactNode }) {
  const rows = Children.toArray(children);
  return (
    <View style={{ gap: 8 }}>
      {title ? (
        <Text role="heading" aria-level={2} kind="label" tone="secondary" paddingHorizontal={4}>
          {title}
        </Text>
      ) : null}
      <View style={{ borderRadius: 16, backgroundColor: colors.card, overflow: 'hidden' }}>
        {rows.map((row, index) => (
          <Fragment key={index}>
            {index > 0 && <View style={{ height: 1, marginLeft: 16, backgroundColor: colors.line }} />}
            {row}
          </Fragment>
        ))}
      </View>
    </View>
  );
}
