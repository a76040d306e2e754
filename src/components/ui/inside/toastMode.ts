import type { ToastOptions } from '@/stores/toast';

type ToastMode = 'default' | 'success' | 'warning' | 'alarm';

const modesByWord = new Map<string, ToastMode>([
  ['success', 'success'],
  ['成功', 'success'],
  ['warning', 'warning'],
  ['warn', 'warning'],
  ['警告', 'warning'],
  ['alarm', 'alarm'],
  ['error', 'alarm'],
  ['danger', 'alarm'],
  ['告警', 'alarm'],
]);

export function resolveToastMode({ customData, type, variant, preset }: ToastOptions): ToastMode {
  const word = customData?.type ?? type ?? variant ?? preset ?? 'default';
  return modesByWord.get(String(word).toLowerCase()) ?? 'default';
}
