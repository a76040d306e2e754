import { firstText, isRecord, parseRecord, readRecords, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { getDeviceInfo, getNodeChildren, getNodeItems } from './actionTree';

/** `value` as the service sends it. */
export type SettingOption = { label: string; value: unknown };

export type SettingLeaf = {
  /** Names the field in the form. */
  key: string;
  /** Names the field to the service. */
  submitKey: string;
  label: string;
  type: 'enum' | 'number';
  /** The service's own type, in lower case. */
  rawType: string;
  value: unknown;
  unit: string;
  precision: unknown;
  min: unknown;
  max: unknown;
  options?: SettingOption[];
};

type SettingGroup = { key: string; label: string; type: 'group'; value: null; children: SettingLeaf[] };

type SettingField = SettingLeaf | SettingGroup;

export type SettingDetail = {
  key: string;
  title: string;
  /** 1 online. */
  communicationStatus: unknown;
  fields: SettingField[];
};

/** The fields that hold a value, in order; a group stands for its members. */
export const getSettingLeaves = ({ fields }: SettingDetail): SettingLeaf[] => fields.flatMap((field) => (field.type === 'group' ? field.children : field));

/** What each field held when the form was loaded, by its key. */
export const getStoredTexts = (detail: SettingDetail): Record<string, string> =>
  Object.fromEntries(getSettingLeaves(detail).map(({ key, value }) => [key, String(value ?? '')]));

/** The form once the service holds these texts. */
export function storeTexts(detail: SettingDetail, texts: Readonly<Record<string, string>>): SettingDetail {
  const store = (leaf: SettingLeaf) => ({ ...leaf, value: texts[leaf.key] ?? leaf.value });
  return { ...detail, fields: detail.fields.map((field) => (field.type === 'group' ? { ...field, children: field.children.map(store) } : store(field))) };
}

type Texts = Readonly<Record<string, string | undefined>>;

/** The fields whose text differs from what the service holds, as it is told of them. */
export const listSettingChanges = (detail: SettingDetail, values: Texts) =>
  getSettingLeaves(detail)
    .map((field) => ({ field, text: values[field.key] ?? '' }))
    .filter(({ field, text }) => text !== String(field.value ?? ''))
    .map(({ field, text }) => ({ key: firstText(field.submitKey, field.key), value: text, ...(field.rawType && { valueType: field.rawType }) }))
    .filter(({ key }) => key);

type SettingItem = { key: string; label: string; type: string; source: Loose };

/** A setting's attributes lie on its item, in the item's extra information, or one level below that. */
function parseSettingItem(item: Loose, node: Loose, index: number): SettingItem | null {
  const extra = parseRecord(item.extInfo);
  const attributes = { ...extra, ...[item.paramSetting, extra.paramSetting].find(isRecord) };
  const type = firstText(attributes.paramAttrType, attributes.param).toLowerCase();
  if (!type) return null;
  const key = firstText(attributes.paramAttr, item.field, node.actionType) || `setting-${index}`;
  return {
    key,
    label: firstText(item.label, attributes.configName, node.actionName, key),
    type,
    source: {
      ...attributes,
      ...(Array.isArray(item.enumObjectList) && { enumObjectList: item.enumObjectList }),
      unit: attributes.unit ?? item.unit,
      value: item.value ?? attributes.value,
    },
  };
}

/** Every setting of the tree from the top down; the first of a name counts. */
function collectSettingItems(node: Loose | null, found = new Map<string, SettingItem>()): Map<string, SettingItem> {
  if (!node) return found;
  getNodeItems(node).forEach((item, index) => {
    const setting = parseSettingItem(item, node, index);
    if (setting && !found.has(setting.key)) found.set(setting.key, setting);
  });
  for (const child of getNodeChildren(node)) collectSettingItems(child, found);
  return found;
}

function getSettingOptions({ enumObjectList, enumList }: Loose): SettingOption[] | undefined {
  if (Array.isArray(enumObjectList)) {
    return readRecords(enumObjectList)
      .filter(({ ctrlShow, ctrlValue }) => !isMissing(ctrlShow) && !isMissing(ctrlValue))
      .map(({ ctrlShow, ctrlValue }) => ({ label: toText(ctrlShow), value: ctrlValue }));
  }
  if (!Array.isArray(enumList)) return undefined;
  return enumList.filter((value) => !isMissing(value)).map((value: unknown) => ({ label: String(value), value }));
}

function toSettingLeaf({ key, label, type, source }: SettingItem, submitKey: string): SettingLeaf {
  const { value = null, precision = null, min = null, max = null } = source;
  return {
    key,
    submitKey,
    label,
    type: type === 'enum' ? 'enum' : 'number',
    rawType: type,
    value,
    unit: toText(source.unit),
    precision,
    min,
    max,
    ...(type === 'enum' && { options: getSettingOptions(source) }),
  };
}

function toSettingField(item: SettingItem): SettingField {
  if (item.type !== 'keyvaluelist') return toSettingLeaf(item, item.key);
  const children = readRecords(item.source.keyMetaList).map((member, index) => {
    const name = isMissing(member.key) ? String(index) : toText(member.key);
    const key = `${item.key}.${name || index}`;
    const label = firstText(member.keyName, name, index + 1);
    return toSettingLeaf({ key, label, type: toText(member.valueType).toLowerCase(), source: member }, name || key);
  });
  return { key: item.key, label: item.label, type: 'group', value: null, children };
}

export function buildSettingDetail(root: Loose | null, actionType: string): SettingDetail {
  return {
    key: actionType,
    title: firstText(root?.actionName, actionType),
    communicationStatus: getDeviceInfo(root).communicationStatus ?? null,
    fields: [...collectSettingItems(root).values()].map(toSettingField),
  };
}
