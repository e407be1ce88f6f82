-- Word of what can no longer be answered or read. Whoever slept through a call hears that they missed it, and a message that
-- is taken back doesn't take along the notification of an earlier one.

create or replace function private.is_flooded(p_user uuid, p_from uuid, p_kind text, p_data jsonb) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare rare boolean := p_kind in ('call', 'call-cancel', 'join', 'invite') or p_data ? 'plan';
begin
  return (
    select count(*) >= case when rare then 20 else 60 end
    from private.push_outbox
    where user_id = p_user
      and from_user = p_from
      and created_at > now() - case when rare then interval '10 minutes' else interval '1 minute' end
      and kind = p_kind
      and data ? 'plan' = p_data ? 'plan'
  );
end $$;

create or replace function private.push(
  p_to uuid[],
  p_from uuid,
  p_kind text,
  p_room uuid,
  p_line text,
  p_data jsonb default '{}',
  p_tag text default null,
  p_batch uuid default null
) returns int
language plpgsql security definer set search_path = '' as $$
declare
  who text := (select display_name from public.profiles where id = p_from);
  apart uuid[] := private.apart_from(p_from);
  r record;
  line text;
  facts jsonb;
  quiet timestamptz;
  due timestamptz;
  reached int;
  phones int := 0;
  missed boolean := coalesce(p_kind = 'call-cancel' and p_data ->> 'why' = 'gone', false);
  silent boolean;
  -- hours later it would only mislead
  for_now boolean := coalesce(p_kind = 'call' or p_data ?| '{watch,person}' or p_data ?& '{plan,answers}', false);
begin
  for r in
    select u.id, coalesce(p.calls, true) calls, coalesce(p.flares, true) flares,
      coalesce(p.quiet_flares, true) quiet_flares, coalesce(p.previews, true) previews
    from unnest(p_to) t
    join auth.users u on u.id = t
    left join public.notification_prefs p on p.user_id = t
    where t is distinct from p_from
      and t <> all (apart)
      and not (
        p_kind in ('message', 'reaction')
        and exists (
          select 1 from public.chat_prefs c where c.user_id = t and c.constellation_id = p_room and c.muted
        )
      )
    group by 1, 2, 3, 4, 5
    order by 1 -- two who write to the same people at once would wait for one another
  loop
    continue when (p_kind = 'call' and not r.calls) or (p_kind = 'flare' and not r.flares);
    -- whoever wants to hear of no call still gets the ring taken away
    silent := p_kind = 'chat-clear' or p_kind = 'call-cancel' and not (
      missed
      and r.calls
      and private.quiet_until(r.id) is null
      and not private.is_flooded(r.id, p_from, p_kind, p_data)
    );
    continue when not silent and not missed and private.is_flooded(r.id, p_from, p_kind, coalesce(p_data, '{}'));
    quiet := case
      when not silent and not (p_kind = 'flare' and r.quiet_flares) then private.quiet_until(r.id)
    end;
    continue when quiet is not null and for_now;
    due := coalesce(quiet, now());
    reached := (select count(*) from private.push_tokens where user_id = r.id and private.is_live(session_id));
    line := case
      when silent then null
      when r.previews or p_data ?| '{plan,watch,person}' then p_line
      when p_kind = 'message' then 'said something'
      when p_kind = 'reaction' then 'reacted'
      else p_line
    end;
    facts := jsonb_strip_nulls(
      jsonb_build_object(
        'kind', p_kind, 'roomId', p_room, 'sender', p_from, 'from', p_from, 'who', who, 'line', line,
        'style', case when p_data ? 'head' then '2' when p_kind = 'message' then '1' end
      ) || coalesce(p_data, '{}')
    );
    delete from private.push_outbox where user_id = r.id and tag = p_tag and sent_at is null;
    -- nothing waits for a phone that there isn't
    insert into private.push_outbox (
      user_id, from_user, kind, room_id, tag, style, channel, title, body, data, batch, not_before, dead_at,
      sent_at
    ) values (
      r.id, p_from, p_kind, p_room, p_tag, facts ->> 'style',
      case
        when p_kind = 'call' then 'calls_v2'
        when p_kind in ('join', 'invite') then 'messages_v2'
        when not silent then 'messages_v3'
      end,
      coalesce(facts ->> 'head', concat_ws(' · ', coalesce(who, 'Velmora'), facts ->> 'chat')), line,
      (select jsonb_object_agg(key, value) from jsonb_each_text(facts)), p_batch, due,
      due + case
        when p_kind = 'call' then interval '40 seconds'
        when for_now then interval '10 minutes'
        else interval '1 day'
      end,
      case reached when 0 then now() end
    );
    if due <= now() then phones := phones + reached; end if;
  end loop;
  return phones;
