import { defaultConfig } from '@tamagui/config/v5';
import { animationsReactNative } from '@tamagui/config/v5-rn';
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
    borderColor: '#9b9ba949',
    borderColorHover: '#77778249',
    borderColorFocus: '#77778249',
    borderColorPress: '#77778249',
  },
} as const;

type Scheme = keyof typeof palette;

function borders(scheme: Scheme) {
  const { borderColor, borderColorHover, borderColorFocus, borderColorPress } = palette[scheme];
  return { borderColor, borderColorHover, borderColorFocus, borderColorPress };
}

const kitThemes = defaultConfig.themes;

/** The kit's sub-themes keep their own colours but share the borders of the scheme they belong to. */
const subThemes = Object.fromEntries(
  Object.entries(kitThemes).map(([name, theme]) => [name, { ...theme, ...borders(name.startsWith('dark') ? 'dark' : 'light') }]),
) as typeof kitThemes;

const themes = {
  ...subThemes,
  dark: { ...kitThemes.dark, ...palette.dark },
  light: { ...kitThemes.light, ...palette.light },
};

const { body, heading } = defaultConfig.fonts;
const weights = [400, 500, 600, 700, 800] as const;

/** Each weight is a font file of its own: bold text takes the heading family, never a thickened medium. */
const face = (family: string) => Object.fromEntries(weights.map((weight) => [weight, { normal: family }])) as Record<(typeof weights)[number], { normal: string }>;

export const config = createTamagui({
  ...defaultConfig,
  animations: animationsReactNative,
  fonts: {
    body: createFont({ ...body, family: 'Inter', face: face('Inter') }),
    heading: createFont({ ...heading, family: 'InterBold', face: face('InterBold') }),
  },
  themes,
  // Full property names and plain colour texts are allowed beside the kit's short names and tokens.
  settings: { ...defaultConfig.settings, onlyAllowShorthands: false, allowedStyleValues: false },
});

type AppConfig = typeof config;

declare module '@tamagui/core' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface TamaguiCustomConfig extends AppConfig {}
}
