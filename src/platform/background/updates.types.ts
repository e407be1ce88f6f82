/** Newer scripts for the installed app. */
export type Updates = {
  /** False in builds that never look for any. */
  readonly isEnabled: boolean;
  /** Whether there are newer scripts to fetch. */
  check(): Promise<boolean>;
  /** Fetches them. They wait until the app starts again. */
  fetch(): Promise<void>;
  /** Whether fetched scripts wait. */
  isPending(): boolean;
  onPending(listener: () => void): () => void;
  /** Starts the app again, with the newest scripts. */
  restart(): Promise<void>;
};
