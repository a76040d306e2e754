/*
 * Shows the devices of one type in the selected site as a two-column grid of cards. The type comes
 * from the route and is used for the list query and for the quick switch alike, so both work on
 * the same selection. Room names missing from the records are fetched separately and filled in by
 * device id.
 */
import { useTranslation } from 'react-i18next';
import { FlatList, RefreshControl } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { LoadState } from '@/components/ui/LoadState';
import { rowGap } from '@/components/ui/rowGap';
import { Screen } from '@/components/ui/Screen';
import { tellPlace } from '@/components/ui/tellPlace';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import { readDeviceId } from '@/models/smartHome/records';
import { useDevices } from '@/queries/deviceLists';
import { useRoomNames } from '@/queries/deviceRoom';
import { useSelectedSiteId } from '@/stores/site';
import { DeviceCard } from '../deviceCard/DeviceCard';
import { useQuickSwitch } from '../commands/useQuickSwitch';

/**
 * Made once at module level, because a component created during rendering would be a new type each
 * time and remount every separator.
 */
const Gap = rowGap(14);

/** All devices of one type in the selected site. */
export function SmartHomeDeviceListPage() {
  const { t } = useTranslation('smartHome');
  const { bottom } = useSafeAreaInsets();
  const { name, devType = '' } = useTextParams<'name' | 'devType'>();
  const typeId = devType.trim();
  const siteId = useSelectedSiteId();
  const list = useDevices(siteId, { deviceTypeId: typeId });
  const { data: devices = [] } = list;
  // Asks only about devices that carry no room name of their own and have an id to ask by. On the
  // card the device's own name goes first, and the fetched one is the fallback.
  const roomNames = useRoomNames(
    siteId,
    devices
      .filter(({ roomName }) => !toText(roomName))
      .map(readDeviceId)
      .filter(Boolean),
  );
  // One switch at a time: while switchingDeviceId is set, the controls of all cards are disabled,
  // not just that of the device being switched. The type id is passed along as a default, which a
  // deviceTypeId in the record itself overrides.
  const { switchingDeviceId, switchDevice } = useQuickSwitch(siteId, { deviceTypeId: typeId });

  return (
    <Screen scroll={false} title={name || t('设备列表')}>
      <FlatList
        data={devices}
        numColumns={2}
        keyExtractor={(device, index) => readDeviceId(device) || `device-${index}`}
        renderItem={({ item }) => (
          <DeviceCard
            device={item}
            roomTile
            roomDisplayText={toText(item.roomName) || roomNames[readDeviceId(item)]}
            switchControlDisabled={switchingDeviceId !== null}
            onSwitchControl={() => void switchDevice({ deviceTypeId: typeId, ...item })}
          />
        )}
        ListEmptyComponent={<LoadState of={list} isEmpty emptyText={t('emptyNoDevices')} />}
        refreshControl={<RefreshControl {...list.pull} tintColor={colors.text} />}
        initialNumToRender={12}
        maxToRenderPerBatch={12}
        windowSize={5}
        showsVerticalScrollIndicator={false}
        onLayout={tellPlace}
        columnWrapperStyle={{ justifyContent: 'space-between' }}
        ItemSeparatorComponent={Gap}
        contentContainerStyle={{ padding: 16, paddingBottom: 34 + Math.max(bottom, 12) }}
      />
    </Screen>
  );
}
