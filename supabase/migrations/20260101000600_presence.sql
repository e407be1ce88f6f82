create table public.beacons (
  member_id uuid primary key references public.memberships (id) on delete cascade, captured_at timestamptz not null,
  glow text check (glow in ('steady','wired','tender','low','flat','buzzing','frayed')),
  activity text check (activity in ('working','commuting','gym','eating','resting','out')), expires_at timestamptz,
  place_label text check (char_length(place_label) <= 48), place_kind text check (place_kind in ('neighbourhood','saved_place')),
  geohash6 text check (geohash6 ~ '^[0-9b-hjkmnp-z]{6}$'), battery_pct int check (battery_pct between 0 and 100),
  exact_lat double precision check (exact_lat between -90 and 90), exact_lng double precision check (exact_lng between -180 and 180),
  exact_accuracy_m double precision, exact_speed_mps double precision, exact_heading_deg double precision,
  exact_motion text check (exact_motion in ('still','walking','running','cycling','driving')), exact_at timestamptz, exact_expires_at timestamptz
);
create table private.pauses (user_id uuid primary key references public.profiles (id) on delete cascade, started_at timestamptz not null default now(), ends_at timestamptz not null, allow_from uuid[] not null default '{}');
create table private.place_nights (member_id uuid not null references public.memberships (id) on delete cascade, night date not null, geohash6 text not null, primary key (member_id, night));
create table public.movement_watches (subject_member_id uuid not null references public.memberships (id) on delete cascade, watcher_id uuid not null references public.profiles (id) on delete cascade, alerted_at timestamptz, created_at timestamptz not null default now(), primary key (subject_member_id, watcher_id));
alter table public.beacons enable row level security; alter table public.movement_watches enable row level security;
grant select, insert, update on public.beacons to authenticated;
create policy own on public.beacons for all to authenticated using (member_id = any ((select private.my_members())::uuid[]));
grant select (subject_member_id, watcher_id), delete on public.movement_watches to authenticated;
create policy own on public.movement_watches for all to authenticated using (watcher_id = (select auth.uid()) or subject_member_id = any ((select private.my_members())::uuid[]));

create function private.cell_metres(a text, b text) returns double precision
language plpgsql immutable strict set search_path = '' as $$
declare lat double precision[] := '{0,0}'; lng double precision[] := '{0,0}'; cells text[] := array[a, b]; k int; i int; j int; v int; lo double precision; hi double precision; lo2 double precision; hi2 double precision; even boolean; h double precision;
begin
  for k in 1..2 loop
    lo := -180; hi := 180; lo2 := -90; hi2 := 90; even := true;
    for i in 1..length(cells[k]) loop
      v := position(substr(cells[k], i, 1) in '0123456789bcdefghjkmnpqrstuvwxyz') - 1;
      if v < 0 then return null; end if;
      for j in reverse 4..0 loop
        if even then if (v >> j) & 1 = 1 then lo := (lo + hi) / 2; else hi := (lo + hi) / 2; end if;
        else if (v >> j) & 1 = 1 then lo2 := (lo2 + hi2) / 2; else hi2 := (lo2 + hi2) / 2; end if; end if;
        even := not even;
      end loop;
    end loop;
    lng[k] := radians((lo + hi) / 2); lat[k] := radians((lo2 + hi2) / 2);
  end loop;
  h := sin((lat[2] - lat[1]) / 2) ^ 2 + cos(lat[1]) * cos(lat[2]) * sin((lng[2] - lng[1]) / 2) ^ 2;
  return 12742000 * asin(least(1, sqrt(h)));
end $$;
create function private.is_dark(p_user uuid) returns boolean language sql stable security definer set search_path = '' as $$
  select exists (select 1 from private.pauses where user_id = p_user and ends_at > now()) $$;
create function private.guard_beacon() returns trigger
language plpgsql security definer set search_path = '' as $$
declare m public.memberships;
begin
  select * into m from public.memberships where id = new.member_id;
  if pg_trigger_depth() = 1 and private.is_dark(m.user_id) then perform private.refuse('dark_writes_nothing'); end if;
  new.captured_at := least(new.captured_at, now());
  if not m.share_glow then new.glow := null; end if;
  if not m.share_activity then new.activity := null; end if;
  if not m.share_place then new.place_label := null; new.place_kind := null; new.geohash6 := null; end if;
  if new.place_kind = 'saved_place' then new.place_kind := 'neighbourhood'; end if;
  if not m.share_battery then new.battery_pct := null; end if;
  if not m.share_exact or new.exact_lat is null or new.exact_lng is null or new.exact_at is null then
    new.exact_lat := null; new.exact_lng := null; new.exact_accuracy_m := null; new.exact_speed_mps := null; new.exact_heading_deg := null;
    new.exact_motion := null; new.exact_at := null; new.exact_expires_at := null;
  else new.exact_at := least(new.exact_at, now()); new.exact_expires_at := least(coalesce(new.exact_expires_at, 'infinity'), now() + interval '12 hours'); end if;
  return new;
