import { useMemo, useRef, useState } from 'react';
import { isRecord, readNumber, readRecords, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { composeSmartPanelRoru, transformSmartPanelRoru } from '@/models/panel/controller';
import {
  selectSmartPanelBrief,
  type PanelBackup,
  type PanelBill,
  type PanelContact,
  type PanelIndicators,
  type PanelPort,
  type PanelStrategy,
  type PanelSwitchRecord,
} from '@/models/panel/panel';
import { requireAccepted, ServiceRefusal } from '@/services/answers';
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
  toSmartPanelApiRequest,
  type PanelPage,
  type PanelPageRequest,
} from '@/services/api/smartPanel';
import type { ApiEnvelope } from '@/services/request';
import { energyKey, LIVE_MS } from './energy';
import type { Page } from './pages';
import { useLiveQuery, type LoadingState } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

/** A panel and its site. */
export type PanelId = { homeId: string; deviceId: string };

export const panelKey = ({ homeId, deviceId }: PanelId) => [...energyKey(homeId), 'panel', deviceId];

const isKnown = ({ homeId, deviceId }: PanelId) => homeId !== '' && deviceId !== '';

type Ask = (body: PanelId, signal: AbortSignal) => Promise<ApiEnvelope<unknown>>;

/** Without a panel there is nothing to wait for. */
const orNothing = <Query extends { state: LoadingState }>(panel: PanelId, query: Query): Query => (isKnown(panel) ? query : { ...query, state: 'ready' });

function usePanelSet<T>(panel: PanelId, name: string, ask: Ask, judge: (data: unknown) => T) {
  const query = useLiveQuery({
    key: [...panelKey(panel), name],
    read: async (signal) => judge(panelResponseData(await ask(panel, signal))),
    everyMs: LIVE_MS,
    enabled: isKnown(panel),
  });
  return orNothing(panel, query);
}

/** Null is an answer, too: there is nothing yet. */
const orNull = <T extends object>(data: unknown) => (isRecord(data) ? (data as T) : null);

function asList<T extends object>(data: unknown): T[] {
  if (!Array.isArray(data)) throw new ServiceRefusal();
  return readRecords(data) as T[];
}

export const usePanelIndicators = (panel: PanelId) => usePanelSet(panel, 'indicators', getPanelIndicators, orNull<PanelIndicators>);
export const usePanelPorts = (panel: PanelId) => usePanelSet(panel, 'ports', getPanelPorts, asList<PanelPort>);
export const usePanelContacts = (panel: PanelId) => usePanelSet(panel, 'contacts', getPanelContacts, asList<PanelContact>);
export const usePanelLatestSwitch = (panel: PanelId) => usePanelSet(panel, 'latest', getPanelLatestSwitch, orNull<PanelSwitchRecord>);
export const usePanelStrategies = (panel: PanelId) => usePanelSet(panel, 'strategies', getPanelStrategies, asList<PanelStrategy>);
export const usePanelBill = (panel: PanelId) => usePanelSet(panel, 'bill', getPanelBill, orNull<PanelBill>);
export const usePanelBackup = (panel: PanelId) => usePanelSet(panel, 'backup', getPanelBackup, orNull<PanelBackup>);

/** What the panel is. */
export async function readPanelBrief({ homeId, deviceId }: PanelId): Promise<DeviceBrief | null> {
  if (!isKnown({ homeId, deviceId })) return null;
  return selectSmartPanelBrief(requireAccepted(await getListBrief({ homeId, deviceTypeId: 'smartPanel' })), deviceId) ?? null;
}

export const usePanelBrief = (panel: PanelId) =>
  useLiveQuery({ key: [...panelKey(panel), 'brief'], read: () => readPanelBrief(panel), everyVisit: true, enabled: isKnown(panel) });

function asRecord(data: unknown): Loose {
  if (!isRecord(data)) throw new ServiceRefusal();
  return data;
}

/** The panel's controller. Its inputs and what is known of the panel join when they come. */
export function usePanelController(panel: PanelId) {
  const runtime = usePanelSet(panel, 'controller', (body, signal) => getSmartPanelRuntime(toSmartPanelApiRequest(body), signal), asRecord);
  const { data: inputs } = usePanelSet(panel, 'inputs', (body, signal) => listSmartPanelDi(toSmartPanelApiRequest(body), signal), asList<Loose>);
  const { data: brief } = usePanelBrief(panel);
  const monitor = runtime.data;
  const data = useMemo(() => monitor && transformSmartPanelRoru(composeSmartPanelRoru(monitor, inputs, brief)), [monitor, inputs, brief]);
  return { ...runtime, data };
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
  const list = usePagedQuery<PanelSwitchRecord>({
    key: [...panelKey(panel), 'switches', startTime ?? null, endTime ?? null, openedAt],
    async readPage(pageNum, signal) {
      const body = {
        ...panel,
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
  return orNothing(panel, list);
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
  const list = usePagedQuery<PanelBill & PanelBackup>({
    key: [...panelKey(panel), kind, isYearly ? 'years' : 'months', openedAt],
    async readPage(pageNum, signal): Promise<Page<PanelBill & PanelBackup>> {
      const endTime = getEnd(pageNum);
      const before = known.current[pageNum - 1] ?? 0;
      const ask = async (number: number) =>
        readPage(await histories[kind]({ ...panel, pageNum: number, aggregateType: isYearly ? 1 : 0, startTime: 1, endTime }, signal));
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
  return orNothing(panel, list);
}
