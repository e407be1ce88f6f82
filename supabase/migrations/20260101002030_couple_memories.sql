-- What a couple keeps: notes, photos and milestones, each with the day on which it happened.
create table public.couple_memories (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  author uuid not null references public.profiles (id) on delete cascade,
  kind text not null check (kind in ('note', 'photo', 'milestone')),
  title text not null check (char_length(title) between 1 and 80),
  body text check (char_length(body) <= 2000),
  media_path text check (
    media_path ~ ('^' || constellation_id::text || '/' || author::text || '/memory-[A-Za-z0-9-]+\.jpg$')
  ),
  -- the phone's day may have begun already
  happened_on date not null check (happened_on >= '0001-01-01' and happened_on <= current_date + 1),
  created_at timestamptz not null default clock_timestamp()
);
create index couple_memories_room on public.couple_memories (constellation_id, happened_on desc);
create index couple_memories_author on public.couple_memories (author);
create index couple_memories_media on public.couple_memories (media_path) where media_path is not null;
alter table public.couple_memories enable row level security;
grant
  select,
  insert (id, constellation_id, author, kind, title, body, media_path, happened_on),
  delete
on public.couple_memories to authenticated;

create policy "partners read their memories" on public.couple_memories
  for select to authenticated using (constellation_id = (select private.my_couple()));

create policy "partners keep memories" on public.couple_memories
  for insert to authenticated
  with check (constellation_id = (select private.my_couple()) and author = (select auth.uid()));

create policy "people delete their own memories" on public.couple_memories
  for delete to authenticated
  using (constellation_id = (select private.my_couple()) and author = (select auth.uid()));

create function private.memory_gone() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.gone_files values ('media', old.media_path) on conflict do nothing;
  return null;
end $$;
create trigger files after delete on public.couple_memories
  for each row when (old.media_path is not null) execute function private.memory_gone();
