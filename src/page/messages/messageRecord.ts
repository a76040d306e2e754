import { toRouteJson } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import type { MessageRecord } from '@/services/api/messages';

export const isUnread = ({ readStatus }: { readStatus?: unknown }) => readStatus === 0;

/**
 * The page of one message, which gets the whole message: the service can't be asked for a single one.
 * A blank stands for a missing id, or the address would be that of the message centre.
 */
export const getMessageRoute = (message: MessageRecord, type: number) => ({
  pathname: '/page/messages/[id]' as const,
  params: { id: toText(message.msgServiceBusinessId) || ' ', data: toRouteJson(message), type: String(type) },
});

const titles: Record<string, string> = { '2': 'messages.systemDetail', '3': 'messages.systemDetail', '7': 'messages.serviceDetail' };

export const getDetailTitle = (type: string) => titles[type] ?? 'messages.detail';
