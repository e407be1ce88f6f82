-- Who talks with whom while they play. Phones are linked directly; the server says who is there, and passes on what
-- they need to find one another. A voice belongs to a game, or to a room whose members do something else together.
create table private.game_voice (
  game uuid not null,
  user_id uuid not null references public.profiles (id) on delete cascade,
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  joined_at timestamptz not null default clock_timestamp(),
  heard_at timestamptz not null default clock_timestamp(), -- phones check in every ten seconds
  gone boolean not null default false,
  primary key (game, user_id)
);
create index game_voice_user on private.game_voice (user_id);
create index game_voice_room on private.game_voice (constellation_id);
alter table private.game_voice enable row level security;

-- The room that a voice is open in for the caller. Games of circles and of couples and rooms are looked for alike,
-- whatever the phone calls them. It closes ten minutes after the end of a game.
create function private.voice_room(p_game uuid, p_refuse_over boolean) returns uuid
language plpgsql stable security definer set search_path = '' as $$
declare
  room uuid;
  over_at timestamptz;
begin
  select constellation_id, case when status not in ('open', 'active') then updated_at end into room, over_at
  from (
    select constellation_id, status, updated_at from public.circle_games where id = p_game
    union all
    select constellation_id, status, updated_at from public.couple_games where id = p_game
    union all
    select id, 'active', null from public.constellations where id = p_game
  ) g;
  if not private.is_member(room) or over_at < (private.my_rooms_since() ->> room::text)::timestamptz then
    perform private.refuse('no_such_game');
  end if;
  if p_refuse_over and over_at < now() - interval '10 minutes' then perform private.refuse('voice_over'); end if;
  return room;
end $$;

-- Who is in a voice, first come first, for somebody who may be apart from some of them.
create function private.voices(p_game uuid, p_user uuid) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(user_id order by joined_at), '{}')
  from private.game_voice
  where game = p_game
    and not gone
    and heard_at > clock_timestamp() - interval '30 seconds'
    and user_id <> all (private.apart_from(p_user))
$$;

-- Takes a seat, and keeps it when called again. Answers who has one.
create function public.join_game_voice(p_scope text, p_game uuid) returns uuid[]
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid := private.voice_room(p_game, true);
begin
  if private.is_dark(me) then perform private.refuse('dark'); end if;
  perform 1 from public.constellations where id = room for key share;
  if not private.is_member(room) then perform private.refuse('no_such_game'); end if; -- left meanwhile
  insert into private.game_voice as v (game, user_id, constellation_id)
  values (p_game, me, room)
  on conflict (game, user_id) do update set
    joined_at = case
      when v.gone or v.heard_at < clock_timestamp() - interval '30 seconds' then excluded.joined_at
      else v.joined_at
    end,
    heard_at = excluded.heard_at, gone = false;
  return private.voices(p_game, me);
end $$;

create function public.leave_game_voice(p_scope text, p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update private.game_voice
  set gone = true, heard_at = clock_timestamp()
  where game = p_game and user_id = private.me() and not gone;
end $$;

create function public.game_voice_heard(p_scope text, p_game uuid) returns uuid[]
language plpgsql stable security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.voice_room(p_game, false);
  return private.voices(p_game, me);
end $$;

-- From somebody in a voice to one or all of the others in it. Also for a moment after leaving, because a phone's "bye"
-- and its leaving go out together.
create function public.relay_game_voice(p_scope text, p_game uuid, p_to uuid, p_payload jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if jsonb_typeof(p_payload) is distinct from 'object'
    or octet_length(p_payload::text) > 65536
    or coalesce(p_payload ->> 'kind' not in ('hello', 'hi', 'bye', 'talk', 'offer', 'answer', 'ice'), true)
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if not exists (
    select 1
    from private.game_voice
    where game = p_game and user_id = me and heard_at > clock_timestamp() - interval '30 seconds'
  )
  then
    perform private.refuse('no_such_game');
  end if;
  perform private.tell(
    array(select u from unnest(private.voices(p_game, me)) u where u <> me and (p_to is null or u = p_to)),
    'gvoice:' || p_game, 'voice', p_payload || jsonb_build_object('sender', me)
  );
end $$;

grant execute on function
  public.join_game_voice(text, uuid),
  public.leave_game_voice(text, uuid),
  public.game_voice_heard(text, uuid),
  public.relay_game_voice(text, uuid, uuid, jsonb)
to authenticated;

-- Lets one person's phone drop its link to another's, which would go on without the server.
create function private.part_voices(p_game uuid, p_from uuid, p_to uuid[]) returns void
language sql security definer set search_path = '' as $$
  select private.tell(
    p_to, 'gvoice:' || p_game, 'voice', jsonb_build_object('kind', 'bye', 'sender', p_from)
  )
$$;

create function private.voice_left() returns trigger
language plpgsql security definer set search_path = '' as $$
declare x uuid;
begin
  for x in
    delete from private.game_voice
    where user_id = old.user_id and constellation_id = old.constellation_id
    returning game
  loop
    perform private.part_voices(x, old.user_id, private.voices(x, old.user_id));
  end loop;
  return null;
end $$;
create trigger voice after delete on public.memberships for each row execute function private.voice_left();

create function private.voice_apart() returns trigger
language plpgsql security definer set search_path = '' as $$
declare x uuid;
begin
  for x in
    select game
    from private.game_voice a
    join private.game_voice b using (game)
    where a.user_id = new.blocker_id and b.user_id = new.blocked_id
  loop
    perform private.part_voices(x, new.blocker_id, array[new.blocked_id]);
    perform private.part_voices(x, new.blocked_id, array[new.blocker_id]);
  end loop;
  return null;
end $$;
create trigger voice after insert on public.blocks for each row execute function private.voice_apart();

create function private.sweep_voice() returns void
language sql security definer set search_path = '' as $$
  delete from private.game_voice where heard_at < now() - interval '5 minutes'
$$;
