/*
 * Draws four tiles that lead to the charger's other pages, each with a title, an icon and a short
 * note. The fixed list gives their order, and the feature's key ties everything together: it
 * selects the title, the note and the page to open. Two queries fill the notes with live figures,
 * and general descriptions stand in for settings that are not known.
 */
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { FittingText } from '@/components/ui/FittingText';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { useChargerSettings, type ChargerId } from '@/queries/charger';
import { useChargerUnread } from '@/queries/messages';

/**
 * A feature's key is added as the last part of the path, so renaming a key also changes the route
 * it opens.
 */
const PAGES = '/page/devices-v2/devices/chargingPile/pages';

/**
 * The notes are a Record over this type, so a feature added here does not compile until it has a
 * note. The list of tiles has no such check.
 */
type Feature = 'chargingRecords' | 'scheduledCharging' | 'messageNotifications' | 'currentSettings';

const CHARGING_PILE_FEATURES: { key: Feature; icon: IconName }[] = [
  { key: 'chargingRecords', icon: 'file-document-outline' },
  { key: 'scheduledCharging', icon: 'calendar' },
  { key: 'messageNotifications', icon: 'bell-outline' },
  { key: 'currentSettings', icon: 'lightning-bolt' },
];

/** The charger's other pages, each with what it holds now. */
export function FeatureTiles({ charger }: { charger: ChargerId }) {
  const { t } = useTranslation();
  // Passed on whole to the page that opens, which finds the device and site ids in its own route.
  const params = useLocalSearchParams();
  const navigate = useNavigateOnce();
  // Until the count is loaded the tile says 0 unread.
  const { data: unread = 0 } = useChargerUnread({ ...charger, group: 'all' });
  const { data: settings } = useChargerSettings(charger);
  const say = (key: string, values: Record<string, number> = {}) => t(`device-v2.chargingPileFeatures.${key}`, values);
  // The tests are against undefined, not falsiness: 0 enabled schedules is a real answer and shows
  // as a count, while an unknown number falls back to the description.
  const notes: Record<Feature, string> = {
    chargingRecords: say('chargingRecords.description'),
    scheduledCharging:
      settings?.enabledScheduleCount === undefined
        ? say('scheduledCharging.description')
        : say('scheduledCharging.enabledCount', { count: settings.enabledScheduleCount }),
    messageNotifications: say('messageNotifications.unreadCount', { count: unread }),
    currentSettings: settings?.current === undefined ? say('currentSettings.description') : say('currentSettings.currentValue', { current: settings.current }),
  };
  // Two tiles of 48% fill 96% of a row, and the remaining 4% becomes the gap between them; a third
  // would not fit and wraps.
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
      {CHARGING_PILE_FEATURES.map(({ key, icon }) => {
        const title = say(`${key}.title`);
        return (
          <Touchable
            key={key}
            onPress={() => navigate({ pathname: `${PAGES}/${key}`, params })}
            style={{ width: '48%', minHeight: 100, justifyContent: 'space-between', gap: 8, padding: 12, borderRadius: 16, backgroundColor: colors.card }}
          >
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
              <FittingText strong fontSize={15} minimumFontSize={10} numberOfLines={2} flex={1}>
                {title}
              </FittingText>
              <Icon name={icon} size={22} color={colors.accent} />
            </View>
            <Text kind="caption" tone="secondary">
              {notes[key]}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}
