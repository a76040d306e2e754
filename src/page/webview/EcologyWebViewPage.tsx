/*
 * Hosts the ecology web page and answers its bridge messages. The address is built once the API
 * base is ready; until the page has loaded, a cover with a spinner or a retry lies on top. When
 * the bridge reports ready, the page is sent its safe area, and it may then ask to enter or leave
 * fullscreen or to close. Refs hold what the asynchronous steps must read at the latest value:
 * readiness, closing, insets and the generation of the document. Losing focus, leaving the
 * foreground or losing readiness ends fullscreen.
 */
import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AppState, Dimensions, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { CommonWebView, type CommonWebViewHandle } from '@/components/webView/CommonWebView';
import { leaveScreen } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { isRecord } from '@/lib/read';
import type { WebViewBridgeMessage } from '@/models/webBridge/messages';
import { openLink } from '@/platform/links';
import { ensureApiBaseUrlReady } from '@/services/serverArea';
import { resolveEcologyUrl } from './ecologyAddress';
import { useEcologyFullscreen } from './useEcologyFullscreen';

const BACKGROUND = '#12151B';
const REQUEST_ID_LENGTH = 160;
/**
 * Together with the length limit this bounds the memory that request ids can take.
 */
const REMEMBERED_REQUESTS = 64;

