export type WifiNetwork = {
  /** Exactly as the network is called: blanks and letter case matter. */
  name: string;
  /** In dBm: the nearer to 0, the stronger. */
  strength: number;
};

/** "refused": the user keeps the precise location to himself, without which a phone tells no networks. */
export type WifiList = { state: 'ready'; networks: WifiNetwork[] } | { state: 'refused' | 'unavailable' };
