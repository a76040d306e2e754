/*
 * Shows the panel's status as a pill whose dot and text share one colour, both derived from
 * getPanelStatus.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { getPanelStatus, type PanelIndicators } from '@/models/panel/panel';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { statusColors } from '@/components/panel/panelColors';

/** Whether the panel is in touch with the service. */
export function PanelStatusPill({ indicators }: { indicators: PanelIndicators | null | undefined }) {
  const { t } = useTranslation();
  // Missing indicators are passed on as they are. An 'unknown' status shows the placeholder
  // instead of a translation, but still takes its colour from statusColors.
  const status = getPanelStatus(indicators);
  const color = statusColors[status];
  return (
    <StatusPill
      color={color}
      text={status === 'unknown' ? DEVICE_EMPTY_TEXT : t(`device-v2.smartPanel.status.${status}`)}
      startAdornment={<View style={{ width: 6, height: 6, borderRadius: 3, backgroundColor: color }} />}
    />
  );
}
