import type { ComponentProps } from 'react';
import { CrossPlatformDatePicker } from '@/components/period/CrossPlatformDatePicker';
import { useIsWide } from '@/hooks/useIsWide';

type Props = Omit<ComponentProps<typeof CrossPlatformDatePicker>, 'placement'>;

/** The date picker, opening where the window has room. */
export const ChartDatePicker = (props: Props) => <CrossPlatformDatePicker {...props} placement={useIsWide() ? 'right' : 'bottom'} />;
