import { withoutSecrets } from '@/lib/secrets';
import { getErrorText } from '@/lib/text';
import { ShellyLinkLostError } from './link';

export type OnStep = (step: string, details?: unknown) => void;

/** A set-up that failed. Its message tells developers every step up to the failure. */
class ShellySetupError extends Error {
  constructor(
    message: string,
    readonly diagnosticLogs: string[],
    cause: unknown,
  ) {
    super(message, { cause });
    this.name = 'ShellySetupError';
  }
}

function toDetailText(details: unknown): string {
  if (details === undefined || details === null || details === '') return '';
  if (typeof details === 'string') return details;
  try {
    return JSON.stringify(details, null, 2);
  } catch {
    return String(details);
  }
}

/** Runs a set-up and notes its steps, without passwords and keys. A lost link passes unchanged: it needs no explanation. */
export async function withDiagnostics<Result>(
  { label, title, onStep }: { label: string; title: string; onStep?: OnStep },
  run: (record: OnStep) => Promise<Result>,
): Promise<Result> {
  const lines: string[] = [];
  try {
    return await run((step, details) => {
      const shown = withoutSecrets(details);
      lines.push([`[${label}]`, step, toDetailText(shown)].filter(Boolean).join(' '));
      onStep?.(step, shown);
    });
  } catch (error) {
    if (error instanceof ShellyLinkLostError) throw error;
    const message = getErrorText(error);
    const parts = [title, message && `错误信息：${message}`, lines.length > 0 && `诊断日志：\n${lines.join('\n')}`];
    throw new ShellySetupError(parts.filter(Boolean).join('\n'), lines, error);
  }
}
