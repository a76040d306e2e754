import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import type { UnreadCounts } from '../src/services/api/messages';
import { getAlarms, isRead, listUnreadAlarms } from './alarms';
import type { Call, Fields, Routes, Text } from './call';
import { listApplications } from './family';
import { noise } from './random';
import type { Site } from './sampleSites';
import type { Account } from './accountRecord';
import { getVisibleSites, markOf, type World } from './world';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

type Message = { id: string; title: Text; body: Text; time: number };
/** 1 charging, 2 communication, 3 faults. */
type ChargerMessage = Message & { site: Site; tab: 1 | 2 | 3; eventType: string };

const startedAt = Date.now();
const systemMessages: Message[] = [
  {
    id: 'system-welcome',
    title: ['Welcome', '欢迎使用'],
    body: [
      'Your plant is connected. Open the energy tab to see where its power comes from and where it goes.',
      '您的电站已接入。打开能源页即可查看电力的来源和去向。',
    ],
    time: startedAt - 30 * DAY,
  },
  {
    id: 'system-maintenance',
    title: ['Maintenance on Sunday', '周日系统维护'],
    body: [
      'The service will be away for about ten minutes on Sunday at 3 am. Your home keeps running by itself.',
      '服务将于周日凌晨3点暂停约十分钟，家庭设备不受影响。',
    ],
    time: startedAt - 9 * DAY,
  },
  {
    id: 'system-report',
    title: ['Your monthly report is ready', '月度报告已生成'],
    body: ['See how much your roof and battery saved last month in the energy statistics.', '请在能源统计中查看上月光伏与储能为您节省的费用。'],
    time: startedAt - 2 * DAY,
  },
];

const chargerEvents = {
  plug: { tab: 1, eventType: 'CHARGE_CONNECTED', title: ['Car connected', '车辆已连接'], body: ['It is charged tonight, as planned.', '将按计划于今晚充电。'] },
  start: { tab: 1, eventType: 'CHARGE_START', title: ['Charging started', '开始充电'], body: ['Your car is being charged.', '您的车辆正在充电。'] },
  end: { tab: 1, eventType: 'CHARGE_END', title: ['Charging completed', '充电完成'], body: ['Your car is ready.', '您的车辆已充电完成。'] },
  fault: {
    tab: 3,
    eventType: 'FAULT',
    title: ['Charging interrupted', '充电中断'],
    body: [
      'The connector lost contact. Please check that the plug sits firmly, then start charging again. If it happens once more, unplug the car, wait a minute and ask your installer to look at the cable.',
      '充电枪连接中断。请检查插头是否插牢后重新开始充电。如再次发生，请拔下充电枪，等待一分钟，并联系安装商检查线缆。',
    ],
  },
  offline: {
    tab: 2,
    eventType: 'OFFLINE',
    title: ['Charger was offline', '充电桩曾离线'],
    body: ['The charger had no connection for six minutes.', '充电桩断开连接六分钟。'],
  },
} as const satisfies Record<string, Omit<ChargerMessage, 'id' | 'site' | 'time'>>;

/** What a charger has told since it was installed, newest first. */
function listChargerMessages(world: World, account: Account): ChargerMessage[] {
  const now = Date.now();
  return getVisibleSites(world, account)
    .flatMap((site) =>
      site.chargingSessions.flatMap(({ id, start, end, isAbnormal }) => {
        const tell = (kind: keyof typeof chargerEvents, time: number): ChargerMessage => ({ ...chargerEvents[kind], id: `charger-${kind}-${id}`, site, time });
        const told = [tell('plug', start - 4 * HOUR), tell('start', start), tell(isAbnormal ? 'fault' : 'end', end), tell('offline', end + 9 * HOUR)];
        return noise(id) < 0.3 ? told : told.slice(0, 3);
      }),
    )
    .filter(({ id, time }) => time <= now && !world.deleted.has(markOf(account, id)))
    .sort((a, b) => b.time - a.time);
}

const channels = [1, 2, 3];
const kinds = [1, 2, 3, 7];

