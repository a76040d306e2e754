import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Empty } from '@/components/ui/Empty';
import { LoadState } from '@/components/ui/LoadState';
import type { LoadingState } from '@/queries/useLiveQuery';

const ACCENT = '#0085FF';

type Props = { state: LoadingState; isRealRoom: boolean; onRetry: () => void; onPress: () => void };

/** In place of the devices: they are being read, can't be read, or there are none yet. */
export function RoomContentState({ state, isRealRoom, onRetry, onPress }: Props) {
  const { t } = useTranslation('smartHome');
  const { t: say } = useTranslation();
  if (state === 'failed') return <LoadState state="failed" onRetry={onRetry} children={null} />;
  return (
    <View style={{ minHeight: 280, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 32 }}>
      {state === 'loading' ? (
        <View role="status" aria-label={say('common.loading')}>
          <CupertinoActivityIndicator size="large" color={ACCENT} />
        </View>
      ) : (
        <>
          <Empty text={t(isRealRoom ? 'emptyNoDevices' : 'emptyNoDevicesAddDevice')} compact />
          <Button label={t(isRealRoom ? '配置房间' : '添加设备')} onPress={onPress} style={{ minWidth: 148 }} />
        </>
      )}
    </View>
  );
}
