/*
 * Tests posting, listing and counting moments, and deleting an account, as signed-in people
 * against a backend with a real database. `fetch` is wrapped to note which procedures are called
 * and to lose a chosen answer after the backend has done its work, which is how repeated posts and
 * half-finished deletions are brought about. The friends' room is shared by the whole file, so
 * moments and files of one test are still there in the next. The deletion comes last because it
 * ends Ada's account.
 */
import { beforeEach, expect, vi } from 'vitest';
import { type Person, withPeople } from '@/testing/people';
import { room } from '../../supabase/tests/kit';

const modules = async () => ({
  ...(await import('./momentsData')),
  ...(await import('@/account/deleteAccount')),
});

/**
 * Recipients are named by their membership in the room, not by their user id, hence `toNoor`.
 */
const it = withPeople(['Ada', 'Noor', 'Stranger'], modules)
  .extend('home', { scope: 'file' }, ({ backend, ada, noor }) => room(backend.db, 'friends', [ada, noor]))
  .extend('toNoor', { scope: 'file' }, ({ noor, home }) => home.member[noor.id] ?? '')
  // Uploads a photo of Ada's, and answers what she says about it.
  .extend('photo', ({ ada, home, toNoor }) => async () => {
    const id = crypto.randomUUID();
    const mediaPath = `${home.id}/${ada.id}/${id}.jpg`;
    const file = new Blob(['photo'], { type: 'image/jpeg' });
    await ada.supabase.storage.from('moments').upload(mediaPath, file, { contentType: 'image/jpeg' });
    return { id, constellationId: home.id, kind: 'photo', mediaPath, durationMs: null, recipients: [toNoor] } as const;
  });

/** The procedures that were called. Answers to the one that `losing` names never arrive, though it has run. */
const called: string[] = [];
let losing = '';

/**
 * Kept before the stub replaces it; otherwise the wrapper would call itself without end.
 */
const { fetch } = globalThis;
vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
  // Other requests, such as uploads to storage, don't match and pass through unnoted.
  const [, procedure] = /\/rpc\/(\w+)$/.exec(String(to)) ?? [];
  if (procedure) called.push(procedure);
  const answer = await fetch(to, init);
  if (procedure && procedure === losing) throw new TypeError('fetch failed');
  return answer;
});
beforeEach(() => {
  losing = '';
  called.length = 0;
});

const seenBy = async (person: Person<typeof modules>, id: string) =>
  (await person.listSparks()).filter((spark) => spark.id === id);

it('shows words to the chosen people, and their author how many have looked', async ({
  ada,
  noor,
  stranger,
  home,
  toNoor,
}) => {
  const id = await ada.postSpark(home.id, 'Made it', [toNoor], { font: 'hand', ground: 'ocean' });
  expect(await seenBy(noor, id)).toMatchObject([{ kind: 'text', body: 'Made it', font: 'hand', ground: 'ocean' }]);
  expect(await stranger.listSparks()).toEqual([]);
  expect(await ada.momentSeenCount(id)).toEqual({ seen: 0, total: 1 });
  await noor.markSparkSeen(id);
  expect(await noor.listSeenSparks()).toEqual(new Set([id]));
  expect(await ada.momentSeenCount(id)).toEqual({ seen: 1, total: 1 });
  // The count is for the author alone: Noor received the moment and has looked at it, yet gets
  // null.
  expect(await noor.momentSeenCount(id)).toBeNull();
});

it('makes one moment of words that two windows post, again and at once', async ({ ada, noor, home, toNoor }) => {
  const id = crypto.randomUUID();
  const post = () => ada.postSpark(home.id, 'Twice?', [toNoor], null, id);
  // Both calls carry the same id and run at once, so whichever comes second has to answer that id
  // instead of failing on the duplicate.
  expect(await Promise.all([post(), post()])).toEqual([id, id]);
  expect(await post()).toBe(id);
  expect((await noor.listSparks()).filter(({ body }) => body === 'Twice?')).toHaveLength(1);
  // The id is Ada's by now, so from Noor it is refused with 42501 and not taken for a repeat.
  await expect(noor.postSpark(home.id, 'Mine', [toNoor], null, id)).rejects.toMatchObject({ code: '42501' });
});

