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
let timer: ReturnType<typeof setTimeout> | undefined;

export function hideToast() {
  clearTimeout(timer);
  useToastStore.setState({ toast: null });
}

/** Shows a short message above every screen; a newer one takes its place. Null is nothing to say. */
export function showToast(title: string | null, options: ToastOptions = {}) {
  if (title === null) return;
  clearTimeout(timer);
  useToastStore.setState({ toast: { ...options, id: ++toasts, title } });
  timer = setTimeout(hideToast, options.duration ?? DEFAULT_DURATION_MS);
}
