import { forgetAddresses } from './fileAddresses';

/**
 * The browser's stand-in for the phone's file system: blobs in IndexedDB by address. Blobs lie on disk, so a large file
 * costs no memory, and a copy costs nothing.
 */

export const DOCUMENTS = 'file:///documents/';
export const CACHE = 'file:///cache/';

const CACHE_KEPT_MS = 7 * 24 * 60 * 60 * 1000;

type Stored = { blob: Blob; at: number };

let opened: Promise<IDBDatabase> | null = null;

function open(): Promise<IDBDatabase> {
  opened ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('velmora-files', 1);
    request.onupgradeneeded = () => request.result.createObjectStore('files').createIndex('at', 'at');
    request.onsuccess = () => {
      request.result.onclose = () => (opened = null); // the user has cleared the browser's data
      clearOldCache(request.result);
      resolve(request.result);
    };
    request.onerror = () => reject(request.error ?? new Error('No room for files in this browser.'));
  });
  opened.catch(() => (opened = null)); // the next call tries again
  return opened;
}

/** A phone clears its cache when it needs room; a browser never would. */
function clearOldCache(db: IDBDatabase): void {
  const store = db.transaction('files', 'readwrite').objectStore('files');
  const old = store.index('at').openKeyCursor(IDBKeyRange.upperBound(Date.now() - CACHE_KEPT_MS));
  old.onsuccess = () => {
    const cursor = old.result;
    if (!cursor) return;
    if (String(cursor.primaryKey).startsWith(CACHE)) store.delete(cursor.primaryKey);
    cursor.continue();
  };
}

/** Runs one request on the store, and completes only when it is done for good: secrets lie there, too. */
export async function run<Result>(
  mode: IDBTransactionMode,
  task: (store: IDBObjectStore) => IDBRequest<Result>,
  durability: IDBTransactionDurability = 'default',
): Promise<Result> {
  const transaction = (await open()).transaction('files', mode, { durability });
  const request = task(transaction.objectStore('files'));
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve(request.result);
    transaction.onabort = () => reject(transaction.error ?? new Error('The file was not stored.'));
  });
}

const within = (folder: string) => IDBKeyRange.bound(folder, `${folder}\uffff`);

/** The file at an address: one of the app's own, or anything else that a page can load. */
export async function blobAt(address: string): Promise<Blob> {
  if (address.startsWith('file:')) {
    const stored = await run<Stored | undefined>('readonly', (store) => store.get(address));
    if (!stored) throw new Error(`There is no file at ${address}.`);
    return stored.blob;
  }
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`The file could not be loaded (${answer.status}).`);
  return answer.blob();
}

export async function putBlob(address: string, blob: Blob): Promise<void> {
  await run('readwrite', (store) => store.put({ blob, at: Date.now() } satisfies Stored, address));
  forgetAddresses(address);
}

/** Keeps something new in the cache, under an address of its own. */
export async function cacheBlob(blob: Blob, extension: string): Promise<string> {
  const address = `${CACHE}${crypto.getRandomValues(new Uint32Array(4)).join('-')}.${extension}`;
  await putBlob(address, blob);
  return address;
}

export async function removeAt(path: string): Promise<void> {
  await run('readwrite', (store) => store.delete(path.endsWith('/') ? within(path) : path));
  forgetAddresses(path);
}

/** The addresses directly in a folder; those of folders in it end in "/". */
export async function listAt(folder: string): Promise<string[]> {
  const keys = await run('readonly', (store) => store.getAllKeys(within(folder)));
  const entries = keys.map((key) => String(key).slice(folder.length).replace(/\/.*/, '/'));
  return [...new Set(entries)].map((entry) => folder + entry);
}
