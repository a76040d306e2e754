/** The app's palette. Eight hexadecimal digits carry the alpha last. */
export const palette = {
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

const { dark } = palette;

/** Six digits: whoever draws it fainter appends the alpha. */
const opaque = (color: string) => color.slice(0, 7);

/**
 * Colours by what they say. Screens name a role; only drawings and colours that stand for one thing
 * (a charging state, a kind of energy) have values of their own, in one table beside what they draw.
 */
export const colors = {
  text: '#FFFFFF',
  textQuiet: dark.secondaryLabel,
  textFaint: dark.tertiaryLabel,

  accent: opaque(dark.systemBlue),
  good: opaque(dark.systemGreen),
  warning: opaque(dark.systemOrange),
  bad: opaque(dark.systemRed),
  /** The words of what takes something away. */
  remove: '#FF6961',
  /** Off, offline, unknown: neither good nor bad. */
  quiet: '#8E96A3',
  /** A switch that is off, a pictogram that can't be touched. */
  off: dark.engineerUncompletedLine,
  /** What stands out on a card: a figure, a small control, the sign that it loads. */
  highlight: '#4DA3FF',
  /** The tab, the room or the scene in use. */
  selected: '#0085FF',
  /** The choice among periods, series and modes: its words, its outline and its ground. */
  chosen: '#4DB1FF',
  chosenLine: '#1297FF',
  chosenGround: 'rgba(18,151,255,0.15)',
  /** Pictograms beside words. */
  pictogram: '#8FB8E8',

  page: opaque(dark.systemBackground),
  card: 'rgba(255,255,255,0.06)',
  raised: 'rgba(255,255,255,0.14)',
  pressed: 'rgba(255,255,255,0.08)',
  sheet: '#1B2430',
  menu: '#2D3037',
  line: 'rgba(255,255,255,0.12)',
  scrim: 'rgba(0,0,0,0.64)',
} as const;
