/*
 * Follows a stored scene through its whole trip: the record becomes a draft, the draft's actions
 * become address text and come back, and the result becomes the request that is sent. The `stored`
 * record feeds the first two tests and is spread or mapped, never changed. The other tests take
 * single steps of that trip or the helpers around it: reading the address, finding duplicate
 * actions, reading control info, listing choices and remembering the last control. Many inputs are
 * padded, of the wrong type or broken, because the models are expected to turn them into clean
 * text, numbers or empty results instead of throwing.
 */
import { expect, it } from 'vitest';
import {
  appendSceneAction,
  hasSceneActionDuplicate,
  parseSceneItemsParam,
  sceneDeviceItemToDraft,
  sceneItemResponseToDraft,
  serializeSceneItemsParam,
} from './sceneActions';
import { buildSceneActionControlSelectionKey, mapSceneActionRows, parseSceneControlExtInfo } from './sceneControls';
import { sceneDetailToDraft, sceneDraftToAddRequest, sceneDraftToEditRequest } from './sceneDrafts';
import { storeSceneActionControlSelection } from './uncalled/sceneControls';

/**
 * The items differ on purpose. The first uses `actionItemField` and a numeric value. The second
 * uses `controlType`, a value written as text, and a `controlGroup` that disagrees with its
 * `extInfo`. The third names neither a device nor a control.
 */
const stored = {
  homeId: 7,
  sceneId: ' 5 ',
  sceneName: ' Evening ',
  sceneType: 'movie_mode;',
  sceneItemList: [
    {
      deviceId: 'd1',
      actionItemField: 'power',
      actionItemFieldName: 'Power',
      deviceName: 'Lamp',
      roomName: 'Den',
      controlValue: 30,
      extInfo: '{"controlGroup":"left"}',
      deviceType: 'light',
    },
    { deviceId: 'd1', controlType: 'dim', controlValue: '0', controlGroup: 'right', extInfo: '{"controlGroup":"left"}', devTypeId: 'light' },
    { actionItemField: null, controlValue: 'full', extInfo: 'broken' },
  ],
};

// The null entry is dropped when the draft is made, since only records are mapped. The third
// stored item does become a draft and disappears only on the way through the address text; the
// request builder itself filters nothing.
it('brings a stored scene back, also through an address, but for an action that names nothing', () => {
  const draft = sceneDetailToDraft({ ...stored, sceneItemList: [null!, ...stored.sceneItemList] });
  expect(draft).toMatchObject({ activeSceneId: 'movie', sceneType: 'movie_mode', sceneName: 'Evening' });
  const sceneItems = parseSceneItemsParam(serializeSceneItemsParam(draft.sceneItems));
  const request = sceneDraftToEditRequest({ ...draft, sceneItems, sceneCategory: 'smart_home' });
  // Going through JSON leaves just what would be sent, without undefined fields. The value "0"
  // must arrive as the number 0, so a test for truthiness anywhere on the way would lose it.
  expect(JSON.parse(JSON.stringify(request))).toEqual({
    homeId: '7',
    sceneId: '5',
    sceneCategory: 'smart_home',
    sceneType: 'movie_mode',
    sceneName: 'Evening',
    sceneItemList: [
      { deviceId: 'd1', actionItemField: 'power', controlValue: 30 },
      { deviceId: 'd1', actionItemField: 'dim', controlValue: 0 },
    ],
  });
});

// `map` hands over the index, which is why the third item, having no device, is called
// "scene-item-2". For the second, its own group "right" wins over the "left" in its `extInfo`.
it('words the actions of a stored scene', () => {
  expect(stored.sceneItemList.map(sceneItemResponseToDraft)).toMatchObject([
    { id: 'd1', title: 'Lamp', subtitle: 'Power', deviceText: 'Den', controlGroup: 'left', deviceType: 'light' },
    { id: 'd1', title: 'd1', subtitle: 'dim', deviceText: ' | 0', controlGroup: 'right', deviceType: 'light' },
    { id: 'scene-item-2', title: '', subtitle: '', deviceText: '', controlGroup: '' },
  ]);
});

// The exact text also pins the order of the keys and shows that category and type are left out,
// not sent empty. With neither type nor name, the template falls back to "other".
it('starts a new scene from nothing', () => {
  const draft = sceneDetailToDraft(null);
  expect(draft).toMatchObject({ sceneName: '', activeSceneId: 'other', sceneItems: [] });
  expect(JSON.stringify(sceneDraftToAddRequest(draft, ' 9 '))).toBe('{"homeId":"9","sceneName":"","sceneItemList":[]}');
});

