/*
 * Draws the strip of room tabs with the manage button fixed at its right. The parent owns the
 * selection: a press only reports the id, and the strip moves once selectedId comes back changed.
 * Each tab reports its place when laid out, and the effect uses the selected tab's place and the
 * strip's width to centre it.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { EdgeFade } from '@/components/ui/EdgeFade';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { getRoomLabel, truncateRoomTabLabel } from '@/models/smartHome/roomTabs';
import type { SmartHomeRoom } from '@/services/api/smartHome';

/**
 * The fade at the right edge takes this colour too, so that tabs seem to run out into the bar.
 */
const BAR = '#222c35';
const HEIGHT = 34;
const MAX_WIDTH = 180;
/**
 * Empty space after the last tab. It counts towards the content's width and is taken off again
 * before that is compared with the strip.
 */
const FADE = 48;

type Props = { rooms: SmartHomeRoom[]; selectedId: string; onSelect: (roomId: string) => void; onManage: () => void };

/** The rooms side by side. The chosen one comes to the middle. */
export function RoomTabs({ rooms, selectedId, onSelect, onManage }: Props) {
  const { t } = useTranslation('smartHome');
  const strip = useRef<ScrollView>(null);
  const [width, setWidth] = useState(0);
  // With a strip of 300, content of 349 shows no fade, as 349 - 48 is not above 301; content of
  // 350 does.
  const [contentWidth, setContentWidth] = useState(0);
  // Keyed by room id. Tabs report one after another, so each update builds on the known places
  // instead of replacing them.
  const [places, setPlaces] = useState<Record<string, { x: number; width: number }>>({});
  // Zeros stand for a tab that has not been laid out yet.
  const { x = 0, width: tabWidth = 0 } = places[selectedId] ?? {};

  // Runs when the chosen tab's place or the strip's width changes, not on scrolling, so a strip
  // moved by hand stays where it was left.
  useEffect(() => {
    // In a strip of 300, a tab of 100 at x 400 scrolls to 400 - 100 = 300. One of 80 at x 16 would
    // give -94, which is held at 0.
    if (width > 0 && tabWidth > 0) strip.current?.scrollTo({ x: Math.max(0, x - (width - tabWidth) / 2), animated: true });
  }, [x, tabWidth, width]);

  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', backgroundColor: BAR, paddingVertical: 7, marginBottom: 14 }}>
      <View style={{ flex: 1 }}>
        <ScrollView
          ref={strip}
          horizontal
          role="tablist"
          showsHorizontalScrollIndicator={false}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          onContentSizeChange={setContentWidth}
          contentContainerStyle={{ paddingLeft: 16, paddingRight: FADE, gap: 8 }}
        >
          {rooms.map((room) => {
            // One string serves as key, as name of the place and for the comparison with
            // selectedId, so these must not drift apart.
            const id = String(room.roomId);
            // The full label goes to the Touchable; only the text drawn in the tab is shortened.
            const label = getRoomLabel(room, t);
            const isSelected = id === selectedId;
            return (
              <Touchable
                key={id}
                role="tab"
                aria-selected={isSelected}
                label={label}
                onPress={() => onSelect(id)}
                onLayout={({ nativeEvent: { layout } }) => setPlaces((known) => ({ ...known, [id]: { x: layout.x, width: layout.width } }))}
              >
                <View
                  style={{
                    height: HEIGHT,
                    maxWidth: MAX_WIDTH,
                    justifyContent: 'center',
                    paddingHorizontal: 12,
                    borderRadius: HEIGHT / 2,
                    backgroundColor: isSelected ? colors.chosenLine : colors.pressed,
                  }}
                >
                  <Text kind="caption" strong numberOfLines={1} color={isSelected ? colors.text : 'rgba(255,255,255,0.72)'}>
                    {truncateRoomTabLabel(label)}
                  </Text>
                </View>
              </Touchable>
            );
          })}
        </ScrollView>
        {contentWidth - FADE > width + 1 && <EdgeFade width={70} color={BAR} />}
      </View>
      <View style={{ paddingHorizontal: 14 }}>
        <IconButton icon="home-edit-outline" label={t('房间管理')} onPress={onManage} />
      </View>
    </View>
  );
}
