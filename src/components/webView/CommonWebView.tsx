import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef, useState, type Ref } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { colors } from '@/lib/colors';
import { isRecord } from '@/lib/read';
import { getFolder, isInFolder } from '@/models/webBridge/folder';
import { buildBridgeBootstrapScript, parseWebViewBridgeMessage, WEBVIEW_NAVIGATION_MESSAGE, type WebViewBridgeMessage } from '@/models/webBridge/messages';
import { onBackKey } from '@/platform/backKey';
import { openLink } from '@/platform/links';
import { WebPage, type PageNavigation, type WebPageHandle, type WebPageSettings, type WebPageSource } from '@/platform/webView';
import { getPageOrigin } from './addresses';
import { createDocumentState, type DocumentEvents } from './documentState';

export type CommonWebViewHandle = {
  /** Reaches the page once it is ready. */
  postMessage: (type: string, payload?: unknown, requestId?: string) => void;
  /** Runs at once, ready or not. */
  injectScript: (script: string) => void;
  reload: () => void;
  /** False when the page has nowhere to go back to. */
  goBack: () => boolean;
};

type CommonWebViewProps = DocumentEvents & {
  ref?: Ref<CommonWebViewHandle>;
  source: WebPageSource;
  /** Its name for the accessibility services. */
  title: string;
  onMessage?: (message: WebViewBridgeMessage) => void;
  onInvalidMessage?: (text: string) => void;
  onNavigationStateChange?: (navigation: PageNavigation) => void;
  onRenderProcessGone?: (event: { didCrash: boolean }) => void;
  /** May refuse a navigation; links to other origins open in the phone's browser if it doesn't. */
  onShouldStartLoadWithRequest?: (url: string) => boolean;
  /** The address may lead on to another origin while the first document loads; the page then belongs to that one. */
  followsRedirects?: boolean;
  /** Only pages of the source's folder belong to it: the rest of the origin may hold what people uploaded. */
  staysInFolder?: boolean;
  /** A change of the page's history, which phones report like a load, changes nothing for the document. */
  preserveReadyOnHistoryChange?: boolean;
  /** Asked before the page's history when the back key is pressed; true takes the key. */
  onBackKeyFirst?: () => boolean;
  backgroundColor?: string;
  containerStyle?: StyleProp<ViewStyle>;
  webViewProps?: WebPageSettings;
};

const bootstrap = buildBridgeBootstrapScript();

/** The origin that a web view belongs to; empty when its address is none for a page. Its folder is empty where any will do. */
type Home = { origin: string; folder: string; isSettled: boolean };

/**
 * The one way to show a hosted page. It belongs to the origin of its source:
 * only documents of that origin are loaded, heard and answered.
 */
