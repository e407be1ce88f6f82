/*
 * Runs the watch data functions for two people, Ada and Noor. The first two tests go through a
 * backend: what one saves or sends, the other reads or hears, within what each may do. The last
 * one replaces the call to the backend function with a queue of answers, to show which results are
 * kept and which are asked for again.
 */
import { afterEach, expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';
import type { Backend } from '../../../local/backend';
import type { WatchEvent, WatchItem } from '../watch';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./sessions')),
  ...(await import('./links')),
  ...(await import('./watchLine')),
  ...(await import('../watchControl')),
  ...(await import('../rules/control')),
  ...(await import('@/rooms/roomsData')),
}));

const url = 'https://films.example/up.mp4';
const film: WatchItem = { source: 'file', videoId: null, url, title: null };
const consent = { place: false, glow: false, activity: false, battery: false };

afterEach(() => vi.restoreAllMocks());

type Host = { createRoom(name: string, kind: 'friends', layers: typeof consent): Promise<{ id: string }> };

/** A circle of two. */
async function share({ db }: Backend, host: Host, guest: { id: string }): Promise<string> {
  const { id } = await host.createRoom('Evening', 'friends', consent);
  // Lets the guest in straight through the database, with no invitation to accept.
  await db.query('select private.enter_room($1, $2, false, false, false, false, false)', [id, guest.id]);
  return id;
}

it('keeps what a room watches, and how far each of them got', async ({ backend, ada, noor }) => {
  const room = await share(backend, ada, noor);
  expect(await noor.readSession(room)).toBeNull();
  // The position is kept to a tenth: 12.345 becomes 12.3.
  await ada.saveSession(room, { item: film, position: 12.345, duration: 600, paused: false });
  const session = await noor.readSession(room);
  expect(session).toMatchObject({ roomId: room, item: film, position: 12.3, duration: 600, updatedBy: ada.id });

  // Of 600 s the last 60 count as seen, so 539.9 isn't finished and 540 is. A duration of 0
  // finishes nothing. In the last row both numbers are stored as 604,800, yet `finished` is worked
  // out before that cut: 700,000 is less than 799,940.
  for (const [position, duration, finished] of [
    [539.9, 600, false],
    [540, 600, true],
    [-3, 0, false],
    [700_000, 800_000, false],
  ] as const) {
    await noor.saveProgress(room, { item: film, position, duration, together: true });
    expect((await ada.readHistory(room))[0]).toMatchObject({
      userId: noor.id,
      position: Math.min(Math.max(0, position), 604_800),
      finished,
    });
  }
  // The emoji takes two UTF-16 units, so the title has 201 where 200 may stay; it goes as a whole,
  // and 199 letters remain.
  await noor.fillDetails(room, film, {
    title: `${'u'.repeat(199)}😮`,
    thumbnail: 'https://films.example/up.jpg',
    sourceName: `${'a'.repeat(70)}.example`,
  });
  await ada.fillDetails(room, film, { title: 'Somebody else’s' });
  // Saves a null title, and the one filled in above has to outlast it. Watching alone this time
  // sets `aloneAt` anew and leaves `togetherAt` at the earlier save.
  await noor.saveProgress(room, { item: film, position: 9, duration: null, together: false });
  const [entry, ...others] = await ada.readHistory(room);
  expect(others).toEqual([]);
  expect(entry).toMatchObject({
    item: { ...film, title: 'u'.repeat(199) },
    thumbnail: 'https://films.example/up.jpg',
    sourceName: 'a'.repeat(60),
  });
  expect(entry?.aloneAt).toBe(entry?.updatedAt);
  expect(entry?.togetherAt).toBeLessThan(entry?.aloneAt ?? 0);
  await ada.forget(entry?.id ?? '');
  expect(await ada.readHistory(room)).toHaveLength(1); // it isn't hers
  await noor.forget(entry?.id ?? '');
  expect(await ada.readHistory(room)).toEqual([]);
});

