import { useEffect, useState } from 'react';
import { sendEmailCode } from '@/services/api/account';
import { requireSuccess } from '@/services/answers';

const COOLDOWN_SECONDS = 60;

/** Has a verification code mailed; the next one may be asked for after a minute. */
export function useEmailCode() {
  const [cooldown, setCooldown] = useState(0);
  const [isSending, setSending] = useState(false);
  const isWaiting = cooldown > 0;

  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setInterval(() => setCooldown((seconds) => Math.max(0, seconds - 1)), 1000);
    return () => clearInterval(timer);
  }, [isWaiting]);

  /** Rejects when the service did not send it. */
  async function send(email: string) {
    setSending(true);
    try {
      requireSuccess(await sendEmailCode(email));
      setCooldown(COOLDOWN_SECONDS);
    } finally {
      setSending(false);
    }
  }

  return { cooldown, isSending, canSend: !isWaiting && !isSending, send, reset: () => setCooldown(0) };
}
