/*
 * Puts the house picture together from one live record: the drawing, the flow lines, touch areas
 * over the devices and cards with the figures. The record decides which devices appear and which
 * of them have a link. Both directions come in beside it, because parseFlowNumber strips the sign
 * from the powers. A tap goes through open, which leads to the device's page or, for a device
 * without a link, to the shop. No state is kept here, so the picture follows its props.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, View, type DimensionValue } from 'react-native';
import Svg, { G } from 'react-native-svg';
import { useDebounced } from '@/hooks/navigation';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { toNumber } from '@/lib/text';
import { getChargerState, getInverterOutput, hasNode, parseFlowNumber, resolveDeviceLink, type FlowDirection, type HomeNode } from '@/models/home/flow';
import type { HomeRunStatus } from '@/services/api/home';
import { Battery, CameraDrawing, Charger, DistributionBox, Generator, HeatPump, Inverter } from './DeviceDrawings';
import { ChargerContent, FlowCard, GridContent, LoadContent, StorageContent, SupplyContent } from './FlowCards';
import { FlowLines } from './FlowLines';
import { HouseDrawing } from './HouseDrawing';
import { boxes, CANVAS } from './layout';

/**
 * Where a tap on each part leads, and the label that names it. The satisfies clause makes the
 * compiler demand an entry for every HomeNode, while as const keeps the paths as literal types.
 */
const targets = {
  camera: { pathname: '/page/smartHome/camera', deviceTypeId: 'camera', label: 'home.energyFlow.devices.camera' },
  heatPump: { pathname: '/page/smartHome/device', deviceTypeId: 'heatPump', label: 'home.energyFlow.devices.heatPump' },
  distributionBox: { pathname: '/page/devices-v2/devices/smartPanel', deviceTypeId: 'smartPanel', label: 'home.energyFlow.devices.distributionBox' },
  pcs: { pathname: '/page/devices-v2/devices/inverter', deviceTypeId: 'pcs', label: 'home.energyFlow.devices.inverter' },
  battery: { pathname: '/page/devices-v2/devices/battery', deviceTypeId: 'battery', label: 'home.energyFlow.devices.storage' },
  dieselGenerator: { pathname: '/page/smartHome/device', deviceTypeId: 'dieselGenerator', label: 'home.energyFlow.devices.dieselGenerator' },
  chargePile: { pathname: '/page/devices-v2/devices/chargingPile', deviceTypeId: 'chargingPile', label: 'home.energyFlow.devices.chargingPile' },
} as const satisfies Record<HomeNode, object>;

/**
 * The shop page, opened for a part that has no linked device.
 */
const ECOLOGY = '/page/webview/ecology';

/**
 * Turns canvas units into a share of the view, so touch areas scale with the picture: 50 of 200
 * gives '25%'. The cast is needed because a template string is typed as a plain string.
 */
const percent = (part: number, whole: number) => `${(part / whole) * 100}%` as DimensionValue;

export type HomeEnergyFlowProps = {
  /** The live record; null while there is none. */
  status: HomeRunStatus | null;
  /**
   * Forward means bought from the grid.
   */
  gridDirection: FlowDirection;
  /**
   * Forward means the battery charges.
   */
  storageDirection: FlowDirection;
  isDaytime: boolean;
  /**
   * Reaches the flow lines as running; the rest of the picture doesn't depend on it.
   */
  animationEnabled: boolean;
};

