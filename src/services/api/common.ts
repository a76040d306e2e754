import { postForm, type ApiEnvelope } from '../request';
import { get, inPath, post, quon, type CallControl, type Id } from './calls';

export type VersionCheckParams = { platform: 'Android'; version: string; build: string; uid: string };
export type VersionCheckInfo = { minVersion?: string; latestVersion?: string; forceUpdate?: boolean; androidUrl?: string };
export type Climate = { temperature?: string; weatherIcon?: string };
export type StoredFile = { id?: string; fileName?: string };

/** A picked file as the phone's form data takes it. */
export type LocalFile = { uri: string; name?: string; type?: string };

export const statusCheck = () => get(quon('/v1/common/statusCheck'));

export const listDomain = () => get(quon('/v1/common/listDomain'));

export const listCurrencyCode = () => get<string[]>(quon('/v1/common/listCurrencyCode'));

export const versionCheck = (params: VersionCheckParams) => post<VersionCheckInfo>(quon('/v1/common/versionCheck'), params);

export const getClimate = (homeId: Id) => get<Climate>(quon(`/v1/home/getClimate?homeId=${inPath(homeId)}`));

export const upload = (form: FormData, control: CallControl = {}) => post<StoredFile>(quon('/v1/file/upload'), form, control);

type PictureSource = FormData | LocalFile | { multipartFile?: LocalFile; file?: LocalFile; image?: LocalFile; qr?: LocalFile };

/** Asks the service to read the QR code of a picture. */
export function decodeQrCode(source: PictureSource) {
  return postForm<ApiEnvelope<unknown>>(quon('/v1/common/decodeQrCode'), source instanceof FormData ? source : toPictureForm(source));
}

function toPictureForm(source: Exclude<PictureSource, FormData>): FormData {
  const wrapped = source as { multipartFile?: LocalFile; file?: LocalFile; image?: LocalFile; qr?: LocalFile };
  const file = wrapped.multipartFile ?? wrapped.file ?? wrapped.image ?? wrapped.qr ?? (source as LocalFile);
  const form = new FormData();
  if (file.uri) {
    const part = { uri: file.uri, name: file.name ?? 'qr.png', type: file.type ?? 'image/png' };
    form.append('multipartFile', part as unknown as Blob);
  }
  return form;
}
