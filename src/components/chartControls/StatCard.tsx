/*
 * Draws a header row above the chart passed as children and keeps no state: the icon and its label
 * follow `expanded`, and a press only calls `onToggleExpand`, so the caller must change `expanded`
 * itself.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { deviceColors } from '@/components/devicePage/deviceColors';
import { Card } from '@/components/ui/Card';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';

type Props = {
  /**
   * Needed even when headerContent takes its place on screen, since the icon button's label starts
   * with it.
   */
  title: string;
  /**
   * An empty text counts as absent and leaves no blank caption line.
   */
  subtitle?: string;
  /** In place of title and subtitle, such as a row of chart kinds. */
  headerContent?: ReactNode;
  /**
   * Picks the icon and label alone; the children are rendered either way.
   */
  expanded: boolean;
  onToggleExpand: () => void;
  children: ReactNode;
};

/** Frames one statistics chart; its icon opens the chart in full screen. */
export function StatCard({ title, subtitle, headerContent, expanded, onToggleExpand, children }: Props) {
  const { t } = useTranslation();
  return (
    <Card>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12, marginBottom: 7 }}>
        {headerContent ?? (
          <View style={{ flexShrink: 1 }}>
            <Text strong>{title}</Text>
            {subtitle ? (
              <Text kind="caption" color="$blue10">
                {subtitle}
              </Text>
            ) : null}
          </View>
        )}
        <IconButton
          icon={expanded ? 'arrow-collapse' : 'arrow-expand'}
          label={`${title}: ${t(expanded ? 'common.collapse' : 'common.expand')}`}
          color={deviceColors.emptyText}
          onPress={onToggleExpand}
        />
      </View>
      {children}
    </Card>
  );
}
