-- Somebody may pick up on two phones at once, and one of them leaves again. That ends no call, also none of two people. So a
-- call knows which phones have left it, and takes those for present that it was rung from. Word that comes late, of an
-- earlier call or from a phone that has left, changes nothing.
alter table private.calls add column gone text[] not null default '{}'; -- "user device", as in `phones`

-- Whether any phone of somebody's is in a call. Of one that rings only the first eight letters are known.
create or replace function private.has_phones(c private.calls, p_user uuid) returns boolean
language sql immutable set search_path = '' as $$
  select exists (
    select 1
    from unnest(
      c.phones || array(select concat(by, ' ', left(ring, 8)) from unnest(c.ring_ids, c.ringers) r (ring, by))
    ) x
    where starts_with(x, p_user || ' ') and not exists (select 1 from unnest(c.gone) g where starts_with(g, x))
  )
$$;

-- Whether this very phone is in a call.
create or replace function private.has_phone(c private.calls, p_user uuid, p_device text) returns boolean
language sql immutable set search_path = '' as $$
  select not c.gone @> array[p_user || ' ' || p_device]
    and (
      c.phones @> array[p_user || ' ' || p_device]
      or exists (
        select 1
        from unnest(c.ring_ids, c.ringers) r (ring, by)
        where by = p_user and starts_with(ring, left(p_device, 8) || '-')
      )
    )
$$;

-- Who says hello in a circle in which nobody calls. They are about to, or their call has ended here while they are in it: who
-- called gave up before they came, or all others left before the next one came.
create table private.greetings (
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  phone text not null,
  since timestamptz not null default clock_timestamp(),
  heard_at timestamptz not null default clock_timestamp(),
  primary key (constellation_id, user_id)
);
alter table private.greetings enable row level security;

-- Begins a circle's call when two are in it whom nobody rings. Each phone in such a call says hello at least once a minute.
create function private.greet(p_room uuid, p_me uuid, p_phone text, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  ckey text := 'group:' || p_room;
  people uuid[];
begin
  if exists (select 1 from private.calls where constellation_id = p_room and gone @> array[p_phone]) then return; end if;
  perform private.lock('call:' || ckey);
  if p ->> 'kind' = 'bye' then
    delete from private.greetings where constellation_id = p_room and user_id = p_me and phone = p_phone;
    return;
  end if;
  delete from private.greetings
  where constellation_id = p_room
    and heard_at < greatest(
      now() - interval '65 seconds',
      (select max(ended_at) from private.calls where constellation_id = p_room and call_key = ckey)
    );
  insert into private.greetings (constellation_id, user_id, phone)
  values (p_room, p_me, p_phone)
  on conflict (constellation_id, user_id) do update set phone = excluded.phone, heard_at = excluded.heard_at;
  people := array(select user_id from private.greetings where constellation_id = p_room order by since);
  if cardinality(people) < 2 or exists (select 1 from private.calls where call_key = ckey and ended_at is null) then
    return;
  end if;
  insert into private.calls (
    constellation_id, call_key, caller, media, is_group, invited, accepted, inside, phones, started_at, answered_at
  )
  select p_room, ckey, people[1], case when p -> 'camera' = 'true' then 'video' else 'audio' end, true, people[2:],
    people[2:], people, array_agg(phone), min(since), max(since)
  from private.greetings
  where constellation_id = p_room;
  delete from private.greetings where constellation_id = p_room;
end $$;

create or replace function private.note_signal(p_key text, p_me uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  phone text := concat(p_me, ' ', left(p ->> 'from', 200));
begin
  if not exists (select 1 from private.calls where call_key = p_key and ended_at is null) then
    if starts_with(p_key, 'group:') then perform private.greet(substr(p_key, 7)::uuid, p_me, phone, p); end if;
    return;
  end if;
  c := private.live_call(p_key);
  if c.id is null or (not c.is_group and c.caller = any (private.apart_from(p_me))) then return; end if;
  if p ->> 'kind' = 'bye' then
    update private.calls set gone = gone || phone where id = c.id returning * into c;
    if not private.has_phones(c, p_me) then perform private.leave_call(c, p_me, p); end if;
  elsif phone <> all (c.gone) then
    perform private.come_in(c, p_me, array[phone]);
  end if;
end $$;

-- Word of a phone that left can overtake its hello, so it is noted of any phone of whoever the call is for.
create or replace function public.left_call(p_key text, p_device text, p_seconds int default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c private.calls;
  was_in boolean;
begin
  if not exists (
    select 1 from private.calls where call_key = p_key and ended_at is null and me = any (caller || invited || inside)
  )
  then
    return;
  end if;
  c := private.live_call(p_key);
  was_in := private.has_phone(c, me, p_device);
  update private.calls set gone = gone || concat(me, ' ', left(p_device, 200)) where id = c.id returning * into c;
  if not found or not was_in or private.has_phones(c, me) then return; end if;
  if not c.is_group and me <> c.caller and p_seconds is null then
    -- Nobody has told the caller, whose call rings on. The next answer may come from the same phone, once it runs again.
    update private.calls
    set answered_at = null, accepted = array_remove(accepted, me), inside = array_remove(inside, me)
    where id = c.id;
    return;
  end if;
  if not c.is_group or cardinality(array_remove(c.inside, me)) < 2 then
    -- The talk may have been over for long: how long it was counts, not when this is said.
    update private.calls
    set answered_at = greatest(answered_at, clock_timestamp() - make_interval(secs => greatest(p_seconds, 0)))
    where id = c.id and answered_at is not null;
  end if;
  perform private.leave_call(c, me, jsonb_build_object('connected', p_seconds is not null));
end $$;
