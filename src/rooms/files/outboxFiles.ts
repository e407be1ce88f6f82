import { report, reported } from '@/backend/client/report';
import { files } from '@/platform/files/files';
import { forgetPlayed, wasPlayed } from './playedVideos';
import { receivedFolder } from './receivedFolder';

/** Files that wait to be sent. */
const outboxFolder = (): string => `${files.documents}outbox/`;

/** Kept since the app was started, so the item that names it may not be stored yet. */
const keptNow = new Set<string>();

/**
 * Keeps the app's own copy of a file that waits to be sent, and answers where it lies: still at `uri` when that failed.
 * What lies in the cache on its way to somewhere else is moved, unless others need it there.
 */
export async function keepFile(
  uri: string,
  id: string,
  extension: string,
  how: 'move' | 'copy' = 'move',
): Promise<string> {
  if (uri.startsWith(outboxFolder())) return uri;
  const kept = `${outboxFolder()}${id}.${extension}`;
  keptNow.add(kept);
  try {
    const isOurs = uri.startsWith(files.cache) && !uri.startsWith(receivedFolder());
    if (how === 'copy' || !isOurs) await files.copy(uri, kept);
    else if (!(await hasMoved(uri, kept))) await files.move(uri, kept);
    return kept;
  } catch (error) {
    report(error, 'outbox.keep');
    return uri;
  }
}

/** So it is when the app was ended before the item that names the file could be stored again. */
const hasMoved = async (from: string, to: string) =>
  (await files.size(from)) === null && (await files.size(to)) !== null;

/** Deletes a kept file. Files elsewhere are never touched. */
export async function dropFile(uri: string | null | undefined): Promise<void> {
  if (uri?.startsWith(outboxFolder())) await files.remove(uri).catch(reported('outbox.drop'));
}

/** Deletes kept files that none of the stored outboxes names. An app that is ended at the wrong time leaves some. */
export async function dropForgottenFiles(storedOutboxes: readonly string[]): Promise<void> {
  const isNamed = (uri: string) =>
    storedOutboxes.some((outbox) => outbox.includes(uri.slice(uri.lastIndexOf('/') + 1)));
  try {
    const kept = await files.list(outboxFolder());
    await Promise.all(kept.filter((uri) => !keptNow.has(uri) && !isNamed(uri)).map(files.remove));
  } catch (error) {
    report(error, 'outbox.forgotten');
  }
}

/** Deletes what was loaded of messages that are gone. */
export async function dropReceivedFiles(messageIds: readonly string[]): Promise<void> {
  const gone = new Set(messageIds.map((id) => `${receivedFolder()}${id}/`));
  try {
    const loaded = (await files.list(receivedFolder())).filter((folder) => gone.has(folder));
    const played = await Promise.all(loaded.map(wasPlayed));
    await Promise.all(loaded.map(files.remove));
    if (played.includes(true)) await forgetPlayed();
  } catch (error) {
    report(error, 'chat.file.drop');
  }
}

export async function dropAllFiles(): Promise<void> {
  await files.remove(outboxFolder()).catch(reported('outbox.dropAll'));
  await files.remove(receivedFolder()).catch(reported('outbox.dropDownloads'));
}
