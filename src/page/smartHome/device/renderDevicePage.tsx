import { getSmartHomeDeviceDetailKind } from '@/models/smartHome/deviceRegistry';
import type { SmartHomeDevicePageProps } from '../commands/useSmartHomeControlFlow';
import { BreakerDevicePage } from './kinds/BreakerDevicePage';
import { CurtainDevicePage } from './kinds/CurtainDevicePage';
import { LightDevicePage } from './kinds/LightDevicePage';
import { SensorCurveDevicePage } from './kinds/SensorCurveDevicePage';
import { SensorDevicePage } from './kinds/SensorDevicePage';
import { SocketDevicePage } from './kinds/SocketDevicePage';
import { TemperatureHumidityDevicePage } from './kinds/TemperatureHumidityDevicePage';

const pages = {
  breaker: BreakerDevicePage,
  socket: SocketDevicePage,
  light: LightDevicePage,
  curtain: CurtainDevicePage,
  sensor: SensorDevicePage,
  sensorCurve: SensorCurveDevicePage,
  temperatureHumiditySensor: TemperatureHumidityDevicePage,
  default: SensorDevicePage,
};

/** The page of a kind of device. */
export function renderDevicePage(props: SmartHomeDevicePageProps, deviceTypeId: string) {
  const Page = pages[getSmartHomeDeviceDetailKind(deviceTypeId)];
  // What was begun for one device, such as a password that is asked for, never reaches another.
  return <Page key={`${props.siteId} ${props.deviceId}`} {...props} />;
}
