import { useEffect, useLayoutEffect, useRef, useState } from 'react';

type Question<T> = {
  /** Names the read in the console when it fails. */
  name: string;
  /** What is asked, such as the site and the period; an empty key asks nothing. */
  key: string;
  /** Every change asks again. */
  refreshToken?: number;
  read: (signal: AbortSignal) => Promise<T>;
};

/**
 * The last good answer to a question. A failed refresh keeps it;
 * a new question starts without one, so that no figure shows under the wrong site or period.
 */
export function useLatestAnswer<T>({ name, key, refreshToken = 0, read }: Question<T>): { answer?: T; isLoading: boolean } {
  const latest = useRef(read);
  useLayoutEffect(() => {
    latest.current = read;
  });
  const [held, setHeld] = useState<{ key: string; answer?: T }>({ key: '' });

  useEffect(() => {
    if (!key) return undefined;
    const controller = new AbortController();
    latest.current(controller.signal).then(
      (answer) => !controller.signal.aborted && setHeld({ key, answer }),
      (error) => {
        if (controller.signal.aborted) return;
        console.warn(`${name} error`, error);
        setHeld((current) => (current.key === key ? current : { key }));
      },
    );
    return () => controller.abort();
  }, [name, key, refreshToken]);

  const isAnswered = held.key === key;
  return { answer: isAnswered ? held.answer : undefined, isLoading: key !== '' && !isAnswered };
}
