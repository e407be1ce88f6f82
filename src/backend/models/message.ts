import { type CallLog, callLogOf } from './callLog';
import { type Countdown, countdownOf } from './countdown';
import { listOf, looseNumber, looseText, type Raw } from './fields';
import { receivedType } from './fileTypes';
import { gameCardOf, type MessageGameCard } from './gameCard';
import { type InviteCard, inviteCardOf } from './inviteCard';
import { timeOf } from './time';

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

/** Longer than the backend lets a message be. */
export const LONGEST_BODY = 100_000;

/** A message, from a read, a feed or the answer of a send. The fields stand in the order in which they are stored. */
export function toMessage(row: Raw<'messages'>): Message {
  const { peaks, durationMs, thumbPath, file } = attachmentOf(row);
  return {
    id: looseText(row.id) ?? '',
    constellationId: looseText(row.constellation_id) ?? '',
    senderMemberId: looseText(row.sender_member_id) || null,
    senderUserId: looseText(row.sender_user_id) || null,
    kind: looseText(row.kind) ?? 'text',
    body: looseText(row.body, LONGEST_BODY),
    mediaPath: looseText(row.media_path) || null,
    peaks,
    durationMs,
    thumbPath,
    file,
    flareId: looseText(row.flare_id) || null,
    createdAt: looseText(row.created_at) ?? '',
    call: callLogOf(row),
    invite: inviteCardOf(row),
    game: gameCardOf(row),
    countdown: countdownOf(row),
    replyTo: looseText(row.reply_to) || null,
    deletedAt: looseText(row.deleted_at) || null,
    ...(row.expires_at !== undefined && { expiresAt: looseText(row.expires_at) || null }),
    gif: row.gif ?? null,
    sticker: row.sticker ?? null,
  };
}

type Long = Pick<Message, 'body' | 'peaks' | 'gif' | 'sticker'>;

/** A message as the feed tells of it. An update leaves out long values that have not changed. */
export type ToldMessage = Omit<Message, keyof Long> & Partial<Long>;

export function toldMessage(row: Raw<'messages'>): ToldMessage {
  const message = toMessage(row);
  return {
    ...message,
    body: row.body === undefined ? undefined : message.body,
    peaks: row.media_peaks === undefined ? undefined : message.peaks,
    gif: row.gif,
    sticker: row.sticker,
  };
}

/** The whole message, given how it was before. */
export function wholeMessage(told: ToldMessage, before: Message | undefined): Message {
  const {
    body = before?.body ?? null,
    peaks = before?.peaks ?? null,
    gif = before?.gif ?? null,
    sticker = before?.sticker ?? null,
  } = told;
  return { ...told, body, peaks, gif, sticker };
}

/** What a message's file is like, as its row tells. */
export function attachmentOf(row: Raw<'messages'>): Pick<Message, 'peaks' | 'durationMs' | 'thumbPath' | 'file'> {
  const peaks = listOf(row.media_peaks)
    .map((peak) => (peak === null ? 0 : looseNumber(peak)))
    .filter((peak) => peak !== null);
  const ms = looseNumber(row.media_ms);
  const name = looseText(row.file_name);
  return {
    peaks: peaks.length > 0 ? peaks : null,
    durationMs: ms !== null && ms > 0 ? ms : null,
    thumbPath: looseText(row.media_thumb_path) || null,
    file: name
      ? { name, size: looseNumber(row.file_size) ?? 0, mime: receivedType(looseText(row.file_mime), name) }
      : null,
  };
}

export const DELETE_FOR_EVERYONE_HOURS = 48;

const DELETABLE = new Set(['text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif']);

type Verdict = { ok: true } | { ok: false; why: 'not_yours' | 'deleted' | 'kind' | 'too_late' };

/** Whether the user may take a message back from everybody. The backend decides in the end. */
export function canDeleteForEveryone(
  message: Pick<Message, 'deletedAt' | 'kind' | 'createdAt'>,
  mine: boolean,
  now: number,
): Verdict {
  if (!mine) return { ok: false, why: 'not_yours' };
  if (message.deletedAt) return { ok: false, why: 'deleted' };
  if (!DELETABLE.has(message.kind)) return { ok: false, why: 'kind' };
  const inTime = now - timeOf(message.createdAt) < DELETE_FOR_EVERYONE_HOURS * 3_600_000;
  return inTime ? { ok: true } : { ok: false, why: 'too_late' };
}
