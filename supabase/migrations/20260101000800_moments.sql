create table public.sparks (
  id uuid primary key default gen_random_uuid(), constellation_id uuid not null references public.constellations (id) on delete cascade,
  author_member uuid not null references public.memberships (id) on delete cascade, body text not null default '' check (char_length(body) <= 500),
  kind text not null check (kind in ('text','photo','video')), caption text check (char_length(caption) <= 500), media_path text, duration_ms int,
  caption_x double precision check (caption_x between 0 and 1), caption_y double precision check (caption_y between 0 and 1),
  text_font text check (text_font in ('clean','serif','strong','hand','type','script')),
  text_ground text check (text_ground in ('plum','sunset','ocean','forest','dusk','ember','rose','night')),
  created_at timestamptz not null default clock_timestamp(), expires_at timestamptz not null
);
create index sparks_author on public.sparks (author_member);
create index sparks_media on public.sparks (media_path);
create index sparks_room on public.sparks (constellation_id, expires_at);
create table private.spark_recipients (spark_id uuid not null references public.sparks (id) on delete cascade, member_id uuid not null references public.memberships (id) on delete cascade, primary key (spark_id, member_id));
create index spark_recipients_member on private.spark_recipients (member_id);
create table public.spark_views (spark_id uuid not null references public.sparks (id) on delete cascade, user_id uuid not null references public.profiles (id) on delete cascade, seen_at timestamptz not null default now(), primary key (spark_id, user_id));
create index spark_views_user on public.spark_views (user_id);
create function private.my_sparks() returns uuid[] language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(distinct s.id), '{}') from public.memberships me
  join public.sparks s on s.expires_at > now() and (s.author_member = me.id or exists (select 1 from private.spark_recipients r where r.spark_id = s.id and r.member_id = me.id))
  join public.memberships a on a.id = s.author_member
  where me.user_id = auth.uid() and me.constellation_id = s.constellation_id and a.user_id <> all (private.apart_from(me.user_id)) $$;
grant execute on function private.my_sparks() to authenticated;
alter table public.sparks enable row level security; alter table public.spark_views enable row level security;
grant select on public.sparks, public.spark_views to authenticated;
create policy read on public.sparks for select to authenticated using (id = any ((select private.my_sparks())::uuid[]));
create policy own on public.spark_views for select to authenticated using (user_id = (select auth.uid()));
