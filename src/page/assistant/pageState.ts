export const ASSISTANT = '/page/ai';

export const AI_ASSISTANT_LOAD_TIMEOUT_MS = 60_000;

/** "construction": there is no assistant in this server area yet. */
type AiAssistantPageMode = 'construction' | 'unavailable' | 'webview' | 'loading';

export function getAiAssistantPageMode(documentAddress: string, isReady: boolean, hasFailed = false): AiAssistantPageMode {
  if (!documentAddress) return 'construction';
  if (hasFailed) return 'unavailable';
  return isReady ? 'webview' : 'loading';
}
