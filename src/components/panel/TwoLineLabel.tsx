import { Text } from '../ui/Text';

type Props = { text: string; fontSize: number; minimumFontSize: number; lineHeight: number; color: string; bold?: boolean };

/** A name on at most two lines; on phones it shrinks to fit. */
export const TwoLineLabel = ({ text, minimumFontSize, bold = false, ...look }: Props) => (
  <Text {...look} strong={bold} textAlign="center" numberOfLines={2} adjustsFontSizeToFit minimumFontScale={minimumFontSize / look.fontSize}>
    {text}
  </Text>
);
