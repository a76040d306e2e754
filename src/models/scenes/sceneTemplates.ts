import { toText } from '@/lib/text';

export { readNumber as normalizeNumber } from '@/lib/read';
export { toText as normalizeText } from '@/lib/text';

type Translate = (key: string) => string;

/** The ready-made scenes, with the names that the service stores and the types under which it knows them. */
export const SCENES = [
  { id: 'home', name: '回家模式', type: 'return_home', icon: 'home-import-outline' },
  { id: 'away', name: '离家模式', type: 'leave_home', icon: 'home-export-outline' },
  { id: 'guest', name: '会客模式', type: 'guest_mode', icon: 'account-group-outline' },
  { id: 'movie', name: '观影模式', type: 'movie_mode', icon: 'movie-open-outline' },
  { id: 'reading', name: '休闲阅读', type: 'reading_mode', icon: 'book-open-variant' },
  { id: 'party', name: '派对娱乐', type: 'party_mode', icon: 'party-popper' },
  { id: 'nap', name: '午休小憩', type: 'nap_mode', icon: 'sofa-outline' },
  { id: 'before-sleep', name: '睡前模式', type: 'before_sleep_mode', icon: 'weather-night' },
  { id: 'sleep', name: '睡眠模式', type: 'sleep_mode', icon: 'bed-outline' },
  { id: 'night-wake', name: '起夜模式', type: 'night_mode', icon: 'lightbulb-night-outline' },
  { id: 'wake-up', name: '起床模式', type: 'wake_up_mode', icon: 'weather-sunset-up' },
  { id: 'other', name: '其他', type: 'other', icon: 'star-outline' },
] as const;

type SceneTemplate = (typeof SCENES)[number];
export type SceneIcon = SceneTemplate['icon'] | 'shield-lock-outline' | 'shield-off-outline';

/** The template behind each type of scene that the service knows. */
export const SCENE_TYPE_TEMPLATE_IDS: ReadonlyMap<string, SceneTemplate['id']> = new Map(SCENES.map(({ type, id }) => [type, id]));

const FALLBACK = SCENES[SCENES.length - 1]!;

/** Some services close the type with a separator. */
export const normalizeSceneType = (value: unknown) => toText(value).replace(/[;,，；]+$/, '');

export function sceneTemplateByIdOrName(value: unknown): SceneTemplate {
  const text = toText(value);
  return SCENES.find(({ id, name }) => id === text || name === text) ?? FALLBACK;
}

export function sceneTemplateByTypeOrName(sceneType: unknown, sceneName: unknown): SceneTemplate {
  const key = normalizeSceneType(sceneType);
  const idOrName = SCENE_TYPE_TEMPLATE_IDS.get(key) ?? key;
  return SCENES.find(({ id, name }) => id === idOrName || name === idOrName) ?? sceneTemplateByIdOrName(sceneName);
}

export function sceneTemplateLabel(idOrName: unknown, t?: Translate): string {
  const { id, name } = sceneTemplateByIdOrName(idOrName);
  return t?.(`scene.templates.${id}`) || name;
}

/** The name of a scene that gets another template. A typed one stays; that of the former template was never typed, shown or stored. */
export function nameByTemplate(typedName: unknown, formerId: string, templateName: string, t?: Translate): string {
  const typed = toText(typedName);
  const given = formerId ? [formerId, sceneTemplateLabel(formerId), sceneTemplateLabel(formerId, t)] : [];
  return typed === '' || given.includes(typed) ? templateName : typed;
}
