-- Codes that let somebody ask to join a room.
create table public.join_codes (
  code text primary key,
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  created_at timestamptz not null default now(),
  expires_at timestamptz not null
);
create index join_codes_room on public.join_codes (constellation_id, expires_at desc);
create index join_codes_end on public.join_codes (expires_at);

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
create index join_requests_end on private.join_requests (expires_at);
alter table private.join_requests enable row level security;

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

-- The code by which others ask to join now. It changes every ten minutes.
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

-- What a code leads to, and where the caller stands with it.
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

-- Asks a room's admins, with what the caller would share there. Asking again renews the request.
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

-- Takes a request off the caller's list, an answered one too.
create function public.withdraw_join_request(p_request uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  update private.join_requests
  set state = 'withdrawn'
  where id = p_request and user_id = me and state <> 'accepted';
  if not found and exists (select 1 from private.join_requests where id = p_request and user_id = me) then
    perform private.refuse('already_in');
  end if;
end $$;

-- Who waits for an answer of the caller's, as an admin.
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

-- What the caller asked for and isn't in yet.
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

-- For admins. Answers how it ended, for somebody else can have been faster.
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

-- Enters by code at once. Only whoever is invited may, or is in the room already.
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

grant execute on function
  public.constellation_code(uuid),
  public.peek_join_code(text),
  public.request_to_join(text, boolean, boolean, boolean, boolean),
  public.withdraw_join_request(uuid),
  public.join_requests_to_me(),
  public.my_join_requests(),
  public.answer_join_request(uuid, boolean),
  public.join_with_consent(text, boolean, boolean, boolean, boolean)
to authenticated;

create function private.sweep_people() returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.join_codes where expires_at < now() - interval '1 day';
  update private.join_requests
  set state = 'expired'
  where id in (
    select id from private.join_requests where state = 'pending' and expires_at <= now() for update skip locked
  );
  delete from private.join_requests where expires_at < now() - interval '30 days';
end $$;
