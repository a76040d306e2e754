/*
 * Answers the app's service calls, the assistant, rendered pages and the app's own files from one
 * HTTP server. startDemo builds one world, hands it to the makers of routes and merges their
 * tables; requests are then sorted by their decoded path, and a service call passes through
 * findHandler and readBody into a Call for its handler. What the handler returns, or the Refusal
 * it throws, becomes a JSON envelope, a file or a stream. The world, keys, gateways and cameras
 * are shared, so they must exist before the route makers that take them.
 */
import { randomUUID } from 'node:crypto';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { createAccounts } from './account';
import { createAlarmRoutes } from './alarms';
import { createAssistant } from './assistant';
import { Call, FileAnswer, Refusal, StreamAnswer, quote, type Handler, type Routes } from './call';
import { createCameraCloud } from './cameraCloud';
import { createCameras } from './cameras';
import { createCharger } from './charger';
import { createCommon } from './common';
import { createDevices } from './devices';
import { getEnergy } from './energy';
import { createFamily } from './family';
import { createFiles } from './files';
import { createGateways } from './gateways';
import { createForwarding } from './forwarding';
import { createGeography } from './geography';
import { createKeys } from './keys';
import { createMessages } from './messages';
import { createNeighbourhood } from './neighbourhood';
import { createOverview } from './overview';
import { renderPage } from './pages';
import { createPanel } from './panel';
import { createProvisioning } from './provisioning';
import { createSceneRoutes } from './scenes';
import { createSecurity } from './security';
import { createSiteRoutes } from './site';
import { createSmartHome } from './smartHome';
import { createStaticFiles } from './staticFiles';
import { createStatistics } from './statistics';
import { createStrategies } from './strategies';
import { createWorld } from './world';

type DemoOptions = {
  port: number;
  /** The settings that the app was built with, and DEMO_PASSWORD_KEY: with the same one the accounts keep their passwords. */
  settings: Record<string, string | undefined>;
  /** The built browser app; without it only the service answers. */
  staticDir?: string;
  /** The address of the development server, which bundles the app anew after each change. */
  devServer?: string;
  /** The name or number by which other machines may reach the service; without it only this one does. */
  host?: string;
};

/**
 * Counted in bytes of the raw body, so the multipart framing of an upload counts too.
 */
const BODY_LIMIT = 30_000_000;
/**
 * How far listen may move up from the port asked for: starting at 8080, the last one tried is
 * 8130.
 */
const PORTS_TRIED = 50;

/** What can be asked before anybody has signed in. */
const openRoutes = new Set([
  'POST /quonAdmin/v1/admin/publicKey',
  'POST /quonAdmin/v1/admin/loginV2',
  'POST /ssoService/login/login',
  'POST /quonAdmin/v1/admin/emailCaptcha',
  'POST /quonAdmin/v2/user/register',
  'POST /quonAdmin/v1/user/resetPassword',
  'GET /quon/v1/common/statusCheck',
  'POST /quon/v1/common/versionCheck',
  'GET /file-service/file/view',
]);

/**
 * The closing slash is required: /device/list belongs to the service, while /devices goes on to
 * the pages and app files.
 */
const servicePath = /^\/(quon|quonAdmin|quonMsg|ssoService|admin\/user|device|file-service|neighbourhood)\//;

/** Pages of the service that the app shows in its web views. */
const hostedPath = /^\/(ecology|ai)\//;

const cors = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
  'Access-Control-Max-Age': '86400',
};

/** What people stored must not run as a part of the app. */
const stored = { 'X-Content-Type-Options': 'nosniff', 'Content-Security-Policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'" };

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    // Checked before the chunk is kept, so memory stays bounded whatever length the request
    // claims.
    if (size > BODY_LIMIT) throw new Refusal('413', ['The file is too large', '文件过大'], 413);
    chunks.push(chunk);
  }
  const bytes = Buffer.concat(chunks);
  const type = request.headers['content-type'] ?? '';
  // Has to come before the parsing: an empty string is not valid JSON, so a POST without a body
  // would otherwise be refused with 400.
  if (bytes.length === 0) return undefined;
  try {
    if (type.includes('application/json')) return JSON.parse(bytes.toString('utf8'));
    // The await matters: without it a form that fails to parse would reject outside the try block
    // and miss the 400 below.
    if (type.includes('multipart/form-data')) return await new Response(bytes, { headers: { 'content-type': type } }).formData();
  } catch {
    throw new Refusal('400', ['The request can not be read', '请求格式错误'], 400);
  }
  return bytes.toString('utf8');
}

function decodePath(pathname: string): string | null {
  try {
    // A malformed escape such as a lone % makes this throw; null lets the server answer 400.
    return decodeURIComponent(pathname);
  } catch {
    return null;
  }
}

