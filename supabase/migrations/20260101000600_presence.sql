-- From when the newest place is that the caller has told. Who tells a feeling alone tells no time: "now" beside a place
-- that is known would make their phone's next position look older.
create function private.last_capture() returns timestamptz
language plpgsql stable security definer set search_path = '' as $$
begin
  return coalesce(
    (
      select max(b.captured_at)
      from public.beacons b
      join public.memberships m on m.id = b.member_id
      where m.user_id = auth.uid()
    ),
    now()
  );
end $$;
grant execute on function private.last_capture() to authenticated;

-- How and where a member is, as they show it to one room. Phones write it; others read it through
-- `constellation_ledger`.
create table public.beacons (
  member_id uuid primary key references public.memberships (id) on delete cascade,
  captured_at timestamptz not null default private.last_capture() check (isfinite(captured_at)),
  glow text check (glow in ('steady', 'wired', 'tender', 'low', 'flat', 'buzzing', 'frayed')),
  activity text check (activity in ('working', 'commuting', 'gym', 'eating', 'resting', 'out')),
  expires_at timestamptz check (isfinite(expires_at)),
  place_label text check (char_length(place_label) <= 48),
  place_kind text check (place_kind in ('neighbourhood', 'saved_place')),
  geohash6 text check (geohash6 ~ '^[0-9b-hjkmnp-z]{6}$'),
  battery_pct int check (battery_pct between 0 and 100),
  exact_lat double precision check (exact_lat between -90 and 90),
  exact_lng double precision check (exact_lng between -180 and 180),
  exact_accuracy_m double precision,
  exact_speed_mps double precision,
  exact_heading_deg double precision,
  exact_motion text check (exact_motion in ('still', 'walking', 'running', 'cycling', 'driving')),
  exact_at timestamptz check (isfinite(exact_at)),
  exact_expires_at timestamptz check (isfinite(exact_expires_at))
);
create index beacons_exact on public.beacons (exact_expires_at) where exact_expires_at is not null;

-- Who has gone dark, until when, and who may still ask how they are.
create table private.pauses (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  started_at timestamptz not null default now(),
  ends_at timestamptz not null,
  allow_from uuid[] not null default '{}'
);
alter table private.pauses enable row level security;

-- Where a member was at night, from which "Home" is learnt.
create table private.place_nights (
  member_id uuid not null references public.memberships (id) on delete cascade,
  night date not null,
  geohash6 text not null,
  primary key (member_id, night)
);
create index place_nights_night on private.place_nights (night);
alter table private.place_nights enable row level security;

-- Who wants to hear when somebody sets off or stops.
create table public.movement_watches (
  subject_member_id uuid not null references public.memberships (id) on delete cascade,
  watcher_id uuid not null references public.profiles (id) on delete cascade,
  alerted_at timestamptz,
  created_at timestamptz not null default now(),
  primary key (subject_member_id, watcher_id)
);

alter table public.beacons enable row level security;
alter table public.movement_watches enable row level security;
grant select, insert, update on public.beacons to authenticated;

create policy "people read and write their own presence" on public.beacons
  for all to authenticated using (member_id = any ((select private.my_members())::uuid[]));

grant select (subject_member_id, watcher_id), delete on public.movement_watches to authenticated;

create policy "watchers and the watched see a watch and can end it" on public.movement_watches
  for all to authenticated using (
    watcher_id = (select auth.uid()) or subject_member_id = any ((select private.my_members())::uuid[])
  );

create function private.cell_metres(a text, b text) returns double precision
language plpgsql immutable strict set search_path = '' as $$
declare
  lat double precision[] := '{0,0}';
  lng double precision[] := '{0,0}';
  cells text[] := array[a, b];
  k int;
  i int;
  j int;
  v int;
  lo double precision;
  hi double precision;
  lo2 double precision;
  hi2 double precision;
  even boolean;
  h double precision;
begin
  for k in 1..2 loop
    lo := -180;
    hi := 180;
    lo2 := -90;
    hi2 := 90;
    even := true;
    for i in 1..length(cells[k]) loop
      v := position(substr(cells[k], i, 1) in '0123456789bcdefghjkmnpqrstuvwxyz') - 1;
      if v < 0 then return null; end if;
      for j in reverse 4..0 loop
        if even then
          if (v >> j) & 1 = 1 then
            lo := (lo + hi) / 2;
          else
            hi := (lo + hi) / 2;
          end if;
        else
          if (v >> j) & 1 = 1 then
            lo2 := (lo2 + hi2) / 2;
          else
            hi2 := (lo2 + hi2) / 2;
          end if;
        end if;
        even := not even;
      end loop;
    end loop;
    lng[k] := radians((lo + hi) / 2);
    lat[k] := radians((lo2 + hi2) / 2);
  end loop;
  h := sin((lat[2] - lat[1]) / 2) ^ 2 + cos(lat[1]) * cos(lat[2]) * sin((lng[2] - lng[1]) / 2) ^ 2;
  return 12742000 * asin(least(1, sqrt(h)));
