/**
 * For the `onLayout` of a long list. Browsers tell one that is covered while it still scrolls that it stands at its top, and it draws what is there:
 * back in view, it hears where it stands.
 */
export function tellPlace({ nativeEvent }: { nativeEvent: object }) {
  const { target } = nativeEvent as { target?: Partial<HTMLElement> };
  target?.dispatchEvent?.(new Event('scroll'));
}
