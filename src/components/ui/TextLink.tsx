import { Text } from './Text';
import { Touchable } from './Touchable';

/** A word that opens something; its touch area is larger than it looks. */
export function TextLink({ label, onPress, disabled }: { label: string; onPress: () => void; disabled?: boolean }) {
  return (
    <Touchable role="link" label={label} disabled={disabled} onPress={onPress} style={{ marginVertical: -12 }}>
      <Text kind="label" tone="accent">
        {label}
      </Text>
    </Touchable>
  );
}
