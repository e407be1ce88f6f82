-- What somebody wants to be told of, and their quiet hours.
create table public.notification_prefs (
  user_id uuid primary key references auth.users (id) on delete cascade,
  calls boolean not null default true,
  flares boolean not null default true,
  battery_low boolean not null default true,
  moments boolean not null default true,
  lit_nearby boolean not null default false,
  light_reminders boolean not null default true,
  quiet_on boolean not null default false,
  quiet_start smallint not null default 1380 check (quiet_start between 0 and 1439),
  quiet_end smallint not null default 390 check (quiet_end between 0 and 1439),
  quiet_days smallint[] not null default '{1,2,3,4,5}' check (
    quiet_days <@ '{1,2,3,4,5,6,7}'::smallint[] and cardinality(quiet_days) <= 7 -- each push to this person reads them
  ),
  quiet_flares boolean not null default true,
  quiet_hold_first_light boolean not null default false,
  tz text not null default 'UTC' check (char_length(tz) between 1 and 64),
  previews boolean not null default true
);
alter table public.notification_prefs enable row level security;
grant select, insert, update on public.notification_prefs to authenticated;

create policy "people keep their own notification settings" on public.notification_prefs
  for all to authenticated using (user_id = (select auth.uid()));

-- The phones that can be reached, and as whom.
create table private.push_tokens (
  token text primary key check (char_length(token) <= 4096),
  user_id uuid not null references auth.users (id) on delete cascade,
  session_id uuid,
  platform text not null,
  app_variant text not null,
  draws int not null default 0 check (draws between 0 and 16),
  updated_at timestamptz not null default now()
);
create index push_tokens_user on private.push_tokens (user_id);
alter table private.push_tokens enable row level security;

-- Notifications on their way, one for each person.
create table private.push_outbox (
  id bigint generated always as identity primary key,
  user_id uuid not null references auth.users (id) on delete cascade,
  from_user uuid,
  kind text not null,
  room_id uuid,
  tag text,
  style text check (style in ('1', '2')),
  channel text,
  title text,
  body text,
  data jsonb not null,
  batch uuid,
  created_at timestamptz not null default clock_timestamp(),
  not_before timestamptz not null default now(),
  dead_at timestamptz not null,
  claimed_at timestamptz,
  sent_at timestamptz
);
create index push_outbox_due on private.push_outbox (not_before) where sent_at is null;
create index push_outbox_tag on private.push_outbox (user_id, tag);
create index push_outbox_pair on private.push_outbox (user_id, from_user, created_at);
create index push_outbox_message on private.push_outbox ((data ->> 'messageId')) where data ? 'messageId';
create index push_outbox_over on private.push_outbox ((coalesce(sent_at, dead_at)));
alter table private.push_outbox enable row level security;

-- The end of the quiet spell that p_at falls in, or null.
create function private.quiet_until(p_user uuid, p_at timestamptz default now()) returns timestamptz
language plpgsql stable security definer set search_path = '' as $$
declare
  p public.notification_prefs;
  t timestamp;
  m int;
  d int;
  morning boolean;
begin
  select * into p from public.notification_prefs where user_id = p_user and quiet_on and quiet_start <> quiet_end;
  if not found then return null; end if;
  begin
    t := p_at at time zone p.tz;
  exception when others then
    p.tz := 'UTC';
    t := p_at at time zone 'UTC';
  end;
  m := extract(hour from t) * 60 + extract(minute from t);
  d := extract(isodow from t);
  morning := p.quiet_start > p.quiet_end and m < p.quiet_end; -- belongs to the day before
  if morning then d := (d + 5) % 7 + 1; end if;
  if d <> all (p.quiet_days)
    or not (morning or (m >= p.quiet_start and (m < p.quiet_end or p.quiet_start > p.quiet_end)))
  then
    return null;
  end if;
  return (
    t::date + (p.quiet_start > p.quiet_end and not morning)::int + make_interval(mins => p.quiet_end)
  ) at time zone p.tz;
end $$;

