/*
 * Runs the outbox against a simulated phone and backend, under fake timers and with seeded chance.
 * `world` holds what outlasts an app: the stored queue, the files, the uploads and the posted
 * moments. Each `launch` builds an outbox over that shared state, so a restart or a second window
 * is simply another launch. The tests act, let time pass and compare what is left in the queue,
 * the files and the backend. A seed repeats its run just as long as the draws keep their sequence.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { MomentRefused, REFUSED } from '@/backend/models/momentLimits';
import { seededRandom } from '@/seededRandom';
import { createMomentOutbox, type OutboxCalls } from './momentOutbox';
import type { MomentOutboxItem } from './momentOutboxItem';
import { restore } from './outboxRules';

const KINDS = ['text', 'photo', 'video'] as const;
const noAnswer = () => new Error('Network request failed');
const answered = (message: string, status: number) => Object.assign(new Error(message), { code: 'P0001', status });
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

type Moment = Pick<MomentOutboxItem, 'roomId' | 'caption'> & { path: string | null };

/** A phone that people use one after the other, and the backend. Until it is `calm`, everything goes wrong at times. */
function world(random: () => number) {
  const files = new Set<string>();
  const uploads = new Set<string>();
  const moments = new Map<string, Moment>();
  const faults: string[] = [];
  let stored = '[]';
  let owner = 'person 0';
  let isCalm = false;
  let count = 0;

  const happens = (chance: number) => !isCalm && random() < chance;
  const newFile = (kind: string) => {
    const uri = `${kind} ${++count}`;
    files.add(uri);
    return uri;
  };

  /** The app, from its start until it is ended; whatever it waits for then is never answered. */
  function launch(me: string | null = owner) {
    let isRunning = true;
    // Takes up to 3 seconds. After `end` it stays pending for good, so the work of `onPhone`,
    // which comes after the pause, is not done for an ended app.
    const pause = async () => {
      await wait(random() * 3_000);
      if (!isRunning) await new Promise(() => {});
    };
    async function onPhone<T>(work: () => T): Promise<T> {
      await pause();
      return work();
    }
    // The work is done before the pause, so an app that is ended meanwhile may still have posted.
    // Lost means done but not answered; offline or in trouble means not done. With chances of 0.2,
    // 0.2 and 0.1 the work runs in 0.8 × 0.9 = 72% of the calls, and its answer gets through in
    // 0.8 × 72% = 57.6%.
    async function atBackend<T>(work: () => T): Promise<T> {
      const [isLost, isOffline, isInTrouble] = [happens(0.2), happens(0.2), happens(0.1)];
      const answer = isOffline || isInTrouble ? null : { value: work() };
      await pause();
      if (isInTrouble) throw answered('canceling statement due to statement timeout', 500);
      if (isLost || !answer) throw noAnswer();
      return answer.value;
    }

    const calls: OutboxCalls = {
      load: (me) =>
        onPhone(() => {
          if (happens(0.3)) throw new Error('The storage can’t be read.');
          return restore(JSON.parse(stored), me, Date.now());
        }),
      save: (items) => onPhone(() => void (stored = JSON.stringify(items))),
      exists: (uri) => onPhone(() => files.has(uri)),
      keep: (uri, { localId }) =>
        onPhone(() => {
          if (uri.startsWith('kept') || happens(0.1)) return uri;
          files.add(`kept ${localId}`);
          return `kept ${localId}`;
        }),
      drop: (uri) => onPhone(() => void files.delete(uri)),
      compress: () =>
        onPhone(() => {
          if (happens(0.2)) throw new Error('The video can’t be read.');
          return newFile('smaller');
        }),
      async upload({ uri = '', caption }, path, { change }) {
        if (!files.has(uri)) faults.push(`${caption}: its file is gone`);
        // Thrown outside `atBackend`, so it comes at every try, calm or not.
        if (caption.startsWith('bad')) throw new MomentRefused(REFUSED.location);
        await atBackend(() => uploads.add(path));
        void change({ uploadedAt: Date.now() });
      },
      post: (item, path) =>
        atBackend(() => {
          const { localId, roomId, caption } = item;
          if (item.owner !== owner) faults.push(`${caption}: posted by ${owner}`);
          // Has to stand before the refusals below: a moment that is up must not be answered as
          // refused.
          if (moments.has(localId)) return; // the answer to the first try was lost
          if (happens(0.1)) throw answered('nobody_to_see_it', 400);
          if (path && !uploads.has(path)) throw answered('moment_file_missing', 400);
          moments.set(localId, { roomId, caption, path });
        }),
      isUp: (localId) => atBackend(() => moments.has(localId)),
      removeUpload: (path) => atBackend(() => void uploads.delete(path)).catch(() => {}),
    };
    // Without a person it stays current whoever holds the phone; otherwise that ends as soon as
    // `hand` names another.
    const outbox = createMomentOutbox(calls, { owner: me, isCurrent: () => me === null || owner === me });
    const stop = outbox.start();
    return {
      ...outbox,
      leave: stop,
      end() {
        stop();
        isRunning = false;
      },
    };
  }

  return {
    files,
    uploads,
    moments,
    faults,
    launch,
    newFile,
    isStored: ({ localId }: MomentOutboxItem) => stored.includes(localId),
    /** What the phone does by itself when the app starts. */
    tidy: () => files.forEach((file) => !stored.includes(`"${file}"`) && files.delete(file)),
    hand(next: string) {
      owner = next;
      stored = '[]';
      files.clear();
    },
    calm: () => (isCalm = true),
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

it('posts each moment once, whatever is lost, refused, restarted or left on the way', async () => {
  for (let seed = 0; seed < 60; seed++) {
    const random = seededRandom(seed);
    const phone = world(random);
    const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)];
    /** Each moment of a room, and whether it may also never arrive. */
    const shared = new Map<string, { isOptional: boolean }>();
    // The number in a caption is `shared.size`, which grows with each share, so caption and room
    // together name one moment.
    const nameOf = ({ roomId, caption }: Pick<Moment, 'roomId' | 'caption'>) => `${caption} in ${roomId}`;
    const giveUp = (items: readonly MomentOutboxItem[]) =>
      items.forEach((item) => shared.set(nameOf(item), { isOptional: true }));

    let app = phone.launch();
    const deeds = {
      share() {
        const kind = pick(KINDS) ?? 'text';
        const caption = `${random() < 0.1 && kind !== 'text' ? 'bad' : 'good'} ${kind} ${shared.size}`;
        // A draw of 0.5 gives slice(1), the rooms b and c; the items of a photo or video then
        // start from the same picked file.
        const targets = ['a', 'b', 'c']
          .slice(Math.floor(random() * 3))
          .map((roomId) => ({ roomId, recipients: ['x'] }));
        const uri = kind === 'text' ? undefined : phone.newFile('picked');
        app.share({ targets, kind, caption, uri, captionAt: null });
        for (const { roomId } of targets) shared.set(nameOf({ roomId, caption }), { isOptional: false });
      },
      hurry: () => app.hurry(),
      retry: () => app.items.get().forEach(({ localId }) => app.retry(localId)),
      discard() {
        const item = pick(app.items.get());
        // The outbox doesn't discard an item that is being sent, so such a moment must still
        // arrive and may not be given up here.
        if (!item || item.state === 'sending') return;
        giveUp([item]);
        app.discard(item.localId);
      },
      restart() {
        // Comes before `end` and the new launch, while the old list can still be read: what is in
        // it but not yet stored may be lost with the app.
        giveUp(app.items.get().filter((item) => !phone.isStored(item)));
        app.end();
        phone.tidy();
        app = phone.launch();
      },
      leave() {
        shared.forEach((moment) => (moment.isOptional = true));
        app.leave();
        phone.hand(`person ${seed} ${shared.size}`);
        app = phone.launch();
      },
    };
    for (let step = 0; step < 40; step++) {
      const deed = pick([
        'share',
        'share',
        'share',
        'hurry',
        'retry',
        'retry',
        'discard',
        'restart',
        'restart',
      ] as const);
      deeds[random() < 0.04 ? 'leave' : (deed ?? 'share')]();
      // The cube favours short waits, so that deeds often fall into the middle of a send: 0.5
      // gives 25 seconds, 0.9 about 146.
      await pass(random() ** 3 * 200_000);
    }
    phone.calm();
    for (let round = 0; round < 3; round++) {
      deeds.retry();
      app.hurry();
      await pass(600_000);
    }

    const left = app.items.get();
    const arrived = [...phone.moments.values()];
    // Counts the queue as well as the backend: a moment that is up but still queued counts twice,
    // a lost one not at all.
    const timesOf = (name: string) => [...arrived, ...left].filter((moment) => nameOf(moment) === name).length;
    // What may be left is an item refused for its location, and even its file has to be gone. An
    // optional moment may be missing, but not doubled. The seed is compared along with the rest so
    // that a failure shows which run it was.
    expect({
      seed,
      faults: phone.faults,
      files: [...phone.files],
      withoutFile: arrived.filter(({ path }) => path && !phone.uploads.has(path)),
      unsent: left.filter(({ state, why }) => state !== 'refused' || why !== REFUSED.location),
      notOnce: [...shared].filter(
        ([name, { isOptional }]) => timesOf(name) !== 1 && !(isOptional && timesOf(name) === 0),
      ),
    }).toEqual({ seed, faults: [], files: [], withoutFile: [], unsent: [], notOnce: [] });
  }
});

