/** How many files that nobody shows any more keep their address. */
const SPARE = 100;

type Shared = { url: Promise<string>; ready: string | null; users: number };

/** By file, the one asked for last at the end. All share its address: a browser decodes a picture once for each. */
const shared = new Map<string, Shared>();

function revoke({ url }: Shared) {
  url.then(URL.revokeObjectURL, () => {});
}

/** The address under which a page can show a file, until it is released. */
export async function fileAddress(file: string, load: () => Promise<Blob>) {
  const held = shared.get(file) ?? { url: load().then(URL.createObjectURL), ready: null, users: 0 };
  shared.delete(file);
  shared.set(file, held);
  held.users += 1;
  try {
    held.ready = await held.url;
  } catch (error) {
    if (shared.get(file) === held) shared.delete(file);
    throw error;
  }
  return {
    url: held.ready,
    release() {
      held.users -= 1;
      if (held.users > 0) return;
      if (shared.get(file) !== held) return revoke(held);
      const unused = [...shared].filter(([, { users }]) => users === 0);
      for (const [old, address] of unused.slice(0, -SPARE)) {
        shared.delete(old);
        revoke(address);
      }
    },
  };
}

/** The address of a file that is shown, or was until lately: a picture that comes back into sight stands there at once. */
export const knownAddress = (file: string): string | null => shared.get(file)?.ready ?? null;

/** Forgets the address of a file that has changed, or of all in a folder. Whoever shows one keeps the old content. */
export function forgetAddresses(path: string) {
  for (const [file, held] of shared) {
    if (path.endsWith('/') ? !file.startsWith(path) : file !== path) continue;
    shared.delete(file);
    if (held.users === 0) revoke(held);
  }
}
