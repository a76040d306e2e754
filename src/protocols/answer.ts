import type { Peripheral } from '@/platform/bluetooth/types';

/** One request's wait for its answer. It ends once: with the answer, a failure, or its time. Whatever comes later changes nothing. */
export function createPendingAnswer<Answer>(timeoutMs: number, createTimeoutError: () => Error) {
  let resolve: (answer: Answer) => void = () => {};
  let reject: (error: Error) => void = () => {};
  const answer = new Promise<Answer>((accept, fail) => {
    resolve = accept;
    reject = fail;
  });
  // Whoever asked may give up before looking at the answer.
  answer.catch(() => undefined);
  const timer = setTimeout(() => reject(createTimeoutError()), timeoutMs);
  return {
    answer,
    accept(found: Answer) {
      clearTimeout(timer);
      resolve(found);
    },
    fail(error: Error) {
      clearTimeout(timer);
      reject(error);
    },
  };
}

/** Listening that was stopped on purpose reports itself as a failure. */
export const isCancellation = (error: Error) => /was cancelled/i.test(error.message);

type ReportedAnswer<Answer> = {
  timeoutMs: number;
  createTimeoutError: () => Error;
  /** The answer that a value holds; undefined for a value that answers nothing. */
  read: (value: string) => Answer | undefined;
  /** What the caller learns when listening breaks off. */
  toFailure?: (error: Error) => Error;
};

/** Waits for the notification that answers what is written next. `listening` resolves once the device reports; `end` the wait in every case. */
export function awaitReportedAnswer<Answer>(
  device: Peripheral,
  service: string,
  characteristic: string,
  { timeoutMs, createTimeoutError, read, toFailure = (error) => error }: ReportedAnswer<Answer>,
) {
  const pending = createPendingAnswer<Answer>(timeoutMs, createTimeoutError);
  let isOver = false;
  let stopListening = () => {};
  const report = (error: Error | null, value: string) => {
    if (error) {
      if (!isCancellation(error)) pending.fail(toFailure(error));
      return;
    }
    const answer = value ? read(value) : undefined;
    if (answer !== undefined) pending.accept(answer);
  };
  const listening = device.listen(service, characteristic, report).then((stop) => {
    if (isOver) stop();
    else stopListening = stop;
  });
  listening.catch(pending.fail);
  return {
    answer: pending.answer,
    listening,
    end(reason = new Error('Nobody waits for the answer any more')) {
      isOver = true;
      pending.fail(reason);
      stopListening();
    },
  };
}
