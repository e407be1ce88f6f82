/*
 * Checks how a push shows while the app is in front, and how the rooms on screen are counted. The
 * table gives each push to `inFront` with the room `open` on screen and `me` as the user; a fourth
 * value in a row means that a call is busy. The last test works on the list that `openRooms` keeps
 * for the whole module, so it has to take out all that it marks.
 */
import { expect, it } from 'vitest';
import { inFront } from './inFront';
import { isOpen, markOpen, openRoom, secretChatOf } from './openRooms';

const all = { banner: true, list: true, sound: true };
const hidden = { banner: false, list: false, sound: false };
/**
 * What a call leaves of a push: it can be found later, but neither covers the call nor sounds.
 */
const listOnly = { ...hidden, list: true };

it.each<[string, Record<string, unknown>, object, boolean?]>([
  ['a message', { kind: 'message', roomId: 'other' }, all],
  ['a message without a room', { kind: 'message' }, all],
  ['an invitation', { kind: 'invite', roomId: 'open' }, all],
  ['a check-in during a call', { kind: 'flare', roomId: 'other' }, listOnly, true],
  ['a request during a call', { kind: 'join', roomId: 'open' }, listOnly, true],
  ['a reaction', { kind: 'reaction', roomId: 'other' }, hidden],
  ['a call', { kind: 'call', roomId: 'other' }, hidden],
  ['nothing known', {}, hidden],
  ["one's own message from another phone", { kind: 'message', roomId: 'other', sender: 'me' }, hidden],
  ["one's own message, as `from` tells", { kind: 'message', roomId: 'other', from: 'me' }, hidden],
  ['a message whose sender is empty', { kind: 'message', roomId: 'other', sender: '', from: 'me' }, all],
  ['a message of the open room', { kind: 'message', roomId: 'open' }, hidden],
  ['a check-in of the open room', { kind: 'flare', roomId: 'open' }, hidden],
  ['somebody waiting in Watch, in the open room', { kind: 'message', roomId: 'open', watch: '1' }, all],
  ['a plan of the open room', { kind: 'message', roomId: 'open', plan: 'p', game: '' }, all],
  ['a message of the open room with empty details', { kind: 'message', roomId: 'open', plan: '', game: '' }, hidden],
  ['a secret message, while the ordinary chat is open', { kind: 'message', roomId: 'open', secret: '1' }, all],
])('decides about %s', (_, data, presentation, busy = false) => {
  expect(inFront({ data, me: 'me', openRoom: 'open', busy })).toEqual(presentation);
});

it('hides a secret message while the secret chat is open, and no other', () => {
  // The secret chat counts as `secret-us`, so a plain message of `us` doesn't match it and shows.
  const shown = { me: 'me', openRoom: secretChatOf('us'), busy: false };
  expect(inFront({ ...shown, data: { kind: 'message', roomId: 'us', secret: '1' } })).toEqual(hidden);
  expect(inFront({ ...shown, data: { kind: 'message', roomId: 'us' } })).toEqual(all);
});

it('knows which rooms are on screen, newest last, however often one is', () => {
  const first = markOpen('a');
  const second = markOpen('a');
  const third = markOpen('b');
  expect(openRoom()).toBe('b');
  first();
  // The entry is gone by now, so nothing may happen: taking out index -1 would remove the newest
  // room, `b`. The other entry for `a` stays, because each function removes its own entry and not
  // just one with the same room id.
  first(); // counts once
  expect(isOpen('a')).toBe(true);
  third();
  expect(openRoom()).toBe('a');
  second();
  expect(isOpen('a')).toBe(false);
  expect(openRoom()).toBeNull();
});
