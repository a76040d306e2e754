import { useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { WebView } from 'react-native-webview';
import type { WebPageProps } from './types';

export type * from './types';

/** Only the stand-in service speaks plain HTTP. */
export const allowsPlainHttp = false;

/** The page that embeds the web view shows loading and failure itself. */
const nothing = () => <View />;

/**
 * A page of the web inside the app.
 * The library would open addresses that its own list refuses outside the app, unasked: here the list lets all pass and the page's owner decides.
 */
export function WebPage({ ref, source, title, settings, backgroundColor, ...events }: WebPageProps) {
  const view = useRef<WebView>(null);
  useImperativeHandle(
    ref,
    () => ({
      // The document may have changed since the caller looked.
      run: (script, origin) => view.current?.injectJavaScript(`if (location.origin === ${JSON.stringify(origin)}) {\n${script}\n}\ntrue;`),
      reload: () => view.current?.reload(),
      goBack: () => view.current?.goBack(),
      stopLoading: () => view.current?.stopLoading(),
    }),
    [],
  );
  return (
    <WebView
      {...settings}
      ref={view}
      source={source}
      accessibilityLabel={title}
      originWhitelist={['*']}
      javaScriptEnabled
      domStorageEnabled
      allowFileAccess={false}
      geolocationEnabled={false}
      setSupportMultipleWindows={false}
      renderLoading={nothing}
      renderError={nothing}
      onLoadStart={({ nativeEvent }) => events.onLoadStart(nativeEvent)}
      onLoad={events.onLoad}
      onLoadEnd={events.onLoadEnd}
      onError={({ nativeEvent }) => events.onError(nativeEvent.url)}
      onHttpError={({ nativeEvent }) => events.onHttpError(nativeEvent.url)}
      onMessage={({ nativeEvent }) => events.onMessage(nativeEvent.data, nativeEvent.url)}
      onNavigationStateChange={events.onNavigationStateChange}
      onShouldStartLoadWithRequest={({ url }) => events.onShouldStartLoadWithRequest(url)}
      onRenderProcessGone={({ nativeEvent }) => events.onRenderProcessGone(nativeEvent)}
      containerStyle={{ backgroundColor }}
      style={{ flex: 1, backgroundColor }}
    />
  );
}