-- Pushes to the caller come to this phone from now on, and to nobody else on it.
create function public.register_push_token(
  p_token text,
  p_platform text default 'android',
  p_app_variant text default 'production',
  p_draws int default 0
) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  -- a phone has one at a time
  delete from private.push_tokens
  where user_id = me and token <> p_token and (session_id = private.my_session() or not private.is_live(session_id));
  insert into private.push_tokens (token, user_id, session_id, platform, app_variant, draws)
  values (
    p_token, me, private.my_session(), left(coalesce(p_platform, 'android'), 16),
    case p_app_variant when 'development' then p_app_variant else 'production' end,
    least(greatest(coalesce(p_draws, 0), 0), 16)
  )
  on conflict (token) do update set
    user_id = excluded.user_id, session_id = excluded.session_id, platform = excluded.platform,
    app_variant = excluded.app_variant, draws = excluded.draws, updated_at = now();
end $$;

-- This phone gets no more pushes to the caller.
create function public.forget_push_token(p_token text) returns void
language plpgsql security definer set search_path = '' as $$
begin delete from private.push_tokens where token = p_token and user_id = private.me(); end $$;

-- Whether somebody gets more pushes from one person than a lively evening brings. What asks for an answer comes rarely.
create function private.is_flooded(p_user uuid, p_from uuid, p_kind text, p_data jsonb) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare rare boolean := p_kind in ('call', 'join', 'invite') or p_data ? 'plan';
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

-- `call-cancel` and `chat-clear` show nothing: they take away what earlier pushes have shown.
create function private.push(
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
  silent boolean := p_kind in ('call-cancel', 'chat-clear');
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
  loop
    continue when (p_kind = 'call' and not r.calls) or (p_kind = 'flare' and not r.flares);
    continue when not silent and private.is_flooded(r.id, p_from, p_kind, coalesce(p_data, '{}'));
    quiet := case
      when not silent and not (p_kind = 'flare' and r.quiet_flares) then private.quiet_until(r.id)
    end;
    continue when quiet is not null and for_now;
    due := coalesce(quiet, now());
    reached := (select count(*) from private.push_tokens where user_id = r.id and private.is_live(session_id));
    line := case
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
        when p_kind in ('call', 'call-cancel') then interval '40 seconds'
        when for_now then interval '10 minutes'
        else interval '1 day'
      end,
      case reached when 0 then now() end
    );
    if due <= now() then phones := phones + reached; end if;
  end loop;
  return phones;
end $$;

-- The last message that others were woken for.
create table private.announced (
  member_id uuid primary key references public.memberships (id) on delete cascade,
  upto timestamptz not null
);
alter table private.announced enable row level security;

