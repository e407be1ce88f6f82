type TransferOptions = {
  headers?: Record<string, string>;
  /** The fraction done, 0 to 1, as often as the phone tells it. Silent while the total is unknown. */
  onProgress?: (fraction: number) => void;
};

/**
 * Loads an address into a file and answers the HTTP status. Only a status from 200 to 299 leaves a file behind.
 * Rejects when there is no answer, also when nothing has moved for a minute.
 */
export type Download = (url: string, file: string, options?: TransferOptions) => Promise<number>;

/** Sends a file's bytes as the body of one request. Rejects as a download does. */
export type Upload = (
  url: string,
  file: string,
  options: TransferOptions & { method: 'POST' | 'PUT' },
) => Promise<{ status: number; body: string }>;
