/*
 * Shows the web assistant under the app's header, with loading, construction and failure states
 * over it or in its place. The outer component only counts reloads: its key remounts the whole
 * inner document, so no state of the old one lives on. Inside, the inputs give the address,
 * useAssistantDocument turns page events into a mode, and useAssistantClose handles leaving. Both
 * hooks and the header work on the one web view, the header and the closing through its ref.
 */
import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useRef, useState, type RefObject } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/ui/AppHeader';
import { commonStyles } from '@/components/ui/BackButton';
import { Button } from '@/components/ui/Button';
import { ConfirmDialog } from '@/components/ui/ConfirmDialog';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon, type IconName } from '@/components/ui/Icon';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useKeyboardHeight } from '@/hooks/useKeyboardHeight';
import { colors } from '@/lib/colors';
import { allowsPlainHttp } from '@/platform/webView';
import { getEnergyAgentH5Url, withH5Reload } from '@/services/assistant/address';
import { useSiteStore } from '@/stores/site';
import { projectEnergyAgentSelectedSite } from './host/hostScript';
import { AssistantNotice } from './AssistantNotice';
import { EnergyAgentWebView, type EnergyAgentWebViewHandle } from './host/EnergyAgentWebView';
import { useAssistantClose } from './useAssistantClose';
import { useAssistantDocument } from './useAssistantDocument';
import { useDocumentInputs, type AiAssistantDocumentInputs } from './useDocumentInputs';

const NAME = 'Lumora AI';

/** The assistant. It is usually loaded before the user opens it, and then only shown. */
export function AiAssistantPage() {
  const inputs = useDocumentInputs();
  // Starting at -1 leaves revision 0 its retry. The stamp is empty until the first reload.
  const [reloads, setReloads] = useState({ count: 0, stamp: '', retriedRevision: -1 });
  // A retry is noted against the current revision. At revision 3, reload(true) stores 3 and
  // mayRetry turns false until the revision changes; a plain reload keeps the stored 3 and so
  // doesn't grant another retry.
  const reloadAiAssistantDocument = useCallback(
    (isRetry = false) =>
      setReloads(({ count, retriedRevision }) => ({
        count: count + 1,
        stamp: String(Date.now()),
        retriedRevision: isRetry ? inputs.revision : retriedRevision,
      })),
    [inputs.revision],
  );

  // The ref below keeps only the value of the first drawing. It lives out here so that it outlasts
  // the remounts of the inner document.
  const isFocused = useIsFocused();
  /** Loaded before the user has come. */
  const isAhead = useRef(!isFocused);
  // At revision 0 the key goes from "0-0" to "0-1" with the first reload. The count makes it
  // differ even if two reloads share a millisecond and thus a stamp.
  return (
    <AssistantDocument
      key={`${inputs.revision}-${reloads.count}`}
      inputs={inputs}
      stamp={reloads.stamp}
      mayRetry={reloads.retriedRevision !== inputs.revision}
      reload={reloadAiAssistantDocument}
      isAhead={isAhead}
    />
  );
}

type Props = {
  inputs: AiAssistantDocumentInputs;
  stamp: string;
  /**
   * False once the present revision has used up its retry.
   */
  mayRetry: boolean;
  reload: (isRetry?: boolean) => void;
  /**
   * Shared by successive documents; the first one to get focus sets it to false.
   */
  isAhead: RefObject<boolean>;
};

