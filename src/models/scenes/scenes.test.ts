/*
 * Checks what the user gets to see of scenes and their runs: names, icons, tabs, summaries and
 * step lines. Most cases pair a sparse or untidy record with the card or text expected from it, so
 * they document the fallbacks, from the translated name down to "--". The translator used here
 * knows a single key, which lets one table cover both translated and untranslated names.
 */
import { expect, it } from 'vitest';
import {
  isSceneNotConfiguredError,
  mapSceneListToSceneCards,
  mapSceneRecommendListToSceneCards,
  resolveSceneFormIcon,
  splitSceneCardsByTab,
} from './sceneCards';
import { buildSceneLogChildItems, getRunKey, getRunLabel, getRunTime } from './sceneRuns';
import { nameByTemplate } from './sceneTemplates';
import { buildSceneExecuteSummary } from './uncalled/sceneRuns';

/**
 * Empty text for an unknown key makes the label fall back to the template's stored name.
 */
const translate = (key: string) => ({ 'scene.templates.home': 'Home Mode' })[key] ?? '';

// A name is translated only if it is the template's own; "Friday" stays, though its type still
// supplies the icon. The text "1" marks the scene that ran last, the number 2 does not. "disarm"
// in lower case is no known security type, so it gets the star.
it.each([
  [
    { sceneId: 1, sceneType: 'return_home;', sceneName: '回家模式' },
    { id: '1', name: 'Home Mode', icon: 'home-import-outline' },
  ],
  [
    { sceneType: 'party_mode', sceneName: 'Friday' },
    { id: 'Friday', name: 'Friday', icon: 'party-popper' },
  ],
  [
    { sceneId: 2, sceneType: 'armed', sceneCategory: ' security ', lastScene: '1' },
    { name: '--', icon: 'shield-lock-outline', active: true, lastScene: true },
  ],
  [
    { sceneId: 3, sceneType: 'disarm', sceneCategory: 'security', lastScene: 2 },
    { icon: 'star-outline', lastScene: false },
  ],
  [{}, { id: 'scene-0', name: '--', icon: 'star-outline' }],
])('shows %o', (record, card) => {
  expect(mapSceneListToSceneCards([record], translate)[0]).toMatchObject(card);
});

// The id 0 is a real one, since it becomes the non-empty text "0". A card may borrow the scene's
// name as its `id`, but `sceneId` then stays absent.
it('names a scene in calls only by the id of the service', () => {
  expect(mapSceneListToSceneCards([{ sceneId: 0 }, { sceneName: 'Friday' }]).map(({ id, sceneId }) => [id, sceneId])).toEqual([
    ['0', '0'],
    ['Friday', undefined],
  ]);
});

// Here "sleep" is the id of a template but not a type of the service, so the card keeps its own
// name and the star. A recommendation without a type can still get its icon through its name. The
// type " ; " is empty once trimmed and stripped of its separator.
it.each([
  [
    { type: 'sleep_mode;', sceneName: 'Good night' },
    { id: 'sleep', name: '睡眠模式', icon: 'bed-outline', sceneType: 'sleep_mode' },
  ],
  [
    { type: 'sleep', sceneName: 'Good night' },
    { id: 'Good night', name: 'Good night', icon: 'star-outline', sceneType: 'sleep' },
  ],
  [{ sceneName: '睡眠模式' }, { id: '睡眠模式', name: '睡眠模式', icon: 'bed-outline' }],
  [{ type: ' ; ' }, { id: 'scene-recom-0', name: '--', icon: 'star-outline' }],
])('recommends %o', (record, card) => {
  expect(mapSceneRecommendListToSceneCards([record])).toEqual([card]);
});

// The former template's name is replaced both in translation and as stored. Without a former
// template, even a name that equals a template's counts as typed and stays.
it.each([
  ['', '', 'Away Mode'],
  ['Home Mode', 'home', 'Away Mode'],
  ['回家模式', 'home', 'Away Mode'],
  [' Friday ', 'home', 'Friday'],
  // Typed before anything was chosen.
  ['其他', '', '其他'],
])('with another template the name "%s" of the template "%s" becomes "%s"', (typed, formerId, name) => {
  expect(nameByTemplate(typed, formerId, 'Away Mode', translate)).toBe(name);
});

it('keeps arming apart from the scenes of the home', () => {
  const cards = [{ sceneCategory: 'security' }, {}, { sceneCategory: 'smart_home' }];
  expect(splitSceneCardsByTab(cards)).toEqual({ homeCards: [{}, { sceneCategory: 'smart_home' }], securityCards: [{ sceneCategory: 'security' }] });
  // "constructor" would find an inherited member in a plain object; the map of icons finds nothing
  // and the fallback is used.
  const icons = ['armed', 'Disarm', 'disarm', 'constructor'].map((type) => resolveSceneFormIcon('security', type, 'star-outline'));
  expect(icons).toEqual(['shield-lock-outline', 'shield-off-outline', 'star-outline', 'star-outline']);
  expect(resolveSceneFormIcon('smart_home', 'armed', 'star-outline')).toBe('star-outline');
});

it('sums a run up in the words of the caller, else of the app', () => {
  expect(buildSceneExecuteSummary(3, 2, 1, (key, counts) => `${key} ${JSON.stringify(counts)}`)).toBe(
    'scene.executeSummary {"itemCount":3,"successCount":2,"failedCount":1}',
  );
  // A null from the caller's translator hands over to the app's own texts. Their wording depends
  // on the language, so only the order of the numbers is checked.
  expect(buildSceneExecuteSummary(3, 2, 1, () => null)).toMatch(/3.*2.*1/);
});

// The code is compared as text, so " 024 " matches after trimming while the number 24 does not.
// The message is searched regardless of case.
it.each([
  ['', ' 024 ', true],
  ['', 24, false],
  ['Scene has NO ACTION', '500', true],
  ['busy', '500', false],
])('tells a scene without actions: "%s", %s', (message, code, expected) => {
  expect(isSceneNotConfiguredError(message, code)).toBe(expected);
});

// A start of 0 is a valid time, not a missing one: midnight UTC is 08:00 in Shanghai. A ready-made
// time text is shown as it is.
it('describes a run and its steps', () => {
  const run = { sceneId: 5, startTime: 0 };
  expect([getRunKey(run), getRunTime(run, 'Asia/Shanghai'), getRunTime({ startTimeStr: 'today' }), getRunLabel(3), getRunLabel('3')]).toEqual([
    '5-0',
    '08:00',
    'today',
    'scene.partialSuccess',
    undefined,
  ]);
  // The step status "2" is read as a number and means "failed", and 7 ends up there too for lack
  // of an entry. Without an `executeLogId` the second step is named by its run and index, "9-1".
  const [first, second] = buildSceneLogChildItems(
    [
      { executeLogId: 1, controlValue: 0, executeStatus: '2', executeTime: 0 },
      { executeId: 9, executeStatus: 7 },
    ],
    'UTC',
  );
  expect(first).toEqual({ id: '1', name: '--', detail: '-- | 0', note: '', time: '00:00', status: 'failed' });
  expect(second).toMatchObject({ id: '9-1', detail: '-- | --', time: '--', status: 'failed' });
});
