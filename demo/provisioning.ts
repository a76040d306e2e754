/*
 * Serves the app's steps for adding a device: browse a catalogue by maker, type or model, wait for
 * the device to come online, then bind it to a site by its serial number. The catalogue is a fixed
 * table, and the search handlers share one filter over it, so their counts agree. Binding takes
 * one of two ways: a data collector updates the site's single collector entry, other models become
 * new devices. A gateway's sub-devices first stand in a nearby list and move to the site's devices
 * once the app confirms them.
 */
import { randomUUID } from 'node:crypto';
import { Refusal, quote, type Call, type Routes, type Text } from './call';
import { addCharger } from './charger';
import { toStatus, type Device } from './deviceRecord';
import { getDevice, getDevices, getNearbyDevices, hasCollector, resetDevices, setNearbyDevices } from './devices';
import type { Gateways } from './gateways';
import { getKindName, makeSmartHomeDevice } from './smartHomeDevices';
import { getSite, getVisibleSites, type World } from './world';

/** A device takes this long from joining the Wi-Fi to being seen by the service. */
const ARRIVAL = 2500;

/**
 * Models of domain 1 are data collectors, which addDevice treats apart from the rest. Where
 * typeName is missing, the name comes from getKindName(typeId). A missing netConfigType is sent as
 * null.
 */
type Model = {
  model: string;
  name: string;
  typeId: string;
  typeName?: Text;
  factoryId: string;
  front: string;
  domain: 1 | 2;
  needsNetwork?: boolean;
  netConfigType?: string;
};

/**
 * Names are looked up here without a check, so the factoryId of each model needs an entry.
 */
const factories: Record<string, Text> = {
  device_factory_0001: ['Polycent', 'Polycent'],
  device_factory_0004: ['EZVIZ', '萤石'],
  device_factory_0006: ['Aqara', '绿米'],
  device_factory_0007: ['Dusun', '东胜'],
  device_factory_0010: ['Tuya', '涂鸦'],
  device_factory_0011: ['Shelly', 'Shelly'],
  device_factory_0012: ['Zedodurive', 'Zedodurive'],
  device_factory_0013: ['StarCharge', '星星充电'],
  device_factory_0015: ['Lumora', 'Lumora'],
};

const shelly = (model: string, name: string, typeId: string): Model => ({
  model,
  name,
  typeId,
  factoryId: 'device_factory_0011',
  front: '0011',
  domain: 2,
  needsNetwork: true,
});
const charger = (model: string, name: string, factoryId: string): Model => ({
  model,
  name,
  typeId: 'charging_pile',
  typeName: ['EV charger', '充电桩'],
  factoryId,
  front: 'front_system_type_0012',
  domain: 2,
  needsNetwork: true,
});

/**
 * The model code must be unique, since addDevice takes the first match and the app gets the code
 * as the id. Order matters too: makers and types are listed in the order of their first model.
 */
