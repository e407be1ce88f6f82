-- How games come together: starting, joining, the countdown, leaving, playing again.

-- The card in the chat, and a push to the others.
create function private.announce_game(p_room uuid, p_game uuid, p_scope text, p_kind text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  title text := (select name from private.game_kinds where kind = p_kind);
begin
  insert into public.messages (
    constellation_id, sender_member_id, kind, body, game_id, game_scope, game_kind, game_from
  )
  select p_room, id, 'card', title, p_game, p_scope, p_kind, me
  from public.memberships
  where constellation_id = p_room and user_id = me;
  perform private.push(
    private.others_in(p_room, me), me, 'message', p_room, 'started ' || title,
    jsonb_build_object(
      'game', p_game, 'scope', p_scope,
      'chat', (select name from public.constellations where id = p_room and kind <> 'couple')
    ),
    'game-' || p_game
  );
end $$;

-- What every start has in common. `p_board` is what the kind's own `begun` step reads of the starter's choices. A
-- couple plays at once, unless one of the two begins alone.
create function private.new_game(
  p_room uuid,
  p_kind text,
  p_seats int,
  p_pack text,
  p_timed boolean,
  p_board int[] default '{}',
  p_alone boolean default false
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  r public.constellations;
  k private.game_kinds;
  g public.circle_games;
  seated uuid[] := array[me];
  together boolean;
begin
  if private.is_member(p_room) then perform 1 from public.constellations where id = p_room for key share; end if;
  select * into r from public.constellations where id = p_room and kind <> 'direct' and private.is_member(p_room);
  if not found then perform private.refuse('not_a_member'); end if;
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  if private.couple_apart(p_room, me) then perform private.refuse('blocked'); end if;
  select * into k from private.game_kinds where kind = p_kind;
  if not found then perform private.refuse('illegal_move'); end if;
  if r.kind = 'couple' then
    if k.fewest > 2 then perform private.refuse('need_three'); end if;
    seated := seated || array(
      select user_id from public.memberships where constellation_id = p_room and user_id <> me
    );
    if cardinality(seated) < 2 then perform private.refuse('no_partner_yet'); end if;
    if p_alone then seated := array[me]; end if;
  end if;
  together := cardinality(seated) = 2;
  perform private.lock('games:' || p_room); -- two phones would pass the same count
  -- Asked again: the answer was lost, or a finger pressed twice. Or somebody else had the same idea in the same moment,
  -- and each would wait for the other. In two kinds the starter has done something that is theirs alone.
  select * into g
  from public.circle_games
  where constellation_id = p_room
    and created_at > clock_timestamp() - interval '10 seconds'
    and kind = p_kind
    and pack is not distinct from p_pack
    and timed = coalesce(p_timed, false)
    and seats = case r.kind when 'couple' then 2 else p_seats end
    and choices = p_board
    and (
      players = seated
      or (together and players @> seated)
      or (
        not together
        and created_at > clock_timestamp() - interval '3 seconds'
        and cardinality(players) < seats
        and kind not in ('story', 'hotcold')
      )
    )
    and moves = 0
    and starts_at is null
    and rematch_of is null
    and status = case when together then 'active' else 'open' end
  order by players = seated desc, created_at
  limit 1;
  if found then
    perform public.join_circle_game(g.id);
    return g.id;
  end if;
  if (
    select count(*)
    from public.circle_games
    where constellation_id = p_room and status = 'open' and players[1] = me
  ) >= 2
  then
    perform private.refuse('too_many_open');
  end if;
  if (select count(*) from public.circle_games where constellation_id = p_room and status in ('open', 'active')) >= 20
  then
    perform private.refuse('too_many_games');
  end if;
  insert into public.circle_games (constellation_id, kind, pack, seats, players, status, board, choices, timed)
  values (
    p_room, p_kind, p_pack, case r.kind when 'couple' then 2 else p_seats end, seated,
    case when together then 'active' else 'open' end, p_board, p_board, coalesce(p_timed, false)
  )
  returning * into g;
  g := private.game_step(g, 'joining');
  if together then perform private.keep_game(private.begin_game(g)); end if;
  perform private.announce_game(p_room, g.id, 'circle', p_kind);
  return g.id;
end $$;

-- Takes a seat. The second of two begins the game; a trivia in a couple's room waits for its host to say yes.
create function public.join_circle_game(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games := private.see_game(p_game);
begin
  if g.status in ('open', 'active') and array_position(g.players, me) is not null then return; end if;
  g := private.hold_game(p_game, null, 'open');
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  if me = any (g.players) then return; end if;
  if cardinality(g.players) >= g.seats then perform private.refuse('full'); end if;
  g := private.game_step(g, 'joining');
  g.players := g.players || me;
  if g.seats = 2
    and not (
      g.kind = 'trivia'
      and exists (select 1 from public.constellations where id = g.constellation_id and kind = 'couple')
    )
  then
    g := private.begin_game(g);
  end if;
  perform private.keep_game(g);
end $$;

create function public.begin_circle_game(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, null, 'open');
  fewest int := (select k.fewest from private.game_kinds k where k.kind = g.kind);
begin
  if private.my_seat(g) <> 1 then perform private.refuse('not_seated'); end if;
  if cardinality(g.players) < fewest then
    perform private.refuse(case fewest when 3 then 'need_three' else 'need_two' end);
  end if;
  perform private.keep_game(private.begin_game(g));
end $$;

create function public.leave_circle_game(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.see_game(p_game);
  perform private.leave_game(p_game, me);
end $$;

-- Settles a clock that has run out. Any member's phone may ask at any time: an early call does nothing.
create function public.check_circle_clock(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin perform private.settle_game(p_game); end $$;

-- Gives an open game a countdown, once, and answers when it ends.
create function public.open_lobby(p_game uuid, p_seconds int) returns timestamptz
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, null, 'open');
begin
  if private.my_seat(g) <> 1 then perform private.refuse('not_seated'); end if;
  if g.starts_at is not null then return g.starts_at; end if;
  if coalesce(p_seconds not between 10 and 600, true) then perform private.refuse('illegal_move'); end if;
  g.starts_at := clock_timestamp() + make_interval(secs => p_seconds);
  perform private.keep_game(g);
  return g.starts_at;
end $$;

-- Begins a game whose countdown is over, or closes it when too few have come.
create function public.lobby_due(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin perform private.settle_game(p_game); end $$;

-- The members, and whether each has a seat or has looked. Who started it may be apart from the caller: their lobby
-- must not call, and counts as muted.
create function public.lobby_roster(p_game uuid)
returns table (
  user_id uuid,
  state text,
  muted_by_me boolean
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  g public.circle_games := private.see_game(p_game);
  hushed boolean := coalesce(g.players[1] = any (private.apart_from(me)), false)
    or exists (select 1 from private.game_marks k where k.game_id = p_game and k.user_id = me and k.muted);
begin
  return query
  select m.user_id,
    case when m.user_id = any (g.players) then 'in' when k.user_id is not null then 'seen' else 'unseen' end,
    hushed
  from public.memberships m
  left join private.game_marks k on k.game_id = p_game and k.user_id = m.user_id
  where m.constellation_id = g.constellation_id
  order by m.joined_at, m.id;
end $$;

create function public.game_seen(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.see_game(p_game);
  insert into private.game_marks (game_id, user_id) values (p_game, me) on conflict do nothing;
end $$;

create function public.mute_circle_game(p_game uuid, p_on boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.see_game(p_game);
  insert into private.game_marks (game_id, user_id, muted)
  values (p_game, me, coalesce(p_on, false))
  on conflict (game_id, user_id) do update set muted = excluded.muted;
end $$;

-- The game that follows this one, made by whichever of its players asks first. Two play at once, with the caller on
-- seat 1; more gather anew.
create function public.rematch_circle_game(p_game uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  o public.circle_games;
  g public.circle_games;
  seated uuid[] := array[me];
begin
  perform private.settle_game(p_game);
  o := private.take_game(p_game);
  if o.status in ('open', 'active') then perform private.refuse('not_over'); end if;
  perform private.my_seat(o);
  select * into g from public.circle_games where rematch_of = p_game;
  if found then return g.id; end if;
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  if o.seats = 2 then
    seated := seated || array(
      select user_id
      from public.memberships
      where constellation_id = o.constellation_id and user_id = any (o.players) and user_id <> me
    );
  end if;
  insert into public.circle_games (
    constellation_id, kind, pack, seats, timed, rematch_of, players, status, began
  ) values (
    o.constellation_id, o.kind, o.pack, o.seats, o.timed, p_game, seated,
    case cardinality(seated) when 2 then 'active' else 'open' end,
    case o.seats when 2 then (select u from unnest(o.players) u where u is distinct from o.began limit 1) end
  )
  returning * into g;
  g := private.game_step(private.game_step(g, 'joining'), 'again');
  if g.status = 'active' then g := private.begin_game(g); end if;
  perform private.keep_game(g);
  return g.id;
end $$;

grant execute on function
  public.join_circle_game(uuid),
  public.begin_circle_game(uuid),
  public.leave_circle_game(uuid),
  public.check_circle_clock(uuid),
  public.open_lobby(uuid, int),
  public.lobby_due(uuid),
  public.lobby_roster(uuid),
  public.game_seen(uuid),
  public.mute_circle_game(uuid, boolean),
  public.rematch_circle_game(uuid)
to authenticated;

-- Whether nobody has cared for a game for so long that it won't go on. Stages that run by themselves would go on for
-- ever.
create function private.is_idle(g public.circle_games) returns boolean
language sql stable set search_path = '' as $$
  select g.acted_at < now() - case
    when g.status = 'open' then interval '3 days'
    when g.kind in ('thisorthat', 'rather', 'truths', 'draw') then interval '15 minutes'
    else interval '14 days'
  end
$$;

create function private.sweep_games() returns void
language plpgsql security definer set search_path = '' as $$
declare
  x uuid;
  g public.circle_games;
begin
  for x in
    select c.id
    from public.circle_games c
    where c.status in ('open', 'active') and (private.is_due(c) or private.is_idle(c))
    order by c.id
  loop
    begin -- one that fails must not keep the others from their end
      select c.* into g
      from public.circle_games c
      join public.constellations r on r.id = c.constellation_id
      where c.id = x
      for key share of r skip locked
      for update of c skip locked;
      -- idle first: where stages run by themselves, the next one is always due
      if g.status in ('open', 'active') and private.is_idle(g) then
        perform private.keep_game(private.end_game(g, 'abandoned'));
      elsif private.is_due(g) then
        perform private.keep_game(private.do_due(g));
      end if;
    exception when others then
      raise warning 'game %: %', x, sqlerrm;
    end;
  end loop;
  delete from public.circle_games
  where id in (
    select id
    from public.circle_games
    where status not in ('open', 'active') and updated_at < now() - interval '90 days'
    limit 1000
    for update skip locked
  );
end $$;
