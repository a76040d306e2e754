/*
 * Fills the space below the tabs when a room has no rows. LoadState decides from the given queries
 * whether to show the spinner, a failure or the children, which are the empty text and a button.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Empty } from '@/components/ui/Empty';
import { LoadState } from '@/components/ui/LoadState';
import { colors } from '@/lib/colors';
import type { Asked } from '@/queries/asked';

/**
 * Shared by the spinner and the empty text, so the area keeps its minimum height of 280 when one
 * gives way to the other.
 */
const place = { minHeight: 280, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 32 } as const;

/**
 * The flag picks only the wording; the caller must pass the onPress that fits it.
 */
type Props = { of: readonly Asked[]; isRealRoom: boolean; onPress: () => void };

/** In place of the devices: they are being read, can't be read, or there are none yet. */
export function RoomContentState({ of, isRealRoom, onPress }: Props) {
  const { t } = useTranslation('smartHome');
  return (
    <LoadState
      of={of}
      skeleton={
        <View style={place}>
          <CupertinoActivityIndicator size="large" color={colors.selected} />
        </View>
      }
    >
      <View style={place}>
        <Empty text={t(isRealRoom ? 'emptyNoDevices' : 'emptyNoDevicesAddDevice')} compact />
        <Button label={t(isRealRoom ? '配置房间' : '添加设备')} onPress={onPress} style={{ minWidth: 148 }} />
      </View>
    </LoadState>
  );
}
