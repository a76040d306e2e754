import { Text } from './Text';

/** What a dialog or sheet is about; it also names it for the accessibility services. */
export const DialogTitle = ({ children }: { children: string }) => (
  <Text role="heading" aria-level={1} kind="title" textAlign="center">
    {children}
  </Text>
);
