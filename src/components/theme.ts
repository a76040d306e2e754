import { createFont, createTamagui } from '@tamagui/core';

/** The app's palette. Eight hexadecimal digits carry the alpha last. */
const palette = {
  dark: {
    systemBackground: '#000000FF',
    secondarySystemBackground: '#1C1C1EFF',
    tertiarySystemBackground: '#2C2C2EFF',
    systemGroupedBackground: '#000000FF',
    secondarySystemGroupedBackground: '#1C1C1EFF',
    tertiarySystemGroupedBackground: '#2C2C2EFF',
    label: '#FFFFFFFF',
    secondaryLabel: '#EBEBF599',
    tertiaryLabel: '#EBEBF54D',
    quaternaryLabel: '#EBEBF52E',
    placeholderText: '#EBEBF54D',
    separator: '#54545899',
    opaqueSeparator: '#38383AFF',
    systemBlue: '#0A84FFFF',
    systemGreen: '#30D158FF',
    systemOrange: '#FF9F0AFF',
    systemRed: '#FF453AFF',
    systemPurple: '#BF5AF2FF',
    systemTeal: '#64D2FFFF',
    menuBg: '#1f1f22ff',
    engineerPrimary: '#1678C8',
    engineerPrimaryLinear1: '#3b8bdb',
    engineerPrimaryLinear2: '#2563eb',
    engineerDanger: '#ff4d4f',
    engineerOverlayBackground: 'rgba(0,0,0,0.45)',
    engineerOnline: '#30D158FF',
    engineerUncompletedBg: '#3a3a3c',
    engineerUncompleted: '#8E8E93',
    engineerUncompletedLine: '#48484a',
    engineerCancelButton: '#48484a',
    background: '#1f1f22ff',
    color: '#FFFFFF',
    blue10: '#3b9eff',
    red10: '#ec5d5e',
    gray6: '#3a3a3a',
    shadow6: 'rgba(0,0,0,0.8)',
    borderColor: 'rgba(60, 60, 60, 0.6)',
    borderColorHover: '#5f5f5f99',
    borderColorFocus: '#5f5f5f99',
    borderColorPress: '#5f5f5f99',
  },
  light: {
    systemBackground: '#FFFFFFFF',
    secondarySystemBackground: '#F2F2F7FF',
    tertiarySystemBackground: '#FFFFFFFF',
    systemGroupedBackground: '#F2F2F7FF',
    secondarySystemGroupedBackground: '#FFFFFFFF',
    tertiarySystemGroupedBackground: '#F2F2F7FF',
    label: '#000000FF',
    secondaryLabel: '#3C3C4399',
    tertiaryLabel: '#3C3C434D',
    quaternaryLabel: '#3C3C432E',
    placeholderText: '#3C3C434D',
    separator: '#3C3C4349',
    opaqueSeparator: '#C6C6C8FF',
    systemBlue: '#007AFFFF',
    systemGreen: '#34C759FF',
    systemOrange: '#FF9500FF',
    systemRed: '#FF3B30FF',
    systemPurple: '#AF52DEFF',
    systemTeal: '#5AC8FAFF',
    menuBg: '#f7f7f9',
    engineerPrimary: '#1678C8',
    engineerPrimaryLinear1: '#3b8bdb',
    engineerPrimaryLinear2: '#2563eb',
    engineerDanger: '#ff4d4f',
    engineerOverlayBackground: 'rgba(0,0,0,0.45)',
    engineerOnline: '#34C759FF',
    engineerUncompletedBg: '#E5E5EA',
    engineerUncompleted: '#8E8E93',
    engineerUncompletedLine: '#D1D1D6',
    engineerCancelButton: '#AEAEB2',
    background: '#f7f7f9',
    color: '#050505',
    blue10: '#0588f0',
    red10: '#dc3e42',
    gray6: '#d9d9d9',
    shadow6: 'rgba(0,0,0,0.44)',
    borderColor: '#9b9ba949',
    borderColorHover: '#77778249',
    borderColorFocus: '#77778249',
    borderColorPress: '#77778249',
  },
} as const;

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
  fonts: { body: createFamily('Inter'), heading: createFamily('InterBold') },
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
