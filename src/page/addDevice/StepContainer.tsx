import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { Step } from './flow';

const names: [Step, string][] = [
  [1, '设备类型'],
  [2, '设备SN'],
  [3, '配网'],
  [4, '重命名'],
];

/** How far the user has come. */
export function StepContainer({ step, skipSn = false }: { step: Step; skipSn?: boolean }) {
  const { t } = useTranslation('smartHome');
  const steps = names.filter(([number]) => !skipSn || number !== 2);
  const place = steps.findIndex(([number]) => number === step);
  return (
    <View
      role="progressbar"
      aria-label={t(steps[place]![1])}
      aria-valuemin={1}
      aria-valuemax={steps.length}
      aria-valuenow={place + 1}
      style={{ flexDirection: 'row', paddingHorizontal: 12, paddingBottom: 8 }}
    >
      {steps.map(([number, name], index) => {
        const isDone = number < step;
        const isCurrent = number === step;
        return (
          <View key={number} style={{ flex: 1, alignItems: 'center', gap: 4 }}>
            {index < steps.length - 1 && (
              // Drawn before both circles that it joins.
              <View style={{ position: 'absolute', top: 13, left: '50%', width: '100%', height: 2, backgroundColor: isDone ? colors.accent : colors.line }} />
            )}
            <View
              style={{
                width: 28,
                height: 28,
                borderRadius: 14,
                borderWidth: 2,
                borderColor: isDone ? colors.good : isCurrent ? colors.accent : colors.off,
                alignItems: 'center',
                justifyContent: 'center',
                backgroundColor: isDone ? colors.good : '#20232B',
              }}
            >
              {isDone ? (
                <Icon name="check" size={18} />
              ) : isCurrent ? (
                <View style={{ width: 10, height: 10, borderRadius: 5, backgroundColor: colors.accent }} />
              ) : (
                <Text kind="caption" tone="secondary" figures>
                  {index + 1}
                </Text>
              )}
            </View>
            <Text kind="caption" textAlign="center" color={number <= step ? colors.text : '$secondaryLabel'}>
              {t(name)}
            </Text>
          </View>
        );
      })}
    </View>
  );
}
