/*
 * Shows that many ways of writing count towards one hourly limit per person, and how the API
 * answers once it is used up. It starts a whole backend and goes through the Supabase client,
 * because the HTTP status that phones get is part of what is checked. The counter is set by hand
 * in the database before each attempt: first just below the limit, where the write must be turned
 * away, then full but over an hour old, where the same kind of write must pass.
 */
import { randomUUID } from 'node:crypto';
import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from '../../local/backend';
import { isRefusal } from '../../src/backend/client/humanError';
import { people, room } from './kit';

let backend: Backend;
beforeAll(async () => void (backend = await startBackend()));
afterAll(() => backend.close());

it('takes no more from somebody who has written far too much within the hour, so that phones try again later', async () => {
  const [ann, ben] = await people(backend.db, 'Ann', 'Ben');
  const us = await room(backend.db, 'couple', [ann, ben]);
  const client = createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });
  await client.auth.signInWithPassword({ email: ann.email, password: 'evening-light' });
  const inRoom = { constellation_id: us.id };
  const [lists] = await ann.ask<{ id: string }>(
    `insert into lists (constellation_id, title, created_by) values ($1, 'Food', $2) returning id`,
    [us.id, ann.id],
  );
  // Both join the voice of the room first, so that the last door has a conversation to send its
  // offer into.
  await client.rpc('join_game_voice', { p_scope: 'couple', p_game: us.id });
  await ben.ask(`select join_game_voice('couple', $1)`, [us.id]);
  const long = (length: number) => 'x'.repeat(length);
  const date = (id: string) =>
    client.rpc('create_event', {
      p_id: id,
      p_constellation: us.id,
      p_title: 'Dinner',
      p_at: '2030-01-01',
      p_note: long(1_900),
    });
  const planned = randomUUID();
  // Made once before the counter is filled, so that the door for corrections writes to an event
  // that exists.
  await date(planned);
  const film = { ...inRoom, user_id: ann.id, source: 'page', position_s: 1, together: false, finished: false };
  const many = <Row>(rowOf: (n: number) => Row) => Array.from({ length: 40 }, (_, n) => rowOf(n));
  // These are functions and not running requests, since each is called twice. Their order counts:
  // the door for changes updates the 40 history rows that the films door has stored by then.
  const doors: Record<string, () => PromiseLike<{ status: number; error: unknown }>> = {
    messages: () =>
      client.from('messages').insert({ ...inRoom, sender_member_id: us.member[ann.id], body: long(19_000) }),
    secrets: () => client.from('secret_messages').insert({ ...inRoom, envelope: long(19_000) }),
    answers: () =>
      client.from('couple_answers').insert({
        ...inRoom,
        user_id: ann.id,
        round: `guess:${randomUUID()}`,
        deck: 'guess',
        prompt: 'guess',
        answer: { text: long(19_000) },
      }),
    items: () =>
      client.from('list_items').insert(many(() => ({ list_id: lists?.id, added_by: ann.id, body: long(500) }))),
    films: () =>
      client.from('watch_history').upsert(
        many((n) => ({ ...film, url: `https://films.example/${n}${long(900)}` })).map((row) => ({
          ...row,
          item_key: row.url,
        })),
        { onConflict: 'constellation_id,user_id,item_key' },
      ),
    changes: () =>
      client
        .from('watch_history')
        .update({ title: long(200) })
        .eq('user_id', ann.id),
    dates: () => date(randomUUID()),
    corrections: () => date(planned),
    check: () => client.rpc('relay_to_me', { p_key: 'selftest-abcdef', p_payload: { sdp: long(19_000) } }),
    voice: () =>
      client.rpc('relay_game_voice', {
        p_scope: 'couple',
        p_game: us.id,
        p_to: null,
        p_payload: { kind: 'offer', sdp: long(19_000) },
      }),
  };
  const written = (bytes: number, since = '0') =>
    backend.db.query(
      `insert into private.rates values ($1, now() - $2::interval, $3)
       on conflict (key) do update set since = excluded.since, n = excluded.n`,
      [`bytes:${ann.id}`, since, bytes],
    );
  for (const [name, write] of Object.entries(doors)) {
    // Leaves 1,000 bytes below 200,000,000, so that even an event with a note of 1,900 characters
    // goes over the limit.
    await written(200_000_000 - 1_000);
    const { status, error } = await write();
    // PostgREST turns a code of PT and three digits into that HTTP status. isRefusal has to be
    // false, since a phone should try again later and not take the answer as final.
    expect([name, status, error, isRefusal(error)]).toEqual([
      name,
      429,
      expect.objectContaining({ code: 'PT429', message: 'too many requests' }),
      false,
    ]);
    // The count is full, but its hour began 61 minutes ago and is over, so it no longer stands in
    // the way.
    await written(200_000_000, '61 minutes');
    expect([name, (await write()).error]).toEqual([name, null]);
  }
});
