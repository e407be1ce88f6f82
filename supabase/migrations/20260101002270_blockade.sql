-- Blockade: pawns race across 9 by 9 cells, and walls lengthen the others' way. The board: walls for each, four pawns'
-- cells (-1 for none), the walls they have left, the most that one wall of theirs added to a rival's way, the last move
-- (1000 and the cell, or the wall), whose it was, and then the walls with 1000 times their owner's seat.

-- Whether one of the walls lies between two cells side by side.
create function private.bk_walled(p_walls int[], a int, b int) returns boolean
language sql immutable set search_path = '' as $$
  select case
    when a % 9 = b % 9 then
      (a % 9 < 8 and 100 + least(a, b) / 9 * 10 + a % 9 = any (p_walls))
      or (a % 9 > 0 and 99 + least(a, b) / 9 * 10 + a % 9 = any (p_walls))
    else
      (a / 9 < 8 and 200 + a / 9 * 10 + least(a % 9, b % 9) = any (p_walls))
      or (a / 9 > 0 and 190 + a / 9 * 10 + least(a % 9, b % 9) = any (p_walls))
  end
$$;

create function private.bk_goal(p_seat int, p_cell int) returns boolean
language sql immutable set search_path = '' as $$
  select case p_seat when 1 then p_cell < 9 when 2 then p_cell > 71 when 3 then p_cell % 9 = 8 else p_cell % 9 = 0 end
$$;

-- How many steps a seat's goal is away; -1 where there is no way. Pawns don't count.
create function private.bk_way(p_walls int[], p_from int, p_seat int) returns int
language plpgsql immutable set search_path = '' as $$
declare
  steps int[] := array_fill(-1, array[81]);
  queue int[] := array[p_from];
  cell int;
  next int;
begin
  steps[p_from + 1] := 0;
  for i in 1 .. 81 loop
    cell := queue[i];
    if cell is null then return -1; end if;
    if private.bk_goal(p_seat, cell) then return steps[cell + 1]; end if;
    foreach next in array array[
      cell - 9, cell + 9, case when cell % 9 > 0 then cell - 1 else -1 end, case when cell % 9 < 8 then cell + 1 else -1 end
    ] loop
      if next between 0 and 80 and steps[next + 1] < 0 and not private.bk_walled(p_walls, cell, next) then
        steps[next + 1] := steps[cell + 1] + 1;
        queue := queue || next;
      end if;
    end loop;
  end loop;
  return -1;
end $$;

-- The neighbour of a cell in a direction, or -1.
create function private.bk_beside(p_cell int, p_rows int, p_columns int) returns int
language sql immutable set search_path = '' as $$
  select case
    when p_cell / 9 + p_rows between 0 and 8 and p_cell % 9 + p_columns between 0 and 8 then p_cell + 9 * p_rows + p_columns
    else -1
  end
$$;

-- Where a seat's pawn may step: beside itself, over a pawn, or past one that can't be jumped over.
create function private.bk_targets(p_at int[], p_walls int[], p_seat int) returns int[]
language plpgsql immutable set search_path = '' as $$
declare
  own int := p_at[p_seat];
  others int[] := p_at[1 : p_seat - 1] || p_at[p_seat + 1 : 4];
  found_cells int[] := '{}';
  d int;
  r int;
  c int;
  n int;
  j int;
  s int;
begin
  if coalesce(own, -1) < 0 then return found_cells; end if;
  foreach d in array array[1, 2, 3, 4] loop
    r := (array[-1, 1, 0, 0])[d];
    c := (array[0, 0, -1, 1])[d];
    n := private.bk_beside(own, r, c);
    continue when n < 0 or private.bk_walled(p_walls, own, n);
    if n <> all (others) then
      found_cells := found_cells || n;
      continue;
    end if;
    j := private.bk_beside(n, r, c);
    if j >= 0 and j <> all (others) and not private.bk_walled(p_walls, n, j) then
      found_cells := found_cells || j;
      continue;
    end if;
    foreach s in array array[private.bk_beside(n, -abs(c), -abs(r)), private.bk_beside(n, abs(c), abs(r))] loop
      if s >= 0 and s <> all (others) and s <> all (found_cells) and not private.bk_walled(p_walls, n, s) then
        found_cells := found_cells || s;
      end if;
    end loop;
  end loop;
  return found_cells;
end $$;

create function private.bk_fits(p_walls int[], p_wall int) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(
    p_wall / 100 in (1, 2)
      and p_wall / 10 % 10 < 8
      and p_wall % 10 < 8
      and not p_walls && case p_wall / 100
        when 1 then
          array[
            p_wall, p_wall + 100, case when p_wall % 10 > 0 then p_wall - 1 end, case when p_wall % 10 < 7 then p_wall + 1 end
          ]
        else
          array[
            p_wall, p_wall - 100, case when p_wall / 10 % 10 > 0 then p_wall - 10 end,
            case when p_wall / 10 % 10 < 7 then p_wall + 10 end
          ]
      end,
    false
  )
$$;

create function private.bk_walls(g public.circle_games) returns int[]
language sql immutable set search_path = '' as $$ select array(select w % 1000 from unnest(g.board[16 :]) w) $$;

