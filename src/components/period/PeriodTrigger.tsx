import { Pressable, View } from 'react-native';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';

type PanelProps = { label: string; onPress: () => void; borderRadius: number; backgroundColor: string };

/** The choice as a row of its own. */
export function PanelTrigger({ label, onPress, borderRadius, backgroundColor }: PanelProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => ({
        alignSelf: 'stretch',
        height: 58,
        paddingHorizontal: 16,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 13,
        borderRadius,
        backgroundColor,
        opacity: pressed ? 0.82 : 1,
      })}
    >
      <Icon name="calendar" size={18} />
      <Text strong flex={1} numberOfLines={1} figures>
        {label}
      </Text>
      <Icon name="chevron-down" size={18} color="#AEB7C4" />
    </Pressable>
  );
}

const pill = {
  minHeight: 36,
  paddingHorizontal: 10,
  paddingVertical: 2,
  flexDirection: 'row',
  alignItems: 'center',
  gap: 6,
  borderRadius: 999,
  borderWidth: 1,
} as const;

type PillProps = { label: string; onPress: () => void; resetText: string; onReset: () => void };

/** The choice as a pill, and beside it the way back to now. */
export function PillTrigger({ label, onPress, resetText, onReset }: PillProps) {
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 7, flexShrink: 1 }}>
      <Pressable
        role="button"
        aria-label={label}
        hitSlop={4}
        onPress={onPress}
        style={({ pressed }) => ({
          ...pill,
          flexShrink: 1,
          borderColor: 'rgba(255,255,255,0.18)',
          backgroundColor: 'rgba(255,255,255,0.05)',
          opacity: pressed ? 0.8 : 1,
        })}
      >
        <Icon name="calendar" size={16} />
        <View style={{ flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 4 }}>
          {/* A range that is too long for one line breaks between its dates. */}
          {label.split(/(?<=~) /).map((part) => (
            <Text key={part} fontSize={13} lineHeight={16} numberOfLines={1}>
              {part}
            </Text>
          ))}
        </View>
      </Pressable>
      <Pressable
        role="button"
        aria-label={resetText}
        hitSlop={4}
        onPress={onReset}
        style={({ pressed }) => ({ ...pill, borderColor: '#1297FF', backgroundColor: 'rgba(18,151,255,0.15)', opacity: pressed ? 0.8 : 1 })}
      >
        <Text fontSize={13} lineHeight={16} color="#4DB1FF" numberOfLines={1}>
          {resetText}
        </Text>
      </Pressable>
    </View>
  );
}
