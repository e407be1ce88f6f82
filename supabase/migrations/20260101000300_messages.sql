-- Everything that stands in a chat: what people said, check-ins, calls, and cards of invitations, games and plans.
create table public.messages (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  sender_member_id uuid,
  sender_user_id uuid,
  kind text not null default 'text',
  body text check (char_length(body) <= 20000),
  media_path text check (char_length(media_path) <= 1024),
  media_ms double precision,
  media_thumb_path text,
  media_peaks jsonb check (
    jsonb_typeof(media_peaks) = 'array' and jsonb_array_length(media_peaks) <= 48 and octet_length(media_peaks::text) <= 4096
  ),
  file_name text check (char_length(file_name) <= 255),
  file_size bigint,
  file_mime text check (char_length(file_mime) <= 127),
  gif jsonb check (octet_length(gif::text) <= 4096),
  sticker jsonb check (octet_length(sticker::text) <= 4096),
  flare_id uuid,
  reply_to uuid,
  created_at timestamptz not null default clock_timestamp(),
  deleted_at timestamptz,
  expires_at timestamptz,
  call_media text check (call_media in ('audio', 'video')),
  call_outcome text check (call_outcome in ('completed', 'missed', 'declined', 'failed')),
  call_seconds int,
  call_started_at timestamptz,
  call_group boolean,
  call_people uuid[],
  call_cancelled boolean,
  call_busy boolean,
  invite_id uuid,
  invite_kind text check (invite_kind in ('couple', 'circle')),
  invite_from uuid,
  invite_to uuid,
  invite_circle uuid,
  invite_circle_name text,
  invite_state text check (invite_state in ('open', 'accepted', 'declined', 'withdrawn', 'closed')),
  game_id uuid,
  game_scope text check (game_scope in ('couple', 'circle')),
  game_kind text,
  game_from uuid,
  countdown_plan uuid,
  countdown_days int check (countdown_days in (0, 1, 3)),
  hidden_from uuid[]
);
create index messages_thread on public.messages (constellation_id, created_at desc, id desc);
create index messages_calls on public.messages ((constellation_id::text), call_started_at desc, id desc)
  where call_outcome is not null;
-- The policy for reading counts on what the planner guesses of these texts while it knows nothing of them.
alter index public.messages_calls alter column 1 set statistics 0;
create index messages_sender on public.messages (sender_user_id, created_at);
create index messages_media on public.messages (media_path) where media_path is not null;
create index messages_deleted on public.messages (constellation_id, deleted_at) where deleted_at is not null;
create index messages_expiry on public.messages (expires_at) where expires_at is not null;
create index messages_withheld on public.messages (constellation_id, sender_user_id, created_at)
  where hidden_from is not null;
create index messages_recent on public.messages using brin (created_at); -- for what nobody has announced
create index messages_invite on public.messages (invite_id) where invite_id is not null;

create function private.sees(
  p_room uuid,
  p_at timestamptz,
  p_sender uuid,
  p_hidden uuid[],
  p_expires timestamptz,
  p_me uuid,
  p_since jsonb,
  p_apart uuid[]
) returns boolean
language plpgsql stable set search_path = '' as $$
begin
  return (p_expires is null or p_expires > now())
    and (p_sender = p_me or p_at >= (p_since ->> p_room::text)::timestamptz)
    and (p_sender is null or p_sender <> all (p_apart))
    and (p_hidden is null or p_me <> all (p_hidden));
end $$;

create function private.sees_message(p_message uuid, p_me uuid, p_since jsonb, p_apart uuid[]) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (
    select 1
    from public.messages x
    where x.id = p_message
      and p_since ? x.constellation_id::text
      and private.sees(
        x.constellation_id, x.created_at, x.sender_user_id, x.hidden_from, x.expires_at, p_me, p_since, p_apart
      )
  );
end $$;

grant execute on function
  private.sees(uuid, timestamptz, uuid, uuid[], timestamptz, uuid, jsonb, uuid[])
