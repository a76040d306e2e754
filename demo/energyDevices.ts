/*
 * Builds the energy devices of a site, works out what each one shows, and describes, checks and
 * stores their settings. Readings come from one current slot and one set of totals of the site's
 * energy history, so inverter, battery and meter agree with each other. Settings live on the
 * device as strings, and only those that were changed. Their defaults, ranges and options stand in
 * settingForms, which both getFormItems and changeSettings use, so what a form offers and what is
 * accepted have one source.
 */
import { Refusal, type Call, type Fields, type Text } from './call';
import { getChargerStatus } from './charger';
import { deviceIds, type Device, type Item } from './deviceRecord';
import { getEnergy } from './energy';
import { getOverviewPeriod } from './periods';
import { noise, round } from './random';
import type { Site } from './sampleSites';

export function createEnergyDevices(site: Site): Device[] {
  // Such a site has no energy devices at all, not even a collector.
  if (site.status === 4) return [];
  const ids = deviceIds(site);
  // Online state and alarm are taken from the site's status once, when the device is made; a later
  // change of status shows only after the list is built again. The serial is padded to eight
  // digits: a noise of 0.03125 gives 3125000 and so SE03125000. The model equals the model name
  // unless one is passed.
  const device = (id: string, typeId: string, name: Text, modelName: string, { model = modelName, factoryId = 'device_factory_0015' } = {}): Device => ({
    id,
    domain: 1,
    typeId,
    typeName: name,
    name,
    model,
    modelName,
    factoryId,
    factory: 'Lumora',
    serial: `SE${String(Math.floor(noise(id) * 1e8)).padStart(8, '0')}`,
    roomId: null,
    isOnline: site.status !== 2,
    alarm: site.status === 3 && typeId === 'pcs' ? ['Grid voltage out of range', '电网电压超限'] : null,
    battery: null,
    changes: [],
    settings: {},
  });
  return [
    device(ids.pcs, 'pcs', ['Inverter', '逆变器'], 'H10-Hybrid'),
    device(ids.pv, 'pv', ['Solar panels', '光伏'], 'Mono 440'),
    ...(site.batteryKwh > 0 ? [device(ids.battery, 'battery', ['Battery', '储能电池'], 'LFP-5')] : []),
    device(ids.meter, 'meter', ['Meter', '电表'], 'DTSU-3'),
    ...(site.isFullHome
      ? [
          device(ids.charger, 'charging_pile', ['EV Charger', '充电桩'], 'EVC P7', { model: 'lm-evc-p7-e' }),
          device(ids.smartPanel, 'smartPanel', ['Smart panel', '智能配电箱'], 'R-NODE', { model: 'lumo_r-node_01' }),
        ]
      : []),
    device(ids.collector, 'communicationRod', ['Data collector', '数据采集器'], 'WiFi-Link 2', { model: 'wifi-link-2' }),
  ];
}

type Section = { key: string; title: Text; items: Item[] };
type Reading = { ledger: Item[]; sections: Section[]; chargeOrDischarge?: number };

/**
 * Made to be spread into an item, where it becomes the extra field that toItem writes out as JSON.
 * For example, group(1, '2') ends up as {"group":"1","branch":"2"}, and without a branch that key
 * is absent.
 */
const group = (number: 0 | 1 | 2 | 3, branch?: string) => ({ extra: { group: String(number), ...(branch && { branch }) } });
const measure = (id: string, label: Text, value: number, unit: string, extra: { extra?: Fields } = {}): Item => ({
  id,
  label,
  value: round(value),
  unit,
  ...extra,
});
/**
 * The text must already be in the user's language, since an item's value is passed on as it is,
 * while its label is translated later.
 */
const badge = (id: string, text: string): Item => ({ id, label: ['Status', '状态'], value: text, ...group(0) });

/** An inverter that its owner has switched off feeds neither the home nor the grid. */
export const isSwitchedOff = ({ settings }: Device) => settings.sysSwitch === '0';

