import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { AppSheet } from './AppSheet';
import { Text } from './Text';
import { Touchable } from './Touchable';

export type SheetActionItem = { label: string; onPress: () => void; danger?: boolean };

type Props = { open: boolean; onClose: () => void; onAfterDismiss?: () => void; actions: SheetActionItem[] };

function Row({ label, onPress, danger = false }: SheetActionItem) {
  return (
    <Touchable onPress={onPress} style={{ height: 56, alignItems: 'center' }}>
      <Text color={danger ? colors.remove : '$label'}>{label}</Text>
    </Touchable>
  );
}

/** What can be done now, and a way out. */
export function ActionSheet({ open, onClose, onAfterDismiss, actions }: Props) {
  const { t } = useTranslation();
  return (
    <AppSheet open={open} onOpenChange={(isOpen) => !isOpen && onClose()} onAfterDismiss={onAfterDismiss} label={t('更多操作', { ns: 'smartHome' })}>
      <AppSheet.Frame style={{ padding: 0 }}>
        {actions.map((action) => (
          <Row key={action.label} {...action} />
        ))}
        <View style={{ height: 1, marginHorizontal: 16, backgroundColor: colors.line }} />
        <Row label={t('common.cancel')} onPress={onClose} />
      </AppSheet.Frame>
    </AppSheet>
  );
}
