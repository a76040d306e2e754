import { Skeleton } from '@/components/ui/Skeleton';
import { colors } from '@/lib/colors';

/** Holds the place of a figure or a word on a card, where the darker blocks of a whole page can't be seen. */
export const AwaitedText = ({ width, height, isPill = false }: { width: number; height: number; isPill?: boolean }) => (
  <Skeleton
    width={width}
    height={height}
    borderRadius={isPill ? height / 2 : 4}
    style={{ backgroundColor: colors.textFaint, marginVertical: isPill ? 0 : 3 }}
  />
);
