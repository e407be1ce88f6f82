import type { UploadPart } from './uploadPart';

/** A message that has not reached the backend yet. */
export type ChatOutboxItem = {
  /** Becomes the message's id, so that every attempt sends the same row. */
  localId: string;
  /** Text when absent. */
  kind?: 'text' | 'photo' | 'voice' | 'video' | 'file';
  body: string;
  at: string;
  state: 'sending' | 'failed';
  tries?: number;
  /** When it is due; infinity waits for the network; absent while it is new, on its way or failed. */
  nextAt?: number;
  /** Why it will never be tried again, as a sentence. */
  refused?: string;
  replyTo?: string;
  uri?: string;
  thumbUri?: string;
  path?: string;
  prepared?: boolean;
  durationMs?: number;
  name?: string;
  size?: number;
  mime?: string;
  peaks?: number[];
  parts?: UploadPart[];
  owner?: string;
  /** From 0 to 1, for the eye only: never stored. */
  progress?: number;
};
