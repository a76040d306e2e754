import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { joinStates, type Asked } from '@/queries/asked';
import { Empty } from '../ui/Empty';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { LoadState } from '../ui/LoadState';

type Props = {
  /** What the card's data comes from; its state alone where somebody else asks. */
  query: Pick<Asked, 'state'> & Partial<Asked>;
  /** The answer has nothing to show. */
  empty?: boolean;
  minHeight?: number;
  children?: ReactNode;
};

/** A part of the panel's data, or what stands in its place. */
export function PanelRequestState({ query, empty = false, minHeight = 150, children }: Props) {
  const { t } = useTranslation();
  const box = { minHeight, justifyContent: 'center' } as const;
  const asked: Asked = { error: null, refresh: async () => {}, ...query };
  const state = joinStates([asked]);
  if (state === 'empty' || (state === 'ready' && empty)) {
    return (
      <View style={box}>
        <Empty text={t('device-v2.info.noData')} compact />
      </View>
    );
  }
  const spinner = (
    <View style={[box, { alignItems: 'center' }]}>
      <CupertinoActivityIndicator color={colors.accent} />
    </View>
  );
  return (
    <LoadState of={asked} skeleton={spinner}>
      {children}
    </LoadState>
  );
}
