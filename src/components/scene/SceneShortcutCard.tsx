/*
 * Draws a scene as a pressable tile with icon, name and an optional check badge, and plays a
 * liquid wave over it on a press. The tile doesn't run the scene itself: it starts the wave
 * through a ref and calls `onPress` a frame later. Whether it looks busy, disabled or marked comes
 * from the props and the scene, while its measures follow from the width.
 */
import { useRef } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { colors } from '@/lib/colors';
import type { SceneCardItem } from '@/models/scenes/sceneCards';
import { CARD_RADIUS } from '../ui/CardSvg';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { SceneLiquidWaveOverlay, type SceneLiquidWaveHandle } from './SceneLiquidWaveOverlay';
import { getTileSizes, SCENE_TILE_WIDTH } from './sceneTile';

/**
 * Kept outside the component so that the array stays the same between renders; a new one each time
 * would defeat the overlay's `memo` and recompute its gradient stops.
 */
const LIQUID = ['rgba(10,132,255,0.98)', 'rgba(77,163,255,0.9)', 'rgba(93,210,255,0.72)'];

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
export function SceneShortcutCard({ scene, onPress, selected = false, busy = false, disabled = false, width = SCENE_TILE_WIDTH, style }: Props) {
  const wave = useRef<SceneLiquidWaveHandle>(null);
  const isMarked = selected || scene.lastScene;
  // The highlight is wider than the mark: a status of 1 alone colours the tile but shows no badge.
  const isHighlighted = isMarked || scene.sceneExecuteStatus === 1;
  // The default width of 124 gives a height of 132 and a badge of 32.
  const { height, padding, iconBox, icon, name, badge, badgeCorner, check } = getTileSizes(width);

  function press() {
    // The wave is only decoration, so a missing handle must not keep the press from going through.
    wave.current?.play();
    // The liquid rises before the caller's work begins.
    requestAnimationFrame(() => onPress());
  }

  // The order of the children matters: the liquid comes after icon and name and flows over them,
  // while the badge comes last and stays visible above it.
  return (
    <Touchable
      label={scene.name}
      busy={busy}
      disabled={disabled}
      onPress={press}
      style={[
        {
          width,
          height,
          paddingHorizontal: padding,
          borderRadius: CARD_RADIUS,
          borderWidth: 1,
          overflow: 'hidden',
          alignItems: 'center',
          justifyContent: 'space-evenly',
          borderColor: isHighlighted ? 'rgba(0,133,255,0.85)' : 'rgba(255,255,255,0.05)',
          backgroundColor: isHighlighted ? 'rgba(0,133,255,0.16)' : 'rgba(255,255,255,0.03)',
        },
        style,
      ]}
    >
      <View style={{ width: iconBox, height: iconBox, alignItems: 'center', justifyContent: 'center' }}>
        {busy ? (
          <CupertinoActivityIndicator size={24} color={colors.selected} />
        ) : (
          <Icon name={scene.icon} size={icon} color={isHighlighted ? colors.text : '#B7C3D3'} />
        )}
      </View>
      <Text strong numberOfLines={2} textAlign="center" fontSize={name} lineHeight={name + 4} color={isHighlighted ? colors.text : '#a8a8a8'}>
        {scene.name}
      </Text>
      <SceneLiquidWaveOverlay
        ref={wave}
        borderRadius={CARD_RADIUS}
        duration={2000}
        holdDuration={0}
        gradient={LIQUID}
        waveHeight={38}
        amplitude={11}
        frequency={2.7}
        speed={1.05}
        blur={10}
      />
      {isMarked && (
        <View
          style={{
            position: 'absolute',
            top: 0,
            right: 0,
            width: badge,
            height: badge,
            borderBottomLeftRadius: badgeCorner,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.selected,
          }}
        >
          <Icon name="check" size={check} />
        </View>
      )}
    </Touchable>
  );
}
