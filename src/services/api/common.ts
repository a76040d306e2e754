import { APP_API_PREFIX } from '../serverArea';
import { postForm, requestJson, type ApiEnvelope, type RequestOptions } from '../request';

export type CallControl = Pick<RequestOptions, 'signal' | 'isCurrent'>;

/** Builds the path of a business action, below the API prefix. */
export const quon = (path: string) => APP_API_PREFIX + path;

/** An id on its way into an address; ordinary ids stay as they are. */
export const inPath = (id: string | number) => encodeURIComponent(String(id));

export type VersionCheckParams = { platform: 'Android'; version: string; build: string; uid: string };
export type VersionCheckInfo = { minVersion?: string; latestVersion?: string; forceUpdate?: boolean; androidUrl?: string };
export type Climate = { temperature?: string; weatherIcon?: string };
export type StoredFile = { id?: string; fileName?: string };

/** A picked file as the phone's form data takes it. */
export type LocalFile = { uri: string; name?: string; type?: string };

export const statusCheck = () => requestJson<ApiEnvelope>(quon('/v1/common/statusCheck'));

export const listDomain = () => requestJson<ApiEnvelope>(quon('/v1/common/listDomain'));

export const listCurrencyCode = () => requestJson<ApiEnvelope<string[]>>(quon('/v1/common/listCurrencyCode'));

export const versionCheck = (params: VersionCheckParams) =>
  requestJson<ApiEnvelope<VersionCheckInfo>>(quon('/v1/common/versionCheck'), { method: 'POST', body: params });

export const getClimate = (homeId: string | number) => requestJson<ApiEnvelope<Climate>>(quon(`/v1/home/getClimate?homeId=${inPath(homeId)}`));

export const upload = (form: FormData, control: CallControl = {}) =>
  requestJson<ApiEnvelope<StoredFile>>(quon('/v1/file/upload'), { method: 'POST', body: form, ...control });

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
