import { View } from 'react-native';
import { Text } from '@/components/ui/Text';

/** When a rule charges; the small number tells on which later day it ends. */
export function ScheduleTimeRange({ time, crossDay }: { time: string; crossDay?: number }) {
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start' }}>
      <Text fontSize={22} lineHeight={28} strong figures>
        {time}
      </Text>
      {crossDay !== undefined && crossDay > 0 && <Text fontSize={12} lineHeight={16} figures>{`+${crossDay}`}</Text>}
    </View>
  );
}
