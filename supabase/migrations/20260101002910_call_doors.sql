-- What one account could do to the calls of others, and to the database by way of them.

-- Adds a phone ("user device") to a call's list, where each person keeps their newest 20: phones choose their names.
create function private.add_phone(p_phones text[], p_phone text) returns text[]
language sql immutable set search_path = '' as $$
  select array(
    select x
    from (
      select x, i, row_number() over (partition by left(x, 36) order by i desc) as nth
      from unnest(array_remove(p_phones, p_phone) || p_phone) with ordinality u (x, i)
    ) y
    where nth <= 20
    order by i
  )
$$;

-- Takes somebody into a call that the caller of this holds. The second one answers it, also when word of the answer was lost.
-- Whoever calls again after a cut is alone in it for a moment, and it stays answered.
create or replace function private.come_in(c private.calls, p_who uuid, p_phones text[] default '{}') returns void
language sql security definer set search_path = '' as $$
  update private.calls
  set
    inside = x.people,
    phones = case when p_phones = '{}' then phones else private.add_phone(phones, p_phones[1]) end,
    answered_at = case when cardinality(x.people) > 1 then coalesce(answered_at, clock_timestamp()) else answered_at end,
    accepted = case when p_who <> caller then array(select distinct unnest(accepted || p_who)) else accepted end
  from (select array(select distinct unnest(c.inside || p_who)) as people) x
  where id = c.id
$$;

-- Whose ring it is: whoever began the call, or rang more people in. Everybody in a circle learns the ids of its rings, and
-- phones know a ring by its id alone. So nobody takes one over in another of their rooms.
create or replace function private.ringer(p_room uuid, p_ring text) returns uuid
language sql stable security definer set search_path = '' as $$
  select ringers[array_position(ring_ids, p_ring)]
  from private.calls
  where constellation_id = any (private.my_rooms() || p_room) and ring_ids @> array[p_ring]
  order by started_at
  limit 1
$$;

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
    update private.calls set gone = private.add_phone(gone, phone) where id = c.id returning * into c;
    if not private.has_phones(c, p_me) then perform private.leave_call(c, p_me, p); end if;
  elsif phone <> all (c.gone) then
    perform private.come_in(c, p_me, array[phone]);
  end if;
end $$;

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
    -- or the next one to call the circle would find them there
    delete from private.greetings
    where user_id = me and phone = me || ' ' || p_device and p_key = 'group:' || constellation_id;
    return;
  end if;
  if private.rate('signals:' || me, interval '10 seconds') > 600 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  c := private.live_call(p_key);
  was_in := private.has_phone(c, me, p_device);
  update private.calls
  set gone = private.add_phone(gone, concat(me, ' ', left(p_device, 200)))
  where id = c.id
  returning * into c;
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
    -- the other one's phone doesn't hear it either; it isn't noted, and so would count as new each time
    if direct and c.caller <> p_me and c.caller = any (private.apart_from(p_me)) then return; end if;
    -- a ring repeats under its own id, and each new one may leave a line in the chat
    if (c.id is null or ring <> all (c.ring_ids))
      and private.rate('rings:' || p_me || ':' || p_room, interval '1 minute') > 10
    then
      perform private.refuse('too many requests', 'PT429');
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
      where id = c.id and ring <> all (ring_ids);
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

-- Whoever calls and gives up at once sends both within a moment, and the second can come first. Phones then know that this
-- ring of theirs is over before they hear of it. Of a ring that is known only its maker can say so, as before.
create or replace function private.hear_ring(p_room uuid, p_me uuid, p jsonb) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(
    select m.user_id
    from public.memberships m
    where m.constellation_id = p_room
      and m.user_id <> p_me
      and case
        when p ->> 'kind' in ('ring', 'cancel') then
          (
            jsonb_typeof(p -> 'to') is distinct from 'array'
            or p -> 'to' ? m.user_id::text
            or p ->> 'mode' is distinct from 'direct' and exists (
              select 1
              from private.calls c
              where c.constellation_id = p_room
                and c.is_group
                and c.ended_at is null
                and c.inside @> array[p_me, m.user_id]
            )
          )
          and (p ->> 'kind' = 'ring' or coalesce((select private.ringer(p_room, p ->> 'ringId')), p_me) = p_me)
        else
          not exists (
            select 1
            from private.calls c
            where c.constellation_id = p_room
              and c.ring_ids @> array[p ->> 'ringId']
              and not c.is_group
              and m.user_id <> all (c.invited || c.caller)
          )
      end
  )
