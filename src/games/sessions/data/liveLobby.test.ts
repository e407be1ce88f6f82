/*
 * Drives the live lobby with fake calls and a fake clock that starts at 0, so a start of 60_000
 * lies one minute ahead. Advancing the clock also lets pending promises finish, which is why some
 * tests advance it by 0 before looking at what is shown. The last test checks only the wording.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import { aGame } from '../model/circleGame.fake';
import { lobbyClock, type LobbyRoster, unseenLine } from '../model/lobby';
import { createLiveLobby } from './liveLobby';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/**
 * What a user has put away or muted outlives each world, since it is kept for the whole module by
 * user and game. Tests for the same user therefore need fresh game ids.
 */
function world(userId: string, games: CircleGame[]) {
  const calls = {
    list: vi.fn<() => Promise<CircleGame[]>>(async () =>
      games.filter(({ startsAt }) => (startsAt ?? 0) > Date.now() - 5_000),
    ),
    roster: vi.fn<(id: string) => Promise<LobbyRoster>>(async (id) => ({
      people: [],
      mutedByMe: id.startsWith('muted'),
    })),
    members: async () => [{ userId: 'ada', name: 'Ada' }],
    due: vi.fn<() => Promise<void>>(async () => {}),
    follow(onGame: (game: CircleGame) => void) {
      tell = onGame;
      return () => {};
    },
    syncClock: async () => {},
  };
  let tell = (_game: CircleGame) => {};
  const live = createLiveLobby(userId, calls);
  // `tell` is wrapped so that it finds the listener set by `start`; the bare variable would hand
  // out the empty function.
  return { ...calls, live, tell: (game: CircleGame) => tell(game), shown: () => live.lobby.get()?.game.id };
}

const lobby = (id: string, startsAt: number) => aGame({ id, status: 'open', startsAt });

it('shows the first lobby that the user has neither muted nor put away', async () => {
  const { live, roster, shown } = world('ada', [lobby('muted', 60_000), lobby('one', 70_000), lobby('two', 80_000)]);
  // This hits the muted lobby, the first in the list. The search must go on to the next one
  // without remembering it as muted.
  roster.mockRejectedValueOnce(new Error('lost'));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const stop = live.start();
  await vi.advanceTimersByTimeAsync(0);
  expect(shown()).toBe('one');
  live.dismiss('one');
  await vi.advanceTimersByTimeAsync(0);
  expect(shown()).toBe('two');
  await live.refresh();
  expect(roster.mock.calls.filter(([id]) => id === 'muted')).toHaveLength(2); // read again after the failure, then known
  stop();
  expect(shown()).toBeUndefined();

  const next = world('noor', [lobby('one', 70_000)]); // who signs in after her has put nothing away
  const end = next.live.start();
  await vi.advanceTimersByTimeAsync(0);
  expect(next.shown()).toBe('one');
  end();
});

it('looks once after a burst of changes', async () => {
  const { live, list, tell } = world('ada', []);
  const stop = live.start();
  for (let n = 0; n < 5; n++) tell(lobby('new', 60_000));
  tell(aGame({ id: 'other' }));
  await vi.advanceTimersByTimeAsync(400);
  // One look comes from `start`, the other 400 ms after the last change, as each change restarts
  // the wait.
  expect(list).toHaveBeenCalledTimes(2);
  stop();
});

it('asks the server to begin when the time has come, until it has', async () => {
  const { live, due, shown } = world('ada', [lobby('late', 3_000)]);
  const stop = live.start();
  await vi.advanceTimersByTimeAsync(2_999);
  expect(due).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(due).toHaveBeenCalledTimes(1);
  // Ticks at 4, 5, 6 and 7 seconds ask nothing, and the one at 8 asks again. By then the start is
  // 5 seconds old, so the list drops the lobby.
  await vi.advanceTimersByTimeAsync(5_000);
  expect(due).toHaveBeenCalledTimes(2);
  expect(shown()).toBeUndefined();
  stop();
});

it('words the clock and who has not looked', () => {
  // Part of a second counts as a whole one, so 200 ms reads 0:01, and a time gone by stays at
  // 0:00.
  expect([null, 200, 61_000, 600_000, -3_000].map((at) => lobbyClock(at, 0))).toEqual([
    null,
    '0:01',
    '1:01',
    '10:00',
    '0:00',
  ]);
  expect([[], ['A'], ['A', 'B', 'C']].map(unseenLine)).toEqual([
    null,
    'A was invited · not opened yet',
    'A, B and C were invited · not opened yet',
  ]);
});
