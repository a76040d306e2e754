/*
 * Shows the site's devices as cards under a row of type chips, in a layout of one or two kinds of
 * card. The chosen type and the layout belong to the parent: taps are passed up and come back as
 * props. From these the view picks the devices, groups them and chooses the card component.
 */
import { useDeferredValue } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Empty } from '@/components/ui/Empty';
import { useNavigateOnce } from '@/hooks/navigation';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import type { DeviceOverviewItem } from '@/models/energyDevices/deviceOverview';
import { CategoryChips } from './CategoryChips';
import { getDevicePage, groupByCategoryName, type CategoryKey } from './deviceCards';
import { DoubleDeviceCard } from './DoubleDeviceCard';
import { SingleDeviceCard } from './SingleDeviceCard';

type Props = {
  devices: DeviceOverviewItem[];
  chips: { key: CategoryKey; label: string }[];
  category: CategoryKey;
  onCategoryChange: (category: CategoryKey) => void;
  isDouble: boolean;
  onLayoutChange: () => void;
};

/** More than a screen holds. */
const FIRST_CARDS = 12;

/** Every energy device of the site, or those of one type. */
export function AssetsView({ devices, chips, category, onCategoryChange, isDouble, onLayoutChange }: Props) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const isAll = category === 'all';
  // A tap on the tab doesn't wait for the cards below the screen.
  const count = useDeferredValue(devices.length, FIRST_CARDS);
  // The filter comes before the cut, so the limit counts cards of the chosen type. With 30 devices
  // the first render shows at most 12, and the deferred one then allows all 30. A count above the
  // number of matches does no harm to slice.
  const visible = (isAll ? devices : devices.filter((device) => device.category === category)).slice(0, count);
  // In the double layout all types share one unnamed group, so that cards of different types can
  // stand side by side in the wrapping row. Otherwise the groups carry names, which are shown as
  // headings when no single type is chosen.
  const groups = isAll && isDouble ? [{ name: '', devices: visible }] : groupByCategoryName(visible);

  const open = (device: DeviceOverviewItem) => navigate(getDevicePage(device));
  // Both components must take the same `item` and `onPress`. As they are different types to React,
  // a change of layout mounts the cards anew and drops any state inside them.
  const DeviceCard = isDouble ? DoubleDeviceCard : SingleDeviceCard;

  return (
    <View style={{ gap: 16 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 16 }}>
        <CategoryChips chips={chips} selected={category} onSelect={onCategoryChange} />
        <IconButton
          icon={isDouble ? 'view-grid-outline' : 'view-agenda-outline'}
          label={t(isDouble ? 'device-v2.showAsList' : 'device-v2.showAsGrid')}
          size={20}
          color="#B0D9FE"
          onPress={onLayoutChange}
        />
      </View>
      {visible.length === 0 ? (
        <View style={{ minHeight: 240, justifyContent: 'center' }}>
          <Empty text={t('device-v2.noDevice')} compact />
        </View>
      ) : (
        <View style={{ gap: 18 }}>
          {groups.map((group) => (
            <View key={group.name} style={{ gap: 13 }}>
              {isAll && !isDouble && (
                <Text role="heading" aria-level={2} strong>
                  {group.name}
                </Text>
              )}
              <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 13 }}>
                {group.devices.map((device) => (
                  <DeviceCard key={device.deviceId} item={device} onPress={open} />
                ))}
              </View>
            </View>
          ))}
        </View>
      )}
    </View>
  );
}
