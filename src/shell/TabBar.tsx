import type { BottomTabBarProps } from 'expo-router/js-tabs';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';

const BAR_HEIGHT = 56;
const BAR_PADDING = 6;

export const tabs = [
  { name: 'home', label: 'tabs.home', icon: 'home' },
  { name: 'device', label: 'tabs.energy', icon: 'lightning-bolt-circle' },
  { name: 'security', label: 'tabs.security', icon: 'shield-check' },
  { name: 'smartHome', label: 'tabs.smartHome', icon: 'home-assistant' },
  { name: 'user', label: 'tabs.user', icon: 'account' },
] as const satisfies { name: string; label: string; icon: IconName }[];

/** The way to the app's main screens. */
export function TabBar({ state, navigation, insets: { bottom } }: Pick<BottomTabBarProps, 'state' | 'navigation' | 'insets'>) {
  const { t } = useTranslation();
  const selected = state.routes[state.index]!;

  function open(target: string, name: string) {
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target, canPreventDefault: true });
    if (target !== selected.key && !defaultPrevented) navigation.navigate(name);
  }

  return (
    <View
      role="tablist"
      style={{
        flexDirection: 'row',
        height: BAR_HEIGHT + bottom,
        paddingTop: BAR_PADDING,
        paddingBottom: Math.max(bottom, BAR_PADDING),
        backgroundColor: '#15171D',
      }}
    >
      {tabs.map(({ name, label, icon }) => {
        const { key } = state.routes.find((route) => route.name === name)!;
        const color = key === selected.key ? colors.selected : '#CBCBCB';
        return (
          <Touchable
            key={key}
            role="tab"
            label={t(label)}
            aria-selected={key === selected.key}
            onPress={() => open(key, name)}
            onLongPress={() => navigation.emit({ type: 'tabLongPress', target: key })}
            style={{ flex: 1, alignItems: 'center', justifyContent: 'flex-start', gap: 2 }}
          >
            <Icon name={icon} size={22} color={color} />
            <Text fontSize={10} lineHeight={14} color={color} numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7}>
              {t(label)}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}
