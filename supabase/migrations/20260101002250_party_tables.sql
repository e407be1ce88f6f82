-- Truth or dare, and the bottle. The board: the stage (0 spin, 1 choose, 2 prompt), truth or dare, the prompt, its tier,
-- whom the bottle chose, the spin's seed, who spun, how many spins, how the last turn ended, and whose it was.

-- How bold the prompts of a circle are.
create table private.party_tiers (
  constellation_id uuid primary key references public.constellations (id) on delete cascade,
  tier text not null check (tier in ('friendly', 'bold')),
  set_by uuid references public.profiles (id) on delete set null,
  set_at timestamptz not null default clock_timestamp()
);
create index party_tiers_by on private.party_tiers (set_by);
alter table private.party_tiers enable row level security;

-- Who of a couple has turned spicy on.
create table private.party_spicy (
  member_id uuid primary key references public.memberships (id) on delete cascade
);
alter table private.party_spicy enable row level security;

-- The tier in force: 1 friendly, 2 bold, 3 spicy, which both of a couple must want.
create function private.party_tier(p_room uuid) returns int
language sql stable security definer set search_path = '' as $$
  select case
    when (
      select count(*)
      from private.party_spicy s
      join public.memberships m on m.id = s.member_id
      where m.constellation_id = p_room and m.room_kind = 'couple'
    ) = 2 then 3
    when exists (select 1 from private.party_tiers where constellation_id = p_room and tier = 'bold') then 2
    else 1
  end
$$;

