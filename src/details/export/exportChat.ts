import { report } from '@/backend/client/report';
import { listMessages, listOlderMessages } from '@/backend/data/messages';
import { currentOwner } from '@/backend/data/owner';
import { signMedia } from '@/backend/media/signedAddresses';
import { cursorOf } from '@/backend/models/cursor';
import type { Message } from '@/backend/models/message';
import { files } from '@/platform/files';
import { uuid } from '@/platform/random';
import { sharing } from '@/platform/sharing';
import { download } from '@/platform/transfers';
import { roomPeople } from '@/rooms/members';
import type { Room, RoomPerson } from '@/rooms/room';
import { buildChatHtml, buildChatText } from './exportFiles';
import {
  type ExportLine,
  MEDIA_LIMIT_BYTES,
  mediaToFetch,
  MESSAGE_LIMIT,
  type MissingReason,
  toLines,
  zipName,
} from './exportLines';
import { ZipStream } from './zipStream';

const PAGE = 500;
const folder = () => `${files.cache}exports/`;

export type ExportHistory = {
  messages: Message[];
  people: RoomPerson[];
  /** There may be more than can be exported. */
  truncated: boolean;
};

type Left = Record<Exclude<MissingReason, 'without-media'>, number>;

export type ExportFile = {
  uri: string;
  name: string;
  bytes: number;
  messages: number;
  /** How many files are not in it, by why. */
  left: Left;
};

export type ExportProgress =
  | { stage: 'media'; done: number; total: number }
  | { stage: 'packing' }
  | { stage: 'ready'; file: ExportFile };

type Request = {
  room: Pick<Room, 'kind'>;
  title: string;
  history: ExportHistory;
  withMedia: boolean;
  onProgress: (progress: ExportProgress) => void;
  /** Asked before each file. */
  cancelled?: () => boolean;
};

/** The user has stopped the export, or has left the phone to somebody else. */
export class Cancelled extends Error {
  override name = 'Cancelled';
  constructor() {
    super('Export cancelled.');
  }
}

/** All that the backend gives the user of a chat. */
export async function readHistory(roomId: string): Promise<ExportHistory> {
  let messages: Message[] = [];
  for (let page = await listMessages(roomId, PAGE); ;) {
    messages = [...page, ...messages];
    const [oldest] = messages;
    if (page.length < PAGE || messages.length >= MESSAGE_LIMIT || !oldest) break;
    page = await listOlderMessages(roomId, cursorOf(oldest), PAGE);
  }
  return { messages, people: await roomPeople(roomId), truncated: messages.length >= MESSAGE_LIMIT };
}

/**
 * Puts a chat into one archive, in the phone's cache. The last one goes first. What fails or is stopped leaves nothing
 * behind, and so does the export of somebody who has signed out meanwhile.
 */
export async function exportChat({ room, title, history, withMedia, ...request }: Request): Promise<ExportFile> {
  const { onProgress, cancelled = () => false } = request;
  const owner = currentOwner();
  const isOurs = () => currentOwner() === owner;
  const exportedAt = new Date();
  const lines = toLines(history.messages, history.people, withMedia);
  const meta = { title, kind: room.kind, exportedAt, withMedia };
  const name = zipName(title, exportedAt);
  const uri = folder() + encodeURIComponent(name);
  const left: Left = { limit: 0, refused: 0, failed: 0 };

  await files.remove(folder()).catch(() => {});
  const writer = await files.openWriter(uri);
  const zip = new ZipStream((chunk) => writer.write(chunk));
  try {
    await addMedia(zip, lines, left, {
      onProgress,
      check() {
        if (cancelled() || !isOurs()) throw new Cancelled();
      },
    });
    onProgress({ stage: 'packing' });
    zip.addText('chat.html', buildChatHtml(meta, lines, history.truncated));
    zip.addText('chat.txt', buildChatText(meta, lines, history.truncated));
    await zip.end();
    await writer.close();
    if (!isOurs()) throw new Cancelled();
  } catch (error) {
    await writer.close().catch(() => {});
    await files.remove(folder()).catch(() => {});
    throw error;
  }
  const file = { uri, name, bytes: zip.written, messages: lines.length, left };
  onProgress({ stage: 'ready', file });
  return file;
}

type Steps = { onProgress: (progress: ExportProgress) => void; check: () => void };

async function addMedia(zip: ZipStream, lines: readonly ExportLine[], left: Left, { onProgress, check }: Steps) {
  const wanted = mediaToFetch(lines);
  const total = wanted.length;
  if (total === 0) return;
  const budget = Math.min(MEDIA_LIMIT_BYTES, Math.max(0, Math.floor((await files.freeSpace()) / 3)));
  let used = 0;
  for (const [done, { media }] of wanted.entries()) {
    check();
    onProgress({ stage: 'media', done, total });
    if (!media?.file) continue;
    const got = used >= budget ? 'limit' : await fetchFile(media.path);
    check(); // before anything of it is written
    const reason = typeof got === 'string' ? got : used + got.length > budget ? 'limit' : null;
    if (reason === null) {
      const bytes = got as Uint8Array;
      zip.addFile(media.file, bytes);
      used += bytes.length;
    } else {
      left[reason]++;
      media.file = null;
      media.missing = reason;
    }
  }
  onProgress({ stage: 'media', done: total, total });
}

async function fetchFile(path: string): Promise<Uint8Array | 'refused' | 'failed'> {
  const signed = await signMedia('media', path);
  if (typeof signed === 'string') return signed;
  const part = `${folder()}part-${uuid()}`;
  try {
    const status = await download(signed.url, part);
    if (status < 200 || status > 299) throw new Error(`the store answered ${status}`);
    return await files.readBytes(part);
  } catch (error) {
    report(error, 'export.media');
    return 'failed';
  } finally {
    await files.remove(part).catch(() => {});
  }
}

const TYPE = 'application/zip';

export async function shareExport({ uri }: ExportFile): Promise<void> {
  if (!(await sharing.file(uri, { type: TYPE, title: 'Save or send the chat' }))) {
    throw new Error('Sharing is not available on this phone.');
  }
}

/** False when the user picks no folder. */
export const saveExportToFolder = ({ uri, name }: ExportFile): Promise<boolean> => files.saveToFolder(uri, name, TYPE);
