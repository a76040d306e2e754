import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';

/** Leads to the devices that work with a home. */
export function EcologyCard({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const id = useId();
  return (
    <Touchable
      label={t('ecology.title')}
      onPress={onPress}
      style={{
        height: 96,
        borderRadius: 16,
        overflow: 'hidden',
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'flex-start',
        gap: 10,
        paddingHorizontal: 20,
      }}
    >
      {/* The phone takes the padding off a drawing that fills its parent by itself. */}
      <View aria-hidden style={StyleSheet.absoluteFill}>
        <Svg width="100%" height="100%" viewBox="0 0 340 96" preserveAspectRatio="xMaxYMid slice">
          <Defs>
            <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
              <Stop offset="0" stopColor="#0E3A5E" />
              <Stop offset="1" stopColor="#1C7C74" />
            </LinearGradient>
          </Defs>
          <Rect width="340" height="96" fill={`url(#${id})`} />
          <Circle cx="282" cy="48" r="70" fill="#FFFFFF" opacity={0.05} />
          <Circle cx="282" cy="48" r="46" fill="#FFFFFF" opacity={0.07} />
          <Path d="M262 52 L282 34 L302 52 V70 H290 V58 H274 V70 H262 Z" fill="#CFF5E4" opacity={0.9} />
          <Circle cx="236" cy="30" r="6" fill="#7FE0C0" />
          <Circle cx="322" cy="24" r="5" fill="#8CC8FF" />
          <Circle cx="240" cy="76" r="4" fill="#8CC8FF" />
          <Path d="M241 33 L262 46 M318 28 L302 44 M244 74 L262 64" stroke="#CFF5E4" strokeWidth={1.5} opacity={0.5} />
        </Svg>
      </View>
      <Icon name="lightning-bolt" size={22} color="#FFE28A" />
      <Text strong>{t('ecology.title')}</Text>
    </Touchable>
  );
}