to authenticated;

alter table public.messages enable row level security;
alter publication supabase_realtime add table public.messages;
grant select (
  id, constellation_id, sender_member_id, sender_user_id, kind, body, media_path, media_ms, media_thumb_path,
  media_peaks, file_name, file_size, file_mime, gif, sticker, flare_id, reply_to, created_at, deleted_at,
  expires_at, call_media, call_outcome, call_seconds, call_started_at, call_group, call_people, call_cancelled,
  call_busy, invite_id, invite_kind, invite_from, invite_to, invite_circle, invite_circle_name, invite_state,
  game_id, game_scope, game_kind, game_from, countdown_plan, countdown_days
) on public.messages to authenticated;

grant insert (
  id, constellation_id, sender_member_id, kind, body, media_path, media_ms, media_thumb_path, media_peaks,
  file_name, file_size, file_mime, gif, sticker, reply_to
) on public.messages to authenticated;

-- A page is read in the order of its index only while the planner expects most rows to pass. It does: `is not null`
-- counts as nearly always true, and nothing sorts before '', but that half of the `or` counts as a third of all rows.
-- The text of the id serves the index of call lines alone.
create policy "members read what was said since they joined" on public.messages
  for select to authenticated using (
    (constellation_id::text = any ((select private.my_room_keys())::text[]) or constellation_id::text < '')
    and nullif(
      private.sees(
        constellation_id, created_at, sender_user_id, hidden_from, expires_at, (select auth.uid()),
        (select private.my_rooms_since()), (select private.my_apart())
      ),
      false
    ) is not null
  );

create policy "members write under their own name" on public.messages
  for insert to authenticated with check (
    kind in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif')
    and exists (
      select 1
      from public.memberships m
      where m.id = sender_member_id
        and m.constellation_id = messages.constellation_id
        and m.user_id = (select auth.uid())
    )
    and (media_path is null or media_path like constellation_id || '/' || (select auth.uid()) || '/%')
    and (media_thumb_path is null or media_thumb_path = media_path || '.thumb.jpg')
  );

