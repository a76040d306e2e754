import { Refusal, type Call, type Fields, type Routes, type Text } from './call';
import { getEnergy } from './energy';
import type { Site } from './sampleSites';
import { getSite, type World } from './world';

type Param = { code: string; name: Text; value: string; opType: 1 | 2 };
type Mode = { mode: string; name: Text; description: Text; minSoc: number };

const mode = (code: string, name: Text, description: Text, minSoc = 10): Mode => ({ mode: code, name, description, minSoc });

const selfUse: [Text, Text] = [
  ['Self-use', '自发自用'],
  ['Solar power goes to the home first, then to the battery, then to the grid.', '光伏优先供家庭使用，其次充电，余电上网。'],
];
const foxModes = [
  mode('SelfUse', ...selfUse),
  mode('Feedin', ['Feed-in priority', '馈网优先'], ['Solar power that the home leaves over is sold.', '家庭用电之外的光伏电量优先上网。']),
  mode('Backup', ['Backup', '备用模式'], ['The battery stays full for a power cut.', '电池保持高电量以应对停电。'], 80),
  mode('PeakShaving', ['Peak shaving', '削峰'], ['The battery limits what the home draws from the grid.', '电池限制家庭从电网取电的峰值。'], 30),
  mode('ForceCharge', ['Force charge', '强制充电'], ['The battery charges whatever the hour.', '电池随时充电。'], 100),
  mode('ForceDischarge', ['Force discharge', '强制放电'], ['The battery gives all that it has.', '电池持续放电。'], 5),
];
const hyxModes = [
  mode('selfUse', ...selfUse),
  mode('greenBackup', ['Green Backup', '绿电备用'], ['The battery keeps solar power for a power cut.', '电池储存光伏电量以应对停电。'], 60),
  mode('gridBackup', ['Grid Backup', '电网备用'], ['The battery is kept full from the grid.', '电池由电网充满备用。'], 90),
  mode('forceFeed', ['Force Feed', '强制馈电'], ['The battery is sold to the grid.', '电池向电网馈电。'], 5),
];

const ginlongModes = [
  mode('selfUse', ...selfUse),
  mode('feedInPriority', ['Feed-in priority', '馈网优先'], ['Solar power that the home leaves over is sold.', '家庭用电之外的光伏电量优先上网。']),
  mode('backup', ['Backup', '备用模式'], ['The battery stays full for a power cut.', '电池保持高电量以应对停电。'], 80),
];
/** What a Ginlong inverter does in the slots of a day, whatever its mode. */
const ginlongSlots = [
  mode('charge', ['Charge', '充电'], ['The battery charges.', '电池充电。']),
  mode('discharge', ['Discharge', '放电'], ['The battery gives.', '电池放电。']),
];

const makers = {
  front_system_type_0006: { modes: foxModes, slots: foxModes, global: 'fox_global', slotMinute: 1 },
  // Slots are told in seconds.
  front_system_type_0007: { modes: hyxModes, slots: hyxModes, global: 'hyx_global', slotMinute: 60 },
  front_system_type_0008: { modes: ginlongModes, slots: ginlongSlots, global: 'ginlong_global', slotMinute: 1 },
};
const getMaker = (site: Site) => makers[site.frontSystemType as keyof typeof makers];
const getModes = (site: Site) => getMaker(site).modes;
const findMode = (site: Site, code: unknown) => [...getModes(site), ...getMaker(site).slots].find((one) => one.mode === code);

const makeParams = ({ minSoc }: Mode): Param[] => [
  { code: 'minSoc', name: ['Minimum state of charge (%)', '最低电量（%）'], value: String(minSoc), opType: 1 },
  { code: 'maxSoc', name: ['Maximum state of charge (%)', '最高电量（%）'], value: '100', opType: 1 },
  { code: 'gridCharge', name: ['Charge from the grid', '允许电网充电'], value: '0', opType: 2 },
];
const globalParams: Param[] = [
  { code: 'exportLimit', name: ['Export limit (kW)', '馈网功率上限（kW）'], value: '10', opType: 1 },
  { code: 'importLimit', name: ['Import limit (kW)', '取电功率上限（kW）'], value: '15', opType: 1 },
  { code: 'offGrid', name: ['Island operation in a power cut', '停电时离网运行'], value: '1', opType: 2 },
];

type SiteStrategies = {
  running: string;
  params: Map<string, Param[]>;
  cycleDay: string;
  scheduleEnabled: number;
  slots: (Fields & { id: number })[];
};

const states = new WeakMap<Site, SiteStrategies>();

function getState(site: Site): SiteStrategies {
  const known = states.get(site);
  if (known) return known;
  const { slots, slotMinute } = getMaker(site);
  const [first, second] = [slots[0]!, slots[2] ?? slots[1]!];
  const state: SiteStrategies = {
    running: getModes(site)[0]!.mode,
    params: new Map(),
    cycleDay: '1,2,3,4,5',
    scheduleEnabled: 0,
    slots: [
      { id: 1, strategyMode: first.mode, startTime: 390 * slotMinute, endTime: 1080 * slotMinute, paramList: [] },
      { id: 2, strategyMode: second.mode, startTime: 1080 * slotMinute, endTime: 1320 * slotMinute, paramList: [] },
    ],
  };
  states.set(site, state);
  return state;
}

export const getRunningMode = (site: Site): Mode => getModes(site).find((one) => one.mode === getState(site).running)!;

const noSuchMode = () => new Refusal('404', ['This plant has no such work mode', '该电站不支持此工作模式']);

function getDefaults(site: Site, code: string): Param[] {
  const found = findMode(site, code);
  if (!found && code !== getMaker(site).global) throw noSuchMode();
  return found ? makeParams(found) : globalParams;
}

