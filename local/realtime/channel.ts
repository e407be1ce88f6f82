import type { Person } from './person';

/** One client's place on one topic. */
export type Channel = {
  /** As the client names it: `realtime:` and the channel's name. */
  topic: string;
  name: string;
  joinRef: string | null;
  person: Person;
  isPrivate: boolean;
  /** Whether the policies let the person send here; of no account on a public channel. */
  maySend: boolean;
  hearsItself: boolean;
  wantsReceipts: boolean;
  send(frame: string | Buffer): void;
  /** What the client has not taken yet, in bytes. */
  unread(): number;
};