export function CommonWebView({
  ref,
  source,
  title,
  followsRedirects = false,
  staysInFolder = false,
  backgroundColor = colors.page,
  containerStyle,
  webViewProps,
  ...props
}: CommonWebViewProps) {
  const address = 'uri' in source ? source.uri : source.baseUrl;
  const home = useMemo<Home>(() => {
    const folder = staysInFolder ? getFolder(URL.parse(address)?.pathname ?? '') : '';
    return { origin: getPageOrigin(address), folder, isSettled: !followsRedirects };
  }, [address, followsRedirects, staysInFolder]);
  const latest = useRef({ ...props, home });
  useLayoutEffect(() => {
    latest.current = { ...props, home };
  });
  const isOfOrigin = (url: string) => home.origin !== '' && getPageOrigin(url) === home.origin;
  const isHome = (url: string) => isOfOrigin(url) && (home.folder === '' || isInFolder(new URL(url).pathname, home.folder));

  const view = useRef<WebPageHandle>(null);
  const [shown, setShown] = useState({ isShown: true, generation: 0 });
  const run = useCallback((script: string) => view.current?.run(script, latest.current.home.origin), []);
  const [state] = useState(() =>
    createDocumentState({
      run,
      showView: (isShown) => setShown(({ generation }) => ({ isShown, generation: isShown ? generation + 1 : generation })),
      events: () => latest.current,
    }),
  );
  useEffect(() => state.end, [state]);
  useEffect(() => {
    if (!home.origin) state.fail('onError');
  }, [home, state]);

  const goBack = useCallback(() => {
    if (!state.canGoBack() || !view.current) return false;
    view.current.goBack();
    return true;
  }, [state]);

  const startedAddress = useRef('');
  const isAway = useRef(false);
  useImperativeHandle(
    ref,
    () => ({
      postMessage: (type, payload, requestId) => state.post({ type, payload, requestId }),
      injectScript: run,
      reload() {
        startedAddress.current = '';
        state.reload();
        view.current?.reload();
      },
      goBack,
    }),
    [state, run, goBack],
  );

  useFocusEffect(useCallback(() => onBackKey(() => latest.current.onBackKeyFirst?.() || goBack()), [goBack]));

  function handleLoadStart({ url, loading }: PageNavigation) {
    if (!home.isSettled) home.origin = getPageOrigin(url);
    isAway.current = !isHome(url);
    if (!isAway.current) {
      const [document] = url.split('#');
      const isHistoryChange = state.isReady() ? !loading : state.isLoading() && document === startedAddress.current;
      if (isHistoryChange && props.preserveReadyOnHistoryChange) return;
      startedAddress.current = document!;
      state.loadStart(document);
      return;
    }
    // It got past the question below, which the phone doesn't always ask or wait for.
    view.current?.stopLoading();
    setShown((current) => ({ ...current, isShown: false }));
    state.fail('onError');
  }

  function handleNavigation(navigation: PageNavigation) {
    state.setCanGoBack(navigation.canGoBack);
    props.onNavigationStateChange?.(navigation);
  }

  function mayLoad(url: string): boolean {
    if (props.onShouldStartLoadWithRequest?.(url) === false) return false;
    const isPage = getPageOrigin(url) !== '';
    if (isPage && (isHome(url) || !home.isSettled)) return true;
    if (isPage) openLink(url).catch(() => {});
    return false;
  }

  function handleMessage(text: string, url: string) {
    // Every frame inside the page can post, an advertisement as well; phones tell its origin only.
    if (isAway.current || !isOfOrigin(url)) return;
    const message = parseWebViewBridgeMessage(text);
    if (!message) props.onInvalidMessage?.(text);
    else if (message.type !== WEBVIEW_NAVIGATION_MESSAGE) props.onMessage?.(message);
    else state.setCanGoBack(isRecord(message.payload) && message.payload.canGoBack === true);
  }

  return (
    <View style={[{ flex: 1, backgroundColor }, containerStyle]}>
      {shown.isShown && home.origin !== '' && (
        <WebPage
          key={shown.generation}
          ref={view}
          source={source}
          title={title}
          backgroundColor={backgroundColor}
          // A phone may start the script after the page's own: it runs again at the end, and changes nothing that is there.
          settings={{ injectedJavaScriptBeforeContentLoaded: bootstrap, injectedJavaScript: bootstrap, mixedContentMode: 'compatibility', ...webViewProps }}
          onLoadStart={handleLoadStart}
          onLoad={() => {
            home.isSettled = true;
            state.load();
          }}
          onLoadEnd={state.loadEnd}
          onError={(url) => state.fail('onError', url?.split('#')[0])}
          onHttpError={(url) => state.fail('onHttpError', url?.split('#')[0])}
          onMessage={handleMessage}
          onNavigationStateChange={handleNavigation}
          onShouldStartLoadWithRequest={mayLoad}
          onRenderProcessGone={(event) => {
            props.onRenderProcessGone?.(event);
            state.renderProcessGone();
          }}
        />
      )}
    </View>
  );
}