const models: Model[] = [
  {
    model: 'device_model_0001',
    name: 'Breaker 63A',
    typeId: 'smartCircuitBreaker',
    factoryId: 'device_factory_0001',
    front: '0001',
    domain: 2,
    needsNetwork: true,
  },
  { model: 'device_model_0004', name: 'Camera C6', typeId: 'yscamera', factoryId: 'device_factory_0004', front: '0004', domain: 2 },
  { model: 'device_model_0006', name: 'Door and Window Sensor', typeId: 'doorWindowSensor', factoryId: 'device_factory_0006', front: '0006', domain: 2 },
  {
    model: 'device_model_0013',
    name: 'Multi-mode Gateway',
    typeId: 'roru',
    factoryId: 'device_factory_0007',
    front: '0007',
    domain: 2,
    needsNetwork: true,
    netConfigType: 'BLUETOOTH',
  },
  { model: 'mc', name: 'Magnetic Contact', typeId: 'magneticDoorSensor', factoryId: 'device_factory_0010', front: '0010', domain: 2 },
  { model: 's1-w', name: 'Smoke Alarm S1-W', typeId: 'smokeDetector', factoryId: 'device_factory_0010', front: '0010', domain: 2 },
  { model: 'hs2wd-e-eu', name: 'Siren HS2WD', typeId: 'smartSiren', factoryId: 'device_factory_0010', front: '0010', domain: 2 },
  { model: 'smartsocket', name: 'Smart Socket', typeId: 'smartSocket', factoryId: 'device_factory_0001', front: '0001', domain: 2, needsNetwork: true },
  {
    model: 'es-link-1',
    name: 'Storage Link',
    typeId: 'energyStorage',
    typeName: ['Energy storage', '储能'],
    factoryId: 'device_factory_0015',
    front: 'front_system_type_0015',
    domain: 2,
    needsNetwork: true,
  },
  shelly('shellyls', 'Light Switch', 'smartLightSwitch'),
  shelly('shellycover', 'Window Cover', 'smartWindowCurtain'),
  shelly('shellyh&t', 'H&T', 'temperatureHumiditySensor'),
  charger('lm-evc-p7-e', 'EVC P7', 'device_factory_0015'),
  charger('startcharge', 'Home 7 kW', 'device_factory_0013'),
  charger('ue2-p7-7kw', 'UE2 P7', 'device_factory_0012'),
  {
    model: 'wifi-link-2',
    name: 'WiFi-Link 2',
    typeId: 'communicationRod',
    typeName: ['Data collector', '数据采集器'],
    factoryId: 'device_factory_0015',
    front: 'front_system_type_0006',
    domain: 1,
  },
  {
    model: 'lan-link-1',
    name: 'LAN-Link 1',
    typeId: 'communicationRod',
    typeName: ['Data collector', '数据采集器'],
    factoryId: 'device_factory_0015',
    front: 'front_system_type_0007',
    domain: 1,
  },
];

