import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { askFailed, joinStates, type Asked } from '@/queries/asked';
import { getFailureText } from '@/services/answers';
import { Empty } from './Empty';
import { LoadFailure } from './LoadFailure';
import { Skeleton } from './Skeleton';

type Source =
  | {
      /** The questions that the content is made of. */
      of: Asked | readonly Asked[];
      /** They are answered, and there is nothing to show. */
      isEmpty?: boolean;
      /** Why it failed when the service has no words of its own; a general text when absent. */
      failureText?: string;
    }
  | {
      state: 'loading' | 'failed' | 'empty' | 'ready';
      onRetry?: () => void;
      /** What went wrong, in the service's words; a general text when absent. */
      failure?: string;
    };

type Props = Source & {
  children?: ReactNode;
  emptyText?: string;
  /** Shown while loading in place of the plain rows. */
  skeleton?: ReactNode;
  /** The page leaves no room at its edges. */
  inset?: boolean;
};

const rows = [1, 2, 3, 4, 5];

function readSource(source: Source) {
  if ('state' in source) return source;
  const { of, isEmpty = false, failureText = '' } = source;
  const questions = [of].flat();
  const state = joinStates(questions);
  const { error } = questions.find((question) => question.state === 'failed') ?? {};
  return {
    state: state === 'ready' && isEmpty ? 'empty' : state,
    failure: getFailureText(error, failureText) ?? undefined,
    onRetry: () => askFailed(questions),
  };
}

/** Content that comes from the service, and what stands in its place until it is there. */
export function LoadState({ children, emptyText, skeleton, inset = false, ...source }: Props) {
  const { t } = useTranslation();
  const { state, failure, onRetry } = readSource(source);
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
