-- The votes of the rounds that have been shown.
create or replace function public.ml_tally(p_game uuid)
returns table (round int, target uuid, votes int, spotlight_by uuid)
language plpgsql stable security definer set search_path = '' as $$
declare g public.circle_games := private.see_game(p_game);
begin
  return query
    select p.round, p.about, count(*)::int, (array_agg(p.user_id) filter (where p.marked))[1]
    from private.game_picks p
    where p.game_id = g.id and (p.round < g.round or (p.round = g.round and g.board[2] = 1))
    group by p.round, p.about
    order by p.round, count(*) desc, p.about; -- by time, the order would tell who voted for whom
end $$;
