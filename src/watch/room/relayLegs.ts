/*
 * Keeps one entry, a leg, for each viewer in a circle, from the request for an offer until that
 * viewer connects or leaves. Adding people gives back the ids of the new legs, and the caller then
 * asks the page or screen to start for those. Each leg can have its own timeout, so one slow
 * viewer is dropped while the others go on watching. When the last leg is dropped, the whole relay
 * ends. Each change is also shown in the room's list of viewers.
 */
import { legsToAdd, NOBODY_HERE } from '../rules/mesh';
import { CONNECT_WAIT_MS, relaySid } from '../rules/relay';
import type { RelayFailure } from '../watch';
import type { Acts, Core, Person } from './core';
import type { RelayRoad, Sharing } from './relayRoad';

type Timer = ReturnType<typeof setTimeout>;
/**
 * A leg is "offering" until an offer has been sent to the viewer, then "offered", and "live" once
 * connected. The timer is null when no timeout is running.
 */
type Leg = Person & { phase: 'offering' | 'offered' | 'live'; timer: Timer | null };

/** In a circle each viewer has a connection of their own. */
export function createLegs(room: Core, road: RelayRoad, sharing: Sharing) {
  const { me, act, is } = room;
  const { state, isHost, isScreen, sendRelay, hostRelay, note, noteText } = road;
  const isCircle = room.circle !== null;
  const legs = new Map<string, Leg>();
  /** Who has stopped watching during this relay. */
  const declined = new Set<string>();
  let over: string[] = [];

  function clearLegs() {
    for (const { timer } of legs.values()) if (timer !== null) clearTimeout(timer);
    legs.clear();
    // Someone who declined one relay may be asked again in the next.
    declined.clear();
    over = [];
    showLegs();
  }

  const showLegs = () => room.viewers.set({ names: Array.from(legs.values(), ({ name }) => name), over });

  /** Who could see it: a page's film only those who watch it too, a screen everybody. */
  const inWatch = (withAlone: boolean): Person[] =>
    room.here
      .get()
      .filter(({ alone }) => withAlone || !alone)
      .map(({ userId, name }) => ({ userId, name }));

  function addLegs(people: readonly Person[]): string[] {
    if (!isHost()) return [];
    const wanted = people.filter(({ userId }) => userId !== me && !declined.has(userId));
    const { add, over: left } = legsToAdd(legs, wanted);
    for (const { userId, name } of add) legs.set(userId, { userId, name, phase: 'offering', timer: null });
    // The set keeps a name from being listed twice: A, with A and B left over now, gives A and B.
    over = [...new Set([...over, ...left.map(({ name }) => name)])];
    showLegs();
    return add.map(({ userId }) => userId);
  }

  function legWait(vid: string) {
    const leg = legs.get(vid);
    const sid = relaySid(state());
    if (!leg) return;
    if (leg.timer !== null) clearTimeout(leg.timer);
    leg.timer = setTimeout(() => {
      leg.timer = null;
      // The timeout counts if this very leg is still in place. Someone who left and came back has
      // a new leg under the same id, which the old timer must not drop.
      if (legs.get(vid) === leg && leg.phase !== 'live' && relaySid(state()) === sid) dropLeg(vid, 'network', true);
    }, CONNECT_WAIT_MS);
  }

  /** Ends what goes to one of them, and leaves the others theirs. */
  function endLeg({ userId, timer }: Leg, sid: string) {
    if (timer !== null) clearTimeout(timer);
    legs.delete(userId);
    showLegs();
    hostRelay({ op: 'stop', sid, vid: userId });
  }

  function dropLeg(vid: string, why: RelayFailure | null, tell: boolean) {
    const leg = legs.get(vid);
    const sid = relaySid(state());
    if (!isHost() || !leg || sid === null) return;
    endLeg(leg, sid);
    // Without a reason the viewer is still sent "network", while the host's own note below tells
    // the two cases apart.
    if (tell) sendRelay({ op: 'fail', sid, why: why ?? 'network', to: vid });
    if (legs.size > 0) return;
    // Read before the stop, because isScreen looks at the sharing's id, which stopping may change.
    const what = isScreen() ? 'screen' : 'player';
    hostRelay({ op: 'stop', sid });
    if (why) {
      act.stepRelay({ t: 'fail', sid, why });
      note(why, 'host');
    } else {
      act.stepRelay({ t: 'remote-stop', sid });
      noteText(`Nobody is watching your ${what} now.`);
    }
  }

  function joinLate(person: Person, watchesAlone: boolean, comes: boolean) {
    const relay = state();
    if (room.relayNote.get()?.text === NOBODY_HERE) room.relayNote.set(null);
    if (!isCircle || relay.role !== 'host' || (watchesAlone && !isScreen())) return;
    const old = comes && legs.get(person.userId);
    // Someone who comes back needs a fresh connection, so their old leg goes. This uses endLeg,
    // since dropLeg would end the whole relay if theirs was the last one.
    if (old && old.phase !== 'offering') endLeg(old, relay.sid);
    for (const vid of addLegs([person])) {
      const { sid, fid } = relay;
      if (isScreen()) sharing.offerTo(vid);
      else is.player?.relay?.({ op: 'start', sid, vid, ...(fid !== null && { fid }) });
      legWait(vid);
    }
  }

  function connected(leg: Leg) {
    leg.phase = 'live';
    if (leg.timer !== null) clearTimeout(leg.timer);
    leg.timer = null;
  }

  Object.assign(act, { joinLate, clearLegs } satisfies Partial<Acts>);
  return {
    legs,
    inWatch,
    addLegs,
    legWait,
    dropLeg,
    connected,
    /** Whoever has pressed "Stop" isn't asked again. */
    stopped(vid: string, isPressed: boolean) {
      // From here on addLegs passes this person over until the legs are cleared.
      if (isPressed) declined.add(vid);
      dropLeg(vid, null, false);
    },
  };
}

export type Legs = ReturnType<typeof createLegs>;
