/*
 * Carries a collector from the service's model list and a scanned code to the request that adds it
 * to a site. Models and remembered attempts are first brought to one shape with empty texts for
 * what is missing, so later steps need only test for emptiness. A form should pass getSaveError
 * before toAddDeviceRequest, which relies on a model being there.
 */
import type { TFunction } from 'i18next';
import { firstText, isRecord, parseJson } from '@/lib/read';
import type { AddDeviceRequest } from '@/services/api/site';

export const MAX_NAME_LENGTH = 20;

export type CollectorModel = {
  deviceModel: string;
  deviceModelName: string;
  deviceType: string;
  deviceTypeName: string;
  frontSystemType: string;
  deviceFactory: string;
};

/** A model of the service's list; null when it has neither code nor name. */
export function normalizeCollectorModel(value: unknown): CollectorModel | null {
  if (!isRecord(value)) return null;
  const model = {
    deviceModel: firstText(value.deviceModel, value.model),
    deviceModelName: firstText(value.deviceModelName, value.modelName, value.deviceModel),
    deviceType: firstText(value.deviceType, value.type),
    deviceTypeName: firstText(value.deviceTypeName, value.typeName),
    frontSystemType: firstText(value.frontSystemType),
    deviceFactory: firstText(value.deviceFactory, value.factory),
  };
  // A model with a name alone stays in the list, but getSaveError asks for its code before saving.
  return model.deviceModel || model.deviceModelName ? model : null;
}

export type CollectorForm = { model: CollectorModel | null; serial: string; name: string };

export const emptyCollectorForm: CollectorForm = { model: null, serial: '', name: '' };

/** What the service remembers of an earlier attempt. */
export function getCollectorCacheFormValue(value: unknown): CollectorForm {
  // This is one shared object, so callers must copy it rather than change it.
  if (!isRecord(value)) return emptyCollectorForm;
  return {
    model: firstText(value.deviceModel) ? normalizeCollectorModel(value) : null,
    serial: firstText(value.deviceSN, value.deviceSn, value.deviceSerial),
    name: firstText(value.deviceName),
  };
}

/**
 * Order matters: the first field with a text wins.
 */
const serialFields = ['sn', 'SN', 'deviceSerial', 'serialNo', 'serial', 'text', 'code', 'value'];
const MAX_DEPTH = 6;

/** The serial number in whatever a code holds: plain text, or records in records. Empty when there is none. */
export function parseScanSerial(value: unknown, depth = MAX_DEPTH): string {
  // Every step inward uses up one level, which ends the search in deeply nested codes.
  if (depth === 0) return '';
  if (typeof value === 'number') return String(value);
  if (typeof value === 'string') {
    const text = value.trim();
    // Only text that opens like a record or list is parsed. A plain 00123 would otherwise risk
    // losing its zeros as a number.
    const inner = /^[{[]/.test(text) ? parseJson(text) : undefined;
    return inner === undefined ? text : parseScanSerial(inner, depth - 1);
  }
  if (!isRecord(value)) return '';
  // Records under these names are left out, so that {"code":{"sn":"x"},"value":"V2"} gives V2.
  const fields = serialFields.map((field) => value[field]).filter((inner) => typeof inner !== 'object');
  // The text found may be JSON again, so it goes through the same steps; data is followed only
  // when no field has a text.
  return parseScanSerial(firstText(...fields) || value.data, depth - 1);
}

/** The first reason why the collector cannot be saved. */
export function getSaveError({ model, serial, name }: CollectorForm, siteId: string, t: TFunction): string | null {
  if (!model?.deviceModel) return t('home.selectCollectorModel');
  if (!serial.trim()) return t('home.enterDeviceSerial');
  if (name.trim().length > MAX_NAME_LENGTH) return t('validation.nameMaxLength', { max: MAX_NAME_LENGTH });
  // The user cannot type these two in: they come with the model.
  if (!model.frontSystemType || !model.deviceFactory) return t('home.modelMissingFactoryOrSystemType');
  return siteId ? null : t('home.siteInfoMissingRetry');
}

export function toAddDeviceRequest({ model, serial, name }: CollectorForm, siteId: string): AddDeviceRequest {
  // A null model would throw here.
  const { deviceModel, deviceModelName, frontSystemType, deviceFactory } = model!;
  // A blank name spreads nothing, so deviceName is left out instead of being sent empty.
  return {
    containerId: siteId,
    deviceModel,
    deviceModelName: deviceModelName || deviceModel,
    frontSystemType,
    factory: deviceFactory,
    deviceSN: serial.trim(),
    ...(name.trim() && { deviceName: name.trim() }),
  };
}
