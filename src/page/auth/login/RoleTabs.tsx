import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { AUTH_TYPE, type AuthType } from '@/services/serverArea';

const roles = [
  { key: AUTH_TYPE.USER, label: 'login.ownerRole' },
  { key: AUTH_TYPE.ENGINEER, label: 'login.installerRole' },
] as const;

export function RoleTabs({ selected, onSelect }: { selected: AuthType; onSelect: (role: AuthType) => void }) {
  const { t } = useTranslation();
  return (
    <TabRow
      tabs={roles.map(({ key, label }) => ({ key, label: t(label) }))}
      activeTab={selected}
      onTabChange={onSelect}
      renderTab={({ label }, isSelected) => (
        <View style={{ minHeight: 48, alignItems: 'center', justifyContent: 'center', gap: 6 }}>
          <Text strong color={isSelected ? colors.text : colors.quiet}>
            {label}
          </Text>
          <View style={{ width: 24, height: 3, borderRadius: 2, backgroundColor: isSelected ? colors.text : 'transparent' }} />
        </View>
      )}
    />
  );
}
