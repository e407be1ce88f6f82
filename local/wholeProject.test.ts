/*
 * Runs one story against a whole backend: sign-up by mail, row level security, realtime, a
 * database function, storage and sign-out. `ROOM` sets up the tables and policies once, `arrive`
 * makes a signed-in client for each person, and the test makes members of two of the three. Each
 * service is then tried as a member and as the stranger. The steps build on each other, so their
 * order matters: channels must be open before the note and the knock, and the file must exist
 * before it is signed.
 */
import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from './backend';

/** A room with its notes and files, as small as one can be: members see it, strangers don't. */
const ROOM = `
  create table public.members (user_id uuid primary key);
  create table public.notes (id uuid primary key default gen_random_uuid(), author uuid not null default auth.uid(), body text not null);
  create function public.within() returns boolean language sql stable security definer set search_path = '' as
    $$ select exists (select from public.members where user_id = (select auth.uid())) $$;
  create function public.knock(p_word text) returns int language plpgsql security definer set search_path = '' as $$
    declare other uuid; reached int := 0;
    begin
      if not public.within() then raise exception 'not_allowed' using errcode = '42501'; end if;
      for other in select user_id from public.members where user_id <> auth.uid() loop
        perform realtime.send(jsonb_build_object('word', p_word), 'knock', 'door@' || other, true);
        reached := reached + 1;
      end loop;
      return reached;
    end $$;
  grant execute on function public.within, public.knock to authenticated;
  alter table public.members enable row level security;
  alter table public.notes enable row level security;
  grant select, insert on public.notes to authenticated;
  create policy room on public.notes to authenticated using ((select public.within())) with check ((select public.within()));
  alter publication supabase_realtime add table public.notes;
  create policy own_door on realtime.messages for select to authenticated
    using (right((select realtime.topic()), 37) = '@' || (select auth.uid())::text);
  insert into storage.buckets (id, name, public) values ('room', 'room', false);
  create policy room on storage.objects to authenticated
    using (bucket_id = 'room' and (select public.within())) with check (bucket_id = 'room' and (select public.within()));`;

let backend: Backend;
// The schema goes in after the start because it builds on what the backend brings, such as
// `auth.uid()`, `realtime.messages` and `storage.buckets`.
beforeAll(async () => {
  backend = await startBackend();
  await backend.db.exec(ROOM);
});
afterAll(() => backend.close());

/** Somebody who signs up with the code from their mail. */
async function arrive(name: string) {
  const email = `${name}@velmora.test`;
  const client = createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });
  expect(await client.auth.signInWithOtp({ email })).toMatchObject({ error: null });
  // The code is taken from the backend's own mailbox, so no mail has to leave the machine.
  const [mail] = await backend.mailbox.list(email);
  const { data } = await client.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' });
  if (!data.user) throw new Error(`${name} could not sign up`);
  return { id: data.user.id, client };
}

it('lets two people share a room through every service, and keeps a stranger out of it', async () => {
  const [ada, noor, stranger] = await Promise.all([arrive('ada'), arrive('noor'), arrive('stranger')]);
  // Written straight to the database, since `members` has row level security and no policy that
  // would let a client in. The stranger is left out, and that alone makes the difference in all
  // that follows.
  await backend.db.query('insert into public.members values ($1), ($2)', [ada.id, noor.id]);

  // All channels write into this one list with the listener's id, so anything that reached the
  // stranger would show up in it.
  const heard: unknown[] = [];
  // Settles on the system message for `postgres_changes`, not on the join itself, because a row
  // inserted before that listening is ready could be missed. A refused join settles it with
  // `CHANNEL_ERROR` instead.
  const open = (who: typeof ada, topic: string, isPrivate: boolean) =>
    new Promise<string>((settled) => {
      who.client
        .channel(topic, { config: { private: isPrivate } })
        .on('postgres_changes', { event: 'INSERT', schema: 'public', table: 'notes' }, ({ new: row }) =>
          heard.push([who.id, row.body]),
        )
        .on('broadcast', { event: 'knock' }, ({ payload }) => heard.push([who.id, payload.word]))
        .on('system', {}, ({ extension, status }) => extension === 'postgres_changes' && settled(status))
        .subscribe((status) => status === 'CHANNEL_ERROR' && settled(status));
    });
  // The policy `own_door` compares the last 37 characters of the topic, an `@` and a uuid of 36,
  // with the caller's own id. Noor's door therefore opens to Noor and not to the stranger.
  expect(await open(noor, `door@${noor.id}`, true)).toBe('ok');
  // Anyone may join this public channel; it is the policy on `notes` that has to keep the rows
  // from the stranger.
  expect(await open(stranger, 'notes', false)).toBe('ok');
  expect(await open(stranger, `door@${noor.id}`, true)).toBe('CHANNEL_ERROR');

  // No author is sent: the column's default fills it in from `auth.uid()`.
  expect(await ada.client.from('notes').insert({ body: 'hello' }).select('author, body').single()).toMatchObject({
    data: { author: ada.id, body: 'hello' },
  });
  // Two members less the caller leaves one door to knock on, hence 1.
  expect(await ada.client.rpc('knock', { p_word: 'knock knock' })).toMatchObject({ data: 1 });
  await expect
    .poll(() => heard)
    .toEqual([
      [noor.id, 'hello'],
      [noor.id, 'knock knock'],
    ]);
  // A policy hides rows from a select without an error, while an insert that fails its check is
  // refused with 42501.
  expect(await stranger.client.from('notes').select()).toMatchObject({ data: [] });
  expect(await stranger.client.from('notes').insert({ body: 'let me in' })).toMatchObject({
    status: 403,
    error: { code: '42501' },
  });
  expect(await stranger.client.rpc('knock', { p_word: 'me' })).toMatchObject({ error: { message: 'not_allowed' } });

  const room = (who: typeof ada) => who.client.storage.from('room');
  // The space in the name takes the key through the encoding of addresses as well.
  expect(await room(ada).upload('a photo.txt', 'picture', { contentType: 'text/plain' })).toMatchObject({
    error: null,
  });
  const signed = await room(noor).createSignedUrl('a photo.txt', 60);
  // A plain fetch without the client's headers: the signed address alone has to open the private
  // bucket.
  expect(await (await fetch(signed.data?.signedUrl ?? '')).text()).toBe('picture');
  expect((await room(stranger).createSignedUrl('a photo.txt', 60)).error).toMatchObject({ status: 400 });

  expect((await ada.client.auth.signOut({ scope: 'global' })).error).toBeNull();
  // Signed out, the client falls back to the anon key. The table is granted to `authenticated`
  // only, so this is an error and not the empty list the stranger got.
  expect((await ada.client.from('notes').select()).error).toMatchObject({ code: '42501' });
  // Channels are closed here, before `afterAll` closes the backend they are connected to.
  for (const { client } of [ada, noor, stranger]) await client.removeAllChannels();
});
