import { WebView } from 'react-native-webview';
import type { WebPageProps } from './types';

/** Shows a page of the web inside the app. */
export function WebPage({ address, title, onLoadStart, onLoad, onError }: WebPageProps) {
  return (
    <WebView
      source={{ uri: address }}
      accessibilityLabel={title}
      originWhitelist={['https://*', 'http://*']}
      setSupportMultipleWindows={false}
      onLoadStart={onLoadStart}
      onLoad={onLoad}
      onError={onError}
      onHttpError={onError}
      style={{ flex: 1, backgroundColor: '#000000' }}
    />
  );
}
