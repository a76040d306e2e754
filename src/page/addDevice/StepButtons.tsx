import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { colors } from '@/lib/colors';
import type { Step } from './flow';

type Props = { step: Step; onPrev: () => void; onNext: () => void; nextLoading?: boolean };

export function StepButtons({ step, onPrev, onNext, nextLoading = false }: Props) {
  const { t } = useTranslation('smartHome');
  const { bottom } = useSafeAreaInsets();
  const isLast = step === 4;
  return (
    <View style={{ flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 12, paddingBottom: Math.max(bottom, 16) }}>
      <Button kind="secondary" icon="arrow-left" label={t('上一步')} disabled={step === 1} onPress={onPrev} style={{ flex: 1 }} />
      <Button
        icon={isLast ? 'check' : 'arrow-right'}
        label={t(isLast ? '完成' : '下一步')}
        busy={nextLoading}
        onPress={onNext}
        style={[{ flex: 1 }, isLast && { backgroundColor: colors.good }]}
      />
    </View>
  );
}
