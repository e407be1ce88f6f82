/*
 * Checks the generated row types from two sides. The first test makes a small schema in a fresh
 * database and looks for pieces of the text that is generated from it; the second holds the types
 * in the repository against the Supabase client.
 */
import { createClient } from '@supabase/supabase-js';
import { expect, expectTypeOf, it } from 'vitest';
import { freshDatabase } from '../local/database/fresh';
import type { Database, Row } from '../src/backend/models/rows';
import { rowTypes } from './rowTypes';

it('says of each column and argument what can be in it', async () => {
  const db = await freshDatabase();
  // Each column stands for a case: `n` is generated always, so an insert can't name it; `hall` is
  // unique, which makes its link one to one; `tags` has a default and may be left out. Of the
  // arguments, only the one with the default null also takes null.
  await db.exec(`
    create type public.mood as enum ('low', 'high');
    create table public.halls (id uuid primary key, kind text not null check (kind in ('big', 'it''s')));
    create table public.seats (
      n bigint generated always as identity primary key, hall uuid not null unique references public.halls,
      mood public.mood, tags text[] not null default '{}', about jsonb, since timestamptz
    );
    create function public.seat(p_hall uuid, p_row int default 1, p_note text default null) returns setof public.seats
      language sql as 'select * from public.seats';
    create function public.count_seats() returns table (hall uuid, n bigint) language sql as 'select null::uuid, 1::bigint';
    create function public.clear(batch jsonb) returns void language sql as '';
  `);
  // Runs of white space become one space, so where the formatter breaks lines doesn't matter.
  const types = (await rowTypes(db)).replace(/\s+/g, ' ');
  await db.close();
  for (const part of [
    `halls: { Row: { id: string; kind: 'big' | "it's"; };`,
    `Row: { n: number; hall: string; mood: Database['public']['Enums']['mood'] | null; tags: string[]; about: Json | null; since: string | null; };`,
    `Insert: { n?: never; hall: string; mood?: Database['public']['Enums']['mood'] | null; tags?: string[]; about?: Json | null; since?: string | null; };`,
    `columns: ['hall']; isOneToOne: true; referencedRelation: 'halls'; referencedColumns: ['id'];`,
    `seat: { Args: { p_hall: string; p_row?: number; p_note?: string | null; }; Returns: Row<'seats'>[]; };`,
    `count_seats: { Args: never; Returns: { hall: string; n: number; }[]; };`,
    `clear: { Args: { batch: Json; }; Returns: undefined; };`,
    `Enums: { mood: 'low' | 'high'; };`,
  ]) {
    expect(types).toContain(part);
  }
}, 60_000);

it('has the form that the client takes', () => {
  // No request is sent, as the query is never awaited. The empty class spares the client the
  // search for a WebSocket.
  const client = createClient<Database>('http://localhost', 'key', { realtime: { transport: class {} as never } });
  const profile = client.from('profiles').select('id, photo_path').single();
  type Answer = NonNullable<Awaited<typeof profile>['data']>;
  // These expectations do nothing at run time; they speak up when the types are checked, as do the
  // marked lines below, where a missing error is itself an error.
  expectTypeOf<Answer>().toEqualTypeOf<Pick<Row<'profiles'>, 'id' | 'photo_path'>>();
  expectTypeOf<Answer['photo_path']>().toEqualTypeOf<string | null>();
  // @ts-expect-error -- there is no such column
  client.from('profiles').insert({ id: '', display_name: '', nickname: '' });
  // @ts-expect-error -- there is no such table
  client.from('nowhere');
});
