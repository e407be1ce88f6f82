/** An open room is locked again after so long in the background. */
export const RELOCK_AFTER_MS = 30_000;

/** Whether the room is open since the app started. */
export type LockSession = {
  unlocked: boolean;
  /** When the app went to the background; null while it is in front. */
  awayAt: number | null;
};

export type SessionEvent = { kind: 'unlock' } | { kind: 'lock' } | { kind: 'app'; state: string; at: number };

export const COLD: LockSession = { unlocked: false, awayAt: null };

/** Answers the same object when nothing changes. */
export function nextSession(session: LockSession, event: SessionEvent): LockSession {
  if (event.kind === 'unlock') return { unlocked: true, awayAt: null };
  if (event.kind === 'lock') return COLD;
  const { awayAt } = session;
  if (event.state === 'background') return awayAt === null ? { ...session, awayAt: event.at } : session;
  if (event.state !== 'active' || awayAt === null) return session;
  return event.at - awayAt > RELOCK_AFTER_MS ? COLD : { ...session, awayAt: null };
}

/** Whether a page that belongs to some room stands behind the lock, given the room's kind if the user's rooms are known. */
export function roomPageLock(kind: string | null | undefined, areRoomsKnown: boolean): 'lock' | 'open' | 'wait' {
  if (kind === 'couple') return 'lock';
  return kind || areRoomsKnown ? 'open' : 'wait';
}