/** The devices that work together here, as the service's own page shows them. */
export function EcologyWebViewPage() {
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const insets = useSafeAreaInsets();
  const navigation = useNavigation();
  const [address, setAddress] = useState('');
  // The number is the key of the web view, so raising it mounts a new one; the state decides about
  // the cover.
  const [load, setLoad] = useState<{ number: number; state: 'loading' | 'failed' | 'ready' }>({ number: 0, state: 'loading' });
  const setLoadState = useCallback((state: 'loading' | 'failed' | 'ready') => setLoad(({ number }) => ({ number, state })), []);
  // Tells the first load from later ones within the page. A new language and a retry set it back,
  // so the cover returns for them.
  const hasLoaded = useRef(false);

  // Lets callbacks read the current insets without depending on them. Were they a dependency of
  // the address effect, each inset change would build a new address and load the page again.
  const latestInsets = useRef(insets);
  useLayoutEffect(() => {
    latestInsets.current = insets;
  });
  useEffect(() => {
    let isCurrent = true;
    hasLoaded.current = false;
    setLoadState('loading');
    void ensureApiBaseUrlReady().then(() => {
      // A language change during the wait makes this answer outdated, and the cleanup has then
      // cleared the flag. The address would otherwise carry the earlier language.
      if (isCurrent) setAddress(resolveEcologyUrl(language, latestInsets.current.top, latestInsets.current.bottom));
    });
    return () => {
      isCurrent = false;
    };
  }, [language, setLoadState]);

  const view = useRef<CommonWebViewHandle>(null);
  const isReady = useRef(false);
  const isClosing = useRef(false);
  /** Answers for an earlier document are not sent. */
  const generation = useRef(0);
  const requestIds = useRef(new Set<string>());
  // The condition reads refs, so it tells the state at the moment it is asked and not that of the
  // last render.
  const getFullscreen = useEcologyFullscreen(() => isReady.current && !isClosing.current && navigation.isFocused());

  const sendContext = useCallback(() => {
    const { top, right, bottom, left } = latestInsets.current;
    view.current?.postMessage('ecology.context', { nativeFullscreen: isReady.current, safeArea: { top, right, bottom, left } });
  }, []);
  const { top, right, bottom, left } = insets;
  // Depends on the four numbers, so a new insets object with equal values sends nothing. Before
  // the page is ready nothing is sent either; handleReady makes up for that.
  useEffect(() => {
    if (isReady.current) sendContext();
  }, [top, right, bottom, left, sendContext]);

  // Tells the page first, if it can listen, and then leaves the native state; a failed exit is
  // ignored here.
  const leaveFullscreen = useCallback(() => {
    if (isReady.current) view.current?.postMessage('ecology.fullscreen-reset');
    getFullscreen()
      .exit()
      .catch(() => {});
  }, [getFullscreen]);
  useFocusEffect(
    useCallback(() => {
      // A close that succeeded leaves this set. Without the reset, a screen that comes back into
      // view would ignore close requests and be denied fullscreen.
      isClosing.current = false;
      const subscription = AppState.addEventListener('change', (state) => {
        if (state !== 'active') leaveFullscreen();
      });
      return () => {
        subscription.remove();
        // The cleanup runs when the screen loses focus, so the next screen isn't left in this
        // one's fullscreen.
        leaveFullscreen();
      };
    }, [leaveFullscreen]),
  );

  function handleReady(ready: boolean) {
    isReady.current = ready;
    if (ready) {
      sendContext();
      return;
    }
    // The document is gone: answers still under way belong to the old generation, and the next
    // document may use the same request ids again.
    generation.current += 1;
    requestIds.current.clear();
    getFullscreen()
      .exit()
      .catch(() => {});
  }

  async function close() {
    if (isClosing.current) return;
    // Set before the wait, so a second close message during the exit does nothing.
    isClosing.current = true;
    try {
      await getFullscreen().exit();
      // The user may have gone back during the exit; leaving then would close a different screen.
      if (navigation.isFocused()) leaveScreen();
    } catch {
      // The screen stays after a failed exit, so closing must be possible again.
      isClosing.current = false;
    }
  }

  async function changeFullscreen({ requestId, payload }: WebViewBridgeMessage) {
    const active = isRecord(payload) ? payload.active : undefined;
    const seen = requestIds.current;
    // An id of 1 to 160 characters and a boolean are required. Other requests, and repeated ids,
    // get no answer at all.
    if (!requestId || requestId.length > REQUEST_ID_LENGTH || typeof active !== 'boolean' || seen.has(requestId)) return;
    // The 65th id empties the set before it is added, so an id from before that point would be
    // accepted again.
    if (seen.size >= REMEMBERED_REQUESTS) seen.clear();
    seen.add(requestId);
    // Read before the wait for comparison after it: asked at 3, and the document lost meanwhile
    // makes it 4, so the answer is dropped.
    const asked = generation.current;
    const fullscreen = getFullscreen();
    // Both outcomes become an answer, so the await doesn't throw and the page learns of a failure
    // too.
    const answer = await (active ? fullscreen.enter() : fullscreen.exit()).then(
      (result) => ({ outcome: 'succeeded', ...result }),
      (error: Error) => {
        console.warn('[EcologyFullscreen]', { active, code: error.message, window: Dimensions.get('window') });
        // Reports the native state as it is now, not the one that was asked for.
        return { outcome: 'failed', active: fullscreen.hasNativeState(), code: error.message || 'ECOLOGY_FULLSCREEN_FAILED' };
      },
    );
    if (generation.current !== asked) return;
    // Sent ahead of the result, so the page is given the current safe area before it learns the
    // outcome.
    sendContext();
    view.current?.postMessage('ecology.fullscreen-result', answer, requestId);
  }

  function handleMessage(message: WebViewBridgeMessage) {
    if (message.type === 'ecology.ready') sendContext();
    else if (message.type === 'ecology.close') void close();
    else if (message.type === 'ecology.fullscreen-request') void changeFullscreen(message);
  }

  // True lets the web view load the address. A phone link is handed to the system instead, cut
  // down to digits and plus signs: 'tel:+1 (20) 3-4' opens as 'tel:+12034'. Without any digit or
  // plus, nothing opens.
  function handleLink(url: string): boolean {
    if (!/^tel:/i.test(url)) return true;
    const number = url.slice(4).replace(/[^\d+]/g, '');
    if (number) openLink(`tel:${number}`).catch(() => {});
    return false;
  }

  return (
    <View style={{ flex: 1, backgroundColor: BACKGROUND }}>
      {address !== '' && (
        <CommonWebView
          key={load.number}
          ref={view}
          source={{ uri: address }}
          title={t('ecology.title')}
          backgroundColor={BACKGROUND}
          preserveReadyOnHistoryChange
          // Moving on within the page shows no spinner.
          onLoadStart={() => setLoadState(hasLoaded.current ? 'ready' : 'loading')}
          onLoad={() => {
            hasLoaded.current = true;
            setLoadState('ready');
          }}
          onError={() => setLoadState('failed')}
          onHttpError={() => setLoadState('failed')}
          onReadyChange={handleReady}
          onMessage={handleMessage}
          onShouldStartLoadWithRequest={handleLink}
        />
      )}
      {load.state !== 'ready' && (
        <View style={[StyleSheet.absoluteFill, styles.cover]}>
          {load.state === 'loading' ? (
            <View role="status" style={styles.notice}>
              <CupertinoActivityIndicator size="large" />
              <Text tone="secondary">{t('ecology.loading')}</Text>
            </View>
          ) : (
            <LoadFailure
              text={t('ecology.loadFailed')}
              retryLabel={t('ecology.retry')}
              onRetry={() => {
                // Cleared first, so that the load start of the new view shows the spinner and
                // doesn't count as moving within the page.
                hasLoaded.current = false;
                setLoad(({ number }) => ({ number: number + 1, state: 'loading' }));
              }}
            />
          )}
          <Touchable label={t('common.back')} onPress={leaveScreen} style={[styles.back, { top: top + 6 }]}>
            <Icon name="chevron-left" size={26} />
          </Touchable>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cover: { alignItems: 'center', justifyContent: 'center', padding: 32, backgroundColor: BACKGROUND },
  notice: { alignItems: 'center', gap: 16 },
  back: { position: 'absolute', left: 12, width: 44, height: 44, borderRadius: 22, alignItems: 'center', backgroundColor: colors.raised },
});
