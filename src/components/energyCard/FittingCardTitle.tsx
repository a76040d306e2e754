import { FittingText } from '@/components/ui/FittingText';

export const CARD_TITLE_SIZE = 18;

/** A title on one line, smaller where it would not fit. */
export const FittingCardTitle = ({ title, minimumSize }: { title: string; minimumSize: number }) => (
  <FittingText role="heading" aria-level={2} strong fontSize={CARD_TITLE_SIZE} minimumFontSize={minimumSize} lineHeight={24}>
    {title}
  </FittingText>
);
