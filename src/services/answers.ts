import { RequestError, type ApiEnvelope } from './request';

/** The service understood the call and said no, in words for the user (which may be missing). */
export class ServiceRefusal extends Error {
  constructor(message = '') {
    super(message);
    this.name = 'ServiceRefusal';
  }
}

/** The data of a successful answer; anything else throws a `ServiceRefusal`. */
export function requireSuccess<T>({ code, msg, data }: ApiEnvelope<T>): T | undefined {
  if (String(code) !== '200') throw new ServiceRefusal(msg);
  return data;
}

/** Some actions answer with `success`, some with a code, some with both. */
export function requireAccepted<T>(answer: ApiEnvelope<T>): T | undefined {
  return answer.success === true ? answer.data : requireSuccess(answer);
}

/** The record of an answer that may come without an envelope; a refusal throws, and so does a web page from a gateway. */
export function requireRecord<T extends object>(answer: ApiEnvelope<T>): T {
  if (answer.code !== undefined && String(answer.code) !== '200') throw new ServiceRefusal(answer.msg);
  const record: unknown = answer.data ?? (answer.code === undefined ? answer : {});
  if (typeof record !== 'object') throw new ServiceRefusal();
  return record as T;
}

/** What to tell the user about a failed call: the service's own words, else the given text. */
export function getFailureText(error: unknown, otherwise: string): string {
  if (error instanceof ServiceRefusal) return error.message || otherwise;
  const answer = error instanceof RequestError ? (error.data as ApiEnvelope | undefined) : undefined;
  return (typeof answer?.msg === 'string' && answer.msg) || otherwise;
}
