/*
 * Takes uploads and gives them back by id: storeUpload puts name, type and bytes into world.files
 * under a random id, and the view route looks them up there.
 */
import { randomUUID } from 'node:crypto';
import { FileAnswer, Refusal, notFoundText, type Call, type Routes } from './call';
import type { World } from './world';

export async function storeUpload(world: World, call: Call) {
  // The body may be something other than a form, and a form's field may be plain text; both end in
  // the 400 below.
  const file = call.body instanceof FormData ? call.body.get('file') : null;
  if (!(file instanceof File)) throw new Refusal('400', ['No file was sent', '未收到文件']);
  const id = randomUUID();
  world.files.set(id, { name: file.name, type: file.type, bytes: Buffer.from(await file.arrayBuffer()) });
  return { id, fileName: file.name };
}

export function createFiles(world: World): Routes {
  return {
    'POST /quon/v1/file/upload': (call) => storeUpload(world, call),
    'GET /file-service/file/view': (call) => {
      const file = world.files.get(call.text('id'));
      if (!file) throw new Refusal('404', notFoundText, 404);
      // Only pictures are shown in place: a stored page must not run as one of the app's own.
      return new FileAnswer(file.type.startsWith('image/') ? file.type : 'application/octet-stream', file.bytes);
    },
  };
}
