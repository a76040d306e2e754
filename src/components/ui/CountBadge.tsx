import { View } from 'react-native';
import { Text } from './Text';

/** How many wait to be seen; nothing when none does. */
export function CountBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <View aria-hidden style={{ minWidth: 17, paddingHorizontal: 4, borderRadius: 9, alignItems: 'center', backgroundColor: '#ef4444' }}>
      <Text figures fontSize={10} lineHeight={17} color="#FFFFFF">
        {count > 99 ? '99+' : count}
      </Text>
    </View>
  );
}
