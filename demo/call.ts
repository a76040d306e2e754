import type { Account } from './accountRecord';

/** A text of the service in both languages, or a name that somebody typed. */
export type Text = string | readonly [en: string, zh: string];

/** Text from outside on its way to the console, where it must neither forge lines nor steer the terminal. */
export const quote = (text: string) => JSON.stringify(text).replace(/[\u007f-\u009f]/g, '?');

/** An action that the service declines: the app shows the text. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    readonly text: Text,
    readonly status = 200,
  ) {
    super(typeof text === 'string' ? text : text[0]);
  }
}

export const notFoundText: Text = ['It no longer exists', '该内容已不存在'];

/** An answer that is no envelope, such as a stored picture. */
export class FileAnswer {
  constructor(
    readonly type: string,
    readonly bytes: Buffer,
  ) {}
}

/** An answer that goes on for as long as the caller listens: one JSON message on each line. */
export class StreamAnswer {
  constructor(
    /** Returns what is to be done once the caller has left. */
    readonly start: (send: (message: object) => void) => () => void,
  ) {}
}

export type Fields = Record<string, unknown>;

type CallParts = {
  /** What follows the part of the path that names the action. */
  rest: string;
  query: URLSearchParams;
  body: unknown;
  token: string | null;
  account: Account | null;
  isChinese: boolean;
  /** The address under which the app reached the service. */
  origin: string;
};

export class Call {
  readonly rest: string;
  readonly body: unknown;
  readonly token: string | null;
  readonly isChinese: boolean;
  readonly origin: string;
  readonly fields: Fields;
  private readonly caller: Account | null;

  constructor({ rest, query, body, token, account, isChinese, origin }: CallParts) {
    this.rest = rest;
    this.body = body;
    this.token = token;
    this.isChinese = isChinese;
    this.origin = origin;
    this.caller = account;
    const record = body && typeof body === 'object' && !Array.isArray(body) && !(body instanceof FormData) ? (body as Fields) : {};
    this.fields = { ...Object.fromEntries(query), ...record };
  }

  get account(): Account {
    if (!this.caller) throw new Refusal('401', ['Please sign in again', '请重新登录'], 401);
    return this.caller;
  }

  say(text: Text): string {
    return typeof text === 'string' ? text : text[this.isChinese ? 1 : 0];
  }

  /** A field of the body or the query as trimmed text, "" when absent. */
  text(name: string): string {
    return String(this.fields[name] ?? '').trim();
  }

  number(name: string, fallback = 0): number {
    const value = this.text(name);
    return value !== '' && Number.isFinite(Number(value)) ? Number(value) : fallback;
  }

  list(name: string): unknown[] {
    const value = this.fields[name];
    return Array.isArray(value) ? value : [];
  }

  page<T>(items: readonly T[]) {
    const pageSize = Math.max(1, this.number('pageSize', 20));
    const pageNum = Math.max(1, this.number('pageNum', 1));
    const list = items.slice((pageNum - 1) * pageSize, pageNum * pageSize);
    return { list, total: items.length, pageNum, pageSize, pages: Math.max(1, Math.ceil(items.length / pageSize)) };
  }
}

export type Handler = (call: Call) => unknown;

/** Actions by method and path; a path that ends in "/*" takes one more segment. */
export type Routes = Record<string, Handler>;
