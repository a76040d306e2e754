/*
 * Keeps the device list of each site and answers the calls that show, set, rename and remove
 * devices. A list is built on first demand and then cached, so that a name or setting written to a
 * device is there for later calls. Handlers look up the site, then the device in it, and a Refusal
 * on the way ends the call. Energy devices show values from the site's power history, and a
 * changed setting reaches that history through the site's inverter flag.
 */
import { Refusal, type Call, type Fields, type Routes, type Text } from './call';
import { removeCharger, seenByDevice, setChargingCurrent } from './charger';
import { inUserUnit, toItem, toStatus, type Device, type Item } from './deviceRecord';
import { getEnergy } from './energy';
import { changeSettings, createEnergyDevices, getFormItems, isSwitchedOff, readEnergyDevice, settingForms } from './energyDevices';
import type { Site } from './sampleSites';
import { createSmartHomeDevices, getCommandItems, getPointItems } from './smartHomeDevices';
import { getManagedSite, getSite, type World } from './world';

/**
 * Keyed by the site object itself, not by its id: a copy of a site would get a list of its own,
 * and a list goes when its site is garbage collected.
 */
const devices = new WeakMap<Site, Device[]>();

/**
 * An empty list counts as known, because ?? steps in for null and undefined alone. A site whose
 * devices were all removed therefore stays empty until resetDevices drops its entry.
 */
export function getDevices(site: Site): Device[] {
  const known = devices.get(site) ?? [...createEnergyDevices(site), ...createSmartHomeDevices(site)];
  devices.set(site, known);
  return known;
}

export const hasCollector = (site: Site) => getDevices(site).some(({ typeId }) => typeId === 'communicationRod');

const nearby = new WeakMap<Site, Device[]>();

/** Devices that the site's gateway hears, and that have not been added yet. */
export const getNearbyDevices = (site: Site): Device[] => nearby.get(site) ?? [];

/**
 * Replaces what was found before; it doesn't add to it.
 */
export const setNearbyDevices = (site: Site, found: Device[]) => void nearby.set(site, found);

/** A site that has just come online gets the devices that its collector finds. */
export const resetDevices = (site: Site) => devices.delete(site);

/**
 * Nearby devices are searched too, so a device can be looked up by id before it is added to the
 * site.
 */
export function getDevice(world: World, call: Call): { site: Site; device: Device } {
  const site = getSite(world, call);
  const device = [...getDevices(site), ...getNearbyDevices(site)].find(({ id }) => id === call.text('deviceId'));
  if (!device) throw new Refusal('404', ['This device is no longer part of the plant', '该设备已不在电站中']);
  return { site, device };
}

/** What a device was built for. */
function getRating({ pvKw, batteryKwh }: Site, typeId: string) {
  const ratings: Record<string, object> = {
    pcs: { chineseName: '额定功率(Kw)', englishName: 'ratedPower(Kw)', value: 10 },
    pv: { chineseName: '装机容量(Kw)', englishName: 'installedCapacity(Kw)', value: pvKw },
    battery: { chineseName: '额定容量(kWh)', englishName: 'ratedCapacity (kWh)', value: batteryKwh },
    charging_pile: { chineseName: '额定电流(A)', englishName: 'ratedCurrent (A)', value: 32 },
  };
  // An array in both cases, so that the caller can spread it; a type without a rating adds
  // nothing.
  return ratings[typeId] ? [ratings[typeId]] : [];
}

