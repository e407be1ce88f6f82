create table public.flares (
  id uuid primary key default gen_random_uuid(), constellation_id uuid not null references public.constellations (id) on delete cascade,
  kind text not null check (kind in ('home_safe','come_home','free_to_talk','thinking_of_you')),
  from_member uuid not null references public.memberships (id) on delete cascade, to_member uuid not null references public.memberships (id) on delete cascade,
  answer text, answered_at timestamptz, created_at timestamptz not null default clock_timestamp(), woken_at timestamptz,
  check (answer is null or (kind, answer) in (('home_safe','Home now'),('home_safe','On my way'),('home_safe','Later'),('come_home','Coming'),('come_home','Half an hour'),('come_home','Can''t'),('free_to_talk','Calling now'),('free_to_talk','In ten'),('free_to_talk','Not today')))
);
create index flares_room on public.flares (constellation_id, created_at desc);
create index flares_pair on public.flares (to_member, from_member, created_at desc);
create index flares_from on public.flares (from_member);
alter table public.flares enable row level security;
grant select (id, constellation_id, kind, from_member, to_member, answer, answered_at, created_at), update (answer, answered_at) on public.flares to authenticated;
create policy read on public.flares for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));
create policy answer on public.flares for update to authenticated using (to_member = any ((select private.my_members())::uuid[]) and answered_at is null) with check (to_member = any ((select private.my_members())::uuid[]));
