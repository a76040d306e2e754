import { Text } from './Text';
import { Touchable } from './Touchable';

/** Two Chinese characters on a phone set to small letters. Longer ones are as easy to touch. */
const SHORTEST = { width: 20, height: 16 };

/** A word that opens something; its touch area is larger than it looks. */
export function TextLink({ label, onPress, disabled }: { label: string; onPress: () => void; disabled?: boolean }) {
  return (
    <Touchable role="link" label={label} disabled={disabled} onPress={onPress} size={SHORTEST}>
      <Text kind="label" tone="accent">
        {label}
      </Text>
    </Touchable>
  );
}
