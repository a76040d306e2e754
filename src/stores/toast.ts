import { AppState } from 'react-native';
import { create } from 'zustand';
import { isStartupSplashPending } from './startupSplash';

export type ToastOptions = {
  message?: string;
  /** Milliseconds; 5000 when absent. */
  duration?: number;
  /** What kind of news it is: "success", "warning", "error" and their like. */
  type?: string;
  variant?: string;
  preset?: string;
  customData?: { type?: string };
};

export type Toast = ToastOptions & { id: number; title: string };

const DEFAULT_DURATION_MS = 5000;

export const useToastStore = create<{ toast: Toast | null }>()(() => ({ toast: null }));

let toasts = 0;
/** Runs while the toast can be seen. */
let timer: ReturnType<typeof setTimeout> | undefined;

function stopTimer() {
  clearTimeout(timer);
  timer = undefined;
}

/** For who draws the toast: what is said in the background, or below the start-up animation, waits for somebody to read it. */
export function startToastTimer() {
  const { toast } = useToastStore.getState();
  const isSeen = AppState.currentState !== 'background' && !isStartupSplashPending();
  if (toast && isSeen && timer === undefined) timer = setTimeout(hideToast, toast.duration ?? DEFAULT_DURATION_MS);
}

AppState.addEventListener('change', (state) => state === 'active' && startToastTimer());

export function hideToast() {
  stopTimer();
  useToastStore.setState({ toast: null });
}

/** Shows a short message above every screen; a newer one takes its place. Null is nothing to say. */
export function showToast(title: string | null, options: ToastOptions = {}) {
  if (title === null) return;
  stopTimer();
  useToastStore.setState({ toast: { ...options, id: ++toasts, title } });
}