// Anything that is not a list gives no actions, and an entry without a device, control or value is
// dropped. An entry keeps the number of its place in the list: after a leading null the next one
// is "scene-item-1", not 0. Where the address repeats the parameter, the first one counts.
it.each<[string | string[] | undefined, object[]]>([
  ['[{}]', []],
  ['not JSON', []],
  ['{"deviceId":"d1"}', []],
  [undefined, []],
  ['[null,{"controlValue":0}]', [{ id: 'scene-item-1', title: '--', subtitle: '--', controlValue: 0 }]],
  [['[{"deviceId":"d1"}]', '[{"deviceId":"d2"}]'], [{ id: 'd1-0', title: 'd1', subtitle: '--' }]],
])('reads the actions of the address %o', (param, expected) => {
  const items = parseSceneItemsParam(param);
  expect(items).toHaveLength(expected.length);
  expect(items).toMatchObject(expected);
});

// An action without a group clashes with any group of the same device, while two different groups
// do not clash. Empty device ids never match each other. The controls "on" and "off" differ in
// every row, so a different control does not keep two actions apart.
it.each([
  ['d1', '', 'd1', 'g2', true],
  ['d1', 'g1', ' d1', 'g1 ', true],
  ['d1', 'g1', 'd1', 'g2', false],
  ['d1', '', 'd2', '', false],
  ['', '', '', '', false],
])('compares "%s" (%s) with "%s" (%s)', (deviceId, group, otherId, otherGroup, expected) => {
  const [one, other] = [
    sceneDeviceItemToDraft({ deviceId }, 0, 'on', 'On', '', group),
    sceneDeviceItemToDraft({ deviceId: otherId }, 1, 'off', 'Off', '', otherGroup),
  ];
  // The raw ids are put back over the drafts, so that the comparison itself has to cope with the
  // spaces, whatever the draft builder did with them.
  const actions = [
    { ...one, deviceId },
    { ...other, deviceId: otherId, controlGroup: otherGroup },
  ] as const;
  expect(hasSceneActionDuplicate(actions)).toBe(expected);
  // A duplicate leaves the list at one action, otherwise it grows to two.
  expect(appendSceneAction([actions[0]], actions[1])).toHaveLength(expected ? 1 : 2);
});

// The number 1 and the text "true" switch `passValue` on, but the text "1" does not. An empty
// value is undefined, not 0. "[1]" is valid JSON without fields, so it gives the defaults, whereas
// null and broken text give an empty object.
it.each([
  ['{"passValue":"true","value":"12.5","controlGroup":" g "}', { passValue: true, value: 12.5, controlGroup: 'g' }],
  ['{"passValue":"1","value":""}', { passValue: false, value: undefined, controlGroup: '' }],
  ['{"passValue":1,"value":0}', { passValue: true, value: 0, controlGroup: '' }],
  ['[1]', { passValue: false, value: undefined, controlGroup: '' }],
  [null, {}],
  ['{broken', {}],
])('reads the control info %s', (text, expected) => {
  expect(parseSceneControlExtInfo(text)).toEqual(expected);
});

// Both selections are set at once, yet each tab looks only at its own. A type without a code takes
// its name as its id, and the numeric device id 4 matches the selected "4" because ids are
// compared as text.
it('lists what an action can be picked for', () => {
  const choices = {
    deviceTypes: [{ deviceTypeName: 'Light' }, { deviceType: 'ac', deviceTypeName: 'Air' }],
    devices: [{ deviceId: 4 }],
    selectedDeviceType: 'ac',
    selectedDeviceId: '4',
  };
  expect(mapSceneActionRows({ ...choices, activeTab: 'byDeviceType' })).toEqual([
    { id: 'Light', title: 'Light', subtitle: '--', deviceType: '', selected: false },
    { id: 'ac', title: 'Air', subtitle: 'ac', deviceType: 'ac', selected: true },
  ]);
  expect(mapSceneActionRows({ ...choices, activeTab: 'byDevice' })).toEqual([{ id: '4', title: '4', subtitle: '--', deviceType: '', selected: true }]);
});

// A target without a type has an empty key. Storing under an empty key, or storing a blank
// control, gives the former selection back, so "on" survives the blank.
it('remembers a control for each type and each device', () => {
  const target = { deviceId: 4, deviceType: '' };
  expect([buildSceneActionControlSelectionKey('byDevice', target), buildSceneActionControlSelectionKey('byDeviceType', target)]).toEqual(['byDevice:4', '']);
  const selection = { 'byDevice:4': 'on' };
  expect(storeSceneActionControlSelection(selection, 'byDevice:5', ' off ')).toEqual({ 'byDevice:4': 'on', 'byDevice:5': 'off' });
  expect([storeSceneActionControlSelection(selection, '', 'off'), storeSceneActionControlSelection(selection, 'byDevice:4', ' ')]).toEqual([
    selection,
    selection,
  ]);
});
