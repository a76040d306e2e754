/*
 * Lists one day's recordings as picture tiles under headings, with the day and the storage source
 * to choose from above. Clips, range, source and loading state all come from the parent; choices
 * go back to it through callbacks, and nothing is fetched here. Changing the day or the source
 * also clears the clip being played, since it belongs to the old list. Below the bar stands one of
 * three things: the spinner, the failure or the list.
 */
import { memo, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Image, SectionList, StyleSheet, View } from 'react-native';
import { SteppedDayPicker } from '@/components/period/SteppedDayPicker';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { formatClock, groupClips, type RecordClip, type RecordSource } from '@/models/cameras/clips';
import { CameraLoadingCover } from './CameraLoadingCover';

const TAB_BAR = 54;
/** Recordings are kept for today and the seven days before. */
const DAYS_KEPT = 7;
/**
 * The height is fixed while the width comes from the parent, which knows how many tiles share a
 * row.
 */
const PICTURE_HEIGHT = 90;
/**
 * The tab row is exactly two of these wide, 2 * 52 = 104, so both tabs fit without a gap.
 */
const SOURCE_WIDTH = 52;
const icons = { cloud: 'cloud-outline', device: 'sd' } as const;

/**
 * The component is memoized and compares these one by one. A callback or a range object made anew
 * on each render of the parent causes a new render here too.
 */
type Props = {
  bottomInset: number;
  recordRange: { start: string };
  onRecordRangeChange: (day: string) => void;
  recordSource: RecordSource;
  onRecordSourceChange: (source: RecordSource) => void;
  recordLoading: boolean;
  /** The search failed: nobody knows whether there are any. */
  recordFailed?: boolean;
  onRetry?: () => void;
  recordClips: readonly RecordClip[];
  recordGridItemWidth: number;
  formatDuration: (startMs: number, endMs: number) => string;
  onPlaybackClipChange: (clip: RecordClip | null) => void;
};

/** The recordings of a day, by the hour. */
export const RecordTabContent = memo(function RecordTabContent(props: Props) {
  const { bottomInset, recordRange, recordSource, recordLoading, recordFailed = false, recordClips, recordGridItemWidth, onPlaybackClipChange } = props;
  const { t } = useTranslation();
  // Each item of a section is a whole row of clips, not a single clip, because a section list has
  // no columns of its own. The title doubles as the section's key and so must not occur twice.
  // Grouping is repeated only when the parent passes another array.
  const sections = useMemo(() => groupClips(recordClips).map((section) => ({ ...section, key: section.title })), [recordClips]);
  const names = { cloud: t('devices.cameraPlayer.cloud'), device: t('devices.cameraPlayer.card') };
  // Keeps the last row, and the middle of the spinner, clear of the tab bar and the inset below
  // it: an inset of 34 gives 34 + 54 = 88.
  const room = { paddingBottom: bottomInset + TAB_BAR };
  return (
    <View style={{ flex: 1 }}>
      <View style={styles.bar}>
        <View style={{ flex: 1 }}>
          <SteppedDayPicker
            daysKept={DAYS_KEPT}
            value={recordRange.start}
            onChange={(day) => {
              // The parent hears of the new day first and then of the cleared clip. Null means
              // that no recording is chosen.
              props.onRecordRangeChange(day);
              onPlaybackClipChange(null);
            }}
          />
        </View>
        <TabRow
          tabs={(['cloud', 'device'] as const).map((key) => ({ key, label: names[key] }))}
          activeTab={recordSource}
          onTabChange={(source) => {
            // Pressing the tab that is already active must change nothing, or the clip being
            // played would be dropped for the same list.
            if (source === recordSource) return;
            props.onRecordSourceChange(source);
            onPlaybackClipChange(null);
          }}
          renderTab={({ key }, isSelected) => (
            <View style={[styles.source, isSelected && { backgroundColor: colors.accent }]}>
              <Icon name={icons[key]} size={20} color={isSelected ? colors.text : colors.quiet} />
            </View>
          )}
          style={styles.sources}
        />
      </View>
      {recordLoading ? (
        <View role="status" aria-label={t('common.loading')} style={[styles.middle, room]}>
          <CupertinoActivityIndicator size="large" color={colors.text} />
        </View>
      ) : recordFailed ? (
        <LoadFailure onRetry={props.onRetry} />
      ) : (
        <SectionList
          sections={sections}
          keyExtractor={([first]) => String(first!.startTimeMs)}
          stickySectionHeadersEnabled={false}
          contentContainerStyle={[{ flexGrow: 1, paddingHorizontal: 16 }, room]}
          ListEmptyComponent={
            <View style={styles.middle}>
              <Text tone="secondary">{t('common.noData')}</Text>
            </View>
          }
          renderSectionHeader={({ section }) => (
            <Text role="heading" aria-level={2} kind="label" tone="secondary" figures paddingTop={12} paddingBottom={8}>
              {section.title}
            </Text>
          )}
          renderItem={({ item }) => (
            <View style={styles.row}>
              {item.map((clip) => (
                <Tile
                  key={clip.startTimeMs}
                  clip={clip}
                  width={recordGridItemWidth}
                  length={props.formatDuration(clip.startTimeMs, clip.endTimeMs)}
                  onPress={() => onPlaybackClipChange(clip)}
                />
              ))}
            </View>
          )}
        />
      )}
    </View>
  );
});

type TileProps = { clip: RecordClip; width: number; length: string; onPress: () => void };

/**
 * Shows the clip's cover with its start time and length on a strip above and a play sign below.
 * The whole tile is one button, and its label says the time and length for screen readers.
 */
function Tile({ clip: { startTimeMs, coverPic }, width, length, onPress }: TileProps) {
  const { t } = useTranslation();
  // Each tile remembers its own failure and shows the placeholder from then on, the same one as
  // for a clip without a cover. The picture isn't tried again until the tile is mounted anew.
  const [hasFailed, setFailed] = useState(false);
  const time = formatClock(startTimeMs);
  return (
    <Touchable label={t('devices.cameraPlayer.recording', { time, length })} onPress={onPress} style={[styles.tile, { width }]}>
      {coverPic && !hasFailed ? (
        <Image source={{ uri: coverPic }} resizeMode="cover" onError={() => setFailed(true)} style={StyleSheet.absoluteFill} />
      ) : (
        <CameraLoadingCover />
      )}
      <View style={styles.words}>
        <Text kind="caption" strong figures color={colors.text}>
          {time}
        </Text>
        <Text kind="caption" figures color={colors.text}>
          {length}
        </Text>
      </View>
      <View style={styles.play}>
        <Icon name="play" size={22} />
      </View>
    </Touchable>
  );
}

/**
 * The tile cuts off what reaches past its rounded corners, which the picture needs as it fills the
 * tile to the edges. The play sign is centred below the upper 24, in the remaining 90 - 24 = 66,
 * so that it stays clear of the words.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12, paddingVertical: 8 },
  // A phone would give the tabs the whole row, and the day none of it.
  sources: { width: 2 * SOURCE_WIDTH, borderRadius: 22, backgroundColor: colors.card, overflow: 'hidden' },
  source: { width: SOURCE_WIDTH, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  row: { flexDirection: 'row', gap: 10, paddingBottom: 10 },
  tile: { height: PICTURE_HEIGHT, borderRadius: 10, overflow: 'hidden' },
  words: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 6,
    paddingVertical: 4,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  play: { position: 'absolute', top: 24, left: 0, right: 0, bottom: 0, alignItems: 'center', justifyContent: 'center' },
});
