/*
 * Answers requests for files below one folder, with caching headers, compression and partial
 * content. A request is first matched to a file, or to the app's page; then a matching tag ends it
 * with 304 before the file's content is read. Otherwise the bytes come compressed from a cache in
 * memory or straight from disk. That cache is shared by the requests of one createStaticFiles
 * call.
 */
import { readFile, stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import path from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.ico': 'image/x-icon',
  '.mp4': 'video/mp4',
};
const worthCompressing = new Set(['.html', '.js', '.css', '.json', '.map', '.txt', '.svg', '.wasm', '.ttf', '.otf']);

/** The bundler puts a digest of the content into these names, so what they name never changes. */
const isHashed = (name: string) => name.startsWith('/_expo/static/') || /[.-][0-9a-f]{32}\./.test(name);

const brotli = promisify(brotliCompress);
const zip = promisify(gzip);
const compressors: Record<string, (bytes: Buffer) => Promise<Buffer>> = {
  // Quality 4 is well below brotli's maximum of 11, which is far slower, and the request that
  // first needs a file waits for this.
  br: (bytes) => brotli(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 4, [constants.BROTLI_PARAM_SIZE_HINT]: bytes.length } }),
  gzip: (bytes) => zip(bytes),
};

/** Serves the built app; a path that names no file gets the app's page, since the app has routes of its own. */
export function createStaticFiles(folder: string) {
  const root = path.resolve(folder);
  // Holds promises, not finished bytes, so requests that arrive during a compression share it.
  const compressed = new Map<string, Promise<Buffer>>();

  async function find(name: string) {
    // The dot makes the name relative; path.resolve would drop the root in front of a name that
    // starts with a slash.
    const file = path.resolve(root, `.${name}`);
    // The separator matters: without it, a sibling such as /srv/app-old would pass as part of
    // /srv/app.
    if (file !== root && !file.startsWith(root + path.sep)) return null;
    const found = await stat(file).catch(() => null);
    return found?.isFile() ? { file, tag: `"${found.size.toString(36)}-${found.mtimeMs.toString(36)}"` } : null;
  }

  function compress(file: string, tag: string, encoding: string): Promise<Buffer> {
    // The tag holds size and modification time, so a rebuilt file gets a new entry.
    const key = `${file} ${tag} ${encoding}`;
    const known = compressed.get(key) ?? readFile(file).then(compressors[encoding]);
    compressed.set(key, known);
    return known;
  }

  return async function serve(request: IncomingMessage, response: ServerResponse, pathname: string): Promise<void> {
    const name = pathname.endsWith('/') ? `${pathname}index.html` : pathname;
    // A missing /logo.png gives 404, while /devices/12 and /old.html get the app's page.
    const asksForFile = path.extname(name) !== '' && !name.endsWith('.html');
    const found = (await find(name)) ?? (asksForFile ? null : await find('/index.html'));
    if (!found) {
      response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('Not found');
      return;
    }
    const { file, tag } = found;
    // Taken from the file found, not the name asked for, which may have no extension when the page
    // stands in.
    const extension = path.extname(file).toLowerCase();
    const headers: Record<string, string> = {
      'Content-Type': types[extension] ?? 'application/octet-stream',
      'Cache-Control': isHashed(name) ? 'public, max-age=31536000, immutable' : 'no-cache',
      ETag: tag,
    };
    if (request.headers['if-none-match'] === tag) {
      response.writeHead(304, headers).end();
      return;
    }
    let bytes: Buffer;
    const accepted = String(request.headers['accept-encoding'] ?? '');
    const encoding = worthCompressing.has(extension) ? ['br', 'gzip'].find((one) => accepted.includes(one)) : undefined;
    if (encoding) {
      bytes = await compress(file, tag, encoding);
      headers['Content-Encoding'] = encoding;
    } else {
      bytes = await readFile(file);
    }
    if (worthCompressing.has(extension)) headers.Vary = 'Accept-Encoding';
    else headers['Accept-Ranges'] = 'bytes';
    // Browsers seek in a video only when they can ask for a part of it.
    const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '') ?? [];
    const from = Number(first);
    if (first && !encoding && from < bytes.length) {
      // The last byte of a range is included, but subarray leaves its end out. For a file of 1000
      // bytes, bytes=900-5000 is cut to 100 bytes and reported as 900-999/1000.
      const part = bytes.subarray(from, last ? Number(last) + 1 : undefined);
      const range = `bytes ${from}-${from + part.length - 1}/${bytes.length}`;
      response.writeHead(206, { ...headers, 'Content-Range': range, 'Content-Length': String(part.length) }).end(part);
      return;
    }
    response.writeHead(200, { ...headers, 'Content-Length': String(bytes.length) }).end(request.method === 'HEAD' ? undefined : bytes);
  };
}
