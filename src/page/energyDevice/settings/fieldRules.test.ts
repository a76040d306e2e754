/*
 * Pins down how a field's typed text is judged, which keyboard it gets and how a sent command is
 * reported. The expected messages are English words joined to the label without a space, so these
 * tests need the English texts to be the active ones.
 */
import { expect, it } from 'vitest';
import type { SettingLeaf } from '@/models/energyDevices/settingForm';
import { getFieldValidationMessage, getKeyboardType, getSaveResultMessage } from './fieldRules';

/**
 * `more` is spread last, so a case overrides only what it names and otherwise judges a whole
 * number without bounds.
 */
const leaf = (more: Partial<SettingLeaf>): SettingLeaf => ({
  key: 'limit',
  submitKey: 'limit',
  label: 'Limit',
  type: 'number',
  rawType: 'int',
  value: 5,
  unit: '',
  precision: null,
  min: null,
  max: null,
  ...more,
});

// '1e2' passes as an integer because it reads as 100. `Number` would also take '0x10', as 16, but
// the decimal pattern refuses it, and '1e999' fails for becoming Infinity. Blank bounds must not
// turn into 0, or '-4' would break the maximum.
it.each<[string, Partial<SettingLeaf>, string]>([
  ['  ', {}, 'LimitCannot Be Empty'],
  ['12.5', {}, 'LimitMust Be Integer'],
  ['12.5', { rawType: 'double' }, ''],
  ['1e2', {}, ''],
  ['0x10', {}, 'LimitPlease Input Number'],
  ['1e999', { rawType: '' }, 'LimitPlease Input Number'],
  ['5', { min: '10', max: 90 }, 'LimitCannot Be Less Than10'],
  ['-1', { min: 0 }, 'LimitCannot Be Less Than0'],
  ['91', { min: 10, max: '90' }, 'LimitCannot Be Greater Than90'],
  ['-4', { min: '', max: ' ' }, ''],
  ['2', { type: 'enum', options: [{ label: 'On', value: 2 }] }, ''],
  ['3', { type: 'enum', options: [{ label: 'On', value: 2 }] }, 'LimitInvalid Option Selected'],
])('judges %j', (text, field, expected) => {
  expect(getFieldValidationMessage(leaf(field), text)).toBe(expected);
});

// The first field has decimals too, yet its negative minimum decides, since only that keyboard has
// a minus.
it.each([
  [{ min: '-10', rawType: 'double' }, 'numeric'],
  [{ rawType: 'float' }, 'decimal-pad'],
  [{ precision: '1' }, 'decimal-pad'],
  [{ min: 0 }, 'number-pad'],
])('offers the keys that %j needs', (field, expected) => {
  expect(getKeyboardType(leaf(field))).toBe(expected);
});

it('tells how a command went, with the words of the service where it has any', () => {
  expect(getSaveResultMessage({ success: true, msg: 'ok' })).toBe('Command sent successfully');
  expect(getSaveResultMessage({ success: false, msg: ' ' })).toBe('Command dispatch failed');
  expect(getSaveResultMessage({ success: false, msg: 'busy' })).toBe('Command dispatch failed：busy');
});
