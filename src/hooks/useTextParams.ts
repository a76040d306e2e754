import { useLocalSearchParams } from 'expo-router';

/** The parameters of the page's address that are a single text; any other counts as missing. */
export function useTextParams<Name extends string>(): Partial<Record<Name, string>> {
  const params = useLocalSearchParams();
  return Object.fromEntries(Object.entries(params).filter(([, value]) => typeof value === 'string')) as Partial<Record<Name, string>>;
}
