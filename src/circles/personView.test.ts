/*
 * Checks for one person, `sam`, which standing, actions, room and link follow from the inputs. The
 * table lists the inputs, then the expected standing, action keys in their order, call room and
 * message link.
 */
import { expect, it } from 'vitest';
import type { Connection } from '@/rooms/people/connection';
import { type PersonInputs, personView } from './personView';

/**
 * An accepted connection with an open room unless fields say otherwise; `incoming: false` makes a
 * pending one the user's own request.
 */
const sam = (fields: Partial<Connection> = {}): Connection => ({
  id: 'c1',
  userId: 'sam',
  name: 'Sam',
  tone: 'neutral',
  status: 'accepted',
  incoming: false,
  roomId: 'direct',
  memberId: 'm1',
  ...fields,
});
/**
 * The same person as in `sam()` but with another room, so the partner's case shows that `ours`
 * wins over `direct`.
 */
const partner = { userId: 'sam', roomId: 'ours' };

it.each<[string, Partial<PersonInputs>, string, string[], string | null, string | null]>([
  ['oneself', { isSelf: true, connections: [sam()] }, 'self', [], null, null],
  ['somebody blocked', { blocked: ['sam'], connections: [sam()], partner }, 'blocked', [], null, null],
  [
    'the partner',
    { connections: [sam()], partner },
    'partner',
    ['message', 'voice', 'video'],
    'ours',
    '/couples?place=chat',
  ],
  [
    'somebody connected',
    { connections: [sam()] },
    'connected',
    ['message', 'voice', 'video'],
    'direct',
    '/thread/direct',
  ],
  ['somebody whose room is still to open', { connections: [sam({ roomId: null })] }, 'opening', [], null, null],
  [
    'somebody who asked',
    { connections: [sam({ status: 'pending', incoming: true })] },
    'asked_you',
    ['accept', 'decline'],
    null,
    null,
  ],
  ['somebody who was asked', { connections: [sam({ status: 'pending' })] }, 'sent', ['withdraw'], null, null],
  ['a stranger', { connections: [sam({ userId: 'noor' })] }, 'none', ['request'], null, null],
])('offers %s what comes next', (_, inputs, standing, keys, callRoom, messageHref) => {
  // The case's inputs come last and replace these defaults, which alone describe a stranger.
  const view = personView({ userId: 'sam', isSelf: false, connections: [], blocked: [], partner: null, ...inputs });
  expect(view).toMatchObject({ standing, callRoom, messageHref, note: standing === 'sent' ? 'Request sent' : null });
  expect(view.actions.map(({ key }) => key)).toEqual(keys);
  // The id is null for oneself, somebody blocked and the partner even though their cases hold a
  // connection, since those standings are settled before connections are looked at.
  expect(view.connectionId).toBe(['self', 'blocked', 'partner', 'none'].includes(standing) ? null : 'c1');
});
