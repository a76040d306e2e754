import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Empty } from '../ui/Empty';
import { colors } from '../ui/colors';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { LoadState } from '../ui/LoadState';

type Props = {
  /** What the card's data comes from. */
  query: { state: 'loading' | 'failed' | 'ready'; refresh?: () => Promise<unknown> };
  /** The answer has nothing to show. */
  empty?: boolean;
  minHeight?: number;
  children: ReactNode;
};

/** A part of the panel's data, or what stands in its place. */
export function PanelRequestState({ query: { state, refresh }, empty = false, minHeight = 150, children }: Props) {
  const { t } = useTranslation();
  const box = { minHeight, justifyContent: 'center' } as const;
  if (state === 'loading') {
    return (
      <View role="status" aria-label={t('common.loading')} style={[box, { alignItems: 'center' }]}>
        <CupertinoActivityIndicator color={colors.accent} />
      </View>
    );
  }
  if (state === 'failed') {
    return (
      <LoadState state="failed" onRetry={refresh && (() => void refresh())}>
        {null}
      </LoadState>
    );
  }
  if (empty) {
    return (
      <View style={box}>
        <Empty text={t('device-v2.info.noData')} compact />
      </View>
    );
  }
  return children;
}