it('tells of no lost file in a second window when the first has sent the moment', async () => {
  for (let seed = 0; seed < 20; seed++) {
    const phone = world(seededRandom(seed));
    phone.calm();
    const first = phone.launch();
    // A pause stays under 3 seconds, so the stored queue has been read by now.
    await pass(3_000);
    const targets = [{ roomId: 'a', recipients: ['x'] }];
    first.share({ targets, kind: 'photo', caption: '', uri: phone.newFile('picked'), captionAt: null });
    // Goes on until the picked file has given way to the kept copy, so that the second window
    // starts while the first is midway.
    while ([...phone.files].some((file) => file.startsWith('picked'))) await pass(100);
    const second = phone.launch();
    await pass(60_000);
    expect([first.items.get(), second.items.get(), [...phone.files]]).toEqual([[], [], []]);
  }
});

it('keeps what is stored while the app doesn’t know yet who uses it', async () => {
  const phone = world(seededRandom(1));
  phone.calm();
  const first = phone.launch();
  await pass(3_000);
  first.share({ targets: [{ roomId: 'a', recipients: ['x'] }], kind: 'text', caption: 'Hello', captionAt: null });
  await pass(3_000);
  first.end();
  // Without an owner nothing is read or saved, although `isCurrent` answers true; the stored
  // moment has to survive the `hurry`.
  const nobody = phone.launch(null);
  nobody.hurry();
  await pass(10_000);
  nobody.end();
  phone.launch();
  await pass(60_000);
  expect(phone.moments.size).toBe(1);
});

