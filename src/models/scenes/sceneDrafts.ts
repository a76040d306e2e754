/*
 * Turns a stored scene into the draft that is edited, and a draft into the request that adds or
 * changes a scene. A draft made from a stored scene carries no category, so the caller has to set
 * one before building a request that needs it. To check what was saved, the stored scene goes
 * through the same conversion first, so that both sides are compared in the same form.
 */
import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import { sceneItemResponseToDraft, type SceneActionDraft, type SceneItemRecord } from './sceneActions';
import { normalizeSceneType, sceneTemplateByTypeOrName } from './sceneTemplates';

export type SceneDetailRecord = {
  homeId?: unknown;
  sceneId?: unknown;
  sceneName?: unknown;
  sceneType?: unknown;
  sceneItemList?: SceneItemRecord[] | null;
};

/** The scene being edited. */
export type SceneDraft = {
  homeId?: string;
  /** Absent for a new scene. */
  sceneId?: string;
  sceneName: string;
  /** The chosen template. */
  activeSceneId: string;
  /** The service's type of that template. */
  sceneType?: string;
  sceneCategory?: string;
  sceneItems: SceneActionDraft[];
};

/**
 * Undefined instead of empty text lets `??` move on to the next choice and keeps the field out of
 * JSON.
 */
const textOrNone = (value: unknown) => toText(value) || undefined;

/**
 * A type "movie_mode;" is stored as "movie_mode" and selects the template "movie". Entries that
 * are not records go before the mapping, so they take up no index.
 */
export function sceneDetailToDraft(detail?: SceneDetailRecord | null): SceneDraft {
  const sceneType = normalizeSceneType(detail?.sceneType);
  const sceneName = toText(detail?.sceneName);
  return {
    homeId: textOrNone(detail?.homeId),
    sceneId: textOrNone(detail?.sceneId),
    sceneName,
    activeSceneId: sceneTemplateByTypeOrName(sceneType, sceneName).id,
    sceneType: sceneType || undefined,
    sceneItems: (detail?.sceneItemList ?? []).filter(isRecord).map(sceneItemResponseToDraft),
  };
}

/** Whether a stored scene does what was sent, in whatever order the service tells it and with whatever it adds. */
export function hasActionsOf(stored: SceneDetailRecord, { sceneItems }: SceneDraft): boolean {
  const actions = sceneDetailToDraft(stored).sceneItems;
  // An action sent without a value accepts whatever value the service stored.
  const isThere = ({ deviceId, controlType, controlValue }: SceneActionDraft) =>
    actions.some(
      (action) => action.deviceId === deviceId && action.controlType === controlType && (controlValue === undefined || action.controlValue === controlValue),
    );
  // Without the comparison of lengths, a stored scene with additional actions would pass too.
  return actions.length === sceneItems.length && sceneItems.every(isThere);
}

type SceneItemRequest = { deviceId: string; actionItemField: string; controlValue?: number };

type SceneAddRequest = { homeId?: string; sceneCategory?: string; sceneType?: string; sceneName: string; sceneItemList: SceneItemRequest[] };

type SceneEditRequest = SceneAddRequest & { sceneId?: string };

/**
 * `isFinite` lets 0 through, but leaves the field out for undefined and NaN.
 */
const sceneActionDraftToSceneItemRequest = ({ deviceId, controlType, controlValue }: SceneActionDraft): SceneItemRequest => ({
  deviceId,
  actionItemField: controlType,
  ...(Number.isFinite(controlValue) && { controlValue }),
});

/**
 * A blank `siteId` counts as none, and the site of the draft is used.
 */
export const sceneDraftToAddRequest = (draft: SceneDraft, siteId?: unknown): SceneAddRequest => ({
  homeId: textOrNone(siteId) ?? textOrNone(draft.homeId),
  sceneCategory: draft.sceneCategory,
  sceneType: normalizeSceneType(draft.sceneType) || undefined,
  sceneName: toText(draft.sceneName),
  sceneItemList: draft.sceneItems.map(sceneActionDraftToSceneItemRequest),
});

export const sceneDraftToEditRequest = (draft: SceneDraft, siteId?: unknown): SceneEditRequest => ({
  ...sceneDraftToAddRequest(draft, siteId),
  sceneId: textOrNone(draft.sceneId),
});
