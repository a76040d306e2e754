import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';

type Props = { text: string; color: string; compact?: boolean };

/** A state in the security area: a small label led by a dot. */
export function SecurityStatusPill({ text, color, compact = false }: Props) {
  return (
    <View style={{ flexDirection: 'row', maxWidth: '100%', alignSelf: compact ? 'center' : 'flex-start' }}>
      <StatusPill
        text={text}
        color={color}
        compact={compact}
        startAdornment={<View style={{ width: 6, height: 6, borderRadius: 3, backgroundColor: color }} />}
      />
    </View>
  );
}
