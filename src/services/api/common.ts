import { appendPicture, type LocalPicture } from '@/platform/pictures';
import { postForm, type ApiEnvelope, type RequestOptions } from '../request';
import { get, inPath, post, quon, type Id } from './calls';

export type VersionCheckParams = { platform: 'Android'; version: string; build: string; uid: string };
export type VersionCheckInfo = { minVersion?: string; latestVersion?: string; forceUpdate?: boolean; androidUrl?: string };
export type Climate = { temperature?: string; weatherIcon?: string };
export type StoredFile = { id?: string; fileName?: string };

export const statusCheck = () => get(quon('/v1/common/statusCheck'));

export const listCurrencyCode = () => get<string[]>(quon('/v1/common/listCurrencyCode'));

export const versionCheck = (params: VersionCheckParams) => post<VersionCheckInfo>(quon('/v1/common/versionCheck'), params);

export const getClimate = (homeId: Id) => get<Climate>(quon(`/v1/home/getClimate?homeId=${inPath(homeId)}`));

/** Stores a picture for good. */
export async function upload(picture: LocalPicture, signal?: AbortSignal, isCurrent?: RequestOptions['isCurrent']) {
  const form = new FormData();
  await appendPicture(form, 'file', picture);
  form.append('expireSecond', '-1');
  form.append('type', '0');
  return post<StoredFile>(quon('/v1/file/upload'), form, { signal, isCurrent });
}

type CodePicture = Pick<LocalPicture, 'uri'> & Partial<LocalPicture>;
type PictureFields = { multipartFile?: CodePicture; file?: CodePicture; image?: CodePicture; qr?: CodePicture };

/** Asks the service to read the QR code of a picture. */
export async function decodeQrCode(source: FormData | CodePicture | PictureFields) {
  return postForm<ApiEnvelope<unknown>>(quon('/v1/common/decodeQrCode'), source instanceof FormData ? source : await toPictureForm(source));
}

async function toPictureForm(source: CodePicture | PictureFields): Promise<FormData> {
  const picture = 'uri' in source ? source : (source.multipartFile ?? source.file ?? source.image ?? source.qr);
  const form = new FormData();
  if (picture?.uri) await appendPicture(form, 'multipartFile', { name: 'qr.png', type: 'image/png', ...picture });
  return form;
}