/** What an energy device measures now: all of it follows from the site's powers. */
export function readEnergyDevice(site: Site, device: Device, say: Call['say']): Reading {
  // Leaves before the energy history is touched, so an offline device shows its state and no
  // numbers.
  if (!device.isOnline) return { ledger: [badge('state', say(['Offline', '离线']))], sections: [] };
  const { pv, load, charger, battery, grid, soc } = getEnergy(site).getCurrent();
  const { start, end } = getOverviewPeriod(site, 1);
  // The period may end later than now; getSlots stops at the present, so these are totals so far.
  const today = getEnergy(site).getTotals(start, end);
  // The noise key holds the device and the minute, so inverter and meter draw separate values, and
  // reads within one minute share a key.
  const voltage = 228 + 6 * noise(`${device.id} ${Math.floor(Date.now() / 60_000)}`);

  if (device.typeId === 'pcs') {
    const strings = [0.55, 0.45].map((share, index) => {
      // The roof is split 55 to 45 over two strings. At 4 kW the first has 360 V and 2200 W, so
      // 6.1 A; the second has 385 V and 1800 W, so 4.7 A. Without sun volts is still at least 340,
      // which keeps the division below from being 0 / 0, and the voltage shown is set to 0
      // separately.
      const [volts, watts] = [340 + 25 * index + 20 * Math.min(1, pv), pv * share * 1000];
      return [
        measure(`pcs_pv${index + 1}Voltage`, [`PV${index + 1} voltage`, `PV${index + 1}电压`], pv > 0 ? volts : 0, 'V'),
        measure(`pcs_pv${index + 1}Current`, [`PV${index + 1} current`, `PV${index + 1}电流`], watts / volts, 'A'),
      ];
    });
    // The AC side carries pv + battery, where battery is below 0 while charging: 3 kW from the
    // roof with 1 kW going into the battery leaves 2 kW of active power. The temperature follows
    // the size of that power, here 31 + 2 * 2 = 35 ℃.
    return {
      ledger: [
        badge('runStatus', say(device.alarm ? ['Fault', '故障'] : isSwitchedOff(device) ? ['Stopped', '停机'] : ['Running', '运行'])),
        badge('gridStatus', say(isSwitchedOff(device) ? ['Off-grid', '离网'] : ['On-grid', '并网'])),
        measure('pcs_activePower', ['Active power', '有功功率'], pv + battery, 'kW', group(1)),
        measure('pcs_dayYield', ['Daily yield', '日发电量'], today.pv, 'kWh', group(2)),
        measure('pcs_temperature', ['Temperature', '机内温度'], 31 + 2 * Math.abs(pv + battery), '℃', group(2)),
        { id: 'pcs_model', label: ['Model', '型号'], value: device.modelName, ...group(3) },
      ],
      sections: [
        { key: 'dc', title: ['DC data', '直流数据'], items: strings.flat() },
        {
          key: 'ac',
          title: ['AC data', '交流数据'],
          items: [
            measure('pcs_gridVoltage', ['Grid voltage', '电网电压'], voltage, 'V'),
            measure('pcs_gridCurrent', ['Output current', '输出电流'], ((pv + battery) * 1000) / voltage, 'A'),
            measure('pcs_frequency', ['Frequency', '频率'], 49.98 + 0.04 * noise(String(Math.floor(Date.now() / 60_000))), 'Hz'),
          ],
        },
      ],
    };
  }
  if (device.typeId === 'battery') {
    // Powers within 0.01 kW of zero count as standby, so a tiny remainder of the calculation
    // doesn't show as charging or discharging.
    const state: Text = battery > 0.01 ? ['Discharging', '放电中'] : battery < -0.01 ? ['Charging', '充电中'] : ['Standby', '待机'];
    // At 50% this is 48 + 3 = 51 V, so 1.02 kW in either direction makes 20 A.
    const volts = 48 + 0.06 * soc;
    // The sign keeps the direction, 1 for giving and -1 for taking, while the power and current
    // shown are absolute values.
    return {
      chargeOrDischarge: Math.sign(round(battery)),
      ledger: [
        badge('chargeStatus', say(state)),
        { id: 'battery_soc', label: 'SOC', value: Math.round(soc), unit: '%', ...group(1) },
        measure('battery_power', ['Power', '功率'], Math.abs(battery), 'kW', group(2)),
        measure('battery_remaining', ['Remaining energy', '剩余电量'], (soc / 100) * site.batteryKwh, 'kWh', group(2)),
        measure('battery_soh', ['State of health', '健康度'], 98, '%', group(2)),
        measure('battery_temperature', ['Temperature', '温度'], 24 + 1.5 * Math.abs(battery), '℃', group(2)),
      ],
      sections: [
        {
          key: 'dc',
          title: ['Battery data', '电池数据'],
          items: [
            measure('battery_voltage', ['Voltage', '电压'], volts, 'V'),
            measure('battery_current', ['Current', '电流'], (Math.abs(battery) * 1000) / volts, 'A'),
            measure('battery_dayCharge', ['Charged today', '今日充电'], today.charge, 'kWh'),
            measure('battery_dayDischarge', ['Discharged today', '今日放电'], today.discharge, 'kWh'),
          ],
        },
      ],
    };
  }
  if (device.typeId === 'meter') {
    const direction: Text = grid < 0 ? ['Buying', '购电'] : ['Selling', '售电'];
    // Branch 1 is the grid side, branch 2 the load side, which includes the charger. Powers are
    // shown without sign, and the status text next to them tells the direction: a grid value of
    // -1.5 reads as 1.5 kW, buying.
    return {
      ledger: [
        badge('runStatus', say(['Running', '运行'])),
        measure('meter_grid_power', ['Power 1', '功率1'], Math.abs(grid), 'kW', group(1, '1')),
        { id: 'meter_grid_status', label: ['Grid status', '电网状态'], value: say(direction), ...group(1, '1') },
        measure('meter_dayPurchase', ['Purchased today', '今日购电'], today.buy, 'kWh', group(2, '1')),
        measure('meter_daySold', ['Sold today', '今日售电'], today.sell, 'kWh', group(2, '1')),
        measure('meter_load_power', ['Power 2', '功率2'], load + charger, 'kW', group(1, '2')),
        { id: 'meter_load_status', label: ['Load status', '负载状态'], value: say(['Consuming', '用电']), ...group(1, '2') },
        measure('meter_dayLoad', ['Used today', '今日用电'], today.load + today.charger, 'kWh', group(2, '2')),
      ],
      sections: [
        {
          key: 'dc',
          title: ['Meter data', '电表数据'],
          items: [
            measure('meter_voltage', ['Voltage', '电压'], voltage, 'V'),
            measure('meter_current', ['Current', '电流'], (Math.abs(grid) * 1000) / voltage, 'A'),
          ],
        },
      ],
    };
  }
  if (device.typeId === 'communicationRod') {
    return {
      ledger: [
        badge('state', say(['Online', '在线'])),
        measure('rod_signal', ['Signal', '信号强度'], -52, 'dBm', group(1)),
        { id: 'rod_firmware', label: ['Firmware', '固件版本'], value: '2.4.1', ...group(2) },
      ],
      sections: [],
    };
  }
  // The types without a block of their own end here. Whatever is neither the roof nor the charger,
  // such as the smart panel, shows the home's load without the charger.
  const power = device.typeId === 'pv' ? pv : device.typeId === 'charging_pile' ? charger : load;
  const energy = device.typeId === 'pv' ? today.pv : device.typeId === 'charging_pile' ? today.charger : today.load;
  return {
    ledger: [
      badge('state', say(device.typeId === 'charging_pile' && getChargerStatus(site).status === 3 ? ['Charging', '充电中'] : ['Running', '运行'])),
      measure(`${device.typeId}_power`, ['Power', '功率'], power, 'kW', group(1)),
      measure(`${device.typeId}_dayEnergy`, ['Energy today', '今日电量'], energy, 'kWh', group(2)),
    ],
    sections: [],
  };
}

