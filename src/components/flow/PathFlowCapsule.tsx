import { memo, useMemo, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { FlowLights } from './FlowLights';
import { buildPathPoints, buildSegments, scalePoints, straighten, type Curve, type Point } from './geometry';
import { useFlowAnimationClock, type FlowClock } from './motion';

type PathFlowCapsuleProps = {
  /** The corners of the path; a capsule runs "forward" from the first. */
  points: readonly Point[];
  beziers?: readonly Curve[];
  /** Points taken on each curve. */
  samples?: number;
  viewBoxWidth: number;
  viewBoxHeight: number;
  /** "none" stretches the path over the box. */
  preserveAspectRatio?: string;
  transformTranslate?: { dx: number; dy: number };
  containerStyle?: StyleProp<ViewStyle>;
  /** Milliseconds of one pass. */
  speedMs?: number;
  direction?: 'forward' | 'reverse';
  color?: string;
  /** The capsule's length as a share of the box's width. */
  widthRatio?: number;
  /** In units of the path. */
  strokeWidth?: number;
  /** For a capsule without a shared clock. */
  animationEnabled?: boolean;
  animationClock?: FlowClock;
};

const SHORTEST = 8;
/** Pixels by which nobody sees a corner. */
const TOLERANCE = 0.2;

/** A box of a fixed size needs no second look; any other is measured first. */
function readSize(style: StyleProp<ViewStyle>) {
  const { width, height } = StyleSheet.flatten(style) ?? {};
  return typeof width === 'number' && typeof height === 'number' ? { width, height } : { width: 0, height: 0 };
}

/** A light that runs along a path, pass after pass: energy that flows. */
export const PathFlowCapsule = memo(function PathFlowCapsule({
  points,
  beziers,
  samples = 8,
  viewBoxWidth,
  viewBoxHeight,
  preserveAspectRatio = 'xMidYMid meet',
  transformTranslate: { dx, dy } = { dx: 0, dy: 0 },
  containerStyle,
  speedMs = 2000,
  direction = 'forward',
  color = '#1e90ff',
  widthRatio = 0.16,
  strokeWidth = 2,
  animationEnabled = true,
  animationClock,
}: PathFlowCapsuleProps) {
  const [{ width, height }, setSize] = useState(() => readSize(containerStyle));
  const ownClock = useFlowAnimationClock(!animationClock && animationEnabled);
  const line = useMemo(() => {
    const drawn = buildPathPoints(points, beziers, samples, { x: dx, y: dy });
    const scaled = straighten(scalePoints(drawn, width, height, viewBoxWidth, viewBoxHeight, preserveAspectRatio), TOLERANCE);
    return buildSegments(direction === 'forward' ? scaled : scaled.reverse());
  }, [points, beziers, samples, dx, dy, width, height, viewBoxWidth, viewBoxHeight, preserveAspectRatio, direction]);
  return (
    <View
      pointerEvents="none"
      style={containerStyle}
      onLayout={({ nativeEvent: { layout } }) => {
        if (Math.abs(layout.width - width) >= 0.5 || Math.abs(layout.height - height) >= 0.5) setSize(layout);
      }}
    >
      {width > 0 && height > 0 && line.total > 0 && (
        <FlowLights
          line={line}
          clock={animationClock ?? ownClock}
          color={color}
          width={strokeWidth * Math.min(width / viewBoxWidth, height / viewBoxHeight)}
          length={Math.max(SHORTEST, width * widthRatio)}
          period={Math.max(1, speedMs)}
        />
      )}
    </View>
  );
});
