import { ScrollView, type ScrollViewProps } from 'react-native';

/** For a long list. In browsers, one that another page covers says that it is at its top: believed, it would lose its place, or draw nothing where it is. */
export const renderScroll = ({ onScroll, ...props }: ScrollViewProps) => (
  <ScrollView {...props} onScroll={(event) => event.nativeEvent.contentSize.height > 0 && onScroll?.(event)} />
);
