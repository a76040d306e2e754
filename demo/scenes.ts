/*
 * Keeps the scenes of each site with the log of their runs, and answers the requests that list,
 * edit, execute and look back on them. No timer is involved: starting a scene works out the time
 * and the outcome of each step at once, and readers compare those times with the clock to tell
 * what is waiting, running or done. A security scene also sets the armed state, which getDefense
 * reads in the same way. The state of a site is made on first use and changed in place afterwards.
 */
import { randomUUID } from 'node:crypto';
import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import { notFoundText, Refusal, type Call, type Fields, type Routes, type Text } from './call';
import { getDevices } from './devices';
import type { Site } from './sampleSites';
import { getRoomOf } from './smartHome';
import { applyCommand, getCommands } from './smartHomeDevices';
import { getSite, type World } from './world';

/**
 * The value is left out for a command that needs none from the user.
 */
type Action = { deviceId: string; field: string; value?: number };
type Scene = { id: string; name: Text; type: string; category: string; actions: Action[] };
/**
 * The status is settled when the run starts, 1 for done and 2 for failed, but it counts only once
 * the time has come.
 */
type Step = Action & { time: number; status: 1 | 2 };
/**
 * Points to the scene itself, not to a copy: a renamed scene shows its new name in old runs, and a
 * deleted one lives on in the log. The steps are copies and keep the actions as they were.
 */
type Run = { id: string; scene: Scene; time: number; steps: Step[] };
/** Armed or not, from a time on; before it, the other way round. */
type Defense = { isArmed: boolean; since: number };
/**
 * The runs are in order of their start, oldest first. Lookups of the latest run and the
 * newest-first log depend on that, so new runs must go to the end.
 */
type SceneState = { scenes: Scene[]; runs: Run[]; defense: Defense };

const DAY = 86_400_000;
/** Devices of a scene are told one after the other. */
const STEP_MS = 700;
/**
 * Keyed by the site object, not by its id: a site replaced by a new object starts afresh, and the
 * state of a dropped site can be freed with it.
 */
const states = new WeakMap<Site, SceneState>();

function createScenes(site: Site): SceneState {
  // Other sites start with no scenes, but can still be given some by the add request.
  if (!site.isFullHome) return { scenes: [], runs: [], defense: { isArmed: false, since: 0 } };
  // Prefixes the id with that of the site, so that lamp-living at site 1001 becomes
  // 1001-lamp-living. It must match the id of a device there, or the step fails and shows a
  // removed device.
  const at = (id: string, field: string, value?: number): Action => ({ deviceId: `${site.id}-${id}`, field, value });
  const scene = (id: string, name: Text, type: string, actions: Action[], category = 'smart_home'): Scene => ({
    id: `${site.id}-${id}`,
    name,
    type,
    category,
    actions,
  });
  // The order matters: the sample runs below take the entries at 0 and 3, home and sleep, by
  // position.
  const scenes = [
    scene('home', ['Home', '回家'], 'return_home', [at('lamp-living', 'switchOn'), at('curtain-living', 'coverOpen'), at('socket-tv', 'socketStatusOn')]),
    scene('away', ['Away', '离家'], 'leave_home', [at('lamp-living', 'switchOff'), at('light-bedroom', 'lightSwitchOff'), at('socket-tv', 'socketStatusOff')]),
    scene('movie', ['Movie night', '观影'], 'movie_mode', [at('lamp-living', 'brightness', 20), at('curtain-living', 'coverClose')]),
    scene('sleep', ['Good night', '睡眠'], 'sleep_mode', [
      at('lamp-living', 'switchOff'),
      at('light-bedroom', 'lightSwitchOff'),
      at('shutter-garage', 'coverClose'),
    ]),
    scene('party', ['Garden party', '花园派对'], 'party_mode', [at('lamp-living', 'brightness', 60), at('socket-garden', 'socketStatusOn')]),
    // Its name is that of its template, which the app translates.
    scene('reading', '休闲阅读', 'reading_mode', []),
    scene('armed', ['Arm', '布防'], 'armed', [at('shutter-garage', 'coverClose')], 'security'),
    scene('disarm', ['Disarm', '撤防'], 'Disarm', [at('light-bedroom', 'lightSwitchOn')], 'security'),
  ];
  // Midnight in UTC, not in the zone of the site.
  const today = Math.floor(Date.now() / DAY) * DAY;
  // Goes from 12 days ago (index 0) to yesterday (index 11), two runs a day, which gives 24 runs
  // with the oldest first.
  const runs = Array.from({ length: 12 }, (_, index) => today - (12 - index) * DAY).flatMap((day) =>
    [scenes[0]!, scenes[3]!].map((one, index): Run => {
      // The hours are 7.6 and 12.8, that is 07:36 and 12:48 UTC, or 17:36 and 22:48 at UTC+10.
      const time = day + (7.6 + 5.2 * index) * 3_600_000;
      // The id joins the number of the day since 1970 with 0 or 1, so it is unique within a site
      // but not across sites. All steps share one time in the past and count as done.
      return { id: `${day / DAY}-${index}`, scene: one, time, steps: one.actions.map((action) => ({ ...action, time, status: 1 })) };
    }),
  );
  return { scenes, runs, defense: { isArmed: false, since: 0 } };
}

