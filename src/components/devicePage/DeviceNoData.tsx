import { View } from 'react-native';
import { Empty } from '../ui/Empty';
import { LoadFailure } from '../ui/LoadFailure';

type Props = {
  text: string;
  /** Given when it could not be read: asks again. */
  onRetry?: () => void;
};

/** Stands in place of what a device page has nothing of, and tells when that is only for want of an answer. */
export function DeviceNoData({ text, onRetry }: Props) {
  return (
    <View style={{ flexGrow: 1, justifyContent: 'center' }}>{onRetry ? <LoadFailure title={text} onRetry={onRetry} /> : <Empty text={text} compact />}</View>
  );
}
