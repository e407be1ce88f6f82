-- A room: a circle of friends or family, a couple, or the direct chat of two people.
create table public.constellations (
  id uuid primary key default gen_random_uuid(),
  name text not null default '' check (char_length(name) <= 40),
  kind text not null check (kind in ('friends', 'family', 'couple', 'direct')),
  disappear_seconds int check (disappear_seconds in (86400, 604800, 7776000)),
  created_by uuid references public.profiles (id) on delete set null,
  inherited boolean not null default false, -- by whoever stands in `created_by`, after those before have left
  -- what people who come by invitation start with
  share_place boolean not null,
  share_glow boolean not null,
  share_activity boolean not null,
  share_battery boolean not null,
  created_at timestamptz not null default now()
);

-- Who is in which room, what they decide there and what of themselves they show there.
create table public.memberships (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  room_kind text not null,
  role text not null default 'member' check (role in ('host', 'member')),
  is_admin boolean not null default false,
  joined_at timestamptz not null default clock_timestamp(),
  share_place boolean not null,
  share_glow boolean not null,
  share_activity boolean not null,
  share_battery boolean not null,
  share_photo boolean not null,
  share_exact boolean not null default false,
  battery_when_low boolean not null default false,
  blur_at_home boolean not null default false,
  keep_history boolean not null default true,
  unique (constellation_id, user_id)
);
create index memberships_user on public.memberships (user_id, constellation_id);
create unique index memberships_one_couple on public.memberships (user_id) where room_kind = 'couple';

-- Who wants nothing from whom.
create table public.blocks (
  blocker_id uuid not null references public.profiles (id) on delete cascade,
  blocked_id uuid not null references public.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  primary key (blocker_id, blocked_id),
  check (blocker_id <> blocked_id)
);
create index blocks_blocked on public.blocks (blocked_id);

-- Every room that a person was ever in. It finds that person's files.
create table private.past_rooms (
  user_id uuid not null references public.profiles (id) on delete cascade,
  constellation_id uuid not null,
  primary key (user_id, constellation_id)
);
alter table private.past_rooms enable row level security;

-- Two people who chat directly, or one who asked the other to.
create table private.connections (
  id uuid primary key default gen_random_uuid(),
  asker uuid not null references public.profiles (id) on delete cascade,
  asked uuid not null references public.profiles (id) on delete cascade,
  accepted boolean not null default false,
  constellation_id uuid unique references public.constellations (id) on delete cascade,
  created_at timestamptz not null default now(),
  check (asker <> asked),
  check (accepted = (constellation_id is not null))
);
create unique index connections_pair on private.connections (least(asker, asked), greatest(asker, asked));
create index connections_asker on private.connections (asker);
create index connections_asked on private.connections (asked);
alter table private.connections enable row level security;

create function private.my_rooms() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(constellation_id), '{}') from public.memberships where user_id = (select private.caller())
$$;

create function private.my_room_keys() returns text[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(constellation_id::text), '{}') from public.memberships where user_id = (select private.caller())
$$;

-- The caller's rooms as {room id: joined_at}.
create function private.my_rooms_since() returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_object_agg(constellation_id, joined_at), '{}')
  from public.memberships
  where user_id = (select private.caller())
$$;

create function private.my_members() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(id), '{}') from public.memberships where user_id = (select private.caller())
$$;

-- Whom somebody has blocked, and who has blocked them.
create function private.apart_from(p_user uuid) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(x), '{}')
  from (
    select blocked_id x from public.blocks where blocker_id = p_user
    union select blocker_id from public.blocks where blocked_id = p_user
  ) b
$$;

create function private.my_apart() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select private.apart_from(auth.uid())
$$;

-- Whose profile the caller may read.
create function private.my_people() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(x), '{}')
  from (
    select private.caller() x
    union
    select b.user_id
    from public.memberships a
    join public.memberships b using (constellation_id)
    where a.user_id = (select private.caller())
    union
    select asker from private.connections where asked = (select private.caller())
  ) p
$$;

create function private.is_member(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select 1 from public.memberships where user_id = auth.uid() and constellation_id = p_room)
$$;

