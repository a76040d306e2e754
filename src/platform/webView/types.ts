import type { Ref } from 'react';
import type { AndroidWebViewProps } from 'react-native-webview/lib/WebViewTypes';

/** The address of a page, or a page's text with the address that it passes for. */
export type WebPageSource = { uri: string } | { html: string; baseUrl: string };

export type PageNavigation = {
  url: string;
  /** False when the document stays and only its history changed. */
  loading: boolean;
  canGoBack: boolean;
};

/**
 * Settings of the phone's web view by their own names; browsers know the two scripts only.
 * `nativeID` names the one origin whose documents may use camera and microphone: see `scripts/mendLibraries.mjs`.
 */
export type WebPageSettings = Pick<
  AndroidWebViewProps,
  'injectedJavaScriptBeforeContentLoaded' | 'injectedJavaScript' | 'mixedContentMode' | 'overScrollMode' | 'nativeID' | 'testID'
>;

export type WebPageHandle = {
  /** Runs a script in the present document, provided that it is one of this origin. */
  run: (script: string, origin: string) => void;
  reload: () => void;
  goBack: () => void;
  stopLoading: () => void;
};

export type WebPageProps = {
  ref?: Ref<WebPageHandle>;
  source: WebPageSource;
  /** Its name for the accessibility services. */
  title: string;
  settings: WebPageSettings;
  backgroundColor: string;
  onLoadStart: (navigation: PageNavigation) => void;
  onLoad: () => void;
  /** Follows every load, also a failed one. */
  onLoadEnd: () => void;
  /** The address that failed, where the platform may tell of its start only afterwards. */
  onError: (url?: string) => void;
  onHttpError: (url?: string) => void;
  /** A text that a document posted, with the address of that document: any frame in the page can post. */
  onMessage: (text: string, url: string) => void;
  onNavigationStateChange: (navigation: PageNavigation) => void;
  /** Answers at once; a page is not held back for long. */
  onShouldStartLoadWithRequest: (url: string) => boolean;
  /** The process that draws the page is gone, and the web view with it. */
  onRenderProcessGone: (event: { didCrash: boolean }) => void;
};
