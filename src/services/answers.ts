import { isEmpty, isRecord, readRecords } from '@/lib/read';
import { isMissing } from '@/lib/text';
import { isCancelled, isSessionOver, RequestError, type ApiEnvelope } from './request';

/** The service understood the call and said no, in words for the user (which may be missing). */
export class ServiceRefusal extends Error {
  constructor(message = '') {
    super(message);
    this.name = 'ServiceRefusal';
  }
}

/** What the service says on purpose, unlike a lost connection, also in the middle of an answer, or a stumble: those leave open what it has done. */
export const isDeliberate = (error: unknown) =>
  error instanceof ServiceRefusal || (error instanceof RequestError && !error.isParseError && (error.status ?? 500) < 500);

/** The service's own words about an answer, for the user; some services call them `message`. */
export function getAnswerText(answer: unknown): string {
  const { msg, message } = isRecord(answer) ? answer : {};
  return [msg, message].find((text): text is string => typeof text === 'string' && text.trim() !== '') ?? '';
}

/** A missing or empty `code` is no refusal. Neither a gateway's web page nor an empty answer is an answer. */
const isRefused = (answer: ApiEnvelope) => !isRecord(answer) || answer.success === false || (!isEmpty(answer.code) && String(answer.code) !== '200');

/** The data of a successful answer; anything else throws a `ServiceRefusal`. */
export function requireSuccess<T>(answer: ApiEnvelope<T>): T | undefined {
  if (isRefused(answer)) throw new ServiceRefusal(getAnswerText(answer));
  return answer.data;
}

/** For deletions: nobody is told that something is gone unless the service says so in its `code`. */
export function requireDeletion(answer: ApiEnvelope): void {
  requireSuccess(answer);
  if (String(answer.code) !== '200') throw new ServiceRefusal(getAnswerText(answer));
}

/** For actions whose `success` decides, whatever the code. */
export function requireAccepted<T>(answer: ApiEnvelope<T>): T | undefined {
  return answer?.success === true ? answer.data : requireSuccess(answer);
}

/** For reads whose data decide, whatever the code. */
export function requireData<T>(answer: ApiEnvelope<T>): T | undefined {
  return isRecord(answer) && answer.success !== false && !isMissing(answer.data) ? answer.data : requireSuccess(answer);
}

/** The record of an answer that may come without an envelope; a refusal throws, and so does a web page from a gateway. */
export function requireRecord<T extends object>(answer: ApiEnvelope<T>): T {
  const record: unknown = requireSuccess(answer) ?? (isMissing(answer.code) ? answer : {});
  if (typeof record !== 'object') throw new ServiceRefusal();
  return record as T;
}

/** The records of an answer that may come without an envelope; a refusal throws. */
export const requireRecords = <T extends object>(answer: ApiEnvelope<T[]>) => readRecords(Array.isArray(answer) ? answer : requireSuccess(answer)) as T[];

/** What to tell the user about a failed call: the service's own words, else the given text; null when nobody waits for it, or the end of the session has said it all. */
export function getFailureText(error: unknown, otherwise: string): string | null {
  if (isSessionOver(error) || isCancelled(error)) return null;
  if (error instanceof ServiceRefusal) return error.message || otherwise;
  return getAnswerText(error instanceof RequestError ? error.data : null) || otherwise;
}
