import { createFont, createTamagui } from '@tamagui/core';
import { palette } from '@/lib/colors';
import { fontFamily } from './ui/fontFamily';

/** Sizes are written in points; the kit needs a scale all the same. */
const scale = { 1: 4, 2: 8, 3: 12, 4: 16, 5: 24, 6: 32, true: 16 };

const weights = [400, 500, 600, 700, 800] as const;

/** Each weight is a font file of its own: bold text takes the heading family, never a thickened medium. */
const createFamily = (family: string) =>
  createFont({
    family,
    size: { 1: 12, 2: 14, 3: 16, 4: 20, 5: 28, true: 16 },
    lineHeight: { 1: 16, 2: 20, 3: 22, 4: 26, 5: 34, true: 22 },
    face: Object.fromEntries(weights.map((weight) => [weight, { normal: family }])) as Record<(typeof weights)[number], { normal: string }>,
  });

/** Two themes and nothing that no screen shows: the kit turns every theme into styles before the first one. */
export const config = createTamagui({
  fonts: { body: createFamily(fontFamily.regular), heading: createFamily(fontFamily.bold) },
  tokens: { size: scale, space: scale, radius: scale, zIndex: { true: 0 }, color: {} },
  themes: palette,
  media: {},
  shorthands: {},
  settings: { defaultFont: 'body', onlyAllowShorthands: false, allowedStyleValues: false },
});

type AppConfig = typeof config;

declare module '@tamagui/core' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface TamaguiCustomConfig extends AppConfig {}
}