end $$;

create or replace function private.wake_call(me uuid, room uuid, p_to uuid[], p jsonb, batch uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare
  over timestamptz;
  photo text;
begin
  -- what it names goes to the phones as it is
  if coalesce(p ->> 'ringId', '') = '' or octet_length(p::text) > 10000 then
    perform private.refuse('not_allowed', '42501');
  end if;
  if p ->> 'kind' = 'call-cancel' then
    if private.ringer(room, p ->> 'ringId') is distinct from me
      or private.rate('cancels:' || me || ':' || room, interval '1 minute') > 60
    then
      return 0;
    end if;
    return private.push(
      p_to, me, 'call-cancel', room, case when p ->> 'why' is distinct from 'answered' then 'Missed call' end,
      jsonb_build_object(
        'callKey', p ->> 'callKey', 'mode', p ->> 'mode', 'ringId', p ->> 'ringId',
        'why', case p ->> 'why' when 'answered' then 'answered' else 'gone' end,
        'chat', (select name from public.constellations where id = room and p ->> 'mode' = 'group')
      ),
      'call-' || (p ->> 'ringId'), batch
    );
  end if;
  perform private.lock('call:' || (p ->> 'callKey'));
  select ended_at into over
  from private.calls
  where constellation_id = room and ring_ids @> array[p ->> 'ringId']
  for update;
  if over is not null then return 0; end if; -- hung up before this came
  perform private.note_ring(
    room, me,
    jsonb_build_object(
      'kind', 'ring', 'ringId', p ->> 'ringId', 'callKey', p ->> 'callKey', 'mode', p ->> 'mode',
      'callKind', p ->> 'media', 'to', to_jsonb(p_to)
    )
  );
  select f.photo_path into photo
  from public.profiles f
  join public.memberships m on m.user_id = f.id
  where f.id = me and m.constellation_id = room and m.share_photo;
  return private.push(
    p_to, me, 'call', room,
    case
      when p ->> 'mode' = 'direct' then 'is calling you'
      else 'is calling everyone in ' || (select name from public.constellations where id = room)
    end,
    jsonb_build_object(
      'callKey', p ->> 'callKey', 'mode', p ->> 'mode',
      'media', case p ->> 'media' when 'video' then 'video' else 'audio' end, 'ringId', p ->> 'ringId',
      'photo', photo
    ),
    'call-' || (p ->> 'ringId'), batch
  );
end $$;

-- Tells people of a message.
create function private.tell_message(p_to uuid[], p_message uuid, p_batch uuid default null) returns int
language plpgsql security definer set search_path = '' as $$
declare m record;
begin
  select x.sender_user_id as sender, x.constellation_id as room,
    case x.kind
      when 'text' then left(x.body, 140)
      when 'photo' then 'sent a photo'
      when 'video' then 'sent a video'
      when 'voice' then 'sent a voice note'
      when 'file' then 'sent a document'
    end as line,
    case when c.kind in ('friends', 'family') then c.name end as chat into m
  from public.messages x
  join public.constellations c on c.id = x.constellation_id
  where x.id = p_message;
  return private.push(
    p_to, m.sender, 'message', m.room, coalesce(m.line, 'said something'),
    jsonb_build_object('messageId', p_message, 'chat', m.chat), 'room-' || m.room, p_batch
  );
end $$;

-- Announces the caller's newest message, once.
create or replace function private.wake_message(me uuid, room uuid, batch uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare m record;
begin
  select id, created_at into m
  from public.messages
  where sender_user_id = me
    and constellation_id = room
    and created_at > now() - interval '5 minutes'
    and deleted_at is null
    and kind in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif')
  order by created_at desc
  limit 1;
  insert into private.announced as a
  select id, m.created_at
  from public.memberships
  where constellation_id = room and user_id = me and m.id is not null
  on conflict (member_id) do update set upto = excluded.upto
  where a.upto < excluded.upto;
  if not found then return 0; end if;
  return private.tell_message(private.others_in(room, me), m.id, batch);
end $$;

-- The newest message that waits for somebody in a room, as `my_unread_rooms` counts them. Not one that its sender is about to
-- announce, or it would be told of twice.
create function private.newest_unread(p_room uuid, p_user uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select x.id
  from public.memberships m
  left join private.receipts r on r.member_id = m.id
  left join public.chat_prefs p on p.user_id = m.user_id and p.constellation_id = m.constellation_id
  join public.messages x on x.constellation_id = m.constellation_id
  where m.constellation_id = p_room
    and m.user_id = p_user
    and x.deleted_at is null
    and x.created_at >= greatest(coalesce(r.read_at, m.joined_at), p.cleared_before)
    and (x.created_at, x.id) > (
      coalesce(r.read_at, m.joined_at), coalesce(r.read_id, '00000000-0000-0000-0000-000000000000')
    )
    and x.created_at > coalesce(p.cleared_before, '-infinity')
    and (x.expires_at is null or x.expires_at > now())
    and x.sender_user_id <> p_user
    and x.sender_user_id <> all (private.apart_from(p_user))
    and (x.hidden_from is null or p_user <> all (x.hidden_from))
    and x.kind in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif')
    and (
      x.created_at < now() - interval '5 minutes'
      or not exists (
        select 1
        from public.memberships s
        left join private.announced a on a.member_id = s.id
        where s.constellation_id = x.constellation_id
          and s.user_id = x.sender_user_id
          and x.created_at > coalesce(a.upto, '-infinity')
      )
    )
  order by x.created_at desc, x.id desc
  limit 1
$$;

-- Deleted words don't stay in the outbox either. The rows do, because they count against a flood. A room has one notification:
-- if these words stood in it, the newest that is unread takes their place. Not time after time: or whoever writes and deletes
-- all evening would call people in somebody else's name, until that one's own words count as a flood.
create or replace function private.unsay() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  reader uuid;
  was_handed_out boolean;
  was_shown boolean;
  next uuid;
begin
  -- each reader in turn, as `push` does: or this and somebody who writes would wait for one another
  for reader in
    select distinct user_id
    from private.push_outbox
    where data ->> 'messageId' = old.id::text and data ? 'messageId' and kind <> 'chat-clear'
    order by 1
  loop
    for was_handed_out, was_shown in
      update private.push_outbox o
      set title = null, body = null, data = '{}', sent_at = coalesce(sent_at, now())
      where data ->> 'messageId' = old.id::text and data ? 'messageId' and kind <> 'chat-clear' and user_id = reader
      returning claimed_at is not null,
        tag = 'room-' || old.constellation_id
          and not exists (select 1 from private.push_outbox n where n.user_id = o.user_id and n.tag = o.tag and n.id > o.id)
    loop
      if was_handed_out then perform private.clear_pushes(reader, old.constellation_id, old.id); end if;
      if was_shown then
        next := private.newest_unread(old.constellation_id, reader);
        -- what never reached a phone has taken nothing's place there
        if (
          select count(*) < 5 and (was_handed_out or count(claimed_at) = 0)
          from private.push_outbox
          where data ->> 'messageId' = next::text and data ? 'messageId' and user_id = reader
        )
          and next is not null
        then
          perform private.tell_message(array[reader], next);
        end if;
      end if;
    end loop;
  end loop;
  return null;
end $$;
