/*
 * Lays out a sideways row of camera chips above the pan and tilt pad. The chosen id comes from the
 * parent and is turned into a position in the list, which both colours the chip and scrolls the
 * row to it. A press only reports the id upwards; the chip lights up when that id comes back
 * through the props. Everything the row doesn't use is handed on to the pad.
 */
import { memo, useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import type { CameraListItem } from '@/queries/cameras';
import { PanTiltPad, type PanTiltProps } from './PanTiltPad';
import { getCameraId } from './useCameraHome';

/**
 * The width and the gap serve the layout and the scroll position alike. A chip sized by other
 * numbers would make the row stop in the wrong place.
 */
const CHIP_WIDTH = 120;
const GAP = 13;
const TAB_BAR = 54;

type Props = PanTiltProps & {
  briefs: readonly CameraListItem[];
  onDeviceChange: (id: string | undefined) => void;
  bottomInset: number;
};

/** The cameras to choose from, and the pad that turns the one shown. */
export const LiveTabContent = memo(function LiveTabContent({ briefs, onDeviceChange, bottomInset, ...pad }: Props) {
  const { t } = useTranslation();
  const row = useRef<ScrollView>(null);
  const { selectedDeviceId } = pad;
  // It is -1 when no camera has the chosen id: then no chip is marked and the row stays where it
  // is.
  const index = briefs.findIndex((camera) => getCameraId(camera) === selectedDeviceId);
  useEffect(() => {
    // The third chip has index 2 and gives 2 * (120 + 13) = 266. The row's own padding of 16 is
    // left out on purpose of the sum, so the chip comes to rest 16 from the left edge, unless the
    // row ends before that.
    if (index >= 0) row.current?.scrollTo({ x: index * (CHIP_WIDTH + GAP), animated: true });
  }, [index]);

  return (
    <ScrollView contentContainerStyle={{ flexGrow: 1, paddingBottom: bottomInset + TAB_BAR }}>
      <ScrollView
        ref={row}
        horizontal
        role="radiogroup"
        aria-label={t('devices.cameraPlayer.choose')}
        showsHorizontalScrollIndicator={false}
        style={styles.row}
        contentContainerStyle={{ gap: GAP, paddingHorizontal: 16, paddingVertical: 16 }}
      >
        {briefs.map((camera, at) => {
          // Compared by position, so at most one chip is marked even if two cameras share an id:
          // the first one found.
          const isSelected = at === index;
          return (
            <Touchable
              key={getCameraId(camera) || at}
              role="radio"
              aria-checked={isSelected}
              size={{ width: CHIP_WIDTH, height: 42 }}
              onPress={() => onDeviceChange(getCameraId(camera) || undefined)}
              style={[styles.chip, isSelected && { borderColor: colors.accent, backgroundColor: colors.accent }]}
            >
              <Text kind="label" lineHeight={17} numberOfLines={2} textAlign="center" color={isSelected ? colors.text : '$secondaryLabel'}>
                {toText(camera.deviceName) || '-'}
              </Text>
            </Touchable>
          );
        })}
      </ScrollView>
      <View style={styles.pad}>
        <PanTiltPad {...pad} />
      </View>
    </ScrollView>
  );
});

const styles = StyleSheet.create({
  row: { flexGrow: 0, maxHeight: 92 },
  chip: {
    width: CHIP_WIDTH,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 21,
    borderWidth: 1,
    borderColor: colors.line,
  },
  pad: { flex: 1, minHeight: 236, alignItems: 'center', justifyContent: 'center' },
});