function findHandler(routes: Routes, method: string, pathname: string): { key: string; handler: Handler; rest: string } | null {
  const exact = `${method} ${pathname}`;
  const slash = pathname.lastIndexOf('/');
  const open = `${method} ${pathname.slice(0, slash)}/*`;
  if (routes[exact]) return { key: exact, handler: routes[exact], rest: '' };
  if (routes[open]) return { key: open, handler: routes[open], rest: pathname.slice(slash + 1) };
  return null;
}

/** The service that the app talks to when it is tried or tested, with a sample home to look after. */
export async function startDemo({ port, settings, staticDir, devServer, host = 'localhost' }: DemoOptions) {
  // An empty setting counts as missing, and the error ends the start before a port is opened.
  const getSetting = (name: string) => {
    const value = settings[name];
    if (!value) throw new Error(`The setting ${name} is missing.`);
    return value;
  };
  const keys = createKeys({
    vector: getSetting('EXPO_PUBLIC_CIPHER_IV'),
    installerKey: getSetting('EXPO_PUBLIC_INSTALLER_KEY'),
    cameraKey: getSetting('EXPO_PUBLIC_CAMERA_BINDING_KEY'),
  });
  // Without the setting, or with an empty one, each start gets a random key.
  const world = createWorld(settings.DEMO_PASSWORD_KEY || randomUUID());
  const accounts = createAccounts(world, keys);
  const gateways = createGateways();
  const cameras = createCameraCloud(world);
  const neighbourhood = createNeighbourhood(gateways, cameras.actions);
  // When two tables hold the same key the later one wins silently, so a new route needs a key that
  // is not yet taken.
  const routes: Routes = {
    ...accounts.routes,
    ...createCommon(world),
    ...createFiles(world),
    ...createMessages(world),
    ...createAlarmRoutes(world),
    ...createSiteRoutes(world, keys, accounts.redeemCode),
    ...createFamily(world),
    ...createGeography(),
    ...createOverview(world),
    ...createStatistics(world),
    ...createStrategies(world),
    ...createCharger(world),
    ...createDevices(world),
    ...createSmartHome(world, keys),
    ...createSceneRoutes(world),
    ...createSecurity(world),
    ...createCameras(world, keys, cameras),
    ...createPanel(world),
    ...createProvisioning(world, gateways),
    ...neighbourhood.routes,
  };
  const askAssistant = createAssistant(accounts.findAccount);
  const bundler = devServer ? createForwarding(devServer) : null;
  // The development server goes before the built files. With neither, serveApp is null and paths
  // that nothing else takes end in 404.
  const serveApp = bundler?.serve ?? (staticDir ? createStaticFiles(staticDir) : null);
  // Resolved against this module, not the working directory, so it does not matter where the demo
  // is started from.
  const serveHosted = createStaticFiles(fileURLToPath(new URL('hosted', import.meta.url)));

  async function answer(request: IncomingMessage, url: URL, pathname: string, isChinese: boolean): Promise<unknown> {
    const found = findHandler(routes, request.method ?? 'GET', pathname);
    // Read before a missing route is reported, so an oversized request to an unknown action gets
    // 413, not 404.
    const body = await readBody(request);
    if (!found) {
      console.warn(`No such action: ${request.method} ${quote(pathname)}`);
      throw new Refusal('404', [`The service has no action ${request.method} ${pathname}`, `服务不支持该操作：${request.method} ${pathname}`], 404);
    }
    const token = request.headers.authorization ?? null;
    const call = new Call({
      rest: found.rest,
      query: url.searchParams,
      body,
      token,
      account: accounts.findAccount(token),
      isChinese,
      origin: `http://${request.headers.host}`,
    });
    // The value is dropped: the line is there for what reading account does, so it is not a
    // leftover. Open routes skip it, as they have to work before anybody has signed in.
    if (!openRoutes.has(found.key)) void call.account;
    return found.handler(call);
  }

  async function serveCall(request: IncomingMessage, response: ServerResponse, url: URL, pathname: string) {
    // Only the start of the header counts: "zh-CN,en" gives Chinese, "en,zh" gives English.
    const isChinese = /^zh/i.test(request.headers['accept-language'] ?? '');
    const send = (status: number, envelope: object) =>
      response.writeHead(status, { ...cors, 'Content-Type': 'application/json; charset=utf-8', 'Cache-Control': 'no-store' }).end(JSON.stringify(envelope));
    try {
      const data = await answer(request, url, pathname, isChinese);
      if (data instanceof FileAnswer) response.writeHead(200, { ...cors, ...stored, 'Content-Type': data.type }).end(data.bytes);
      else if (data instanceof StreamAnswer) {
        // The head goes out before start is called, since start may write its first line at once.
        response.writeHead(200, { ...cors, 'Content-Type': 'application/x-ndjson', 'Cache-Control': 'no-store' });
        // start runs while this listener is being added; the function it returns is called when
        // the connection closes, which is its chance to stop. Nothing here ends the response.
        response.on(
          'close',
          data.start((message) => response.write(`${JSON.stringify(message)}\n`)),
        );
      } else send(200, { code: '200', success: true, msg: isChinese ? '操作成功' : 'Success', data: data ?? null });
    } catch (error) {
      // A Refusal is an expected answer and is not logged. Other errors are logged in full, while
      // the caller sees only the general 500.
      if (!(error instanceof Refusal)) console.error(`${request.method} ${quote(pathname)} failed`, error);
      const { code, status, text } = error instanceof Refusal ? error : new Refusal('500', ['The service failed', '服务异常'], 500);
      // A text is either one string for both languages or a pair, with English at 0 and Chinese at
      // 1.
      send(status, { code, success: false, msg: typeof text === 'string' ? text : text[isChinese ? 1 : 0], data: null });
    }
  }

  async function serveAssistant(request: IncomingMessage, response: ServerResponse, pathname: string) {
    const asked = { method: request.method ?? 'GET', pathname, token: request.headers.authorization ?? '', body: await readBody(request) };
    const { status, body } = askAssistant(asked);
    response.writeHead(status, { ...cors, 'Content-Type': 'application/json', 'Cache-Control': 'no-store' }).end(JSON.stringify(body));
  }

  const server = createServer((request, response) => {
    // request.url normally holds just the path and query, so a made-up host completes it.
    // URL.parse gives null for bad input where the constructor would throw.
    const url = URL.parse(`http://service${request.url ?? '/'}`);
    const decoded = url && decodePath(url.pathname);
    if (!url || !decoded) {
      response.writeHead(400).end();
      return;
    }
    // Each server area has a path of its own; they are all this one service.
    const pathname = decoded.replace(/^\/(oc|as|na|preview)(?=\/)/, '');
    // Preflights are answered before the path is looked at, as browsers send them without
    // credentials. The requested header names are echoed because a * does not cover Authorization.
    if (request.method === 'OPTIONS') {
      response.writeHead(204, { ...cors, 'Access-Control-Allow-Headers': request.headers['access-control-request-headers'] ?? '*' }).end();
    } else if (pathname === '/health') {
      response.writeHead(204, cors).end();
    } else if (servicePath.test(pathname)) {
      void serveCall(request, response, url, pathname);
    } else if (pathname.startsWith('/api/')) {
      serveAssistant(request, response, pathname).catch(() => response.writeHead(400, cors).end());
    } else if (renderPage(pathname, false)) {
      // A lang in the query goes before the browser's language. The call in the condition above
      // renders in English merely to learn whether the path has a page.
      const isChinese = /^zh/i.test(url.searchParams.get('lang') ?? request.headers['accept-language'] ?? '');
      response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(renderPage(pathname, isChinese));
    } else if (serveApp || hostedPath.test(pathname)) {
      // The assertion holds because a path that is not hosted enters this branch only when
      // serveApp is set.
      const serve = hostedPath.test(pathname) ? serveHosted : serveApp!;
      serve(request, response, pathname).catch((error: unknown) => {
        console.error(error);
        // The head may be out already, too late for an error status; cutting the connection keeps
        // the client from waiting.
        response.destroy();
      });
    } else {
      response.writeHead(404).end();
    }
  });

  // With a listener, Node hands upgrade requests, such as those for web sockets, to this event and
  // not to the callback above.
  if (bundler) server.on('upgrade', bundler.connect);

  /** A taken port is no obstacle: the next free one serves as well. */
  async function listen(first: number): Promise<void> {
    for (let tried = first; ; tried++) {
      // One attempt, resolved with its error or null instead of rejected, so that the loop can
      // look at the code.
      const failure = await new Promise<NodeJS.ErrnoException | null>((resolve) => {
        server.once('error', resolve);
        server.listen(tried, host, () => {
          // Left in place, this listener would swallow the first later error of the running
          // server.
          server.off('error', resolve);
          resolve(null);
        });
      });
      if (!failure) return;
      // Only a taken port is worth another try; other failures are thrown at once.
      if (failure.code !== 'EADDRINUSE' || tried - first >= PORTS_TRIED) throw failure;
    }
  }
  await listen(port);
  // A year of history takes a moment; nobody should wait for it at the first sign-in.
  const warmUp = setTimeout(() => world.sites.filter(({ members }) => members.length > 0).forEach((site) => getEnergy(site).getCurrent()), 50);

  return {
    address: `http://${/^(0\.0\.0\.0|::)$/.test(host) ? 'localhost' : host}:${(server.address() as AddressInfo).port}`,
    accounts: world.accounts.filter(({ kind }) => kind !== 'other').map(({ kind, login, password }) => ({ kind, account: login, password })),
    /** The code that was last mailed to an address. */
    lastCode: accounts.lastCode,
    neighbourhood,
    cameras,
    // close stops new connections and calls back once the open ones are gone; closing those as
    // well keeps a running stream from holding it up.
    close: () =>
      new Promise<void>((resolve) => {
        clearTimeout(warmUp);
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