it('posts nothing and leaves no file once its owner has left, however far it was', async () => {
  // Cuts the sending off at each full second from 0 to 19, each time with another seed.
  for (let second = 0; second < 20; second++) {
    const phone = world(seededRandom(second));
    phone.calm();
    const app = phone.launch();
    await pass(3_000);
    const targets = ['a', 'b'].map((roomId) => ({ roomId, recipients: ['x'] }));
    app.share({ targets, kind: 'video', caption: '', uri: phone.newFile('picked'), captionAt: null });
    await pass(second * 1_000);
    // The backend adds a moment as soon as it is asked to, so a post still waiting for its answer
    // is in this number; after the leaving it must not grow.
    const posted = phone.moments.size;
    // Not `end`, which would cut off the calls under way: a compression may still finish and write
    // its file after `hand` has emptied the set, and that file has to be dropped too.
    app.leave();
    phone.hand('somebody else');
    phone.launch();
    await pass(60_000);
    expect([[...phone.files], phone.moments.size, phone.faults]).toEqual([[], posted, []]);
  }
});

it('loses nothing that two windows hold unsent', async () => {
  // A steady 0.5 is above each of the chances, so nothing goes wrong, and a pause takes 1.5
  // seconds.
  const phone = world(() => 0.5);
  const windows = [phone.launch(), phone.launch()];
  for (const window of windows) window.leave(); // stores, but sends no more
  await pass(10_000);
  // The second window read an empty queue at its start, so its save has to load `words 0` from the
  // store again and keep it beside its own item.
  for (const [place, { share }] of windows.entries()) {
    share({ targets: [{ roomId: 'a', recipients: ['x'] }], kind: 'text', caption: `words ${place}`, captionAt: null });
    await pass(10_000);
  }
  for (const window of windows) window.end();
  phone.launch();
  await pass(60_000);
  expect([...phone.moments.values()].map(({ caption }) => caption).sort()).toEqual(['words 0', 'words 1']);
});
