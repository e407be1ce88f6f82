-- Codes that let somebody ask to join a room.
create table public.join_codes (
  code text primary key,
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  created_at timestamptz not null default now(),
  expires_at timestamptz not null
);
create index join_codes_room on public.join_codes (constellation_id, expires_at desc);

-- Who asked to join which room, and what they would share there.
create table private.join_requests (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  code text not null,
  -- what the room was called then: whoever is not in it doesn't learn what it is called now
  name text not null,
  place boolean not null,
  glow boolean not null,
  activity boolean not null,
  battery boolean not null,
  state text not null default 'pending' check (
    state in ('pending', 'accepted', 'declined', 'withdrawn', 'expired')
  ),
  created_at timestamptz not null default now(),
  expires_at timestamptz not null,
  answered_by uuid,
  answered_at timestamptz,
  woken_at timestamptz
);
create unique index join_requests_open on private.join_requests (constellation_id, user_id)
  where state = 'pending';
create index join_requests_user on private.join_requests (user_id);

-- Who was invited into which room, and by whom.
create table private.invitations (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  from_user uuid not null references public.profiles (id) on delete cascade,
  to_user uuid not null references public.profiles (id) on delete cascade,
  state text not null default 'open' check (state in ('open', 'accepted', 'declined', 'withdrawn', 'closed')),
  created_at timestamptz not null default now(),
  expires_at timestamptz not null,
  answered_at timestamptz,
  woken_at timestamptz
);
create unique index invitations_open on private.invitations (constellation_id, to_user) where state = 'open';
create index invitations_to on private.invitations (to_user) where state = 'open';
create index invitations_from on private.invitations (from_user);

-- The code by which others find a person.
create table private.personal_codes (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  code text not null unique check (code ~ '^[A-Z0-9]{6,12}$')
);

alter table public.join_codes enable row level security;
grant select (code, constellation_id, expires_at) on public.join_codes to authenticated;

create policy "admins and partners read the codes of their rooms" on public.join_codes
  for select to authenticated using (
    exists (
      select 1
      from public.memberships m
      where m.constellation_id = join_codes.constellation_id
        and m.user_id = (select auth.uid())
        and (m.is_admin or m.room_kind = 'couple')
    )
  );
create index join_codes_end on public.join_codes (expires_at);
create index join_requests_end on private.join_requests (expires_at);
create index invitations_end on private.invitations (expires_at);

create function private.lock_pair(a uuid, b uuid) returns void
language plpgsql set search_path = '' as $$
begin
  perform private.lock('person:' || least(a, b));
  perform private.lock('person:' || greatest(a, b));
end $$;

create function private.share_a_room(a uuid, b uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select 1
    from public.memberships x
    join public.memberships y using (constellation_id)
    where x.user_id = a and y.user_id = b
  )
$$;

create function private.connection_of(a uuid, b uuid) returns private.connections
language sql stable security definer set search_path = '' as $$
  select *
  from private.connections
  where least(asker, asked) = least(a, b) and greatest(asker, asked) = greatest(a, b)
$$;

-- Locks a room, so that whoever answers can judge what is there now, and before it the people who are about to enter:
-- one of them may just be deleting the account. Couples, people, rooms: everybody locks in this order.
create function private.hold_room(p_room uuid, p_people uuid[]) returns public.constellations
language plpgsql security definer set search_path = '' as $$
declare
  c public.constellations;
  person uuid;
begin
  if exists (select 1 from public.constellations where id = p_room and kind = 'couple') then
    perform private.lock('couples');
  end if;
  foreach person in array array(select unnest(p_people) order by 1) loop
    perform private.lock('person:' || person);
  end loop;
  select * into c from public.constellations where id = p_room for update;
  return c;
end $$;

