import { useLayoutEffect, useRef } from 'react';
import { useWindowDimensions } from 'react-native';
import { getFittingLines } from './inside/fittingLines';
import type { FittingTextProps } from './FittingText';
import { Text } from './Text';

/** The smallest part of a point that browsers lay out. */
const GRAIN = 1 / 64;

/** An element tells its widths in whole points, but a word that is a quarter too wide is cut as well. */
function isCut(element: HTMLElement): boolean {
  const words = document.createRange();
  words.selectNodeContents(element);
  const isTooWide = words.getBoundingClientRect().width > element.getBoundingClientRect().width + GRAIN;
  return isTooWide || element.scrollHeight > element.clientHeight + 1;
}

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
