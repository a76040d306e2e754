/*
 * Downloads a picture, checks it, uploads it and binds the stored file to a camera, each step
 * starting only once the one before has succeeded. Whether the result is still wanted is asked
 * anew between steps, because that can change during any wait. A step that fails ends in undefined
 * instead of an error, and the downloaded file is removed either way.
 */
import { Image } from 'react-native';
import { isEmpty, isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import { isWebAddress, readFileId } from '@/models/cameras/covers';
import { downloadFile, type DownloadedFile } from '@/platform/appFiles';
import { bindCameraFile } from '@/services/api/camera';
import { upload } from '@/services/api/common';
import type { ApiEnvelope } from '@/services/request';

const LARGEST_FILE = 10_485_760;
const LONGEST_DECODING_MS = 10_000;
const endings: Record<string, string> = { 'image/png': 'png', 'image/webp': 'webp' };

/**
 * Keeps names apart when two saves start within the same millisecond.
 */
let files = 0;

/** Code and flag must both agree where they are there, and one of them must say so. */
function isStrictSuccess(answer: ApiEnvelope): boolean {
  if (!isRecord(answer)) return false;
  const { code, success = true } = answer;
  const isCodeGood = String(code) === '200';
  // A code of 200 alone passes, and so does a true flag alone. Code 200 with a false flag fails,
  // and so does an empty answer: the default of `success` lets it through the middle test, but the
  // last one looks at the flag as it was sent.
  return (isCodeGood || isEmpty(code)) && success === true && (isCodeGood || answer.success === true);
}

function canBeShown(uri: string): Promise<boolean> {
  return new Promise((resolve) => {
    // Without this limit a picture whose size is never reported would hold up the save for good. A
    // promise settles once, so a later callback changes nothing.
    const timer = setTimeout(() => resolve(false), LONGEST_DECODING_MS);
    const settle = (isGood: boolean) => {
      clearTimeout(timer);
      resolve(isGood);
    };
    Image.getSize(
      uri,
      (width, height) => settle(width > 0 && height > 0),
      () => settle(false),
    );
  });
}

type Options = { deviceId: string; uri: string; signal: AbortSignal; isCurrent: () => boolean };

/** Gives a camera the picture as its stored cover; the id of the stored file, or nothing when that failed or isn't wanted any more. */
export async function saveCameraCoverFile({ deviceId, uri, signal, isCurrent }: Options): Promise<string | undefined> {
  const isWanted = () => !signal.aborted && isCurrent();
  if (!toText(deviceId) || !isWebAddress(uri) || !isWanted()) return undefined;
  const name = `camera-cover-upload-${Date.now()}-${++files}`;
  let file: DownloadedFile | undefined;
  try {
    file = await downloadFile(uri, `${name}.jpg`);
    // The cheap tests come before the decoding, and the last one repeats the question because
    // decoding may take seconds. Returning from here still runs the removal below.
    if (!isWanted() || !(file.size > 0 && file.size <= LARGEST_FILE) || !(await canBeShown(file.uri)) || !isWanted()) return undefined;
    const ending = endings[file.type];
    // Name and type have to agree, so a type outside the table is sent as JPEG under both.
    const picture = { uri: file.uri, name: `${name}.${ending ?? 'jpg'}`, type: ending ? file.type : 'image/jpeg' };
    const stored = await upload(picture, signal, isCurrent);
    const id: unknown = stored.data?.id;
    // The number 42 becomes '42'. A number beyond the safe range may already have lost digits, so
    // it isn't turned into text.
    const fileId = readFileId(Number.isSafeInteger(id) ? String(id) : id);
    if (!isWanted() || !isStrictSuccess(stored) || fileId === null) return undefined;
    const bound = await bindCameraFile({ deviceId, fileId }, signal, isCurrent);
    return isWanted() && isStrictSuccess(bound) && bound.data === true ? fileId : undefined;
  } catch {
    return undefined;
  } finally {
    // An error thrown in here would replace the result that is already on its way to the caller,
    // so it is caught.
    try {
      file?.remove();
    } catch {
      // The phone clears the folder when it needs room.
    }
  }
}
