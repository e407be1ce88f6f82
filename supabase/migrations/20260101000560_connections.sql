-- The code by which others find a person.
create table private.personal_codes (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  code text not null unique check (code ~ '^[A-Z0-9]{6,12}$')
);
alter table private.personal_codes enable row level security;

-- Gives the caller a new code. The old one finds nobody any more.
create function public.shuffle_personal_code() returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  made text;
begin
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

-- The code by which others find the caller, made when it is first asked for.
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

-- Gives the caller a code of their own choice. Taken ones count as guesses.
create function public.set_personal_code_counted(p_code text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  wanted text := upper(p_code);
begin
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

-- Whoever is asked for a chat hears of it at once, and both when that comes to nothing.
create function private.on_connection() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell(
    array[coalesce(new.asker, old.asker), coalesce(new.asked, old.asked)], 'rooms', 'rooms_changed'
  );
  return null;
end $$;
create trigger told after insert or delete on private.connections
  for each row execute function private.on_connection();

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

-- Whose code it is, and where the caller stands with them.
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

-- Asks the owner of a code for a direct chat. Wrong codes count as guesses.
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

-- Asks somebody who shares a room with the caller for a direct chat.
create function public.request_connection_member(p_user uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if p_user = me then perform private.refuse('that_is_you'); end if;
  if not private.share_a_room(me, p_user) then perform private.refuse('not_allowed', '42501'); end if;
  return coalesce(private.ask_to_connect(me, p_user), 'requested'); -- a block must not show
end $$;

-- People with whom the caller has a direct chat, and those who asked or were asked for one.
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

-- For whoever was asked. Answers the chat after a yes.
create function public.respond_connection(p_conn uuid, p_accept boolean) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c private.connections;
begin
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

-- Ends a direct chat for both, with all that was said. The API's own 8 s are too short for a chat of years.
create function public.remove_connection(p_conn uuid) returns void
language plpgsql security definer set search_path = '' set statement_timeout = '2min' as $$
declare
  me uuid := private.me();
  c private.connections;
begin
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

grant execute on function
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
