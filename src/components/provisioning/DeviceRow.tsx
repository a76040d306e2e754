import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Button } from '../ui/Button';
import { Text } from '../ui/Text';
import type { FoundDevice } from './deviceSearch';

type Props = { device: FoundDevice; detail?: string; label: string; isActive?: boolean; busy?: boolean; onPress: () => void };

/** A device nearby, and what can be done with it. */
export function DeviceRow({ device: { id, name }, detail, label, isActive = false, busy = false, onPress }: Props) {
  const shown = name.trim();
  const second = detail ?? (shown ? id : '');
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 12,
        padding: 10,
        borderRadius: 12,
        backgroundColor: isActive ? 'rgba(10,132,255,0.18)' : colors.card,
      }}
    >
      <View style={{ flex: 1 }}>
        <Text strong numberOfLines={2}>
          {shown || id}
        </Text>
        {second ? (
          <Text kind="caption" tone="secondary" numberOfLines={1}>
            {second}
          </Text>
        ) : null}
      </View>
      {/* Its label says what it does: a spinner beside it would leave the names no room. */}
      <Button label={label} kind={isActive ? 'secondary' : 'primary'} disabled={busy} onPress={onPress} style={{ minHeight: 44 }} />
    </View>
  );
}
