import { toText } from '@/lib/text';
import type { SceneCategory, SceneRecord } from '@/services/api/scenes';
import {
  SCENE_TYPE_TEMPLATE_IDS,
  normalizeSceneType,
  sceneTemplateByIdOrName,
  sceneTemplateByTypeOrName,
  sceneTemplateLabel,
  SCENES,
  type SceneIcon,
} from './sceneTemplates';

const SECURITY_SCENE_TYPE = 'security';
const ARMED_SCENE_TYPE = 'armed';
const DISARM_SCENE_TYPE = 'Disarm';

const SECURITY_SCENE_ICONS: ReadonlyMap<string, SceneIcon> = new Map([
  [ARMED_SCENE_TYPE, 'shield-lock-outline'],
  [DISARM_SCENE_TYPE, 'shield-off-outline'],
]);

export const getSecuritySceneIconByType = (sceneType: unknown) => SECURITY_SCENE_ICONS.get(toText(sceneType));

/** A scene as a tile or a row. */
export type SceneCardItem = {
  /** Tells the cards of a list apart. */
  id: string;
  /** What calls name the scene by; a card without it can be shown but neither run nor changed. */
  sceneId?: string;
  name: string;
  icon: SceneIcon;
  /** Both mark the scene of the site that ran last. */
  active: boolean;
  lastScene: boolean;
  sceneExecuteStatus?: unknown;
  sceneType?: string;
  sceneCategory?: string;
};

export const isSecurityScene = (category: unknown) => toText(category) === SECURITY_SCENE_TYPE;

/** The icon of a scene in its form, where the user may be choosing another. */
export const resolveSceneFormIcon = (sceneCategory: unknown, sceneType: unknown, fallback: SceneIcon): SceneIcon =>
  (isSecurityScene(sceneCategory) && getSecuritySceneIconByType(sceneType)) || fallback;

const isLastScene = (value: unknown) => value === true || value === 1 || value === '1' || value === 'true';

export function mapSceneListToSceneCards(list: SceneRecord[], t?: (key: string) => string): SceneCardItem[] {
  return list.map((entry, index) => {
    const sceneType = normalizeSceneType(entry.sceneType);
    const sceneCategory = toText(entry.sceneCategory);
    const sceneName = toText(entry.sceneName);
    const template = sceneTemplateByTypeOrName(sceneType, sceneName);
    const isTemplateName = sceneName === template.id || sceneName === template.name;
    const sceneId = toText(entry.sceneId);
    const hasRunLast = isLastScene(entry.lastScene);
    return {
      id: sceneId || sceneName || `scene-${index}`,
      ...(sceneId && { sceneId }),
      name: (isTemplateName ? sceneTemplateLabel(template.id, t) : sceneName) || '--',
      icon: resolveSceneFormIcon(sceneCategory, sceneType, template.icon),
      active: hasRunLast,
      lastScene: hasRunLast,
      sceneExecuteStatus: entry.sceneExecuteStatus,
      ...(sceneType && { sceneType }),
      ...(sceneCategory && { sceneCategory }),
    };
  });
}

type SceneRecommendRecord = { type?: unknown; sceneName?: unknown };

export type SceneRecommendCard = Pick<SceneCardItem, 'id' | 'name' | 'icon' | 'sceneType'>;

/** The scenes that the service recommends; only its own types name a template. */
export function mapSceneRecommendListToSceneCards(list: SceneRecommendRecord[], t?: (key: string) => string): SceneRecommendCard[] {
  return list.map((entry, index) => {
    const sceneType = normalizeSceneType(entry.type);
    const sceneName = toText(entry.sceneName);
    const template = SCENES.find(({ id }) => id === SCENE_TYPE_TEMPLATE_IDS.get(sceneType));
    return {
      id: template?.id || sceneName || sceneType || `scene-recom-${index}`,
      name: (template ? sceneTemplateLabel(template.id, t) : sceneName) || '--',
      icon: (template ?? sceneTemplateByIdOrName(sceneName)).icon,
      ...(sceneType && { sceneType }),
    };
  });
}

/** Arming and disarming have a tab of their own. */
export const splitSceneCardsByTab = <T extends Pick<SceneCardItem, 'sceneCategory'>>(cards: readonly T[]) => ({
  homeCards: cards.filter(({ sceneCategory }) => !isSecurityScene(sceneCategory)),
  securityCards: cards.filter(({ sceneCategory }) => isSecurityScene(sceneCategory)),
});

export const sceneConfigTabToSceneCategory = (tab: unknown): SceneCategory => (tab === SECURITY_SCENE_TYPE ? SECURITY_SCENE_TYPE : 'smart_home');

/** The category under which a scene is changed; without one it belongs to the smart home. */
export const toSceneCategory = (category: unknown): SceneCategory => (category === 'security' || category === 'automation' ? category : 'smart_home');

const noActionWords = ['未配置', '无动作', '没有动作', '未添加动作', '添加设备动作', 'not configured', 'no action'];

/** Whether a run failed because the scene has no actions yet. */
export function isSceneNotConfiguredError(message: unknown, code: unknown): boolean {
  const text = toText(message).toLowerCase();
  return toText(code) === '024' || noActionWords.some((word) => text.includes(word));
}
