import { post, quon } from './calls';

export type AppResources = { videos?: unknown; videoUrl?: string; manuals?: unknown; manualUrl?: string };

/** The manual and the operation guide; `userType` 1 for owners, 2 for installers. */
export const getAppResourceUrl = async (body: { userType: 1 | 2 }) => structuredCloneOf(await post<AppResources>(quon('/v1/userservice/getResUrl'), body));

/** A copy that the caller may change; an empty record when nothing was answered. */
function structuredCloneOf<T extends object>(answer: T | undefined): T {
  return JSON.parse(JSON.stringify(answer ?? {})) as T;
}
