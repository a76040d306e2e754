/*
 * Draws one foldable group of running data as a header with rows of label and value. It keeps no
 * state of its own: the parent says whether it is open and changes that when the header calls
 * onToggle. The rows are mounted only while it is open, so a folded section is just its header.
 * Values pass through toDeviceDisplayText on their way to the screen.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText } from '@/lib/displayText';
import type { DeviceRunningSection } from '@/models/energyDevices/deviceSections';

type Props = { section: DeviceRunningSection; isOpen: boolean; onToggle: () => void };

/** Running data that belong together, to unfold. */
export function Section({ section: { title, items }, isOpen, onToggle }: Props) {
  // Needed for the empty notice alone; title and labels are shown as they arrive in the section.
  const { t } = useTranslation();
  return (
    <View style={{ borderRadius: 16, overflow: 'hidden', backgroundColor: colors.card }}>
      <Touchable
        aria-expanded={isOpen}
        onPress={onToggle}
        style={{ minHeight: 52, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12, paddingHorizontal: 16 }}
      >
        <Text strong fontSize={15} flexShrink={1}>
          {title}
        </Text>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={20} color={colors.quiet} />
      </Touchable>
      {isOpen && (
        <View style={{ paddingHorizontal: 16, paddingVertical: 8, backgroundColor: DEVICE_V2_INNER_SURFACE_BG }}>
          {items.map(({ key, label, value }) => (
            <View key={key} style={{ minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 12 }}>
              <Text kind="label" tone="secondary" numberOfLines={1} flex={1}>
                {label}
              </Text>
              <Text kind="label" strong figures maxWidth="65%" textAlign="right">
                {toDeviceDisplayText(value)}
              </Text>
            </View>
          ))}
          {items.length === 0 && <NoRows text={t('device-v2.data.noData')} />}
        </View>
      )}
    </View>
  );
}

/**
 * Stands in when an open section has no items, so that unfolding it doesn't show a blank strip.
 * Section can use it before this line because it is looked up at render, after the module has
 * loaded.
 */
const NoRows = ({ text }: { text: string }) => (
  <Text kind="label" tone="secondary" textAlign="center" paddingVertical={24}>
    {text}
  </Text>
);
