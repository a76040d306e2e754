import { styled, Text as KitText } from '@tamagui/core';
import { MAX_LETTER_SCALE } from './letterScale';

const tabular: 'tabular-nums'[] = ['tabular-nums'];

const bold = { fontFamily: '$heading', fontWeight: '700' } as const;

/** The app's type scale. `figures` aligns numbers in columns. */
export const Text = styled(KitText, {
  fontFamily: '$body',
  color: '$label',
  fontSize: 16,
  lineHeight: 22,
  fontWeight: '400',
  textAlign: 'left',
  maxFontSizeMultiplier: MAX_LETTER_SCALE,
  // Above a card's drawn ground, also in browsers.
  position: 'relative',

  variants: {
    kind: {
      display: { fontSize: 28, lineHeight: 34, ...bold },
      title: { fontSize: 20, lineHeight: 26, ...bold },
      body: { fontSize: 16, lineHeight: 22 },
      label: { fontSize: 14, lineHeight: 20 },
      caption: { fontSize: 12, lineHeight: 16 },
    },
    tone: {
      primary: { color: '$label' },
      secondary: { color: '$secondaryLabel' },
      accent: { color: '$systemBlue' },
      danger: { color: '$engineerDanger' },
    },
    strong: { true: bold },
    figures: { true: { fontVariant: tabular } },
  } as const,
});
