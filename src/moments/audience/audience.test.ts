/*
 * Checks how a choice of audience turns into rooms and recipients, which refusal comes when it
 * can't, how the choice is labelled and what a tap on a person makes of it. People are single
 * letters, so a string such as "ab" stands for two of them, and a membership id joins room and
 * person, as in "F:a". This lets a table row state its whole expected result as one short text.
 */
import { expect, it } from 'vitest';
import type { RoomKind } from '@/rooms/room';
import {
  audienceLabel,
  type AudienceRoom,
  checkShare,
  EVERYONE,
  type MomentAudience,
  type MomentTarget,
  togglePerson,
} from './audience';

/** A room with the user in it, and people named by letters. */
const room = (id: string, people: string, kind: RoomKind = 'friends'): AudienceRoom => ({
  id,
  name: `Circle ${id}`,
  kind,
  people: ['me', ...people].map((userId) => ({
    userId,
    memberId: `${id}:${userId}`,
    name: userId,
    isSelf: userId === 'me',
  })),
});

/**
 * Spreading splits the string into letters: "ab" gives a and b, and an empty string gives no
 * people.
 */
const only = (people: string): MomentAudience => ({ mode: 'only', people: [...people] });
const except = (people: string): MomentAudience => ({ mode: 'except', people: [...people] });
const circle = (roomId: string): MomentAudience => ({ mode: 'circle', roomId });

/**
 * The texts are written out instead of imported, so a change of wording in `audience.ts` makes
 * these tests fail.
 */
const NOBODY = 'There is nobody to share with yet. Start a circle or a chat first.';
const NOBODY_PICKED = 'Pick at least one person to send it to.';
const NOBODY_LEFT = 'That leaves out everyone. Pick fewer people to leave out.';
const NOBODY_THERE = 'Nobody else is in that circle yet. Choose another.';

/**
 * F and G share b, which shows whether a person in two circles is reached once.
 */
const F = room('F', 'ab');
const G = room('G', 'bc', 'family');
const [withA, withC] = [room('D', 'a', 'direct'), room('E', 'c', 'direct')];
const couple = room('L', 'z', 'couple');

// The last column holds either the targets, split by commas, or the refusal. In the first row F
// reaches two people and is taken first; that leaves c, whom only chat E reaches, so chat D with a
// is not used.
it.each<[what: string, MomentAudience, AudienceRoom[], blocked: string, where: string]>([
  ['a chat only for whom no circle reaches', EVERYONE, [withA, withC, F], '', 'F:a F:b, E:c'],
  ['a circle before a chat that reaches as many', only('a'), [withA, F], '', 'F:a'],
  ['who is in two circles once', EVERYONE, [F, G], '', 'F:a F:b, G:c'],
  ['the circle that reaches most first', EVERYONE, [F, room('H', 'abc')], '', 'H:a H:b H:c'],
  ['no couple', EVERYONE, [couple, F], '', 'F:a F:b'],
  ['no couple, chosen before it was one', circle('L'), [couple, F], '', NOBODY_THERE],
  ['nobody blocked', circle('F'), [F, withA], 'a', 'F:b'],
  ['one circle, though others reach its people', circle('G'), [F, G], '', 'G:b G:c'],
  ['everyone but those left out', except('bx'), [F, G], '', 'F:a, G:c'],
  ['those picked who are still there', only('xc'), [F, G], '', 'G:c'],
  ['nowhere when all picks have left', only('x'), [F], '', NOBODY_PICKED],
  ['nowhere when the pick is blocked', only('a'), [F], 'a', NOBODY_PICKED],
  ['nowhere without picks', only(''), [F], '', NOBODY_PICKED],
  ['nowhere when all are left out', except('ab'), [F], '', NOBODY_LEFT],
  ['nowhere in a circle of one', circle('K'), [F, room('K', '')], '', NOBODY_THERE],
  ['nowhere in a circle of the blocked', circle('F'), [F, withC], 'ab', NOBODY_THERE],
  ['nowhere without anybody', only('a'), [couple, room('K', '')], '', NOBODY],
  ['nowhere without a room', EVERYONE, [], '', NOBODY],
])('reaches %s', (_, audience, rooms, blocked, where) => {
  const share = { kind: 'text', words: 'Hello', picked: null, audience, rooms, blocked: [...blocked] } as const;
  const checked = checkShare(share);
  // Drops any recipient whose membership belongs to another room, so a mix-up shows as a missing
  // id.
  const idsOf = ({ roomId, recipients }: MomentTarget) => recipients.filter((id) => id.startsWith(roomId)).join(' ');
  // Another choice of people helps with these three refusals, but not when there is nobody at all;
  // `openWho` must be absent then, and also on success.
  const isMendable = [NOBODY_PICKED, NOBODY_LEFT, NOBODY_THERE].includes(where);
  expect(checked.ok ? checked.targets.map(idsOf).join(', ') : checked.why).toBe(where);
  expect('openWho' in checked).toBe(isMendable);
});

it('asks for the words and the picture before the people', () => {
  // There are no rooms either, so each answer proves that the content is checked before the
  // people. The single space shows that blank words count as none.
  const share = { words: ' ', picked: null, audience: EVERYONE, rooms: [], blocked: [] };
  const why = (['text', 'photo', 'video'] as const).map((kind) => checkShare({ ...share, kind }));
  expect(why).toEqual([
    { ok: false, why: 'Write something first.' },
    { ok: false, why: 'Choose a photo first.' },
    { ok: false, why: 'Choose a video first.' },
  ]);
});

// Labels count what was picked, not who can be reached: x is in neither room and still counts. A
// circle that is gone gets a general name.
it.each<[MomentAudience, string]>([
  [EVERYONE, 'Everyone'],
  [except(''), 'Everyone'],
  [except('ax'), 'Everyone except 2'],
  [circle('F'), 'Circle F'],
  [circle('gone'), 'One circle'],
  [only('x'), '1 person'],
  [only(''), '0 people'],
])('calls %o "%s"', (audience, label) => {
  expect(audienceLabel(audience, [F, G])).toBe(label);
});

// The last argument says that a and b see the moment now. From a circle, a tap turns these into a
// list without the tapped person: a leaves b, while c, who wasn't included, leaves both.
it.each<[MomentAudience, tapped: string, MomentAudience]>([
  [EVERYONE, 'a', except('a')],
  [except('a'), 'b', except('ab')],
  [except('a'), 'a', except('')],
  [only('a'), 'a', only('')],
  [circle('F'), 'a', only('b')],
  [circle('F'), 'c', only('ab')],
])('makes %o with a tap on %s %o', (audience, tapped, next) => {
  expect(togglePerson(audience, tapped, new Set('ab'))).toEqual(next);
});
