/*
 * Checks an invitation from the message row to the place it leads to: reading the row, what each
 * side sees and may do, what an answer says, and the state it leaves behind. The cases start from
 * one complete open invitation to a circle, from Ada to Noor, and change single fields of it.
 */
import { expect, it } from 'vitest';
import {
  type InviteCard,
  inviteCardOf,
  inviteCardView,
  inviteDestination,
  inviteOutcomeLine,
  stateAfter,
} from './inviteCard';

const ROW = {
  invite_id: 'i',
  invite_kind: 'circle',
  invite_from: 'ada',
  invite_to: 'noor',
  invite_circle: 'c',
  invite_circle_name: 'Sunday',
  invite_state: 'open',
};
/**
 * The cast holds because `ROW` has every column filled, so reading it can't give null.
 */
const card = (fields: Partial<InviteCard> = {}) => ({ ...(inviteCardOf(ROW) as InviteCard), ...fields });
const nameOf = (id: string) => (id === 'ada' ? 'Ada' : 'Noor');

it('reads an invitation only from a row that is sure about it', () => {
  expect(inviteCardOf({ ...ROW, invite_circle_name: '' })).toEqual({
    invitationId: 'i',
    kind: 'circle',
    from: 'ada',
    to: 'noor',
    circleId: 'c',
    circleName: null,
    state: 'open',
  });
  // Blanks one column at a time and collects those that make the row unreadable. Only the circle's
  // name may be missing, since the card can say "a circle" instead.
  const refused = Object.keys(ROW).filter((column) => inviteCardOf({ ...ROW, [column]: '' }) === null);
  expect(refused).toEqual(Object.keys(ROW).filter((column) => column !== 'invite_circle_name'));
});

// The self-invitation matches both sides; the sender is checked first, so it gets "withdraw" and
// not the answers.
it.each<[string, InviteCard, me: string | null, object | null]>([
  [
    'offers the one who invited to take it back',
    card(),
    'ada',
    { kicker: 'Circle', line: 'You invited Noor to join Sunday', status: null, actions: ['withdraw'] },
  ],
  [
    'offers the one invited to answer',
    card({ kind: 'couple' }),
    'noor',
    {
      kicker: 'Couples room',
      line: 'Ada invited you to their couples room',
      status: null,
      actions: ['accept', 'decline'],
    },
  ],
  [
    'tells how it ended',
    card({ circleName: null, state: 'closed' }),
    'noor',
    { kicker: 'Circle', line: 'Ada invited you to join a circle', status: 'No longer open', actions: [] },
  ],
  ['takes who invited themselves as the sender', card({ to: 'ada' }), 'ada', { actions: ['withdraw'] }],
  ['shows nothing to others', card(), 'eli', null],
  ['shows nothing to nobody', card(), null, null],
])('%s', (_, invite, me, view) => {
  // The view is wrapped in an object because `toMatchObject` needs one, and two cases expect null.
  // It also lets a case name only the fields it cares about.
  expect({ view: inviteCardView(invite, me, nameOf) }).toMatchObject({ view });
});

// "toString" stands for an unknown outcome that every object inherits. A plain lookup would find a
// function there, so the expected undefined proves that only the table's own keys count.
it.each([
  ['joined', null, 'accepted'],
  ['declined', null, 'declined'],
  ['withdrawn', 'That invitation was withdrawn.', 'withdrawn'],
  ['full', 'That circle is full right now.', 'closed'],
  ['toString', undefined, 'closed'],
])('after the outcome %s says %s and leaves the card %s', (outcome, line, state) => {
  expect(inviteOutcomeLine(outcome, 'circle')).toBe(line);
  expect(stateAfter(outcome)).toBe(state);
});

it('leads to the joined room', () => {
  expect(inviteDestination({ kind: 'couple', circleId: 'c' }, 'r')).toBe('/couples');
  expect(inviteDestination({ kind: 'circle', circleId: 'c' }, 'r')).toBe('/thread/r');
  // Without a room id the circle's own id is used.
  expect(inviteDestination({ kind: 'circle', circleId: 'c' })).toBe('/thread/c');
});
