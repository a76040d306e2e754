/*
 * Lists lock events from top to bottom, each with a dot, its time, its title and, where there is
 * one, a video picture to tap. Events are drawn in the order they come in; nothing is sorted here.
 * All times are in the site's time zone, so the day headings follow the site and not the phone. A
 * tap on a video reports to the caller without saying which event it was.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { BlurredPicture } from '@/components/cameras/BlurredPicture';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import type { SmartLockEvent } from '@/models/lock/lockEvents';
import { protectionColors } from '@/models/security/alarmColors';
import { useSiteStore } from '@/stores/site';

/** What happened at the door, below the days on which it did. */
export function SmartLockEventTimeline({ events, onPlayVideo }: { events: readonly SmartLockEvent[]; onPlayVideo: () => void }) {
  const { t } = useTranslation('smartHome');
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // Formatted ahead of the rows because each row also looks at the time of the one before it. The
  // cuts below rely on the shape of this text: '2024-05-01 08:30:15' gives the day '2024-05-01'
  // and the time '08:30'.
  const times = events.map(({ time }) => formatYmdHmsFromTs(time, siteTimezone));
  return (
    <View>
      {events.map(({ id, kind, titleKey, video }, index) => {
        const time = times[index]!;
        const day = time.slice(0, 10);
        // A heading appears where the day differs from the previous row's. The first row has no
        // predecessor, so it gets one too. Events of one day must stand together, or their heading
        // shows up twice. The last row draws no line below its dot.
        return (
          <View key={id}>
            {day !== times[index - 1]?.slice(0, 10) && (
              <Text role="heading" aria-level={2} kind="label" figures tone="secondary" paddingVertical={8}>
                {day}
              </Text>
            )}
            <View style={{ flexDirection: 'row', gap: 12 }}>
              <View style={{ width: 10, alignItems: 'center' }}>
                <View
                  style={{
                    width: 10,
                    height: 10,
                    marginTop: 7,
                    borderRadius: 5,
                    backgroundColor: kind === 'alarm' ? protectionColors.warning : protectionColors.safe,
                  }}
                />
                {index < events.length - 1 && <View style={{ flex: 1, width: 1, marginTop: 4, backgroundColor: colors.line }} />}
              </View>
              <View style={{ flex: 1, gap: 8, paddingBottom: 16 }}>
                <View style={{ flexDirection: 'row', gap: 12 }}>
                  <Text figures tone="secondary">
                    {time.slice(11, 16)}
                  </Text>
                  <Text flex={1}>{t(titleKey)}</Text>
                </View>
                {video && (
                  <Touchable
                    label={`${t('smartLock.playEvent')}, ${t(titleKey)}`}
                    onPress={onPlayVideo}
                    style={{ width: '100%', maxWidth: 200, aspectRatio: 16 / 9, borderRadius: 10, overflow: 'hidden', alignItems: 'center' }}
                  >
                    <BlurredPicture />
                    <PlaySign />
                  </Touchable>
                )}
              </View>
            </View>
          </View>
        );
      })}
    </View>
  );
}

/**
 * The live preview draws this sign too, so a change here shows in both places.
 */
export const PlaySign = () => (
  <View style={{ width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.5)' }}>
    <Icon name="play" size={26} />
  </View>
);
