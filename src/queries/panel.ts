import { useMemo, useRef, useState } from 'react';
import i18n from '@/i18n';
import { isRecord, readNumber, readRecords, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { wait } from '@/lib/wait';
import { composeSmartPanelRoru, toSmartPanelApiRequest, transformSmartPanelRoru } from '@/models/panel/controller';
import {
  getPanelStatus,
  getStrategyId,
  isRunning,
  selectSmartPanelBrief,
  type PanelBackup,
  type PanelBill,
  type PanelContact,
  type PanelIndicators,
  type PanelPort,
  type PanelStrategy,
  type PanelSwitchRecord,
} from '@/models/panel/panel';
import { getFailureText, isDeliberate, requireAccepted, ServiceRefusal } from '@/services/answers';
import { getListBrief, type DeviceBrief } from '@/services/api/energyDevice';
import {
  getPanelBackup,
  getPanelBackupHistory,
  getPanelBill,
  getPanelBillHistory,
  getPanelContacts,
  getPanelIndicators,
  getPanelLatestSwitch,
  getPanelPorts,
  getPanelStrategies,
  getPanelSwitchHistory,
  getSmartPanelRuntime,
  listSmartPanelDi,
  panelResponseData,
  switchPanelStrategy,
  type PanelPage,
  type PanelPageRequest,
} from '@/services/api/panel';
import type { ApiEnvelope } from '@/services/request';
import { askAgain, askAnew, peekAnswer, readAnew } from './changes';
import { command } from './command';
import { energyKey, getEndOf, LIVE_MS, STATE_KEPT_MS } from './energy';
import type { Page } from './pages';
import { useLiveQuery, type Answer } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

/** When the panel is asked, after a command, whether it has followed. */
const READ_BACKS_MS = [1000, 2000, 3000];

/** A panel and its site. */
export type PanelId = { siteId: string; deviceId: string };

const panelKey = ({ siteId, deviceId }: PanelId) => [...energyKey(siteId), 'panel', deviceId];

/** Asks anew for all that is shown of a panel. */
export const refreshPanel = (panel: PanelId) => readAnew(panelKey(panel));

const isKnown = ({ siteId, deviceId }: PanelId) => siteId !== '' && deviceId !== '';

/** How the panel's calls and pages name it. */
export const toPanelParams = ({ siteId, deviceId }: PanelId) => ({ homeId: siteId, deviceId });

type Ask = (body: ReturnType<typeof toPanelParams>, signal: AbortSignal) => Promise<ApiEnvelope<unknown>>;

function panelAnswer<T>(name: string, ask: Ask, judge: (data: unknown) => T, holding: typeof record | typeof state) {
  return (panel: PanelId): Answer<T> => ({
    key: [...panelKey(panel), name],
    read: async (signal) => judge(panelResponseData(await ask(toPanelParams(panel), signal))),
    everyMs: LIVE_MS,
    enabled: isKnown(panel),
    ...holding,
  });
}
const record = { holds: 'record' } as const;
const ofThisMonth = { ...record, endsAt: getEndOf('month') };
const state = { holds: 'state', keptMs: STATE_KEPT_MS } as const;

/** Null is an answer, too: there is nothing yet. */
const orNull = <T extends object>(data: unknown) => (isRecord(data) ? (data as T) : null);

function asList<T extends object>(data: unknown): T[] {
  if (!Array.isArray(data)) throw new ServiceRefusal();
  return readRecords(data) as T[];
}

const indicatorsOf = panelAnswer('indicators', getPanelIndicators, orNull<PanelIndicators>, state);
export const usePanelIndicators = (panel: PanelId) => useLiveQuery(indicatorsOf(panel));

const portsOf = panelAnswer('ports', getPanelPorts, asList<PanelPort>, state);
export const usePanelPorts = (panel: PanelId) => useLiveQuery(portsOf(panel));

const contactsOf = panelAnswer('contacts', getPanelContacts, asList<PanelContact>, state);
export const usePanelContacts = (panel: PanelId) => useLiveQuery(contactsOf(panel));

const latestSwitchOf = panelAnswer('latest', getPanelLatestSwitch, orNull<PanelSwitchRecord>, record);
export const usePanelLatestSwitch = (panel: PanelId) => useLiveQuery(latestSwitchOf(panel));

const billOf = panelAnswer('bill', getPanelBill, orNull<PanelBill>, ofThisMonth);
export const usePanelBill = (panel: PanelId) => useLiveQuery(billOf(panel));

const backupOf = panelAnswer('backup', getPanelBackup, orNull<PanelBackup>, ofThisMonth);
export const usePanelBackup = (panel: PanelId) => useLiveQuery(backupOf(panel));

/** Also tells which one runs, so it is a state. */
const strategiesOf = panelAnswer('strategies', getPanelStrategies, asList<PanelStrategy>, state);
export const usePanelStrategies = (panel: PanelId) => useLiveQuery(strategiesOf(panel));

const hasFollowed = (panel: PanelId, strategyId: number) =>
  peekAnswer(strategiesOf(panel))?.some((one) => isRunning(one) && getStrategyId(one) === strategyId) ?? false;

/** Whether the panel runs the strategy soon after it was sent. */
export async function awaitStrategy(panel: PanelId, strategyId: number): Promise<boolean> {
  const sentAt = Date.now();
  for (const after of READ_BACKS_MS) {
    if (hasFollowed(panel, strategyId)) break;
    await wait(sentAt + after - Date.now());
    await askAgain(strategiesOf(panel));
  }
  // Other pages show the running strategy, too, and what it has switched.
  void askAnew(panelKey(panel));
  return hasFollowed(panel, strategyId);
}

async function switchStrategy(panel: PanelId, strategyId: number) {
  // The panel may have gone, or followed already, while the question stood.
  if (getPanelStatus(peekAnswer(indicatorsOf(panel))) !== 'online') throw new ServiceRefusal(i18n.t('device-v2.smartPanel.status.offline'));
  if (hasFollowed(panel, strategyId)) return;
  try {
    panelResponseData(await switchPanelStrategy({ ...toPanelParams(panel), strategyId }));
  } catch (error) {
    // Perhaps only the answer was lost: then the panel tells.
    if (isDeliberate(error) || !(await awaitStrategy(panel, strategyId))) throw error;
  }
}

/** It may be read on another page, so it names what failed. */
function nameFailure(error: unknown) {
  const reason = getFailureText(error, i18n.t('common.pleaseRetry'));
  return reason === null ? error : new ServiceRefusal(`${i18n.t('device-v2.command.failed')}：${reason}`);
}

/** Sends another strategy to the panel, which alone tells whether it runs: see `awaitStrategy`. */
export const sendStrategy = command({
  send: (panel: PanelId, strategyId: number) =>
    switchStrategy(panel, strategyId).catch((error: unknown) => {
      throw nameFailure(error);
    }),
  changes: (panel) => [panelKey(panel)],
});

/** What the panel is. */
export async function readPanelBrief(panel: PanelId): Promise<DeviceBrief | null> {
  if (!isKnown(panel)) return null;
  return selectSmartPanelBrief(requireAccepted(await getListBrief({ homeId: panel.siteId, deviceTypeId: 'smartPanel' })), panel.deviceId) ?? null;
}

export const usePanelBrief = (panel: PanelId) =>
  useLiveQuery({ key: [...panelKey(panel), 'brief'], read: () => readPanelBrief(panel), holds: 'record', everyVisit: true, enabled: isKnown(panel) });

function asRecord(data: unknown): Loose {
  if (!isRecord(data)) throw new ServiceRefusal();
  return data;
}

const controllerOf = panelAnswer('controller', (body, signal) => getSmartPanelRuntime(toSmartPanelApiRequest(body), signal), asRecord, state);
const inputsOf = panelAnswer('inputs', (body, signal) => listSmartPanelDi(toSmartPanelApiRequest(body), signal), asList<Loose>, state);

/** The panel's controller, its inputs, and what is known of the panel: each comes by itself, and whoever asks for the first again asks for all. */
export function usePanelController(panel: PanelId) {
  const controller = useLiveQuery(controllerOf(panel));
  const inputs = useLiveQuery(inputsOf(panel));
  const brief = usePanelBrief(panel);
  const monitor = controller.data;
  const record = useMemo(() => monitor && transformSmartPanelRoru(composeSmartPanelRoru(monitor, inputs.data, brief.data)), [monitor, inputs.data, brief.data]);
  return { record, controller: { ...controller, refresh: () => Promise.all([controller, inputs, brief].map(({ refresh }) => refresh())) }, inputs, brief };
}

function readPage(answer: ApiEnvelope<PanelPage<Loose>>): { list: Loose[]; total: number } {
  const page = panelResponseData(answer);
  const total = readNumber(page?.total);
  if (!Array.isArray(page?.list) || total === undefined || total < 0) throw new ServiceRefusal();
  return { list: readRecords(page.list), total };
}

const SWITCHES = 10;

type Window = { startTime?: number; endTime?: number };

/**
 * A list reaches until the moment of its first page, so that new records don't push the others on.
 * That moment is known only to the page that asked: each opening begins a list of its own.
 */
function useFixedEnd() {
  const [openedAt] = useState(() => Date.now());
  const end = useRef(openedAt);
  const getEnd = (pageNum: number) => {
    if (pageNum === 1) end.current = Date.now();
    return end.current;
  };
  return { openedAt, getEnd };
}

export const switchId = ({ timestamp, from, to }: PanelSwitchRecord) => [timestamp, from, to].map(toText).join(' ');

/** The changes from one strategy to another, in the order of the service. */
export function usePanelSwitches(panel: PanelId, { startTime, endTime }: Window) {
  const { openedAt, getEnd } = useFixedEnd();
  return usePagedQuery<PanelSwitchRecord>({
    key: [...panelKey(panel), 'switches', startTime ?? null, endTime ?? null, openedAt],
    async readPage(pageNum, signal) {
      const body = {
        ...toPanelParams(panel),
        pageNum,
        pageSize: SWITCHES,
        aggregateType: 0,
        startTime: startTime ?? 1,
        endTime: endTime ?? getEnd(pageNum),
      } satisfies PanelPageRequest;
      const { list, total } = readPage(await getPanelSwitchHistory(body, signal));
      return { items: list, hasMore: pageNum * SWITCHES < total, total };
    },
    idOf: switchId,
    enabled: isKnown(panel),
  });
}

export type PanelHistoryKind = 'bill' | 'backup';
const histories = { bill: getPanelBillHistory, backup: getPanelBackupHistory };

/** The service gives one month or year at a time; a screen needs several. */
const TOGETHER = 3;

export const periodId = ({ timestamp }: PanelBill | PanelBackup) => toText(timestamp);

function getValue<T>(answer: PromiseSettledResult<T>): T {
  if (answer.status === 'rejected') throw answer.reason;
  return answer.value;
}

/** Months or years of bills or of backup. One that can't be read ends its page: the next page begins with it. */
export function usePanelPeriods(panel: PanelId, kind: PanelHistoryKind, isYearly: boolean) {
  const { openedAt, getEnd } = useFixedEnd();
  /** How many periods there are up to the end of each page. */
  const known = useRef([0]);
  return usePagedQuery<PanelBill & PanelBackup>({
    key: [...panelKey(panel), kind, isYearly ? 'years' : 'months', openedAt],
    async readPage(pageNum, signal): Promise<Page<PanelBill & PanelBackup>> {
      const endTime = getEnd(pageNum);
      const before = known.current[pageNum - 1] ?? 0;
      const ask = async (number: number) =>
        readPage(await histories[kind]({ ...toPanelParams(panel), pageNum: number, aggregateType: isYearly ? 1 : 0, startTime: 1, endTime }, signal));
      const answers = await Promise.allSettled(Array.from({ length: TOGETHER }, (_, index) => ask(before + index + 1)));
      const { total } = getValue(answers[0]!);
      // Beyond the last one the service may answer with anything, also with a refusal.
      const due = answers.slice(0, Math.max(0, total - before));
      const failed = due.findIndex(({ status }) => status === 'rejected');
      const read = due.slice(0, failed === -1 ? undefined : failed).map(getValue);
      const end = before + read.length;
      known.current[pageNum] = end;
      return { items: read.flatMap(({ list }) => list), hasMore: end < total, total };
    },
    idOf: periodId,
    enabled: isKnown(panel),
  });
}
