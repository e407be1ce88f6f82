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

/** Whether one of the page's databases holds the text, which it does a moment after that shows. */
export const isStored = (page: Page, text: string) =>
  page.evaluate(async (wanted) => {
    const pool = await (await navigator.storage.getDirectory()).getDirectoryHandle('expo-sqlite');
    for await (const file of pool.values()) {
      if (file.kind === 'file' && (await (await file.getFile()).text()).includes(wanted)) return true;
    }
    return false;
  }, text);