it('passes on what one does in a room, and says when they may not', async ({ backend, ada, noor }) => {
  const room = await share(backend, ada, noor);
  await ada.setWatchControl(room, 'admins');
  const heard: WatchEvent[] = [];
  const joined = vi.fn<(status: string) => void>();
  const refused = vi.fn<(error: unknown) => void>();
  const adas = ada.watchLine(room, ada.id, (event) => heard.push(event));
  const noors = noor.watchLine(room, noor.id, (event) => heard.push(event), joined, refused);
  // What is sent before Noor's line has joined might not reach her.
  await expect.poll(() => joined.mock.calls).toContainEqual(['joined']);
  adas.send({ kind: 'pause', at: 3, v: 1, by: 'somebody else', name: 'Ada' });
  // One event in a list that both lines fill: Ada doesn't hear herself, and the `by` she sent has
  // given way to her own id.
  await expect.poll(() => heard).toEqual([{ kind: 'pause', at: 3, v: 1, by: ada.id, name: 'Ada' }]);
  noors.send({ kind: 'pause', at: 3, v: 2, by: noor.id, name: 'Noor' });
  await expect.poll(() => refused.mock.calls).toHaveLength(1);
  expect(noor.watchControlRefusal(refused.mock.calls[0]?.[0])).toMatch(/^Only the people chosen/);
  adas.close();
  noors.close();
});

it('asks once what is at an address, and again after a refusal', async ({ ada }) => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  const answers: unknown[] = [];
  // Set on the prototype, so it holds for whichever functions client is asked. A Response in the
  // queue plays a refusal, an empty queue a failed fetch, and the rest is data.
  const asked = vi
    .spyOn(Object.getPrototypeOf(ada.supabase.functions) as typeof ada.supabase.functions, 'invoke')
    .mockImplementation(async () => {
      const answer = answers.shift();
      if (answer instanceof Response)
        return { data: null, error: Object.assign(new Error('refused'), { context: answer }) };
      if (answer === undefined) throw new TypeError('Failed to fetch');
      return { data: answer, error: null } as never;
    });
  const resolve = async (text: string, ...said: unknown[]) => {
    answers.push(...said);
    return ada.resolveLink(text, 'room');
  };
  const cant = "We can't check links right now. Try again soon.";
  expect(await resolve(url)).toEqual({ ok: false, message: cant });
  expect(await resolve(url, Response.json({ message: 'Not today.' }, { status: 429 }))).toEqual({
    ok: false,
    message: 'Not today.',
  });
  expect(await resolve(url, { ok: true, url, stream: 'file', title: 'Up' })).toMatchObject({
    ok: true,
    item: { title: 'Up' },
  });
  // The part after # is dropped, so this is the address just scanned: it is answered from what was
  // kept, and the requests stay at 3.
  expect(await resolve(`${url}#t=9`)).toMatchObject({ ok: true, item: { url } });
  expect(asked).toHaveBeenCalledTimes(3);

  const drive = (id: string) => `https://drive.google.com/file/d/${id.repeat(10)}/view`;
  const page = { ok: false, page: true, title: 'Drive' };
  // The page comes from the file's address, the refusal from its preview; the next case has them
  // the other way round.
  expect(await resolve(drive('a'), page, { ok: false, message: 'No.' })).toMatchObject({
    message: expect.stringMatching(/^This Drive file isn't shared/),
  });
  expect(await resolve(drive('b'), { ok: false, message: 'No.' }, page)).toMatchObject({
    item: { source: 'page', url: expect.stringMatching(/preview$/) },
  });

  const video: WatchItem = { source: 'youtube', videoId: 'abc-DEF_123', url: null, title: null };
  const describe = (answer: unknown) => (answers.push(answer), ada.describeItem(video, 'room'));
  expect(await describe({ ok: false, describe: true })).toEqual({
    title: null,
    thumbnail: null,
    sourceName: 'YouTube',
  });
  expect(await describe({ ok: true, title: 'Up' })).toMatchObject({ title: 'Up' });
  // This null is never asked for: the title found above was kept, while the answer without one was
  // not.
  expect(await describe(null)).toMatchObject({ title: 'Up' });
});
