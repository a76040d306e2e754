import { useEffect, useRef, useState } from 'react';
import { sendEmailCode } from '@/queries/account';

const COOLDOWN_SECONDS = 60;

/** The seconds until the next code; by the clock, as a phone stops the app's timers while its user looks for the mail. */
function useCooldown() {
  const [endsAt, setEndsAt] = useState<number | null>(null);
  const [seconds, setSeconds] = useState(0);

  useEffect(() => {
    if (endsAt === null) return undefined;
    const timer = setInterval(() => {
      const left = Math.ceil((endsAt - Date.now()) / 1000);
      // More than a minute is left only once the clock was set back.
      const isOver = left <= 0 || left > COOLDOWN_SECONDS;
      setSeconds(isOver ? 0 : left);
      if (isOver) setEndsAt(null);
    }, 1000);
    return () => clearInterval(timer);
  }, [endsAt]);

  function restart(from: number) {
    setSeconds(from);
    setEndsAt(from > 0 ? Date.now() + from * 1000 : null);
  }

  return { seconds, restart };
}

/** Has a verification code mailed; the next one may be asked for after a minute. */
export function useEmailCode() {
  const { seconds: cooldown, restart } = useCooldown();
  const [isSending, setSending] = useState(false);
  const request = useRef(0);

  /** Rejects when the service did not send it; resolves to false when a reset has made the answer pointless. */
  async function send(email: string): Promise<boolean> {
    request.current += 1;
    const own = request.current;
    const isCurrent = () => request.current === own;
    setSending(true);
    try {
      await sendEmailCode(email);
      if (isCurrent()) restart(COOLDOWN_SECONDS);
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
    restart(0);
  }

  return { cooldown, isSending, canSend: cooldown === 0 && !isSending, send, reset };
}
