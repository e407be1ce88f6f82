import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AuthContext, type AuthContextValue, type AuthStatus } from '@/account/AuthContext';
import type { Room } from '@/rooms/room';
import { type Rooms, RoomsContext } from '@/rooms/RoomsContext';
import { createStore } from '@/store';
import { BeaconSync } from './BeaconSync';
import { LightContext, type LightContextValue } from './LightContext';

/**
 * Hoisted, because the mocks are lifted above the imports and need the list.
 */
const done = vi.hoisted((): string[] => []);
vi.mock('./beacon/beaconTask', () => ({ stopBeaconTask: () => done.push('stop') }));
vi.mock('./beacon/lastBeacon', () => ({ forgetBeacon: () => done.push('forget'), notePause: async () => {} }));
// The function it returns is the keeper's cleanup: "end" closes one keeper, while "stop" comes
// from the background task.
vi.mock('./beacon/keepBeacon', () => ({
  keepBeacon() {
    done.push('keep');
    return () => done.push('end');
  },
}));

let root: Root;
beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  // The clock starts at 0, so a pause until 10_000 lasts ten seconds. Whatever is not listed, such
  // as microtasks, stays real.
  vi.useFakeTimers({ now: 0, toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  root = createRoot(document.createElement('div'));
  done.length = 0;
});
afterEach(() => {
  act(() => root.unmount());
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

type Situation = { status?: AuthStatus; user?: string; rooms?: number; failed?: boolean; darkUntil?: number };

/** Draws it anew, and answers what that has set off. */
function become({ status = 'ready', user, rooms = 1, failed = false, darkUntil }: Situation): string[] {
  // Emptied first and copied at the end, so an answer holds the effects of one drawing and doesn't
  // change later.
  done.length = 0;
  const stores = {
    allRooms: createStore(Array.from({ length: rooms }, () => ({}) as Room)),
    loaded: createStore(true),
    failed: createStore(failed),
  } as Partial<Rooms> as Rooms;
  const auth = { status, session: user ? { user: { id: user } } : null } as AuthContextValue;
  // `now` reads the faked clock, so advancing the timers also brings the end of the pause nearer.
  const light = { now: () => new Date(), darkUntil: darkUntil ? new Date(darkUntil) : null } as LightContextValue;
  // `act` runs the effects before it returns, so `done` is complete by then.
  act(() =>
    root.render(
      <AuthContext value={auth}>
        <RoomsContext value={stores}>
          <LightContext value={light}>
            <BeaconSync />
          </LightContext>
        </RoomsContext>
      </AuthContext>,
    ),
  );
  return [...done];
}

it('leaves running updates alone until it knows who is here, and forgets whoever leaves', () => {
  expect(become({ status: 'loading' })).toEqual([]);
  // No rooms after a failed load doesn't prove that there are none, so nothing is stopped.
  expect(become({ user: 'ada', rooms: 0, failed: true })).toEqual([]);
  expect(become({ user: 'ada' })).toEqual(['keep']);
  // The first user's keeper ends and the last beacon is forgotten before the second user's keeper
  // starts.
  expect(become({ user: 'noor' })).toEqual(['end', 'forget', 'keep']);
  expect(become({ user: 'noor', rooms: 0 })).toEqual(['end', 'stop']);
  // Compared as sets, since either order will do.
  expect(new Set(become({ status: 'signed-out' }))).toEqual(new Set(['forget', 'stop']));
});

it('forgets whoever was signed out while the app was closed', () => {
  // No user was seen here, so forgetting can't depend on having watched one leave.
  become({ status: 'loading' });
  expect(become({ status: 'signed-out' })).toContain('forget');
});

it('tells nothing during a pause, and goes on by itself when it ends', () => {
  expect(become({ user: 'ada', darkUntil: 10_000 })).toEqual(['stop']);
  // At 9.9 seconds the pause still holds; at 10.3 it is over. Nothing is redrawn from outside, so
  // the component has to wake by itself.
  act(() => vi.advanceTimersByTime(9_900));
  expect(done).toEqual(['stop']);
  act(() => vi.advanceTimersByTime(400));
  expect(done).toEqual(['stop', 'keep']);
});
