/*
 * Follows messages through sending, paging, live delivery and deletion, with several people on one
 * test backend. `fetch` is wrapped to note the requests and to lose answers after the backend has
 * acted, which is how a retry meets a message that is already stored. Unlike the backend, the room
 * is made anew for a test, so lists start empty, while `requests` has to be emptied by hand before
 * it is compared.
 */
import { expect, vi } from 'vitest';
import type { Message, ToldMessage } from '@/backend/models/message';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const it = withPeople(['Ada', 'Noor', 'Stranger'], async () => ({
  ...(await import('./messages')),
  ...(await import('@/backend/client/ask')),
  ...(await import('@/backend/models/message')),
  ...(await import('@/backend/models/messageOrder')),
}))
  .extend('home', ({ backend, ada, noor }) => room(backend.db, 'friends', [ada, noor]))
  .extend('adaInRoom', ({ ada, home }) => home.member[ada.id] ?? '')
  // Writes so many texts, five at each moment.
  .extend('fill', ({ backend, home, adaInRoom }) => async (count: number) => {
    await backend.db.query(
      'insert into public.messages (constellation_id, sender_member_id, body) select $1, $2, n from generate_series(1, $3) n',
      [home.id, adaInRoom, count],
    );
    // Whole-number division puts texts 1 to 5 at second 0, 6 to 10 at second 1, and 23 at second
    // 4. The shared times make a page end in the middle of a moment.
    const moment = 'now() + make_interval(secs => (body::int - 1) / 5)';
    await backend.db.query(`update public.messages set created_at = ${moment} where constellation_id = $1`, [home.id]);
  });

/** What was asked of the backend. `losing` answers never arrive, though the backend has done its part. */
const requests: string[] = [];
let losing = 0;

const { fetch } = globalThis;
vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
  const request = `${init?.method ?? 'GET'} ${new URL(String(to)).pathname}`;
  requests.push(request);
  const answer = await fetch(to, init);
  // Only the insert of a message can lose its answer; the read that follows a taken id always gets
  // through.
  if (request !== 'POST /rest/v1/messages' || losing === 0) return answer;
  losing--;
  throw new TypeError('fetch failed');
});

const bodies = (messages: readonly { body: string | null }[]) => messages.map(({ body }) => Number(body));
const ids = (messages: readonly { id: string }[]) => messages.map(({ id }) => id);

it('makes one message of a text that is sent three times because the answers are lost', async ({
  backend,
  ada,
  noor,
  stranger,
  home,
  adaInRoom,
}) => {
  const id = crypto.randomUUID();
  // The first attempt stores the row, the second finds the id taken, and neither is told so. The
  // third hears that the id is taken and reads the stored message instead.
  losing = 2;
  const send = () => ada.sendMessage(home.id, adaInRoom, 'On my way', id);
  await expect(send()).rejects.toMatchObject({ status: 0 });
  await expect(send()).rejects.toMatchObject({ status: 0 });
  const sent = await send();
  expect(sent).toMatchObject({ id, body: 'On my way', senderMemberId: adaInRoom, senderUserId: ada.id });

  const read = await noor.listMessages(home.id);
  expect(read).toMatchObject([{ id, senderUserId: ada.id, createdAt: sent.createdAt, expiresAt: null }]);
  await ada.deleteMessageForEveryone(id);
  // A retry after the deletion must answer the message as it is now, without its text, and not the
  // text that was sent.
  expect(await send()).toMatchObject({ id, body: null, senderUserId: ada.id, deletedAt: expect.any(String) });
  await backend.db.query('update public.messages set expires_at = now() where id = $1', [id]);
  // An expired row can't be read back, so the answer is built from what was sent, with an expiry
  // in 1970.
  expect(await send()).toMatchObject({ id, expiresAt: expect.any(String) });
  expect(await stranger.listMessages(home.id)).toEqual([]);
  await expect(stranger.sendMessage(home.id, adaInRoom, 'Hi')).rejects.toMatchObject({ code: '42501' });
});

it('reads a room page by page, each page in one request, with nothing left out or read twice', async ({
  noor,
  home,
  fill,
}) => {
  await fill(23);
  requests.length = 0;
  let page = await noor.listMessages(home.id, 7);
  const read = [page];
  // A page runs from oldest to newest, so its first message is where the older page ends. Pages of
  // 7, 7, 7 and 2 make the four requests expected below; the short one ends the loop.
  while (page.length === 7 && page[0]) {
    // The time alone would not do: five messages share it, and those beyond the page's edge would
    // be skipped or read twice.
    page = await noor.listOlderMessages(home.id, { at: page[0].createdAt, id: page[0].id }, 7);
    read.unshift(page);
  }
  const all = read.flat();
  expect(requests).toEqual(Array(4).fill('GET /rest/v1/messages'));
  // Sorted by number first, because within one moment the order need not be that of the texts.
  expect(bodies(all).sort((a, b) => a - b)).toEqual(Array.from({ length: 23 }, (_, n) => n + 1));
  expect(ids(all)).toEqual(ids(all.toSorted(noor.compareMessages)));

  const [, , , , , sixth] = all;
  const since = (limit: number, pages?: number) =>
    noor.listMessagesSince(home.id, sixth?.createdAt ?? '', limit, pages);
  // The sixth message opens the second moment. That moment is included, so the last 18 of the 23
  // come back, although a page holds 7.
  expect(ids(await since(7))).toEqual(ids(all.slice(5)));
  // The first page holds places 6 to 12. The second starts again at the moment of place 12, which
  // begins at 11, and reaches 17: 7 + 5 new ones make 12.
  expect(ids(await since(7, 2))).toEqual(ids(all.slice(5, 17))); // two of the second page were in the first
  expect(await since(5)).toHaveLength(5); // more of one moment than a page holds can't be passed
});

