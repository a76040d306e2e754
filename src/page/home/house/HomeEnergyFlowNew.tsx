/*
 * Draws the home energy picture and turns taps on it into navigation. The site's configuration and
 * device links settle which devices exist; that presence and the powers go to `getHouseLines`,
 * whose lines feed two layers, tracks inside the SVG and capsules above it. Two measurements come
 * back as state: the view's width sets the scale between canvas units and screen points, and the
 * grid card's bottom sets where the grid line begins.
 */
import { memo, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions, View } from 'react-native';
import Svg from 'react-native-svg';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { isRecord } from '@/lib/read';
import {
  hasBattery,
  HOME_FLOW_NODES,
  isChargerCharging,
  isChargingPilePlugged,
  resolveDeviceLink,
  resolveDeviceLinks,
  tellsDevices,
  type DeviceLinks,
  type HomeFlowData,
  type HomeNode,
} from '../flow';
import { hasHomeDevice, resolveHasDistributionBox } from '../presence';
import { DeviceDrawing } from './DeviceDrawings';
import { ChargerCard, GeneratorCard, GridCard, LoadCard, StorageCard, SupplyCard } from './FlowCards';
import { FlowCapsules, FlowTracks } from './FlowLines';
import { getHouseLines, type HousePresence } from './houseLines';
import { HouseDrawing } from './HouseDrawing';
import { CANVAS, getTouchAreas, toStyle } from './layout';
import { SAMPLE_FLOW } from './sampleFlow';

const ECOLOGY = '/page/webview/ecology';

/** Before the grid's card is measured. */
const GRID_CARD_BOTTOM = 54;
/**
 * In screen points like the measured card, so it is added before the conversion to canvas units.
 */
const GAP = 8;

type Props = {
  /** The live powers; without any, a sample shows. */
  flowData?: HomeFlowData;
  /** Tells which devices the site has; all show while nothing does. */
  deviceConfig?: unknown;
  /** Leads from the parts of the house to their devices. */
  deviceLinks?: DeviceLinks | null;
  isDaytime?: boolean;
  /**
   * Reaches the capsules alone; the tracks beneath them are drawn either way.
   */
  animationEnabled?: boolean;
};

const getChargerStatus = (links: DeviceLinks | null | undefined) => (isRecord(links?.chargePileOverviewDTO) ? links.chargePileOverviewDTO.status : undefined);

/**
 * Goes by the device's local clock: 6:00 is day, 18:00 already night. As a default prop it is read
 * at render, so the picture changes with the next render and not at the hour itself.
 */
const isDayHere = () => new Date().getHours() >= 6 && new Date().getHours() < 18;

