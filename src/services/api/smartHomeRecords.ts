import type { Id } from './calls';

export type SmartHomeRoom = { homeId?: Id; roomId: Id; roomName?: string; icon?: string };

/** A device entry of the smart-home lists, as loosely as the service gives it. */
export type SmartHomeDeviceRecord = {
  id?: Id;
  deviceId?: Id;
  name?: string | null;
  deviceName?: string | null;
  deviceTypeId?: Id | null;
  devTypeId?: Id | null;
  deviceTypeName?: string | null;
  deviceModel?: string | null;
  factory?: string | null;
  roomId?: Id | null;
  roomName?: string | null;
  /** 0 offline. */
  communicationStatus?: Id | null;
  onOffStatus?: Id | null;
  /** 0 no alarm. */
  alarmStatus?: Id | null;
  batteryRemainPercent?: Id | null;
  /** The measurements, as a list of points or by name. */
  realData?: readonly unknown[] | Record<string, unknown> | null;
  [field: string]: unknown;
};

export type DeviceStatusStatistic = SmartHomeDeviceRecord & { onlineCount?: Id; offlineCount?: Id; alarmCount?: Id };

export type SmartHomeControlPayload = { homeId: Id; deviceId: Id; actionItemField: string; value: number };

export type ActionTreeItem = {
  label?: string;
  labelI18nKey?: string;
  itemAction?: 'CONTROL' | 'ONLY_SHOW' | string;
  /** JSON text: the value to send, and whether the user's own value travels instead. */
  extInfo?: string | null;
  value?: unknown;
  valueShow?: string | null;
  field?: string;
  unit?: string | null;
  configId?: string;
  sortNo?: number;
  targetActionType?: string | null;
  originalValue?: unknown;
  paramSetting?: unknown;
  controlType?: string;
};

export type DeviceActionTree = {
  actionType?: 'device_ledger' | 'device_control' | string;
  actionName?: string;
  deviceInfo?: SmartHomeDeviceRecord;
  actionItem?: ActionTreeItem[];
  sortNo?: number;
};

export type PointHistoryRecord = {
  timeStamp?: number;
  timeStampStr?: string;
  value?: number;
  valueStr?: string;
  valueShow?: string;
  unit?: string;
  configId?: string;
  pointId?: string;
};

export type ControlHistoryRecord = {
  controlTime?: number;
  startTime?: number;
  controlTimeStr?: string;
  controlValue?: Id;
  controlMeaning?: string;
  bizType?: string;
  errorMsg?: string;
};

/** A device's time of which a history tells. */
export type HistoryRange = { homeId: Id; deviceId: Id; startTime?: number; endTime?: number };
