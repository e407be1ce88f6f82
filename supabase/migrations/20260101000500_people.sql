create table public.join_codes (code text primary key, constellation_id uuid not null references public.constellations (id) on delete cascade, created_at timestamptz not null default now(), expires_at timestamptz not null);
create index join_codes_room on public.join_codes (constellation_id, expires_at desc);
create table private.join_requests (
  id uuid primary key default gen_random_uuid(), constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade, code text not null,
  place boolean not null, glow boolean not null, activity boolean not null, battery boolean not null,
  state text not null default 'pending' check (state in ('pending','accepted','declined','withdrawn','expired')),
  created_at timestamptz not null default now(), expires_at timestamptz not null, answered_by uuid, answered_at timestamptz, woken_at timestamptz
);
create unique index join_requests_open on private.join_requests (constellation_id, user_id) where state = 'pending';
create index join_requests_user on private.join_requests (user_id);
create table private.invitations (
  id uuid primary key default gen_random_uuid(), constellation_id uuid not null references public.constellations (id) on delete cascade,
  from_user uuid not null references public.profiles (id) on delete cascade, to_user uuid not null references public.profiles (id) on delete cascade,
  state text not null default 'open' check (state in ('open','accepted','declined','withdrawn','closed')),
  created_at timestamptz not null default now(), expires_at timestamptz not null, answered_at timestamptz, woken_at timestamptz
);
create unique index invitations_open on private.invitations (constellation_id, to_user) where state = 'open';
create index invitations_to on private.invitations (to_user) where state = 'open';
create index invitations_from on private.invitations (from_user);
create table private.personal_codes (user_id uuid primary key references public.profiles (id) on delete cascade, code text not null unique check (code ~ '^[A-Z0-9]{6,12}$'));
alter table public.join_codes enable row level security;
grant select (code, constellation_id, expires_at) on public.join_codes to authenticated;
create policy read on public.join_codes for select to authenticated using (exists (
  select 1 from public.memberships m where m.constellation_id = join_codes.constellation_id and m.user_id = (select auth.uid()) and (m.is_admin or m.room_kind = 'couple')));

create function public.constellation_code(p_constellation uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me(); current_code text;
begin
  perform 1 from public.constellations where id = p_constellation and kind <> 'direct' for update;
  if not found or not private.is_admin(p_constellation) then perform private.refuse('not_allowed', '42501'); end if;
  select code into current_code from public.join_codes  -- a new code comes 30 s early, so a fast clock never sees a dead one
  where constellation_id = p_constellation and expires_at >= now() + interval '30 seconds' order by expires_at desc limit 1;
  while current_code is null loop
    insert into public.join_codes (code, constellation_id, expires_at) values (private.new_code(6), p_constellation, now() + interval '10 minutes')
    on conflict do nothing returning code into current_code;
  end loop;
  return current_code;
end $$;
grant execute on function public.constellation_code(uuid) to authenticated;
