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
import { requireAccepted, requireData, requireDeletion, requireSuccess } from '@/services/answers';
import { countChargingPileUnreadMessages, listChargingPileMessages } from '@/services/api/charger';
import type { JoinApplicationRecord } from '@/services/api/family';
import { deleteMessage, listSystemMsg, markAllMessagesReadByCategory, readAppPushMsg, type MessageRecord } from '@/services/api/messages';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { refreshUnread } from '@/stores/session';
import { alarmId, showAlarmsRead } from './alarms';
import { putAnswers } from './changes';
import { command } from './command';
import { applicationId, joinApplicationsKey } from './joinApplications';
import { toPage, type Page, type Pages } from './pages';
import { useLiveQuery } from './useLiveQuery';
import { editLists, usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
const CHARGER_PAGE_SIZE = 10;
/** Nobody is still notified of what lies further back. */
const FURTHEST_PAGE = 10;
/** New messages also come while one looks. */
const REFRESH_MS = 60_000;

const chargerKey = ['messages', 'charger'];
const systemKey = ['messages', 'system'];

export const messageId = (message: MessageRecord) => toText(message.msgServiceBusinessId);

async function readSystemMessages(pageNum: number): Promise<Page<MessageRecord>> {
  const page = requireSuccess(await listSystemMsg({ pageNum, pageSize: PAGE_SIZE, type: MESSAGE_TYPE.system }));
  return toPage(page?.list, PAGE_SIZE);
}

export const useSystemMessages = () => usePagedQuery<MessageRecord>({ key: systemKey, readPage: readSystemMessages, idOf: messageId, everyMs: REFRESH_MS });

/** A site is never named without a device: the service then decides whose messages the account sees. */
const buildMessageScope = (siteId: string, deviceId: string) => (deviceId ? { homeId: siteId, deviceId } : {});

type ChargerMessages = { siteId: string; deviceId: string; group: ChargingPileMessageGroup; zone: Zone };

async function readChargerMessages({ siteId, deviceId, group, zone }: ChargerMessages, pageNum: number): Promise<Page<ChargingPileMessage>> {
  const tabType = getChargingPileMessageTabType(group);
  const data = requireData(await listChargingPileMessages({ ...buildMessageScope(siteId, deviceId), tabType, pageNum, pageSize: CHARGER_PAGE_SIZE }));
  const meta = transformChargingPileMessagePageMeta(data, pageNum, CHARGER_PAGE_SIZE);
  return { items: transformChargingPileMessages(data?.list, zone, group), hasMore: meta.pageNum < meta.pages, total: meta.total };
}

/** What the service says to the account, from chargers as well, in the one form that a message's page shows. */
async function readServiceMessages(pageNum: number, zone: Zone): Promise<Page<MessageRecord>> {
  const { items, hasMore } = await readChargerMessages({ siteId: '', deviceId: '', group: 'all', zone }, pageNum);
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
    holds: 'record',
    enabled,
  });

/** Those of one group, of one charger or of all. */
const chargerKeyOf = ({ siteId, deviceId, group }: Omit<ChargerMessages, 'zone'>) => [...chargerKey, group, buildMessageScope(siteId, deviceId)];

/** What chargers have reported. */
export const useChargerMessages = (asked: ChargerMessages) =>
  usePagedQuery<ChargingPileMessage>({
    key: [...chargerKeyOf(asked), 'list', asked.zone ?? ''],
    readPage: (pageNum) => readChargerMessages(asked, pageNum),
    idOf: (message) => message.key,
    everyMs: REFRESH_MS,
  });

/** How many of them nobody has read. */
export const useChargerUnread = (asked: Omit<ChargerMessages, 'zone'>) =>
  useLiveQuery<number>({
    key: [...chargerKeyOf(asked), 'unread'],
    async read(signal) {
      const scope = { ...buildMessageScope(asked.siteId, asked.deviceId), tabType: getChargingPileMessageTabType(asked.group) };
      return getChargingPileUnreadCount(requireData(await countChargingPileUnreadMessages(scope, signal)));
    },
    holds: 'record',
    everyMs: REFRESH_MS,
  });