create function private.is_full(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select count(*) >= case when max(room_kind) in ('couple', 'direct') then 2 else 20 end
  from public.memberships
  where constellation_id = p_room
$$;

create function public.constellation_code(p_constellation uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  found_code text;
begin
  perform 1 from public.constellations where id = p_constellation and kind <> 'direct' for update;
  if not found or not private.is_admin(p_constellation) then
    perform private.refuse('not_allowed', '42501');
  end if;
  -- the next code comes 30 s early, so that a fast clock never shows a dead one
  select code into found_code
  from public.join_codes
  where constellation_id = p_constellation and expires_at >= now() + interval '30 seconds'
  order by expires_at desc
  limit 1;
  while found_code is null loop
    insert into public.join_codes (code, constellation_id, expires_at)
    values (private.new_code(6), p_constellation, now() + interval '10 minutes')
    on conflict do nothing
    returning code into found_code;
  end loop;
  return found_code;
end $$;

-- First thing with 0, which refuses and makes parallel guesses wait; with 1 after a wrong code.
create function private.code_try(p_wrong int default 0) returns void
language plpgsql security definer set search_path = '' as $$
declare n int := private.rate('codes:' || auth.uid(), '10 minutes', p_wrong);
begin
  if p_wrong = 0 and n >= 10 then perform private.refuse('code_rate_limited'); end if;
end $$;

-- Where the caller stands with a code; a dead one counts as a wrong try.
create function private.code_standing(p_code text)
returns table (room uuid, kind text, standing text, request uuid) rows 1
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  perform private.code_try();
  return query
  select c.id, c.kind,
    case
      when m.id is not null then 'already'
      when q.id is not null then 'asked'
      -- a refusal holds for the code it was made with, also once it is off the asker's list
      when exists (
        select 1
        from private.join_requests r
        where r.constellation_id = c.id
          and r.user_id = me
          and r.code = j.code
          and r.answered_by is not null
          and r.state in ('declined', 'withdrawn')
      )
        then 'not_accepted'
      when c.kind = 'couple'
        and exists (
          select 1
          from public.memberships a
          join public.memberships b using (constellation_id)
          where a.user_id = me and a.room_kind = 'couple' and b.user_id <> me
        )
        then 'in_a_couple'
      when private.is_full(c.id) then 'full'
      else 'new'
    end,
    q.id
  from public.join_codes j
  join public.constellations c on c.id = j.constellation_id
  left join public.memberships m on m.constellation_id = c.id and m.user_id = me
  left join private.join_requests q on q.constellation_id = c.id
    and q.user_id = me
    and q.state = 'pending'
    and q.expires_at > now()
  where j.code = upper(p_code)
    and j.expires_at > now()
    and (
      m.id is not null
      or not exists (
        select 1
        from public.memberships d
        where d.constellation_id = c.id and d.is_admin and d.user_id = any (apart)
      )
    );
  if not found then perform private.code_try(1); end if;
end $$;

-- A couple room is known by the person in it.
create function private.host_of(p_room uuid, p_me uuid) returns public.profiles
language sql stable security definer set search_path = '' as $$
  select f.*
  from public.memberships m
  join public.profiles f on f.id = m.user_id
  where m.constellation_id = p_room
  order by m.user_id = p_me, m.joined_at
  limit 1
$$;

create function public.peek_join_code(p_code text)
returns table (kind text, name text, tone text, standing text, request_id uuid, circle uuid)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select s.kind, case s.kind when 'couple' then h.display_name else c.name end,
    case s.kind when 'couple' then h.hex_tone end, s.standing, case s.standing when 'asked' then s.request end,
    case s.standing when 'already' then s.room end
  from private.code_standing(p_code) s
  join public.constellations c on c.id = s.room
  cross join lateral private.host_of(s.room, me) h;
end $$;

-- Lets somebody in as `enter_room` does, and settles what was pending.
create function private.let_in(
  p_room uuid,
  p_user uuid,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean
) returns text
language plpgsql security definer set search_path = '' as $$
declare outcome text := private.enter_room(p_room, p_user, p_place, p_glow, p_activity, p_battery);
begin
  if outcome not in ('joined', 'already') then return outcome; end if;
  update private.join_requests
  set
    answered_by = case state when 'pending' then auth.uid() else answered_by end,
    answered_at = now(),
    state = case state when 'pending' then 'accepted' else 'withdrawn' end
  where constellation_id = p_room and user_id = p_user and state in ('pending', 'declined', 'expired');
  update private.invitations
  set state = 'accepted', answered_at = now()
  where constellation_id = p_room and to_user = p_user and state = 'open';
  if exists (select 1 from public.constellations where id = p_room and kind = 'couple')
    and private.is_full(p_room)
  then
    update private.join_requests
    set state = 'expired', answered_at = now()
    where constellation_id = p_room and state = 'pending';
    update private.invitations
    set state = 'closed', answered_at = now()
    where constellation_id = p_room and state = 'open';
  end if;
  return outcome;
end $$;

create function public.request_to_join(
  p_code text,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean
) returns table (outcome text, request_id uuid, circle uuid)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  s record;
  asked uuid;
  called text;
begin
  perform private.code_try();
  perform private.hold_room(constellation_id, array[me]) from public.join_codes where code = upper(p_code);
  select * into s from private.code_standing(p_code);
  if not found then return; end if;
  if s.standing not in ('new', 'asked') then
    return query select s.standing, null::uuid, case s.standing when 'already' then s.room end;
    return;
  end if;
  -- the new request takes their place on the list
  update private.join_requests
  set state = 'withdrawn'
  where constellation_id = s.room and user_id = me and state in ('declined', 'expired');
  called := case s.kind
    when 'couple' then (private.host_of(s.room, me)).display_name
    else (select name from public.constellations where id = s.room)
  end;
  insert into private.join_requests as q (
    constellation_id, user_id, code, name, place, glow, activity, battery, expires_at
  ) values (
    s.room, me, upper(p_code), called, coalesce(p_place, false), coalesce(p_glow, false), coalesce(p_activity, false),
    coalesce(p_battery, false), now() + interval '7 days'
  )
  on conflict (constellation_id, user_id) where state = 'pending' do update set
    code = excluded.code,
    name = excluded.name,
    place = excluded.place,
    glow = excluded.glow,
    activity = excluded.activity,
    battery = excluded.battery,
    expires_at = excluded.expires_at,
    woken_at = case when q.expires_at > now() then q.woken_at end
  returning id into asked;
  return query select 'requested', asked, null::uuid;
end $$;

create function public.withdraw_join_request(p_request uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.still_signed_in();
  update private.join_requests
  set state = 'withdrawn'
  where id = p_request and user_id = me and state <> 'accepted';
  if not found and exists (select 1 from private.join_requests where id = p_request and user_id = me) then
    perform private.refuse('already_in');
  end if;
end $$;

create function public.join_requests_to_me()
returns table (
  id uuid,
  constellation_id uuid,
  circle_name text,
  kind text,
  requester_name text,
  requester_tone text,
  created_at timestamptz,
  expires_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  return query
  select q.id, c.id, c.name, c.kind, f.display_name, f.hex_tone, q.created_at, q.expires_at
  from public.memberships m
  join private.join_requests q on q.constellation_id = m.constellation_id
    and q.state = 'pending'
    and q.expires_at > now()
    and q.user_id <> all (apart)
  join public.constellations c on c.id = m.constellation_id
  join public.profiles f on f.id = q.user_id
  where m.user_id = me and m.is_admin
  order by q.created_at, q.id;
end $$;

create function public.my_join_requests()
returns table (id uuid, kind text, name text, state text, expires_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select q.id, case c.kind when 'couple' then 'couple' else 'circle' end, q.name,
    case when q.state = 'pending' and q.expires_at <= now() then 'expired' else q.state end, q.expires_at
  from private.join_requests q
  join public.constellations c on c.id = q.constellation_id
  where q.user_id = me and q.state in ('pending', 'declined', 'expired')
  order by q.created_at desc, q.id;
end $$;

create function public.answer_join_request(p_request uuid, p_accept boolean)
returns table (outcome text, circle uuid)
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  q private.join_requests;
  room uuid;
  asker uuid;
  answer text := 'gone';
begin
  perform private.still_signed_in();
  select constellation_id, user_id into room, asker from private.join_requests where id = p_request;
  perform private.hold_room(room, array[asker]);
  select * into q from private.join_requests where id = p_request and state = 'pending' for update;
  if found and private.is_admin(room) and q.user_id <> all (private.apart_from(me)) then
    if q.expires_at <= now() then
      answer := 'expired';
    elsif p_accept then
      answer := private.let_in(room, q.user_id, q.place, q.glow, q.activity, q.battery);
      if answer = 'already' then answer := 'joined'; end if;
    else
      answer := 'declined';
    end if;
    if answer in ('expired', 'declined') then
      update private.join_requests set state = answer, answered_by = me, answered_at = now() where id = p_request;
    end if;
  elsif exists ( -- asked again, because the first answer was lost
    select 1
    from private.join_requests r
    where r.id = p_request
      and r.answered_by = me
      and case
        when p_accept then
          r.state = 'accepted'
          and exists (select 1 from public.memberships where constellation_id = room and user_id = asker)
        else r.state in ('declined', 'withdrawn')
      end
  )
  then
    answer := case when p_accept then 'joined' else 'declined' end;
  end if;
  return query select answer, case answer when 'joined' then room end;
end $$;

create function public.join_with_consent(
  p_code text,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean
) returns table (constellation_id uuid, already boolean)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  room uuid;
  ends timestamptz;
  answer text;
begin
  perform private.still_signed_in();
  select constellation_id, expires_at into room, ends
  from public.join_codes
  where code = upper(p_code) and expires_at > now() - interval '1 day';
  perform private.hold_room(room, array[me]);
  -- A refusal can't count as a try. So a code is known here only to those who belong to its room or are invited
  -- there, and guessing tells nothing.
  if room is null
    or not (
      private.is_member(room)
      or exists (
        select 1
        from private.invitations i
        where i.constellation_id = room and i.to_user = me and i.state = 'open' and i.expires_at > now()
      )
    )
  then
    perform private.refuse('no such code');
  end if;
  if ends <= now() then perform private.refuse('expired'); end if;
  answer := private.let_in(
    room, me, coalesce(p_place, false), coalesce(p_glow, false), coalesce(p_activity, false),
    coalesce(p_battery, false)
  );
  if answer not in ('joined', 'already') then
    perform private.refuse(
      case answer
        when 'full' then 'constellation_full'
        when 'in_a_couple' then 'already_in_a_couple'
        else 'no such code'
      end
    );
  end if;
  return query select room, answer = 'already';
end $$;

create function private.may_invite(p_room uuid, p_user uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select 1 from public.memberships where constellation_id = p_room and user_id = p_user and is_admin)
$$;

-- Whoever leaves a room, or no longer decides over it, no longer invites anybody into it.
create function private.uninvite() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' and new.is_admin then return null; end if;
  update private.invitations
  set state = 'closed', answered_at = now()
  where constellation_id = old.constellation_id and from_user = old.user_id and state = 'open';
  return null;
end $$;
create trigger invitations after delete or update of is_admin on public.memberships
  for each row execute function private.uninvite();

-- An invitation that lapsed is one without answered_at. It stays on its sender's list until it is withdrawn.
-- The cards in chats show how it went, also when the room is gone.
create function private.follow_invitation() returns trigger
language plpgsql security definer set search_path = '' as $$
declare now_state text := 'closed';
begin
  if tg_op = 'UPDATE' then now_state := new.state; end if;
  update public.messages set invite_state = now_state where invite_id = old.id and invite_state = 'open';
  return null;
end $$;
create trigger cards after update of state or delete on private.invitations
  for each row when (old.state = 'open') execute function private.follow_invitation();

create function public.add_member(p_constellation uuid, p_user uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c public.constellations;
  q private.join_requests;
  made uuid;
  chat uuid;
begin
  if not private.is_admin(p_constellation) then perform private.refuse('not_allowed', '42501'); end if;
  c := private.hold_room(p_constellation, array[me, p_user]);
  if c.kind is null or c.kind = 'direct' or not private.is_admin(c.id) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if exists (select 1 from public.memberships where constellation_id = c.id and user_id = p_user) then
    return null;
  end if;
  select * into q
  from private.join_requests
  where constellation_id = c.id and user_id = p_user and state = 'pending' and expires_at > now();
  if p_user = any (private.apart_from(me)) or not (q.id is not null or private.share_a_room(me, p_user)) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if private.is_full(c.id) then
    perform private.refuse(case c.kind when 'couple' then 'already_in_a_couple' else 'constellation_full' end);
  end if;
  if q.id is not null and private.let_in(c.id, p_user, q.place, q.glow, q.activity, q.battery) = 'joined' then
    return null;
  end if;

  update private.invitations
  set expires_at = now() + interval '7 days'
  where constellation_id = c.id and to_user = p_user and state = 'open' and expires_at > now()
  returning id into made;
  if found then return made; end if;
  -- an earlier one that lapsed leaves its sender's list
  update private.invitations
  set state = 'closed', answered_at = now()
  where constellation_id = c.id and to_user = p_user and state in ('open', 'closed') and answered_at is null;
  insert into private.invitations (constellation_id, from_user, to_user, expires_at)
  values (c.id, me, p_user, now() + interval '7 days')
  returning id into made;
  select id into chat
  from public.constellations
  where id = (private.connection_of(me, p_user)).constellation_id
  for key share;
  insert into public.messages (
    constellation_id, sender_member_id, kind, body, invite_id, invite_kind, invite_from, invite_to, invite_circle,
    invite_circle_name, invite_state
  )
  select chat, m.id, 'card',
    case c.kind when 'couple' then 'Invitation to a couples room' else 'Invitation to ' || c.name end, made,
    case c.kind when 'couple' then 'couple' else 'circle' end, me, p_user, c.id,
    case when c.kind <> 'couple' then c.name end, 'open'
  from public.memberships m
  where m.constellation_id = chat and m.user_id = me;
  return made;
end $$;

create function public.my_invitations()
returns table (
  id uuid,
  constellation_id uuid,
  name text,
  kind text,
  invited_by_name text,
  expires_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  return query
  select i.id, c.id, c.name, c.kind, f.display_name, i.expires_at
  from private.invitations i
  join public.constellations c on c.id = i.constellation_id
  join public.profiles f on f.id = i.from_user
  where i.to_user = me and i.state = 'open' and i.expires_at > now() and i.from_user <> all (apart)
  order by i.created_at, i.id;
end $$;

create function public.my_sent_invitations()
returns table (
  id uuid,
  constellation_id uuid,
  kind text,
  invitee_name text,
  expires_at timestamptz,
  state text
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select i.id, c.id, c.kind, f.display_name, i.expires_at,
    case when i.expires_at > now() then 'pending' else 'expired' end
  from private.invitations i
  join public.constellations c on c.id = i.constellation_id
  join public.profiles f on f.id = i.to_user
  where i.from_user = me and i.state in ('open', 'closed') and i.answered_at is null
  order by i.created_at desc, i.id;
end $$;

create function public.answer_invitation(p_invitation uuid, p_accept boolean)
returns table (outcome text, circle uuid)
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  i private.invitations;
  c public.constellations;
  room uuid;
  answer text := 'gone';
begin
  perform private.still_signed_in();
  select constellation_id into room from private.invitations where id = p_invitation and to_user = me;
  c := private.hold_room(room, array[me]);
  select * into i from private.invitations where id = p_invitation and to_user = me for update;
  if i.state = 'withdrawn' then
    answer := 'withdrawn';
  elsif p_accept and i.state = 'accepted' and private.is_member(room) then
    answer := 'joined'; -- asked again, because the first answer was lost
  elsif i.state in ('open', 'closed') and i.answered_at is null and i.expires_at <= now() then
    answer := 'expired';
    update private.invitations set state = 'closed' where id = i.id;
  elsif i.state = 'open' and p_accept and private.may_invite(room, i.from_user) then
    answer := private.let_in(room, me, c.share_place, c.share_glow, c.share_activity, c.share_battery);
    answer := case answer
      when 'already' then 'joined'
      when 'in_a_couple' then 'already_in_a_couple'
      else answer
    end;
  elsif i.state in ('open', 'declined') and not p_accept then
    answer := 'declined';
    update private.invitations set state = 'declined', answered_at = now() where id = i.id;
  end if;
  return query select answer, case answer when 'joined' then room end;
end $$;

create function public.withdraw_invitation(p_invitation uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.still_signed_in();
  update private.invitations
  set state = 'withdrawn', answered_at = now()
  where id = p_invitation and from_user = me and state in ('open', 'closed') and answered_at is null;
  if not found then perform private.refuse('not_open'); end if;
end $$;

create function public.shuffle_personal_code() returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  made text;
begin
  perform private.still_signed_in();
  loop
    made := private.new_code(8);
    begin
      insert into private.personal_codes (user_id, code)
      values (me, made)
      on conflict (user_id) do update set code = excluded.code;
      return made;
    exception when unique_violation then
      null; -- somebody has it
    end;
  end loop;
end $$;

create function public.my_personal_code() returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  mine text;
begin
  perform private.lock('person:' || me);
  select code into mine from private.personal_codes where user_id = me;
  return coalesce(mine, public.shuffle_personal_code());
end $$;

create function public.set_personal_code_counted(p_code text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  wanted text := upper(p_code);
begin
  perform private.still_signed_in();
  perform private.code_try();
  if coalesce(wanted !~ '^[A-Z0-9]{6,12}$', true) then perform private.refuse('code_format'); end if;
  begin
    insert into private.personal_codes (user_id, code)
    values (me, wanted)
    on conflict (user_id) do update set code = excluded.code;
    return wanted;
  exception when unique_violation then
    null;
  end;
  perform private.code_try(1); -- a taken code is a code found
  return 'taken';
end $$;

create function private.open_chat(p_connection uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  c private.connections;
  room uuid;
begin
  select * into c from private.connections where id = p_connection;
  insert into public.constellations (kind, share_place, share_glow, share_activity, share_battery)
  values ('direct', false, true, true, false)
  returning id into room;
  perform private.enter_room(room, c.asker, false, true, true, false);
  perform private.enter_room(room, c.asked, false, true, true, false);
  update private.connections set accepted = true, constellation_id = room where id = c.id;
  return room;
end $$;

-- Requested, connected, already; null when one has blocked the other.
create function private.ask_to_connect(p_me uuid, p_user uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare c private.connections;
begin
  perform private.lock_pair(p_me, p_user);
  if p_user = any (private.apart_from(p_me)) then return null; end if;
  c := private.connection_of(p_me, p_user);
  if c.accepted then return 'already'; end if;
  if c.asker = p_user then
    perform private.open_chat(c.id);
    return 'connected';
  end if;
  if c.id is null then insert into private.connections (asker, asked) values (p_me, p_user); end if;
  return 'requested';
end $$;

create function public.peek_personal_code(p_code text)
returns table (display_name text, hex_tone text, standing text)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  perform private.code_try();
  return query
  select f.display_name, f.hex_tone,
    case
      when f.id = me then 'you'
      when c.accepted then 'connected'
      when c.asker = me then 'asked'
      when c.asker = f.id then 'asked_you'
      else 'new'
    end
  from private.personal_codes p
  join public.profiles f on f.id = p.user_id
  left join private.connections c on least(c.asker, c.asked) = least(me, f.id)
    and greatest(c.asker, c.asked) = greatest(me, f.id)
  where p.code = upper(p_code) and f.id <> all (apart);
  if not found then perform private.code_try(1); end if;
end $$;

create function public.request_connection_counted(p_code text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  owner uuid;
  answer text;
begin
  perform private.code_try();
  select user_id into owner from private.personal_codes where code = upper(p_code);
  if owner = me then return 'self'; end if;
  if owner is not null then answer := private.ask_to_connect(me, owner); end if;
  if answer is null then perform private.code_try(1); end if;
  return answer;
end $$;

create function public.request_connection_member(p_user uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if p_user = me then perform private.refuse('that_is_you'); end if;
  if not private.share_a_room(me, p_user) then perform private.refuse('not_allowed', '42501'); end if;
  return coalesce(private.ask_to_connect(me, p_user), 'requested'); -- a block must not show
end $$;

create function public.my_connections()
returns table (
  connection_id uuid,
  other_user uuid,
  display_name text,
  hex_tone text,
  status text,
  incoming boolean,
  constellation_id uuid,
  member_id uuid
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  return query
  select c.id, f.id, f.display_name, f.hex_tone, case when c.accepted then 'accepted' else 'pending' end,
    c.asked = me, c.constellation_id, m.id
  from private.connections c
  join public.profiles f on f.id = case c.asker when me then c.asked else c.asker end
  left join public.memberships m on m.constellation_id = c.constellation_id and m.user_id = me
  where (c.asker = me or c.asked = me) and (c.accepted or f.id <> all (apart))
  order by c.created_at desc, c.id;
end $$;

create function public.respond_connection(p_conn uuid, p_accept boolean) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c private.connections;
begin
  perform private.still_signed_in();
  select * into c from private.connections where id = p_conn;
  if not found then return null; end if; -- withdrawn, or declined before
  if c.asked <> me then perform private.refuse('not_allowed', '42501'); end if;
  perform private.lock_pair(c.asker, c.asked);
  select * into c from private.connections where id = p_conn;
  if c.accepted then return case when p_accept then c.constellation_id end; end if;
  if c.id is not null and p_accept then return private.open_chat(c.id); end if;
  delete from private.connections where id = c.id;
  return null;
end $$;

-- The API's own 8 s are too short for a chat of years.
create function public.remove_connection(p_conn uuid) returns void
language plpgsql security definer set search_path = '' set statement_timeout = '2min' as $$
declare
  me uuid := private.me();
  c private.connections;
begin
  perform private.still_signed_in();
  select * into c from private.connections where id = p_conn and me in (asker, asked);
  if not found then return; end if;
  perform private.lock_pair(c.asker, c.asked);
  select * into c from private.connections where id = p_conn;
  perform private.exit_room(c.constellation_id, me);
  delete from private.connections where id = p_conn;
end $$;

-- Whoever was asked can have said yes meanwhile, and then the two have a chat, which stays.
create function public.withdraw_connection(p_conn uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c private.connections;
begin
  perform private.still_signed_in();
  select * into c from private.connections where id = p_conn and asker = me;
  if not found then return; end if;
  perform private.lock_pair(c.asker, c.asked);
  delete from private.connections where id = p_conn and not accepted;
end $$;

-- Closes what is pending between the two; shared rooms and their chat stay.
create function private.on_block() returns trigger
language plpgsql security definer set search_path = '' as $$
declare pair uuid[] := array[new.blocker_id, new.blocked_id];
begin
  perform 1
  from public.constellations
  where id in (
    select constellation_id from private.join_requests where user_id = any (pair) and state = 'pending'
    union
    select constellation_id
    from private.invitations
    where to_user = any (pair) and from_user = any (pair) and state = 'open'
  )
  order by id
  for update;
  update private.join_requests q
  set state = case q.user_id when new.blocker_id then 'withdrawn' else 'expired' end
  from public.memberships d
  where q.user_id = any (pair)
    and q.state = 'pending'
    and d.constellation_id = q.constellation_id
    and d.is_admin
    and d.user_id = any (pair);
  update private.invitations
  set state = 'closed', answered_at = now()
  where to_user = any (pair) and from_user = any (pair) and state = 'open';
  delete from private.connections
  where least(asker, asked) = least(new.blocker_id, new.blocked_id)
    and greatest(asker, asked) = greatest(new.blocker_id, new.blocked_id)
    and not accepted;
  delete from public.movement_watches w
  using public.memberships m
  where m.user_id = any (pair) and w.subject_member_id = m.id and w.watcher_id = any (pair);
  return null;
end $$;
create trigger apart after insert on public.blocks for each row execute function private.on_block();

create function private.sweep_people() returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.join_codes where expires_at < now() - interval '1 day';
  update private.join_requests
  set state = 'expired'
  where id in (
    select id from private.join_requests where state = 'pending' and expires_at <= now() for update skip locked
  );
  update private.invitations
  set state = 'closed'
  where id in (
    select id from private.invitations where state = 'open' and expires_at <= now() for update skip locked
  );
  delete from private.join_requests where expires_at < now() - interval '30 days';
  delete from private.invitations where expires_at < now() - interval '30 days';
end $$;

grant execute on function
  public.constellation_code(uuid),
  public.peek_join_code(text),
  public.request_to_join(text, boolean, boolean, boolean, boolean),
  public.withdraw_join_request(uuid),
  public.join_requests_to_me(),
  public.my_join_requests(),
  public.answer_join_request(uuid, boolean),
  public.join_with_consent(text, boolean, boolean, boolean, boolean),
  public.add_member(uuid, uuid),
  public.my_invitations(),
  public.my_sent_invitations(),
  public.answer_invitation(uuid, boolean),
  public.withdraw_invitation(uuid),
  public.my_personal_code(),
  public.shuffle_personal_code(),
  public.set_personal_code_counted(text),
  public.peek_personal_code(text),
  public.request_connection_counted(text),
  public.request_connection_member(uuid),
  public.my_connections(),
  public.respond_connection(uuid, boolean),
  public.remove_connection(uuid),
  public.withdraw_connection(uuid)
to authenticated;
