import type { ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { NoDataPicture } from './NoDataPicture';
import { Text } from './Text';

/** A list or page that has nothing to show. */
export function Empty({ text, icon }: { text?: string; icon?: ReactElement }) {
  const { i18n } = useTranslation();
  return (
    <View style={{ padding: 13 }}>
      <View style={{ alignItems: 'center', gap: 8, marginVertical: 80 }}>
        {icon ?? <NoDataPicture />}
        <Text color="#999" textAlign="center">
          {text ?? (i18n.language.startsWith('zh') ? '暂无数据' : 'No Data')}
        </Text>
      </View>
    </View>
  );
}