/** Takes a message that was read off the counts of those lists that have it unread. */
function countChargerMessageRead(id: string) {
  const isTurned = (message: ChargingPileMessage) => message.msgServiceBusinessId === id && message.unread;
  for (const { queryKey } of queryClient.getQueryCache().findAll({ queryKey: chargerKey, predicate: (query) => query.queryKey.includes('unread') })) {
    const lists = queryClient.getQueriesData<Pages<ChargingPileMessage>>({ queryKey: [...queryKey.slice(0, queryKey.indexOf('unread')), 'list'] });
    const isListed = lists.some(([, data]) => data?.pages.some(({ items }) => items.some(isTurned)));
    if (isListed) putAnswers<number>(queryKey, (count) => Math.max(0, count - 1));
  }
}

const getMemberId = () => useAuthStore.getState().user.userId ?? null;

/** Badges count everywhere what was just read or deleted. */
const countAnew = () => void refreshUnread({ force: true });

/** Marks a message read, be it an alarm, an application to join or what the service or a charger says. */
export const markRead = command({
  send: async (id: string) => requireAccepted(await readAppPushMsg({ msgServiceBusinessId: id, memberId: getMemberId() })),
  shows(_result, id) {
    const mark =
      <T extends object>(idOf: (message: T) => string) =>
      (message: T) =>
        idOf(message) === id ? { ...message, readStatus: 1 } : message;
    editLists(systemKey, mark(messageId));
    editLists(joinApplicationsKey, mark(applicationId));
    showAlarmsRead((alarm) => alarmId(alarm) === id);
    countChargerMessageRead(id);
    editLists<ChargingPileMessage>(chargerKey, (message) => (message.msgServiceBusinessId === id ? { ...message, unread: false } : message));
    countAnew();
  },
  changes: () => [chargerKey],
});

const listKeys: Partial<Record<number, string[]>> = { [MESSAGE_TYPE.system]: systemKey, [MESSAGE_TYPE.family]: joinApplicationsKey };

/** Marks all messages of a kind read; of chargers also those of one group. */
export const markAllRead = command({
  async send(msgType: number, group: ChargingPileMessageGroup) {
    const msgSubType = getChargingPileMessageTabType(group);
    requireAccepted(await markAllMessagesReadByCategory({ memberId: getMemberId(), msgType, ...(msgSubType > 0 && { msgSubType }) }));
  },
  shows(_result, msgType, group) {
    const listKey = listKeys[msgType];
    if (listKey) editLists<object>(listKey, (message) => ({ ...message, readStatus: 1 }));
    if (msgType === MESSAGE_TYPE.alarm) showAlarmsRead();
    if (msgType === MESSAGE_TYPE.service) {
      const groupKey = group === 'all' ? chargerKey : [...chargerKey, group];
      editLists<ChargingPileMessage>(groupKey, (message) => ({ ...message, unread: false }));
      putAnswers<unknown>(groupKey, (answer) => (typeof answer === 'number' ? 0 : answer));
    }
    countAnew();
  },
  changes: (msgType) => [msgType === MESSAGE_TYPE.service ? chargerKey : (listKeys[msgType] ?? ['alarms'])],
});

/** Deletes a message of the service, or an application to join. */
export const removeMessage = command({
  async send(id: string, category: 'system' | 'family') {
    const answer = await deleteMessage({ msgServiceBusinessId: id, memberId: getMemberId() });
    if (category === 'family') requireDeletion(answer);
    else requireSuccess(answer);
  },
  shows(_result, id) {
    editLists<MessageRecord>(systemKey, (message) => (messageId(message) === id ? null : message));
    editLists<JoinApplicationRecord>(joinApplicationsKey, (application) => (applicationId(application) === id ? null : application));
    countAnew();
  },
  // Later messages have moved up, also past the end of what is loaded.
  changes: (_id, category) => [['messages', category]],
});
