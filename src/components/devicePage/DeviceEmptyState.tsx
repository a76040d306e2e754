import { View } from 'react-native';
import { NoDataPicture } from '../ui/NoDataPicture';
import { Text } from '../ui/Text';
import { deviceColors } from './constants';

/** A list or chart of a device page that has nothing to show. */
export function DeviceEmptyState({ text }: { text: string }) {
  return (
    <View style={{ width: '100%', alignItems: 'center', gap: 18, paddingVertical: 24 }}>
      <NoDataPicture size={140} />
      <Text strong fontSize={15} lineHeight={20} color={deviceColors.emptyText} textAlign="center">
        {text}
      </Text>
    </View>
  );
}
