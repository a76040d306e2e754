/*
 * Plays the door's clip inside a card, with a blurred picture until somebody starts it. Started,
 * paused and muted live together in one state, which falls back to `idle` once the lock is offline
 * or the page loses focus. A dialog over the page merely pauses the clip through `suspended` and
 * leaves that state alone.
 */
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BlurredPicture } from '@/components/cameras/BlurredPicture';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { Clip } from '@/components/video/Clip';
import { colors } from '@/lib/colors';
import { SMART_LOCK_VIDEO } from './lockLooks';
import { PlaySign } from './SmartLockEventTimeline';

type Props = {
  online: boolean;
  /** Something covers the page. */
  suspended: boolean;
};

/**
 * Has to stay one shared object, because the reset below compares by identity. A fresh object with
 * the same values would count as different and set the state again in each render.
 */
const idle = { isStarted: false, isPaused: false, isMuted: true };

/** The view from the door; it starts when somebody asks for it, and ends with the page's view. */
export function SmartLockLivePreview({ online, suspended }: Props) {
  const { t } = useTranslation('smartHome');
  const isFocused = useIsFocused();
  const [play, setPlay] = useState(idle);
  const canPlay = online && isFocused;
  // Set during the render, so React renders again before the old clip gets onto the screen. The
  // next pass finds `idle` and stops there.
  if (!canPlay && play !== idle) setPlay(idle);
  const { isStarted, isPaused, isMuted } = play;
  // A tap hands this value on as `isPaused`. From idle it is false, so the first tap starts; the
  // second finds true and pauses; the third finds false and plays on.
  const isRunning = isStarted && !isPaused;
  // The clip pauses for its own pause or for a dialog. As a dialog doesn't touch `isPaused`, a
  // running clip goes on after it closes and a paused one stays paused.
  return (
    <View style={{ aspectRatio: 16 / 9, borderRadius: 12, overflow: 'hidden', backgroundColor: '#080B10' }}>
      {isStarted ? <Clip source={SMART_LOCK_VIDEO} loop settles muted={isMuted} paused={isPaused || suspended} /> : <BlurredPicture />}
      {online ? (
        <>
          <Touchable
            label={t(isRunning ? 'smartLock.pause' : 'smartLock.play')}
            disabled={suspended}
            onPress={() => setPlay({ isStarted: true, isPaused: isRunning, isMuted })}
            style={[StyleSheet.absoluteFill, { alignItems: 'center' }]}
          >
            {isRunning ? (
              <View style={{ position: 'absolute', left: 12, bottom: 12 }}>
                <Icon name="pause" size={20} />
              </View>
            ) : (
              <PlaySign />
            )}
          </Touchable>
          {isStarted && (
            <View style={{ position: 'absolute', right: 12, bottom: 12 }}>
              <IconButton
                icon={isMuted ? 'volume-off' : 'volume-high'}
                size={20}
                label={t(isMuted ? 'smartLock.unmute' : 'smartLock.mute')}
                disabled={suspended}
                onPress={() => setPlay({ ...play, isMuted: !isMuted })}
              />
            </View>
          )}
        </>
      ) : (
        <VideoOffline />
      )}
    </View>
  );
}

/**
 * Fills its parent, which therefore has to have a size of its own. The live page uses it too.
 */
export function VideoOffline() {
  const { t } = useTranslation('smartHome');
  return (
    <View style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', gap: 8, padding: 16, backgroundColor: 'rgba(8,11,16,0.7)' }]}>
      <Icon name="video-off-outline" size={32} color={colors.quiet} />
      <Text kind="label" tone="secondary" textAlign="center">
        {t('smartLock.videoOffline')}
      </Text>
    </View>
  );
}
