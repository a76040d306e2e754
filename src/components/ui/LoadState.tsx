import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Empty } from './Empty';
import { LoadFailure } from './LoadFailure';
import { Skeleton } from './Skeleton';

type Props = {
  state: 'loading' | 'failed' | 'empty' | 'ready';
  children: ReactNode;
  onRetry?: () => void;
  /** What went wrong, in the service's words; a general text when absent. */
  failure?: string;
  emptyText?: string;
  /** Shown while loading in place of the plain rows. */
  skeleton?: ReactNode;
  /** The page leaves no room at its edges. */
  inset?: boolean;
};

const rows = [1, 2, 3, 4, 5];

/** Content that comes from the service, and what stands in its place until it is there. */
export function LoadState({ state, children, onRetry, failure, emptyText, skeleton, inset = false }: Props) {
  const { t } = useTranslation();
  if (state === 'ready') return children;
  if (state === 'empty') return <Empty text={emptyText} />;
  if (state === 'loading') {
    return (
      <View role="status" aria-label={t('common.loading')} style={{ gap: 12, padding: inset ? 16 : 0 }}>
        {skeleton ?? rows.map((row) => <Skeleton key={row} height={64} borderRadius={16} />)}
      </View>
    );
  }
  return <LoadFailure text={failure} onRetry={onRetry} />;
}
