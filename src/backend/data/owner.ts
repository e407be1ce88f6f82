import { storage } from '@/platform/storage';

/** Names the account whose data the phone's stores hold. */
const MARK = 'velmora.account.owner';

let owner: string | null = null;
let adopts = false;

/**
 * Says whose stored lists and drafts may be read and written from now on. `adoptUntagged`, for a start that found no
 * mark, lets this user take over what was stored before lists named their owner.
 */
export function setOwner(userId: string | null, { adoptUntagged = false } = {}): void {
  if (userId !== owner) adopts = false;
  owner = userId;
  if (adoptUntagged && userId) adopts = true;
}

export const currentOwner = (): string | null => owner;
export const adoptsUntagged = (): boolean => adopts;

export const readMark = (): Promise<string | null> => storage.read(MARK).catch(() => null);
export const writeMark = (userId: string): Promise<void> => storage.write(MARK, userId).catch(() => {});
export const clearMark = (): Promise<void> => storage.remove(MARK).catch(() => {});
