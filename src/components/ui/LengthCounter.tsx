import { Text } from './Text';

/** How much of its room a text has taken, at the end of its field. */
export function LengthCounter({ text, max }: { text: string; max: number }) {
  return (
    <Text kind="caption" tone="secondary" figures paddingRight={10}>
      {`${text.length}/${max}`}
    </Text>
  );
}
