/*
 * Shows a serial number below its label in a card that fills the available width and cuts the
 * number after two lines.
 */
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';

/** The serial number that the wizard holds. */
export function SerialCard({ name, serial }: { name: string; serial: string }) {
  return (
    <Card style={{ alignSelf: 'stretch', gap: 6 }}>
      <Text kind="label" tone="secondary">
        {name}
      </Text>
      <Text strong numberOfLines={2}>
        {serial}
      </Text>
    </Card>
  );
}