it('makes one moment of a photo that is posted again because the answer was lost', async ({ ada, noor, photo }) => {
  const moment = { ...(await photo()), caption: 'Look', captionAt: { x: 0.5, y: 1 } };
  const post = () => ada.postMoment({ ...moment, look: { font: 'hand', ground: 'ocean' } });
  losing = 'share_moment';
  // The moment is stored by now, but the lost answer reaches the caller as status 0, so the second
  // call meets its own earlier work.
  await expect(post()).rejects.toMatchObject({ status: 0 });
  losing = '';
  expect(await post()).toBe(moment.id);
  // The ground sent along comes back as null, because the picture takes its place; the font is
  // kept for the caption.
  expect(await seenBy(noor, moment.id)).toMatchObject([
    {
      kind: 'photo',
      caption: 'Look',
      captionAt: { x: 0.5, y: 1 },
      mediaPath: moment.mediaPath,
      font: 'hand',
      ground: null,
    },
  ]);
});

it('needs neither a place for a blank caption nor a look', async ({ ada, photo }) => {
  const moment = {
    ...(await photo()),
    caption: '  ',
    captionAt: { x: 0, y: 0 },
    look: { font: null, ground: 'dusk' } as const,
  };
  called.length = 0;
  await ada.postMoment(moment);
  // With a blank caption and no font, neither `share_moment` nor `style_moment` is called, though
  // a place and a ground were given.
  expect(called).toEqual(['post_moment']);
});

it('posts to an older backend, which refuses a moment that it has already and keeps no look', async ({
  backend,
  ada,
  photo,
}) => {
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  const moment = {
    ...(await photo()),
    caption: 'Look',
    captionAt: { x: 0, y: 0 },
    look: { font: 'type', ground: null } as const,
  };
  // Posted once while the procedures are still there, so that the next call is a true repeat.
  await ada.postMoment(moment);
  // The procedures are renamed, not dropped, so they can be put back afterwards. The new
  // `post_moment` always raises 23505, Postgres's code for a unique violation.
  await backend.db.exec(`
    alter function public.share_moment rename to later;
    alter function public.style_moment rename to later_too;
    alter function public.post_moment rename to later_still;
    create function public.post_moment(p_id uuid, p_constellation uuid, p_kind text, p_caption text, p_media_path text, p_duration_ms float8, p_recipients uuid[])
      returns uuid language plpgsql as $$ begin raise exception 'duplicate key' using errcode = '23505'; end $$;
    grant execute on function public.post_moment to authenticated`);
  try {
    // The duplicate counts as success, since the moment is there already. The look is tried last,
    // and its failure is logged without failing the post.
    expect(await ada.postMoment(moment)).toBe(moment.id);
    expect(called.slice(-3)).toEqual(['share_moment', 'post_moment', 'style_moment']);
    expect(logged).toHaveBeenCalledWith(expect.stringContaining('moment.style'), expect.anything());
  } finally {
    // The replacement goes first, as its name has to be free before the real `post_moment` can
    // have it back.
    await backend.db.exec(`
      drop function public.post_moment;
      alter function public.later rename to share_moment;
      alter function public.later_too rename to style_moment;
      alter function public.later_still rename to post_moment`);
  }
});

it('deletes the account with its files, and says where it stopped', async ({ backend, ada, noor }) => {
  const stored = async () => (await backend.db.query('select name from storage.objects')).rows.length;
  // Nothing is uploaded in this test, so it relies on files that are in storage already, such as
  // the photos above.
  expect(await stored()).toBeGreaterThan(0);
  losing = 'my_uploads';
  expect(await ada.deleteAccount()).toMatchObject({ ok: false, stage: 'photos' });
  // Without the list of uploads the deletion stops, so the account isn't removed while its files
  // can't be found.
  expect(called).toEqual(['my_uploads']);
  losing = 'delete_my_account';
  // The account is gone although the answer was lost, so the next call shows that deleting again
  // still ends well.
  expect(await ada.deleteAccount()).toMatchObject({ ok: false, stage: 'account' });
  losing = '';
  expect(await ada.deleteAccount()).toEqual({ ok: true });
  expect(await stored()).toBe(0);
  expect(await noor.listSparks()).toEqual([]);
});
