import { View } from 'react-native';
import { askFailed, type Asked } from '@/queries/asked';
import { getFailureText } from '@/services/answers';
import { Empty } from '../ui/Empty';
import { LoadFailure } from '../ui/LoadFailure';

type Props = {
  text: string;
  /** What was asked for it. */
  of: Asked;
};

/** Stands in place of what a device page has nothing of, and tells why when that is only for want of an answer. */
export function DeviceNoData({ text, of }: Props) {
  return (
    <View style={{ flexGrow: 1, justifyContent: 'center' }}>
      {of.error ? <LoadFailure title={text} text={getFailureText(of.error, '') ?? ''} onRetry={() => askFailed([of])} /> : <Empty text={text} compact />}
    </View>
  );
}
