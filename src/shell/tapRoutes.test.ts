/*
 * Follows a notification from its raw data to an address: ringOf reads the data into a tap,
 * screenOf picks the screen, and inOwnRoom moves a couple's chat and films into their own room.
 */
import { expect, it } from 'vitest';
import { ringOf } from '@/backend/push/pushTaps';
import { inOwnRoom, screenOf } from './tapRoutes';

/**
 * Takes a single digit, so that the first group has eight characters: id(3) begins with 33333333.
 */
const id = (digit: number) => `${digit}`.repeat(8) + '-1111-4111-8111-111111111111';
const game = { game: id(3), scope: 'circle' };
const to = (pathname: string, params: object) => ({ pathname, params });

// Rows with several fields pin the order of the questions in screenOf: watch wins over secret,
// secret over game, and game over person.
it.each<[Record<string, string>, unknown]>([
  [{ kind: 'call' }, null],
  [{ kind: 'join', requestId: id(2) }, `/join-request/${id(2)}`],
  [{ kind: 'invite', invitationId: id(2) }, '/invitations'],
  [{ kind: 'flare' }, to('/thread/[id]', { id: 'room' })],
  [{ kind: 'message' }, to('/thread/[id]', { id: 'room' })],
  [{ kind: 'message', ...game, watch: '1', secret: '1' }, to('/watch/[id]', { id: 'room' })],
  [{ kind: 'message', ...game, secret: '1' }, '/couples/secret'],
  [{ kind: 'message', ...game, person: id(4) }, `/games/play/${id(3)}`],
  [{ kind: 'message', ...game, scope: 'couple' }, `/couples/game/${id(3)}`],
  [{ kind: 'message', person: id(4) }, to('/person/[id]', { id: id(4), room: 'room' })],
])('a tap on %o leads to %o', (data, screen) => {
  const tap = ringOf({ roomId: 'room', ...data });
  expect(tap && screenOf(tap)).toEqual(screen);
});

it('leads into the couple’s own room, and to no other room there', () => {
  const taps = [{}, { watch: '1' }, { person: id(4) }].map((more) =>
    ringOf({ roomId: 'room', kind: 'message', ...more }),
  );
  // screenOf may answer null, which inOwnRoom does not take.
  const screens = taps.map((tap) => (tap && screenOf(tap)) ?? '/');
  // The person's screen stays as it is, since its id is the person's and not the room's.
  expect(screens.map((screen) => inOwnRoom(screen, 'room'))).toEqual([
    to('/couples', { place: 'chat' }),
    to('/couples', { place: 'watch' }),
    screens[2],
  ]);
  expect(screens.map((screen) => inOwnRoom(screen, 'other'))).toEqual(screens);
});
