import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireRecord, ServiceRefusal } from '@/services/answers';
import { listCurrencyCode } from '@/services/api/common';
import { getHomeElePrice, type HomeFixElePrice } from '@/services/api/home';
import { useLiveQuery } from './useLiveQuery';

export const elePriceKey = (siteId: string) => ['elePrice', siteId];

/** What a site pays and earns for a unit of electricity. */
export const useElePrice = (siteId: string) =>
  useLiveQuery<HomeFixElePrice>({
    key: elePriceKey(siteId),
    read: async (signal) => {
      const price = requireRecord(await getHomeElePrice(siteId, signal));
      // A gateway on the way may answer with a page of its own.
      if (!isRecord(price)) throw new ServiceRefusal();
      return price;
    },
    everyVisit: true,
    enabled: siteId !== '',
  });

/** The codes of the currencies that prices can have. */
export const useCurrencies = () =>
  useLiveQuery<string[]>({
    key: ['currencies'],
    read: async () => {
      const codes: unknown = requireRecord(await listCurrencyCode());
      return Array.isArray(codes) ? codes.map(toText).filter(Boolean) : [];
    },
  });