/** The house with its devices, the energy that flows between them, and the way to each device. */
export const HomeEnergyFlow = memo(function HomeEnergyFlow({ status, gridDirection, storageDirection, isDaytime, animationEnabled }: HomeEnergyFlowProps) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  // Drawings, lines and cards ask the same question, so a device and its card come and go
  // together. The grid card also moves by it, to suit the distribution box.
  const has = (node: HomeNode) => hasNode(status, node);
  const charger = getChargerState(status);
  // Undefined without a record or a charger, hence the optional reads further down.
  const chargePile = status?.chargePileOverviewDTO;

  // Without a link the answer depends on the record: if there is one, the part is known to be
  // unlinked and the shop opens; if there is none, nothing is known yet and the tap does nothing.
  function open(node: HomeNode) {
    const link = resolveDeviceLink(status, node);
    if (!link) {
      if (status) navigate(ECOLOGY);
      return;
    }
    const { pathname, deviceTypeId, label } = targets[node];
    // Heat pump and generator share this page. It gets the device's ids a second time, as devId
    // and devTypeId, on top of the params that all pages receive.
    const isSmartHomeDevice = pathname === '/page/smartHome/device';
    navigate({
      pathname,
      params: {
        containerId: link.containerId,
        homeId: link.containerId,
        deviceId: link.deviceId,
        deviceTypeId,
        deviceTypeName: t(label),
        ...(isSmartHomeDevice && { devId: link.deviceId, devTypeId: deviceTypeId }),
      },
    });
  }

  /** A house without camera or heat pump shows them faint: a tap leads to the shop. */
  const isOffered = (node: HomeNode) => (node === 'camera' || node === 'heatPump') && status !== null && !resolveDeviceLink(status, node);
  // An offered part may be one that has() denies, so it is added here; otherwise the faint drawing
  // would have no touch area. The cast is there because Object.keys returns plain strings.
  const shown = (Object.keys(boxes) as HomeNode[]).filter((node) => has(node) || isOffered(node));

  // The aspect ratio matches the canvas, so percentages in the overlays meet the same spots as the
  // viewBox units in the drawing. Later siblings lie on top: touch areas cover the picture, and
  // cards cover the touch areas. The pv line takes the larger of the sun's power and the other
  // supply, not their sum: 2 and 3 count as 3.
  return (
    <View style={{ width: '100%', aspectRatio: CANVAS.width / CANVAS.height }}>
      <Svg width="100%" height="100%" viewBox={`0 0 ${CANVAS.width} ${CANVAS.height}`}>
        <HouseDrawing isDaytime={isDaytime} />
        <G opacity={isOffered('camera') ? 0.5 : 1}>
          <CameraDrawing />
        </G>
        <G opacity={isOffered('heatPump') ? 0.5 : 1}>
          <HeatPump />
        </G>
        <FlowLines
          powers={{
            pv: Math.max(parseFlowNumber(status?.pvPower), parseFlowNumber(status?.otherSupplyPower)),
            grid: parseFlowNumber(status?.gridPower),
            storage: parseFlowNumber(status?.esPower),
            load: parseFlowNumber(status?.loadPower),
            charger: parseFlowNumber(chargePile?.power),
            inverter: getInverterOutput(status),
            gridDirection,
            storageDirection,
          }}
          hasBox={has('distributionBox')}
          hasBattery={has('battery')}
          hasCharger={has('chargePile')}
          hasGenerator={has('dieselGenerator')}
          running={animationEnabled}
        />
        <Inverter />
        {has('battery') && <Battery soc={toNumber(status?.esSoc)} />}
        {has('distributionBox') && <DistributionBox />}
        {has('dieselGenerator') && <Generator />}
        {has('chargePile') && <Charger {...charger} />}
      </Svg>

      {shown.map((node) => {
        const { x, y, width, height } = boxes[node];
        // A device that is present but lacks a link is drawn without a touch area. Only camera and
        // heat pump stay open to a tap then, because they lead to the shop.
        const canOpen = resolveDeviceLink(status, node) !== null || isOffered(node);
        return (
          canOpen && (
            <Pressable
              key={node}
              role="button"
              aria-label={t(targets[node].label)}
              hitSlop={8}
              onPress={() => open(node)}
              style={{
                position: 'absolute',
                left: percent(x, CANVAS.width),
                top: percent(y, CANVAS.height),
                width: percent(width, CANVAS.width),
                height: percent(height, CANVAS.height),
              }}
            />
          )
        );
      })}

      <FlowCard style={{ left: '20%', top: '1%', minWidth: '26%' }}>
        <SupplyContent
          pv={{ value: status?.pvPower, unit: status?.pvPowerUnit }}
          other={{ value: status?.otherSupplyPower, unit: status?.otherSupplyPowerUnit }}
        />
      </FlowCard>
      <FlowCard style={{ right: has('distributionBox') ? '11%' : '19%', top: '4%', minWidth: '28%' }}>
        <GridContent power={{ value: status?.gridPower, unit: status?.gridPowerUnit }} direction={gridDirection} />
      </FlowCard>
      <FlowCard style={{ left: '6%', top: '86%', minWidth: '26%' }}>
        <LoadContent power={{ value: status?.loadPower, unit: status?.loadPowerUnit }} />
      </FlowCard>
      {has('battery') && (
        <FlowCard
          style={{ left: '42%', top: '83.5%', minWidth: '30%' }}
          label={t('home.energyFlow.devices.storage')}
          onPress={resolveDeviceLink(status, 'battery') ? () => open('battery') : undefined}
        >
          <StorageContent power={{ value: status?.esPower, unit: status?.esPowerUnit }} direction={storageDirection} soc={status?.esSoc} />
        </FlowCard>
      )}
      {has('chargePile') && (
        <FlowCard style={{ right: '1%', top: '20.5%', maxWidth: '29%' }}>
          <ChargerContent
            power={{ value: chargePile?.power, unit: chargePile?.powerUnit }}
            duration={{ value: chargePile?.duration, unit: chargePile?.durationUnit }}
          />
        </FlowCard>
      )}

      {status && 'cameraOverviewDTO' in status && <SecurityBadge isComplete={has('camera')} onPress={() => open('camera')} />}
    </View>
  );
});

/**
 * Shown as soon as the record has a cameraOverviewDTO key, even one that holds null, and absent
 * while there is no record. A press opens the camera, or the shop when no camera is linked.
 */
function SecurityBadge({ isComplete, onPress }: { isComplete: boolean; onPress: () => void }) {
  const { t } = useTranslation();
  // One text serves as both the visible label and the accessible name, so the two can't drift
  // apart.
  const text = t(isComplete ? 'home.energyFlow.securityGuard' : 'home.energyFlow.securityIncomplete');
  return (
    <Pressable
      role="button"
      aria-label={text}
      hitSlop={12}
      onPress={onPress}
      style={({ pressed }) => ({
        position: 'absolute',
        left: '2%',
        top: '19%',
        flexDirection: 'row',
        alignItems: 'center',
        gap: 5,
        paddingVertical: 3,
        paddingLeft: 3,
        paddingRight: 10,
        borderRadius: 999,
        backgroundColor: 'rgba(226,234,244,0.92)',
        opacity: pressed ? 0.75 : 1,
      })}
    >
      <View style={{ width: 20, height: 20, borderRadius: 10, alignItems: 'center', justifyContent: 'center', backgroundColor: '#FFFFFF' }}>
        <Icon name={isComplete ? 'shield-check' : 'shield-outline'} size={14} color={isComplete ? '#14A877' : '#B06A12'} />
      </View>
      <Text fontSize={11} lineHeight={14} color="#22303F">
        {text}
      </Text>
    </Pressable>
  );
}
