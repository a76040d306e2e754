import i18n from '@/i18n';

type TranslateCounts = (key: string, counts: Record<string, unknown>) => string | null | undefined;

/** How many devices a run reached, in one line. */
export function buildSceneExecuteSummary(itemCount: number, successCount: number, failedCount: number, t?: TranslateCounts): string {
  const counts = { itemCount, successCount, failedCount };
  return t?.('scene.executeSummary', counts) ?? i18n.t('scene.executeSummary', counts);
}
