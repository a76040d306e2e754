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
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { requireAccepted, requireSuccess } from '@/services/answers';
import { countChargingPileUnreadMessages, listChargingPileMessages } from '@/services/api/chargingPile';
import { getFamilyJoinApplicationMsgs, type JoinApplicationRecord } from '@/services/api/family';
import { listSystemMsg, type MessageRecord } from '@/services/api/messages';
import { useAuthStore } from '@/stores/auth';
import { toPage, type Page } from './pages';
import { useLiveQuery } from './useLiveQuery';
import { editLists, usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
const CHARGER_PAGE_SIZE = 10;
/** Nobody is still notified of what lies further back. */
const FURTHEST_PAGE = 10;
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

async function readSystemMessages(pageNum: number): Promise<Page<MessageRecord>> {
  const page = requireSuccess(await listSystemMsg({ pageNum, pageSize: PAGE_SIZE, type: MESSAGE_TYPE.system }));
  return toPage(page?.list, PAGE_SIZE);
}

export const useSystemMessages = () =>
  usePagedQuery<MessageRecord>({ key: ['messages', 'system'], readPage: readSystemMessages, idOf: messageId, everyMs: REFRESH_MS });

export const showMessageRead = (id: string) =>
  editLists<MessageRecord>(['messages', 'system'], (message) => (messageId(message) === id ? { ...message, readStatus: 1 } : message));

/** A site is never named without a device: the service then decides whose messages the account sees. */
export const buildMessageScope = (homeId: string, deviceId: string) => (deviceId ? { homeId, deviceId } : {});

type ChargerMessages = { homeId: string; deviceId: string; group: ChargingPileMessageGroup; zone: Zone };

async function readChargerMessages({ homeId, deviceId, group, zone }: ChargerMessages, pageNum: number): Promise<Page<ChargingPileMessage>> {
  const tabType = getChargingPileMessageTabType(group);
  const data = requireAccepted(await listChargingPileMessages({ ...buildMessageScope(homeId, deviceId), tabType, pageNum, pageSize: CHARGER_PAGE_SIZE }));
  const meta = transformChargingPileMessagePageMeta(data, pageNum, CHARGER_PAGE_SIZE);
  return { items: transformChargingPileMessages(data?.list, zone, group), hasMore: meta.pageNum < meta.pages, total: meta.total };
}

/** What the service says to the account, from chargers as well, in the one form that a message's page shows. */
async function readServiceMessages(pageNum: number, zone: Zone): Promise<Page<MessageRecord>> {
  const { items, hasMore } = await readChargerMessages({ homeId: '', deviceId: '', group: 'all', zone }, pageNum);
  const toRecord = ({ msgServiceBusinessId, title, body, timeText, unread }: ChargingPileMessage): MessageRecord => ({
    msgServiceBusinessId,
    msgTitle: title,
    messageBody: body,
    msgTime: timeText,
    readStatus: unread ? 0 : 1,
  });
  return { items: items.map(toRecord), hasMore };
}

/** One message by its id, null when there is none. The service can't be asked for a single one: its list is gone through. */
export const useMessage = (type: string, id: string, zone: Zone, enabled: boolean) =>
  useLiveQuery<MessageRecord | null>({
    key: ['messages', 'single', type, id, zone ?? ''],
    async read() {
      for (let pageNum = 1; pageNum <= FURTHEST_PAGE; pageNum++) {
        const { items, hasMore } = await (type === String(MESSAGE_TYPE.service) ? readServiceMessages(pageNum, zone) : readSystemMessages(pageNum));
        const message = items.find((item) => messageId(item) === id);
        if (message || !hasMore) return message ?? null;
      }
      return null;
    },
    enabled,
  });

export const chargerMessagesKey = ['messages', 'charger'];

/** What chargers have reported, of one charger or of all. */
export function useChargerMessages(asked: ChargerMessages) {
  const { homeId, deviceId, group, zone } = asked;
  const scope = buildMessageScope(homeId, deviceId);
  const tabType = getChargingPileMessageTabType(group);
  const key = [...chargerMessagesKey, scope, group];
  const list = usePagedQuery<ChargingPileMessage>({
    key: [...key, 'list', zone ?? ''],
    readPage: (pageNum) => readChargerMessages(asked, pageNum),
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
