import { createListeners } from '@/listeners';
import { storage } from '@/platform/kept/storage';
import { createStore, type Store } from '@/store';

/** Names the account whose data the phone's stores hold. */
const MARK = 'velmora.account.owner';

const owner = createStore<{ userId: string | null }>({ userId: null }); // another object for each stay
let adopts = false;

/**
 * Says whose stored lists and drafts may be read and written from now on. `adoptUntagged`, for a start that found no
 * mark, lets this user take over what was stored before lists named their owner.
 */
export function setOwner(userId: string | null, { adoptUntagged = false } = {}): void {
  const isSame = userId === currentOwner();
  adopts = (isSame && adopts) || (adoptUntagged && Boolean(userId));
  if (!isSame) owner.set({ userId });
}

export const currentOwner = (): string | null => owner.get().userId;

/** One person's time on this phone. */
export type Stay = {
  userId: string | null;
  /** False once they have signed out, even if they are back, and always for nobody. */
  isHere(): boolean;
};

/** The stay of whoever is signed in. Take it where work begins: what it ends with belongs to them alone. */
export function currentStay(): Stay {
  const mine = owner.get();
  return { userId: mine.userId, isHere: () => mine.userId !== null && mine === owner.get() };
}

export const adoptsUntagged = (): boolean => adopts;

/**
 * A store for what the app remembers of people while it runs. It starts anew whenever the owner changes, so nobody meets
 * what was remembered for somebody else. An answer that may come late belongs into the value that was there when it was
 * asked for.
 */
export function createOwnedStore<T>(start: () => T): Store<T> {
  const changes = createListeners();
  let held: { by: object; value: T } | null = null;
  const get = () => {
    const by = owner.get();
    if (held?.by !== by) held = { by, value: start() };
    return held.value;
  };
  return {
    get,
    set(next) {
      if (Object.is(next, get())) return;
      held = { by: owner.get(), value: next };
      changes.tell();
    },
    subscribe(listener) {
      const releases = [owner.subscribe(listener), changes.add(listener)];
      return () => releases.forEach((release) => release());
    },
  };
}

export const readMark = (): Promise<string | null> => storage.read(MARK).catch(() => null);
export const writeMark = (userId: string): Promise<void> => storage.write(MARK, userId).catch(() => {});
export const clearMark = (): Promise<void> => storage.remove(MARK).catch(() => {});