create function private.is_admin(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select 1 from public.memberships where user_id = auth.uid() and constellation_id = p_room and is_admin
  )
$$;

-- The other members, without those who are apart from this person by a block.
create function private.others_in(p_room uuid, p_user uuid) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(user_id order by joined_at), '{}')
  from public.memberships
  where constellation_id = p_room and user_id <> p_user and user_id <> all (private.apart_from(p_user))
$$;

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

create function private.tell_room(p_room uuid, p_family text, p_event text) returns void
language sql security definer set search_path = '' as $$
  select private.tell(
    array(select user_id from public.memberships where constellation_id = p_room),
    p_family || ':' || p_room,
    p_event
  )
$$;

-- Who was removed can't read the room any more, so people hear of their own memberships; of a couple, both hear.
create function private.on_membership() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell(
    array(
      select coalesce(new.user_id, old.user_id)
      union
      select user_id
      from public.memberships
      where constellation_id = coalesce(new.constellation_id, old.constellation_id) and room_kind = 'couple'
    ),
    'rooms',
    'rooms_changed'
  );
  return null;
end $$;
create trigger belongs after insert or delete or update of is_admin on public.memberships
  for each row execute function private.on_membership();

create function private.on_room() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell(
    array(select user_id from public.memberships where constellation_id = new.id),
    'rooms',
    'rooms_changed'
  );
  return null;
end $$;
create trigger changes after update of name, disappear_seconds on public.constellations
  for each row execute function private.on_room();

grant execute on function
  private.my_rooms(),
  private.my_room_keys(),
  private.my_rooms_since(),
  private.my_members(),
  private.my_apart(),
  private.my_people(),
  private.is_member(uuid)
to authenticated;

create function private.is_full(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select count(*) >= case when max(room_kind) in ('couple', 'direct') then 2 else 20 end
  from public.memberships
  where constellation_id = p_room
$$;

-- Answers joined, already, full, in_a_couple or gone.
create function private.enter_room(
  p_room uuid,
  p_user uuid,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean,
  p_host boolean default false
) returns text
language plpgsql security definer set search_path = '' as $$
declare
  r public.constellations;
  old uuid;
begin
  select * into r from public.constellations where id = p_room;
  if r.kind = 'couple' then perform private.lock('couples'); end if;
  select * into r from public.constellations where id = p_room for update;
  if not found then return 'gone'; end if;
  if exists (select 1 from public.memberships where constellation_id = p_room and user_id = p_user) then
    return 'already';
  end if;
  if private.is_full(p_room) then return 'full'; end if;
  if r.kind = 'couple' then
    select constellation_id into old from public.memberships where user_id = p_user and room_kind = 'couple';
    if (select count(*) from public.memberships where constellation_id = old) > 1 then
      return 'in_a_couple';
    end if;
    delete from public.constellations where id = old; -- an own couple room without a partner gives way
  end if;
  insert into public.memberships (
    constellation_id, user_id, room_kind, role, is_admin, share_place, share_glow, share_activity, share_battery,
    share_photo
  ) values (
    p_room, p_user, r.kind, case when p_host then 'host' else 'member' end,
    p_host or r.kind in ('couple', 'direct'), p_place, p_glow, p_activity, p_battery, r.kind <> 'direct'
  );
  insert into private.past_rooms values (p_user, p_room) on conflict do nothing;
  perform private.tell_room(p_room, 'beacon', 'beacon_changed');
  return 'joined';
end $$;

create function private.exit_room(p_room uuid, p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  k text;
  heir public.memberships;
begin
  select kind into k from public.constellations where id = p_room for update;
  delete from public.memberships where constellation_id = p_room and user_id = p_user;
  if not found then return; end if;
  select * into heir from public.memberships where constellation_id = p_room order by joined_at, id limit 1;
  if k in ('couple', 'direct') or heir.id is null then
    delete from public.constellations where id = p_room;
    return;
  end if;
  update public.constellations
  set created_by = heir.user_id, inherited = true
  where id = p_room and created_by = p_user;
  if found or not exists (select 1 from public.memberships where constellation_id = p_room and is_admin) then
    update public.memberships set is_admin = true, role = 'host' where id = heir.id;
  end if;
  perform private.tell_room(p_room, 'beacon', 'beacon_changed');
end $$;

alter table public.profiles enable row level security;
grant
  select (id, display_name, hex_tone, photo_path),
  insert (id, display_name),
  update (photo_path)
on public.profiles to authenticated;

create policy "people read who shares a room with them or asks to connect" on public.profiles
  for select to authenticated using (id = any ((select private.my_people())::uuid[]));

create policy "people make their own profile" on public.profiles
  for insert to authenticated with check (id = (select auth.uid()));

create policy "people change their own profile" on public.profiles
  for update to authenticated using (id = (select auth.uid()));

alter table public.constellations enable row level security;
grant select (id, name, kind, disappear_seconds) on public.constellations to authenticated;

create policy "members read their rooms" on public.constellations
  for select to authenticated using (id = any ((select private.my_rooms())::uuid[]));

alter table public.memberships enable row level security;
grant
  select,
  update (
    share_place, share_glow, share_activity, share_battery, battery_when_low, share_photo, share_exact,
    blur_at_home, keep_history
  )
on public.memberships to authenticated;

create policy "members read who is in their rooms" on public.memberships
  for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));

