/*
 * Plays random games with several fake phones and checks how things stand afterwards. `play` lets
 * the phones act over a relay that loses, delays and doubles messages, then calms it and waits.
 * `faultsOf` judges the result, hangs everybody up and looks for whatever is left behind. All
 * chance comes from the seed and the clock is a fake one, so a seed that fails can be played
 * again.
 */
import { expect, it, vi } from 'vitest';
import { pass, onCallClock } from '../session/callClock.fake';
import type { Room } from '@/rooms/room';
import { seededRandom } from '@/seededRandom';
import type { CallTarget } from '../callTarget';
import { type FakePhone, phonesOf } from './engine.fake';

onCallClock();

const id = (letter: string) => `${letter.repeat(8)}-0000-4000-8000-000000000000`;
const USERS = [id('a'), id('b'), id('c')];
const ROOM: Room = {
  id: id('e'),
  name: 'Circle',
  kind: 'friends',
  role: 'member',
  isAdmin: false,
  memberId: 'member',
  disappearSeconds: null,
};

/** People who call, answer, decline, bring others, lose their phones and leave, over a relay that does what it likes. */
async function play(seed: number) {
  const random = seededRandom(seed);
  // A source of its own, so that names drawn by the phones don't shift the choices of the game.
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(-seed)); // the names that phones make up
  const below = (count: number) => Math.floor(random() * count);
  const any = <One>(list: readonly One[]) => list[below(list.length)] as One;
  let isRough = true;
  // Between 10 and 409 ms while it is rough, and between 10 and 59 ms afterwards.
  const late = () => 10 + below(isRough ? 400 : 50);
  const { phone, world } = phonesOf(USERS, [ROOM], () => {
    // The list holds a delay for each delivery: 2 in 100 messages are lost, 4 in 100 arrive twice,
    // the others once. In the calm a fate of 1 means exactly one delivery.
    const fate = isRough ? random() : 1;
    if (fate < 0.02) return [];
    return fate < 0.06 ? [late(), late()] : [late()];
  });
  // Two people, three people, or three of whom the second has two phones.
  const phones = any([USERS.slice(0, 2), USERS, [...USERS, USERS[1] as string]]).map((userId) => phone(userId));
  // Phones that were lost are kept, because they too must have nothing open at the end.
  const gone: FakePhone[] = [];
  const targetOf = (me: FakePhone): CallTarget => {
    const others = USERS.filter((userId) => userId !== me.userId).map((userId) => ({ userId, name: userId[0] ?? '' }));
    const other = any(others);
    // Both kinds of call use the same room, so a direct call and the circle's can meet there.
    if (below(2)) return { id: ROOM.id, name: ROOM.name, group: true, people: others };
    return { id: ROOM.id, name: other.name, toUser: other.userId };
  };

  for (let step = 0; step < 14; step++) {
    const place = below(phones.length);
    const one = phones[place] as FakePhone;
    // Of twelve numbers, three dial and five answer, so that calls often come about; declining,
    // adding, hanging up and losing a phone have one each. Answering is done by the first phone
    // that rings, not by the one drawn.
    const action = below(12);
    if (action < 3) void one.dial(targetOf(one), any(['audio', 'video']));
    else if (action < 8) void phones.find(({ incoming }) => incoming.get())?.accept();
    else if (action === 8) one.decline();
    else if (action === 9) void one.addCandidates().then(({ people }) => one.addPeople(people.slice(0, 1)));
    else if (action === 10) one.end('hung-up');
    else {
      // The same user comes back at once with a new phone, which knows nothing of the old one's
      // call.
      world.cut(one.owner);
      one.leave();
      gone.push(one);
      phones[place] = phone(one.userId);
    }
    await pass(any([0, 50, 300, 2_000, 8_000]));
  }
  isRough = false;
  // Gives rings and lost links the time to run out before anything is judged.
  await pass(150_000);
  return { phones, gone, world };
}

/** What is wrong with how it stands after a game, and after everybody has hung up. */
async function faultsOf(seed: number): Promise<string[]> {
  const { phones, gone, world } = await play(seed);
  const faults: string[] = [];
  const states = phones.flatMap((one) => one.state.get() ?? []);
  // With nobody in a call the list is empty and this holds, so ending in no call is fine.
  // Otherwise each phone in a call needs a peer it is connected to.
  const isLinked = states.every(
    ({ phase, peers }) => phase === 'connected' && peers.some(({ connected }) => connected),
  );
  if (!isLinked) faults.push('somebody is left in a call alone');
  if (phones.some(({ sounds, incoming }) => sounds.size > 0 || incoming.get())) faults.push('a phone rings on');

  for (const one of phones) one.end('hung-up');
  await pass(60_000);
  if ([...phones, ...gone].some((one) => one.leftovers().length > 0)) faults.push('something stays open');
  for (const one of phones) {
    const rings = world.relayed.filter(({ payload }) => payload.kind === 'ring' && payload.userId !== one.userId);
    // An upper bound for the log: the phone's own sessions plus the rings from others. Repeats of
    // one ring share an id and count once.
    const calls = one.sessionKey.get() + new Set(rings.map(({ payload }) => payload.ringId)).size;
    if (one.log.get().length > calls) faults.push('a call was logged twice');
  }
  for (const one of phones) one.leave();
  await pass(0);
  // True in a process of its own: elsewhere, what other tests have left behind may set timers, too.
  if (world.inboxes() + vi.getTimerCount() > 0) faults.push('something goes on after everybody has left');
  // Keeps timers of this game from being counted in the next.
  vi.clearAllTimers();
  return faults;
}

it('always ends with everybody in the same call or in none, whatever the network does', async () => {
  const faults: Record<number, string[]> = {};
  for (let seed = 1; seed <= 30; seed++) {
    const found = await faultsOf(seed);
    if (found.length > 0) faults[seed] = found;
  }
  // Compared as an object by seed, so a failure shows which games to replay and what was wrong in
  // them.
  expect(faults).toEqual({});
});
