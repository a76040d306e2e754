import type { ComponentProps } from 'react';
import { useLetterScale } from './letterScale';
import { Text } from './Text';

export type FittingTextProps = ComponentProps<typeof Text> & { fontSize: number; minimumFontSize: number };

/** A text that must not be cut: in a narrow place its letters get smaller, down to this size. */
export function FittingText({ minimumFontSize, numberOfLines = 1, ...props }: FittingTextProps) {
  const largest = props.fontSize * useLetterScale();
  return <Text {...props} numberOfLines={numberOfLines} adjustsFontSizeToFit minimumFontScale={Math.min(1, minimumFontSize / largest)} />;
}