create policy "members choose what they share" on public.memberships
  for update to authenticated using (user_id = (select auth.uid()));

alter table public.blocks enable row level security;
grant select (blocked_id), insert (blocker_id, blocked_id), delete on public.blocks to authenticated;

create policy "people keep their own blocks" on public.blocks
  for all to authenticated using (blocker_id = (select auth.uid()));

-- Blocking somebody twice is no failure.
create function private.block_once() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- for the policy to refuse, whether there is such a block or not
  if new.blocker_id is distinct from auth.uid() then return new; end if;
  -- before the locks, which everybody's blocks wait for, and again once nobody else can be making it
  if exists (select 1 from public.blocks where blocker_id = new.blocker_id and blocked_id = new.blocked_id) then
    return null;
  end if;
  -- one request may name thousands, and a server has room for so many locks
  if not exists (select 1 from public.profiles where id = new.blocked_id) then return null; end if;
  if private.rate('blocks:' || new.blocker_id, interval '1 hour') > 100 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  perform private.lock('couples');
  perform private.lock_pair(new.blocker_id, new.blocked_id); -- for what on_block closes
  if exists (select 1 from public.blocks where blocker_id = new.blocker_id and blocked_id = new.blocked_id) then
    return null;
  end if;
  return new;
end $$;
create trigger once before insert on public.blocks for each row execute function private.block_once();

create function private.room_name(p_name text) returns text
language plpgsql immutable set search_path = '' as $$
declare trimmed text := btrim(coalesce(p_name, ''), E' \t\n\r');
begin
  if char_length(trimmed) not between 1 and 40 or not private.is_name(trimmed) then
    perform private.refuse('name_length');
  end if;
  return trimmed;
end $$;

-- Makes a circle or a couple's room with the caller in it, and answers the code that lets others in. The same id can
-- be asked for again when an answer was lost.
create function public.create_constellation(
  p_name text,
  p_kind text,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean,
  p_id uuid default gen_random_uuid()
) returns table (constellation_id uuid, code text)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  room_name text := private.room_name(p_name);
begin
  if coalesce(p_kind not in ('friends', 'family', 'couple'), true) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if (select count(*) from public.memberships m where m.user_id = me and m.constellation_id <> p_id) >= 200 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  if p_kind = 'couple' then perform private.lock('couples'); end if;
  perform private.lock('person:' || me); -- an account deleted meanwhile would leave a room with nobody in it
  -- Asked again, because the first answer was lost. A room that is gone doesn't come back: its files are still being
  -- removed.
  if exists (select 1 from public.constellations c where c.id = p_id)
    or exists (select 1 from private.past_rooms p where p.user_id = me and p.constellation_id = p_id)
  then
    return query select p_id, public.constellation_code(p_id);
    return;
  end if;
  if p_kind = 'couple'
    and exists (select 1 from public.memberships m where m.user_id = me and m.room_kind = 'couple')
  then
    perform private.refuse('already_in_a_couple');
  end if;
  insert into public.constellations (
    id, name, kind, created_by, share_place, share_glow, share_activity, share_battery
  ) values (
    p_id, room_name, p_kind, me, coalesce(p_place, false), coalesce(p_glow, false), coalesce(p_activity, false),
    coalesce(p_battery, false)
  );
  perform private.enter_room(
    p_id, me, coalesce(p_place, false), coalesce(p_glow, false), coalesce(p_activity, false),
    coalesce(p_battery, false), true
  );
  return query select p_id, public.constellation_code(p_id);
