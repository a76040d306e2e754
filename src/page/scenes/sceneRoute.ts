import { useTextParams } from '@/hooks/useTextParams';
import { firstText } from '@/lib/read';
import { useSelectedSiteId } from '@/stores/site';

type Name = 'mode' | 'sceneId' | 'sceneName' | 'activeSceneId' | 'sceneType' | 'sceneCategory' | 'sceneItems' | 'homeId';
export type SceneParams = Partial<Record<Name, string>>;

/** The scene that is being edited travels in the address, from the form to its choosers and back. */
export function useSceneParams(): SceneParams & { homeId: string } {
  const params = useTextParams<Name>();
  const selected = useSelectedSiteId();
  return { ...params, homeId: firstText(params.homeId, selected) };
}
