import { AppState } from 'react-native';
import { create } from 'zustand';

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

function startTimer() {
  const { toast } = useToastStore.getState();
  if (toast) timer = setTimeout(hideToast, toast.duration ?? DEFAULT_DURATION_MS);
}

// What is said in the background waits for somebody to read it.
AppState.addEventListener('change', (state) => state === 'active' && timer === undefined && startTimer());

export function hideToast() {
  stopTimer();
  useToastStore.setState({ toast: null });
}

/** Shows a short message above every screen; a newer one takes its place. Null is nothing to say. */
export function showToast(title: string | null, options: ToastOptions = {}) {
  if (title === null) return;
  stopTimer();
  useToastStore.setState({ toast: { ...options, id: ++toasts, title } });
  if (AppState.currentState !== 'background') startTimer();
}
