import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Text } from './Text';

const sizes = { small: { height: 17, fontSize: 10 }, large: { height: 20, fontSize: 12 } };

/** How many wait to be seen; nothing when none does. */
export function CountBadge({ count, size = 'small' }: { count: number; size?: keyof typeof sizes }) {
  if (count <= 0) return null;
  const { height, fontSize } = sizes[size];
  return (
    <View style={{ minWidth: height, paddingHorizontal: 4, borderRadius: height / 2, alignItems: 'center', backgroundColor: colors.bad }}>
      <Text figures fontSize={fontSize} lineHeight={height} color={colors.text}>
        {count > 99 ? '99+' : count}
      </Text>
    </View>
  );
}
