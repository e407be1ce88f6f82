import type { Page } from 'playwright';

/** Everything that the app keeps in this browser: texts with their keys, and the names of its files. */
export const kept = (page: Page): Promise<string[]> =>
  page.evaluate(async () => {
    const found = [localStorage, sessionStorage].flatMap((store) => Object.entries(store).map(String));
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    for (const { name = '' } of await indexedDB.databases()) {
      const db = await answer(indexedDB.open(name));
      for (const store of db.objectStoreNames) {
        found.push(...(await answer(db.transaction(store).objectStore(store).getAllKeys())).map(String));
      }
      db.close();
    }
    return found;
  });

/** Whether one of the page's databases holds the text for good. It does a moment after that shows. */
export const isStored = (page: Page, text: string): Promise<boolean> =>
  page.evaluate(async (wanted) => {
    const pool = await (await navigator.storage.getDirectory()).getDirectoryHandle('expo-sqlite');
    async function read() {
      const texts: string[] = [];
      for await (const file of pool.values()) {
        if (file instanceof FileSystemFileHandle) texts.push(await (await file.getFile()).text());
      }
      return texts;
    }
    const isWritten = (await read()).some((found) => found.includes(wanted));
    // Each file begins with its name. While there is a journal, a page that closes takes back what was just written.
    return isWritten && !(await read()).some((found) => /^[^\0]+-journal\0/.test(found));
  }, text);
