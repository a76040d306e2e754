import { toText } from '@/lib/text';
import { normalizeSceneType, sceneTemplateByTypeOrName, sceneTemplateLabel, type SceneIcon } from './sceneTemplates';

export const SECURITY_SCENE_TYPE = 'security';
export const ARMED_SCENE_TYPE = 'armed';
export const DISARM_SCENE_TYPE = 'Disarm';

export const SECURITY_SCENE_ICONS: Record<string, SceneIcon> = {
  [ARMED_SCENE_TYPE]: 'shield-lock-outline',
  [DISARM_SCENE_TYPE]: 'shield-off-outline',
};

export type SceneListRecord = {
  sceneId?: unknown;
  sceneName?: unknown;
  sceneType?: unknown;
  sceneCategory?: unknown;
  lastScene?: unknown;
  sceneExecuteStatus?: unknown;
};

/** A scene as a tile or a row. */
export type SceneCardItem = {
  id: string;
  name: string;
  icon: SceneIcon;
  /** The scene of the site that ran last. */
  lastScene: boolean;
  sceneExecuteStatus?: unknown;
  sceneType?: string;
  sceneCategory?: string;
};

export const isSecurityScene = (category: unknown) => toText(category) === SECURITY_SCENE_TYPE;

export const isLastScene = (value: unknown) => value === true || value === 1 || value === '1' || value === 'true';

export function mapSceneListToSceneCards(list: SceneListRecord[], t?: (key: string) => string): SceneCardItem[] {
  return list.map((entry, index) => {
    const sceneType = normalizeSceneType(entry.sceneType);
    const sceneCategory = toText(entry.sceneCategory);
    const sceneName = toText(entry.sceneName);
    const template = sceneTemplateByTypeOrName(sceneType, sceneName);
    const isTemplateName = sceneName === template.id || sceneName === template.name;
    const securityIcon = isSecurityScene(sceneCategory) ? SECURITY_SCENE_ICONS[sceneType] : undefined;
    return {
      id: toText(entry.sceneId) || sceneName || `scene-${index}`,
      name: (isTemplateName ? sceneTemplateLabel(template.id, t) : sceneName) || '--',
      icon: securityIcon ?? template.icon,
      lastScene: isLastScene(entry.lastScene),
      sceneExecuteStatus: entry.sceneExecuteStatus,
      ...(sceneType && { sceneType }),
      ...(sceneCategory && { sceneCategory }),
    };
  });
}

const noActionWords = ['未配置', '无动作', '没有动作', '未添加动作', '添加设备动作', 'not configured', 'no action'];

/** Whether a run failed because the scene has no actions yet. */
export function isSceneNotConfiguredError(message: unknown, code: unknown): boolean {
  const text = toText(message).toLowerCase();
  return toText(code) === '024' || noActionWords.some((word) => text.includes(word));
}
