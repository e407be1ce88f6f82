import type { CallPerson } from '@/backend/models/ring';
import type { Store } from '@/store';
import type { RosterEntry } from '../CallContext';
import { RING_FOR_MS } from '../ring/ringLimits';
import type { CallState } from '../session/callState';

type Status = RosterEntry['status'];

/** Who is wanted in a group call, and how far each of them has come. */
export function createRoster(
  shown: Store<RosterEntry[]>,
  state: () => CallState | null,
  isBlocked: (userId: string) => boolean,
) {
  let entries: RosterEntry[] = [];
  const joined = new Set<string>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The rings by which others in the call bring somebody in. */
  const others = new Map<string, { ids: string[]; timer: ReturnType<typeof setTimeout> }>();
  /** Who has declined a ring that this phone may still answer. */
  let refusals = { ringId: '', people: new Map<string, Status>() };

  const isConnected = (userId: string) =>
    state()?.peers.some((peer) => peer.userId === userId && peer.connected) ?? false;

  function statusNow({ userId, status }: RosterEntry): Status {
    if (isConnected(userId)) return 'joined';
    if (joined.has(userId)) return 'left';
    return status === 'joined' ? 'ringing' : status;
  }

  /** A running call changes every second, and hardly ever who is in it. */
  function publish() {
    const known = entries.filter(({ userId }) => !isBlocked(userId)); // they never come
    const next = known.map((entry) => ({ ...entry, status: statusNow(entry) }));
    const before = shown.get();
    const isSame =
      next.length === before.length &&
      next.every(({ userId, status }, place) => before[place]?.userId === userId && before[place].status === status);
    if (!isSame) shown.set(next);
  }

  function missRinging() {
    entries = entries.map((entry) => (entry.status === 'ringing' ? { ...entry, status: 'missed' } : entry));
    publish();
  }

  function ring(people: readonly CallPerson[]) {
    const ids = people.map(({ userId }) => userId);
    for (const id of ids) joined.delete(id);
    entries = entries.filter(({ userId }) => !ids.includes(userId));
    entries.push(...people.map(({ userId, name }): RosterEntry => ({ userId, name, status: 'ringing' })));
    publish();
  }

  /** Somebody else has stopped ringing, or nobody has told this phone of an answer. */
  function missOther(ringId: string) {
    const { ids = [], timer: waiting } = others.get(ringId) ?? {};
    clearTimeout(waiting);
    entries = entries.map((entry) =>
      entry.status === 'ringing' && ids.includes(entry.userId) ? { ...entry, status: 'missed' } : entry,
    );
    publish();
  }

  return {
    missRinging,
    ring,
    missOther,
    /** After each change of the call. */
    follow(): void {
      for (const { userId, connected } of state()?.peers ?? []) if (connected) joined.add(userId);
      publish();
    },
    /** Begins with whoever is wanted now; `host` is there already. `ringId` is of the ring that led here. */
    reset(people: readonly CallPerson[] = [], host?: CallPerson, ringId?: string): void {
      clearTimeout(timer);
      for (const other of others.values()) clearTimeout(other.timer);
      others.clear();
      joined.clear();
      const refused = refusals.ringId === ringId ? refusals.people : null;
      entries = people.map(({ userId, name }) => ({ userId, name, status: refused?.get(userId) ?? 'ringing' }));
      if (host) entries = [{ ...host, status: 'joined' }, ...entries.filter(({ userId }) => userId !== host.userId)];
      publish();
      // Nobody tells a phone that was called who has given up.
      if (host) timer = setTimeout(missRinging, RING_FOR_MS);
    },
    /** Somebody else in the call rings these people, and says so again and again. */
    ringOther(ringId: string, people: readonly CallPerson[]): void {
      const awaited = people.filter(({ userId }) => !isConnected(userId));
      if (others.has(ringId) || awaited.length === 0) return;
      const timer = setTimeout(() => missOther(ringId), RING_FOR_MS);
      others.set(ringId, { ids: awaited.map(({ userId }) => userId), timer });
      ring(awaited);
    },
    /** Somebody else has declined a ring that isn't answered here. */
    refuse(ringId: string, userId: string, status: Status): void {
      if (refusals.ringId !== ringId) refusals = { ringId, people: new Map() };
      refusals.people.set(userId, status);
    },
    set(userId: string, status: Status): void {
      entries = entries.map((entry) => (entry.userId === userId ? { ...entry, status } : entry));
      publish();
    },
    /** Everybody who is in the call or on the way to it, but the user. */
    onCall(): CallPerson[] {
      const peers = state()?.peers ?? [];
      const awaited = shown.get().filter(({ status }) => status === 'ringing' || status === 'joined');
      const all = [...peers, ...awaited];
      const isFirst = ({ userId }: CallPerson, place: number) =>
        all.findIndex((one) => one.userId === userId) === place;
      return all.filter(isFirst).map(({ userId, name }) => ({ userId, name }));
    },
  };
}

export type Roster = ReturnType<typeof createRoster>;
