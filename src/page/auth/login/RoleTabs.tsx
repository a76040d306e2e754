import { useTranslation } from 'react-i18next';
import { Pressable, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { AUTH_TYPE, type AuthType } from '@/services/serverArea';

const roles = [
  { role: AUTH_TYPE.USER, label: 'login.ownerRole' },
  { role: AUTH_TYPE.ENGINEER, label: 'login.installerRole' },
] as const;

export function RoleTabs({ selected, onSelect }: { selected: AuthType; onSelect: (role: AuthType) => void }) {
  const { t } = useTranslation();
  return (
    <View role="tablist" style={{ flexDirection: 'row' }}>
      {roles.map(({ role, label }) => {
        const isSelected = role === selected;
        return (
          <Pressable
            key={role}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(role)}
            style={({ pressed }) => ({ flex: 1, minHeight: 48, alignItems: 'center', justifyContent: 'center', gap: 6, opacity: pressed ? 0.7 : 1 })}
          >
            <Text strong color={isSelected ? '#FFFFFF' : '#8E96A3'}>
              {t(label)}
            </Text>
            <View style={{ width: 24, height: 3, borderRadius: 2, backgroundColor: isSelected ? '#FFFFFF' : 'transparent' }} />
          </Pressable>
        );
      })}
    </View>
  );
}
