import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useNavigateOnce } from '@/hooks/navigation';
import type { FullscreenCardParams } from '@/models/statistics/cardParams';
import { Text } from '../ui/Text';
import { TextLink } from '../ui/TextLink';
import { StatCard } from './StatCard';

type Props = {
  title: string;
  /** In place of the title, such as the kinds of the chart. */
  headerContent?: ReactNode;
  /** What the full-screen viewer shows for this chart. */
  viewer: FullscreenCardParams;
  /** Given when the data could not be read: asks again. */
  onRetry?: () => void;
  children: ReactNode;
};

/** A chart with what is chosen for it; its icon opens it in full screen. */
export function ChartCard({ title, headerContent, viewer, onRetry, children }: Props) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  return (
    <StatCard title={title} headerContent={headerContent} expanded={false} onToggleExpand={() => navigate({ pathname: '/page/fullscreen', params: viewer })}>
      <View style={{ gap: 12 }}>
        {children}
        {onRetry && (
          <View role="alert" style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', columnGap: 12 }}>
            <Text kind="caption" tone="secondary">
              {t('common.loadFailed')}
            </Text>
            <TextLink label={t('offline.retry')} onPress={onRetry} />
          </View>
        )}
      </View>
    </StatCard>
  );
}
