import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { PanelCard } from '@/components/panel/PanelCard';
import { contactColors } from '@/components/panel/panelColors';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT, toDeviceDisplayText } from '@/lib/displayText';
import type { ContactState } from '@/models/panel/panel';

type Props = { code: string; name: unknown; state: ContactState; stateName: unknown };

/** A contact: its code, its name and whether it is closed. */
export const ContactRow = ({ code, name, state, stateName }: Props) => (
  <PanelCard>
    <View style={{ minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 }}>
      <View style={{ minWidth: 52, alignItems: 'center', paddingVertical: 4, borderRadius: 8, backgroundColor: 'rgba(77,163,255,0.16)' }}>
        <Text strong kind="caption" color={colors.highlight}>
          {code}
        </Text>
      </View>
      <Text kind="label" flex={1}>
        {toDeviceDisplayText(name)}
      </Text>
      <StatusPill text={state === 'unknown' ? DEVICE_EMPTY_TEXT : toDeviceDisplayText(stateName)} color={contactColors[state]} />
    </View>
  </PanelCard>
);
