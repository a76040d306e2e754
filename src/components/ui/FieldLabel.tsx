import { Text } from './Text';

export function FieldLabel({ text, required = false }: { text: string; required?: boolean }) {
  return (
    <Text kind="caption" tone="secondary" numberOfLines={1}>
      {required && (
        <Text kind="caption" tone="danger">
          {'* '}
        </Text>
      )}
      {text}
    </Text>
  );
}
