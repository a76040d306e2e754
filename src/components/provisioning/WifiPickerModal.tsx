/*
 * Shows the networks in a modal layer and reports the tapped name. It holds no state: the caller
 * decides on visibility, loading and the marked name, and learns of a tap through onSelect and of
 * a dismissal through onClose. While loading is true a spinner takes the place of the list, so
 * nothing can be picked from an outdated one.
 */
import { useTranslation } from 'react-i18next';
import { FlatList, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/lib/colors';
import type { WifiNetwork } from '@/platform/wifi';
import { CloseButton } from '../ui/CloseButton';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Icon } from '../ui/Icon';
import { ModalLayer } from '../ui/ModalLayer';
import { PageBackground } from '../ui/PageBackground';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';

type Props = {
  visible: boolean;
  /** The networks are still to come. */
  loading: boolean;
  /**
   * Names have to be unique here: each serves as its row's key and is all that onSelect hands
   * back.
   */
  wifiList: WifiNetwork[];
  /**
   * Compared exactly with each name; '' marks no row as long as no network has an empty name.
   */
  activeWifiName: string;
  onSelect: (name: string) => void;
  onClose: () => void;
};

/**
 * Both bounds are inclusive: -50 gives green, -51 to -70 the warning colour, and -71 or weaker
 * grey.
 */
const signalColor = (strength: number) => (strength >= -50 ? '#16E1A0' : strength >= -70 ? colors.warning : '#8E8E93');

/** Lets the user choose the home's Wi-Fi by its name. The caller closes it. */
export function WifiPickerModal({ visible, loading, wifiList, activeWifiName, onSelect, onClose }: Props) {
  const { t } = useTranslation('smartHome');
  // The top inset is added to a fixed 12, whereas at the bottom the larger value wins: an inset of
  // 34 pads the list by 34, an inset of 0 by 16.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <ModalLayer open={visible} onRequestClose={onClose}>
      <PageBackground style={{ paddingTop: top + 12 }}>
        <View style={{ flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingBottom: 12 }}>
          <View style={{ flex: 1, gap: 4 }}>
            <Text role="heading" aria-level={1} kind="title">
              {t('选择WiFi网络')}
            </Text>
            <Text kind="label" tone="secondary">
              {t('支持使用5GHz Wi-Fi进行设备连接')}
            </Text>
          </View>
          <CloseButton onPress={onClose} />
        </View>
        {loading ? (
          <CupertinoActivityIndicator size="large" style={{ margin: 'auto' }} />
        ) : (
          <FlatList
            data={wifiList}
            keyExtractor={({ name }) => name}
            contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: Math.max(bottom, 16) }}
            ItemSeparatorComponent={Line}
            renderItem={({ item: { name, strength } }) => {
              // Drives the pressed state for screen readers, the tinted background and the check
              // mark, so the three can't disagree.
              const isActive = name === activeWifiName;
              return (
                <Touchable
                  aria-pressed={isActive}
                  label={name}
                  onPress={() => onSelect(name)}
                  style={{
                    minHeight: 52,
                    flexDirection: 'row',
                    alignItems: 'center',
                    justifyContent: 'flex-start',
                    gap: 12,
                    paddingHorizontal: 12,
                    borderRadius: 12,
                    backgroundColor: isActive ? 'rgba(10,132,255,0.18)' : 'transparent',
                  }}
                >
                  <Icon name="wifi" size={22} color={signalColor(strength)} />
                  <Text flex={1} numberOfLines={1}>
                    {name}
                  </Text>
                  {isActive && <Icon name="check" size={22} color={colors.accent} />}
                </Touchable>
              );
            }}
          />
        )}
      </PageBackground>
    </ModalLayer>
  );
}

/**
 * The margin of 46 is the row's padding of 12, the icon's 22 and the gap of 12, so the line starts
 * where the name does; a change to one of these needs a change here. Being defined outside the
 * component, it keeps its identity between renders, and separators aren't remounted.
 */
const Line = () => <View style={{ height: 1, marginLeft: 46, backgroundColor: colors.line }} />;
