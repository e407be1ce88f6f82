/*
 * Runs `roomScope` on a table of states, each the same `ready` base with a few fields changed, and
 * compares the whole answer.
 */
import { expect, it } from 'vitest';
import type { Room } from './room';
import { roomScope } from './roomScope';

const [home, us] = [{ id: 'home' } as Room, { id: 'us' } as Room];
const ready = { status: 'ready', loaded: true, failed: false, allRooms: [home, us], selected: home } as const;

// The order of the checks matters: after a failed read the empty list proves nothing about 'us',
// so the answer is 'loading' and not 'missing'.
it.each([
  [
    { ...ready, param: null },
    { phase: 'real', room: home },
  ],
  [
    { ...ready, param: 'us' },
    { phase: 'real', room: us },
  ],
  [{ ...ready, param: 'gone' }, { phase: 'missing' }],
  [{ ...ready, selected: undefined, param: null }, { phase: 'none' }],
  [{ ...ready, loaded: false, param: 'us' }, { phase: 'loading' }],
  [{ ...ready, failed: true, allRooms: [], param: 'us' }, { phase: 'loading' }],
  [{ ...ready, status: 'profile-error', param: 'us' } as const, { phase: 'loading' }],
  [{ ...ready, status: 'signed-out', param: 'us' } as const, { phase: 'none' }],
])('finds the room of a screen: %#', (known, scope) => {
  expect(roomScope(known)).toEqual(scope);
});
