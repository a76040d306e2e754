import { expect, it } from 'vitest';
import { buildChange, findChannel, isKindEnabled, PUSH_CHANNEL } from './pushPreferences';

const app = {
  pushType: '3',
  pushMsgSubConfigDTOS: [
    { pushSubType: '1', isEnable: '1', pushMsgSubConfigId: 11 },
    { pushSubType: 7, isEnable: 0, pushMsgSubConfigId: 17 },
  ],
};

it('reads numbers and their texts alike', () => {
  expect(findChannel([{ pushType: 1 }, app], PUSH_CHANNEL.APP)).toBe(app);
  expect(findChannel([{ pushType: 1 }], PUSH_CHANNEL.APP)).toBeNull();
  expect(([1, 2, 7, 3] as const).map((kind) => isKindEnabled(app, kind))).toEqual([true, false, false, false]);
});

it('passes over entries of a list that are none', () => {
  expect(isKindEnabled({ pushMsgSubConfigDTOS: [null, ...app.pushMsgSubConfigDTOS] as never }, 1)).toBe(true);
});

it('names the record of a kind only where there is one', () => {
  expect(buildChange(app, 3, 7, true, 42)).toEqual({ pushType: 3, pushSubType: 7, memberId: 42, isEnable: 1, pushMsgSubConfigId: 17 });
  expect(buildChange(null, 3, 7, false, 42)).toEqual({ pushType: 3, pushSubType: 7, memberId: 42, isEnable: 0 });
});
