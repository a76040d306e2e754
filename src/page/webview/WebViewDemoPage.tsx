import { useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { CommonWebView, type CommonWebViewHandle } from '@/components/webView/CommonWebView';
import { colors } from '@/lib/colors';
import type { WebViewBridgeMessage } from '@/models/webBridge/messages';
import { buildLocalDemoHtml } from './localDemo';

const REMOTE_PAGE = 'https://example.com/';
const LOCAL_ORIGIN = 'https://demo.example.com';

const modes = [
  { mode: 'remote', label: 'Remote URL' },
  { mode: 'local', label: 'Local HTML' },
] as const;

/** For developers: the web view between a native header and footer, and messages in both directions. */
export function WebViewDemoPage() {
  const { bottom } = useSafeAreaInsets();
  const view = useRef<CommonWebViewHandle>(null);
  const [mode, setMode] = useState<'remote' | 'local'>('remote');
  const [html] = useState(buildLocalDemoHtml);
  const [message, setMessage] = useState<WebViewBridgeMessage | null>(null);

  const sendThemeMessage = () => view.current?.postMessage('app.sync-theme', { theme: 'dark', accent: '#0085FF', mode });
  const sendUserMessage = () =>
    view.current?.postMessage('app.sync-user', { userId: 'demo-user', displayName: 'Sample User', sentAt: new Date().toISOString() });

  return (
    <Screen title="WebView Demo" scroll={false}>
      <View style={{ flex: 1, gap: 12, paddingHorizontal: 16, paddingBottom: Math.max(bottom, 16) }}>
        <Text kind="label" tone="secondary">
          The header and footer stay in the app. Only the center content area is rendered in the shared WebView.
        </Text>
        <View style={{ flexDirection: 'row', gap: 12 }}>
          {modes.map((choice) => (
            <Button
              key={choice.mode}
              kind={choice.mode === mode ? 'primary' : 'secondary'}
              label={choice.label}
              onPress={() => setMode(choice.mode)}
              style={{ flex: 1 }}
            />
          ))}
        </View>
        <CommonWebView
          ref={view}
          source={mode === 'remote' ? { uri: REMOTE_PAGE } : { html, baseUrl: LOCAL_ORIGIN }}
          title="Embedded page"
          onMessage={setMessage}
          containerStyle={{ borderRadius: 16, borderWidth: 1, borderColor: colors.line, overflow: 'hidden' }}
        />
        <Card>
          <Text strong>App Footer Actions</Text>
          <View style={{ flexDirection: 'row', gap: 12, marginVertical: 12 }}>
            <Button kind="secondary" label="Send Theme" onPress={sendThemeMessage} style={{ flex: 1 }} />
            <Button kind="secondary" label="Send User" onPress={sendUserMessage} style={{ flex: 1 }} />
          </View>
          <ScrollView style={{ maxHeight: 120 }}>
            <Text kind="caption" tone="secondary">
              {message ? JSON.stringify(message, null, 2) : 'No message received from web content yet.'}
            </Text>
          </ScrollView>
          {mode === 'remote' && (
            <Text kind="caption" tone="secondary">
              Remote URL mode shows normal embedded content. Switch to Local HTML mode to test the built-in message bridge end to end.
            </Text>
          )}
        </Card>
      </View>
    </Screen>
  );
}
