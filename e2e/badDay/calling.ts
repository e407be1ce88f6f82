import { directKey, groupKey } from '@/backend/push/ringPush';
import type { CallTarget } from '@/calls/callTarget';
import type { Actor, Day } from './actors';

type Tools = {
  day: Day;
  /** Goes on beside everything else. */
  begin(work: Promise<unknown>, what: string): void;
};

/** Two phones that were connected with one another, in the call of this key. */
type Talk = { key: string; at: number; who: string };

/** A phone that is signed out from afar hears on until it has asked the backend, and was refused. */
const LEAVES_MS = 5_000;

/** A call that ends as somebody is removed goes on until their phones have heard of it. */
const HEARS_MS = 1_000;

const phonesOf = ({ ada, noor, sam, tom, thief }: Day) => [ada, noor, sam, tom, thief];

/** What friends do with calls. */
export function callingOf({ day, begin }: Tools) {
  const { circle, couple } = day.morning;
  const all = phonesOf(day);

  function targetOf(one: Actor, roomId: string): CallTarget {
    const others = day.morning.folk.filter(({ id }) => id !== one.person.id);
    const partner = one.person === day.ada.person ? day.noor : day.ada;
    if (roomId === couple.id) return { id: roomId, name: partner.name, toUser: partner.person.id };
    const people = others.map(({ id, name }) => ({ userId: id, name }));
    return { id: circle.id, name: 'Circle', group: true, people };
  }

  function dial(one: Actor, roomId: string, part: number) {
    const dialled = one.app?.calls.dial(targetOf(one, roomId), part < 0.5 ? 'audio' : 'video');
    begin(Promise.race([dialled, one.phone.ended()]), `${one.name} calls`);
  }
  /** Whoever's phone rings, or the one whose turn it is. */
  const rung = (one: Actor) => [one, ...all].find(({ app }) => app?.calls.incoming.get());

  return {
    dial,
    /** Both at once. */
    callOneAnother(_: Actor, __: string, part: number) {
      dial(day.ada, couple.id, part);
      dial(day.noor, couple.id, part);
    },
    pickUp(one: Actor) {
      const by = rung(one);
      if (by) begin(Promise.race([by.app?.calls.accept(), by.phone.ended()]), `${by.name} answers a call`);
    },
    decline: (one: Actor) => rung(one)?.app?.calls.decline(),
    hangUp: (one: Actor) => one.app?.calls.end('hung-up'),
    bringSomebody(one: Actor) {
      const { calls } = one.app ?? {};
      const brought = calls?.addCandidates().then(
        ({ people }) => calls.addPeople(people.slice(0, 1)),
        () => {}, // the sheet says that it can't look now
      );
      begin(Promise.race([brought, one.phone.ended()]), `${one.name} brings somebody into a call`);
    },
  };
}

/** Which call a phone is in, or tries to be. */
function keyOf({ app, person }: Actor): string | null {
  const target = app?.calls.state.get() && app.calls.target.get();
  if (!target) return null;
  return target.toUser ? directKey(person.id, target.toUser) : groupKey(target.id);
}

/** Who talks to whom now. Both have to think so. */
export function talksOf(day: Day): Talk[] {
  const all = phonesOf(day);
  const hears = (one: Actor, other: Actor) =>
    one.app?.calls.state.get()?.peers.some(({ userId, connected }) => connected && userId === other.person.id);
  return all.flatMap((one, place) =>
    all.slice(place + 1).flatMap((other) => {
      const key = keyOf(one);
      const isTalk = key !== null && key === keyOf(other) && hears(one, other) && hears(other, one);
      return isTalk ? { key, at: Date.now(), who: `${one.name} and ${other.name}` } : [];
    }),
  );
}

