import { createListeners } from '@/listeners';
import type { Files } from '@/platform/files/files.types';

type Calls = {
  files: Pick<Files, 'list' | 'remove' | 'write'>;
  /** Where they lie. Another account has another. */
  root: string;
  /** Answers null when there is no such photo for the user. A failure is worth another try. */
  fetchPhoto(path: string): Promise<Uint8Array | null>;
  /** Whether that person no longer shows the user a photo. */
  isHidden(path: string): Promise<boolean>;
  onError(error: unknown): void;
};

/**
 * People's photos as files, the newest of each. What shows images knows them by their address, and that of a private
 * photo changes by the hour: it would be fetched again and again, and be missing without the network.
 */
export function createPhotoFiles({ files, root, fetchPhoto, isHidden, onError }: Calls) {
  const kept = new Map<string, string>(); // by user ids
  const asked = new Map<string, string | null | undefined>();
  const changes = createListeners();
  let listing: Promise<void> | null = null;

  async function list() {
    for (const file of await files.list(root)) {
      const [userId = ''] = file.slice(file.lastIndexOf('/') + 1).split('_');
      kept.set(userId, file);
    }
  }

  async function renew(userId: string, path: string | null | undefined) {
    await (listing ??= list().catch(onError)); // once for all faces, which then ask for their addresses together
    const old = kept.get(userId);
    const name = `${userId}_${path?.split('/').at(-1)}`;
    if (path === undefined) return;
    const isKept = path !== null && old?.endsWith(`/${name}`);
    if (isKept && !(await isHidden(path))) return;
    const photo = path === null || isKept ? null : await fetchPhoto(path);
    if (asked.get(userId) !== path) return;
    if (photo) await files.write(root + name, photo);
    if (photo) kept.set(userId, root + name);
    else kept.delete(userId);
    if (old) await files.remove(old);
  }

  return {
    /** The file to show for a person, or null. */
    peek: (userId: string): string | null => kept.get(userId) ?? null,
    /** Takes where a person's photo lies: null when they have none, undefined while only what was kept can show. */
    async request(userId: string, path: string | null | undefined): Promise<void> {
      if (asked.has(userId) && asked.get(userId) === path) return;
      asked.set(userId, path);
      try {
        await renew(userId, path);
        changes.tell();
      } catch (error) {
        if (asked.get(userId) === path) asked.delete(userId);
        onError(error);
      }
    },
    subscribe: changes.add,
  };
}
