import type { EdgeInsets } from 'react-native-safe-area-context';

/** The room below the lists of the main tabs; the tab bar itself keeps clear of the screen's edge. */
export const getMainTabListBottomInset = (_insets: EdgeInsets) => 24;