it('reads what an older backend has', async ({ backend, ada, noor, home, fill }) => {
  await fill(1);
  await backend.db.exec('alter table public.messages rename column expires_at to later');
  try {
    const [message] = await noor.listMessages(home.id);
    expect(message).toMatchObject({ body: '1', senderUserId: ada.id, file: null });
    expect(message).not.toHaveProperty('expiresAt');
  } finally {
    // Put back even when a check fails, since the tests after this one use the same backend.
    await backend.db.exec('alter table public.messages rename column later to expires_at');
  }
});

it('tells of a lost connection, follows the room on a new one, and catches up on what was missed', async ({
  backend,
  ada,
  noor,
  home,
  adaInRoom,
}) => {
  let held: readonly Message[] = [];
  // Asks for what came since the messages already held. Merging keeps one of each id, so a message
  // that is both heard and read again does not appear twice.
  const onGap = vi.fn<() => Promise<void>>(async () => {
    const since = noor.catchUpFrom(held);
    if (since) held = noor.mergeMessages(held, await noor.listMessagesSince(home.id, since));
  });
  const hear = (told: ToldMessage) => {
    const before = held.find(({ id }) => id === told.id);
    held = noor.mergeMessages(held, [noor.wholeMessage(told, before)]);
  };
  const stop = noor.onMessage(home.id, hear, onGap);
  // Kept to show further down that a lost channel is replaced by a new one and removed, not joined
  // again.
  const [joined] = noor.supabase.getChannels();
  await vi.waitFor(() => expect(joined?.state).toBe('joined'));
  const say = async (body: string) => (await ada.sendMessage(home.id, adaInRoom, body)).id;
  const first = await say('1');
  await vi.waitFor(() => expect(ids(held)).toEqual([first]));
  expect(onGap).not.toHaveBeenCalled();

  await noor.supabase.realtime.disconnect();
  await vi.waitFor(() => expect(onGap).toHaveBeenCalledTimes(1));
  const missed = await say('2');
  await vi.waitFor(() => expect(ids(held)).toEqual([first, missed]));
  const long = 'Long ago. '.repeat(500);
  const heard = await say(long);
  await vi.waitFor(() => expect(ids(held)).toEqual([first, missed, heard]));
  // Changes the stored row alone, so that the room is told of an update. The 5,000 characters must
  // survive it, for which `hear` hands over the message held before.
  await backend.db.query("update public.messages set expires_at = now() + interval '1 day' where id = $1", [heard]);
  await vi.waitFor(() => expect(held[2]).toMatchObject({ body: long, expiresAt: expect.any(String) }));
  expect(noor.supabase.getChannels()).not.toContain(joined);

  await ada.deleteMessageForEveryone(first);
  await vi.waitFor(() => expect(held[0]).toMatchObject({ id: first, body: null, deletedAt: expect.any(String) }));
  const { deletedAt } = held[0] ?? {};
  // The given time itself counts: asking from the very moment of the deletion still finds it.
  expect(ids(await noor.listDeletedSince(home.id, deletedAt ?? ''))).toEqual([first]);
  expect(await noor.listDeletedSince(home.id, new Date(Date.now() + 1_000).toISOString())).toEqual([]);
  stop();
  await say('4');
  expect(noor.supabase.getChannels()).toEqual([]);
  expect(held).toHaveLength(3);
});

it('removes the file of a message that is taken back, and sweeps away those whose messages have gone', async ({
  backend,
  ada,
  noor,
  home,
  adaInRoom,
}) => {
  const upload = async (name: string) => {
    const path = `${home.id}/${ada.id}/${name}`;
    const { error } = await ada.supabase.storage.from('media').upload(path, new Blob(['x'], { type: 'video/mp4' }));
    expect(error).toBeNull();
    return path;
  };
  const files = () => backend.db.query("select name from storage.objects where bucket_id = 'media'");
  const send = async (path: string, thumb: string) => {
    const row = { constellation_id: home.id, sender_member_id: adaInRoom, kind: 'video', body: '' };
    const sent = ada.supabase.from('messages').insert({ ...row, media_path: path, media_thumb_path: thumb });
    return (await ada.ask(sent.select('id').single())).id;
  };
  const id = await send(await upload('1.mp4'), await upload('1.mp4.thumb.jpg'));
  // Noor is in the room but did not write the message, so she is refused and the files stay.
  await expect(noor.deleteMessageForEveryone(id)).rejects.toMatchObject({ message: 'not_allowed' });
  await ada.deleteMessageForEveryone(id);
  expect(await files()).toMatchObject({ rows: [] });

  await send(await upload('2.mp4'), await upload('2.mp4.thumb.jpg'));
  // Deletes the rows behind the client's back, which leaves both files without a message for the
  // sweep to find.
  await backend.db.query('delete from public.messages');
  await ada.sweepErasedMedia();
  expect(await files()).toMatchObject({ rows: [] });
});
