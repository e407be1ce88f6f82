-- A phone that is killed or has no network can't say goodbye, and its call would go on here for hours. So each call knows
-- which phones have come into it, each as "user device", and a phone can say later that it has left.
alter table private.calls add column phones text[] not null default '{}';

create function private.has_phones(c private.calls, p_user uuid) returns boolean
language sql immutable set search_path = '' as $$
  select exists (select 1 from unnest(c.phones) x where starts_with(x, p_user || ' '))
$$;

-- Lets somebody into a call that the caller of this holds. The second one answers it, also when word of the answer was lost.
create function private.come_in(c private.calls, p_who uuid, p_phones text[] default '{}') returns void
language sql security definer set search_path = '' as $$
  update private.calls
  set
    inside = x.people,
    phones = array(select distinct unnest(phones || p_phones)),
    answered_at = case when cardinality(x.people) > 1 then coalesce(answered_at, clock_timestamp()) end,
    accepted = case when p_who <> caller then array(select distinct unnest(accepted || p_who)) else accepted end
  from (select array(select distinct unnest(c.inside || p_who)) as people) x
  where id = c.id
$$;

create or replace function private.note_signal(p_key text, p_me uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  phone text := concat(p_me, ' ', left(p ->> 'from', 200));
begin
  if not exists (select 1 from private.calls where call_key = p_key and ended_at is null) then return; end if;
  c := private.live_call(p_key);
  if c.id is null or (not c.is_group and c.caller = any (private.apart_from(p_me))) then return; end if;
  if p ->> 'kind' = 'bye' then
    update private.calls set phones = array_remove(phones, phone) where id = c.id returning * into c;
    if c.is_group and private.has_phones(c, p_me) then return; end if; -- of two phones one is still there
    perform private.leave_call(c, p_me, p);
    return;
  end if;
  perform private.come_in(c, p_me, array[phone]);
end $$;

create or replace function private.note_ring(p_room uuid, p_me uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  ring text := p ->> 'ringId';
  rung uuid[];
  direct boolean := p ->> 'mode' = 'direct';
  ckey text := p ->> 'callKey';
  busy boolean := coalesce(p -> 'busy' = 'true', false);
begin
  if p ->> 'kind' = 'ring' then
    rung := array(
      select distinct m.user_id
      from public.memberships m
      join jsonb_array_elements_text(p -> 'to') t on t = m.user_id::text
      where m.constellation_id = p_room and m.user_id <> p_me
    );
    if coalesce(char_length(ring) not between 1 and 200, true)
      or (direct and cardinality(rung) <> 1)
      or ckey is distinct from (
        case
          when direct then 'dm:' || least(p_me, rung[1]) || ':' || greatest(p_me, rung[1])
          else 'group:' || p_room
        end
      )
      or private.ringer(p_room, ring) <> p_me
    then
      perform private.refuse('not_allowed', '42501');
    end if;
    c := private.live_call(ckey);
    -- a ring goes out every few seconds, and by push too: one may arrive after its call has ended
    if exists (
      select 1
      from private.calls
      where constellation_id = p_room and ring_ids @> array[ring] and ended_at is not null
    )
    then
      return;
    end if;
    -- the end of the last call was lost
    if direct
      and ring <> all (c.ring_ids)
      and (c.caller = p_me or c.last_ring_at < now() - interval '60 seconds')
    then
      perform private.end_call(c.id, case when c.answered_at is null then 'missed' else 'completed' end);
      c := null;
    end if;
    if c.id is null then
      -- the caller said hello before the first ring
      insert into private.calls (
        constellation_id, call_key, ring_ids, ringers, caller, media, is_group, invited, inside
      ) values (
        p_room, ckey, array[ring], array[p_me], p_me, case when p ->> 'callKind' = 'video' then 'video' else 'audio' end,
        not direct, rung, array[p_me]
      );
    elsif direct and c.caller <> p_me then -- both rang each other: that is an answer, unless neither could hear it
      update private.calls
      set accepted = array[p_me], answered_at = coalesce(answered_at, clock_timestamp()),
        ring_ids = ring_ids || ring, ringers = ringers || p_me
      where id = c.id and ring <> all (ring_ids) and caller <> all (private.apart_from(p_me));
    else
      update private.calls
      set
        last_ring_at = clock_timestamp(),
        invited = array(select distinct unnest(invited || rung)),
        ring_ids = case when ring = any (ring_ids) then ring_ids else ring_ids || ring end,
        ringers = case when ring = any (ring_ids) then ringers else ringers || p_me end
      where id = c.id;
      -- two have called at once: the second one, too, said hello before the call was there
      if not direct and ring <> all (c.ring_ids) then perform private.come_in(c, p_me); end if;
    end if;
    return;
  end if;
  select x.call_key into ckey
  from private.calls x
  where x.constellation_id = p_room and x.ring_ids @> array[ring] and x.ended_at is null;
  if not found then return; end if;
  c := private.live_call(ckey);
  if p ->> 'kind' = 'accept' and p_me = any (c.invited) then -- a group is together once a second phone says hello
    update private.calls
    set
      accepted = array(select distinct unnest(accepted || p_me)),
      answered_at = case when is_group then answered_at else coalesce(answered_at, clock_timestamp()) end
    where id = c.id;
  elsif p ->> 'kind' = 'decline' and p_me = any (c.invited) and p_me <> all (c.accepted) then
    update private.calls set declined = array(select distinct unnest(declined || p_me)) where id = c.id;
    if not c.is_group then
      perform private.end_call(c.id, case when busy then 'missed' else 'declined' end, false, busy);
    end if;
  elsif p ->> 'kind' = 'cancel' and p_me = c.caller and c.answered_at is null and c.ring_ids[1] = ring then
    perform private.end_call(c.id, 'missed', p ->> 'why' = 'hung-up');
  end if;
end $$;

-- Whether a phone has come into a call. Whoever calls says hello before the call is known here, but their rings begin with
-- the first eight letters of the phone's name.
create function private.has_phone(c private.calls, p_user uuid, p_device text) returns boolean
language sql immutable set search_path = '' as $$
  select c.phones @> array[p_user || ' ' || p_device]
    or (
      not private.has_phones(c, p_user)
      and exists (
        select 1
        from unnest(c.ring_ids, c.ringers) x (ring, by)
        where by = p_user and starts_with(ring, left(p_device, 8) || '-')
      )
    )
$$;

-- Says that a phone of the caller's has left a call, for when its goodbye may be lost. `p_seconds` is how long it talked,
-- if it did. Anybody may call it, for the phones that they came with.
create function public.left_call(p_key text, p_device text, p_seconds int default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c private.calls;
begin
  if not exists (
    select 1 from private.calls x where call_key = p_key and ended_at is null and private.has_phone(x, me, p_device)
  )
  then
    return;
  end if;
  c := private.live_call(p_key);
  if c.id is null or not private.has_phone(c, me, p_device) then return; end if;
  update private.calls set phones = array_remove(phones, me || ' ' || p_device) where id = c.id returning * into c;
  if private.has_phones(c, me) then return; end if; -- on another phone
  if not c.is_group or cardinality(array_remove(c.inside, me)) < 2 then
    -- The talk may have been over for long: how long it was counts, not when this is said.
    update private.calls
    set answered_at = greatest(answered_at, clock_timestamp() - make_interval(secs => greatest(p_seconds, 0)))
    where id = c.id and answered_at is not null;
  end if;
  perform private.leave_call(c, me, jsonb_build_object('connected', p_seconds is not null));
end $$;
grant execute on function public.left_call(text, text, int) to authenticated;
