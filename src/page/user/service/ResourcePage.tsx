/*
 * Shows a web page whose address comes from the app resources. Two loads follow each other: first
 * the query for the resources, then the web view at the first address found. Each has its own
 * loading and failed display and its own retry: the first asks for the resources again, the second
 * mounts a new web view.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Empty } from '@/components/ui/Empty';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { CommonWebView } from '@/components/webView/CommonWebView';
import { colors } from '@/lib/colors';
import { useAppResources } from '@/queries/appResources';
import type { AppResources } from '@/services/api/appResources';
import { toSecureAddress } from '@/services/secureAddress';

type Props = {
  title: string;
  failureText: string;
  emptyText: string;
  /** The addresses that the answer holds for this page; the first is shown. */
  getAddresses: (resources: AppResources) => string[];
  testID: string;
};

/**
 * Fills its parent, so the same notices can stand directly on the screen or in the cover over the
 * web view.
 */
const { centred } = StyleSheet.create({
  centred: { position: 'absolute', top: 0, left: 0, right: 0, bottom: 0, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
});

function Loading() {
  const { t } = useTranslation();
  return (
    <View role="status" style={centred}>
      <CupertinoActivityIndicator size="large" />
      <Text tone="secondary">{t('加载中')}</Text>
    </View>
  );
}

function Failed({ text, onReload }: { text: string; onReload: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={centred}>
      <LoadFailure text={text} retryLabel={t('重新加载')} onRetry={onReload} />
    </View>
  );
}

/** A page of the service's own, at an address that the service names. */
export function ResourcePage({ title, failureText, emptyText, getAddresses, testID }: Props) {
  const { data, state, refresh } = useAppResources();
  // Undefined while there is no data and also when the list is empty; only in the ready state does
  // that mean there is nothing to show.
  const address = data && getAddresses(data)[0];
  // The number is the key of the web view. A retry after a failure turns 0 failed into 1 loading,
  // and the new key makes React mount a fresh view.
  const [web, setWeb] = useState<{ number: number; state: 'loading' | 'failed' | 'ready' }>({ number: 0, state: 'loading' });
  // Keeps the number, because a load event that changed it would remount the view and start the
  // load over.
  const setWebState = (next: typeof web.state) => setWeb((current) => ({ ...current, state: next }));

  // The web view stays mounted beneath the cover, since it has to be there to report that it is
  // ready.
  return (
    <Screen title={title} scroll={false}>
      {state === 'loading' && <Loading />}
      {state === 'failed' && <Failed text={failureText} onReload={() => void refresh()} />}
      {state === 'ready' && !address && <Empty text={emptyText} />}
      {state === 'ready' && address && (
        <>
          <CommonWebView
            key={web.number}
            source={{ uri: toSecureAddress(address) }}
            title={title}
            followsRedirects
            preserveReadyOnHistoryChange
            onLoadStart={() => setWebState('loading')}
            onLoad={() => setWebState('ready')}
            onError={() => setWebState('failed')}
            onHttpError={() => setWebState('failed')}
            webViewProps={{ testID }}
          />
          {web.state !== 'ready' && (
            <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.page }]}>
              {web.state === 'loading' ? (
                <Loading />
              ) : (
                <Failed text={failureText} onReload={() => setWeb(({ number }) => ({ number: number + 1, state: 'loading' }))} />
              )}
            </View>
          )}
        </>
      )}
    </Screen>
  );
}
