export type LineStatus = 'joining' | 'joined' | 'retrying' | 'closed';

/** One listener's hold on a private broadcast line that others may share. */
export type PrivateLine = {
  /** Dropped without notice while the line is not joined. */
  send(event: string, payload: Record<string, unknown>): void;
  status(): LineStatus;
  close(): void;
};