const getParams = (site: Site, code: string) => getState(site).params.get(code) ?? getDefaults(site, code);

/** The running mode decides what the battery keeps back. */
function applyRunningMode(site: Site) {
  const { running } = getState(site);
  const minSoc = Number(getParams(site, running).find(({ code }) => code === 'minSoc')?.value);
  site.reserveSoc = Math.min(100, Math.max(0, Number.isFinite(minSoc) ? minSoc : 10));
  getEnergy(site).forgetCurrentSlot();
}

export function createStrategies(world: World): Routes {
  const toParams = (params: Param[], call: Call) =>
    params.map(({ code, name, value, opType }) => ({ param: code, paramCode: code, paramName: call.say(name), paramVal: value, opType }));

  const toStrategy = (site: Site, { mode: code, name, description }: Pick<Mode, 'mode' | 'name' | 'description'>, type: 0 | 1, call: Call) => {
    const state = getState(site);
    return {
      strategyId: `${site.id}-${code}`,
      strategyName: call.say(name),
      strategyMode: code,
      strategyModeName: call.say(name),
      strategyModeDesc: call.say(description),
      type,
      isActive: code === state.running ? 1 : 0,
      scheduleEnabled: state.scheduleEnabled,
      cycleDay: type === 0 ? state.cycleDay : '',
      paramList: toParams(getParams(site, code), call),
    };
  };

  const toOption = (site: Site, code: string, params: Param[], call: Call) => {
    const name = findMode(site, code)?.name ?? globalName;
    return { strategyMode: code, strategyModeName: call.say(name), params: toParams(params, call) };
  };

  return {
    'POST /quon/v1/container/getFrontSystemType': (call) => [getSite(world, call).frontSystemType],

    'POST /quon/v2/strategy/listMode': (call) => {
      const site = getSite(world, call);
      const { modes, slots } = getMaker(site);
      return (call.number('type') === 2 ? slots : modes).map((one) => toOption(site, one.mode, makeParams(one), call));
    },

    'POST /quon/v2/strategy/listStrategy': (call) => {
      const site = getSite(world, call);
      const global = { mode: getMaker(site).global, name: globalName, description: globalDescription };
      return [toStrategy(site, global, 0, call), ...getModes(site).map((one) => toStrategy(site, one, 1, call))];
    },

    'POST /quon/v2/strategy/getCurrStrategy': (call) => {
      const site = getSite(world, call);
      return { ...toStrategy(site, getRunningMode(site), 1, call), globalStrategy: { isActive: 1, scheduleEnabled: getState(site).scheduleEnabled } };
    },

    'POST /quon/v2/strategy/switchStrategy': (call) => {
      const site = getSite(world, call);
      if (!getModes(site).some((one) => one.mode === call.text('strategyMode'))) throw noSuchMode();
      getState(site).running = call.text('strategyMode');
      applyRunningMode(site);
      return true;
    },

    'POST /quon/v2/strategy/save': (call) => {
      const site = getSite(world, call);
      const state = getState(site);
      const code = call.text('strategyMode');
      // A work mode of its own has no say in the schedule.
      if (call.number('type') !== 1) state.scheduleEnabled = call.number('scheduleEnabled');
      if (call.number('type') === 2) {
        const first = Math.max(0, ...state.slots.map(({ id }) => id)) + 1;
        state.slots = (call.list('scheduleParams') as Fields[]).map((slot, index) => ({ ...slot, id: first + index }));
        return true;
      }
      const sent = new Map((call.list('paramList') as Fields[]).map((param) => [String(param.paramCode ?? param.param), String(param.paramVal ?? '')]));
      const params = getParams(site, code).map((param) => ({ ...param, value: sent.get(param.code) ?? param.value }));
      const wrong = params.find(({ opType, value }) => opType === 1 && !(Number(value) >= 0 && value.trim() !== ''));
      if (wrong) throw new Refusal('400', [`${call.say(wrong.name)}: enter a number`, `${call.say(wrong.name)}：请输入数字`]);
      state.params.set(code, params);
      if (call.number('type') === 0) state.cycleDay = call.text('cycleDay');
      applyRunningMode(site);
      return true;
    },

    'POST /quon/v2/strategy/getModeDefaultParam': (call) => {
      const site = getSite(world, call);
      return toOption(site, call.text('strategyMode'), getDefaults(site, call.text('strategyMode')), call);
    },

    'POST /quon/v2/strategy/resetModeDefaultParam': (call) => {
      const site = getSite(world, call);
      getDefaults(site, call.text('strategyMode'));
      getState(site).params.delete(call.text('strategyMode'));
      applyRunningMode(site);
      return true;
    },

    'POST /quon/v2/strategy/listStrategySchedule': (call) => {
      const site = getSite(world, call);
      return getState(site).slots.map((slot) => {
        const found = findMode(site, slot.strategyMode);
        const held = Array.isArray(slot.paramList) && slot.paramList.length > 0 ? slot.paramList : found ? toParams(makeParams(found), call) : [];
        return { ...slot, strategyModeName: call.say(found?.name ?? String(slot.strategyMode)), paramList: held };
      });
    },

    'POST /quon/v2/strategy/switchStrategySchedule': (call) => {
      getState(getSite(world, call)).scheduleEnabled = call.number('status');
      return true;
    },

    'POST /quon/v2/strategy/removeScheduleParam': (call) => {
      const state = getState(getSite(world, call));
      const ids = call.list('scheduleParamIds').map(Number);
      state.slots = state.slots.filter(({ id }) => !ids.includes(id));
      return true;
    },
  };
}

const globalName: Text = ['Global strategy', '全局策略'];
const globalDescription: Text = ['Limits that hold in every work mode.', '适用于所有工作模式的限制。'];
