import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { queryClient } from '@/stores/queryClient';

export { followApp } from '@/stores/queryClient';

/** Holds what the service has answered, for every screen. */
export const AnswerCache = ({ children }: { children: ReactNode }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>;