end $$;
create trigger guard before insert or update on public.beacons for each row execute function private.guard_beacon();

create function private.share_changed() returns trigger  -- layers switched off are wiped, layers switched on start from the person's newest other row
language plpgsql security definer set search_path = '' as $$
declare src public.beacons;
begin
  select b.* into src from public.beacons b join public.memberships m on m.id = b.member_id
  where m.user_id = new.user_id and m.id <> new.id order by b.captured_at desc limit 1;
  if tg_op = 'INSERT' then
    insert into public.beacons (member_id, captured_at, glow, activity, expires_at, place_label, place_kind, geohash6, battery_pct)
    select new.id, src.captured_at, src.glow, src.activity, src.expires_at, src.place_label, src.place_kind, src.geohash6, src.battery_pct where src.member_id is not null;
  else  -- guard_beacon wipes what is off now
    update public.beacons b set
      glow = case when old.share_glow then b.glow else src.glow end, activity = case when old.share_activity then b.activity else src.activity end,
      expires_at = coalesce(b.expires_at, src.expires_at),
      place_label = case when old.share_place then b.place_label else src.place_label end, place_kind = case when old.share_place then b.place_kind else src.place_kind end,
      geohash6 = case when old.share_place then b.geohash6 else src.geohash6 end, battery_pct = case when old.share_battery then b.battery_pct else src.battery_pct end
    where b.member_id = new.id;
    if not new.keep_history or not new.share_place then delete from private.place_nights where member_id = new.id; end if;
  end if;
  return null;
end $$;
create trigger shares after insert or update of share_place, share_glow, share_activity, share_battery, share_exact, keep_history on public.memberships for each row execute function private.share_changed();
create function private.home_cell(p_user uuid) returns text
language sql stable security definer set search_path = '' as $$
  select n.geohash6 from private.place_nights n join public.memberships m on m.id = n.member_id
  where m.user_id = p_user and n.night > current_date - 30 group by 1 having count(distinct n.night) >= 3 order by count(distinct n.night) desc, 1 limit 1
$$;
create function public.constellation_ledger(p_constellation uuid)
returns table (member_id uuid, display_name text, hex_tone text, photo_path text, glow text, activity text, place_label text, place_kind text, geohash6 text,
  distance_m double precision, battery_pct int, captured_at timestamptz, expires_at timestamptz, dark_until timestamptz)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me(); apart uuid[] := private.apart_from(me); here text;
begin
  if not private.is_member(p_constellation) then return; end if;
  select b.geohash6 into here from public.beacons b join public.memberships m on m.id = b.member_id
  where m.constellation_id = p_constellation and m.user_id = me and not exists (select 1 from private.pauses p where p.user_id = me and p.ends_at > now());
  return query
  select m.id, f.display_name, f.hex_tone, case when m.share_photo or m.user_id = me then f.photo_path end,
    b.glow, b.activity, case when h.home then 'Home' else b.place_label end, case when h.home then 'saved_place' else b.place_kind end,
    case when h.home and m.user_id <> me then left(b.geohash6, 4) || 's0' else b.geohash6 end,  -- the middle of the wide cell around
    case when m.user_id <> me then private.cell_metres(here, b.geohash6) end,
    case when m.user_id = me or not m.battery_when_low or b.battery_pct < 20 then b.battery_pct end,
    b.captured_at, b.expires_at, case when m.user_id <> all (apart) then d.ends_at end
  from public.memberships m
  join public.profiles f on f.id = m.user_id
  left join private.pauses d on d.user_id = m.user_id and d.ends_at > now()
  left join public.beacons b on b.member_id = m.id and (m.user_id = me or (d.user_id is null and m.user_id <> all (apart)))
  left join lateral (select m.blur_at_home and b.geohash6 is not null and b.geohash6 = private.home_cell(m.user_id) as home) h on true
  where m.constellation_id = p_constellation order by m.joined_at, m.id;
end $$;
grant execute on function public.constellation_ledger(uuid) to authenticated;
create function private.history_rules() returns trigger language plpgsql set search_path = '' as $$  -- "Home" is learnt from the nights kept, so it needs them
begin new.blur_at_home := new.blur_at_home and new.keep_history; return new; end $$;
create trigger history before update of keep_history, blur_at_home on public.memberships for each row execute function private.history_rules();
