import type { ComponentProps } from 'react';
import { Text } from './Text';

export type FittingTextProps = ComponentProps<typeof Text> & { fontSize: number; minimumFontSize: number };

/** A text that must not be cut: in a narrow place its letters get smaller, down to this size. */
export const FittingText = ({ minimumFontSize, numberOfLines = 1, ...props }: FittingTextProps) => (
  <Text {...props} numberOfLines={numberOfLines} adjustsFontSizeToFit minimumFontScale={minimumFontSize / props.fontSize} />
);
