/*
 * Puts each finished call at the head of a stored list, and beside it keeps the newest entry and
 * whom it was with. Nothing is held in here: the stores handed in are the only state. A ring is
 * first turned into a target by `targetOf`, then takes the same path through `write`.
 */
import type { CallTarget } from '../callTarget';
import type { IncomingCall } from '../CallContext';
import { type CallOutcome, type CallRecord, toCallRow } from '../phone/outcomes';
import { isRealRoom } from '@/rooms/realRoom';
import type { CallStores } from './callStores';

/** Keeps the calls of this run of the app, for whoever wants to call back. */
export function createJournal({ log, last, lastTarget }: CallStores) {
  function write(record: Omit<CallRecord, 'id'>, target: CallTarget) {
    const row = toCallRow({ ...record, id: `${target.id}-${Date.now()}` });
    // Only the entry of a real room carries its target; for another call, `lastTarget` has it.
    const entry = isRealRoom(target.id) ? { ...row, target } : row;
    log.set([entry, ...log.get()]);
    last.set(entry);
    lastTarget.set(target);
  }

  return {
    write,
    /** A ring that came to nothing. */
    writeRing(ring: IncomingCall, outcome: CallOutcome): void {
      const target = targetOf(ring);
      const { kind, mode } = ring;
      const group = mode === 'group';
      // Nobody talked, so `seconds` is 0, and `at` is when the ring came to nothing, not when it
      // began.
      write({ name: target.name, kind, group, at: Date.now(), seconds: 0, direction: 'incoming', outcome }, target);
    },
    clear(): void {
      log.set([]);
      last.set(null);
      lastTarget.set(null);
    },
  };
}

/** Whom calling back would reach. */
export const targetOf = ({ roomId, roomName, mode, name, userId, people }: IncomingCall): CallTarget =>
  mode === 'group' ? { id: roomId, name: roomName, group: true, people } : { id: roomId, name, toUser: userId };

export type Journal = ReturnType<typeof createJournal>;
