-- Whoever sat on the second seat moves first: the button has just said so. They get the first seat, or the other one
-- would never begin while always the same of the two asks for another game.
create or replace function private.game_blockade_again(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare o public.circle_games;
begin
  select * into o from public.circle_games where id = g.rematch_of;
  g.board := o.board[1 : 1];
  if o.seats = 2 then
    g.began := o.players[2];
    if g.players @> o.players then g.players := array[o.players[2], o.players[1]]; end if;
  end if;
  return g;
end $$;