/** The house with its devices, the energy that flows between them, and the way to each device. */
export const HomeEnergyFlowNew = memo(function HomeEnergyFlowNew({
  flowData = SAMPLE_FLOW,
  deviceConfig,
  deviceLinks,
  isDaytime = isDayHere(),
  animationEnabled = true,
}: Props) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  // The window's width serves until `onLayout` reports the view's own; `useState` reads its
  // argument once, so later changes arrive through `onLayout`.
  const [width, setWidth] = useState(useWindowDimensions().width);
  const [cardBottom, setCardBottom] = useState(GRID_CARD_BOTTOM);

  const links = resolveDeviceLinks(deviceLinks, deviceConfig);
  const hasBox = resolveHasDistributionBox(deviceConfig);
  const hasCharger = hasHomeDevice(deviceConfig, 'chargePile');
  const hasGenerator = hasHomeDevice(deviceConfig, 'dieselGenerator');
  const isPlugged = isChargingPilePlugged(getChargerStatus(links));
  // Only the live record tells what flows.
  const isCharging = isChargerCharging(getChargerStatus(deviceLinks));
  const isBatteryShown = hasBattery(links, flowData.storagePowerKw, flowData.storageSocPercent);

  // Screen points become canvas units: at a width of 750, (54 + 8) * 375 / 750 gives 31. A width
  // of 0 would break the division, which is why `onLayout` drops it.
  const gridTop = ((cardBottom + GAP) * CANVAS.width) / width;
  const lines = useMemo(() => {
    // Built inside the memo so that the dependencies stay plain booleans; an object made outside
    // would be new at each render and defeat the memo.
    const presence: HousePresence = { hasBox, hasBattery: isBatteryShown, hasCharger, hasGenerator, isPlugged, isCharging };
    return getHouseLines(flowData, presence, gridTop);
  }, [flowData, hasBox, isBatteryShown, hasCharger, hasGenerator, isPlugged, isCharging, gridTop]);

  // The key order matters: `shown` keeps it, and SVG paints later devices over earlier ones.
  const isShown: Record<HomeNode, boolean> = {
    camera: true,
    heatPump: true,
    pcs: true,
    distributionBox: hasBox,
    battery: isBatteryShown,
    dieselGenerator: hasGenerator,
    chargePile: hasCharger,
  };
  const shown = (Object.keys(isShown) as HomeNode[]).filter((name) => isShown[name]);
  /** A house without camera or heat pump shows them faint: a tap leads to the shop. */
  const isOffered = (name: HomeNode) => (name === 'camera' || name === 'heatPump') && links !== null && !resolveDeviceLink(links, name);

  function open(name: HomeNode) {
    const link = resolveDeviceLink(links, name);
    // Without a link, a faint camera or heat pump still leads somewhere; for any other device the
    // call does nothing.
    if (!link) {
      if (isOffered(name)) navigate(ECOLOGY);
      return;
    }
    const { containerId, deviceId, config } = link;
    const { pathname, deviceTypeId, deviceTypeLabelKey } = config;
    // This route gets the id and type a second time, as `devId` and `devTypeId`; for other routes,
    // spreading `false` adds nothing.
    const isSmartHomeDevice = pathname === '/page/smartHome/device';
    navigate({
      pathname,
      params: {
        containerId,
        homeId: containerId,
        deviceId,
        deviceTypeId,
        deviceTypeName: t(deviceTypeLabelKey),
        ...(isSmartHomeDevice && { devId: deviceId, devTypeId: deviceTypeId }),
      },
    });
  }

  // The fixed aspect ratio lets one factor, width / 375, place things in both directions. A device
  // gets a touch area only if it has a link or is offered. The grid card's bottom is stored only
  // when it moved by more than 2 points, so that small layout differences don't cause another
  // render.
  return (
    <View
      style={{ width: '100%', aspectRatio: CANVAS.width / CANVAS.height, overflow: 'hidden' }}
      onLayout={({ nativeEvent: { layout } }) => layout.width > 0 && setWidth(layout.width)}
    >
      <Svg width="100%" height="100%" viewBox={`0 0 ${CANVAS.width} ${CANVAS.height}`}>
        <HouseDrawing isDaytime={isDaytime} />
        {shown.map((name) => (
          <DeviceDrawing
            key={name}
            name={name}
            isDaytime={isDaytime}
            isFaint={isOffered(name)}
            isPlugged={isPlugged}
            isCharging={isCharging}
            storageSocPercent={flowData.storageSocPercent}
          />
        ))}
        <FlowTracks lines={lines} />
      </Svg>
      <FlowCapsules lines={lines} canvasWidth={width} animationEnabled={animationEnabled} />

      {getTouchAreas(shown).map(
        ({ name, ...area }) =>
          (resolveDeviceLink(links, name) || isOffered(name)) && (
            <Touchable key={name} label={t(HOME_FLOW_NODES[name].deviceTypeLabelKey)} size={44} onPress={() => open(name)} style={toStyle(area, width)} />
          ),
      )}

      <SupplyCard data={flowData} />
      <GridCard data={flowData} hasBox={hasBox} onBottom={(bottom) => Math.abs(bottom - cardBottom) > 2 && setCardBottom(bottom)} />
      <LoadCard data={flowData} />
      {isBatteryShown && (
        <StorageCard data={flowData} hasGenerator={hasGenerator} onPress={resolveDeviceLink(links, 'battery') ? () => open('battery') : undefined} />
      )}
      {hasCharger && <ChargerCard data={flowData} />}
      {hasGenerator && <GeneratorCard data={flowData} />}
      {deviceLinks && tellsDevices(deviceLinks) && <SecurityBadge isComplete={hasHomeDevice(deviceConfig, 'camera')} onPress={() => open('camera')} />}
    </View>
  );
});

/**
 * Its place is in percent and follows the picture's size, while text, icon and padding keep
 * theirs. The press runs through `open('camera')`, so it leads to the camera itself or, if the
 * house lacks one, to the shop.
 */
function SecurityBadge({ isComplete, onPress }: { isComplete: boolean; onPress: () => void }) {
  const { t } = useTranslation();
  const text = t(isComplete ? 'home.energyFlow.securityGuard' : 'home.energyFlow.securityIncomplete');
  return (
    <Touchable
      label={text}
      size={{ width: 100, height: 24 }}
      onPress={onPress}
      style={{
        position: 'absolute',
        left: '11%',
        top: '24.5%',
        flexDirection: 'row',
        alignItems: 'center',
        gap: 5,
        padding: 2,
        paddingRight: 9,
        borderRadius: 12,
        backgroundColor: 'rgba(226,234,244,0.92)',
      }}
    >
      <View style={{ width: 20, height: 20, borderRadius: 10, alignItems: 'center', justifyContent: 'center', backgroundColor: '#FFFFFF' }}>
        <Icon name={isComplete ? 'shield-check' : 'shield-outline'} size={14} color={isComplete ? '#14A877' : '#B06A12'} />
      </View>
      <Text fontSize={11} lineHeight={14} color="#22303F">
        {text}
      </Text>
    </Touchable>
  );
}
