import { useEffect, useRef, useState } from 'react';
import { sendEmailCode } from '@/services/api/account';
import { requireSuccess } from '@/services/answers';

const COOLDOWN_SECONDS = 60;

/** Has a verification code mailed; the next one may be asked for after a minute. */
export function useEmailCode() {
  const [cooldown, setCooldown] = useState(0);
  const [isSending, setSending] = useState(false);
  const isWaiting = cooldown > 0;
  const request = useRef(0);

  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setInterval(() => setCooldown((seconds) => Math.max(0, seconds - 1)), 1000);
    return () => clearInterval(timer);
  }, [isWaiting]);

  /** Rejects when the service did not send it; resolves to false when a reset has made the answer pointless. */
  async function send(email: string): Promise<boolean> {
    request.current += 1;
    const own = request.current;
    const isCurrent = () => request.current === own;
    setSending(true);
    try {
      requireSuccess(await sendEmailCode(email));
      if (isCurrent()) setCooldown(COOLDOWN_SECONDS);
    } catch (error) {
      if (isCurrent()) throw error;
    } finally {
      if (isCurrent()) setSending(false);
    }
    return isCurrent();
  }

  /** Forgets the code that was sent, and the one on its way: the address is no longer the same. */
  function reset() {
    request.current += 1;
    setSending(false);
    setCooldown(0);
  }

  return { cooldown, isSending, canSend: !isWaiting && !isSending, send, reset };
}
