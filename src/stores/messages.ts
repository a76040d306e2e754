import { create } from 'zustand';
import type { UnreadCounts } from '@/services/api/messages';

type MessageState = {
  unread: number;
  unreadAlarm: number;
  /** Of each category, as the service gives them. */
  counts: Partial<UnreadCounts>;
  setUnreadCounts: (unread: number, unreadAlarm: number, counts?: Partial<UnreadCounts>) => void;
  reset: () => void;
};

const start = { unread: 0, unreadAlarm: 0, counts: {} };

export const useMessageStore = create<MessageState>()((set) => ({
  ...start,
  setUnreadCounts: (unread, unreadAlarm, counts = {}) => set({ unread, unreadAlarm, counts }),
  reset: () => set(start),
}));
