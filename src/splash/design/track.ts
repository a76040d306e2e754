const easings = {
  linear: (u: number) => u,
  quadIn: (u: number) => u ** 2,
  quadOut: (u: number) => 1 - (1 - u) ** 2,
  cubicIn: (u: number) => u ** 3,
  cubicOut: (u: number) => 1 - (1 - u) ** 3,
  quartOut: (u: number) => 1 - (1 - u) ** 4,
  quintOut: (u: number) => 1 - (1 - u) ** 5,
  expoOut: (u: number) => (u >= 1 ? 1 : 1 - 2 ** (-10 * u)),
  sineInOut: (u: number) => 0.5 - 0.5 * Math.cos(Math.PI * u),
  cubicInOut: (u: number) => (u < 0.5 ? 4 * u ** 3 : 1 - (2 - 2 * u) ** 3 / 2),
  backOut: (u: number) => 1 + 2.70158 * (u - 1) ** 3 + 1.70158 * (u - 1) ** 2,
};

/** Time in seconds, value, and the easing of the way there from the keyframe before. */
export type Keyframe = readonly [time: number, value: number, easing?: keyof typeof easings];

export const clamp = (value: number, low = 0, high = 1) => Math.min(high, Math.max(low, value));

/** The value of a track at a time; it holds its first and last values outside its keyframes. */
export function track(keyframes: readonly Keyframe[], time: number): number {
  let [fromTime, fromValue] = keyframes[0]!;
  if (time <= fromTime) return fromValue;
  for (const [toTime, toValue, easing = 'linear'] of keyframes.slice(1)) {
    if (time <= toTime) {
      const span = toTime - fromTime;
      const u = span <= 0 ? 1 : clamp((time - fromTime) / span);
      return fromValue + (toValue - fromValue) * easings[easing](u);
    }
    [fromTime, fromValue] = [toTime, toValue];
  }
  return fromValue;
}
