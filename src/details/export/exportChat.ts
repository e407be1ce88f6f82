import { report } from '@/backend/client/report';
import { listMessages, listOlderMessages } from '@/backend/data/messages';
import { currentStay } from '@/backend/data/owner';
import { signMedia } from '@/backend/media/signedAddresses';
import { cursorOf } from '@/backend/models/cursor';
import type { Message } from '@/backend/models/message';
import { readHidden } from '@/rooms/hiddenMessages';
import { files } from '@/platform/files/files';
import { uuid } from '@/platform/kept/random';
import { sharing } from '@/platform/files/sharing';
import { download } from '@/platform/files/transfers';
import { roomPeople } from '@/rooms/members';
import type { Room, RoomPerson } from '@/rooms/room';
import { chatHtml, chatText } from './exportFiles';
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
const TYPE = 'application/zip';

const exportsFolder = () => `${files.cache}exports/`;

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

/** All that the backend gives the user of a chat, without what they have deleted for themselves. */
export async function readHistory(roomId: string): Promise<ExportHistory> {
  let page = await listMessages(roomId, PAGE);
  const messages = [...page];
  while (page[0] && page.length === PAGE && messages.length < MESSAGE_LIMIT) {
    page = await listOlderMessages(roomId, cursorOf(page[0]), PAGE);
    messages.push(...page);
  }
  const hidden = new Set(await readHidden(roomId));
  return {
    messages: messages.filter(({ id }) => !hidden.has(id)),
    people: await roomPeople(roomId),
    truncated: messages.length >= MESSAGE_LIMIT,
  };
}

/**
 * Puts a chat into one archive, in the phone's cache. The last one goes first. What fails or is stopped leaves nothing
 * behind, and so does the export of somebody who has signed out meanwhile.
 */
export async function exportChat({ room, title, history, withMedia, onProgress, cancelled }: Request) {
  const { isHere } = currentStay();
  const exportedAt = new Date();
  const lines = toLines(history.messages, history.people, withMedia);
  const meta = { title, kind: room.kind, exportedAt, withMedia };
  const name = zipName(title, exportedAt);
  // A folder of its own: an export that was left during a download ends late, and must not take the next one along.
  const folder = `${exportsFolder()}${uuid()}/`;
  const uri = folder + name;

  await files.remove(exportsFolder()).catch(() => {});
  const writer = await files.openWriter(uri);
  const zip = new ZipStream((chunk) => writer.write(chunk));
  try {
    const left = await addMedia(zip, lines, folder, onProgress, () => {
      if (cancelled?.() || !isHere()) throw new Cancelled();
    });
    onProgress({ stage: 'packing' });
    await zip.addText('chat.html', chatHtml(meta, lines, history.truncated));
    await zip.addText('chat.txt', chatText(meta, lines, history.truncated));
    await zip.end();
    await writer.close();
    if (!isHere()) throw new Cancelled();
    const file: ExportFile = { uri, name, bytes: zip.written, messages: lines.length, left };
    onProgress({ stage: 'ready', file });
    return file;
  } catch (error) {
    await writer.close().catch(() => {});
    await files.remove(folder).catch(() => {});
    throw error;
  }
}

/** Adds the lines' files while there is room, and notes at each of the others why it is missing. */
async function addMedia(
  zip: ZipStream,
  lines: readonly ExportLine[],
  folder: string,
  onProgress: Request['onProgress'],
  check: () => void,
): Promise<Left> {
  const left: Left = { limit: 0, refused: 0, failed: 0 };
  const wanted = mediaToFetch(lines);
  const total = wanted.length;
  if (total === 0) return left;
  const budget = Math.min(MEDIA_LIMIT_BYTES, Math.floor((await files.freeSpace()) / 3));
  let used = 0;
  for (const [done, media] of wanted.entries()) {
    check();
    onProgress({ stage: 'media', done, total });
    const found = used < budget ? await fetchFile(media.path, folder) : 'limit';
    check(); // a download takes long enough to sign out
    const file = typeof found === 'object' && used + found.size > budget ? 'limit' : found;
    if (typeof file === 'object') {
      await zip.addFile(media.file, file.size, (from, length) => {
        check();
        return files.readPart(file.uri, from, length);
      });
      used += file.size;
    } else {
      left[file]++;
      Object.assign(media, { file: null, missing: file });
    }
    if (typeof found === 'object') await files.remove(found.uri).catch(() => {});
  }
  onProgress({ stage: 'media', done: total, total });
  return left;
}

async function fetchFile(path: string, folder: string): Promise<{ uri: string; size: number } | 'refused' | 'failed'> {
  const signed = await signMedia('media', path);
  if (typeof signed === 'string') return signed;
  const uri = `${folder}part-${uuid()}`;
  try {
    const status = await download(signed.url, uri);
    if (status < 200 || status > 299) throw new Error(`the store answered ${status}`);
    const size = await files.size(uri);
    if (size === null) throw new Error('the file is gone');
    return { uri, size };
  } catch (error) {
    report(error, 'export.media');
    await files.remove(uri).catch(() => {});
    return 'failed';
  }
}

export async function shareExport({ uri }: ExportFile): Promise<void> {
  if (!(await sharing.file(uri, { type: TYPE, title: 'Save or send the chat' }))) {
    throw new Error('Sharing is not available on this phone.');
  }
}

/** False when the user picks no folder. */
export const saveExportToFolder = ({ uri, name }: ExportFile): Promise<boolean> => files.saveToFolder(uri, name, TYPE);
