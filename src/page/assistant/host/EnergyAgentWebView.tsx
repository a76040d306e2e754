/*
 * Shows the assistant's web page and joins it to the app. A page host, made once for each web
 * view, takes the page's messages as well as the app's focus, foreground and back key events. It
 * acts through the callbacks given to it here: posting to the page, opening screens and setting
 * the dialog that HostDialogs draws. The dialogs report back to the same host, and a parent
 * reaches it through the ref.
 */
import { router } from 'expo-router';
import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { AppState } from 'react-native';
import { CommonWebView, type CommonWebViewHandle } from '@/components/webView/CommonWebView';
import { toLanguageCode } from '@/i18n/languages';
import { getSmartHomeDeviceDetailPath } from '@/models/smartHome/deviceRoute';
import type { CameraPreviewHandle } from '@/page/assistant/dialogs/CameraPreviewModal';
import { createChartFullscreenNativeAdapter, createNativeChartFullscreenController } from '@/platform/orientation';
import { isPromptOpen } from '@/platform/permissions/prompt';
import {
  buildEnergyAgentHostBridgeScript,
  buildEnergyAgentSelectedSiteUpdateScript,
  restrictToPage,
  type EnergyAgentSelectedSite,
  type EnergyAgentUserInfo,
  type SessionRequestContext,
} from './hostScript';
import { HostDialogs } from './HostDialogs';
import { createPageHost, type HostDialog, type HostScreen, type PageHostEvents } from './pageHost';

/**
 * What a parent can ask of the page; the page host itself is handed out as this handle.
 */
export type EnergyAgentWebViewHandle = {
  /** True once the page agrees to close and nothing of it is left over the app's screens. */
  prepareClose: () => Promise<boolean>;
  exitChartFullscreen: () => Promise<{ active: boolean }>;
  /** False when the page can't show its conversations now. */
  openSessionDrawer: () => boolean;
};

type Props = PageHostEvents & {
  ref?: Ref<EnergyAgentWebViewHandle>;
  sourceUrl: string;
  /** Whether the user looks at the screen that holds the page; it may be loaded ahead. */
  nativeScreenFocused?: boolean;
  assistantName?: string;
  accessToken: string;
  businessApiBaseUrl: string;
  userInfo: EnergyAgentUserInfo;
  /** Follows the app's choice while the page runs. */
  selectedSite?: EnergyAgentSelectedSite | null;
  sessionRequestContext: SessionRequestContext;
  /** The page is to forget the conversation that it was in. */
  resetProductSession?: boolean;
  onLoad?: () => void;
  onHttpError?: () => void;
};

function openScreen(request: HostScreen) {
  switch (request.screen) {
    case 'camera-detail': {
      // The home's id is taken out of the device's fields and added by hand. The "&" relies on the
      // path already having a query, and the encoding keeps an id with special characters from
      // breaking it.
      const { homeId, ...device } = request.target;
      router.push(`${getSmartHomeDeviceDetailPath({ ...device, deviceTypeId: 'yscamera' })}&homeId=${encodeURIComponent(homeId)}`);
      break;
    }
    case 'charger':
      router.push({
        pathname: '/page/devices-v2/devices/chargingPile',
        params: { ...request.target, deviceTypeId: 'charging_pile', deviceTypeName: 'charging_pile' },
      });
      break;
    case 'electricity-price':
      router.push({ pathname: '/page/home/elePrice', params: request.target });
      break;
    case 'camera-list':
      router.push({ pathname: '/page/security/cameras', params: request.target });
  }
}

/**
 * A state that isn't known yet counts as the foreground.
 */
const isForeground = () => AppState.currentState === 'active' || !AppState.currentState;

/** The assistant's page. What it is told at its start can't change later: other values give it a web view of its own. */
export function EnergyAgentWebView(props: Props) {
  const { sourceUrl, assistantName, accessToken, businessApiBaseUrl, userInfo, sessionRequestContext } = props;
  // The key is the values' text, so an equal object made anew keeps the running page, while a new
  // access token mounts another. The selected site and the reset flag are left out: a change to
  // them must not reload the page.
  return <HostedPage key={JSON.stringify([sourceUrl, assistantName, accessToken, businessApiBaseUrl, userInfo, sessionRequestContext])} {...props} />;
}

