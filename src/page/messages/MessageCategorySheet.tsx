import { router } from 'expo-router';
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ActionSheet } from '@/components/ui/ActionSheet';

type MessageCategory = 'system' | 'family' | 'service';

const categories: { key: MessageCategory; label: string }[] = [
  { key: 'system', label: 'messages.system' },
  { key: 'family', label: 'messages.events' },
  { key: 'service', label: 'messages.service' },
];

/** Leads from one list of messages to another, which takes its place. */
export function MessageCategorySheet({ own, open, onClose }: { own: MessageCategory; open: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const chosen = useRef<MessageCategory | null>(null);
  const choose = (category: MessageCategory) => {
    chosen.current = category === own ? null : category;
    onClose();
  };
  const leave = () => {
    if (chosen.current) router.replace(`/page/messages/${chosen.current}`);
    chosen.current = null;
  };
  return (
    <ActionSheet
      open={open}
      onClose={onClose}
      onAfterDismiss={leave}
      actions={categories.map(({ key, label }) => ({ label: t(label), onPress: () => choose(key) }))}
    />
  );
}