end $$;

-- For admins, and the two of a couple. Answers the name as it is stored.
create function public.rename_constellation(p_constellation uuid, p_name text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  stored text;
begin
  if not private.is_admin(p_constellation) then perform private.refuse('not_allowed', '42501'); end if;
  update public.constellations
  set name = private.room_name(p_name)
  where id = p_constellation and kind <> 'direct'
  returning name into stored;
  if stored is null then perform private.refuse('not_allowed', '42501'); end if;
  return stored;
end $$;

-- Who is in a room of the caller's, in the order in which they joined.
create function public.constellation_members(p_constellation uuid)
returns table (
  member_id uuid,
  user_id uuid,
  display_name text,
  hex_tone text,
  role text,
  is_self boolean,
  is_admin boolean,
  is_creator boolean,
  has_started boolean
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  if not private.is_member(p_constellation) then return; end if;
  return query
  select m.id, m.user_id, f.display_name, f.hex_tone, m.role, m.user_id = me, m.is_admin,
    m.user_id is not distinct from c.created_by, m.user_id is not distinct from c.created_by and not c.inherited
  from public.memberships m
  join public.profiles f on f.id = m.user_id
  join public.constellations c on c.id = m.constellation_id
  where m.constellation_id = p_constellation
  order by m.joined_at, m.id;
end $$;

-- The same for apps that know nothing of admins.
create function public.constellation_people(p_constellation uuid)
returns table (
  member_id uuid,
  user_id uuid,
  display_name text,
  hex_tone text,
  role text,
  is_self boolean
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
begin
  return query
  select m.member_id, m.user_id, m.display_name, m.hex_tone, m.role, m.is_self
  from public.constellation_members(p_constellation) m;
end $$;

-- The membership, when the caller is an admin who may decide over it; null when it is gone. For whoever isn't in the
-- room any more all are gone, or a refusal would tell them who is still there.
create function private.governed(p_member uuid) returns public.memberships
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  m public.memberships;
  c public.constellations;
begin
  select * into m from public.memberships where id = p_member;
  select * into c from public.constellations where id = m.constellation_id for update;
  select * into m from public.memberships where id = p_member;
  if m.id is null or not private.is_member(c.id) then return null; end if;
  if c.kind not in ('friends', 'family')
    or not private.is_admin(c.id)
    or m.user_id = me
    or m.user_id is not distinct from c.created_by
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  return m;
end $$;

-- For admins of a circle, over everybody but its creator.
create function public.remove_member(p_member uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare m public.memberships := private.governed(p_member);
begin
  perform private.exit_room(m.constellation_id, m.user_id);
end $$;

create function public.set_admin(p_member uuid, p_admin boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare m public.memberships := private.governed(p_member);
begin
  if m.id is null then perform private.refuse('not_allowed', '42501'); end if;
  update public.memberships set is_admin = coalesce(p_admin, false) where id = m.id;
end $$;

-- A room for two ends for both. A circle goes on, with the next admin if need be. The API's own 8 s are too short
-- for a chat of years.
create function public.leave_constellation(p_constellation uuid) returns void
language plpgsql security definer set search_path = '' set statement_timeout = '2min' as $$
declare me uuid := private.me();
begin
  perform private.exit_room(p_constellation, me);
end $$;

grant execute on function
  public.create_constellation(text, text, boolean, boolean, boolean, boolean, uuid),
  public.rename_constellation(uuid, text),
  public.constellation_members(uuid),
  public.constellation_people(uuid),
  public.remove_member(uuid),
  public.set_admin(uuid, boolean),
  public.leave_constellation(uuid)
to authenticated;
