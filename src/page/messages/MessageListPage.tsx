import { useState, type ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { PagedSections } from '@/components/ui/PagedSections';
import { Screen } from '@/components/ui/Screen';
import { SwipeRow } from '@/components/ui/SwipeRow';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { UnreadDot } from '@/components/ui/UnreadDot';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { markAllRead, removeMessage } from '@/queries/messages';
import type { PagedList } from '@/queries/usePagedQuery';
import { showConfirm } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { MessageCategorySheet } from './MessageCategorySheet';

const TOAST_MS = 2000;

type MessageLook = {
  icon: IconName;
  title: string;
  time: string;
  isUnread: boolean;
  /** What has become of it. */
  outcome?: ReactElement;
  /** Buttons for what is still to be decided. */
  choice?: ReactElement;
};

type Props<T extends { readStatus?: unknown }> = {
  category: 'system' | 'family';
  title: string;
  list: PagedList<T>;
  idOf: (message: T) => string;
  getLook: (message: T) => MessageLook;
  onOpen: (message: T) => void;
  endText?: string;
};

/** A category's messages: read, deleted by a swipe, marked read all at once. */
export function MessageListPage<T extends { readStatus?: unknown }>({ category, title, list, idOf, getLook, onOpen, endText }: Props<T>) {
  const { t } = useTranslation();
  const [isSheetOpen, setSheetOpen] = useState(false);
  const [openedId, setOpenedId] = useState<string | null>(null);

  const removal = useAction((id: string) => removeMessage(id, category), { sideBySide: true, failureText: 'messages.deleteFailed' });
  const readAll = useAction(() => markAllRead(MESSAGE_TYPE[category], 'all'), {
    onDone: () => showToast(t('messages.allReadSuccess'), { duration: TOAST_MS, type: 'success' }),
    failureText: 'messages.markReadFailed',
  });
  const ask = (question: string, action: () => void, danger = false) =>
    showConfirm(t('common.tips'), t(question), action, undefined, t('common.confirm'), t('common.cancel'), { danger });

  return (
    <Screen
      scroll={false}
      titleSlot={
        <Touchable label={title} onPress={() => setSheetOpen(true)} style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
          <Text role="heading" aria-level={1} kind="title">
            {title}
          </Text>
          <Icon name="chevron-down" size={20} />
        </Touchable>
      }
      rightSlot={
        <IconButton
          icon="broom"
          label={t('messages.markAllRead')}
          disabled={list.state !== 'ready' || readAll.isBusy}
          onPress={() => ask('messages.confirmMarkAllRead', () => void readAll.run())}
        />
      }
    >
      <PagedSections
        list={list}
        idOf={idOf}
        emptyText={t('messages.empty')}
        endText={endText ?? t('messages.noMore')}
        renderItem={(message) => {
          const id = idOf(message);
          const look = getLook(message);
          return (
            <SwipeRow
              name={look.title}
              rowId={id}
              openedId={openedId}
              setOpenedId={setOpenedId}
              nativeLike
              actions={
                id
                  ? [
                      {
                        text: t('common.delete'),
                        bg: '#E2445C',
                        icon: <Icon name="trash-can-outline" size={22} />,
                        onPress: () => ask('messages.confirmDelete', () => void removal.run(id), true),
                      },
                    ]
                  : []
              }
            >
              <MessageRow {...look} onPress={() => onOpen(message)} />
            </SwipeRow>
          );
        }}
      />
      <MessageCategorySheet own={category} open={isSheetOpen} onClose={() => setSheetOpen(false)} />
    </Screen>
  );
}

function MessageRow({ icon, title, time, isUnread, outcome, choice, onPress }: MessageLook & { onPress: () => void }) {
  return (
    <View style={{ borderRadius: 16, backgroundColor: colors.card }}>
      <Touchable onPress={onPress} style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 12, padding: 14 }}>
        <View style={{ width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.raised }}>
          <Icon name={icon} size={20} />
          {isUnread && (
            <View style={{ position: 'absolute', top: 0, right: 0 }}>
              <UnreadDot />
            </View>
          )}
        </View>
        <View style={{ flex: 1, gap: 2 }}>
          <Text strong={isUnread} numberOfLines={2}>
            {title}
          </Text>
          <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 }}>
            <Text kind="caption" tone="secondary" figures>
              {time}
            </Text>
            {outcome}
          </View>
        </View>
        <Icon name="chevron-right" size={20} color={colors.textFaint} />
      </Touchable>
      {choice && <View style={{ flexDirection: 'row', justifyContent: 'flex-end', gap: 12, paddingHorizontal: 14, paddingBottom: 14 }}>{choice}</View>}
    </View>
  );
}
