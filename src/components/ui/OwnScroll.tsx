import type { Context, ReactNode } from 'react';
import { ScrollView } from 'react-native';

/** Missing from the library's types. */
const { Context: Surroundings } = ScrollView as unknown as { Context: Context<object | null> };

/** Around a list of fixed height in a page that scrolls as well: React Native takes that for a mistake otherwise. */
export const OwnScroll = ({ children }: { children: ReactNode }) => <Surroundings.Provider value={null}>{children}</Surroundings.Provider>;
