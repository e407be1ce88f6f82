import { nameOf, offerDownload } from '../browser/download';
import { blobAt, CACHE, DOCUMENTS, listAt, putBlob, removeAt } from '../browser/fileStore';
import type { Files } from './files.types';

export const files: Files = {
  documents: DOCUMENTS,
  cache: CACHE,

  readText: async (file) => (await blobAt(file)).text(),
  readBytes: async (file) => new Uint8Array(await (await blobAt(file)).arrayBuffer()),
  async readPart(file, from, length) {
    const piece = (await blobAt(file)).slice(from, from + length);
    return new Uint8Array(await piece.arrayBuffer());
  },
  write: (file, content) => putBlob(file, blobOf(content)),
  async openWriter(file) {
    let written = new Blob();
    return {
      write: (bytes) => void (written = new Blob([written, blobOf(bytes)])),
      close: () => putBlob(file, written),
    };
  },
  copy: async (file, to) => putBlob(to, await blobAt(file)),
  async move(file, to) {
    await putBlob(to, await blobAt(file));
    if (to !== file) await removeAt(file);
  },
  remove: removeAt,

  size: (file) =>
    blobAt(file).then(
      (blob) => blob.size,
      () => null,
    ),
  list: listAt,
  async freeSpace() {
    const { quota = 0, usage = 0 } = await navigator.storage.estimate();
    return Math.max(0, quota - usage);
  },

  /**
   * A browser shows the types it knows in a new tab and downloads the others. The tab has the app's own address, so
   * what could run scripts there, SVG pictures among it, is never shown.
   */
  async openElsewhere(file, type) {
    const blob = (await blobAt(file)).slice(0, undefined, type);
    const address = URL.createObjectURL(blob);
    const tab =
      /^((image|video|audio)\/[\w-]+|application\/pdf|text\/plain)$/.test(type) && window.open(address, '_blank');
    if (!tab) offerDownload(blob, nameOf(file));
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
    return true;
  },
  async saveToFolder(file, name, type) {
    const blob = (await blobAt(file)).slice(0, undefined, type);
    const { showSaveFilePicker } = window as { showSaveFilePicker?: SaveFilePicker };
    try {
      const picked = await showSaveFilePicker?.({ suggestedName: name });
      const into = await picked?.createWritable();
      await into?.write(blob);
      await into?.close();
      if (!into) offerDownload(blob, name); // the browser asks for the folder itself, or has one set
      return true;
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return false;
      throw error;
    }
  },
};

/** Only Chromium has this function, which TypeScript's own types leave out. */
type SaveFilePicker = (options: { suggestedName: string }) => Promise<FileSystemFileHandle>;

const blobOf = (content: string | Uint8Array) =>
  new Blob([typeof content === 'string' ? content : new Uint8Array(content)]);