function HostedPage({ ref, nativeScreenFocused = true, assistantName = 'AI', selectedSite = null, resetProductSession = false, ...props }: Props) {
  const { sourceUrl, accessToken, businessApiBaseUrl, userInfo, sessionRequestContext } = props;
  const view = useRef<CommonWebViewHandle>(null);
  const camera = useRef<CameraPreviewHandle>(null);
  const [dialog, setDialog] = useState<HostDialog | null>(null);

  const siteScript = restrictToPage(buildEnergyAgentSelectedSiteUpdateScript(selectedSite), sourceUrl);
  // The host keeps the callbacks of the first render. They read this ref, which is renewed after
  // every render, and so see the present props, site and focus.
  const latest = useRef({ props, siteScript, nativeScreenFocused });
  useLayoutEffect(() => {
    latest.current = { props, siteScript, nativeScreenFocused };
  });

  // The initializer runs once per mount, so dialogs, messages and full screen deal with one host
  // for the whole life of the view.
  const [host] = useState(() =>
    createPageHost({
      post: (...message) => view.current?.postMessage(...message),
      hasView: () => view.current !== null,
      isFocused: () => latest.current.nativeScreenFocused,
      isForeground,
      show: setDialog,
      closeCamera: async () => camera.current?.close(),
      openScreen,
      sendSite: () => view.current?.injectScript(latest.current.siteScript),
      createFullscreen(owner, onCapture) {
        const adapter = createChartFullscreenNativeAdapter(owner);
        return createNativeChartFullscreenController({
          ...adapter,
          // Placed after the spread, so it replaces the adapter's own capture: the host is told
          // first, then the adapter does its work.
          capture() {
            onCapture();
            return adapter.capture();
          },
        });
      },
      events: () => latest.current.props,
    }),
  );
  // The host's end is returned as the clean-up and not called here. It runs when the view goes,
  // also when a new key replaces it.
  useEffect(() => host.end, [host]);
  useImperativeHandle(ref, () => host, [host]);

  // Compares the script's text, so a new site object that gives the same script sends nothing.
  useEffect(() => view.current?.injectScript(siteScript), [siteScript]);
  useEffect(() => host.focusChanged(nativeScreenFocused), [host, nativeScreenFocused]);
  useEffect(() => {
    // A permission prompt can put the app in the background by itself; that doesn't count as
    // leaving.
    const subscription = AppState.addEventListener('change', (state) => host.appStateChanged(state === 'background' && !isPromptOpen()));
    return () => subscription.remove();
  }, [host]);

  // Both injections are built from the same values and differ in the reset flag alone.
  const buildStartScript = (resets: boolean) =>
    restrictToPage(
      buildEnergyAgentHostBridgeScript(accessToken, userInfo, resets, businessApiBaseUrl, sessionRequestContext, assistantName, selectedSite),
      sourceUrl,
    );
  return (
    <>
      <CommonWebView
        ref={view}
        source={{ uri: sourceUrl }}
        title={assistantName}
        staysInFolder
        preserveReadyOnHistoryChange
        onBackKeyFirst={host.takeBackKey}
        onLoadStart={host.loadStart}
        onLoad={() => {
          // A site chosen during loading may have been injected before this document was there, so
          // it is sent again.
          view.current?.injectScript(siteScript);
          props.onLoad?.();
        }}
        onReadyChange={host.setReady}
        onError={props.onError}
        onHttpError={props.onHttpError}
        onMessage={host.takeMessage}
        onShouldStartLoadWithRequest={(url) => URL.parse(url)?.origin === new URL(sourceUrl).origin}
        webViewProps={{
          injectedJavaScriptBeforeContentLoaded: buildStartScript(resetProductSession),
          // It runs once more when the page has begun a conversation, which must stay.
          injectedJavaScript: buildStartScript(false),
          mixedContentMode: 'never',
          overScrollMode: 'never',
          // People may speak to the assistant.
          nativeID: new URL(sourceUrl).origin,
        }}
      />
      <HostDialogs
        dialog={dialog}
        host={host}
        camera={camera}
        english={toLanguageCode(sessionRequestContext.acceptLanguage) !== 'zh'}
        sourceUrl={sourceUrl}
        accessToken={accessToken}
      />
    </>
  );
}
