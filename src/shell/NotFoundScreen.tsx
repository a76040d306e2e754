import { Link, Stack } from 'expo-router';
import { View } from 'react-native';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';

export function NotFoundScreen() {
  return (
    <PageBackground>
      <Stack.Screen options={{ title: 'Oops!' }} />
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 }}>
        <Text kind="title">This screen doesn&apos;t exist.</Text>
        <Link href="/(tabs)/home" replace style={{ padding: 12 }}>
          <Text tone="accent">Go to home screen!</Text>
        </Link>
      </View>
    </PageBackground>
  );
}
