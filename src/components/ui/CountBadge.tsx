import { View } from 'react-native';
import { colors } from './colors';
import { Text } from './Text';

/** How many wait to be seen; nothing when none does. */
export function CountBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <View aria-hidden style={{ minWidth: 17, paddingHorizontal: 4, borderRadius: 9, alignItems: 'center', backgroundColor: colors.bad }}>
      <Text figures fontSize={10} lineHeight={17} color={colors.text}>
        {count > 99 ? '99+' : count}
      </Text>
    </View>
  );
}
