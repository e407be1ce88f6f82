/*
 * Carries out the app's file operations with expo-file-system. Addresses come in as text, pass
 * through fileAddress and become File or Directory objects anew in each call. What write,
 * openWriter, copy and move write to goes through writable, which makes the folders first. The
 * handle behind openWriter belongs to the caller, who must call close.
 */
import { Directory, File, FileMode, Paths } from 'expo-file-system';
import { fileAddress } from './fileAddress';
import type { Files } from './files.types';

/**
 * The most bytes that copyPieces reads at a time, 1 MiB: a file of 2.5 MiB goes over in three
 * pieces.
 */
const COPY_PIECE = 1_048_576;

const fileAt = (address: string) => new File(fileAddress(address));

function writable(address: string): File {
  const file = fileAt(address);
  // Addresses of other apps have no folder that could be made.
  if (address.startsWith('file:')) file.parentDirectory.create({ intermediates: true, idempotent: true });
  return file;
}

/**
 * Only the slash at the end tells a folder from a file, so remove depends on callers keeping it.
 */
const found = (path: string) => (path.endsWith('/') ? new Directory(fileAddress(path)) : fileAt(path));

export const files: Files = {
  /** A folder for the app's own files: libraries keep theirs beside it, databases and updates among them. */
  get documents() {
    // This must stay a getter: the folder function is defined at the end of the module and doesn't
    // exist yet while this object is made.
    return folder(new Directory(Paths.document, 'velmora'));
  },
  get cache() {
    return folder(Paths.cache);
  },

  readText: (file) => fileAt(file).text(),
  readBytes: (file) => fileAt(file).bytes(),
  async readPart(file, from, length) {
    const handle = fileAt(file).open(FileMode.ReadOnly);
    try {
      // A start at or behind the end gives an empty array. With 5 bytes, a start at 3 goes on to
      // the read and a start at 5 ends here.
      if (from >= (handle.size ?? 0)) return new Uint8Array();
      handle.offset = from;
      return handle.readBytes(length);
    } finally {
      handle.close();
    }
  },
  write: async (file, content) => writable(file).write(content),
  async openWriter(file) {
    const target = writable(file);
    // Empties an older file, so that nothing of a longer one remains behind the new bytes.
    target.create({ overwrite: true });
    const handle = target.open(FileMode.WriteOnly);
    return { write: (bytes) => handle.writeBytes(bytes), close: async () => handle.close() };
  },
  copy: (file, to) => fileAt(file).copy(writable(to), { overwrite: true }),
  move: (file, to) => fileAt(file).move(writable(to), { overwrite: true }),
  async remove(path) {
    const target = found(path);
    if (target.exists) target.delete();
  },

  async size(file) {
    const { exists, size } = fileAt(file).info();
    return exists ? (size ?? null) : null;
  },
  async list(path) {
    const directory = new Directory(fileAddress(path));
    return directory.exists ? directory.list().map((entry) => entry.uri) : [];
  },
  freeSpace: async () => Paths.availableDiskSpace,

  async openElsewhere(file, type) {
    const { startActivityAsync } = await import('expo-intent-launcher');
    const READ_GRANTED = 1;
    try {
      await startActivityAsync('android.intent.action.VIEW', {
        data: fileAt(file).contentUri,
        type,
        flags: READ_GRANTED,
      });
      return true;
    } catch {
      return false;
    }
  },
  async saveToFolder(file, name, type) {
    const picked = await Directory.pickDirectoryAsync().catch(() => null); // backing out rejects
    if (!picked) return false;
    // The system adds the extension that goes with the type.
    const target = picked.createFile(name.replace(/\.[^.]+$/, ''), type);
    await copyPieces(fileAt(file), target);
    return true;
  },
};

/** Some storage apps refuse to open a file for writing in pieces. Those get it whole. */
async function copyPieces(from: File, to: File): Promise<void> {
  let into;
  try {
    into = to.open(FileMode.WriteOnly);
  } catch {
    to.write(from.bytesSync());
    return;
  }
  const source = from.open(FileMode.ReadOnly);
  try {
    // An empty piece marks the end, so an empty file is done after the first read.
    for (let piece; (piece = source.readBytes(COPY_PIECE)).length > 0;) {
      into.writeBytes(piece);
      await new Promise((next) => setTimeout(next, 0)); // the screen goes on moving meanwhile
    }
  } finally {
    source.close();
    into.close();
  }
}

/**
 * Callers put names straight behind a folder's address, so the slash has to be there even when the
 * library leaves it out.
 */
const folder = (directory: Directory) => (directory.uri.endsWith('/') ? directory.uri : `${directory.uri}/`);