/**
 * One value that can be edited. The value here is the default, which applies until the device has
 * stored its own; an enum is limited by its options, a number by min and max.
 */
type Setting = {
  key: string;
  label: Text;
  type: 'int' | 'double' | 'enum';
  value: string;
  unit?: string;
  min?: number;
  max?: number;
  options?: [value: string, label: Text][];
};
/** Settings that belong together, such as the two ends of a time. */
type SettingGroup = { key: string; label: Text; members: Setting[] };
/**
 * The key also serves as the actionType that opens the form and as the target of the entry that
 * leads to it.
 */
type Form = { key: string; title: Text; settings: (Setting | SettingGroup)[] };

/**
 * Fields that stay undefined vanish when extra is turned into JSON, so an int carries no precision
 * and a number no list of options.
 */
const describe = ({ type, unit, min, max, options }: Setting, call: Call) => ({
  unit,
  min,
  max,
  precision: type === 'double' ? 2 : undefined,
  enumObjectList: options?.map(([ctrlValue, text]) => ({ ctrlShow: call.say(text), ctrlValue })),
});

/** A form as the service describes it, with the values that the device has now. */
export const getFormItems = ({ settings }: Form, device: Device, call: Call): Item[] => {
  // With ?? a stored '0' wins over the default.
  const getValue = ({ key, value }: Setting) => device.settings[key] ?? value;
  return settings.map((setting) => {
    const { key: id, label } = setting;
    if (!('members' in setting)) {
      return { id, label, value: getValue(setting), unit: setting.unit, extra: { paramAttr: id, paramAttrType: setting.type, ...describe(setting, call) } };
    }
    // A group has no value of its own; its members travel in this list, each with its own value
    // and limits.
    const keyMetaList = setting.members.map((member) => ({
      key: member.key,
      keyName: call.say(member.label),
      valueType: member.type,
      value: getValue(member),
      ...describe(member, call),
    }));
    return { id, label, value: '', extra: { paramAttr: id, paramAttrType: 'keyvaluelist', keyMetaList } };
  });
};

