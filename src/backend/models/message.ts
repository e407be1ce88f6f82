import type { CallLog, Countdown, InviteCard, MessageGameCard } from './cards';

export type MessageFile = { name: string; size: number; mime: string };

/** A chat message. Its times are the backend's texts, to the microsecond. */
export type Message = {
  id: string;
  constellationId: string;
  senderMemberId: string | null;
  senderUserId: string | null;
  kind: string;
  body: string | null;
  mediaPath: string | null;
  /** How loud a voice note is along its length. */
  peaks: number[] | null;
  durationMs: number | null;
  thumbPath: string | null;
  file: MessageFile | null;
  flareId: string | null;
  createdAt: string;
  call: CallLog | null;
  invite: InviteCard | null;
  game: MessageGameCard | null;
  countdown: Countdown | null;
  replyTo: string | null;
  deletedAt: string | null;
  /** Absent when it was not asked for. */
  expiresAt?: string | null;
  /** As stored; the reader of expressions decides what it is. */
  gif: unknown;
  sticker: unknown;
};

/** A place in a room's messages. A mark covers every message at or before it. */
export type Cursor = { at: string; id: string };
