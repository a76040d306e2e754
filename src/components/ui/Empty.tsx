import type { ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { NoDataPicture } from './inside/NoDataPicture';
import { Text } from './Text';

type Props = {
  text?: string;
  icon?: ReactElement;
  /** Within a card or beneath a heading, instead of a page of its own. */
  compact?: boolean;
};

/** A list, chart or page that has nothing to show. */
export function Empty({ text, icon, compact = false }: Props) {
  const { t } = useTranslation();
  return (
    <View style={{ alignItems: 'center', gap: 8, paddingHorizontal: 13, paddingVertical: compact ? 24 : 80 }}>
      {icon ?? <NoDataPicture />}
      <Text tone="secondary" textAlign="center">
        {text ?? t('stats.noData')}
      </Text>
    </View>
  );
}
