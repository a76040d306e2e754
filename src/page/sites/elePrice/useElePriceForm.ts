/*
 * Loads the stored prices and the currency list side by side whenever the screen gains focus, and
 * merges both into one editable form. Edits are kept twice: in the state for display, and in a ref
 * that is laid over each answer. Either request may fail without discarding what the other
 * brought.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireRecord, ServiceRefusal } from '@/services/answers';
import { listCurrencyCode } from '@/services/api/common';
import { getHomeElePrice } from '@/services/api/home';
import { readElePrice, type ElePriceForm } from './elePriceModel';

/** The stored prices and the currencies to choose from. What the user has changed already, a late answer leaves alone. */
export function useElePriceForm(homeId: string) {
  const [form, setForm] = useState<ElePriceForm>({ currencyCode: '', buyPrice: '', sellPrice: '' });
  const [currencies, setCurrencies] = useState<string[]>([]);
  const [isLoading, setLoading] = useState(true);
  const [hasFailed, setFailed] = useState(false);
  // Holds only the fields the user has touched. The form state alone could not tell an edit from a
  // loaded value.
  const changed = useRef<Partial<ElePriceForm>>({});

  // Must keep its identity while homeId stays the same, because useFocusEffect runs again for each
  // new callback.
  const load = useCallback(() => {
    let isFocused = true;
    const readCurrencies = async () => {
      const codes = requireRecord(await listCurrencyCode());
      return Array.isArray(codes) ? codes.map(toText).filter(Boolean) : [];
    };
    // Without a homeId nothing is requested and null results, which counts as success and adds
    // nothing to the form.
    const readPrice = async () => {
      const price = homeId ? requireRecord(await getHomeElePrice(homeId)) : null;
      // A gateway on the way may answer with a page of its own.
      if (price && !isRecord(price)) throw new ServiceRefusal();
      return price && readElePrice(price);
    };

    setLoading(true);
    void Promise.allSettled([readCurrencies(), readPrice()]).then(([codes, price]) => {
      if (!isFocused) return;
      const listed = codes.status === 'fulfilled' ? codes.value : null;
      const stored = price.status === 'fulfilled' ? price.value : null;
      if (listed) setCurrencies(listed);
      // Later spreads win: with 0.30 stored and 0.35 typed meanwhile, 0.35 stays. A missing stored
      // currency falls back to the one in the form, then to the first listed.
      setForm((current) => ({
        ...current,
        ...stored,
        currencyCode: stored?.currencyCode || current.currencyCode || listed?.[0] || '',
        ...changed.current,
      }));
      setFailed(codes.status === 'rejected' || price.status === 'rejected');
      setLoading(false);
    });
    // Runs on blur and when homeId changes, so an answer that arrives afterwards is ignored.
    return () => {
      isFocused = false;
    };
  }, [homeId]);
  useFocusEffect(load);

  const change = (fields: Partial<ElePriceForm>) => {
    Object.assign(changed.current, fields);
    setForm((current) => ({ ...current, ...fields }));
  };

  // The failure flag of the former run stays set during a reload, so it is hidden until loading
  // ends.
  return { form, change, currencies, isLoading, hasFailed: hasFailed && !isLoading, reload: () => void load() };
}
