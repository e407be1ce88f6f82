-- Whether this is something that a phone would play. Any other address must not reach one.
create function private.is_watch_item(p_source text, p_video text, p_url text) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(
    case p_source
      when 'youtube' then p_video ~ '^[A-Za-z0-9_-]{11}$' and p_url is null
      when 'file' then p_url ~ '^https://' and char_length(p_url) <= 2048 and p_video is null
      when 'page' then p_url ~ '^https://' and char_length(p_url) <= 2048 and p_video is null
    end,
    false
  )
$$;
grant execute on function private.is_watch_item(text, text, text) to authenticated;

-- What a room watches, and where it stood when somebody last said so.
create table public.watch_sessions (
  constellation_id uuid primary key references public.constellations (id) on delete cascade,
  source text not null,
  video_id text,
  url text,
  title text check (char_length(title) <= 200),
  duration_s double precision check (duration_s between 0 and 604800),
  position_s double precision not null check (position_s between 0 and 604800),
  paused boolean not null,
  updated_by uuid references public.profiles (id) on delete set null,
  updated_at timestamptz not null default clock_timestamp(),
  check (private.is_watch_item(source, video_id, url))
);
create index watch_sessions_by on public.watch_sessions (updated_by);
alter table public.watch_sessions enable row level security;
grant
  select,
  insert (constellation_id, source, video_id, url, title, duration_s, position_s, paused),
  update (constellation_id, source, video_id, url, title, duration_s, position_s, paused)
on public.watch_sessions to authenticated;

create policy "members read what their room watches" on public.watch_sessions
  for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));

create function private.i_control(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.may_control(p_room, private.caller())
$$;
grant execute on function private.i_control(uuid) to authenticated;

create policy "who controls a room says what it watches" on public.watch_sessions
  for insert to authenticated with check (private.i_control(constellation_id));

create policy "who controls a room changes what it watches" on public.watch_sessions
  for update to authenticated using (private.i_control(constellation_id));

-- A policy can't tell a member why they are refused. It comes first, so it says nothing about the rooms of others. The time
-- is the server's: phones tell by it where a film is by now.
create function private.on_watch_session() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_member(new.constellation_id) and not private.i_control(new.constellation_id) then
    perform private.refuse('not_allowed_to_control');
  end if;
  new.updated_by := auth.uid();
  new.updated_at := clock_timestamp();
  return new;
end $$;
create trigger stamps before insert or update on public.watch_sessions
  for each row when (auth.uid() is not null) execute function private.on_watch_session();

-- How far each member got in what they watched in a room. It goes with their membership.
create table public.watch_history (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null,
  user_id uuid not null,
  item_key text not null,
  source text not null,
  video_id text,
  url text,
  title text check (char_length(title) <= 200),
  position_s double precision not null check (position_s between 0 and 604800),
  duration_s double precision check (duration_s between 0 and 604800),
  together boolean not null,
  finished boolean not null,
  thumbnail_url text check (thumbnail_url ~ '^https://' and char_length(thumbnail_url) <= 2048),
  source_name text check (char_length(source_name) <= 60),
  updated_at timestamptz not null default clock_timestamp(),
  together_at timestamptz,
  alone_at timestamptz,
  foreign key (constellation_id, user_id) references public.memberships (constellation_id, user_id) on delete cascade,
  unique (constellation_id, user_id, item_key),
  check (private.is_watch_item(source, video_id, url) and item_key = coalesce('yt:' || video_id, url))
);
create index watch_history_room on public.watch_history (constellation_id, updated_at desc);
alter table public.watch_history enable row level security;
grant
  select,
  insert (
    constellation_id, user_id, item_key, source, video_id, url, title, position_s, duration_s, together, finished,
    updated_at
  ),
  update (
    constellation_id, user_id, item_key, source, video_id, url, title, position_s, duration_s, together, finished,
    updated_at, thumbnail_url, source_name
  ),
  delete
on public.watch_history to authenticated;

create policy "members read what was watched since they came" on public.watch_history
  for select to authenticated using (
    updated_at >= ((select private.my_rooms_since()) ->> constellation_id::text)::timestamptz
    and user_id <> all ((select private.my_apart())::uuid[])
  );

create policy "people save how far they got" on public.watch_history
  for insert to authenticated with check (user_id = (select private.caller()));

create policy "people save how far they got by now" on public.watch_history
  for update to authenticated using (user_id = (select private.caller()));

create policy "people forget what they watched" on public.watch_history
  for delete to authenticated using (user_id = (select private.caller()));

-- A save names a time, and gets the server's. Titles and pictures that are found later name none. A save without a title
-- doesn't forget the one that was found.
create function private.on_watch_history() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then
    new.title := coalesce(new.title, old.title);
    if new.updated_at = old.updated_at then return new; end if;
  end if;
  new.updated_at := clock_timestamp();
  if new.together then new.together_at := new.updated_at; else new.alone_at := new.updated_at; end if;
  return new;
end $$;
create trigger stamps before insert or update on public.watch_history
  for each row when (auth.uid() is not null) execute function private.on_watch_history();

-- Asks on behalf of `scan-media` whether the caller may have an address looked at for this room.
create function public.may_scan(p_room uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then perform private.refuse('not_allowed', '42501'); end if;
  if private.rate('scan:' || me, interval '1 minute') > 30 then
    perform private.refuse('too many requests', 'PT429');
  end if;
end $$;
grant execute on function public.may_scan(uuid) to authenticated;