/** Where phones and the backend disagree about who is in a call, and whose phone rings for none. */
export async function disagreements(day: Day): Promise<string[]> {
  // Whoever still waits in a call of two answers the next one there, and says no second hello.
  const { rows } = await day.backend.db.query<{ key: string; inside: string[]; answered: boolean }>(
    `select call_key as key, case when is_group then inside else inside || accepted end as inside,
      answered_at is not null as answered from private.calls where ended_at is null`,
  );
  const all = phonesOf(day);
  const nameOf = (id: string) => all.find(({ person }) => person.id === id)?.name;
  const found = all.flatMap((one) => {
    const [key, ring] = [keyOf(one), one.app?.calls.incoming.get()];
    const isKnown = rows.some((call) => call.key === key && call.inside.includes(one.person.id));
    return [
      ...(key && !isKnown ? [`${one.name} is in a call of which the backend doesn't know.`] : []),
      ...(ring && !rows.some((call) => call.key === ring.callKey) ? [`${one.name}'s phone rings for nothing.`] : []),
    ];
  });
  // A phone that was signed out from afar may say nothing more, not even that it has left.
  const isSilent = (id: string) => id === day.thief.person.id && day.out.thief < Infinity;
  for (const { key, inside, answered } of rows) {
    const gone = inside.filter((id) => !isSilent(id) && !all.some((one) => one.person.id === id && keyOf(one) === key));
    if (answered && gone.length > 0) found.push(`The backend has ${gone.map(nameOf).join()} in a call (${key}).`);
  }
  return found;
}

/** Everybody hangs up, and a minute passes. */
export async function endCalls(day: Day): Promise<void> {
  for (const { app } of phonesOf(day)) {
    app?.calls.decline();
    app?.calls.end('hung-up');
  }
  await day.backend.db.exec(`update private.calls set last_ring_at = last_ring_at - interval '61 seconds';
    select private.sweep_calls()`);
}

/** Whose phone rings now, and by whom. */
export const ringsOf = (day: Day) =>
  phonesOf(day).flatMap((one) => {
    const ring = one.app?.calls.incoming.get();
    return ring ? [{ one, id: ring.ringId, by: ring.userId }] : [];
  });

/** What the history of calls has lost or doubled, and whose phone rang although it must not. */
export async function callFaults(
  day: Day,
  talks: readonly Talk[],
  rung: ReturnType<typeof ringsOf>,
): Promise<string[]> {
  const { db } = day.backend;
  const { out, noor, sam, tom, thief } = day;
  const apart = [noor.person.id, sam.person.id];
  function mayRing(one: Actor, by: string, from: number) {
    if (one === thief) return from < out.thief + LEAVES_MS;
    if (one === tom) return from < out.tom;
    return from < out.noor || !apart.includes(by) || !apart.includes(one.person.id);
  }
  type Call = { key: string; rings: string[]; from: number; until: number | null };
  const { rows: calls } = await db.query<Call>(
    `select call_key as key, ring_ids as rings, (extract(epoch from started_at) * 1000)::float8 as from,
      (extract(epoch from ended_at) * 1000)::float8 as until from private.calls`,
  );
  const rings = calls.flatMap((call) => call.rings);
  const wrong = rung.filter(({ one, id, by }) =>
    calls.some((call) => call.rings.includes(id) && !mayRing(one, by, call.from)),
  );
  const lost = talks.filter(({ key, at }) => {
    const begun = calls.filter((call) => call.key === key && call.from <= at);
    const during = begun.filter(({ until }) => until === null || at <= until);
    return during.length === 0 ? !begun.some(({ until }) => Number(until) > at - HEARS_MS) : during.length > 1;
  });
  return [
    ...rings.filter((id, at) => rings.indexOf(id) !== at).map((id) => `The ring ${id} stands for two calls.`),
    ...new Set(wrong.map(({ one }) => `${one.name}'s phone rang for a call of others.`)),
    ...new Set(lost.map(({ who, key }) => `${who} talked, and the history doesn't know (${key}).`)),
  ];
}