/** Takes what a form sends, unless the device can't do it. */
export function changeSettings(device: Device, values: Record<string, string>) {
  if (!device.isOnline) throw new Refusal('409', ['The device is offline', '设备离线']);
  // Groups are flattened to their members, so quietStart is a known key and quietHours is not. A
  // device type without forms knows no keys and refuses each one it is sent.
  const known = (settingForms[device.typeId] ?? []).flatMap(({ settings }) => settings).flatMap((one) => ('members' in one ? one.members : one));
  // All values are checked before the first is stored, so a refusal leaves the device's settings
  // as they were.
  for (const [key, value] of Object.entries(values)) {
    const setting = known.find((one) => one.key === key);
    if (!setting) throw new Refusal('400', [`The device has no setting ${key}`, `设备不支持参数 ${key}`]);
    const { min = -Infinity, max = Infinity, options } = setting;
    // The empty string needs its own test because Number('') is 0, which would pass wherever 0 is
    // in range. Other text becomes NaN, which fails both comparisons, even against the infinite
    // defaults.
    const isPossible = options ? options.some(([option]) => option === value) : value !== '' && Number(value) >= min && Number(value) <= max;
    if (!isPossible) throw new Refusal('400', ['The device refused a value', '设备拒绝了参数值']);
  }
  // Later spreads win: defaults, then stored values, then the new ones. This lets a form that
  // sends one limit be checked against the other limit in force.
  const next = { ...Object.fromEntries(known.map(({ key, value }) => [key, value])), ...device.settings, ...values };
  // With the highest charge at its default of 100, a lowest of 80 passes and 81 is refused.
  // Devices without these settings pass, since a comparison with NaN is false.
  if (Number(next.socMin) > Number(next.socMax) - 20) {
    throw new Refusal('400', ['Leave at least 20% between the lowest and the highest charge', '最低与最高SOC之间至少需相差20%']);
  }
  // Stores just what was sent; defaults stay out of the device, so a changed default still reaches
  // devices that never set that value.
  Object.assign(device.settings, values);
}

/**
 * The '0' here is the value that isSwitchedOff looks for; the two must stay the same.
 */
const onOff: Setting['options'] = [
  ['1', ['On', '开机']],
  ['0', ['Off', '关机']],
];

/** The settings of each kind of device, by the page that edits them. */
export const settingForms: Record<string, Form[]> = {
  pcs: [
    {
      key: 'pcs_system',
      title: ['System switch', '系统开关'],
      settings: [{ key: 'sysSwitch', label: ['System', '系统'], type: 'enum', value: '1', options: onOff }],
    },
    {
      key: 'pcs_grid',
      title: ['Grid settings', '并网参数'],
      settings: [
        { key: 'maxExport', label: ['Export limit', '馈网功率上限'], type: 'int', value: '5000', unit: 'W', min: 0, max: 10_000 },
        { key: 'powerFactor', label: ['Power factor', '功率因数'], type: 'double', value: '0.95', min: -1, max: 1 },
        { key: 'reconnectDelay', label: ['Reconnect delay', '重连等待时间'], type: 'int', value: '60', unit: 's', min: 20, max: 600 },
        {
          key: 'quietHours',
          label: ['Quiet hours', '静音时段'],
          members: [
            { key: 'quietStart', label: ['Quiet from', '静音开始'], type: 'int', value: '22', unit: 'h', min: 0, max: 23 },
            { key: 'quietEnd', label: ['Quiet until', '静音结束'], type: 'int', value: '6', unit: 'h', min: 0, max: 23 },
          ],
        },
      ],
    },
  ],
  battery: [
    {
      key: 'battery_limits',
      title: ['Charge limits', '充放电限制'],
      settings: [
        { key: 'socMin', label: ['Minimum SOC', '最低SOC'], type: 'int', value: '10', unit: '%', min: 5, max: 90 },
        { key: 'socMax', label: ['Maximum SOC', '最高SOC'], type: 'int', value: '100', unit: '%', min: 20, max: 100 },
      ],
    },
  ],
  communicationRod: [
    {
      key: 'rod_upload',
      title: ['Reporting', '数据上报'],
      settings: [
        {
          key: 'uploadInterval',
          label: ['Report every', '上报间隔'],
          type: 'enum',
          value: '300',
          options: [
            ['60', ['1 minute', '1分钟']],
            ['300', ['5 minutes', '5分钟']],
            ['900', ['15 minutes', '15分钟']],
          ],
        },
      ],
    },
  ],
};
