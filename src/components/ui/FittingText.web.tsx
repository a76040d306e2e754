import { useLayoutEffect, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import type { FittingTextProps } from './FittingText';
import { Text } from './Text';

/** Browsers don't shrink letters by themselves: each size is tried until everything can be seen. */
export function FittingText({ fontSize, minimumFontSize, numberOfLines = 1, children, ...props }: FittingTextProps) {
  const text = useRef<HTMLElement>(null);
  const { width } = useWindowDimensions();
  const [fit, setFit] = useState({ key: '', size: fontSize });
  useLayoutEffect(() => {
    const { current } = text;
    if (!current) return;
    const key = [current.textContent, current.parentElement?.clientWidth, width, fontSize].join('|');
    const isCut = current.scrollWidth > current.clientWidth || current.scrollHeight > current.clientHeight + 1;
    if (fit.key !== key && fit.size !== fontSize) setFit({ key, size: fontSize });
    else if (isCut && fit.size > minimumFontSize) setFit({ key, size: Math.max(minimumFontSize, fit.size - 1) });
  }, [children, width, fontSize, minimumFontSize, fit]);
  return (
    <Text {...props} ref={text as never} numberOfLines={numberOfLines} fontSize={fit.size}>
      {children}
    </Text>
  );
}
