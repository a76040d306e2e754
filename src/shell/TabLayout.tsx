import { Tabs } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type IconName } from '@/components/ui/Icon';

const tabs = [
  { name: 'home', label: 'tabs.home', icon: 'home' },
  { name: 'device', label: 'tabs.energy', icon: 'lightning-bolt-circle' },
  { name: 'security', label: 'tabs.security', icon: 'shield-check' },
  { name: 'smartHome', label: 'tabs.smartHome', icon: 'home-assistant' },
  { name: 'user', label: 'tabs.user', icon: 'account' },
] as const satisfies { name: string; label: string; icon: IconName }[];

export function TabLayout() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  return (
    <Tabs
      backBehavior="firstRoute"
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: '#0085FF',
        tabBarInactiveTintColor: '#CBCBCB',
        tabBarStyle: { height: 60 + bottom, paddingTop: 4, paddingBottom: Math.max(bottom, 4), borderTopWidth: 0, backgroundColor: '#15171D' },
        tabBarItemStyle: { padding: 0 },
        tabBarIconStyle: { width: 22, height: 22 },
        tabBarLabelStyle: { fontFamily: 'Inter', fontSize: 10, lineHeight: 14, marginTop: 2 },
        tabBarLabelPosition: 'below-icon',
      }}
    >
      {tabs.map(({ name, label, icon }) => (
        <Tabs.Screen key={name} name={name} options={{ title: t(label), tabBarIcon: ({ color }) => <Icon name={icon} size={22} color={color as string} /> }} />
      ))}
    </Tabs>
  );
}