-- One emoji for each person and message. One that was taken back stays as a row without an emoji.
create table public.message_reactions (
  constellation_id uuid not null,
  message_id uuid not null references public.messages (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  emoji text check (
    char_length(emoji) between 1 and 16
    and octet_length(emoji) <= 64
    and emoji ~ '^([0-9#*]\ufe0f?\u20e3|[^\x01-\x7f]+)$'
  ),
  created_at timestamptz not null default clock_timestamp(),
  primary key (message_id, user_id)
);
create index message_reactions_user on public.message_reactions (user_id);
alter table public.message_reactions enable row level security;
alter publication supabase_realtime add table public.message_reactions;
grant select on public.message_reactions to authenticated;

-- No `exists`, which the planner may answer by reading every message.
create policy "members read reactions to what they can read" on public.message_reactions
  for select to authenticated using (
    constellation_id = any ((select private.my_rooms())::uuid[])
    and user_id <> all ((select private.my_apart())::uuid[])
    and (select true from public.messages m where m.id = message_id)
  );

-- The messages that somebody wants to find again.
create table public.message_stars (
  user_id uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  message_id uuid not null references public.messages (id) on delete cascade,
  constellation_id uuid not null,
  created_at timestamptz not null default clock_timestamp(),
  primary key (user_id, message_id)
);
create index message_stars_message on public.message_stars (message_id);
alter table public.message_stars enable row level security;
grant select, delete, insert (user_id, message_id, constellation_id) on public.message_stars to authenticated;

create policy "people star what they can read" on public.message_stars
  for all to authenticated using (user_id = (select auth.uid()))
  with check (
    user_id = (select auth.uid())
    and exists (
      select 1
      from public.messages m
      where m.id = message_id and m.constellation_id = message_stars.constellation_id
    )
  );

-- How a person keeps one chat: muted, or cleared up to some time.
create table public.chat_prefs (
  user_id uuid not null references public.profiles (id) on delete cascade,
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  muted boolean not null default false,
  cleared_before timestamptz,
  primary key (user_id, constellation_id)
);
alter table public.chat_prefs enable row level security;
grant select on public.chat_prefs to authenticated;

create policy "people read their own chat settings" on public.chat_prefs
  for select to authenticated using (user_id = (select auth.uid()));

-- The stickers that somebody made. Their files are in the bucket `stickers`.
create table public.sticker_tray (
  id uuid primary key,
  user_id uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  path text not null generated always as (user_id::text || '/' || id::text || '.webp') stored,
  shape text not null check (shape in ('circle', 'square')),
  label text check (char_length(label) between 1 and 60),
  bytes int not null check (bytes between 1 and 102400),
  created_at timestamptz not null default clock_timestamp()
);
create index sticker_tray_user on public.sticker_tray (user_id, created_at desc);
alter table public.sticker_tray enable row level security;
grant select, delete, insert (id, shape, label, bytes) on public.sticker_tray to authenticated;

create policy "people keep their own stickers" on public.sticker_tray
  for all to authenticated using (user_id = (select auth.uid()));

-- Settings of a person that the server itself follows.
create table private.settings (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  read_receipts boolean not null default true
);
alter table private.settings enable row level security;

-- How far a member has received and read a chat.
create table private.receipts (
  member_id uuid primary key references public.memberships (id) on delete cascade,
  delivered_at timestamptz,
  delivered_id uuid,
  read_at timestamptz,
  read_id uuid
);
alter table private.receipts enable row level security;

-- Where a member's marks stood when somebody and they came apart. Neither sees the other's move until that is over.
create table private.still_receipts (
  viewer_id uuid not null references public.profiles (id) on delete cascade,
  member_id uuid not null references public.memberships (id) on delete cascade,
  delivered_at timestamptz,
  delivered_id uuid,
  read_at timestamptz,
  read_id uuid,
  primary key (viewer_id, member_id)
);
create index still_receipts_member on private.still_receipts (member_id);
alter table private.still_receipts enable row level security;

create function private.hold_receipts() returns trigger
language plpgsql security definer set search_path = '' as $$
declare pair uuid[] := array[coalesce(new.blocker_id, old.blocker_id), coalesce(new.blocked_id, old.blocked_id)];
begin
  if tg_op = 'INSERT' then
    insert into private.still_receipts
    select v, m.id, r.delivered_at, r.delivered_id, r.read_at, r.read_id
    from unnest(pair) v
    join public.memberships m on m.user_id = any (pair) and m.user_id <> v
    left join private.receipts r on r.member_id = m.id
    on conflict do nothing; -- the other one had blocked first
  elsif pair[2] <> all (private.apart_from(pair[1])) then
    delete from private.still_receipts s
    using public.memberships m
    where m.id = s.member_id and m.user_id = any (pair) and s.viewer_id = any (pair);
  end if;
  return null;
end $$;
create trigger receipts after insert or delete on public.blocks
  for each row execute function private.hold_receipts();

-- Files of messages that are gone. Their sender removes them, or the upkeep does.
create table private.erased_media (
  path text primary key,
  user_id uuid not null,
  erased_at timestamptz not null default now()
);
create index erased_media_user on private.erased_media (user_id);
alter table private.erased_media enable row level security;

create function private.stamp_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- first, as for whoever holds the room's row and writes into the room
  perform 1 from public.constellations where id = new.constellation_id for key share;
  perform private.lock('room:' || new.constellation_id); -- a room's times follow the order of its commits
  new.created_at := clock_timestamp();
  if new.sender_member_id is not null then
    select user_id into new.sender_user_id from public.memberships where id = new.sender_member_id;
    -- Left in the same moment, which the policy may not see yet. In the policy's own words, or they would tell a former
    -- member who is still in the room.
    if not found then
      perform private.refuse('new row violates row-level security policy for table "messages"', '42501');
    end if;
  end if;
  if new.kind in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif', 'flare') then
    select new.created_at + make_interval(secs => disappear_seconds) into new.expires_at
    from public.constellations
    where id = new.constellation_id;
  end if;
  if new.sender_user_id is not null then
    new.hidden_from := nullif(
      coalesce(new.hidden_from, '{}') || array(
        select user_id
        from public.memberships
        where constellation_id = new.constellation_id and user_id = any (private.apart_from(new.sender_user_id))
      ),
      '{}'
    );
  end if;
  if new.reply_to is not null
    and not exists (
      select 1 from public.messages where id = new.reply_to and constellation_id = new.constellation_id
    )
  then
    new.reply_to := null;
  end if;
  return new;
end $$;
create trigger stamp before insert on public.messages for each row execute function private.stamp_message();

create function private.remember_media() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.erased_media (path, user_id)
  select p, split_part(p, '/', 2)::uuid
  from unnest(array[old.media_path, old.media_thumb_path]) p
  where p is not null
  on conflict do nothing;
  return null;
end $$;
create trigger erased after delete on public.messages
  for each row when (old.media_path is not null) execute function private.remember_media();
create trigger blanked after update of media_path on public.messages
  for each row when (
    old.media_path is not null and new.media_path is null
  ) execute function private.remember_media();

-- The lists of chats: for each of the caller's rooms its newest line, and how much the caller hasn't read there.
create function public.my_unread_rooms()
returns table (
  room_id uuid,
  unread int,
  last_id uuid,
  last_at timestamptz,
  last_kind text,
  last_body text,
  last_mine boolean,
  last_expires_at timestamptz,
  read_upto_at timestamptz,
  kind text,
  badge text
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  return query
  select m.constellation_id, n.c, l.id, l.created_at, l.kind,
    case l.kind
      when 'video' then 'Video'
      when 'gif' then 'GIF'
      when 'file' then coalesce(l.file_name, 'Document')
      else l.body
    end,
    coalesce(l.sender_user_id = me, false), l.expires_at, coalesce(r.read_at, m.joined_at), m.room_kind,
    case m.room_kind when 'direct' then 'chats' when 'couple' then 'couples' else 'groups' end
  from public.memberships m
  left join private.receipts r on r.member_id = m.id
  left join public.chat_prefs p on p.user_id = me and p.constellation_id = m.constellation_id
  left join lateral (
    select x.id, x.created_at, x.kind, x.body, x.file_name, x.sender_user_id, x.expires_at
    from public.messages x
    where x.constellation_id = m.constellation_id
      and x.deleted_at is null
      and x.created_at > coalesce(p.cleared_before, '-infinity')
      and (x.expires_at is null or x.expires_at > now())
      and (x.created_at >= m.joined_at or x.sender_user_id = me)
      and (x.sender_user_id is null or x.sender_user_id <> all (apart))
      and (x.hidden_from is null or me <> all (x.hidden_from))
    order by x.created_at desc, x.id desc
    limit 1
  ) l on true
  cross join lateral (
    select count(*)::int c
    from (
      select 1
      from public.messages x
      where x.constellation_id = m.constellation_id
        and x.deleted_at is null
        and x.created_at >= greatest(coalesce(r.read_at, m.joined_at), p.cleared_before)
        and (x.created_at, x.id) > (
          coalesce(r.read_at, m.joined_at), coalesce(r.read_id, '00000000-0000-0000-0000-000000000000')
        )
        and x.created_at > coalesce(p.cleared_before, '-infinity')
        and (x.expires_at is null or x.expires_at > now())
        and x.sender_user_id <> me
        and x.sender_user_id <> all (apart)
        and (x.hidden_from is null or me <> all (x.hidden_from))
        and (
          x.kind <> 'system'
          or (x.call_outcome = 'missed' and x.call_cancelled is not true and me = any (x.call_people))
        )
      limit 999
    ) q
  ) n
  where m.user_id = me
  order by m.joined_at;
end $$;

grant execute on function public.my_unread_rooms() to authenticated;

create function private.reacted() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  author uuid;
  mark text := 'reaction-' || new.message_id || '-' || new.user_id;
begin
  if tg_op = 'UPDATE' and new.emoji is not distinct from old.emoji then return null; end if;
  select m.user_id into author
  from public.messages x
  join public.memberships m on m.constellation_id = x.constellation_id and m.user_id = x.sender_user_id
  where x.id = new.message_id;
  if author is null or author = new.user_id then return null; end if;
  -- Whoever was told of it isn't told of each change of mind; while it waits, the last one takes its place.
  if exists (select 1 from private.push_outbox where user_id = author and tag = mark and sent_at is not null)
    or private.rate('reactions:' || new.user_id || ':' || author, interval '1 minute') > 10
  then
    return null;
  end if;
  perform private.push(
    array[author], new.user_id, 'reaction', new.constellation_id, 'reacted ' || new.emoji, p_tag => mark
  );
  return null;
end $$;
create trigger reacted after insert or update of emoji on public.message_reactions
  for each row when (new.emoji is not null) execute function private.reacted();

create function private.tray_limit() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock('tray:' || new.user_id);
  if (select count(*) from public.sticker_tray where user_id = new.user_id) >= 120 then
    perform private.refuse('tray_full', '42501');
  end if;
  return new;
end $$;
create trigger tray_limit before insert on public.sticker_tray
  for each row execute function private.tray_limit();

-- Whether a message still shows this file, or the one that this is the small picture of. Several can name one file.
create function private.is_media_named(p_path text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (
    select 1
    from public.messages
    where media_path = regexp_replace(p_path, '\.thumb\.jpg$', '') and (expires_at is null or expires_at > now())
  );
end $$;

-- For its sender, within two days. Answers the file that the caller is to remove now.
create function public.delete_message_for_everyone(p_message uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  m public.messages;
begin
  select * into m from public.messages where id = p_message for update;
  if m.sender_user_id is distinct from me
    or m.kind not in ('text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif')
    or not private.sees_message(p_message, me, private.my_rooms_since(), private.my_apart())
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if m.deleted_at is not null then return null; end if;
  if m.created_at <= now() - interval '48 hours' then perform private.refuse('too_late_to_delete'); end if;
  update public.messages
  set deleted_at = now(), body = null, media_path = null, media_thumb_path = null, media_ms = null,
    media_peaks = null, file_name = null, file_size = null, file_mime = null, gif = null, sticker = null,
    reply_to = null
  where id = p_message;
  return case when not private.is_media_named(m.media_path) then m.media_path end;
end $$;

-- Takes the caller's reaction back when there is no emoji.
create function public.set_reaction(p_message uuid, p_emoji text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid;
begin
  select constellation_id into room from public.messages where id = p_message and deleted_at is null;
  if room is null or not private.sees_message(p_message, me, private.my_rooms_since(), private.my_apart()) then
    perform private.refuse('not_allowed', '42501');
  end if;
  -- each change has a later time: phones drop what is older than they know
  insert into public.message_reactions (constellation_id, message_id, user_id, emoji)
  values (room, p_message, me, p_emoji)
  on conflict (message_id, user_id) do update set emoji = excluded.emoji, created_at = clock_timestamp();
end $$;

-- Moves the caller's marks in these rooms on to a message, the newest one when none is named, and never back.
create function private.move_marks(p_rooms uuid[], p_message uuid, p_read boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.receipts as r (member_id, delivered_at, delivered_id, read_at, read_id)
  select m.id, x.created_at, x.id, case when p_read then x.created_at end, case when p_read then x.id end
  from public.memberships m
  join public.messages x on x.constellation_id = m.constellation_id
    and x.id = coalesce(
      p_message,
      (
        select n.id
        from public.messages n
        where n.constellation_id = m.constellation_id
        order by n.created_at desc, n.id desc
        limit 1
      )
    )
  where m.user_id = auth.uid()
    and m.constellation_id = any (p_rooms)
    -- whoever came back still sees their own old messages; a mark there would make unread what they don't see
    and x.created_at >= m.joined_at
  order by m.constellation_id
  for key share of m
  on conflict (member_id) do update set
    (delivered_at, delivered_id) = (
      select d.*
      from (values (r.delivered_at, r.delivered_id), (excluded.delivered_at, excluded.delivered_id)) d (at, id)
      order by d.at desc nulls last, d.id desc
      limit 1
    ),
    (read_at, read_id) = (
      select d.*
      from (values (r.read_at, r.read_id), (excluded.read_at, excluded.read_id)) d (at, id)
      order by d.at desc nulls last, d.id desc
      limit 1
    )
  where r.delivered_at is null
    or (excluded.delivered_at, excluded.delivered_id) > (r.delivered_at, r.delivered_id)
    or (p_read and (r.read_at is null or (excluded.read_at, excluded.read_id) > (r.read_at, r.read_id)));
end $$;

-- Up to this message. What is read has also been delivered.
create function public.mark_room_read(p_room uuid, p_message uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then perform private.refuse('not_allowed', '42501'); end if;
  if p_message is null then return; end if;
  perform private.move_marks(array[p_room], p_message, true);
  perform private.clear_when_read(p_room, me);
end $$;

-- Up to this message, or the newest one.
create function public.mark_room_delivered(p_room uuid, p_message uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then perform private.refuse('not_allowed', '42501'); end if;
  perform private.move_marks(array[p_room], p_message, false);
end $$;

-- What the app does when it comes to the front.
create function public.mark_delivered_everywhere() returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  insert into private.active_days (day, user_id) values (current_date, me) on conflict do nothing;
  perform private.settle_calls(private.my_rooms()); -- first, because it locks rooms
  perform private.move_marks(private.my_rooms(), null, false);
end $$;

-- How far each of the others has received and read a room, and which of the caller's messages they will never see: those
-- written while the two were apart. Whoever hides their own reading sees nobody's.
create function public.room_receipts(p_room uuid)
returns table (
  user_id uuid,
  delivered_at timestamptz,
  delivered_id uuid,
  read_at timestamptz,
  read_id uuid,
  withheld uuid[]
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
  shown boolean := public.my_read_receipts();
begin
  if not private.is_member(p_room) then return; end if;
  return query
  select m.user_id, d.at, d.id, case when s.on then r.read_at end, case when s.on then r.read_id end,
    array(
      select x.id
      from public.messages x
      where x.constellation_id = p_room
        and x.sender_user_id = me
        and x.hidden_from is not null
        and m.user_id = any (x.hidden_from)
        and x.kind <> 'system'
      order by x.created_at desc
      limit 1000
    )
  from public.memberships m
  left join lateral (
    select a.delivered_at, a.delivered_id, a.read_at, a.read_id
    from private.receipts a
    where a.member_id = m.id and m.user_id <> all (apart)
    union all
    select b.delivered_at, b.delivered_id, b.read_at, b.read_id
    from private.still_receipts b
    where b.member_id = m.id and b.viewer_id = me and m.user_id = any (apart)
  ) r on true
  cross join lateral (
    select shown
      and not exists (select 1 from private.settings t where t.user_id = m.user_id and not t.read_receipts) as on
  ) s
  -- what was written before somebody joined does not wait for them
  cross join lateral (
    select v.*
    from (
      values (r.delivered_at, r.delivered_id), (m.joined_at, '00000000-0000-0000-0000-000000000000'::uuid)
    ) v (at, id)
    order by v.at desc nulls last
    limit 1
  ) d
  where m.constellation_id = p_room and m.user_id <> me
  order by m.joined_at, m.id;
end $$;

create function public.my_read_receipts() returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  return coalesce((select read_receipts from private.settings where user_id = me), true);
end $$;

create function public.set_read_receipts(p_on boolean) returns boolean
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  insert into private.settings (user_id, read_receipts)
  values (me, p_on)
  on conflict (user_id) do update set read_receipts = excluded.read_receipts;
  return p_on;
end $$;

-- For the caller alone.
create function public.set_chat_muted(p_room uuid, p_muted boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then perform private.refuse('not_allowed', '42501'); end if;
  insert into public.chat_prefs (user_id, constellation_id, muted)
  values (me, p_room, p_muted)
  on conflict (user_id, constellation_id) do update set muted = excluded.muted;
end $$;

-- For the caller alone: hides what was written so far, and answers up to when.
create function public.clear_chat(p_room uuid) returns timestamptz
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  cleared timestamptz;
begin
  if not private.is_member(p_room) then perform private.refuse('not_allowed', '42501'); end if;
  insert into public.chat_prefs (user_id, constellation_id, cleared_before)
  values (me, p_room, clock_timestamp())
  on conflict (user_id, constellation_id) do update set cleared_before = excluded.cleared_before
  returning cleared_before into cleared;
  return cleared;
end $$;

-- For what is written from now on, and for everybody in the room.
create function public.set_disappearing(p_room uuid, p_seconds int default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  mine public.memberships;
  who text;
begin
  select * into mine from public.memberships where constellation_id = p_room and user_id = me;
  if mine.id is null then perform private.refuse('not_allowed', '42501'); end if;
  if mine.room_kind not in ('direct', 'couple') and not mine.is_admin then
    perform private.refuse('admins_change_this');
  end if;
  update public.constellations
  set disappear_seconds = p_seconds
  where id = p_room and disappear_seconds is distinct from p_seconds;
  if not found then return; end if;
  select display_name into who from public.profiles where id = me;
  insert into public.messages (constellation_id, sender_user_id, kind, body)
  values (
    p_room, me, 'system',
    case p_seconds
      when 86400 then who || ' set messages to disappear after 24 hours.'
      when 604800 then who || ' set messages to disappear after 7 days.'
      when 7776000 then who || ' set messages to disappear after 90 days.'
      else who || ' turned off disappearing messages.'
    end
  );
end $$;

-- Files of the caller's messages that are gone or have run out, for the app to remove.
create function public.my_erased_media() returns table (path text)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  delete from private.erased_media e
  where e.user_id = me
    and not exists (select 1 from storage.objects o where o.bucket_id = 'media' and o.name = e.path);
  return query
  select e.path
  from private.erased_media e
  where e.user_id = me and not private.is_media_named(e.path)
  union
  select o.name
  from public.messages x
  join storage.objects o on o.bucket_id = 'media' and o.name in (x.media_path, x.media_thumb_path)
  where x.sender_user_id = me
    and x.expires_at <= now()
    and x.media_path is not null
    and not private.is_media_named(x.media_path)
  limit 500;
end $$;

grant execute on function
  public.delete_message_for_everyone(uuid),
  public.set_reaction(uuid, text),
  public.mark_room_read(uuid, uuid),
  public.mark_room_delivered(uuid, uuid),
  public.mark_delivered_everywhere(),
  public.room_receipts(uuid),
  public.my_read_receipts(),
  public.set_read_receipts(boolean),
  public.set_chat_muted(uuid, boolean),
  public.clear_chat(uuid),
  public.set_disappearing(uuid, int),
  public.my_erased_media()
to authenticated;

create function private.sweep_messages() returns void
language plpgsql security definer set search_path = '' as $$
begin
  for round in 1..20 loop -- the rest waits for the next sweep: one that runs out of time undoes everything
    delete from public.messages
    where id in (
      select id
      from public.messages
      where expires_at <= now()
      order by expires_at
      limit 1000
      for update skip locked
    );
    exit when not found;
  end loop;
end $$;
