import type { Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import {
  getChargingPileMessageTabType,
  getChargingPileUnreadCount,
  transformChargingPileMessagePageMeta,
  transformChargingPileMessages,
  type ChargingPileMessage,
  type ChargingPileMessageGroup,
} from '@/models/charger/messages';
import { requireAccepted, requireSuccess } from '@/services/answers';
import { countChargingPileUnreadMessages, listChargingPileMessages } from '@/services/api/chargingPile';
import { getFamilyJoinApplicationMsgs, type JoinApplicationRecord } from '@/services/api/family';
import { listSystemMsg, type MessageRecord } from '@/services/api/messages';
import { useAuthStore } from '@/stores/auth';
import { toPage } from './pages';
import { useLiveQuery } from './useLiveQuery';
import { editLists, usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
const CHARGER_PAGE_SIZE = 10;
/** New messages also come while one looks. */
const REFRESH_MS = 60_000;

export const applicationId = (application: JoinApplicationRecord) => toText(application.applicationId);

/** Who asks to join the user's sites, and whom the user has asked. */
export function useJoinApplications() {
  const memberId = useAuthStore((state) => state.user.userId) ?? null;
  return usePagedQuery<JoinApplicationRecord>({
    key: ['messages', 'family'],
    readPage: async (pageNum) => {
      const page = requireSuccess(await getFamilyJoinApplicationMsgs({ pageNum, pageSize: PAGE_SIZE, memberId }));
      return toPage<JoinApplicationRecord>(page?.list, PAGE_SIZE);
    },
    idOf: applicationId,
    everyMs: REFRESH_MS,
  });
}

export const messageId = (message: MessageRecord) => toText(message.msgServiceBusinessId);

export const useSystemMessages = () =>
  usePagedQuery<MessageRecord>({
    key: ['messages', 'system'],
    readPage: async (pageNum) => {
      const page = requireSuccess(await listSystemMsg({ pageNum, pageSize: PAGE_SIZE, type: 2 }));
      return toPage<MessageRecord>(page?.list, PAGE_SIZE);
    },
    idOf: messageId,
    everyMs: REFRESH_MS,
  });

export const showMessageRead = (id: string) =>
  editLists<MessageRecord>(['messages', 'system'], (message) => (messageId(message) === id ? { ...message, readStatus: 1 } : message));

/** A site is never named without a device: the service then decides whose messages the account sees. */
export const buildMessageScope = (homeId: string, deviceId: string) => (deviceId ? { homeId, deviceId } : {});

type ChargerMessages = { homeId: string; deviceId: string; group: ChargingPileMessageGroup; zone: Zone };

export const chargerMessagesKey = ['messages', 'charger'];

/** What chargers have reported, of one charger or of all. */
export function useChargerMessages({ homeId, deviceId, group, zone }: ChargerMessages) {
  const scope = buildMessageScope(homeId, deviceId);
  const tabType = getChargingPileMessageTabType(group);
  const key = [...chargerMessagesKey, scope, group];
  const list = usePagedQuery<ChargingPileMessage>({
    key: [...key, 'list', zone ?? ''],
    readPage: async (pageNum) => {
      const data = requireAccepted(await listChargingPileMessages({ ...scope, tabType, pageNum, pageSize: CHARGER_PAGE_SIZE }));
      const meta = transformChargingPileMessagePageMeta(data, pageNum, CHARGER_PAGE_SIZE);
      return { items: transformChargingPileMessages(data?.list, zone, group), hasMore: meta.pageNum < meta.pages, total: meta.total };
    },
    idOf: (message) => message.key,
    everyMs: REFRESH_MS,
  });
  const unread = useLiveQuery<number>({
    key: [...key, 'unread'],
    read: async (signal) => getChargingPileUnreadCount(requireAccepted(await countChargingPileUnreadMessages({ ...scope, tabType }, signal))),
    everyMs: REFRESH_MS,
  });
  return { list, unread: unread.data, refreshUnread: unread.refresh };
}
