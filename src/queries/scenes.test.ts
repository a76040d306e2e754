import { beforeEach, expect, it, vi } from 'vitest';
import type { SceneDraft } from '@/models/scenes/sceneDrafts';
import { addScene, editScene, getSceneDetail, listScenes } from '@/services/api/scenes';
import { createSceneSaving } from './scenes';

vi.mock('expo-router', () => ({}));
vi.mock('@/services/api/scenes', () => ({ addScene: vi.fn(), editScene: vi.fn(), getSceneDetail: vi.fn(), listScenes: vi.fn() }));

const action = (deviceId: string, controlType: string, controlValue?: number) => ({ deviceId, controlType, controlValue }) as SceneDraft['sceneItems'][number];
const draft: SceneDraft = { sceneName: 'Movie Mode', activeSceneId: 'movie', sceneItems: [action('7', 'brightness', 35), action('8', 'switchOn')] };

const told = {
  // The service tells numbers as texts, adds what it likes, and has an order of its own.
  own: [
    { deviceId: 8, actionItemField: 'switchOn', controlValue: 0, roomName: 'Den' },
    { deviceId: 7, actionItemField: 'brightness', controlValue: '35' },
  ],
  foreign: [
    { deviceId: 7, actionItemField: 'brightness', controlValue: 60 },
    { deviceId: 8, actionItemField: 'switchOn' },
  ],
  empty: [],
};

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(editScene).mockResolvedValue({ code: '200' });
});

const longer = { ...draft, sceneItems: [...draft.sceneItems, action('9', 'coverClose')] };

const lost = () => Promise.reject(new Error('connection reset'));
const webPage = () => Promise.resolve('<html></html>' as never);

it.each<[string, () => Promise<never>, (keyof typeof told)[], SceneDraft, string | null]>([
  ['changes the scene that a lost answer was about', lost, ['foreign', 'empty', 'own'], longer, 'own'],
  ['changes it also when a gateway has answered, and it got another name', webPage, ['own'], { ...draft, sceneName: 'Cinema' }, 'own'],
  ['leaves those of others alone that have its name', lost, ['foreign', 'empty'], longer, null],
])('the second try of a new scene %s', async (_title, answer, made, next, edited) => {
  const save = createSceneSaving();
  vi.mocked(listScenes).mockResolvedValueOnce({ code: '200', data: [{ sceneId: 'old', sceneName: draft.sceneName }] });
  vi.mocked(addScene).mockImplementationOnce(answer).mockResolvedValue({ code: '200' });
  await expect(save('1', draft)).rejects.toThrow();

  vi.mocked(listScenes).mockResolvedValue({ code: '200', data: ['old', ...made].map((sceneId) => ({ sceneId, sceneName: draft.sceneName })) });
  vi.mocked(getSceneDetail).mockImplementation(async ({ sceneId }) => ({
    code: '200',
    data: { sceneItemList: told[sceneId as keyof typeof told] ?? told.own },
  }));
  await save('1', next);
  const { sceneName, sceneItems } = next;
  const saved = expect.objectContaining({ sceneName, sceneItemList: sceneItems.map(({ deviceId }) => expect.objectContaining({ deviceId })) });
  expect(vi.mocked(editScene).mock.calls).toEqual(edited ? [[saved]] : []);
  if (edited) expect(editScene).toHaveBeenCalledWith(expect.objectContaining({ sceneId: edited }));
  else expect(addScene).toHaveBeenLastCalledWith(saved);
});
