/*
 * Checks the sorting of ICE servers by kind and the cut down to relay addresses, with `urls` given
 * both as text and as a list.
 */
import { expect, it } from 'vitest';
import { inOrder, relaysOnly } from './iceOrder';

const stun = { urls: ['stun:a.example'] };
const other = { urls: 'turn:relay.example' };
/**
 * A mixed server: its one relay address makes all of it a relay.
 */
const preferred = { urls: ['stun:b.example', 'turns:turn.BEST.example:443'] };

it('tries the preferred relays before others, and gives a preview nothing else', () => {
  expect(inOrder([other, preferred, stun], 'best.example')).toEqual([stun, preferred, other]);
  expect(relaysOnly([stun, preferred, other])).toEqual([
    { urls: ['turns:turn.BEST.example:443'] },
    { urls: ['turn:relay.example'] },
  ]);
  expect(relaysOnly([stun])).toEqual([]);
});
