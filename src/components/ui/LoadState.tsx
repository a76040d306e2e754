import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { askFailed, joinStates, type Asked } from '@/queries/asked';
import { getFailureText } from '@/services/answers';
import { Empty } from './Empty';
import { LoadFailure } from './LoadFailure';
import { Skeleton } from './Skeleton';

type Props = {
  /** The questions that the content is made of. */
  of: Asked | readonly Asked[];
  /** They are answered, and there is nothing to show. */
  isEmpty?: boolean;
  /** Why it failed when the service has no words of its own; a general text when absent. */
  failureText?: string;
  children?: ReactNode;
  emptyText?: string;
  /** Shown while loading in place of the plain rows. */
  skeleton?: ReactNode;
  /** The page leaves no room at its edges. */
  inset?: boolean;
};

const rows = [1, 2, 3, 4, 5];

/** Content that comes from the service, and what stands in its place until it is there. */
export function LoadState({ of, isEmpty = false, failureText = '', children, emptyText, skeleton, inset = false }: Props) {
  const { t } = useTranslation();
  const questions = [of].flat();
  const state = joinStates(questions);
  if (state === 'empty' || (state === 'ready' && isEmpty)) return <Empty text={emptyText} />;
  if (state === 'ready') return children;
  if (state === 'loading') {
    return (
      <View role="status" aria-label={t('common.loading')} style={{ gap: 12, padding: inset ? 16 : 0 }}>
        {skeleton ?? rows.map((row) => <Skeleton key={row} height={64} borderRadius={16} />)}
      </View>
    );
  }
  const error = questions.find((question) => question.state === 'failed')?.error;
  return <LoadFailure text={getFailureText(error, failureText) ?? undefined} onRetry={() => askFailed(questions)} />;
}