export function createDevices(world: World): Routes {
  const toInfo = (site: Site, device: Device, call: Call) => ({
    deviceId: device.id,
    deviceName: call.say(device.name),
    containerId: site.id,
    deviceTypeId: device.typeId,
    deviceTypeName: call.say(device.typeName),
    factory: device.factory,
    deviceModel: device.model,
    assetNo: device.serial,
    batteryRemainPercent: device.battery,
    ...toStatus(device, call),
  });

  /** What a device shows, what it can be told, how it runs or how it is set, as one tree. */
  const getTree = (call: Call) => {
    const { site, device } = getDevice(world, call);
    const actionType = call.text('actionType');
    const root = (items: object[], children: object[] = [], actionName: Text = device.typeName) => ({
      actionType,
      actionName: call.say(actionName),
      deviceInfo: toInfo(site, device, call),
      actionItem: items,
      actionChildList: children,
      sortNo: 1,
    });
    const show = (items: Item[]) => items.map((item, index) => toItem(item, index, call));
    // Smart-home devices are done here; the lines below read power history and forms, which are
    // for energy devices.
    if (device.domain === 2) return root(actionType === 'device_control' ? getCommandItems(device, call) : show(getPointItems(device, call)));
    const { ledger, sections } = readEnergyDevice(seenByDevice(site, device.id), device, (text) => call.say(text));
    if (actionType === 'device_ledger') return root(show(ledger));
    if (actionType === 'device_run_data') {
      // The section key is used twice: as actionType of the child and as target of the root's
      // entry, which is how an entry finds its child.
      const children = sections.map(({ key, title, items }) => ({ actionType: key, actionName: call.say(title), actionItem: show(items) }));
      return root(show(sections.map(({ key, title }) => ({ id: key, label: title, value: '', target: key }))), children);
    }
    const forms = settingForms[device.typeId] ?? [];
    if (actionType === 'device_param_config') return root(show(forms.map(({ key, title }) => ({ id: key, label: title, value: '', target: key }))));
    const form = forms.find(({ key }) => key === actionType);
    // An actionType that matches no form of this device type gives null, not a refusal.
    return form ? root(show(getFormItems(form, device, call)), [], form.title) : null;
  };

  return {
    'POST /quon/v1/device/searchSiteDeviceMonitor': (call) => {
      const site = getSite(world, call);
      const devices = getDevices(site).filter(({ domain }) => domain === call.number('domain', 1));
      // A Set keeps the order of insertion, so types appear in the order of the devices. Each type
      // comes from this same list, so ofType below has at least one member.
      const typeIds = [...new Set(devices.map(({ typeId }) => typeId))];
      return {
        deviceTypes: typeIds.map((deviceTypeId) => {
          const ofType = devices.filter(({ typeId }) => typeId === deviceTypeId);
          return {
            deviceTypeId,
            deviceTypeName: call.say(ofType[0]!.typeName),
            deviceList: ofType.map((device) => {
              const { ledger, chargeOrDischarge } = readEnergyDevice(seenByDevice(site, device.id), device, (text) => call.say(text));
              // Asking for a unit drops the status badges. A battery is left with SOC, power and
              // remaining energy, the first three; an offline device is left with none.
              const values = ledger.filter(({ extra, unit }) => unit && extra?.group !== '3').slice(0, 3);
              return {
                deviceId: device.id,
                deviceName: call.say(device.name),
                iotGatewaySn: device.serial,
                factoryType: device.factoryId,
                chargeOrDischarge: chargeOrDischarge ?? 0,
                ...toStatus(device, call),
                realData: values
                  .map((item) => inUserUnit(item, call))
                  .map(({ id, label, value, unit }, index) => ({
                    field: id,
                    labelI18nKey: id,
                    displayName: call.say(label),
                    dataValue: String(value),
                    unit,
                    displayValue: `${value}${unit}`,
                    sortNo: index + 1,
                  })),
              };
            }),
          };
        }),
      };
    },

    'POST /quon/v1/actionType/tree': getTree,

    'POST /quon/v1/actionType/config/list': (call) => {
      const { device } = getDevice(world, call);
      return device.domain === 2 ? getPointItems(device, call).map(({ id }) => id) : [];
    },

    'POST /quon/v1/actionType/param/set': (call) => {
      const site = getSite(world, call);
      const { device } = getDevice(world, call);
      // Settings are stored and compared as strings: a 0 sent as a number must become '0' for
      // isSwitchedOff to notice it.
      const values = Object.fromEntries((call.list('keyValueList') as Fields[]).map(({ key, value }) => [String(key), String(value)]));
      // The charging current bypasses changeSettings, which would refuse it: settingForms has no
      // entry for chargers, so none of their keys are known there.
      if (values._action === 'SetChargingProfile' && device.typeId === 'charging_pile')
        setChargingCurrent(seenByDevice(site, device.id), Number(values.currentA));
      else changeSettings(device, values);
      // Worked out from the whole list after each change, so switching the inverter on again
      // clears the flag as well.
      site.isInverterOff = getDevices(site).some(isSwitchedOff);
      // The running slot was computed with the old flag. At 12:03 the slot of 12:00 is dropped,
      // and the next read makes it again from the charge at the end of the 11:55 slot.
      getEnergy(site).forgetCurrentSlot();
      return true;
    },

    'POST /quon/v1/device/listBrief': (call) => {
      const site = getSite(world, call);
      const typeId = call.text('deviceTypeId');
      return getDevices(site)
        .filter((device) => !typeId || device.typeId === typeId)
        .map((device) => ({
          ...toInfo(site, device, call),
          deviceType: call.say(device.typeName),
          deviceModel: device.modelName,
          extendAttrs: [
            { chineseName: 'SN', englishName: 'SN', value: device.serial },
            ...getRating(site, device.typeId),
            { chineseName: '固件版本', englishName: 'firmwareVersion', value: '2.4.1' },
            { chineseName: '安装日期', englishName: 'installedOn', value: String(site.createdAt) },
          ],
        }));
    },

    'POST /quon/quonPlatform/overview/editDeviceName': (call) => {
      const { device } = getDevice(world, call);
      if (!call.text('deviceName')) throw new Refusal('400', ['Enter a name', '请输入名称']);
      device.name = call.text('deviceName');
      return null;
    },

    'POST /quon/quonPlatform/device/quonRemove': (call) => {
      const site = getSite(world, call);
      const { device } = getDevice(world, call);
      // Stores a new array and leaves the old one as it was. Comparing by identity works because
      // getDevice takes the device from this same cached list.
      devices.set(
        site,
        getDevices(site).filter((other) => other !== device),
      );
      if (device.typeId === 'charging_pile') removeCharger(site, device.id);
      return true;
    },

    'POST /quon/quonPlatform/device/unbindEnergyDevice': (call) => {
      const site = getManagedSite(world, call);
      devices.set(
        site,
        getDevices(site).filter(({ domain }) => domain !== 1),
      );
      return true;
    },
  };
}
