import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import type { SettingLeaf } from '@/models/energyDevices/settingForm';
import { getRangeText } from './fieldRules';

export type FieldProps = {
  field: SettingLeaf;
  text: string;
  onChange: (text: string) => void;
  /** What is wrong with the text; empty when nothing is. */
  problem: string;
  /** Nothing can be changed while the device is away. */
  isOnline: boolean;
  valueWidth: number;
};

type Props = Pick<FieldProps, 'field' | 'problem' | 'isOnline'> & { children: ReactNode };

/** A setting's name and range, and its value beside them. */
export function FieldCard({ field, problem, isOnline, children }: Props) {
  const range = getRangeText(field);
  return (
    <Card style={{ gap: 8, opacity: isOnline ? 1 : 0.5 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <View style={{ flex: 1, gap: 4 }}>
          <Text strong fontSize={15}>
            {field.label}
          </Text>
          {range !== '' && (
            <Text kind="caption" tone="secondary" figures>
              {range}
            </Text>
          )}
        </View>
        {children}
      </View>
      {problem !== '' && (
        <Text role="alert" kind="caption" tone="danger">
          {problem}
        </Text>
      )}
    </Card>
  );
}
