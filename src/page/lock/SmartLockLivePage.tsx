/*
 * Shows the view from the door at full size, with a row of tools and the unlock control below it.
 * The outer page checks the kind of sign-in and the route before it mounts `Live`, so the status
 * is not asked for here until both allow it. Inside `Live`, whether the page is in focus decides
 * both if the clip exists and if the unlock control is active.
 */
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/ui/AppHeader';
import { Empty } from '@/components/ui/Empty';
import { FittingText } from '@/components/ui/FittingText';
import { Icon, type IconName } from '@/components/ui/Icon';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { Clip } from '@/components/video/Clip';
import { colors } from '@/lib/colors';
import { useLockStatus } from '@/queries/lock';
import { AUTH_TYPE } from '@/services/serverArea';
import { useAuthKind } from '@/stores/useAuthKind';
import { hasLockCode } from './lockCode';
import { SMART_LOCK_VIDEO } from './lockLooks';
import { LockPill } from './LockPill';
import { VideoOffline } from './SmartLockLivePreview';
import { UnlockControl } from './UnlockControl';
import { useSmartLockRoute } from './useSmartLockRoute';

/**
 * The order here is the order on the screen. Each key also completes a text key, so 'mute' reads
 * `smartLock.mute`, and a new tool needs a text of that name.
 */
const tools: { key: 'snapshot' | 'record' | 'mute' | 'talk'; icon: IconName }[] = [
  { key: 'snapshot', icon: 'camera-outline' },
  { key: 'record', icon: 'record' },
  { key: 'mute', icon: 'volume-high' },
  { key: 'talk', icon: 'microphone-outline' },
];

/** See who is at the door, and let them in. */
export function SmartLockLivePage() {
  const { t } = useTranslation('smartHome');
  const canViewLive = useAuthKind() === AUTH_TYPE.USER;
  const route = useSmartLockRoute();
  // The sign-in check speaks first in the message: without the right to view, access is denied,
  // whatever state the route is in.
  return (
    <PageBackground>
      <AppHeader title={t('smartLock.live')} />
      {canViewLive && route.isEnabled ? (
        // A code that is asked for one lock never opens another.
        <Live key={`${route.lock.siteId} ${route.lock.deviceId}`} {...route} />
      ) : (
        <View style={{ flex: 1, justifyContent: 'center' }}>
          <Empty text={t(canViewLive ? 'smartLock.stateUnavailable' : 'smartLock.accessDenied')} compact />
        </View>
      )}
    </PageBackground>
  );
}

function Live({ lock, deviceName, isOnline }: ReturnType<typeof useSmartLockRoute>) {
  const { t } = useTranslation('smartHome');
  const { bottom } = useSafeAreaInsets();
  const isFocused = useIsFocused();
  // True without a check, since `Live` is mounted only for an enabled route.
  const state = useLockStatus(lock, true);
  // The sound starts off. The state lives here and not in the clip, so it outlasts the clip, which
  // is taken away when the page loses focus.
  const [isMuted, setMuted] = useState(true);
  // An offline lock shows the notice in place of the clip. An online lock out of focus shows just
  // the dark ground, so nothing plays behind another page. The mute button counts as pressed only
  // while the lock is online, and the one `onPress` can serve all tools because the others are
  // disabled. Without a lock code a line of text stands where the slider would be.
  return (
    <View style={{ flex: 1 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingBottom: 12 }}>
        <Text strong flex={1} numberOfLines={1}>
          {deviceName || t('smartLock.name')}
        </Text>
        <LockPill status={state.data} />
      </View>
      <View style={{ flex: 1, minHeight: 180, backgroundColor: '#080B10' }}>
        {isOnline ? isFocused && <Clip source={SMART_LOCK_VIDEO} loop settles muted={isMuted} /> : <VideoOffline />}
      </View>
      <View style={{ alignItems: 'center', gap: 20, paddingTop: 20, paddingBottom: Math.max(bottom, 12), backgroundColor: colors.card }}>
        <View style={{ flexDirection: 'row', gap: 12 }}>
          {tools.map(({ key, icon }) => (
            <Tool
              key={key}
              icon={key === 'mute' && isMuted ? 'volume-off' : icon}
              text={t(`smartLock.${key}`)}
              aria-pressed={key === 'mute' && isMuted && isOnline}
              // The lock offers no more yet.
              disabled={key !== 'mute' || !isOnline}
              onPress={() => setMuted(!isMuted)}
            />
          ))}
        </View>
        {hasLockCode() ? (
          <UnlockControl lock={lock} status={state.data} isOnline={isOnline} isActive={isFocused} />
        ) : (
          <Text kind="label" tone="secondary" textAlign="center" paddingBottom={12}>
            {t('smartLock.noCode')}
          </Text>
        )}
      </View>
    </View>
  );
}

type ToolProps = { icon: IconName; text: string; 'aria-pressed': boolean; disabled: boolean; onPress: () => void };

/**
 * Everything but the icon and the text goes straight to `Touchable`. `aria-pressed` is read here
 * as well, so the coloured circle and what a screen reader hears can't differ.
 */
const Tool = ({ icon, text, ...button }: ToolProps) => (
  <Touchable {...button} style={{ width: 72, alignItems: 'center', gap: 6 }}>
    <View
      style={{
        width: 46,
        height: 46,
        borderRadius: 23,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: button['aria-pressed'] ? colors.accent : colors.raised,
      }}
    >
      <Icon name={icon} size={22} color={icon === 'record' ? colors.remove : colors.text} />
    </View>
    <FittingText fontSize={12} minimumFontSize={9} lineHeight={16} textAlign="center">
      {text}
    </FittingText>
  </Touchable>
);
