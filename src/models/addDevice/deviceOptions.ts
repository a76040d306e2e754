import { firstText, isEmpty, isRecord, readRecords, toFiniteNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { SmartHomeModel } from './formModel';

/** How the user looks for a model: by its maker, by its type, or by its name. */
export type ModelTab = 'manufacturer' | 'type' | 'model';
export type OptionKind = 'factory' | 'type' | 'model';

/** What each tab asks for, one level after the other. */
export const levels: Record<ModelTab, readonly OptionKind[]> = {
  manufacturer: ['factory', 'type', 'model'],
  type: ['type', 'factory', 'model'],
  model: ['model'],
};

/** A maker or a type of devices. */
export type DeviceGroup = { kind: 'factory' | 'type'; code: string; name: string; hasModels: boolean };
export type ModelOption = { kind: 'model'; code: string; name: string; model: SmartHomeModel };
export type DeviceOption = DeviceGroup | ModelOption;

const fields = { factory: ['deviceFactoryDict', 'deviceFactoryName'], type: ['deviceTypeDict', 'deviceTypeName'] } as const;

export const readGroups = (kind: DeviceGroup['kind'], data: unknown): DeviceGroup[] =>
  readRecords(data).map((entry) => {
    const [code, name] = fields[kind].map((field) => toText(entry[field]));
    return { kind, code: code!, name: name!, hasModels: toFiniteNumber(entry.belongModelCount) > 0 };
  });

/** Completes the models of an answer with what the way to them tells. */
export function readModels(data: unknown, chosen: readonly DeviceGroup[]): DeviceOption[] {
  const complete = (entry: Loose, index: number): SmartHomeModel => {
    const nameOf = (kind: DeviceGroup['kind'], code: unknown) => chosen.find((group) => group.kind === kind && group.code === toText(code))?.name;
    return {
      ...entry,
      id: isEmpty(entry.id) ? `model${index}` : toText(entry.id),
      name: toText(entry.deviceModelName),
      deviceFactoryName: firstText(entry.deviceFactoryName, nameOf('factory', entry.deviceFactory)),
      deviceTypeName: firstText(entry.deviceTypeName, nameOf('type', entry.deviceType)),
    };
  };
  return readRecords(data).map((entry, index) => {
    const model = complete(entry, index);
    return { kind: 'model', code: model.id, name: firstText(model.name, model.deviceModel), model };
  });
}

/** What the user sees of a model before it is taken. */
export function describeModel(model: unknown): { factory: string; type: string; model: string } {
  const { deviceFactoryName, deviceFactory, deviceTypeName, deviceType, deviceModelName, deviceModel } = isRecord(model) ? model : {};
  const read = (...values: unknown[]) => firstText(...values) || '--';
  return { factory: read(deviceFactoryName, deviceFactory), type: read(deviceTypeName, deviceType), model: read(deviceModelName, deviceModel) };
}