-- Announces the caller's newest message, once.
create function private.wake_message(me uuid, room uuid, batch uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare m record;
begin
  select x.id, x.created_at,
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
  where x.sender_user_id = me
    and x.constellation_id = room
    and x.created_at > now() - interval '5 minutes'
    and x.deleted_at is null
    and x.kind in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif')
  order by x.created_at desc
  limit 1;
  insert into private.announced as a
  select id, m.created_at
  from public.memberships
  where constellation_id = room and user_id = me and m.id is not null
  on conflict (member_id) do update set upto = excluded.upto
  where a.upto < excluded.upto;
  if not found then return 0; end if;
  return private.push(
    private.others_in(room, me), me, 'message', room, coalesce(m.line, 'said something'),
    jsonb_build_object('messageId', m.id, 'chat', m.chat), 'room-' || room, batch
  );
end $$;

-- What the app shows for a fixed answer.
create function private.answer_phrase(p_answer text) returns text
language sql immutable set search_path = '' as $$
  select case p_answer
    when 'Home now' then 'I''m home'
    when 'Later' then 'Not yet'
    when 'Coming' then 'Coming now'
    when 'Half an hour' then 'In 30 minutes'
    when 'Can''t' then 'I can''t'
    when 'In ten' then 'In 10 minutes'
    else p_answer
  end
$$;

create function private.flare_buttons(p_kind text) returns text
language sql immutable set search_path = '' as $$
  select coalesce(
    jsonb_agg(jsonb_build_object('op', 'answer', 'answer', a, 'label', private.answer_phrase(a))),
    '[{"op": "same", "label": "Thinking of you too"}]'
  )::text
  from unnest(
    case p_kind
      when 'home_safe' then '{Home now,On my way,Later}'::text[]
      when 'come_home' then '{Coming,Half an hour,Can''t}'
      when 'free_to_talk' then '{Calling now,In ten,Not today}'
    end
  ) a
$$;

create function private.wake_flare(me uuid, room uuid, p_to uuid, batch uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare f public.flares;
begin
  select x.* into f
  from public.flares x
  join public.memberships a on a.id = x.from_member
  join public.memberships b on b.id = x.to_member
  where x.constellation_id = room and a.user_id = me and b.user_id = p_to and x.woken_at is null
  order by x.created_at desc
  limit 1
  for update of x;
  if not found or private.rate('flares:' || me || ':' || p_to, interval '1 minute') > 10 then return 0; end if;
  update public.flares set woken_at = now() where id = f.id;
  if f.kind = 'thinking_of_you' then -- of those that wait for the end of quiet hours, the last one says it all
    delete from private.push_outbox
    where user_id = p_to and from_user = me and sent_at is null and data ->> 'fkind' = f.kind;
  end if;
  return private.push(
    array[p_to], me, 'flare', room, (select display_name from public.profiles where id = me),
    jsonb_build_object(
      'flareId', f.id,
      'fkind', f.kind,
      'answers', private.flare_buttons(f.kind),
      'head', case f.kind
        when 'home_safe' then 'Home safe?'
        when 'come_home' then 'Coming home?'
        when 'free_to_talk' then 'Free to talk?'
        else 'Thinking of you'
      end
    ),
    'checkin-' || f.id, batch
  );
end $$;

create function private.wake_call(me uuid, room uuid, p_to uuid[], p jsonb, batch uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare
  over timestamptz;
  photo text;
begin
  if coalesce(p ->> 'ringId', '') = '' then perform private.refuse('not_allowed', '42501'); end if;
  if p ->> 'kind' = 'call-cancel' then
    if private.ringer(room, p ->> 'ringId') is distinct from me then return 0; end if;
    return private.push(
      p_to, me, 'call-cancel', room, null,
      jsonb_build_object(
        'callKey', p ->> 'callKey', 'mode', p ->> 'mode', 'ringId', p ->> 'ringId',
        'why', case p ->> 'why' when 'answered' then 'answered' else 'gone' end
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

-- Takes away what a room's pushes have shown to somebody: of one message, or all.
create function private.clear_pushes(p_user uuid, p_room uuid, p_message uuid default null) returns void
language sql security definer set search_path = '' as $$
  select private.push(
    array[p_user], null, 'chat-clear', p_room, null, jsonb_build_object('messageId', p_message),
    concat_ws('-', 'clear', p_room, p_message)
  )
$$;

-- Once a room is read, the reader's other phones no longer show what it said.
create function private.clear_when_read(p_room uuid, p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (
    select 1
    from private.push_outbox
    where user_id = p_user and tag = 'room-' || p_room and claimed_at is not null and sent_at is not null
  )
    or exists (
      select 1
      from public.memberships m
      join private.receipts r on r.member_id = m.id
      join public.messages x on x.constellation_id = m.constellation_id
        and x.created_at >= r.read_at
        and (x.created_at, x.id) > (r.read_at, r.read_id)
      where m.constellation_id = p_room
        and m.user_id = p_user
        and x.sender_user_id <> p_user
        and x.kind <> 'system'
        and x.deleted_at is null
        and p_user <> all (coalesce(x.hidden_from, '{}'))
    )
  then
    return;
  end if;
  update private.push_outbox set tag = null where user_id = p_user and tag = 'room-' || p_room and sent_at is not null;
  if (select count(*) from private.push_tokens where user_id = p_user and private.is_live(session_id)) > 1 then
    perform private.clear_pushes(p_user, p_room);
  end if;
end $$;

-- Deleted words don't stay in the outbox either. The rows do, because they count against a flood.
create function private.unsay() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  reader uuid;
  was_handed_out boolean;
begin
  for reader, was_handed_out in
    update private.push_outbox
    set title = null, body = null, data = '{}', sent_at = coalesce(sent_at, now())
    where data ->> 'messageId' = old.id::text and data ? 'messageId' and kind <> 'chat-clear'
    returning user_id, claimed_at is not null
  loop
    if was_handed_out then perform private.clear_pushes(reader, old.constellation_id, old.id); end if;
  end loop;
  return null;
end $$;
create trigger unsaid after update of deleted_at on public.messages
  for each row when (old.deleted_at is null and new.deleted_at is not null) execute function private.unsay();

-- An invitation or a request, once.
create function private.wake_asked(me uuid, p jsonb, batch uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare
  room uuid;
  guest uuid;
  who text := (select display_name from public.profiles where id = me);
begin
  if p ->> 'kind' = 'invite' then
    update private.invitations
    set woken_at = now()
    where id = (p ->> 'invitationId')::uuid
      and from_user = me
      and state = 'open'
      and expires_at > now()
      and woken_at is null
    returning constellation_id, to_user into room, guest;
    if not found then return 0; end if;
    return private.push(
      array[guest], me, 'invite', room,
      coalesce(
        (select 'invited you to ' || name from public.constellations where id = room and kind <> 'couple'),
        'invited you to a couples room'
      ),
      jsonb_build_object('invitationId', p ->> 'invitationId'), 'invite-' || (p ->> 'invitationId'), batch
    );
  end if;
  update private.join_requests
  set woken_at = now()
  where id = (p ->> 'requestId')::uuid
    and user_id = me
    and state = 'pending'
    and expires_at > now()
    and woken_at is null
  returning constellation_id into room;
  if not found then return 0; end if;
  return private.push(
    array(select user_id from public.memberships where constellation_id = room and is_admin), me, 'join', room,
    'wants to join ' || (select name from public.constellations where id = room),
    jsonb_build_object('requestId', p ->> 'requestId'), 'join-' || (p ->> 'requestId'), batch
  );
end $$;

-- Sends a push about what the caller has just done, to those whom it concerns. For the function `ring`.
create function public.wake(p_body jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  kind text := p_body ->> 'kind';
  batch uuid := gen_random_uuid();
  room uuid;
  people uuid[];
  queued int := 0;
begin
  if kind in ('invite', 'join') then
    queued := private.wake_asked(me, p_body, batch);
  else
    select constellation_id into room
    from public.memberships
    where user_id = me and constellation_id::text = p_body ->> 'roomId';
    if room is null then perform private.refuse('not_allowed', '42501'); end if;
    -- `push` leaves out who is blocked, without a sign of it
    people := array(
      select user_id
      from public.memberships
      where constellation_id = room
        and user_id <> me
        and jsonb_typeof(p_body -> 'to') = 'array'
        and p_body -> 'to' ? user_id::text
    );
    if kind = 'message' then
      queued := private.wake_message(me, room, batch);
    elsif kind = 'flare' then
      queued := private.wake_flare(me, room, people[1], batch);
    elsif kind in ('call', 'call-cancel') then
      queued := private.wake_call(me, room, people, p_body, batch);
    elsif kind = 'watch' then
      if private.rate('watch:' || me || ':' || room, interval '1 hour') <= 6 then
        queued := private.push(
          private.others_in(room, me), me, 'message', room, 'is waiting in Watch', '{"watch": "1"}',
          'watch-' || room, batch
        );
      end if;
    elsif kind is distinct from 'chat-clear' then -- those wait in the outbox already
      perform private.refuse('not_allowed', '42501');
    end if;
  end if;
  -- more would tell the caller who has muted or blocked them, and how many phones somebody has
  return jsonb_build_object(
    'batch', batch, 'queued', case when kind in ('call', 'watch') then least(queued, 1) else 1 end
  );
end $$;

grant execute on function
  public.register_push_token(text, text, text, int),
  public.forget_push_token(text),
  public.wake(jsonb)
to authenticated;

-- Too late, no longer wanted, or no longer the reader's business: a push can wait for hours.
create function private.is_stale(o private.push_outbox) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return o.dead_at <= now()
    or coalesce(o.from_user = any (private.apart_from(o.user_id)), false)
    or (
      o.kind in ('message', 'reaction', 'flare', 'call')
      and not exists (
        select 1
        from public.memberships m
        left join public.chat_prefs p on p.user_id = m.user_id and p.constellation_id = m.constellation_id
        where m.user_id = o.user_id
          and m.constellation_id = o.room_id
          and m.joined_at <= o.created_at
          and (p.muted is not true or o.kind in ('flare', 'call'))
      )
    )
    or (
      o.kind = 'join'
      and not exists (
        select 1
        from private.join_requests q
        join public.memberships m on m.constellation_id = q.constellation_id and m.user_id = o.user_id and m.is_admin
        where q.id = (o.data ->> 'requestId')::uuid and q.state = 'pending' and q.expires_at > now()
      )
    )
    or (
      o.kind = 'invite'
      and not exists (
        select 1
        from private.invitations
        where id = (o.data ->> 'invitationId')::uuid and state = 'open' and expires_at > now()
      )
    )
    or (
      o.kind <> 'chat-clear'
      and o.data ? 'messageId'
      and not exists (
        select 1
        from public.messages x
        join public.memberships m on m.constellation_id = x.constellation_id and m.user_id = o.user_id
        left join private.receipts r on r.member_id = m.id
        where x.id = (o.data ->> 'messageId')::uuid
          and x.deleted_at is null
          and (x.expires_at is null or x.expires_at > now())
          and coalesce((r.read_at, r.read_id) < (x.created_at, x.id), true)
      )
    )
    or (
      o.data ? 'flareId'
      and not exists (select 1 from public.flares where id = (o.data ->> 'flareId')::uuid and answered_at is null)
    );
end $$;

-- Hands out what is due, once. With `p_tokens`, pushes to other phones wait.
create function public.claim_pushes(
  p_batch uuid default null,
  p_limit int default 200,
  p_tokens text[] default null
) returns table (
  id bigint,
  token text,
  platform text,
  app_variant text,
  draws int,
  kind text,
  style text,
  channel text,
  tag text,
  title text,
  body text,
  data jsonb,
  ttl_s int
)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
begin
  return query
  with due as materialized (
    select o.id, private.is_stale(o) as stale
    from private.push_outbox o
    where o.sent_at is null
      and o.not_before <= now()
      and (o.claimed_at is null or o.claimed_at < now() - interval '60 seconds')
      and (p_batch is null or o.batch = p_batch)
      and exists (
        select 1
        from private.push_tokens t
        where t.user_id = o.user_id
          and (p_tokens is null or t.token = any (p_tokens))
          and private.is_live(t.session_id)
      )
    order by o.id
    limit p_limit
    for update of o skip locked
  ),
  dropped as (delete from private.push_outbox o using due d where o.id = d.id and d.stale),
  claimed as (
    update private.push_outbox o set claimed_at = now() from due d where o.id = d.id and not d.stale returning o.*
  )
  select c.id, t.token, t.platform, t.app_variant, t.draws, c.kind, c.style, c.channel, c.tag, c.title, c.body,
    c.data, ceil(extract(epoch from c.dead_at - now()))::int
  from claimed c
  join private.push_tokens t on t.user_id = c.user_id
    and (p_tokens is null or t.token = any (p_tokens))
    and private.is_live(t.session_id)
  order by c.id;
end $$;

-- Which pushes were sent, and which phones are gone.
create function public.finish_pushes(p_sent bigint[], p_dead_tokens text[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update private.push_outbox set sent_at = now() where id = any (p_sent);
  delete from private.push_tokens where token = any (p_dead_tokens);
end $$;

create function private.sweep_pushes() returns void
language plpgsql security definer set search_path = '' as $$
begin delete from private.push_outbox where coalesce(sent_at, dead_at) < now() - interval '1 day'; end $$;

-- Whoever sends something wakes the others, once. When that call was cut, it is made up for here.
create function private.sweep_unannounced() returns void
language plpgsql security definer set search_path = '' as $$
declare r record;
begin
  for r in
    select distinct x.sender_user_id as sender, x.constellation_id as room
    from public.messages x
    join public.memberships m on m.constellation_id = x.constellation_id and m.user_id = x.sender_user_id
    left join private.announced a on a.member_id = m.id
    where x.created_at between now() - interval '5 minutes' and now() - interval '10 seconds'
      and x.created_at > coalesce(a.upto, '-infinity')
      and x.kind in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif')
      and x.deleted_at is null
  loop
    perform private.wake_message(r.sender, r.room, null);
  end loop;
  for r in
    select a.user_id as sender, b.user_id as reader, f.constellation_id as room
    from public.flares f
    join public.memberships a on a.id = f.from_member
    join public.memberships b on b.id = f.to_member
    where f.woken_at is null
      and f.created_at between now() - interval '5 minutes' and now() - interval '10 seconds'
    order by f.created_at
  loop
    perform private.wake_flare(r.sender, r.room, r.reader, null);
  end loop;
end $$;
