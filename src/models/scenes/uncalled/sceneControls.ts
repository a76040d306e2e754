import { toText } from '@/lib/text';

/** The control last chosen for each device type and each device. */
type SceneControlSelection = Readonly<Record<string, string>>;

export const readSceneActionControlSelection = (selection: SceneControlSelection, key: string) => toText(selection[key]);

export function storeSceneActionControlSelection(selection: SceneControlSelection, key: string, controlType: unknown): SceneControlSelection {
  const control = toText(controlType);
  return key && control ? { ...selection, [key]: control } : selection;
}
