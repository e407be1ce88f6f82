import { afterEach, expect, it, vi } from 'vitest';
import type { Room, RoomPerson } from '@/rooms/room';
import { createArrivals } from './arrivals';
import { memberLine, roomLine } from './memberLines';
import { consentOf, createCircleIds } from './newCircle';

afterEach(() => void vi.restoreAllMocks());

it.each<[feeling: boolean, updates: boolean, glow: boolean, activity: boolean]>([
  [true, true, true, true],
  [true, false, true, false],
  [false, true, false, false],
])('shares with feeling %s and updates %s: glow %s, activity %s', (feeling, updates, glow, activity) => {
  const consent = consentOf({ place: true, feeling, battery: false, updates });
  expect(consent).toEqual({ place: true, glow, activity, battery: false });
});

it('keeps the id of a circle until something about it changes', () => {
  let made = 0;
  const idFor = createCircleIds(() => String(++made));
  const consent = consentOf({ place: true, feeling: true, battery: false, updates: true });
  expect(idFor('Family', 'family', consent)).toBe('1');
  expect(idFor('Family', 'family', { ...consent })).toBe('1');
  expect(idFor('Family', 'friends', consent)).toBe('2');
  expect(idFor('Family', 'friends', { ...consent, battery: true })).toBe('3');
});

const nobody = { isAdmin: false, isCreator: false, isSelf: false };
const stranger = { sign: null, canMessage: false };
it.each<[string | undefined, Partial<typeof nobody>, Room['kind'], { sign?: string; canMessage?: boolean }]>([
  ['Started this circle · Admin', { isAdmin: true, isCreator: true }, 'friends', {}],
  ['Admin', { isAdmin: true, isCreator: true }, 'direct', {}],
  ['Admin · Leo', { isAdmin: true }, 'family', { sign: 'Leo' }],
  ['Leo', {}, 'family', { sign: 'Leo' }],
  ['No chat yet', {}, 'friends', {}],
  [undefined, {}, 'friends', { canMessage: true }],
  [undefined, { isSelf: true }, 'friends', {}],
])('says %s of %o in a %s room', (words, member, kind, told) => {
  const line = memberLine({ ...nobody, ...member }, { kind }, { ...stranger, ...told });
  expect(line).toEqual({ words, hasRole: member.isAdmin ?? false });
});

it('counts a room only once its people are known', () => {
  expect([undefined, 1, 2].map((count) => roomLine({ kind: 'couple' }, count))).toEqual([
    'Couples room',
    'Couples room · 1 person',
    'Couples room · 2 people',
  ]);
});

const person = (memberId: string, isSelf = false): RoomPerson => ({
  memberId,
  userId: memberId,
  name: memberId,
  tone: 'sage',
  role: 'member',
  isSelf,
});

/** Reads that are answered one by one, in any order. */
function answeredByHand() {
  const asked: { resolve(people: RoomPerson[]): void; reject(error: Error): void }[] = [];
  const arrivals = createArrivals(() => new Promise((resolve, reject) => asked.push({ resolve, reject })));
  const loads: Promise<void>[] = [];
  const load = () => void loads.push(arrivals.load());
  const shown = () => arrivals.state.get().list?.map(({ memberId, isNew }) => (isNew ? `${memberId}!` : memberId));
  return { asked, arrivals, load, loads, shown };
}

it('marks whoever came after the first read, and shows nobody again who has left', async () => {
  const { asked, arrivals, load, loads, shown } = answeredByHand();
  const [me, ada, noor] = [person('me', true), person('ada'), person('noor')];
  for (let i = 0; i < 4; i++) load();
  asked[0]?.resolve([me, ada]);
  await loads[0];
  expect(shown()).toEqual(['me', 'ada']);
  asked[2]?.resolve([me, noor]);
  await loads[2];
  asked[1]?.resolve([me, ada, noor]);
  await loads[1];
  expect(shown()).toEqual(['me', 'noor!']);
  arrivals.drop();
  asked[3]?.resolve([me]);
  await loads[3];
  expect(shown()).toEqual(['me', 'noor!']);
});

it('keeps the people when a read fails, and says so until the next good one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { asked, arrivals, load, loads, shown } = answeredByHand();
  for (let i = 0; i < 3; i++) load();
  asked[0]?.resolve([person('ada')]);
  asked[1]?.reject(new Error('offline'));
  await Promise.all(loads.slice(0, 2));
  expect([arrivals.state.get().failed, shown()]).toEqual([true, ['ada']]);
  asked[2]?.resolve([person('ada')]);
  await loads[2];
  expect(arrivals.state.get().failed).toBe(false);
});
