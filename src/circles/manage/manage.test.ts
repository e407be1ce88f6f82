/*
 * Checks the rules behind the circle pages without drawing anything: how sharing choices become a
 * consent, when an id is used again, what is said of a member and of a room, and who counts as
 * newly arrived. The functions get plain objects and simple sources, such as a counter or a queue
 * of reads, so each result can be followed by hand.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { Room, RoomPerson } from '@/rooms/room';
import { createArrivals } from './arrivals';
import { memberLine, roomLine } from './memberLines';
import { consentOf, createCircleIds } from './newCircle';

afterEach(() => void vi.restoreAllMocks());

// Glow follows feeling alone, while activity needs feeling and updates both. So in the last row
// updates is on and yet neither is shared.
it.each<[feeling: boolean, updates: boolean, glow: boolean, activity: boolean]>([
  [true, true, true, true],
  [true, false, true, false],
  [false, true, false, false],
])('shares with feeling %s and updates %s: glow %s, activity %s', (feeling, updates, glow, activity) => {
  const consent = consentOf({ place: true, feeling, battery: false, updates });
  expect(consent).toEqual({ place: true, glow, activity, battery: false });
});

it('keeps the id of a circle until something about it changes', () => {
  // Counts the ids made, so getting "1" a second time proves that no new one was made.
  let made = 0;
  const idFor = createCircleIds(() => String(++made));
  const consent = consentOf({ place: true, feeling: true, battery: false, updates: true });
  expect(idFor('Family', 'family', consent)).toBe('1');
  // A copy with the same values: what counts is what the consent says, not which object it is.
  expect(idFor('Family', 'family', { ...consent })).toBe('1');
  expect(idFor('Family', 'friends', consent)).toBe('2');
  expect(idFor('Family', 'friends', { ...consent, battery: true })).toBe('3');
});

const nobody = { isAdmin: false, hasStarted: false, isSelf: false };
const stranger = { sign: null, canMessage: false };
// Each row names just what differs from `nobody` and `stranger`. A direct room leaves out who
// started it, a sign takes the place of "No chat yet", and the user's own line never says that.
it.each<[string | undefined, Partial<typeof nobody>, Room['kind'], { sign?: string; canMessage?: boolean }]>([
  ['Started this circle · Admin', { isAdmin: true, hasStarted: true }, 'friends', {}],
  ['Admin', { isAdmin: true, hasStarted: true }, 'direct', {}],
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

it('marks whoever came after the first good read', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const [me, ada, noor] = [person('me', true), person('ada'), person('noor')];
  // One entry for each load. The first fails and leaves no list, so `[ada]` becomes the read that
  // others are measured against. Noor comes after it and stays marked in the last read too; `me`
  // also comes after it but is the user, and is not marked.
  const reads = [Promise.reject(new Error('offline')), [ada], [me, ada, noor], [me, noor]];
  const arrivals = createArrivals(async () => reads.shift() ?? []);
  const shown = [];
  while (reads.length > 0) {
    await arrivals.load();
    shown.push(arrivals.state.get().list?.map(({ memberId, isNew }) => (isNew ? `${memberId}!` : memberId)));
  }
  expect(shown).toEqual([undefined, ['ada'], ['me', 'ada', 'noor!'], ['me', 'noor!']]);
});