function getState(site: Site): SceneState {
  // Only the first call for a site creates its state; later calls get the same object, so that
  // changes made by one request are seen by the next.
  const known = states.get(site) ?? createScenes(site);
  states.set(site, known);
  return known;
}

/** Whether the home is armed; "executing" while it is being armed or disarmed. */
export function getDefense(site: Site): 'armed' | 'disarmed' | 'executing' {
  // isArmed already holds the target while the change is under way, so the time has to be checked
  // first.
  const { isArmed, since } = getState(site).defense;
  if (since > Date.now()) return 'executing';
  return isArmed ? 'armed' : 'disarmed';
}
/**
 * Goes by the type, with its exact spelling and capitals, and takes the first match. It gives
 * undefined when the site has no such scene, for instance after it was deleted.
 */
export const findSecurityScene = (site: Site, type: 'armed' | 'Disarm') => getState(site).scenes.find((scene) => scene.type === type);

const recommended: [type: string, name: Text][] = [
  ['return_home', ['Home Mode', '回家模式']],
  ['leave_home', ['Away Mode', '离家模式']],
  ['movie_mode', ['Movie Mode', '观影模式']],
  ['reading_mode', ['Reading Mode', '休闲阅读']],
  ['party_mode', ['Party Mode', '派对娱乐']],
  ['sleep_mode', ['Sleep Mode', '睡眠模式']],
  ['wake_up_mode', ['Wake Up Mode', '起床模式']],
];

const isRunning = ({ steps }: Run) => steps.some(({ time }) => time > Date.now());

/**
 * Steps still to come count neither as done nor as failed, so during a run both counts can add up
 * to less than the number of steps.
 */
const countSteps = ({ steps }: Run, wanted: Step['status']) => steps.filter(({ status, time }) => status === wanted && time <= Date.now()).length;

/**
 * 1 is running, 2 all done, 3 partly failed, 4 all failed. With three steps, one failure gives 3
 * and three failures give 4. The check for a running scene comes first, or failures would show
 * before their time.
 */
const getRunStatus = (run: Run) => {
  if (isRunning(run)) return 1;
  const { steps } = run;
  const failed = steps.filter(({ status }) => status === 2).length;
  return failed === 0 ? 2 : failed < steps.length ? 3 : 4;
};

