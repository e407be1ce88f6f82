-- Tells the game where the caller is. Only distances come of it, and a minute later it is gone.
create or replace function public.hc_fix(p_game uuid, p_lat float8, p_lng float8, p_accuracy float8 default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games := private.hold_game(p_game, 'hotcold');
  seat int := private.my_seat(g);
  now timestamptz := clock_timestamp();
  error_m float8 := coalesce(p_accuracy, 50);
  last_at timestamptz;
  has_jumped boolean;
  counts_from timestamptz;
begin
  if g.progress[seat] not in (0, 1, 4) then perform private.refuse('not_seeking'); end if;
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  -- 'NaN' is a number to the API, and greater than all others
  if not coalesce(p_lat between -90 and 90 and p_lng between -180 and 180 and error_m between 0 and 5000, false) then
    perform private.refuse('illegal_move');
  end if;
  delete from private.hotcold_fixes where game_id = g.id and at < now - interval '60 seconds';
  if error_m > 100 then return; end if;
  -- Faster than anybody runs: a place that jumped, or one that was made up. Three of those would give the hider away. Each is
  -- held against the whole minute, for small jumps add up, and the error counts once: or it would be leave to jump twice as
  -- far.
  select max(f.at), max(f.counts_from),
    bool_or(
      private.metres_apart(f.lat, f.lng, p_lat, p_lng) - greatest(f.accuracy, error_m)
        > 12 * extract(epoch from now - f.at)
    )
  into last_at, counts_from, has_jumped
  from private.hotcold_fixes f
  where f.game_id = g.id and f.user_id = me;
  if last_at > now - interval '4 seconds' then return; end if; -- after a gap in the network several arrive together
  counts_from := coalesce(counts_from, now);
  if has_jumped then
    delete from private.hotcold_fixes where game_id = g.id and user_id = me;
    counts_from := now + interval '30 seconds';
  end if;
  insert into private.hotcold_fixes (game_id, user_id, at, lat, lng, accuracy, counts_from)
  values (g.id, me, now, p_lat, p_lng, error_m, counts_from);
  if g.round = 0
    and (private.hc_fix_of(g.id, g.players[g.board[2]])).at is not null
    and exists (
      select 1
      from unnest(g.players) with ordinality p (u, i)
      where i <> g.board[2] and (private.hc_fix_of(g.id, u)).at is not null
    )
  then
    g.round := 1;
    g.round_at := now;
    g.deadline := private.stage_end(600);
    perform private.keep_game(g);
  end if;
end $$;
