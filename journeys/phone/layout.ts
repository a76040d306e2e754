import Yoga, { Align, Display, Edge, Errata, FlexDirection, Gutter, Justify, MeasureMode, Overflow, PositionType, Wrap, type Node } from 'yoga-layout';

/** What the versions of a view share: React makes a new version for each change. */
export type Family = {
  tag: number;
  name: string;
  handle: unknown;
  layout?: { x: number; y: number; width: number; height: number; pageX: number; pageY: number };
  /** Props that worklets have set since. */
  animated?: Record<string, unknown>;
};
export type View = { family: Family; props: Record<string, unknown>; children: View[] };

export type Screen = { width: number; height: number; scale: number; insets: { top: number; right: number; bottom: number; left: number } };

const lengths = ['Width', 'Height', 'MinWidth', 'MinHeight', 'MaxWidth', 'MaxHeight', 'FlexBasis', 'FlexGrow', 'FlexShrink', 'Flex', 'AspectRatio'];
const sides = ['Left', 'Top', 'Right', 'Bottom', 'Start', 'End'] as const;
const edges: Record<string, Edge> = {
  ...Object.fromEntries(sides.map((side) => [side, Edge[side]])),
  Horizontal: Edge.Horizontal,
  Vertical: Edge.Vertical,
  '': Edge.All,
};
const gaps = { gap: Gutter.All, columnGap: Gutter.Column, rowGap: Gutter.Row };
const words: Record<string, [setter: string, values: Record<string, string | number>]> = {
  flexDirection: ['FlexDirection', FlexDirection],
  justifyContent: ['JustifyContent', Justify],
  alignItems: ['AlignItems', Align],
  alignSelf: ['AlignSelf', Align],
  alignContent: ['AlignContent', Align],
  flexWrap: ['FlexWrap', Wrap],
  display: ['Display', Display],
  overflow: ['Overflow', Overflow],
  position: ['PositionType', PositionType],
};
const propOf = (name: string) => name[0]!.toLowerCase() + name.slice(1);
/** "space-between" is SpaceBetween there, "nowrap" NoWrap. */
const wordOf = (values: Record<string, string | number>, word: string) =>
  values[Object.keys(values).find((name) => name.toLowerCase() === word.replaceAll('-', ''))!];

/** The height of the native bar above a screen. */
const BAR = 56;
const isBar = ({ family }: View) => family.name === 'RNSScreenStackHeaderConfig';

const isWide = (letter: string) => letter > '\u2e7f';

/** About as large as the phone draws a text; a line breaks anywhere. */
function measureText({ family, props, children }: View, room: number) {
  const read = (view: View): string => (typeof view.props.text === 'string' ? view.props.text : view.children.map(read).join(''));
  const text = family.name === 'AndroidTextInput' ? String(props.text || props.placeholder || ' ') : children.map(read).join('');
  const fontSize = Number(props.fontSize ?? 14);
  const paragraphs = text.split('\n').map((line) => [...line].reduce((sum, letter) => sum + fontSize * (isWide(letter) ? 1 : 0.55), 0));
  const lines = paragraphs.reduce((sum, length) => sum + Math.max(1, Math.ceil(length / room)), 0);
  const shown = Math.min(lines, Number(props.numberOfLines) || Infinity);
  return { width: Math.min(room, Math.max(...paragraphs)), height: shown * Number(props.lineHeight ?? fontSize * 1.2) };
}

/** Gives the views their places with React Native's own layout engine, and yields them, parents first: the order in which a phone tells them. */
export function layOut(views: View[], screen: Screen, shownIn: (view: View) => View[]) {
  const config = Yoga.Config.create();
  config.setPointScaleFactor(screen.scale);
  // React Native keeps to the engine's former rules, for instance for percentages of a view with padding.
  config.setErrata(Errata.All);
  const nodes = new Map<View, Node>();

  function toNode(view: View): Node {
    const { family, children } = view;
    const props: Record<string, unknown> = { ...view.props, ...family.animated };
    const node = Yoga.Node.create(config);
    nodes.set(view, node);
    const set = (name: string, value: unknown, ...edge: number[]) => {
      const setters = node as unknown as Record<string, (...given: unknown[]) => void>;
      if (value !== undefined && value !== null) setters[`set${name}`]!(...edge, value);
    };
    for (const name of lengths) set(name, props[propOf(name)]);
    for (const [suffix, edge] of Object.entries(edges)) {
      set('Margin', props[`margin${suffix}`], edge);
      set('Padding', props[`padding${suffix}`], edge);
      set('Border', props[`border${suffix}Width`], edge);
    }
    for (const side of sides) set('Position', props[propOf(side)] ?? props.inset, Edge[side]);
    for (const [prop, gutter] of Object.entries(gaps)) set('Gap', props[prop], gutter);
    for (const [prop, [name, values]] of Object.entries(words)) if (props[prop]) set(name, wordOf(values, String(props[prop])));

    // ---- what some native views decide by themselves
    if (isBar(view)) {
      set('Height', screen.insets.top + BAR);
      set('Padding', screen.insets.top, Edge.Top);
    }
    if (family.name === 'RNSScreen' && shownIn(view).some((child) => isBar(child) && !child.props.translucent)) {
      set('Padding', screen.insets.top + BAR, Edge.Top);
    }
    if (family.name === 'RCTModalHostView') {
      set('PositionType', PositionType.Absolute);
      set('Width', screen.width);
      set('Height', screen.height);
    }
    if (family.name === 'RCTText' || family.name === 'AndroidTextInput') {
      node.setMeasureFunc((width, mode) => measureText(view, mode === MeasureMode.Undefined ? Infinity : width));
    } else if (!family.name.startsWith('RNSVG')) {
      children.forEach((child, index) => node.insertChild(toNode(child), index));
    }
    return node;
  }

  const placed: { view: View; isNew: boolean; isMoved: boolean }[] = [];
  const place = (view: View, left: number, top: number) => {
    const node = nodes.get(view)!;
    const { left: x, top: y, width, height } = node.getComputedLayout();
    const old = view.family.layout;
    const layout = { x, y, width, height, pageX: left + x, pageY: top + y };
    view.family.layout = layout;
    placed.push({ view, isNew: !old, isMoved: !old || (['x', 'y', 'width', 'height'] as const).some((name) => old[name] !== layout[name]) });
    if (node.getChildCount() > 0) for (const child of view.children) place(child, layout.pageX, layout.pageY);
  };
  const root = Yoga.Node.create(config);
  views.forEach((view, index) => root.insertChild(toNode(view), index));
  root.calculateLayout(screen.width, screen.height);
  for (const view of views) place(view, 0, 0);
  root.freeRecursive();
  config.free();
  return placed;
}