/** One document of the assistant with the app's header around it; a reload starts all of this anew. */
function AssistantDocument({ inputs, stamp, mayRetry, reload, isAhead }: Props) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const keyboardHeight = useKeyboardHeight();
  // A page that was loaded ahead can ask for login or closing while out of sight; the handlers
  // below drop such requests unless the screen has focus.
  const isFocused = useIsFocused();
  const site = useSiteStore((state) => state.site);
  const host = useRef<EnergyAgentWebViewHandle>(null);
  const [isHostReady, setHostReady] = useState(false);
  const [isChartShown, setChartShown] = useState(false);

  const { token, businessApiBaseUrl, userInfo, sessionRequestContext, isComplete, revision } = inputs;
  // Empty while the inputs are incomplete, and without an address no web view is drawn.
  const address = isComplete ? withH5Reload(getEnergyAgentH5Url(businessApiBaseUrl, allowsPlainHttp), stamp) : '';

  // A ref, because the two hooks need each other: the document hook takes isLeaving and abandon
  // from the closing hook, which therefore runs before the mode is known. The effect below fills
  // the value in afterwards.
  const isInUse = useRef(false);
  const { isClosing, isLeaving, requestAiAssistantClose, requestAiAssistantLogin, abandon, question } = useAssistantClose({
    host,
    isInUse,
  });
  const { mode, needsSignIn, checkVersion, events } = useAssistantDocument({
    address,
    isAddressKnown: isComplete,
    baseUrl: businessApiBaseUrl,
    mayRetry,
    reload,
    isLeaving,
    abandonClose: abandon,
  });
  useEffect(() => {
    isInUse.current = mode === 'webview';
  }, [mode]);

  const [isChecking, setChecking] = useState(false);
  // Runs the version check once, when the user first comes to a document that was loaded ahead.
  // The flag is cleared before the call, so a new checkVersion or a later focus doesn't start a
  // second check. The loading cover goes away whether the check succeeds or fails.
  useEffect(() => {
    if (!isFocused || !isAhead.current) return;
    isAhead.current = false;
    setChecking(true);
    void checkVersion().finally(() => setChecking(false));
  }, [isFocused, isAhead, checkVersion]);

  // The drawer is opened by the page itself, so the menu button waits until the page is shown, has
  // reported ready and is neither closing nor being checked.
  const canListSessions = mode === 'webview' && isHostReady && !isClosing && !isChecking;
  const close = () => void requestAiAssistantClose();
  // The loading cover lies over the web view instead of replacing it, so the page can go on
  // loading beneath.
  const isLoading = mode === 'loading' || isChecking;
  // A page that fails with a chart over the screen never tells that the chart has gone.
  const isHeaderHidden = isChartShown && mode !== 'unavailable';
  // The keyboard's height replaces the safe area and isn't added to it: 300 with an inset of 34
  // gives 300. With no keyboard, a chart over the screen gets the full height.
  return (
    <PageBackground style={{ paddingBottom: keyboardHeight || (isHeaderHidden ? 0 : bottom) }}>
      {!isHeaderHidden && (
        <AppHeader
          title={NAME}
          backgroundColor="rgba(32, 35, 43, 1)"
          options={{
            headerLeft: () => (
              <HeaderButton
                icon="menu"
                label={t('aiAssistant.openSessionDrawer')}
                disabled={!canListSessions}
                onPress={() => void host.current?.openSessionDrawer()}
              />
            ),
          }}
          rightSlot={<HeaderButton icon="close" label={t('aiAssistant.close')} busy={isClosing} onPress={close} />}
        />
      )}
      <View style={{ flex: 1 }}>
        {address !== '' && mode !== 'unavailable' && (
          <EnergyAgentWebView
            ref={host}
            {...events}
            sourceUrl={address}
            nativeScreenFocused={isFocused}
            assistantName={NAME}
            accessToken={token}
            businessApiBaseUrl={businessApiBaseUrl}
            userInfo={userInfo}
            selectedSite={projectEnergyAgentSelectedSite(site)}
            sessionRequestContext={sessionRequestContext}
            resetProductSession={revision > 0}
            onReadyChange={setHostReady}
            onChartFullscreenChange={setChartShown}
            onRequestLogin={() => isFocused && requestAiAssistantLogin()}
            onClose={() => isFocused && close()}
          />
        )}
        {isLoading && (
          <View role="status" style={[StyleSheet.absoluteFill, styles.loading]}>
            <CupertinoActivityIndicator size="large" />
            <Text tone="secondary">{t('aiAssistant.loading')}</Text>
          </View>
        )}
        {mode === 'construction' && (
          <AssistantNotice icon="robot-happy-outline" title={t('aiAssistant.constructionTitle')} description={t('aiAssistant.constructionDescription')} />
        )}
        {mode === 'unavailable' && (
          <AssistantNotice
            icon="robot-confused-outline"
            title={t(needsSignIn ? 'aiAssistant.loginRequiredTitle' : 'aiAssistant.unavailableTitle')}
            description={t(needsSignIn ? 'aiAssistant.loginRequiredDescription' : 'aiAssistant.unavailableDescription')}
          >
            {needsSignIn ? (
              <Button label={t('aiAssistant.login')} onPress={requestAiAssistantLogin} />
            ) : (
              <Button label={t('aiAssistant.retry')} onPress={() => reload()} />
            )}
            <Button kind="plain" label={t('common.back')} onPress={close} />
          </AssistantNotice>
        )}
      </View>
      <ConfirmDialog
        visible={question.isOpen}
        danger
        title={t('aiAssistant.closeFailed')}
        message={t('aiAssistant.forceCloseDescription')}
        cancelText={t('aiAssistant.stay')}
        onCancel={question.stay}
        confirmText={t('aiAssistant.forceClose')}
        onConfirm={question.forceClose}
      />
    </PageBackground>
  );
}

type HeaderButtonProps = { icon: IconName; label: string; onPress: () => void; disabled?: boolean; busy?: boolean };

/**
 * Busy swaps the icon for a spinner even when the button is disabled as well. The label and the
 * press handler reach Touchable through the rest props.
 */
function HeaderButton({ icon, disabled = false, busy = false, ...touchable }: HeaderButtonProps) {
  return (
    <Touchable {...touchable} busy={busy} disabled={disabled} style={[commonStyles.button, styles.headerButton]}>
      {busy ? <CupertinoActivityIndicator /> : <Icon name={icon} size={24} color={disabled ? colors.off : colors.text} />}
    </Touchable>
  );
}

/**
 * The loading background is opaque and so hides the unfinished page under it.
 */
const styles = StyleSheet.create({
  loading: { alignItems: 'center', justifyContent: 'center', gap: 16, backgroundColor: '#12151B' },
  headerButton: { width: 44, height: 44, alignItems: 'center' },
});