end $$;

create function private.is_dark(p_user uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select 1 from private.pauses where user_id = p_user and ends_at > now())
$$;

-- A person's phones write to many rows at once, in any order, and going dark must not miss one of them.
create function private.take_turns() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if pg_trigger_depth() = 1 and auth.uid() is not null then
    perform private.lock('person:' || auth.uid());
  end if;
  return null;
end $$;
create trigger turns before insert or update on public.beacons
  for each statement execute function private.take_turns();
create trigger turns before update of share_place, share_glow, share_activity, share_battery, share_exact,
  keep_history on public.memberships
  for each statement execute function private.take_turns();

create function private.guard_beacon() returns trigger
language plpgsql security definer set search_path = '' as $$
declare m public.memberships;
begin
  -- as leaving does: the membership first, then its beacon
  if tg_op = 'INSERT' then perform 1 from public.memberships where id = new.member_id for key share; end if;
  select * into m from public.memberships where id = new.member_id;
  -- Left meanwhile, which does not concern the other rooms. Somebody else's is passed over like one that is gone: a
  -- refusal would tell a former member who is still in the room.
  if not found or (pg_trigger_depth() = 1 and m.user_id <> auth.uid()) then return null; end if;
  if pg_trigger_depth() = 1 and private.is_dark(m.user_id) then
    perform private.refuse('dark_writes_nothing');
  end if;
  new.captured_at := least(new.captured_at, now());
  if not m.share_glow then new.glow := null; end if;
  if not m.share_activity then new.activity := null; end if;
  if not m.share_place then
    new.place_label := null;
    new.place_kind := null;
    new.geohash6 := null;
  end if;
  if new.place_kind = 'saved_place' then new.place_kind := 'neighbourhood'; end if;
  if not m.share_battery then new.battery_pct := null; end if;
  if not m.share_exact or new.exact_lat is null or new.exact_lng is null or new.exact_at is null then
    new.exact_lat := null;
    new.exact_lng := null;
    new.exact_accuracy_m := null;
    new.exact_speed_mps := null;
    new.exact_heading_deg := null;
    new.exact_motion := null;
    new.exact_at := null;
    new.exact_expires_at := null;
  else
    new.exact_at := least(new.exact_at, now());
    new.exact_expires_at := least(coalesce(new.exact_expires_at, 'infinity'), now() + interval '12 hours');
  end if;
  return new;
end $$;
create trigger guard before insert or update on public.beacons
  for each row execute function private.guard_beacon();

-- Layers switched off are wiped, layers switched on start from what the person's other rooms know.
create function private.share_changed() returns trigger
language plpgsql security definer set search_path = '' as $$
declare src record;
begin
  -- a phone writes to all its rooms at once, and each keeps only what is shared there
  select b.captured_at, max(b.glow) as glow, max(b.activity) as activity, max(b.expires_at) as expires_at,
    max(b.place_label) as place_label, max(b.place_kind) as place_kind, max(b.geohash6) as geohash6,
    max(b.battery_pct) as battery_pct into src
  from public.beacons b
  join public.memberships m on m.id = b.member_id
  where m.user_id = new.user_id and m.id <> new.id
  group by b.captured_at
  order by b.captured_at desc
  limit 1;
  if tg_op = 'INSERT' then
    insert into public.beacons (
      member_id, captured_at, glow, activity, expires_at, place_label, place_kind, geohash6, battery_pct
    )
    select new.id, src.captured_at, src.glow, src.activity, src.expires_at, src.place_label, src.place_kind,
      src.geohash6, src.battery_pct
    -- an empty row would say that nothing is shared here, in place of "not known yet"
    where coalesce(src.glow, src.activity, src.place_label, src.geohash6, src.battery_pct::text) is not null;
  else -- guard_beacon wipes what is off now
    update public.beacons b
    set
      glow = case when old.share_glow then b.glow else src.glow end,
      activity = case when old.share_activity then b.activity else src.activity end,
      expires_at = coalesce(b.expires_at, src.expires_at),
      place_label = case when old.share_place then b.place_label else src.place_label end,
      place_kind = case when old.share_place then b.place_kind else src.place_kind end,
      geohash6 = case when old.share_place then b.geohash6 else src.geohash6 end,
      battery_pct = case when old.share_battery then b.battery_pct else src.battery_pct end
    where b.member_id = new.id;
    if not new.keep_history or not new.share_place then
      delete from private.place_nights where member_id = new.id;
    end if;
  end if;
  return null;