export function createProvisioning(world: World, gateways: Gateways): Routes {
  // Serial number to the time at which the device counts as arrived. Entries are not removed, so a
  // serial that has arrived once stays so while these routes live.
  const arrivals = new Map<string, number>();

  // Shared by the three catalogue searches. Empty filters let everything through, but the domain
  // is fixed to 2 unless the call names another, so collectors show up just when domain 1 is asked
  // for. The text search ignores case and covers name and code together: "p7" finds two charger
  // models.
  const findModels = (call: Call) => {
    const [typeId, factoryId, search] = [call.text('deviceType'), call.text('deviceFactory'), call.text('deviceModelName').toLowerCase()];
    return models
      .filter(({ domain }) => domain === call.number('domain', 2))
      .filter((one) => (!typeId || one.typeId === typeId) && (!factoryId || one.factoryId === factoryId))
      .filter(({ name, model }) => !search || `${name} ${model}`.toLowerCase().includes(search));
  };

  // Looks through the sites the account can see, not just the one being set up, so a serial bound
  // to another of its sites is found too.
  const isBound = (call: Call) => getVisibleSites(world, call.account).some((site) => getDevices(site).some(({ serial }) => serial === call.text('deviceSN')));

  // The type name and the serial number are each sent under two keys with the same value.
  const toSubDevice = ({ id, name, typeName, serial, isOnline, alarm }: Device, call: Call) => ({
    deviceId: id,
    deviceName: call.say(name),
    typeName: call.say(typeName),
    deviceTypeName: call.say(typeName),
    assetNo: serial,
    sn: serial,
    ...toStatus({ isOnline, alarm }, call),
  });

  return {
    'POST /quon/quonPlatform/deviceInsert/searchDeviceFactory': (call) => {
      const found = findModels(call);
      // The Set leaves one row for each maker, and the count comes from the filtered list. Domain
      // 1 gives one maker with 2 models.
      return [...new Set(found.map(({ factoryId }) => factoryId))].map((id) => ({
        deviceFactoryDict: id,
        deviceFactoryName: call.say(factories[id]!),
        belongModelCount: found.filter(({ factoryId }) => factoryId === id).length,
      }));
    },
    'POST /quon/quonPlatform/deviceInsert/searchDeviceType': (call) => {
      const found = findModels(call);
      // The Map keeps one model for each type, the last one found, and typeName is read from it.
      // Models that share a typeId should therefore share their typeName.
      return [...new Map(found.map((one) => [one.typeId, one]))].map(([id, one]) => ({
        deviceTypeDict: id,
        deviceTypeName: call.say(one.typeName ?? getKindName(id)),
        belongModelCount: found.filter(({ typeId }) => typeId === id).length,
      }));
    },
    'POST /quon/quonPlatform/deviceInsert/searchDeviceModel': (call) =>
      findModels(call).map(({ model, name, typeId, typeName, factoryId, front, needsNetwork, netConfigType }) => ({
        id: model,
        deviceModel: model,
        deviceModelName: name,
        deviceFactory: factoryId,
        deviceFactoryDict: factoryId,
        deviceFactoryName: call.say(factories[factoryId]!),
        deviceType: typeId,
        deviceTypeName: call.say(typeName ?? getKindName(typeId)),
        frontSystemType: front,
        isNeedNetConfig: needsNetwork ? 1 : 0,
        netConfigType: netConfigType ?? null,
      })),

    'GET /quon/quonPlatform/deviceInsert/checkDeviceExists': isBound,

    'GET /quon/quonPlatform/deviceInsert/getDeviceAddCache': (call) => {
      // Offers the data of the collector the site already has; without one the answer is
      // undefined.
      const collector = getDevices(getSite(world, call)).find(({ typeId }) => typeId === 'communicationRod');
      return (
        collector && {
          deviceModel: collector.model,
          deviceModelName: collector.modelName,
          deviceFactory: collector.factoryId,
          deviceSN: collector.serial,
          deviceName: call.say(collector.name),
        }
      );
    },

    'POST /quon/quonPlatform/deviceInsert/addDevice': (call) => {
      const site = getSite(world, call);
      // The checks for model, serial number and earlier binding run in this order, and all of them
      // come before the first change, so a refused call leaves the site as it was.
      const model = models.find(({ model: code }) => code === call.text('deviceModel'));
      const serial = call.text('deviceSN');
      if (!model) throw new Refusal('404', ['The service does not know this model', '不支持该设备型号']);
      if (!serial) throw new Refusal('400', ['Enter the serial number', '请输入序列号']);
      if (isBound(call)) throw new Refusal('409', ['This serial number is bound already', '该序列号已绑定']);
      // An empty name falls back to the name of the model.
      const name = call.text('deviceName') || model.name;
      if (model.domain === 1) {
        // With its collector a plant starts to report.
        if (!hasCollector(site)) {
          // Status and front type are set before resetDevices, so that the list it builds can
          // depend on them. A site that has a collector skips this and keeps its devices.
          site.status = 1;
          site.frontSystemType = model.front;
          resetDevices(site);
        }
        // Looked up after the reset, because the list may be a new one by then. The ! relies on a
        // collector standing in it.
        const collector = getDevices(site).find(({ typeId }) => typeId === 'communicationRod')!;
        // Overwrites the entry in place. Its id stays the same, and adding another collector to
        // the site replaces the data of the first instead of making a second entry.
        Object.assign(collector, { name, serial, model: model.model, modelName: model.name, factoryId: model.factoryId });
        return { deviceId: collector.id };
      }
      // Eight characters of a random UUID serve as the id, so two devices of the same model stay
      // apart. An empty roomId becomes null. The maker's name is stored in the caller's language,
      // while a type name keeps both languages.
      const device = makeSmartHomeDevice(site, randomUUID().slice(0, 8), model.typeId, name, model.model, call.text('roomId') || null, {
        serial,
        // Chargers stand among the energy devices.
        domain: model.typeId === 'charging_pile' ? 1 : 2,
        typeName: model.typeName ?? getKindName(model.typeId),
        modelName: model.name,
        factoryId: model.factoryId,
        factory: call.say(factories[model.factoryId]!),
        changes: [],
      });
      getDevices(site).push(device);
      // A charging pile also has to be made known to the charger code, under the id the device has
      // just got.
      if (device.typeId === 'charging_pile') addCharger(site, device.id);
      return { deviceId: device.id };
    },

    'POST /quon/quonPlatform/deviceInsert/distributionNetworkCheck': (call) => {
      const serial = call.text('deviceSN');
      // The first check starts the clock. Later checks must not set it again, or an app that keeps
      // asking would push the arrival ahead of itself.
      if (!arrivals.has(serial)) arrivals.set(serial, Date.now() + ARRIVAL);
      // A true or false from the gateways decides; the timer counts just when they answer null or
      // undefined. By the timer, the first check gives false and one made 2.5 seconds later gives
      // true.
      return gateways.isHeard(serial) ?? arrivals.get(serial)! <= Date.now();
    },

    'POST /device/iotGateway/third/register': (call) => {
      const code = call.text('gatewayCode');
      // Refused here, so that no gateway is registered under an empty code.
      if (!code) throw new Refusal('400', ['The gateway code is missing', '缺少网关编码']);
      return gateways.register(code);
    },

    'POST /quon/quonPlatform/deviceInsert/sendEZVIZLink': (call) => {
      getSite(world, call);
      // The request ends in this log line; the handler sends no mail itself.
      console.log(`Camera binding link for ${quote(call.text('email'))}`);
      return true;
    },

    'POST /quon/quonPlatform/device/getDetail': (call) => {
      const { device } = getDevice(world, call);
      return { ...toSubDevice(device, call), deviceModel: device.model, deviceTypeId: device.typeId };
    },

    'POST /quon/quonPlatform/device/pageMeasurePoints': (call) => {
      getDevice(world, call);
      // The same five points with fixed values are given for each device.
      const points: { id: string; type: string; name: Text; value: number; unit: string }[] = [
        { id: 'cpu', type: '1', name: ['Processor load', 'CPU使用率'], value: 12, unit: '%' },
        { id: 'memory', type: '1', name: ['Memory', '内存使用率'], value: 38, unit: '%' },
        { id: 'network', type: '2', name: ['Network', '网络状态'], value: 1, unit: '' },
        { id: 'restart', type: '3', name: ['Restart', '重启'], value: 0, unit: '' },
        { id: 'interval', type: '4', name: ['Report interval', '上报间隔'], value: 30, unit: 's' },
      ];
      const search = call.text('pointName').toLowerCase();
      // The name is translated before the search, so the text is matched in the language the user
      // sees. Paging comes last and counts just the points that passed both filters.
      return call.page(
        points
          .filter(({ type }) => !call.text('type') || type === call.text('type'))
          .map(({ id, type, name, value, unit }) => ({ id, type, pointName: call.say(name), value, unit }))
          .filter(({ pointName }) => pointName.toLowerCase().includes(search)),
      );
    },

    'POST /quon/quonPlatform/device/roru/switchZigbee': (call) => {
      const site = getSite(world, call);
      // Made afresh on each call but with fixed ids, by which isKnown can tell whether a sensor
      // has joined the site already.
      const found = [
        makeSmartHomeDevice(site, 'zigbee-window', 'doorWindowSensor', ['Study window', '书房窗户'], 'device_model_0006', null),
        makeSmartHomeDevice(site, 'zigbee-smoke', 'smokeDetector', ['Stair smoke detector', '楼梯烟感'], 's1-w', null),
      ];
      const isKnown = ({ id }: Device) => getDevices(site).some((device) => device.id === id);
      // Status 1 offers the sensors the site doesn't have yet: once the window sensor is added,
      // just the smoke detector turns up. Any other status empties the list.
      setNearbyDevices(site, call.number('switchStatus') === 1 ? found.filter((device) => !isKnown(device)) : []);
      return true;
    },
    'POST /quon/quonPlatform/device/roru/listSubDevices': (call) => {
      const site = getSite(world, call);
      // With an accessMode the call asks for devices waiting to be added, without one for those
      // already at the site.
      if (call.text('accessMode')) {
        return getNearbyDevices(site).map((device) => toSubDevice(device, call));
      }
      // Sub-devices are told by their model code, so a new sensor model has to be added to this
      // list to show up here. The gateway itself is kept out by its type.
      return getDevices(site)
        .filter(({ model, typeId }) => ['device_model_0006', 'mc', 's1-w'].includes(model) && typeId !== 'roru')
        .map((device) => toSubDevice(device, call));
    },
    'POST /quon/quonPlatform/device/roru/initSubDevices': (call) => {
      const site = getSite(world, call);
      // Made into strings because device ids are compared as strings; a number would not match.
      const ids = call.list('deviceIds').map(String);
      const isAdded = ({ id }: Device) => ids.includes(id);
      // The push has to come before the nearby list is cut, since both read from it. The same
      // objects move over, so their ids stay valid, and ids that are not nearby are ignored.
      getDevices(site).push(...getNearbyDevices(site).filter(isAdded));
      setNearbyDevices(
        site,
        getNearbyDevices(site).filter((device) => !isAdded(device)),
      );
      return true;
    },
  };
}
