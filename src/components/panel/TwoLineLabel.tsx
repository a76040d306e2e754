import { FittingText } from '../ui/FittingText';

type Props = { text: string; fontSize: number; minimumFontSize: number; lineHeight: number; color: string; bold?: boolean };

/** A name on at most two lines, in smaller letters where it needs them. */
export const TwoLineLabel = ({ text, bold = false, ...look }: Props) => (
  <FittingText {...look} strong={bold} textAlign="center" numberOfLines={2}>
    {text}
  </FittingText>
);