export function createMessages(world: World): Routes {
  const switches = new Map<string, number>();
  const addresses = new Map<string, string>();

  const listSystemMessages = (account: Account) => systemMessages.filter(({ id }) => !world.deleted.has(markOf(account, id))).reverse();
  const findChargerMessages = (call: Call) => {
    const [homeId, tab] = [call.text('homeId'), call.number('tabType')];
    return listChargerMessages(world, call.account).filter((message) => (!homeId || message.site.id === homeId) && (!tab || message.tab === tab));
  };
  /** What came before the last days has been seen. */
  const isSeen = (account: Account, { id, time }: Message) => time < startedAt - 4 * DAY || isRead(world, account, id);
  const countUnread = (account: Account, messages: Message[]) => messages.filter((message) => !isSeen(account, message)).length;

  return {
    'POST /quonMsg/v1/msgInfo/getUnReadCount': ({ account }): UnreadCounts => {
      const counts = {
        unReadAlarmCount: listUnreadAlarms(world, account).length,
        unReadSystemCount: countUnread(account, listSystemMessages(account)),
        unReadFamilyCount: listApplications(world, account).filter(({ application }) => !isRead(world, account, application.id)).length,
        unReadServiceCount: countUnread(account, listChargerMessages(world, account)),
      };
      return { unReadCount: Object.values(counts).reduce((sum, count) => sum + count, 0), ...counts };
    },

    'POST /quonMsg/v1/msgInfo/readAppPushMsg': (call) => {
      world.read.add(markOf(call.account, call.text('msgServiceBusinessId')));
      return true;
    },

    'POST /quonMsg/v1/msgInfo/readAllMsg': (call) => {
      const { account } = call;
      const ofType: Record<number, () => { id: string }[]> = {
        1: () => getVisibleSites(world, account).flatMap(getAlarms),
        2: () => listSystemMessages(account),
        3: () => listApplications(world, account).map(({ application }) => application),
        7: () => listChargerMessages(world, account).filter(({ tab }) => !call.number('msgSubType') || tab === call.number('msgSubType')),
      };
      for (const { id } of ofType[call.number('msgType')]?.() ?? []) world.read.add(markOf(account, id));
      return true;
    },

    'POST /quonMsg/v1/msgInfo/deleteMsgSubInfo': (call) => {
      world.deleted.add(markOf(call.account, call.text('msgServiceBusinessId')));
      return true;
    },

    'POST /quon/v1/msg/listSystemMsg': (call) => {
      const page = call.page(listSystemMessages(call.account));
      return {
        ...page,
        list: page.list.map((message) => ({
          msgId: message.id,
          msgServiceBusinessId: message.id,
          msgTitle: call.say(message.title),
          messageBody: call.say(message.body),
          msgTime: formatYmdHmsFromTs(message.time, getVisibleSites(world, call.account)[0]?.zone),
          readStatus: isSeen(call.account, message) ? 1 : 0,
        })),
      };
    },

    'POST /quon/v1/msg/listMsg': (call) => {
      const page = call.page(findChargerMessages(call));
      return {
        ...page,
        list: page.list.map((message) => ({
          id: message.id,
          msgServiceBusinessId: message.id,
          eventType: message.eventType,
          eventTypeI18n: call.say(message.title),
          summaryI18n: call.say(message.body),
          occurTime: message.time,
          occurTimeStr: formatYmdHmsFromTs(message.time, message.site.zone),
          readStatus: isSeen(call.account, message) ? 1 : 0,
          severity: message.tab === 3 ? 'MAJOR' : 'INFO',
        })),
      };
    },

    'POST /quon/v1/msg/countUnreadMsg': (call) => ({ totalUnreadCount: countUnread(call.account, findChargerMessages(call)) }),

    'GET /quon/v1/pushMsgConfig/searchPushMsgConfig/*': ({ account }) =>
      channels.map((pushType) => ({
        pushMsgConfigId: `${account.id}-${pushType}`,
        pushType,
        pushConfigExpand: pushType === 1 ? (addresses.get(account.id) ?? account.email) : '',
        pushMsgSubConfigDTOS: kinds.map((pushSubType) => {
          const id = `${account.id}-${pushType}-${pushSubType}`;
          return { pushMsgSubConfigId: id, pushSubType, isEnable: switches.get(id) ?? 1 };
        }),
      })),

    'POST /quon/v1/pushMsgConfig/editPushMsgSubConfig': (call) => {
      for (const { pushType, pushSubType, isEnable, pushConfigExpand } of Array.isArray(call.body) ? (call.body as Fields[]) : []) {
        switches.set(`${call.account.id}-${pushType}-${pushSubType}`, Number(isEnable));
        if (pushConfigExpand !== undefined) addresses.set(call.account.id, String(pushConfigExpand));
      }
      return true;
    },
  };
}
