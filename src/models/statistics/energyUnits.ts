import { toText } from '@/lib/text';

const scales: Record<string, number> = { wh: 0.001, kwh: 1, mwh: 1000, gwh: 1_000_000 };

/** An energy in another unit; as it is when one of the units is unknown. */
export function convertEnergy(value: number, from: unknown, to: unknown): number {
  const [own, wanted] = [from, to].map((unit) => scales[toText(unit).toLowerCase()]);
  return own && wanted && own !== wanted ? (value * own) / wanted : value;
}