export function createSceneRoutes(world: World): Routes {
  // Searches only the scenes of the given site, so the id of a scene elsewhere is refused as not
  // found.
  const findScene = (site: Site, call: Call): Scene => {
    const scene = getState(site).scenes.find(({ id }) => id === call.text('sceneId'));
    if (!scene) throw new Refusal('404', notFoundText);
    return scene;
  };

  const describeAction = (site: Site, { deviceId, field, value }: Action, call: Call) => {
    const device = getDevices(site).find(({ id }) => id === deviceId);
    const command = device && getCommands(device.typeId).find((one) => one.field === field);
    return {
      deviceId,
      deviceName: device ? call.say(device.name) : call.say(['Removed device', '已移除的设备']),
      deviceType: device?.typeId,
      deviceTypeName: device && call.say(device.typeName),
      roomName: device && call.say(getRoomOf(site, device).name),
      actionItemField: field,
      actionItemFieldName: call.say(command?.label ?? field),
      controlValue: value,
      extInfo: JSON.stringify(getExtInfo(command)),
    };
  };

  const toStep = (site: Site, run: Run, step: Step, index: number, call: Call) => {
    const { deviceName, roomName, actionItemFieldName } = describeAction(site, step, call);
    // Until a step is due it is reported with status 0 and no note, although its outcome is
    // already known.
    const isDue = step.time <= Date.now();
    return {
      executeLogId: `${run.id}-${index}`,
      executeId: run.id,
      deviceName,
      deviceRoom: roomName,
      controlMeaning: actionItemFieldName,
      controlValue: step.value,
      executeNote: isDue && step.status === 2 ? call.say(['The device is offline', '设备离线']) : '',
      executeTime: step.time,
      executeStatus: isDue ? step.status : 0,
    };
  };

  /** Newest first. */
  const findRuns = (site: Site, call: Call) => {
    // An empty filter lets everything through; when both are given, a run has to match both.
    const [category, sceneId] = [call.text('sceneCategory'), call.text('sceneId')];
    return getState(site)
      .runs.filter(({ scene }) => (!category || scene.category === category) && (!sceneId || scene.id === sceneId))
      .toReversed();
  };

  // Checks the whole request before anything is stored, so a refused one leaves the scenes
  // untouched. The id is left out of the result, which lets an edit keep the one it has.
  const readScene = (site: Site, call: Call): Omit<Scene, 'id'> => {
    const name = call.text('sceneName');
    if (!name) throw new Refusal('400', ['Enter a name', '请输入场景名称']);
    const ids = new Set(getDevices(site).map(({ id }) => id));
    // A value of 0 is kept, since only undefined and null count as missing; then the key is left
    // out altogether.
    const actions = (call.list('sceneItemList') as Fields[]).map(({ deviceId, actionItemField, controlValue }) => ({
      deviceId: String(deviceId),
      field: String(actionItemField),
      ...(controlValue !== undefined && controlValue !== null && { value: Number(controlValue) }),
    }));
    if (actions.some(({ deviceId }) => !ids.has(deviceId)))
      throw new Refusal('404', ['A device of this scene is no longer part of the plant', '场景中的设备已不在电站中']);
    return { name, type: call.text('sceneType') || 'other', category: call.text('sceneCategory') || 'smart_home', actions };
  };

  // Refuses an empty scene and one that is still under way, then plans all steps in one go and
  // returns without waiting for them.
  const run = (site: Site, scene: Scene) => {
    const state = getState(site);
    if (scene.actions.length === 0) throw new Refusal('024', ['The scene has no actions: not configured', '场景未配置动作']);
    // Compares the objects, so different scenes may run at the same time, but one scene cannot
    // overlap itself.
    if (state.runs.some((one) => one.scene === scene && isRunning(one))) throw new Refusal('409', ['The scene is running already', '场景正在执行']);
    const start = Date.now();
    const steps = scene.actions.map((action, index): Step => {
      const device = getDevices(site).find(({ id }) => id === action.deviceId);
      // The first step also waits: three actions fall due 700, 1400 and 2100 ms after the start.
      const time = start + (index + 1) * STEP_MS;
      // A missing or offline device fails without the command being applied. Otherwise the command
      // is handed over now, together with the time of its step.
      return { ...action, time, status: device?.isOnline && applyCommand(device, action.field, action.value, time) ? 1 : 2 };
    });
    state.runs.push({ id: randomUUID(), scene, time: start, steps });
    // The change is complete when the last step is due. There is a last step because empty scenes
    // were refused above. A security scene of any type but armed disarms.
    if (scene.category === 'security') state.defense = { isArmed: scene.type === 'armed', since: steps.at(-1)!.time };
  };

  return {
    'POST /quon/v1/scene/manage/list': (call) => {
      const site = getSite(world, call);
      const { scenes, runs } = getState(site);
      const category = call.text('sceneCategory');
      return scenes
        .filter((scene) => !category || scene.category === category)
        .map((scene) => {
          // The newest run is the last one. A scene that never ran has none, and its status stays
          // undefined.
          const latest = runs.findLast((one) => one.scene === scene);
          // lastScene marks the scene run most recently within its category. If that one has been
          // deleted, its run still counts and no scene of the category is marked.
          return {
            homeId: site.id,
            sceneId: scene.id,
            sceneName: call.say(scene.name),
            sceneType: scene.type,
            sceneCategory: scene.category,
            lastScene: runs.findLast((one) => one.scene.category === scene.category)?.scene === scene ? 1 : 0,
            sceneExecuteStatus: latest && getRunStatus(latest),
          };
        });
    },

    'POST /quon/v1/scene/manage/listSceneRecom': (call) => recommended.map(([type, name]) => ({ type, sceneName: call.say(name) })),

    'POST /quon/v1/scene/manage/detail': (call) => {
      const site = getSite(world, call);
      const { id, name, type, category, actions } = findScene(site, call);
      return {
        homeId: site.id,
        sceneId: id,
        sceneName: call.say(name),
        sceneType: type,
        sceneCategory: category,
        sceneItemList: actions.map((action) => describeAction(site, action, call)),
      };
    },

    'POST /quon/v1/scene/manage/add': (call) => {
      const site = getSite(world, call);
      const scene = { id: randomUUID(), ...readScene(site, call) };
      getState(site).scenes.push(scene);
      return scene.id;
    },
    'POST /quon/v1/scene/manage/edit': (call) => {
      const site = getSite(world, call);
      // The scene is looked up before the request is read, so an unknown id is refused first.
      // Changing the object in place keeps the link from its earlier runs.
      Object.assign(findScene(site, call), readScene(site, call));
      return true;
    },
    'POST /quon/v1/scene/manage/deleteScene': (call) => {
      const site = getSite(world, call);
      const state = getState(site);
      const scene = findScene(site, call);
      // Only the list of scenes changes; runs keep their own reference, so the log still names the
      // deleted scene.
      state.scenes = state.scenes.filter((other) => other !== scene);
      return true;
    },

    'POST /quon/v1/scene/manage/execute': (call) => {
      const site = getSite(world, call);
      run(site, findScene(site, call));
      return 1;
    },

    'POST /quon/v1/scene/item/deviceTypes': (call) => {
      const usable = getDevices(getSite(world, call)).filter(({ typeId }) => getCommands(typeId).length > 0);
      // The map leaves one entry per device type, in the order in which the types first appear.
      return [...new Map(usable.map(({ typeId, typeName }) => [typeId, typeName]))].map(([deviceType, name]) => ({
        deviceType,
        deviceTypeName: call.say(name),
      }));
    },
    'POST /quon/v1/scene/item/devices': (call) => {
      const site = getSite(world, call);
      const wanted = call.text('deviceType');
      return getDevices(site)
        .filter(({ typeId }) => getCommands(typeId).length > 0 && (!wanted || typeId === wanted))
        .map((device) => ({
          deviceId: device.id,
          deviceName: call.say(device.name),
          deviceType: device.typeId,
          deviceTypeName: call.say(device.typeName),
          roomName: call.say(getRoomOf(site, device).name),
        }));
    },
    'POST /quon/v1/scene/item/deviceControls': (call) => {
      const device = getDevices(getSite(world, call)).find(({ id }) => id === call.text('deviceId'));
      // The type of a known device wins over the one in the request. In extInfo, a command without
      // a value of its own has passValue true and offers 50 to start from.
      return getCommands(device?.typeId ?? call.text('deviceType')).map((command) => ({
        actionItemField: command.field,
        actionItemFieldName: call.say(command.label),
        extInfo: JSON.stringify(getExtInfo(command)),
      }));
    },

    'POST /quon/v1/scene/log/latest': (call) => {
      const site = getSite(world, call);
      // Undefined when no run matches, which is answered with null rather than refused.
      const [latest] = findRuns(site, call);
      if (!latest) return null;
      return {
        executeId: latest.id,
        sceneId: latest.scene.id,
        sceneNameSnapshot: call.say(latest.scene.name),
        executeStatus: getRunStatus(latest),
        startTime: latest.time,
        startTimeStr: formatYmdHmsFromTs(latest.time, site.zone),
        sceneExecuteLogDetailRespDTOs: latest.steps.map((step, index) => toStep(site, latest, step, index, call)),
      };
    },
    'POST /quon/v1/scene/log/list': (call) =>
      findRuns(getSite(world, call), call).map((one) => ({
        executeId: one.id,
        sceneId: one.scene.id,
        sceneName: call.say(one.scene.name),
        sceneType: one.scene.type,
        startTime: one.time,
        sceneExecuteStatus: getRunStatus(one),
        itemCount: one.steps.length,
        successItemCount: countSteps(one, 1),
        failedItemCount: countSteps(one, 2),
      })),
    'POST /quon/v1/scene/log/detail': (call) => {
      const site = getSite(world, call);
      const found = getState(site).runs.find(({ id }) => id === call.text('executeId'));
      return found ? found.steps.map((step, index) => toStep(site, found, step, index, call)) : [];
    },
    'POST /quon/v1/scene/manage/clearExecuteLog': (call) => {
      // The armed state is held apart from the runs and outlives the cleared log.
      getState(getSite(world, call)).runs = [];
      return true;
    },
  };
}

/** Commands of one group exclude each other; a command without a value of its own takes one from the user. */
const getExtInfo = (command: ReturnType<typeof getCommands>[number] | undefined) => ({
  controlGroup: command?.point ?? '',
  passValue: command !== undefined && command.value === undefined,
  value: command?.value ?? 50,
});
