/*
 * Pins down how the price form reads, checks and converts its values. The cases run from a single
 * price text, through the reading of stored prices, to the finished payload, so a failure in an
 * early group usually explains one in a later group.
 */
import { describe, expect, it } from 'vitest';
import { buildElePricePayload, isValidElePrice, readElePrice } from './elePriceModel';

describe('electricity prices', () => {
  it.each(['0', '7', '42', '0.5', '12.34', '99.99', ' 12.5 '])('takes %s', (text) => expect(isValidElePrice(text)).toBe(true));
  // Each text breaks one part of the pattern: a leading zero in 05, three digits in 100, a third
  // decimal in 1.234, a decimal comma in 0,32.
  it.each(['', '05', '100', '.5', '1.', '1.234', '-1', '1e1', '0,32'])('refuses %s', (text) => expect(isValidElePrice(text)).toBe(false));

  // A numeric 0 must survive as the text 0, and a unit without a slash counts as the currency.
  it.each([
    [
      { buyPrice: 0, sellPrice: '0.07', currencyCode: 'AUD', unit: 'EUR/kWh' },
      { currencyCode: 'AUD', buyPrice: '0', sellPrice: '0.07' },
    ],
    [
      { purchasePrice: 1, salePrice: 2, currencyCode: '', unit: 'EUR/kWh' },
      { currencyCode: 'EUR', buyPrice: '1', sellPrice: '2' },
    ],
    [{ unit: 'CNY' }, { currencyCode: 'CNY', buyPrice: '', sellPrice: '' }],
  ])('reads %j', (price, form) => expect(readElePrice(price)).toEqual(form));

  it.each([
    [{}, { ok: true, payload: { homeId: '7', buyPrice: 12.5, sellPrice: 0, currencyCode: 'AUD' } }],
    [
      { buyPrice: 'x', sellPrice: 'x' },
      { ok: false, error: 'invalidBuyPrice' },
    ],
    [{ sellPrice: '100' }, { ok: false, error: 'invalidSellPrice' }],
    [
      { currencyCode: ' ', buyPrice: 'x' },
      { ok: false, error: 'missingCurrency' },
    ],
    [
      { homeId: '', currencyCode: '' },
      { ok: false, error: 'missingHomeId' },
    ],
  ])('checks the form with %j', (change, result) => {
    // The valid base form is overridden by each change, so only the changed fields can cause the
    // expected error.
    expect(buildElePricePayload({ homeId: ' 7 ', currencyCode: 'AUD', buyPrice: ' 12.5 ', sellPrice: '0', ...change })).toEqual(result);
  });
});
