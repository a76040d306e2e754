import { Link } from 'expo-router';
import { View } from 'react-native';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';

export function NotFoundScreen() {
  return (
    <Screen title="Oops!" scroll={false}>
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 }}>
        <Text kind="title">This screen doesn&apos;t exist.</Text>
        <Link href="/(tabs)/home" replace style={{ padding: 12 }}>
          <Text tone="accent">Go to home screen!</Text>
        </Link>
      </View>
    </Screen>
  );
}
