import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireAccepted, requireRecord, ServiceRefusal } from '@/services/answers';
import { listCurrencyCode } from '@/services/api/common';
import { getHomeElePrice, setHomeElePrice, type HomeFixElePrice } from '@/services/api/home';
import { command } from './command';
import { putAnswer } from './changes';
import { useLiveQuery, type Answer } from './useLiveQuery';

const priceOf = (siteId: string): Answer<HomeFixElePrice> => ({
  key: ['elePrice', siteId],
  async read(signal) {
    const price = requireRecord(await getHomeElePrice(siteId, signal));
    // A gateway on the way may answer with a page of its own.
    if (!isRecord(price)) throw new ServiceRefusal();
    return price;
  },
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '',
});

/** What a site pays and earns for a unit of electricity. */
export const useElePrice = (siteId: string) => useLiveQuery(priceOf(siteId));

type ElePrice = { buyPrice: number; sellPrice: number; currencyCode: string };

export const setElePrice = command({
  send: async (siteId: string, price: ElePrice) => requireAccepted(await setHomeElePrice({ homeId: siteId, ...price })),
  // The unit names the currency in the service's own words.
  shows: (_done, siteId, price) =>
    putAnswer(priceOf(siteId), ({ unit, ...former }: HomeFixElePrice) => ({
      ...former,
      ...price,
      ...(former.currencyCode === price.currencyCode && { unit }),
    })),
  changes: (siteId) => [priceOf(siteId).key],
});

/** The codes of the currencies that prices can have. */
export const useCurrencies = () =>
  useLiveQuery<string[]>({
    key: ['currencies'],
    read: async () => {
      const codes: unknown = requireRecord(await listCurrencyCode());
      return Array.isArray(codes) ? codes.map(toText).filter(Boolean) : [];
    },
    holds: 'record',
  });
