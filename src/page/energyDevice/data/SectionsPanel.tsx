/*
 * Shows a device's running data and its settings entries as two tabs, or as one titled panel when
 * only one of them has content. Each render builds both contents, drops the empty ones once
 * loading is over, and picks the one to show from the chosen key. Both remaining contents stay
 * mounted, the hidden one laid over the same place and out of reach, so their heights can be
 * measured and switching keeps what they hold. Which sections are unfolded is kept here and handed
 * down to Section.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { GradientBar } from '@/components/devicePage/GradientBar';
import { CARD_RADIUS } from '@/components/ui/CardSvg';
import { Icon } from '@/components/ui/Icon';
import { outOfReach } from '@/components/ui/outOfReach';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import type { DeviceDetailSections, DeviceSettingEntry } from '@/models/energyDevices/deviceSections';
import { Section } from './Section';

type Props = {
  sections: DeviceDetailSections;
  isLoading: boolean;
  onOpenSettings: (entry: DeviceSettingEntry) => void;
};

/** How the device runs, and how it is set. */
export function SectionsPanel({ sections: { runningSections, settingEntries }, isLoading, onOpenSettings }: Props) {
  const { t } = useTranslation();
  // May name a tab that isn't there; what is drawn goes by `shown` below.
  const [chosen, setChosen] = useState('running');
  // Several sections can be open at once. The one with the key "dc" starts unfolded; if there is
  // none, all start folded.
  const [openKeys, setOpenKeys] = useState<readonly string[]>(['dc']);
  /** Both contents take their room, so that the page keeps its height when the other one is chosen. */
  const [heights, setHeights] = useState<Record<string, number>>({});

  // While loading, both tabs are kept even if empty, so the tab bar doesn't change before the data
  // are in.
  const contents = [
    {
      key: 'running',
      label: t('device-v2.data.runningData'),
      isThere: runningSections.length > 0,
      content: runningSections.map((section) => {
        const isOpen = openKeys.includes(section.key);
        // Builds a new array either way: state must not be changed in place, or React would see
        // the same array and skip the render.
        const toggle = () => setOpenKeys(isOpen ? openKeys.filter((key) => key !== section.key) : [...openKeys, section.key]);
        return <Section key={section.key} section={section} isOpen={isOpen} onToggle={toggle} />;
      }),
    },
    {
      key: 'settings',
      label: t('device-v2.data.parameterSettings'),
      isThere: settingEntries.length > 0,
      content: settingEntries.map((entry) => (
        <Touchable
          key={entry.key}
          onPress={() => onOpenSettings(entry)}
          style={{
            minHeight: 52,
            flexDirection: 'row',
            alignItems: 'center',
            justifyContent: 'space-between',
            gap: 12,
            paddingHorizontal: 16,
            borderRadius: 16,
            backgroundColor: colors.card,
          }}
        >
          <Text strong fontSize={15} flexShrink={1}>
            {entry.title}
          </Text>
          <Icon name="chevron-right" size={20} color={colors.quiet} />
        </Touchable>
      )),
    },
  ].filter(({ isThere }) => isThere || isLoading);
  // This return has to stay below the hooks, which React needs to run in the same order on each
  // render.
  if (contents.length === 0) return null;
  // With settings entries only, "running" isn't found and the settings tab is taken. The return
  // above guarantees a first element. Setting the state during render makes React render again at
  // once, and the comparison ends that after one round, as the keys then agree.
  const shown = contents.find(({ key }) => key === chosen) ?? contents[0]!;
  // What stands in for a tab that is gone stays when that one comes back.
  if (shown.key !== chosen) setChosen(shown.key);

  // The body is as high as the tallest measured content, and at least 200: heights of 340 and 520
  // give 520 for either tab. A content not measured yet counts as 0, and the height of a tab that
  // has gone is not looked up.
  return (
    <View style={{ borderRadius: CARD_RADIUS, overflow: 'hidden', backgroundColor: DEVICE_V2_SURFACE_BG }}>
      {contents.length > 1 ? (
        <DeviceDualSlantedTabs tabs={contents} activeTab={shown.key} onTabChange={setChosen} />
      ) : (
        <View style={{ alignItems: 'center', gap: 6, paddingTop: 18, paddingBottom: 8 }}>
          <Text role="heading" aria-level={2} strong fontSize={15} lineHeight={20}>
            {shown.label}
          </Text>
          <GradientBar width={18} height={4} visible />
        </View>
      )}
      <View style={{ minHeight: Math.max(200, ...contents.map(({ key }) => heights[key] ?? 0)) }}>
        {isLoading ? (
          <DeviceLoading size="small" />
        ) : (
          contents.map(({ key, content }) => (
            <View
              key={key}
              {...outOfReach(key !== shown.key)}
              pointerEvents={key === shown.key ? 'auto' : 'none'}
              onLayout={({ nativeEvent: { layout } }) => setHeights((known) => ({ ...known, [key]: layout.height }))}
              style={[{ padding: 12, gap: 10 }, key !== shown.key && { position: 'absolute', left: 0, right: 0, opacity: 0 }]}
            >
              {content}
            </View>
          ))
        )}
      </View>
    </View>
  );
}
