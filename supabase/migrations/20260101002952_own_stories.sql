-- What every start has in common. `p_board` is what the kind's own `begun` step reads of the starter's choices. A
-- couple plays at once, unless one of the two begins alone.
create or replace function private.new_game(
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
  -- and each would wait for the other. In two kinds the starter has done something that is theirs alone: a second story
  -- begins beside the first, or one of them would lose its line.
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
      or (together and players @> seated and kind <> 'story')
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
