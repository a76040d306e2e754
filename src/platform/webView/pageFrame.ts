import type { WebPageProps, WebPageSource } from './types';

type Events = Pick<
  WebPageProps,
  'onLoadStart' | 'onLoad' | 'onLoadEnd' | 'onError' | 'onHttpError' | 'onMessage' | 'onNavigationStateChange' | 'onShouldStartLoadWithRequest'
>;

type PageWindow = Window & typeof globalThis & { ReactNativeWebView?: { postMessage: (text: string) => void } };

const isSameDocument = (left: URL, right: URL) => left.origin + left.pathname + left.search === right.origin + right.pathname + right.search;

/** The page's text with a script that runs before everything else. */
function insertFirst(html: string, script: string): string {
  const tag = `<script>${script.replace(/<\/(script)/gi, '<\\/$1')}</script>`;
  const start = /<head[^>]*>/i.exec(html) ?? /<html[^>]*>/i.exec(html) ?? /<!doctype[^>]*>/i.exec(html);
  const at = start ? start.index + start[0].length : 0;
  return html.slice(0, at) + tag + html.slice(at);
}

/** Empty for a document of another origin. */
function readAddress(frame: HTMLIFrameElement): string {
  try {
    return frame.contentWindow?.location.href ?? '';
  } catch {
    return '';
  }
}

/** False once the frame has moved on to another document by itself. */
const isWritten = (frame: HTMLIFrameElement) => readAddress(frame) !== '' && 'ReactNativeWebView' in frame.contentWindow!;

/**
 * Does in a browser what a phone's web view does, for pages of the app's own origin: a frame takes scripts from these only.
 * Such a page is fetched and written into an empty frame, so that the start script runs before the page's own.
 * Pages of other origins just show.
 */
export function createPageFrame(host: HTMLElement, title: string, getStartScript: () => string, events: () => Events) {
  let frame: HTMLIFrameElement | null = null;
  let loading = new AbortController();
  let current: WebPageSource | null = null;

  const tellStart = (url: string) => {
    const navigation = { url, loading: true, canGoBack: false };
    events().onLoadStart(navigation);
    events().onNavigationStateChange(navigation);
  };
  const finish = (how: 'onLoad' | 'onError' | 'onHttpError') => {
    events()[how]();
    events().onLoadEnd();
  };

  /** A frame with a loaded document; null when another has taken its place meanwhile. */
  function mount(address: string, isForeign = false): Promise<HTMLIFrameElement | null> {
    const next = document.createElement('iframe');
    next.title = title;
    Object.assign(next.style, { width: '100%', height: '100%', border: '0', display: 'block' });
    // It must not lead the app itself elsewhere.
    if (isForeign) next.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms allow-presentation');
    next.src = address;
    frame = next;
    return new Promise((resolve) => {
      // A page that is written while this event runs never hears of its own.
      next.addEventListener('load', () => setTimeout(() => resolve(next === frame ? next : null)), { once: true });
      host.replaceChildren(next);
    });
  }

  function followLinks(page: PageWindow) {
    page.document.addEventListener(
      'click',
      (event) => {
        const link = (event.target as Element | null)?.closest?.('a[href]');
        const target = link && URL.parse((link as HTMLAnchorElement).href);
        if (!target || isSameDocument(target, new URL(page.location.href))) return;
        event.preventDefault();
        if (events().onShouldStartLoadWithRequest(target.href)) void open({ uri: target.href });
      },
      true,
    );
  }

  async function write(html: string, url: string) {
    // Going back within the page works only from a document that was loaded, and an empty frame's was not.
    const empty = URL.createObjectURL(new Blob(['<!doctype html>'], { type: 'text/html' }));
    const own = await mount(empty);
    URL.revokeObjectURL(empty);
    if (!own) return;
    const page = own.contentWindow as PageWindow;
    const isOwnAddress = new URL(url).origin === window.location.origin;
    const address = isOwnAddress ? `history.replaceState(history.state, '', ${JSON.stringify(url)});` : '';
    // A page that needs nothing else has loaded by the time it is closed.
    own.addEventListener('load', () => {
      if (own !== frame) return;
      if (isWritten(own)) finish('onLoad');
      else void open({ uri: readAddress(own) });
    });
    page.document.open();
    page.ReactNativeWebView = { postMessage: (text) => events().onMessage(String(text), url) };
    followLinks(page);
    page.document.write(insertFirst(html, `${address}\n${getStartScript()}`));
    page.document.close();
  }

  async function showForeign(address: string) {
    if (await mount(address, true)) finish('onLoad');
  }

  async function open(source: WebPageSource) {
    loading.abort();
    loading = new AbortController();
    const { signal } = loading;
    current = source;
    tellStart('uri' in source ? source.uri : source.baseUrl);
    if (signal.aborted) return;
    if ('html' in source) {
      await write(source.html, source.baseUrl);
      return;
    }
    const address = URL.parse(source.uri);
    if (address?.origin !== window.location.origin) {
      await showForeign(source.uri);
      return;
    }
    try {
      const response = await fetch(address, { signal });
      const text = await response.text();
      // The page's owner hasn't been asked about the address that it led to.
      if (response.redirected && !signal.aborted) tellStart(response.url);
      if (signal.aborted) return;
      if (new URL(response.url).origin !== address.origin) await showForeign(response.url);
      else if (response.ok) await write(text, response.url + address.hash);
      else finish('onHttpError');
    } catch {
      if (!signal.aborted) finish('onError');
    }
  }

  function close() {
    loading.abort();
    frame?.remove();
    frame = null;
  }

  return {
    open: (source: WebPageSource) => void open(source),
    close,
    run(script: string) {
      if (frame && isWritten(frame)) (frame.contentWindow as PageWindow).eval(script);
    },
    reload: () => current && void open(current),
    goBack: () => frame?.contentWindow?.history.back(),
    stopLoading: () => loading.abort(),
  };
}