-- Whether all pawns keep a way with these walls.
create function private.bk_open(g public.circle_games, p_walls int[]) returns boolean
language sql immutable set search_path = '' as $$
  select bool_and(g.board[1 + s] < 0 or private.bk_way(p_walls, g.board[1 + s], s) >= 0) from generate_series(1, 4) s
$$;

-- Whether a seat can do anything at all: three pawns and two walls are enough to leave one without a step.
create function private.bk_can_move(g public.circle_games, p_seat int) returns boolean
language plpgsql stable set search_path = '' as $$
declare walls int[] := private.bk_walls(g);
begin
  if cardinality(private.bk_targets(g.board[2 : 5], walls, p_seat)) > 0 then return true; end if;
  return g.board[5 + p_seat] > 0 and exists (
    select 1
    from generate_series(1, 2) k, generate_series(0, 7) r, generate_series(0, 7) c,
      lateral (select k * 100 + r * 10 + c as wall) w
    where private.bk_fits(walls, wall) and private.bk_open(g, walls || wall)
  );
end $$;

-- The next turn after this seat; whoever can do nothing is passed over.
create function private.bk_pass(g public.circle_games, p_from int) returns public.circle_games
language plpgsql set search_path = '' as $$
declare seat int := p_from;
begin
  for i in 1 .. 4 loop
    seat := array_position(g.players, private.next_filled(g, seat));
    exit when private.bk_can_move(g, seat);
  end loop;
  g.turn := g.players[seat];
  g.deadline := private.move_clock(g);
  return g;
end $$;

create function private.game_blockade_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
declare
  walls int := coalesce(g.board[1], 10);
  starts int[] := array[76, 4, 36, 44];
begin
  g.board := walls
    || array(select case when g.players[s] is null then -1 else starts[s] end from generate_series(1, 4) s order by s)
    || array(select case when g.players[s] is null then 0 else walls end from generate_series(1, 4) s order by s)
    || array_fill(0, array[6]);
  return g;
end $$;

-- Whoever sat on the second seat moves first: the button has just said so.
create function private.game_blockade_again(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare o public.circle_games;
begin
  select * into o from public.circle_games where id = g.rematch_of;
  g.board := o.board[1 : 1];
  if o.seats = 2 then g.began := o.players[2]; end if;
  return g;
end $$;

-- The pawn goes, its walls stay.
create function private.game_blockade_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board[1 + p_seat] := -1;
  if array_position(g.players, g.turn) is null then return private.bk_pass(g, p_seat); end if;
  return g;
end $$;

-- Starts a game with 6 or 10 walls each; a table of four only in a circle.
create function public.start_blockade(p_room uuid, p_four boolean, p_walls int, p_timed boolean) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  if not coalesce(p_walls in (6, 10), false) or (p_four and p_room = private.my_couple()) then
    perform private.refuse('illegal_move');
  end if;
  return private.new_game(p_room, 'blockade', case when p_four then 4 else 2 end, null, p_timed, array[p_walls]);
end $$;

-- The game, for whoever is in turn and saw its last move.
create function private.bk_hold(p_game uuid, p_moves int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, 'blockade');
begin
  if p_moves is distinct from g.moves then perform private.refuse('not_this_question'); end if;
  perform private.my_seat(g);
  if g.turn is distinct from private.me() then perform private.refuse('not_your_turn'); end if;
  return g;
end $$;

create function public.bk_step(p_game uuid, p_moves int, p_cell int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.bk_hold(p_game, p_moves);
  seat int := private.my_seat(g);
begin
  if not coalesce(p_cell = any (private.bk_targets(g.board[2 : 5], private.bk_walls(g), seat)), false) then
    perform private.refuse('illegal_move');
  end if;
  g.board[1 + seat] := p_cell;
  g.board[14] := 1000 + p_cell;
  g.board[15] := seat;
  g.progress[seat] := g.progress[seat] + 1;
  g.moves := g.moves + 1;
  if private.bk_goal(seat, p_cell) then
    g := private.end_game(g, 'won', array[private.me()]);
  else
    g := private.bk_pass(g, seat);
  end if;
  perform private.keep_game(g);
end $$;

create function public.bk_wall(p_game uuid, p_moves int, p_wall int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.bk_hold(p_game, p_moves);
  seat int := private.my_seat(g);
  walls int[] := private.bk_walls(g);
begin
  if g.board[5 + seat] < 1 then perform private.refuse('no_walls_left'); end if;
  if not private.bk_fits(walls, p_wall) then perform private.refuse('illegal_move'); end if;
  if not private.bk_open(g, walls || p_wall) then perform private.refuse('sealed_in'); end if;
  g.board[9 + seat] := greatest(
    g.board[9 + seat],
    (
      select max(private.bk_way(walls || p_wall, g.board[1 + s], s) - private.bk_way(walls, g.board[1 + s], s))
      from generate_series(1, 4) s
      where s <> seat and g.board[1 + s] >= 0
    )
  );
  g.board[5 + seat] := g.board[5 + seat] - 1;
  g.board[14] := p_wall;
  g.board[15] := seat;
  g.board := g.board || (seat * 1000 + p_wall);
  g.progress[seat] := g.progress[seat] + 1;
  g.moves := g.moves + 1;
  perform private.keep_game(private.bk_pass(g, seat));
end $$;

grant execute on function
  public.start_blockade(uuid, boolean, int, boolean),
  public.bk_step(uuid, int, int),
  public.bk_wall(uuid, int, int)
to authenticated;
