import { View } from 'react-native';
import { Text } from '../ui/Text';

export function StepTitle({ title, line }: { title: string; line: string }) {
  return (
    <View style={{ gap: 4 }}>
      <Text role="heading" aria-level={2} kind="title">
        {title}
      </Text>
      <Text kind="label" tone="secondary">
        {line}
      </Text>
    </View>
  );
}
