import { callLogOf } from './callLog';
import type { CallLog, Countdown, InviteCard, MessageGameCard } from './cards';
import { amountIn, listIn, wordsIn, type Raw } from './columns';
import { countdownOf } from './countdown';
import { gameCardOf } from './gameCard';
import { inviteCardOf } from './inviteCard';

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

/** Longer than the backend lets a message be. */
export const LONGEST_BODY = 100_000;

/** A message, from a read, a feed or the answer of a send. The fields stand in the order in which they are stored. */
export function toMessage(row: Raw<'messages'>): Message {
  const { peaks, durationMs, thumbPath, file } = attachmentOf(row);
  return {
    id: wordsIn(row.id) ?? '',
    constellationId: wordsIn(row.constellation_id) ?? '',
    senderMemberId: wordsIn(row.sender_member_id) || null,
    senderUserId: wordsIn(row.sender_user_id) || null,
    kind: wordsIn(row.kind) ?? 'text',
    body: wordsIn(row.body, LONGEST_BODY),
    mediaPath: wordsIn(row.media_path) || null,
    peaks,
    durationMs,
    thumbPath,
    file,
    flareId: wordsIn(row.flare_id) || null,
    createdAt: wordsIn(row.created_at) ?? '',
    call: callLogOf(row),
    invite: inviteCardOf(row),
    game: gameCardOf(row),
    countdown: countdownOf(row),
    replyTo: wordsIn(row.reply_to) || null,
    deletedAt: wordsIn(row.deleted_at) || null,
    ...(row.expires_at !== undefined && { expiresAt: wordsIn(row.expires_at) || null }),
    gif: row.gif ?? null,
    sticker: row.sticker ?? null,
  };
}

/** What a message's file is like, as its row tells. */
export function attachmentOf(row: Raw<'messages'>): Pick<Message, 'peaks' | 'durationMs' | 'thumbPath' | 'file'> {
  const peaks = listIn(row.media_peaks)
    .map((peak) => (peak === null ? 0 : amountIn(peak)))
    .filter((peak) => peak !== null);
  const ms = amountIn(row.media_ms);
  const name = wordsIn(row.file_name);
  return {
    peaks: peaks.length > 0 ? peaks : null,
    durationMs: ms !== null && ms > 0 ? ms : null,
    thumbPath: wordsIn(row.media_thumb_path) || null,
    file: name
      ? { name, size: amountIn(row.file_size) ?? 0, mime: wordsIn(row.file_mime) || 'application/octet-stream' }
      : null,
  };
}
