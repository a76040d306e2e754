import { create } from 'zustand';

type MessageState = {
  unread: number;
  unreadAlarm: number;
  setUnreadCounts: (unread: number, unreadAlarm: number) => void;
  reset: () => void;
};

const start = { unread: 0, unreadAlarm: 0 };

export const useMessageStore = create<MessageState>()((set) => ({
  ...start,
  setUnreadCounts: (unread, unreadAlarm) => set({ unread, unreadAlarm }),
  reset: () => set(start),
}));
