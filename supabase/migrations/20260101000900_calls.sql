-- Calls under way, and those of the last day, for whoever's phone rings late.
create table private.calls (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  call_key text not null,
  ring_ids text[] not null default '{}',
  ringers uuid[] not null default '{}', -- who made each of them
  caller uuid not null references public.profiles (id) on delete cascade,
  media text not null,
  is_group boolean not null,
  invited uuid[] not null,
  accepted uuid[] not null default '{}',
  declined uuid[] not null default '{}',
  inside uuid[] not null default '{}',
  started_at timestamptz not null default clock_timestamp(),
  last_ring_at timestamptz not null default clock_timestamp(),
  answered_at timestamptz,
  ended_at timestamptz,
  outcome text
);
create unique index calls_live on private.calls (call_key) where ended_at is null;
create index calls_room on private.calls (constellation_id, started_at desc);
create index calls_over on private.calls (ended_at);
alter table private.calls enable row level security;

create function private.end_call(
  p_call uuid,
  p_outcome text,
  p_cancelled boolean default false,
  p_busy boolean default false
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  who uuid[];
begin
  update private.calls
  set ended_at = clock_timestamp(), outcome = p_outcome
  where id = p_call and ended_at is null
  returning * into c;
  if not found then return; end if;
  who := array(
    select distinct u
    from unnest(c.caller || case when c.is_group and p_outcome = 'completed' then c.accepted else c.invited end) u
  );
  insert into public.messages (
    constellation_id, sender_user_id, kind, body, call_media, call_outcome, call_seconds, call_started_at,
    call_group, call_people, call_cancelled, call_busy, hidden_from
  )
  select c.constellation_id, c.caller, 'system',
    case
      when c.is_group then 'Group ' || case c.media when 'video' then 'video' else 'voice' end
      else case c.media when 'video' then 'Video' else 'Voice' end
    end || ' call',
    c.media, p_outcome,
    case
      when p_outcome = 'completed' and c.answered_at > c.ended_at - interval '12 hours' then
        extract(epoch from c.ended_at - c.answered_at)::int
    end,
    c.started_at, c.is_group, who, p_cancelled, p_busy,
    case
      when not c.is_group then (
        select array_agg(user_id)
        from public.memberships
        where constellation_id = c.constellation_id and user_id <> all (who)
      )
    end;
end $$;

-- Whether a call is over without anybody having said so.
create function private.faded(c private.calls) returns boolean
language sql stable set search_path = '' as $$
  select case
    when c.answered_at is null then c.last_ring_at < now() - interval '60 seconds'
    else c.answered_at < now() - interval '12 hours'
  end
$$;

-- Whoever closes a room locks it before the calls and plans in it, so calls and plans wait for their room first.
create function private.settle_calls(p_rooms uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare c private.calls;
begin
  for c in
    select x.*
    from private.calls x
    join public.constellations r on r.id = x.constellation_id
    where x.constellation_id = any (p_rooms) and x.ended_at is null and private.faded(x)
    order by x.constellation_id
    for key share of r skip locked
    for update of x skip locked
  loop
    perform private.end_call(c.id, case when c.answered_at is null then 'missed' else 'completed' end);
  end loop;
end $$;

create function private.live_call(p_key text) returns private.calls
language plpgsql security definer set search_path = '' as $$
declare c private.calls;
begin
  perform private.lock('call:' || p_key);
  perform 1
  from public.constellations r
  join private.calls x on x.constellation_id = r.id
  where x.call_key = p_key and x.ended_at is null
  for key share of r;
  select * into c from private.calls where call_key = p_key and ended_at is null for update;
  if private.faded(c) then
    perform private.end_call(c.id, case when c.answered_at is null then 'missed' else 'completed' end);
    return null;
  end if;
  return c;
end $$;

-- Whose ring it is: whoever began the call, or rang more people in.
create function private.ringer(p_room uuid, p_ring text) returns uuid
language sql stable security definer set search_path = '' as $$
  select ringers[array_position(ring_ids, p_ring)]
  from private.calls
  where constellation_id = p_room and ring_ids @> array[p_ring]
  order by started_at desc
  limit 1
$$;

create function private.note_ring(p_room uuid, p_me uuid, p jsonb) returns void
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

-- Lets somebody out of a call that the caller of this holds. `p` is their "bye".
create function private.leave_call(c private.calls, p_who uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  still uuid[] := array_remove(c.inside, p_who);
  connected boolean := coalesce(p -> 'connected' = 'true', false);
begin
  -- Whoever stays alone after a talk leaves too, or has no phone left to say so. Before it, they may wait for others.
  if c.is_group and cardinality(still) > (case when connected then 1 else 0 end) then
    update private.calls set inside = still where id = c.id;
    return;
  end if;
  if c.answered_at is not null then
    perform private.end_call(c.id, case when c.is_group or connected then 'completed' else 'failed' end);
  elsif p_who = c.caller then
    perform private.end_call(
      c.id, case p ->> 'reason' when 'declined' then 'declined' when 'failed' then 'failed' else 'missed' end,
      coalesce(p ->> 'reason' = 'hung-up', false)
    );
  end if;
end $$;

create function private.note_signal(p_key text, p_me uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  still uuid[];
begin
  if not exists (select 1 from private.calls where call_key = p_key and ended_at is null) then return; end if;
  c := private.live_call(p_key);
  if c.id is null or (not c.is_group and c.caller = any (private.apart_from(p_me))) then return; end if;
  if p ->> 'kind' = 'bye' then
    perform private.leave_call(c, p_me, p);
    return;
  end if;
  still := array(select distinct unnest(c.inside || p_me));
  update private.calls -- the second hello answers the call, also when word of the answer was lost
  set
    inside = still,
    answered_at = case when cardinality(still) > 1 then coalesce(answered_at, clock_timestamp()) end,
    accepted = case when p_me <> caller then array(select distinct unnest(accepted || p_me)) else accepted end
  where id = c.id;
end $$;

-- Who in a room hears what is said about a ring: those who are rung, and those who are in the circle's call already. Only
-- whoever made a ring takes it back, and whether one of two answers the other is nobody else's matter.
create function private.hear_ring(p_room uuid, p_me uuid, p jsonb) returns uuid[]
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
          and (p ->> 'kind' = 'ring' or (select private.ringer(p_room, p ->> 'ringId')) = p_me)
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

-- Refuses what somebody may not send on the channel on which a room watches together. Phones follow whatever arrives.
create function private.watch_gate(p_room uuid, p_user uuid, p_payload jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (
      p_payload ->> 'kind' in ('play', 'pause', 'seek', 'tick', 'load')
      or p_payload ->> 'kind' = 'relay' and p_payload ->> 'op' in ('offer', 'clock')
    )
    and not private.may_control(p_room, p_user)
  then
    perform private.refuse('not_allowed_to_control');
  end if;
end $$;

-- Passes a signal on to the others in a call, a ringing room, a chat or an evening of watching, and notes what calls
-- came to. Answers how many it was for.
create function public.relay_signal(p_topic text, p_event text, p_payload jsonb) returns int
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
  if family = 'ring' then
    perform private.note_ring(room, me, p_payload);
  elsif family = 'call' and kind in ('hello', 'bye') then
    perform private.note_signal(scope, me, p_payload);
  end if;
  perform private.tell(array(select u from unnest(people) u where u <> all (apart)), p_topic, p_event, p_payload);
  return cardinality(people);
end $$;

-- What has become of a ring of the caller's, when word of it was lost.
create function public.ring_outcome(p_room uuid, p_ring_id text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  r jsonb;
begin
  perform private.settle_calls(array[p_room]);
  select jsonb_build_object(
    'answered', c.accepted <> '{}', 'declined', c.declined <> '{}', 'ended', c.ended_at is not null
  ) into r
  from private.calls c
  where c.constellation_id = p_room and c.ring_ids @> array[p_ring_id] and c.caller = me
  order by c.started_at desc
  limit 1;
  return r;
end $$;

grant execute on function
  public.relay_signal(text, text, jsonb),
  public.ring_outcome(uuid, text)
to authenticated;

-- A call that never rang.
create function private.missed_line(p_room uuid, p_from uuid, p_to uuid, p_media text) returns void
language plpgsql security definer set search_path = '' as $$
declare c uuid;
begin
  insert into private.calls (constellation_id, call_key, caller, media, is_group, invited)
  values (
    p_room, 'unrung:' || gen_random_uuid(), p_from,
    case when p_media = 'video' then 'video' else 'audio' end, false, array[p_to]
  )
  returning id into c;
  perform private.end_call(c, 'missed');
end $$;

-- Leaves a missed call with somebody whose phone doesn't ring, because they have gone dark.
create function public.missed_while_dark(p_room uuid, p_to uuid, p_media text) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if p_to = me
    or not private.is_member(p_room)
    or not exists (select 1 from public.memberships where constellation_id = p_room and user_id = p_to)
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if not private.is_dark(p_to)
    or p_to = any (private.apart_from(me))
    or private.rate('unrung:' || me || ':' || p_to, interval '1 minute') > 1
  then
    return;
  end if;
  perform private.missed_line(p_room, me, p_to, p_media);
end $$;

-- Whoever gets credentials for the relay of calls.
create function public.relay_ticket() returns uuid
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if private.rate('relay:' || me, interval '1 hour') > 60 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  return me;
end $$;

grant execute on function
  public.relay_ticket(),
  public.missed_while_dark(uuid, uuid, text)
to authenticated;

create function private.sweep_calls() returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.settle_calls(array(select distinct constellation_id from private.calls where ended_at is null));
  delete from private.calls where ended_at < now() - interval '1 day';
end $$;
