/*
 * Prepares a chat for export: toLines sorts the messages and settles for each one the sender's
 * name, the wording and the archive path of its file. The text and page writers, the list of files
 * to fetch and the summary work from these lines, so what is decided here holds for all of them. A
 * file that stays out of the archive has a reason in place of its path. Messages whose time can't
 * be read are kept and told as undated.
 */
import { compareIds } from '@/backend/models/cursor';
import type { Message } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';
import { clock, minuteClock, twoDigits } from '@/clock';
import { counted } from '@/counted';
import { cutText } from '@/cutText';
import { dayLabelLong, keyOfDate } from '@/dayKey';
import { joinNames } from '@/joinNames';
import type { RoomPerson } from '@/rooms/room';

/** So many messages go into one export. */
export const MESSAGE_LIMIT = 20_000;
/** So much media, in bytes. People read 250 MB. */
export const MEDIA_LIMIT_BYTES = 250 * 1024 * 1024;
/** With so many files an export takes a while. */
export const MANY_FILES = 150;
export const NOT_E2E_LINE =
  'Velmora keeps chats on its servers, encrypted, readable only by the people in the chat. They are not end-to-end encrypted.';

/** Why a file is not in the archive. */
const MISSING = {
  'without-media': 'not included: exported without media',
  refused: 'not included: no longer available to you',
  failed: 'not included: it could not be downloaded',
  limit: 'not included: the export reached its size limit',
} as const;
export type MissingReason = keyof typeof MISSING;

export const missingWords = (reason: MissingReason): string => MISSING[reason];

/** The messages that are files, and how people call these. */
const MEDIA = { photo: 'photo', video: 'video', voice: 'voice note', file: 'document' } as const;
type MediaKind = keyof typeof MEDIA;
/**
 * The order of the keys in MEDIA is also the order in the summary: photos, videos, voice notes,
 * documents.
 */
const MEDIA_KINDS = Object.keys(MEDIA) as MediaKind[];

type Media = {
  kind: MediaKind;
  /** Where the backend keeps it. */
  path: string;
};
/** Under that name in the archive. */
type Included = Media & { file: string; missing: null };
/**
 * Exactly one of file and missing is null, so a check of file also tells the compiler whether
 * there is a reason.
 */
export type ExportMedia = Included | (Media & { file: null; missing: MissingReason });

/** A message as the archive tells it. */
export type ExportLine = {
  id: string;
  createdAt: string;
  /** Nobody for what the app itself says. */
  who: string | null;
  mine: boolean;
  /**
   * Plain words, not escaped for HTML; the page does that itself.
   */
  text: string;
  deleted: boolean;
  /**
   * Null for a message without a file, and for a deleted one even if it had a file.
   */
  media: ExportMedia | null;
};

/** A chat's messages in their order. */
export function toLines(messages: readonly Message[], people: readonly RoomPerson[], withMedia: boolean): ExportLine[] {
  const byMember = new Map(people.map((person) => [person.memberId, person]));
  const byUser = new Map(people.map((person) => [person.userId, person]));
  // Sorts a copy, because sort works in place and the caller's list is readonly. The id decides
  // between messages of the same time, so their order doesn't depend on how they came in.
  const inOrder = [...messages].sort((a, b) => compareIds(a.createdAt, b.createdAt) || compareIds(a.id, b.id));
  return inOrder.map((message) => {
    const { id, createdAt, kind, senderMemberId, senderUserId } = message;
    // The member id comes first, and the user id finds the person when the message has no member
    // id or an unknown one.
    const person = byMember.get(senderMemberId ?? '') ?? byUser.get(senderUserId ?? '');
    // A message with neither id counts as the app's own, whatever its kind. One with an id that
    // matches nobody is from "Someone who left".
    const isApp = kind === 'system' || (!senderMemberId && !senderUserId);
    const mine = person?.isSelf === true;
    // Deletion takes both the words and the media off the line, so neither a caption nor a path
    // gets into the archive.
    const deleted = message.deletedAt !== null;
    return {
      id,
      createdAt,
      who: isApp ? null : mine ? 'You' : (person?.name ?? 'Someone who left'),
      mine,
      text: deleted ? 'This message was deleted' : wordsOf(message),
      deleted,
      media: deleted ? null : mediaOf(message, withMedia),
    };
  });
}

function mediaOf(message: Message, withMedia: boolean): ExportMedia | null {
  const kind = MEDIA_KINDS.find((known) => known === message.kind);
  const path = message.mediaPath;
  // GIFs and stickers aren't among the media kinds, so they are told in words without a file, and
  // so is a photo that has no path.
  if (!kind || !path) return null;
  return withMedia
    ? { kind, path, file: mediaFileName(message), missing: null }
    : { kind, path, file: null, missing: 'without-media' };
}

