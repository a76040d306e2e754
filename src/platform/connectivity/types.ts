export type ReachabilityProbe = {
  /** An HTTPS address that answers 200 while the internet is reachable. */
  url: string;
  /** How often to ask while the internet is reachable, and while it is not. */
  longIntervalMs: number;
  shortIntervalMs: number;
  timeoutMs: number;
};

export type Connectivity = {
  /** Null while the phone does not know. */
  isConnected: boolean | null;
};
