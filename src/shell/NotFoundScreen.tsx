import { Link, Redirect, usePathname, type RoutePath } from 'expo-router';
import { View } from 'react-native';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';

const INDEX = '/index';

export function NotFoundScreen() {
  const address = usePathname();
  // Some callers name the file of a folder's own page.
  if (address.endsWith(INDEX)) return <Redirect href={(address.slice(0, -INDEX.length) || '/') as RoutePath} />;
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
