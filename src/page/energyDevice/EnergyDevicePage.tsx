import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { AlarmCenterPage } from '@/components/alarms/AlarmCenterPage';
import { InverterInformationTab } from '@/components/devicePage/InverterInformationTab';
import { DevicePage, type DevicePageTab } from '@/components/devicePage/DevicePage';
import { useTextParams } from '@/hooks/useTextParams';
import { toDeviceDisplayText } from '@/lib/displayText';
import { firstText } from '@/lib/read';

type Props = {
  /** What the device does now; it tells the page the name of the device's type. */
  renderData?: (onDeviceTypeNameChange: (name: string) => void) => ReactNode;
  /** How it has done. */
  renderAnalysis?: () => ReactNode;
};

/** The page of one energy device; one that shows no data has no alarms of its own either. */
export function EnergyDevicePage({ renderData, renderAnalysis }: Props) {
  const { t } = useTranslation();
  const { deviceId, deviceTypeId, deviceTypeName } = useTextParams<'deviceId' | 'deviceTypeId' | 'deviceTypeName'>();
  const [reportedName, setReportedName] = useState('');
  const tab = (key: string, render: () => ReactNode): DevicePageTab => ({ key, label: t(`device-v2.index.${key}`), render });
  return (
    <DevicePage
      title={toDeviceDisplayText(firstText(reportedName, deviceTypeName, deviceTypeId))}
      tabs={[
        ...(renderData ? [tab('data', () => renderData(setReportedName))] : []),
        ...(renderAnalysis ? [tab('analysis', renderAnalysis)] : []),
        ...(renderData ? [tab('alarm', () => <AlarmCenterPage deviceId={deviceId} embedded />)] : []),
        tab('info', () => <InverterInformationTab isActive />),
      ]}
    />
  );
}