-- Lays a prompt of the tier in force on the table, never the one that lies there.
create function private.party_deal(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare
  tier int := private.party_tier(g.constellation_id);
  base int := (tier - 1) * 200 + (g.board[2] - 1) * 100;
begin
  g.board[1] := 2;
  g.board[4] := tier;
  g.board[3] := (
    private.deal(
      g.constellation_id, 'party',
      array(select base + i from generate_series(1, case tier when 1 then 75 else 60 end) i where base + i <> g.board[3]),
      1
    )
  )[1];
  return g;
end $$;

-- The next turn after this seat. The bottle stays where it lies until it is spun again.
create function private.party_turn(g public.circle_games, p_from int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.turn := private.next_filled(g, p_from);
  g.board := array[case g.kind when 'bottle' then 0 else 1 end, 0, 0, 0] || g.board[5 : 6]
    || array_position(g.players, g.turn) || g.board[8 : 10];
  return g;
end $$;

create function private.party_begun(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board := array_fill(0, array[10]);
  return private.party_turn(g, array_position(g.players, g.turn) - 1);
end $$;

create function private.game_truthdare_begun(g public.circle_games, p_seat int) returns public.circle_games
language sql set search_path = '' as $$ select private.party_begun(g) $$;
create function private.game_bottle_begun(g public.circle_games, p_seat int) returns public.circle_games
language sql set search_path = '' as $$ select private.party_begun(g) $$;

-- When the one in turn goes, who may have been chosen by the bottle, the next turn begins.
create function private.party_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if array_position(g.players, g.turn) is not null then return g; end if;
  return private.party_turn(g, case g.kind when 'bottle' then g.board[7] else p_seat end);
end $$;

create function private.game_truthdare_left(g public.circle_games, p_seat int) returns public.circle_games
language sql set search_path = '' as $$ select private.party_left(g, p_seat) $$;
create function private.game_bottle_left(g public.circle_games, p_seat int) returns public.circle_games
language sql set search_path = '' as $$ select private.party_left(g, p_seat) $$;

-- The table, for whoever is in turn at this stage.
create function private.party_hold(p_game uuid, p_stage int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, null);
begin
  if g.kind not in ('truthdare', 'bottle') then perform private.refuse('no_such_game'); end if;
  perform private.my_seat(g);
  if g.turn is distinct from private.me() then perform private.refuse('not_your_turn'); end if;
  if g.board[1] <> p_stage then perform private.refuse('not_now'); end if;
  return g;
end $$;

-- Takes "truth" or "dare", and answers the prompt's number.
create function public.party_choose(p_game uuid, p_choice text) returns int
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.party_hold(p_game, 1);
  choice int := array_position(array['truth', 'dare'], p_choice);
begin
  if choice is null then perform private.refuse('illegal_move'); end if;
  g.board[2] := choice;
  g.moves := g.moves + 1;
  g := private.party_deal(g);
  perform private.keep_game(g);
  return g.board[3];
end $$;

-- Asks for another prompt in place of the one dealt.
create function public.party_swap(p_game uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.party_deal(private.party_hold(p_game, 2));
begin
  g.moves := g.moves + 1;
  perform private.keep_game(g);
  return g.board[3];
end $$;

-- Finishes a turn: answered or done, else passed.
create function public.party_done(p_game uuid, p_done boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.party_hold(p_game, 2);
  seat int := private.my_seat(g);
begin
  g.board[9] := case when p_done then g.board[2] else 3 end;
  g.board[10] := seat;
  g.moves := g.moves + 1;
  -- the bottle goes on after whoever spun last, whomever it chose
  perform private.keep_game(private.party_turn(g, case g.kind when 'bottle' then g.board[7] else seat end));
end $$;

-- The seat that a spin with this seed lands on: anybody's but the spinner's.
create function private.bottle_target(p_seed int, p_players uuid[], p_spinner int) returns int
language sql immutable set search_path = '' as $$
  with others as (
    select i, row_number() over (order by i) - 1 as place, count(*) over () as n
    from unnest(p_players) with ordinality p (u, i)
    where u is not null and i <> p_spinner
  )
  select coalesce((select i::int from others where place = p_seed % n), 0)
$$;

create function public.spin_bottle(p_game uuid) returns int
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.party_hold(p_game, 0);
  seat int := private.my_seat(g);
  seed int := floor(random() * 1000000);
  target int := private.bottle_target(seed, g.players, seat);
begin
  g.board := array[1, 0, 0, 0, target, seed, seat, g.board[8] + 1] || g.board[9 : 10];
  g.turn := g.players[target];
  g.moves := g.moves + 1;
  perform private.keep_game(g);
  return target;
end $$;

-- Ends a table for everybody. Any of its players may.
create function public.end_table_game(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, null);
begin
  if g.kind not in ('truthdare', 'bottle') then perform private.refuse('no_such_game'); end if;
  perform private.my_seat(g);
  perform private.keep_game(private.end_game(g, 'abandoned', '{}', private.me()));
end $$;

-- Starts one of a couple's tables, or answers the one that runs.
create function public.start_couple_table(p_room uuid, p_kind text) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  if p_room is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  if not coalesce(p_kind in ('ayo', 'truthdare', 'rather'), false) then perform private.refuse('illegal_move'); end if;
  perform 1 from public.constellations where id = p_room for key share;
  perform private.lock('games:' || p_room);
  return coalesce(
    (
      select id
      from public.circle_games
      where constellation_id = p_room and kind = p_kind and status = 'active'
      order by created_at desc
      limit 1
    ),
    private.new_game(p_room, p_kind, (select seats from private.game_kinds where kind = p_kind), null, false)
  );
end $$;

-- How bold a room's prompts are, who set it, and for a couple who has turned spicy on.
create function public.party_state(p_room uuid) returns table (
  tier text,
  setting text,
  set_by uuid,
  set_at timestamptz,
  spicy_mine boolean,
  spicy_partner boolean
)
language plpgsql stable security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then perform private.refuse('not_a_member'); end if;
  return query
    select (array['friendly', 'bold', 'spicy'])[private.party_tier(p_room)], coalesce(t.tier, 'friendly'), t.set_by, t.set_at,
      coalesce(bool_or(m.user_id = me), false), coalesce(bool_or(m.user_id <> me), false)
    from (select) one
    left join private.party_tiers t on t.constellation_id = p_room
    left join (private.party_spicy s join public.memberships m on m.id = s.member_id) on m.constellation_id = p_room
    group by t.tier, t.set_by, t.set_at;
end $$;

create function public.set_party_tier(p_room uuid, p_tier text) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not exists (
    select 1 from public.memberships where constellation_id = p_room and user_id = me and room_kind in ('family', 'friends')
  )
  then
    perform private.refuse('not_a_member');
  end if;
  if not coalesce(p_tier in ('friendly', 'bold'), false) then perform private.refuse('no_such_tier'); end if;
  insert into private.party_tiers (constellation_id, tier, set_by)
  values (p_room, p_tier, me)
  on conflict (constellation_id) do update set tier = excluded.tier, set_by = excluded.set_by, set_at = clock_timestamp();
end $$;

-- Turns spicy prompts on or off for the caller. Off holds at once: a spicy prompt on the table is exchanged, or the card
-- that one of them no longer wants would stay on both screens.
create function public.set_spicy(p_room uuid, p_on boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games;
begin
  if p_room is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  perform 1 from public.constellations where id = p_room for key share;
  if coalesce(p_on, false) then
    insert into private.party_spicy (member_id)
    select id from public.memberships where constellation_id = p_room and user_id = me
    on conflict do nothing;
    return;
  end if;
  delete from private.party_spicy
  where member_id = (select id from public.memberships where constellation_id = p_room and user_id = me);
  for g in
    select *
    from public.circle_games
    where constellation_id = p_room and kind = 'truthdare' and status = 'active'
    order by id
    for update
  loop
    -- asked of the locked game: a spicy prompt may have been dealt while this waited for it
    continue when g.board[1] <> 2 or g.board[4] <> 3;
    g.moves := g.moves + 1;
    perform private.keep_game(private.party_deal(g));
  end loop;
end $$;

grant execute on function
  public.party_choose(uuid, text),
  public.party_swap(uuid),
  public.party_done(uuid, boolean),
  public.spin_bottle(uuid),
  public.end_table_game(uuid),
  public.start_couple_table(uuid, text),
  public.party_state(uuid),
  public.set_party_tier(uuid, text),
  public.set_spicy(uuid, boolean)
to authenticated;
