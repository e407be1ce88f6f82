/*
 * Drives createRooms through a fake set of calls in which each read of the phone or the backend
 * hangs until the test answers it by its number. That makes every order of answers possible: late,
 * failed, or out of turn. The store is real, so the expectations check which answer ends up shown,
 * what is written back through keep, and when the loaded, loading and failed flags turn. Each test
 * opens its own app, and start must come before any answer, since that is what asks the first
 * questions.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Connection } from './people/connection';
import { createListeners } from '@/listeners';
import type { Room } from './room';
import type { Lists, roomsCalls } from './roomsCalls';
import { createRooms } from './roomsStore';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const lists = (...ids: string[]): Lists => ({ rooms: ids.map((id) => ({ id }) as Room), connections: [] });
/**
 * Lets pending promise callbacks run without moving the fake clock on, so the 30-second refresh
 * can't fire by accident.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

type Answer = Lists | null | Error;

/** An app that starts, where the test answers each question when it wants. */
function open() {
  const questions: { backend: ((answer: Answer) => void)[]; phone: ((answer: Answer) => void)[] } = {
    backend: [],
    phone: [],
  };
  // Promise<never> fits the result type of both reads, so one helper can serve readLists and
  // readKept.
  const ask = (of: keyof typeof questions) =>
    new Promise<never>((resolve, reject) => {
      // An Error rejects and all else resolves, null included, which is how the phone says that it
      // has kept nothing.
      questions[of].push((answer) => (answer instanceof Error ? reject(answer) : resolve(answer as never)));
    });
  const keep = vi.fn<(userId: string, kept: Lists) => Promise<void>>(async () => {});
  const told = createListeners();
  const rooms = createRooms(async () => ({
    createRoom: async () => ({ id: 'new', code: 'CODE' }),
    joinRoom: async () => ({ ok: true, id: 'joined', already: false }),
    readLists: () => ask('backend'),
    readKept: () => ask('phone'),
    keep,
    tidy: (): ReturnType<typeof roomsCalls.tidy> => () => {},
    // The user is ignored, so tell reaches whatever listener is still registered. Only the release
    // returned by add can stop it.
    onRoomsChange: (_, listener) => told.add(listener),
  }));
  return {
    ...rooms,
    keep,
    tell: told.tell,
    asked: () => questions.backend.length,
    async answer(of: keyof typeof questions, nth: number, answer: Answer) {
      // Questions are numbered from 0 in the order asked, separately for phone and backend. A
      // number not asked yet is passed over silently.
      questions[of][nth]?.(answer);
      await settle();
    },
    shown: () => ({
      rooms: rooms.allRooms.get().map(({ id }) => id),
      loaded: rooms.loaded.get(),
      failed: rooms.failed.get(),
    }),
  };
}

it("shows what the phone has kept until the backend answers, and then only the backend's", async () => {
  const app = open();
  app.start('ada');
  await settle();
  expect(app.shown()).toEqual({ rooms: [], loaded: false, failed: false });
  await app.answer('phone', 0, lists('home'));
  expect(app.shown()).toEqual({ rooms: ['home'], loaded: true, failed: false });
  await app.answer('backend', 0, lists('home', 'work'));
  expect(app.shown().rooms).toEqual(['home', 'work']);

  // The other order: an empty answer from the backend is still an answer, so it sets isServed and
  // the phone's older 'home' may no longer be shown.
  const late = open();
  late.start('ada');
  await settle();
  await late.answer('backend', 0, lists());
  await late.answer('phone', 0, lists('home'));
  expect(late.shown()).toEqual({ rooms: [], loaded: true, failed: false });
});

