-- Ayo: twelve pits, the first six those of seat 1, the two stores, and the pit played last, counted from 1.

-- Sows a pit, counted from 0, and tells how many seeds were placed. A pit that reaches four is taken; where the last seed
-- meets others, they are sown on. Phones sow the same way to replay a move.
create function private.ayo_sow(p_board int[], p_seat int, p_pit int, out board int[], out placed int)
language plpgsql immutable set search_path = '' as $$
declare
  pit int := p_pit;
  hand int := p_board[p_pit + 1];
begin
  board := p_board[1 : 14];
  board[pit + 1] := 0;
  placed := 0;
  while hand > 0 and placed < 480 loop
    pit := (pit + 1) % 12;
    board[pit + 1] := board[pit + 1] + 1;
    hand := hand - 1;
    placed := placed + 1;
    if board[pit + 1] = 4 then
      board[12 + p_seat] := board[12 + p_seat] + 4;
      board[pit + 1] := 0;
    elsif hand = 0 and board[pit + 1] > 1 then
      hand := board[pit + 1];
      board[pit + 1] := 0;
    end if;
  end loop;
end $$;

create function private.game_ayo_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board := array_fill(4, array[12]) || array[0, 0, 0];
  return g;
end $$;

create function private.game_ayo_move(g public.circle_games, p_move int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare
  seat int := array_position(g.players, g.turn);
  row_start int := (seat - 1) * 6;
  next_start int := 6 - row_start;
  seeds int;
  sown record;
begin
  if p_move not between row_start and row_start + 5 or g.board[p_move + 1] < 1 then
    perform private.refuse('illegal_move');
  end if;
  select * into sown from private.ayo_sow(g.board, seat, p_move);
  g.board := sown.board || (p_move + 1);
  g.deadline := g.deadline + sown.placed * interval '0.4 seconds'; -- the next player watches the stones first
  g.turn := g.players[3 - seat];
  seeds := (select sum(s) from unnest(g.board[1 : 12]) s);
  if greatest(g.board[13], g.board[14]) < 25 and least(g.board[13], g.board[14]) < 24 then
    if seeds >= 4 and 0 < any (g.board[next_start + 1 : next_start + 6]) and g.moves < 300 then return g; end if;
    -- what is left belongs to whose row it lies in
    g.board[13] := g.board[13] + (select sum(s) from unnest(g.board[1 : 6]) s);
    g.board[14] := g.board[14] + (select sum(s) from unnest(g.board[7 : 12]) s);
    g.board := array_fill(0, array[12]) || g.board[13 : 15];
  end if;
  if g.board[13] = g.board[14] then return private.end_game(g, 'draw'); end if;
  return private.end_game(g, 'won', array[g.players[case when g.board[13] > g.board[14] then 1 else 2 end]]);
end $$;
