/*
 * Turns stored electricity prices into form texts and the form texts back into a payload of
 * numbers. Reading accepts several field names for the same price, and building checks the texts
 * before it converts them. A refused form yields an error code, which is looked up separately for
 * its message.
 */
import { firstText } from '@/lib/read';
import { toText } from '@/lib/text';
import type { HomeFixElePrice } from '@/services/api/home';

/** The prices as the form holds them: texts that may not be numbers yet. */
export type ElePriceForm = { currencyCode: string; buyPrice: string; sellPrice: string };

/**
 * The keys double as the error codes, so a new check needs an entry here before its code will
 * compile.
 */
const errorTexts = {
  missingHomeId: 'home.siteInfoMissingRetry',
  missingCurrency: 'home.elePriceCurrencyRequired',
  invalidBuyPrice: 'home.elePriceBuyInvalid',
  invalidSellPrice: 'home.elePriceSellInvalid',
} as const;

type ElePriceError = keyof typeof errorTexts;

export const validationMessage = (error: ElePriceError) => errorTexts[error];

/** 0 to 99.99 with at most two decimals. */
export const isValidElePrice = (text: string) => /^(\d|[1-9]\d)(\.\d{1,2})?$/.test(text.trim());

/**
 * The ?? chains skip only null and undefined, so a stored price of 0 becomes the text 0 and is not
 * replaced by an older field.
 */
export function readElePrice(price: HomeFixElePrice): ElePriceForm {
  return {
    // "AUD/kWh" names the currency, too.
    currencyCode: firstText(price.currencyCode ?? price.currency, toText(price.unit).split('/')[0]),
    buyPrice: toText(price.buyPrice ?? price.purchasePrice ?? price.buyElePrice),
    sellPrice: toText(price.sellPrice ?? price.salePrice ?? price.sellElePrice),
  };
}

type Payload = { homeId: string; buyPrice: number; sellPrice: number; currencyCode: string };

export function buildElePricePayload(form: ElePriceForm & { homeId: string }): { ok: true; payload: Payload } | { ok: false; error: ElePriceError } {
  const [homeId, currencyCode] = [form.homeId.trim(), form.currencyCode.trim()];
  // The order decides which error is reported: with both prices set to x, only invalidBuyPrice
  // comes back.
  const checks: [ElePriceError, boolean][] = [
    ['missingHomeId', homeId !== ''],
    ['missingCurrency', currencyCode !== ''],
    ['invalidBuyPrice', isValidElePrice(form.buyPrice)],
    ['invalidSellPrice', isValidElePrice(form.sellPrice)],
  ];
  const failed = checks.find(([, isMet]) => !isMet);
  if (failed) return { ok: false, error: failed[0] };
  // Number ignores surrounding spaces, as the check does, so " 12.5 " becomes 12.5. An empty text
  // would become 0 here, which is why the checks must come first.
  return { ok: true, payload: { homeId, buyPrice: Number(form.buyPrice), sellPrice: Number(form.sellPrice), currencyCode } };
}
