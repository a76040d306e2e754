import type { ComponentProps } from 'react';
import { getFittingLines } from './inside/fittingLines';
import { useLetterScale } from './letterScale';
import { Text } from './Text';

type TextProps = Omit<ComponentProps<typeof Text>, 'numberOfLines'>;

export type FittingTextProps = TextProps & { fontSize: number; minimumFontSize: number; numberOfLines?: number };

/** A text that must neither be cut nor break within a word: in a narrow place its letters get smaller, down to this size. */
export function FittingText({ minimumFontSize, numberOfLines = 1, ...props }: FittingTextProps) {
  const largest = props.fontSize * useLetterScale();
  return (
    <Text
      {...props}
      numberOfLines={getFittingLines(props.children, numberOfLines)}
      adjustsFontSizeToFit
      minimumFontScale={Math.min(1, minimumFontSize / largest)}
    />
  );
}