end $$;
create trigger shares after insert or update of share_place, share_glow, share_activity, share_battery,
  share_exact, keep_history on public.memberships
  for each row execute function private.share_changed();

-- For everybody who may see how this person is, on all their phones, and for the person's own.
create function private.tell_presence(p_room uuid, p_about uuid) returns void
language sql security definer set search_path = '' as $$
  select private.tell(private.others_in(p_room, p_about) || p_about, 'beacon:' || p_room, 'beacon_changed')
$$;

-- What is shared shows, also while there is nothing to share.
create function private.share_told() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell_presence(new.constellation_id, new.user_id);
  return null;
end $$;
create trigger told after update of share_place, share_glow, share_activity, share_battery, battery_when_low,
  share_photo, share_exact, blur_at_home, keep_history on public.memberships
  for each row when (old is distinct from new) execute function private.share_told();

create function private.home_cell(p_user uuid) returns text
language sql stable security definer set search_path = '' as $$
  select n.geohash6
  from private.place_nights n
  join public.memberships m on m.id = n.member_id
  where m.user_id = p_user and n.night > current_date - 30
  group by 1
  having count(distinct n.night) >= 3
  order by count(distinct n.night) desc, 1
  limit 1
$$;

-- What the members of a room of the caller's share there now.
create function public.constellation_ledger(p_constellation uuid)
returns table (
  member_id uuid,
  display_name text,
  hex_tone text,
  photo_path text,
  glow text,
  activity text,
  place_label text,
  place_kind text,
  geohash6 text,
  distance_m double precision,
  battery_pct int,
  captured_at timestamptz,
  expires_at timestamptz,
  dark_until timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
  here text;
begin
  if not private.is_member(p_constellation) then return; end if;
  select b.geohash6 into here
  from public.beacons b
  join public.memberships m on m.id = b.member_id
  where m.constellation_id = p_constellation
    and m.user_id = me
    and not exists (select 1 from private.pauses p where p.user_id = me and p.ends_at > now());
  return query
  select m.id, f.display_name, f.hex_tone, case when m.share_photo or m.user_id = me then f.photo_path end,
    b.glow, b.activity, case when h.home then 'Home' else b.place_label end,
    case when h.home then 'saved_place' else b.place_kind end,
    h.cell, case when m.user_id <> me then private.cell_metres(here, h.cell) end,
    case when m.user_id = me or not m.battery_when_low or b.battery_pct < 20 then b.battery_pct end,
    b.captured_at, b.expires_at, case when m.user_id <> all (apart) then d.ends_at end
  from public.memberships m
  join public.profiles f on f.id = m.user_id
  left join private.pauses d on d.user_id = m.user_id and d.ends_at > now()
  left join public.beacons b on b.member_id = m.id
    and (m.user_id = me or (d.user_id is null and m.user_id <> all (apart)))
  cross join lateral (
    select m.blur_at_home and b.geohash6 is not null and b.geohash6 = private.home_cell(m.user_id) as home
  ) at
  -- Others get the middle of the wide cell around a home, and the way to there: enough exact ways would find the home.
  cross join lateral (
    select at.home, case when at.home and m.user_id <> me then left(b.geohash6, 4) || 's0' else b.geohash6 end as cell
  ) h
  where m.constellation_id = p_constellation
  order by m.joined_at, m.id;
end $$;

grant execute on function public.constellation_ledger(uuid) to authenticated;

-- "Home" is learnt from the nights kept, so it needs them.
create function private.history_rules() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.blur_at_home := new.blur_at_home and new.keep_history;
  return new;
end $$;
create trigger history before update of keep_history, blur_at_home on public.memberships
  for each row execute function private.history_rules();

-- What somebody chose for all their rooms holds in a new one too.
create function private.bring_choices() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select
    coalesce(bool_and(keep_history), new.keep_history),
    coalesce(bool_or(blur_at_home) and bool_and(keep_history), new.blur_at_home),
    coalesce(bool_or(battery_when_low), new.battery_when_low)
  into new.keep_history, new.blur_at_home, new.battery_when_low
  from public.memberships
  where user_id = new.user_id;
  return new;
end $$;
create trigger choices before insert on public.memberships
  for each row execute function private.bring_choices();

create function private.motion_class(p_motion text) returns text
language sql immutable set search_path = '' as $$
  select case when p_motion in ('walking', 'running') then 'foot' else p_motion end
$$;

-- What a change of a beacon can change for others.
create function private.beacon_shown(b public.beacons, when_low boolean) returns jsonb
language sql immutable set search_path = '' as $$
  select to_jsonb(b) - 'captured_at'
    || case when when_low and b.battery_pct >= 20 then '{"battery_pct": null}' else '{}' end::jsonb
$$;

create function private.beacon_written() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  m public.memberships;
  who uuid;
  here timestamp;
  was text;
  class text := private.motion_class(new.exact_motion);
begin
  select * into m from public.memberships where id = new.member_id;
  -- a sharing switch, which tells the room itself, copied what was known already
  if pg_trigger_depth() > 1 then return null; end if;
  if tg_op = 'INSERT' or (new.glow, new.activity, new.expires_at) is distinct from (old.glow, old.activity, old.expires_at)
  then
    perform private.tell_presence(m.constellation_id, m.user_id);
  elsif private.beacon_shown(new, m.battery_when_low) <> private.beacon_shown(old, m.battery_when_low) then
    -- the phone that measured it knows
    perform private.tell(
      private.others_in(m.constellation_id, m.user_id), 'beacon:' || m.constellation_id, 'beacon_changed'
    );
  end if;

  if new.geohash6 is not null and m.keep_history and (tg_op = 'INSERT' or new.captured_at > old.captured_at) then
    begin
      here := now() at time zone coalesce(
        (select tz from public.notification_prefs where user_id = m.user_id), 'UTC'
      );
    exception when others then
      here := now() at time zone 'UTC';
    end;
    if extract(hour from here) < 6 then
      insert into private.place_nights as n (member_id, night, geohash6)
      values (m.id, here::date, new.geohash6)
      on conflict (member_id, night) do update set geohash6 = excluded.geohash6
      where n.geohash6 <> excluded.geohash6;
    end if;
  end if;

  if new.battery_pct <= 10 and (tg_op = 'INSERT' or coalesce(old.battery_pct, 100) > 10) then
    -- whoever shares several rooms hears it once
    foreach who in array private.others_in(m.constellation_id, m.user_id) loop
      if not exists (select 1 from public.notification_prefs where user_id = who and not battery_low)
        and not exists (
          select 1 from public.chat_prefs where user_id = who and constellation_id = m.constellation_id and muted
        )
        and private.rate('battery:' || m.user_id || ':' || who, interval '6 hours') = 1
      then
        perform private.push(
          array[who], m.user_id, 'message', m.constellation_id, 'Battery ' || new.battery_pct || '%',
          jsonb_build_object('person', m.id)
        );
      end if;
    end loop;
  end if;

  was := case when tg_op = 'UPDATE' then private.motion_class(old.exact_motion) end;
  if class <> was then
    for who in
      update public.movement_watches w
      set alerted_at = now()
      where w.subject_member_id = m.id
        and (w.alerted_at is null or w.alerted_at <= now() - interval '300 seconds')
        and exists (
          select 1
          from public.memberships x
          where x.constellation_id = m.constellation_id and x.user_id = w.watcher_id
        )
      returning w.watcher_id
    loop
      perform private.push(
        array[who], m.user_id, 'message', m.constellation_id,
        case new.exact_motion when 'still' then 'Stopped moving' else 'Started ' || new.exact_motion end,
        jsonb_build_object('person', m.id)
      );
    end loop;
  end if;
  return null;
end $$;
create trigger written after insert or update on public.beacons
  for each row execute function private.beacon_written();

-- Whether and until when the caller has gone dark.
create function public.my_dark()
returns table (server_now timestamptz, ends_at timestamptz, lets_flares_through boolean)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select clock_timestamp(), p.ends_at, coalesce(p.allow_from <> '{}', false)
  from (select) always
  left join private.pauses p on p.user_id = me and p.ends_at > now();
end $$;

-- The same for apps that ask for the end alone.
create function public.my_dark_until() returns timestamptz
language plpgsql stable security definer set search_path = '' as $$
begin return (select ends_at from public.my_dark()); end $$;

-- Shares nothing of the caller until then. Only the named may still send check-ins.
create function public.go_dark(p_until timestamptz, p_auto_relight boolean, p_allow_flares_from uuid[])
returns timestamptz
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid;
begin
  if coalesce(p_until <= now() or p_until > now() + interval '48 hours', true) then
    perform private.refuse('bad_time');
  end if;
  perform private.lock('person:' || me); -- a beacon under way ends first, and a later one finds the pause
  update public.beacons
  set exact_at = null
  where member_id = any (private.my_members()) and exact_at is not null and not private.is_dark(me);
  insert into private.pauses (user_id, ends_at, allow_from)
  values (me, p_until, coalesce(p_allow_flares_from, '{}'))
  on conflict (user_id) do update set
    ends_at = excluded.ends_at,
    allow_from = excluded.allow_from,
    started_at = case when pauses.ends_at > now() then pauses.started_at else now() end;
  foreach room in array private.my_rooms() loop
    perform private.tell_presence(room, me);
  end loop;
  return p_until;
end $$;

-- Ends going dark.
create function public.relight() returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid;
begin
  delete from private.pauses where user_id = me;
  if not found then return; end if;
  foreach room in array private.my_rooms() loop
    perform private.tell_presence(room, me);
  end loop;
end $$;

-- Where those are who share their exact place in a room of the caller's.
create function public.constellation_exact(p_constellation uuid)
returns table (
  member_id uuid,
  lat double precision,
  lng double precision,
  accuracy_m double precision,
  speed_mps double precision,
  heading_deg double precision,
  motion text,
  fixed_at timestamptz,
  expires_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  if not private.is_member(p_constellation) or private.is_dark(me) then return; end if;
  return query
  select b.member_id, b.exact_lat, b.exact_lng, b.exact_accuracy_m, b.exact_speed_mps, b.exact_heading_deg,
    b.exact_motion, b.exact_at, b.exact_expires_at
  from public.memberships m
  join public.beacons b on b.member_id = m.id
  where m.constellation_id = p_constellation
    and b.exact_expires_at > now()
    and m.user_id <> all (apart)
    and not private.is_dark(m.user_id);
end $$;

-- Whether the caller hears when a member who shares their exact place sets off or stops.
create function public.set_movement_watch(p_member uuid, p_on boolean) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  m public.memberships;
begin
  if p_on is not true then
    delete from public.movement_watches where subject_member_id = p_member and watcher_id = me;
    return false;
  end if;
  select * into m from public.memberships where id = p_member;
  if m.id is null
    or m.user_id = me
    or not private.is_member(m.constellation_id)
    or m.user_id = any (private.apart_from(me))
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if not m.share_exact then perform private.refuse('not_sharing_exact'); end if;
  insert into public.movement_watches (subject_member_id, watcher_id)
  values (p_member, me)
  on conflict do nothing;
  return true;
end $$;

-- From where to where, for the function `travel-times`. Both have to share their exact place.
create function public.travel_points(p_room uuid, p_member uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  mine record;
  theirs record;
begin
  if not private.is_member(p_room) then perform private.refuse('not_allowed', '42501'); end if;
  select x.* into mine
  from public.constellation_exact(p_room) x
  join public.memberships m on m.id = x.member_id
  where m.user_id = me;
  if not found then perform private.refuse('you_are_not_sharing'); end if;
  select x.* into theirs
  from public.constellation_exact(p_room) x
  where x.member_id = p_member and x.member_id <> mine.member_id;
  if not found then perform private.refuse('they_are_not_sharing'); end if;
  if private.rate('travel:' || me, interval '1 hour') > 20 then perform private.refuse('too_many'); end if;
  return jsonb_build_object(
    'from', jsonb_build_object('lat', mine.lat, 'lng', mine.lng),
    'to', jsonb_build_object('lat', theirs.lat, 'lng', theirs.lng), 'as_of', least(mine.fixed_at, theirs.fixed_at)
  );
end $$;

grant execute on function
  public.my_dark(),
  public.my_dark_until(),
  public.go_dark(timestamptz, boolean, uuid[]),
  public.relight(),
  public.constellation_exact(uuid),
  public.set_movement_watch(uuid, boolean),
  public.travel_points(uuid, uuid)
to authenticated;

create function private.sweep_presence() returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.pauses where ends_at <= now();
  update public.beacons b
  set exact_at = null
  from public.memberships m
  where m.id = b.member_id and b.exact_expires_at <= now() and not private.is_dark(m.user_id);
  delete from private.place_nights where night <= current_date - 30;
  delete from public.movement_watches w
  using public.memberships m
  where m.id = w.subject_member_id
    and not exists (
      select 1
      from public.memberships x
      where x.constellation_id = m.constellation_id and x.user_id = w.watcher_id
    );
end $$;
