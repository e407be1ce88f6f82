import type { ToneKey } from '@/backend/models/tone';

/** Who sent a line. Only the lines of others in a circle say so. */
export type RowSender = {
  name: string;
  tone: ToneKey;
  userId: string | null;
  /** Where their face leads, if it leads anywhere. */
  onOpen?: { label: string; open: () => void };
};

/** Somebody who has read a line. Their name stands in `letter`, of which the initial shows. */
export type RowReader = { key: string; letter: string; tone: ToneKey; userId: string | null };
