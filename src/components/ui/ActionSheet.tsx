import { useTranslation } from 'react-i18next';
import { Pressable, View } from 'react-native';
import { AppSheet } from './AppSheet';
import { Text } from './Text';

export type SheetActionItem = { label: string; onPress: () => void; danger?: boolean };

type Props = { open: boolean; onClose: () => void; onAfterDismiss?: () => void; actions: SheetActionItem[] };

function Row({ label, onPress, danger = false }: SheetActionItem) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => ({
        height: 56,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: pressed ? 'rgba(255,255,255,0.08)' : 'transparent',
      })}
    >
      <Text color={danger ? '#FF6961' : '$label'}>{label}</Text>
    </Pressable>
  );
}

/** What can be done now, and a way out. */
export function ActionSheet({ open, onClose, onAfterDismiss, actions }: Props) {
  const { t } = useTranslation();
  return (
    <AppSheet open={open} onOpenChange={(isOpen) => !isOpen && onClose()} onAfterDismiss={onAfterDismiss}>
      <AppSheet.Frame style={{ padding: 0 }}>
        {actions.map((action) => (
          <Row key={action.label} {...action} />
        ))}
        <View style={{ height: 8, backgroundColor: 'rgba(0,0,0,0.3)' }} />
        <Row label={t('common.cancel')} onPress={onClose} />
      </AppSheet.Frame>
    </AppSheet>
  );
}
