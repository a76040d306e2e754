/*
 * Holds the small pieces that the drawn panel and the data list share: the status dot, the title
 * and the switch pill. The dot tells how a module does and the pill whether it is closed, two
 * facts that are read apart and can be known one without the other.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { contactColors } from '@/components/panel/panelColors';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { getModuleState, type ModuleIndicator, type ModuleState, type SmartPanelBreaker } from '../modules';

const indicatorColors: Record<ModuleIndicator, string> = { online: '#59D8A0', alarm: '#EF514C', offline: '#91A5BD' };

/** How a module does; nothing when nobody knows. */
export const IndicatorDot = ({ status }: { status?: ModuleIndicator }) =>
  status ? <View style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: indicatorColors[status] }} /> : null;

/**
 * Name and display name are joined by a dash, "QF3" and "PV" giving "QF3-PV"; if one is missing,
 * the dash goes too.
 */
type ModuleName = Pick<SmartPanelBreaker, 'name' | 'displayName' | 'indicatorStatus'>;

/** A module's name and what it is for. */
export const ModuleTitle = ({ module: { name, displayName, indicatorStatus }, fontSize = 15 }: { module: ModuleName; fontSize?: number }) => (
  <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 }}>
    <IndicatorDot status={indicatorStatus} />
    <Text strong fontSize={fontSize} lineHeight={20} flexShrink={1}>
      {[name, displayName].filter(Boolean).join('-')}
    </Text>
  </View>
);

export function ModulePill({ module }: { module: ModuleState }) {
  const { t } = useTranslation();
  // The unknown state shows the placeholder and so never reaches the translation key.
  const state = getModuleState(module);
  return <StatusPill text={state === 'unknown' ? DEVICE_EMPTY_TEXT : t(`device-v2.smartPanel.switch.${state}`)} color={contactColors[state]} />;
}
