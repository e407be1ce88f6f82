/** Null is what can't be told, or not yet. */
export type NetworkInfo = {
  /** Whether the phone is connected to some network. */
  connected: boolean | null;
  /** Whether the probed address answers over it. */
  reachable: boolean | null;
};

export type Network = {
  isConnected(): Promise<boolean | null>;
  /**
   * Tells the state at once and on every change, until released. `probe` is an address to reach: any answer below
   * status 500 will do.
   */
  watch(probe: string, listener: (info: NetworkInfo) => void): () => void;
};
