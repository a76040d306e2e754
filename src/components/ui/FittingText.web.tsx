import { useLayoutEffect, useRef } from 'react';
import { useWindowDimensions } from 'react-native';
import { getFittingLines } from './inside/fittingLines';
import type { FittingTextProps } from './FittingText';
import { Text } from './Text';

const isCut = ({ scrollWidth, clientWidth, scrollHeight, clientHeight }: HTMLElement) => scrollWidth > clientWidth || scrollHeight > clientHeight + 1;

/** Browsers don't shrink letters by themselves: each size is tried until everything can be seen. */
export function FittingText({ fontSize, minimumFontSize, numberOfLines = 1, ...props }: FittingTextProps) {
  const text = useRef<HTMLElement>(null);
  // Drawn anew, and so measured anew, when the window changes.
  useWindowDimensions();
  // Without a state of its own: its place may be as wide as the text, and each would wait for the other for ever.
  useLayoutEffect(() => {
    const { current } = text;
    if (!current) return;
    let size = fontSize;
    current.style.fontSize = `${size}px`;
    while (size > minimumFontSize && isCut(current)) {
      size = Math.max(minimumFontSize, size - 1);
      current.style.fontSize = `${size}px`;
    }
  });
  return <Text {...props} ref={text as never} numberOfLines={getFittingLines(props.children, numberOfLines)} fontSize={fontSize} />;
}
