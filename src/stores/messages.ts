import { create } from 'zustand';
import type { UnreadCounts } from '@/services/api/messages';

type MessageState = {
  unread: number;
  unreadAlarm: number;
  /** Of each category, as the service gives them. */
  counts: Partial<UnreadCounts>;
  /** The last read failed: then nothing is counted. */
  hasFailed: boolean;
  setUnreadCounts: (unread: number, unreadAlarm: number, counts?: Partial<UnreadCounts>) => void;
  reset: () => void;
};

const start = { unread: 0, unreadAlarm: 0, counts: {}, hasFailed: false };

export const useMessageStore = create<MessageState>()((set) => ({
  ...start,
  setUnreadCounts: (unread, unreadAlarm, counts = {}) => set({ unread, unreadAlarm, counts, hasFailed: false }),
  reset: () => set(start),
}));
