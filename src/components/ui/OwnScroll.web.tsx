import type { ReactNode } from 'react';

/** Browsers scroll one area within another without further ado. */
export const OwnScroll = ({ children }: { children: ReactNode }) => children;
