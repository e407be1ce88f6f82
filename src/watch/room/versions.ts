import { createOwnedStore } from '@/backend/data/owner';

/** The highest version of a room that was heard or made since the app was started, by the room's id. */
const versions = createOwnedStore(() => new Map<string, number>());

export const highestVersion = (roomId: string): number => versions.get().get(roomId) ?? 0;

/**
 * A room opens at 0 and takes whatever it hears. What the user then decides must still be newer than what they decided
 * before they left, or nobody would follow.
 */
export function noteVersion(roomId: string, version: number): void {
  if (version > highestVersion(roomId)) versions.get().set(roomId, version);
}
