import { FittingText } from './FittingText';
import { Text } from './Text';

export function FieldLabel({ text, required = false }: { text: string; required?: boolean }) {
  return (
    <FittingText tone="secondary" fontSize={12} minimumFontSize={10} lineHeight={16}>
      {required && (
        <Text kind="caption" tone="danger">
          {'* '}
        </Text>
      )}
      {text}
    </FittingText>
  );
}
