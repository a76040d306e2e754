/*
 * Draws one record as a row: a dot, the time, and the value at the right with any error message
 * beneath it. The row is memoised on the record object, so a record changed in place wouldn't be
 * drawn again.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { getIndicatorTone, type RecordRowItem } from '@/models/smartHome/recordRows';
import { toneColor } from '../cards/tones';

/** When, and what. */
export const RecordRow = memo(function RecordRow({ record }: { record: RecordRowItem }) {
  const { t } = useTranslation('smartHome');
  // translateValue tells whether value is a key of the smart-home texts or the device's own words,
  // which are shown as they are.
  const { time, value, translateValue, errorMessage, tone } = record;
  // Without a tone the dot turns transparent but keeps its space, so the times stay aligned.
  const indicator = getIndicatorTone(record);
  return (
    <View style={{ minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8, borderTopWidth: 1, borderTopColor: colors.line }}>
      <View style={{ width: 7, height: 7, borderRadius: 4, backgroundColor: indicator ? toneColor(indicator) : 'transparent' }} />
      <Text figures kind="label" color={colors.quiet}>
        {time || '-'}
      </Text>
      <View style={{ flex: 1, alignItems: 'flex-end', gap: 2 }}>
        <Text kind="label" textAlign="right" color={toneColor(tone)}>
          {translateValue ? t(value) : value}
        </Text>
        {errorMessage ? (
          <Text kind="caption" textAlign="right" color={colors.quiet}>
            {errorMessage}
          </Text>
        ) : null}
      </View>
    </View>
  );
});
