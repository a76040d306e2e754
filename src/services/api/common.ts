import { postForm, type ApiEnvelope } from '../request';
import { get, inPath, post, quon, type CallControl, type Id } from './calls';

export type VersionCheckParams = { platform: 'Android'; version: string; build: string; uid: string };
export type VersionCheckInfo = { minVersion?: string; latestVersion?: string; forceUpdate?: boolean; androidUrl?: string };
export type Climate = { temperature?: string; weatherIcon?: string };
export type StoredFile = { id?: string; fileName?: string };

/** A picked picture: a browser has the file itself, a phone its address. */
export type LocalFile = { uri: string; name?: string; type?: string; file?: Blob };

export const statusCheck = () => get(quon('/v1/common/statusCheck'));

export const listDomain = () => get(quon('/v1/common/listDomain'));

export const listCurrencyCode = () => get<string[]>(quon('/v1/common/listCurrencyCode'));

export const versionCheck = (params: VersionCheckParams) => post<VersionCheckInfo>(quon('/v1/common/versionCheck'), params);

export const getClimate = (homeId: Id) => get<Climate>(quon(`/v1/home/getClimate?homeId=${inPath(homeId)}`));

export const upload = (form: FormData, control: CallControl = {}) => post<StoredFile>(quon('/v1/file/upload'), form, control);

type PictureFields = { multipartFile?: LocalFile; file?: LocalFile; image?: LocalFile; qr?: LocalFile };

/** Asks the service to read the QR code of a picture. */
export function decodeQrCode(source: FormData | LocalFile | PictureFields) {
  return postForm<ApiEnvelope<unknown>>(quon('/v1/common/decodeQrCode'), source instanceof FormData ? source : toPictureForm(source));
}

function toPictureForm(source: LocalFile | PictureFields): FormData {
  const picture = 'uri' in source ? source : (source.multipartFile ?? source.file ?? source.image ?? source.qr);
  const form = new FormData();
  if (!picture?.uri) return form;
  const { uri, name = 'qr.png', type = 'image/png', file } = picture;
  if (file) form.append('multipartFile', file, name);
  else form.append('multipartFile', { uri, name, type } as unknown as Blob);
  return form;
}
