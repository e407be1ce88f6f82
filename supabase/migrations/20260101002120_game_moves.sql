-- Playing by turns, on boards of cells, and dice.
create function public.start_circle_game(
  p_circle uuid,
  p_kind text,
  p_pack text default null,
  p_timed boolean default false
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare k private.game_kinds;
begin
  select * into k from private.game_kinds where kind = p_kind;
  return private.new_game(
    p_circle, p_kind, k.seats, case p_kind when 'trivia' then coalesce(p_pack, 'bank:mixed') end,
    p_timed and k.can_be_timed
  );
end $$;

create function public.play_circle_move(p_game uuid, p_move int) returns void
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, null);
begin
  if private.my_seat(g) is distinct from array_position(g.players, g.turn) then
    perform private.refuse('not_your_turn');
  end if;
  if p_move is null then perform private.refuse('illegal_move'); end if;
  g.moves := g.moves + 1;
  g.deadline := private.move_clock(g);
  perform private.keep_game(private.game_step(g, 'move', p_move));
end $$;

-- Tic-tac-toe and connect four: cells row by row from the top, 0 for an empty one, else the seat.
create function private.grid_start(p_kind text) returns int[]
language sql immutable set search_path = '' as $$
  select array_fill(0, array[case p_kind when 'tictactoe' then 9 else 42 end])
$$;

-- The board after this seat has chosen a cell or, in connect four, a column.
create function private.grid_play(p_kind text, p_board int[], p_seat int, p_move int) returns int[]
language plpgsql immutable set search_path = '' as $$
declare cell int := p_move;
begin
  if coalesce(p_move not between 0 and (case p_kind when 'tictactoe' then 8 else 6 end), true) then
    perform private.refuse('illegal_move');
  end if;
  if p_kind = 'connect4' then
    cell := (select max(i) from generate_series(p_move, 41, 7) i where p_board[i + 1] = 0);
    if cell is null then perform private.refuse('column_full'); end if;
  elsif p_board[cell + 1] <> 0 then
    perform private.refuse('illegal_move');
  end if;
  p_board[cell + 1] := p_seat;
  return p_board;
end $$;

-- Whether this seat has three or four in a line.
create function private.grid_won(p_kind text, p_board int[], p_seat int) returns boolean
language sql immutable set search_path = '' as $$
  select exists (
    select 1
    from (
      select case p_kind when 'tictactoe' then 3 else 7 end as cols,
        case p_kind when 'tictactoe' then 2 else 3 end as more
    ) s
    cross join generate_series(0, cardinality(p_board) - 1) i
    cross join (values (1, 0), (0, 1), (1, 1), (-1, 1)) d (x, y)
    where p_board[i + 1] = p_seat
      and i % cols + d.x * more between 0 and cols - 1
      and (
        select bool_and(coalesce(p_board[i + n * (d.y * cols + d.x) + 1] = p_seat, false))
        from generate_series(1, more) n
      )
  )
$$;

create function private.grid_move(g public.circle_games, p_move int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare seat int := array_position(g.players, g.turn);
begin
  g.board := private.grid_play(g.kind, g.board, seat, p_move);
  if private.grid_won(g.kind, g.board, seat) then return private.end_game(g, 'won', array[g.turn]); end if;
  if 0 <> all (g.board) then return private.end_game(g, 'draw'); end if;
  g.turn := private.next_filled(g, seat);
  return g;
end $$;

create function private.game_tictactoe_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board := private.grid_start(g.kind);
  return g;
end $$;

create function private.game_connect4_begun(g public.circle_games, p_seat int) returns public.circle_games
language sql set search_path = '' as $$ select private.game_tictactoe_begun(g, p_seat) $$;

create function private.game_tictactoe_move(g public.circle_games, p_move int) returns public.circle_games
language sql set search_path = '' as $$ select private.grid_move(g, p_move) $$;

create function private.game_connect4_move(g public.circle_games, p_move int) returns public.circle_games
language sql set search_path = '' as $$ select private.grid_move(g, p_move) $$;

-- Two faces for each seat; the highest sum wins.
create function private.game_dice_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.turn := null;
  g.board := array_fill(0, array[2 * cardinality(g.players)]);
  if g.timed then g.deadline := g.round_at + interval '30 seconds'; end if;
  return g;
end $$;

create function public.roll_circle_dice(p_game uuid) returns int[]
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'dice');
  seat int := private.my_seat(g);
begin
  if g.progress[seat] > 0 then perform private.refuse('already_rolled'); end if;
  g.board[2 * seat - 1] := 1 + floor(random() * 6);
  g.board[2 * seat] := 1 + floor(random() * 6);
  g.scores[seat] := g.board[2 * seat - 1] + g.board[2 * seat];
  g.progress[seat] := 1;
  g.moves := g.moves + 1;
  if private.all_done(g, 1) then g := private.end_by_scores(g); end if;
  perform private.keep_game(g);
  return g.board[2 * seat - 1 : 2 * seat];
end $$;

create function private.game_dice_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if private.all_done(g, 1) then return private.end_by_scores(g); end if;
  return g;
end $$;

-- Who hasn't rolled is out.
create function private.game_dice_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (
    select 1 from unnest(g.players) with ordinality p (u, i) where u is not null and g.progress[i] = 1
  )
  then
    return private.end_game(g, 'abandoned');
  end if;
  return private.end_by_scores(g);
end $$;

grant execute on function
  public.start_circle_game(uuid, text, text, boolean),
  public.play_circle_move(uuid, int),
  public.roll_circle_dice(uuid)
to authenticated;