/** What stands for a message. */
function wordsOf({ kind, body, durationMs, file }: Message): string {
  const text = body?.trim() ?? '';
  // Takes seconds: 12.6 becomes 13 and reads 0:13. Zero, a negative number or NaN gives null,
  // which the callers filter out, so "Voice note" then stands without a comma.
  const long = (seconds: number) => (Number.isFinite(seconds) && seconds > 0 ? minuteClock(Math.round(seconds)) : null);
  // A voice note keeps its length in seconds in the body, a video in durationMs, hence the
  // division by 1000. A kind not named here shows its trimmed body, which may be empty.
  switch (kind) {
    case 'photo':
      return 'Photo';
    case 'gif':
      return 'GIF';
    case 'sticker':
      return 'Sticker';
    case 'video':
      return ['Video', long((durationMs ?? 0) / 1000)].filter(Boolean).join(', ');
    case 'voice':
      return ['Voice note', long(Number(text))].filter(Boolean).join(', ');
    case 'file':
      return ['Document', file?.name].filter(Boolean).join(': ');
    case 'flare':
      return ['Check-in', text].filter(Boolean).join(': ');
    case 'card':
      return text || 'Plan';
    case 'system':
      return text || 'A line from Velmora';
    default:
      return text;
  }
}

/** Where a message's file lies in the archive. */
function mediaFileName({ id, createdAt, kind, file, mediaPath }: Message): string {
  const date = new Date(timeOf(createdAt));
  const stamp = Number.isNaN(date.getTime())
    ? 'undated'
    : `${keyOfDate(date)}_${twoDigits(date.getHours())}${twoDigits(date.getMinutes())}`;
  // The first eight letters and digits of the id tell files of the same minute apart:
  // "3a-b-c-d-e-f-0-1-2" gives "3abcdef0".
  const short = id.replaceAll(/[^A-Za-z0-9]/g, '').slice(0, 8);
  // A document's own name lends just its ending, so '../"Plan" <1>.PDF' adds "pdf" and can't
  // change the folder. Without a name the ending comes from the stored path.
  return `media/${stamp}_${short}.${extensionFor(kind, (kind === 'file' && file?.name) || mediaPath)}`;
}

/**
 * Endings that photos, videos and voice notes may keep; with another one they get the usual ending
 * of their kind.
 */
const KNOWN = ['jpg', 'jpeg', 'png', 'webp', 'heic', 'm4a', 'mp4', 'aac', 'ogg', 'webm', 'mp3'];

function extensionFor(kind: string, name: string | null | undefined): string {
  // Cuts the query off first, then the folders: "room/user/file.jpeg?token=1" leaves "file.jpeg".
  const last = (name ?? '').replace(/\?.*/s, '').split('/').pop() ?? '';
  // Without the check for a dot, lastIndexOf would give -1 and the whole of "notes" would count as
  // the ending.
  const ending = last.includes('.') ? last.slice(last.lastIndexOf('.') + 1).toLowerCase() : '';
  // One to eight plain letters or digits, so "tar-gz" becomes "bin" and nothing else from the
  // sender's name slips into the path.
  if (kind === 'file') return /^[a-z0-9]{1,8}$/.test(ending) ? ending : 'bin';
  if (KNOWN.includes(ending)) return ending === 'jpeg' ? 'jpg' : ending;
  return kind === 'voice' ? 'm4a' : kind === 'video' ? 'mp4' : 'jpg';
}

/** As in "07/03/2025, 09:05". */
export function stampOf(time: string | Date): string {
  const date = time instanceof Date ? time : new Date(timeOf(time));
  if (Number.isNaN(date.getTime())) return 'undated';
  // getMonth counts from 0, so March is 2 and needs the 1 added.
  const day = [twoDigits(date.getDate()), twoDigits(date.getMonth() + 1), date.getFullYear()].join('/');
  return `${day}, ${clock(date.getHours(), date.getMinutes())}`;
}

/** As in "Friday 7 March 2025". */
export const dayOf = (time: string): string => dayLabelLong(keyOfDate(new Date(timeOf(time)))) || 'Undated';

/** What the archive is called. */
export function zipName(title: string, date: Date): string {
  // Forbidden signs and control characters go first, since removing them can leave double spaces,
  // which the next step folds: "  What:\n now?/..  " becomes "What now..".
  const clean = title
    // oxlint-disable-next-line no-control-regex -- no file name may hold them
    .replaceAll(/[\\/:*?"<>|\u0000-\u001F]/g, '')
    .replaceAll(/\s+/g, ' ')
    .trim();
  return `Velmora chat - ${cutText(clean, 60) || 'Chat'} - ${keyOfDate(date)}.zip`;
}

/** What is to be in the archive, in its order. */
export const mediaToFetch = (lines: readonly ExportLine[]): Included[] =>
  lines.flatMap(({ media }) => (media?.file ? [media] : []));

/** As in "3 photos, 1 video and 2 documents". */
export function mediaSummary(lines: readonly ExportLine[]): string {
  // Counts by kind whether or not the file made it into the archive; mediaToFetch is the one that
  // leaves out missing files.
  const counts = MEDIA_KINDS.map((kind) => ({ kind, count: lines.filter(({ media }) => media?.kind === kind).length }))
    .filter(({ count }) => count > 0)
    .map(({ kind, count }) => counted(count, MEDIA[kind]));
  return joinNames(counts) || 'no photos or voice notes';
}

export function sizeLabel(bytes: number): string {
  if (bytes < 1024) return `${bytes} bytes`;
  // KB are rounded to whole numbers and MB to one decimal: 1,536 bytes read "2 KB" and 1,572,864
  // read "1.5 MB".
  return bytes < 1_048_576 ? `${Math.round(bytes / 1024)} KB` : `${(bytes / 1_048_576).toFixed(1)} MB`;
}
