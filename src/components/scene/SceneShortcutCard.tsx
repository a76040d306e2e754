import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withSequence, withTiming } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';
import type { SceneCardItem } from '@/models/scenes/sceneCards';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';

const RISE_MS = 1000;

type Props = {
  scene: SceneCardItem;
  onPress: () => void;
  selected?: boolean;
  busy?: boolean;
  disabled?: boolean;
  width?: number;
  style?: StyleProp<ViewStyle>;
};

/** A scene as a tile: a press fills it with a wave that drains again. */
export function SceneShortcutCard({ scene, onPress, selected = false, busy = false, disabled = false, width = 124, style }: Props) {
  const fill = useSharedValue(0);
  const isMarked = selected || scene.lastScene;
  const isHighlighted = isMarked || scene.sceneExecuteStatus === 1;
  const isCompact = width < 112;
  const badge = Math.min(40, Math.round(width * 0.26));

  const wave = useAnimatedStyle(() => ({
    opacity: fill.value > 0.001 ? 1 : 0,
    transform: [{ translateY: `${(1 - fill.value) * 100}%` }, { translateX: -width * fill.value }],
  }));

  function press() {
    const ease = { duration: RISE_MS, easing: Easing.inOut(Easing.quad) };
    fill.value = withSequence(withTiming(0, { duration: 0 }), withTiming(1, ease), withTiming(0, ease));
    requestAnimationFrame(onPress);
  }

  return (
    <Pressable
      role="button"
      aria-label={scene.name}
      aria-busy={busy}
      onPress={press}
      style={({ pressed }) => [
        {
          width,
          height: isCompact ? width + 24 : 132,
          marginRight: 14,
          paddingHorizontal: isCompact ? 8 : 12,
          borderRadius: 20,
          borderWidth: 1,
          overflow: 'hidden',
          alignItems: 'center',
          justifyContent: 'space-evenly',
          borderColor: isHighlighted ? 'rgba(0,133,255,0.85)' : 'rgba(255,255,255,0.05)',
          backgroundColor: isHighlighted ? 'rgba(0,133,255,0.16)' : 'rgba(255,255,255,0.03)',
          opacity: disabled || busy ? 0.72 : 1,
          transform: [{ scale: pressed ? 0.975 : 1 }],
        },
        style,
      ]}
    >
      <Animated.View pointerEvents="none" style={[{ position: 'absolute', left: 0, top: 0, width: width * 2, height: '115%' }, wave]}>
        <Svg width="100%" height="100%" viewBox="0 0 200 100" preserveAspectRatio="none">
          <Path d="M0 10 Q12.5 2 25 10 T50 10 T75 10 T100 10 T125 10 T150 10 T175 10 T200 10 V100 H0 Z" fill="rgba(45,145,255,0.75)" />
        </Svg>
      </Animated.View>
      <View style={{ width: 56, height: 56, alignItems: 'center', justifyContent: 'center' }}>
        {busy ? (
          <CupertinoActivityIndicator size={24} color="#0085FF" />
        ) : (
          <Icon name={scene.icon} size={isCompact ? 26 : 34} color={isHighlighted ? '#FFFFFF' : '#B7C3D3'} />
        )}
      </View>
      <Text strong numberOfLines={1} fontSize={isCompact ? 12 : 15} lineHeight={20} color={isHighlighted ? '#ffffff' : '#a8a8a8'}>
        {scene.name}
      </Text>
      {isMarked && (
        <View
          style={{
            position: 'absolute',
            top: 0,
            right: 0,
            width: badge,
            height: badge,
            borderBottomLeftRadius: Math.round(badge * 0.42),
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: '#0085FF',
          }}
        >
          <Icon name="check" size={Math.max(12, Math.round(badge * 0.48))} />
        </View>
      )}
    </Pressable>
  );
}
