export type TcpTarget = { host: string; port: number; timeoutMs: number };

export type TcpListeners = {
  onData: (bytes: Uint8Array) => void;
  /** Called once when the connection has ended, whoever ended it. */
  onEnd: () => void;
};

export type TcpConnection = {
  /** What can't be written ends the connection. */
  write: (bytes: Uint8Array) => void;
  end: () => void;
};