$$;

create or replace function public.relay_signal(p_topic text, p_event text, p_payload jsonb) returns int
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  family text := split_part(p_topic, ':', 1);
  scope text := substr(p_topic, length(family) + 2);
  apart uuid[] := private.apart_from(me);
  uid constant text := '[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}';
  room uuid;
  people uuid[];
  kind text := p_payload ->> 'kind';
  other uuid;
begin
  if jsonb_typeof(p_payload) is distinct from 'object'
    or octet_length(p_payload::text) > 65536
    or p_event is distinct from (
      case family
        when 'call' then 'signal'
        when 'ring' then 'ring'
        when 'typing' then 'typing'
        when 'watch' then 'watch'
      end
    )
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if family = 'call' and scope ~ ('^dm:' || uid || ':' || uid || '$') then
    other := case
      when substr(scope, 4, 36) = me::text then substr(scope, 41)
      when substr(scope, 41) = me::text then substr(scope, 4, 36)
    end;
    if other is null
      or substr(scope, 4, 36)::uuid >= substr(scope, 41)::uuid
      or not exists (
        select 1
        from public.memberships a
        join public.memberships b using (constellation_id)
        where a.user_id = me and b.user_id = other
      )
    then
      perform private.refuse('not_allowed', '42501');
    end if;
    people := array[other];
  else
    room := (
      substring(scope from case when family = 'call' then '^group:(' || uid || ')$' else '^(' || uid || ')$' end)
    )::uuid;
    if room is null or not private.is_member(room) then perform private.refuse('not_allowed', '42501'); end if;
    people := case family
      when 'ring' then private.hear_ring(room, me, p_payload)
      else array(select user_id from public.memberships where constellation_id = room and user_id <> me)
    end;
  end if;
  -- far more than a call of eight says while it comes together
  if private.rate('signals:' || me, interval '10 seconds') > 600 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  if family = 'watch' then perform private.watch_gate(room, me, p_payload); end if;
  p_payload := p_payload || jsonb_build_object('sender', me);
  if family <> 'call' then p_payload := p_payload || jsonb_build_object('userId', me); end if;
  if p_payload ? 'name' then
    p_payload := p_payload || jsonb_build_object('name', (select display_name from public.profiles where id = me));
  end if;
  -- Somebody's phone leaves for another one of theirs that has the call. Only if that one is in it, or anybody could send
  -- them out.
  if kind = 'hi'
    and p_payload ? 'by'
    and not exists (
      select 1
      from private.calls c
      cross join unnest(c.phones) x
      where c.call_key = scope
        and c.ended_at is null
        and substr(x, 38) = p_payload ->> 'to'
        and c.phones @> array[left(x, 37) || (p_payload ->> 'by')]
    )
  then
    p_payload := p_payload - 'by';
  end if;
  if family = 'ring' then
    perform private.note_ring(room, me, p_payload);
  elsif family = 'call' and kind in ('hello', 'bye') then
    perform private.note_signal(scope, me, p_payload);
  end if;
  -- some hundred offers of a big call to a whole circle; last, because it makes the caller's other requests wait
  if private.rate('heard:' || me, interval '1 hour', octet_length(p_payload::text) * cardinality(people)) > 500000000 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  perform private.tell(array(select u from unnest(people) u where u <> all (apart)), p_topic, p_event, p_payload);
  return cardinality(people);
end $$;