it('says that nothing could be read only while there is nothing to show', async () => {
  const app = open();
  app.start('ada');
  await settle();
  await app.answer('backend', 0, new TypeError('Failed to fetch'));
  expect(app.shown()).toEqual({ rooms: [], loaded: false, failed: false }); // the phone is still looking
  await app.answer('phone', 0, lists('home'));
  expect(app.shown()).toEqual({ rooms: ['home'], loaded: true, failed: false });
  // Asks backend question 1. When it fails too, hasLists is still true from the phone, so failed
  // stays false and 'home' remains.
  void app.refresh();
  await settle();
  await app.answer('backend', 1, new TypeError('Failed to fetch'));
  expect(app.shown()).toEqual({ rooms: ['home'], loaded: true, failed: false });

  // With null from the phone hasLists stays false, so the failed read now counts as failed, and
  // loaded turns true because the looking is over.
  const empty = open();
  empty.start('ada');
  await settle();
  await empty.answer('phone', 0, null);
  await empty.answer('backend', 0, new TypeError('Failed to fetch'));
  expect(empty.shown()).toEqual({ rooms: [], loaded: true, failed: true });
});

it('takes the newest answer alone, and stores and tells only what is new', async () => {
  const app = open();
  app.start('ada');
  // Question 0 comes from start and question 1 from the refresh that create makes once the room
  // exists.
  const created = app.create('Trip', 'friends', { place: false, glow: false, activity: false, battery: false });
  await settle();
  expect(app.asked()).toBe(2);
  let isCreated = false;
  void created.then(() => (isCreated = true));
  await app.answer('backend', 1, lists('home', 'new'));
  expect([isCreated, app.loading.get()]).toEqual([true, false]);
  // The older read answers last and lacks 'new'. Its turn is 1 while the latest is 2, so it is
  // dropped and the new room doesn't vanish.
  await app.answer('backend', 0, lists('home'));
  expect(app.shown().rooms).toEqual(['home', 'new']);

  const heard = vi.fn<() => void>();
  app.allRooms.subscribe(heard);
  // The timed refresh calls read and not refresh, so a third question is asked while loading stays
  // false.
  await vi.advanceTimersByTimeAsync(30_000);
  expect([app.asked(), app.loading.get()]).toEqual([3, false]);
  await app.answer('backend', 2, lists('home', 'new'));
  // The same lists again: no subscriber is called, and keep stands at the one write made for the
  // first backend answer.
  expect([heard.mock.calls.length, app.keep.mock.calls.length]).toEqual([0, 1]);
  await vi.advanceTimersByTimeAsync(30_000);
  // Only the connections differ, so the lists are kept a second time, yet those who listen to the
  // rooms hear nothing.
  await app.answer('backend', 3, { ...lists('home', 'new'), connections: [{ id: 'noor' } as Connection] });
  expect([heard.mock.calls.length, app.keep.mock.calls.length]).toEqual([0, 2]);
});

it('reads at once when it is told of a change, for as long as the user is there', async () => {
  const app = open();
  const leave = app.start('ada');
  await settle();
  await app.answer('backend', 0, lists('home', 'work'));
  app.tell();
  await settle();
  await app.answer('backend', 1, lists('home'));
  expect(app.shown().rooms).toEqual(['home']);
  // Leaving releases the listener, so the next tell asks nothing and the count stays at 2.
  leave();
  app.tell();
  await settle();
  expect(app.asked()).toBe(2);
});

it('leaves nothing of one person to the next', async () => {
  const app = open();
  const leave = app.start('ada');
  await settle();
  await app.answer('phone', 0, lists('home'));
  leave();
  expect(app.shown()).toEqual({ rooms: [], loaded: false, failed: false });
  app.start('noor');
  await settle();
  // Question 0 was asked for ada and is answered after noor has started. Leaving raised the turn,
  // so it neither shows rooms nor sets loaded.
  await app.answer('backend', 0, lists('home'));
  expect(app.shown().loaded).toBe(false);
  await app.answer('backend', 1, lists('work'));
  expect(app.shown().rooms).toEqual(['work']);
  // One write, under noor's id: ada's late answer never reached the storage of either.
  expect(app.keep.mock.calls).toEqual([['noor', lists('work')]]);
});
