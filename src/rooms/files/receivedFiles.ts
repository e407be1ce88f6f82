import { useEffect, useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { createOwnedStore } from '@/backend/data/owner';
import { signMedia } from '@/backend/media/signedAddresses';
import { AttachRefused } from '@/backend/models/attachments';
import { displayFileName, safeFileName } from '@/backend/models/fileNames';
import { files } from '@/platform/files/files';
import { saveToGallery as save } from '@/platform/pictures/gallery';
import { sharing } from '@/platform/files/sharing';
import { download } from '@/platform/files/transfers';
import { type Store, useStore } from '@/store';
import { receivedFolder } from './receivedFolder';

const REFUSED = {
  gone: 'This file can no longer be opened.',
  notLoaded: "We couldn't get this file. Check your connection and try again.",
  noShareSheet: "Sharing isn't available on this phone.",
  noGallery: 'Allow Velmora to save to your phone, then try again.',
};

/** A message's file: the message's id, where the backend keeps the file, and what it is called. */
type ReceivedFile = { id: string; path: string; name: string };

/** The downloads under way, by where they end up. */
const downloads = createOwnedStore(() => new Map<string, Promise<void>>());

const copyOf = ({ id, name }: Pick<ReceivedFile, 'id' | 'name'>) => `${receivedFolder()}${id}/${nameOnDisk(name)}`;

/** Where the file lies on the phone. Loads it the first time; throws `AttachRefused` when that can't be. */
export async function localCopy({ id, path, name }: ReceivedFile): Promise<string> {
  const copy = copyOf({ id, name });
  if (await files.size(copy)) return copy;
  const running = downloads.get();
  let loading = running.get(copy);
  if (!loading) {
    loading = load(id, path, copy).finally(() => running.delete(copy));
    running.set(copy, loading);
  }
  await loading;
  return copy;
}

/** The phone's copy of a voice note, if it has one, and a way to keep one: what was heard plays without a network, too. */
export function useKeptNote(id: string, path: string | null | undefined) {
  const [kept, setKept] = useState<string | null>(null);
  const name = 'voice.m4a';
  useEffect(() => {
    if (!path) return;
    let isOver = false;
    const copy = copyOf({ id, name });
    files.size(copy).then((size) => size && !isOver && setKept(copy), reported('voice.kept'));
    return () => {
      isOver = true;
      setKept(null);
    };
  }, [id, path]);
  async function keep() {
    if (!path || kept) return;
    try {
      setKept(await localCopy({ id, path, name }));
    } catch (error) {
      if (!(error instanceof AttachRefused)) report(error, 'voice.keep'); // that one only says that it can't be had now
    }
  }
  return { kept, keep };
}

/** Loads the file beside its place, for what lies there counts as whole. */
async function load(id: string, path: string, copy: string): Promise<void> {
  const account = downloads.get();
  const signed = await signMedia('media', path);
  if (signed === 'refused') throw new AttachRefused(REFUSED.gone);
  if (signed === 'failed') throw new AttachRefused(REFUSED.notLoaded);
  const part = `${copy}.part`;
  note(progress, id, 0);
  try {
    const status = await download(signed.url, part, { onProgress: (fraction) => note(progress, id, fraction) });
    const isHere = account === downloads.get(); // whoever asked may have signed out
    if (status < 200 || status > 299 || !isHere) throw new AttachRefused(REFUSED.notLoaded);
    await files.move(part, copy);
  } catch (error) {
    await files.remove(part).catch(() => {});
    throw error;
  } finally {
    note(progress, id, null);
  }
}

/** Bytes that a phone's file names can have, less those of the ending while it is loaded. */
const LONGEST_NAME = 250;

/** The name as others wrote it, kept from leading anywhere else or being too long for the disk. */
function nameOnDisk(name: string): string {
  const safe = safeFileName(name);
  const short = new TextEncoder().encode(safe).length > LONGEST_NAME ? displayFileName(safe, LONGEST_NAME / 5) : safe;
  return short.replaceAll(/%(?=[\da-f]{2})/gi, '%25'); // in an address, "%2f" is a "/"
}

/** Opens the file in another app, or offers to share it where none takes it. */
export async function openChatFile({ mime, ...file }: ReceivedFile & { mime?: string | null }): Promise<void> {
  const copy = await localCopy(file);
  const type = mime || 'application/octet-stream';
  if (await files.openElsewhere(copy, type)) return;
  report(new Error(`no app opens ${type}`), 'chat.file.open');
  await shareLocal(copy, mime ?? undefined);
}

export async function shareLocal(uri: string, type?: string): Promise<void> {
  if (!(await sharing.file(uri, { type }))) throw new AttachRefused(REFUSED.noShareSheet);
}

/** Puts a photo or video among the phone's own. */
export async function saveToGallery(uri: string): Promise<void> {
  if ((await save(uri)) === 'denied') throw new AttachRefused(REFUSED.noGallery);
}

/** Something about messages, by their ids. */
type Notes<T> = Store<ReadonlyMap<string, T>>;

const progress: Notes<number> = createOwnedStore(() => new Map());
const notices: Notes<string> = createOwnedStore(() => new Map());

function note<T>(notes: Notes<T>, id: string, value: T | null): void {
  const next = new Map(notes.get());
  if (value === null) next.delete(id);
  else next.set(id, value);
  notes.set(next);
}

const useNote = <T>({ get, subscribe }: Notes<T>, id: string): T | null =>
  useStore({ get: () => get().get(id) ?? null, subscribe });

/** The fraction of a message's file that is loaded, while it is being loaded. */
export const useDownloadProgress = (messageId: string): number | null => useNote(progress, messageId);

/** A sentence to show on a message's file, as why it didn't open. */
export const setFileNotice = (messageId: string, text: string | null): void => note(notices, messageId, text);
export const useFileNotice = (messageId: string): string | null => useNote(notices, messageId);
