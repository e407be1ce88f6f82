-- Party games that go by votes and picks: most likely, this or that, would you rather.
--
-- Every vote, side and guess of a party game. While its stage runs, only its author may know it.
create table private.game_picks (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  round int not null,
  user_id uuid not null references public.profiles (id) on delete cascade,
  pick int,
  about uuid references public.profiles (id) on delete cascade,
  marked boolean not null default false, -- shown to all by name, or changed once
  at timestamptz not null default clock_timestamp(),
  primary key (game_id, round, user_id)
);
create index game_picks_user on private.game_picks (user_id);
create index game_picks_about on private.game_picks (about);
alter table private.game_picks enable row level security;

-- Refuses whoever speaks of another round, has no seat, or has nothing to choose now. Answers the seat.
create function private.may_pick(g public.circle_games, p_round int, p_now boolean) returns int
language plpgsql stable set search_path = '' as $$
declare seat int;
begin
  if p_round is distinct from g.round then perform private.refuse('not_this_question'); end if;
  seat := private.my_seat(g);
  if not coalesce(p_now, false) then perform private.refuse('not_your_turn'); end if;
  return seat;
end $$;

-- Notes what somebody picked and how far they have come. The same once more changes nothing: its answer was lost.
create function private.take_pick(
  g public.circle_games,
  p_seat int,
  p_pick int,
  p_about uuid,
  p_progress int,
  p_legal boolean
) returns public.circle_games
language plpgsql set search_path = '' as $$
declare before private.game_picks;
begin
  select * into before from private.game_picks where game_id = g.id and round = g.round and user_id = private.me();
  if found then
    if before.pick is distinct from p_pick or before.about is distinct from p_about then
      perform private.refuse('already_answered');
    end if;
    return g;
  end if;
  if not coalesce(p_legal, false) then perform private.refuse('illegal_move'); end if;
  insert into private.game_picks (game_id, round, user_id, pick, about)
  values (g.id, g.round, private.me(), p_pick, p_about);
  g.progress[p_seat] := p_progress;
  g.moves := g.moves + 1;
  return g;
end $$;

-- When a stage of so many seconds ends. One in which nothing can be done any more ends a second earlier, because clocks
-- are settled a second late for moves that are on their way.
create function private.stage_end(p_seconds numeric, p_idle boolean default false) returns timestamptz
language sql volatile set search_path = '' as $$
  select clock_timestamp() + make_interval(secs => p_seconds - case when p_idle then 1 else 0 end)
$$;

-- Whoever has most has won, several when level, nobody when all who still sit there have nothing.
create function private.end_by_most(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare best uuid[] := private.highest(g);
begin
  return private.end_game(
    g, 'won', case when g.scores[array_position(g.players, best[1])] > 0 then best else '{}' end
  );
end $$;

-- A game of two begins while the partner's phone still rings. Its first clock stands until both have come.
create table private.game_arrivals (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  primary key (game_id, user_id)
);
create index game_arrivals_user on private.game_arrivals (user_id);
alter table private.game_arrivals enable row level security;

create function private.first_stage(g public.circle_games, p_seconds int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.round_at := clock_timestamp() + case g.seats when 2 then interval '30 seconds' else interval '0' end;
  g.deadline := g.round_at + make_interval(secs => p_seconds);
  return g;
end $$;

-- Called with whatever a player asks first.
create function private.arrive(g public.circle_games) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  ahead interval;
begin
  if g.status <> 'active' or g.seats <> 2 or g.round_at <= clock_timestamp() or array_position(g.players, me) is null
  then
    return;
  end if;
  perform 1 from public.constellations where id = g.constellation_id for key share;
  select * into g from public.circle_games where id = g.id for update;
  insert into private.game_arrivals (game_id, user_id) values (g.id, me) on conflict do nothing;
  ahead := g.round_at - clock_timestamp();
  if g.status <> 'active' or ahead <= interval '0' then return; end if;
  if (select count(*) from private.game_arrivals where game_id = g.id) < 2 then return; end if;
  g.round_at := g.round_at - ahead;
  g.deadline := g.deadline - ahead;
  perform private.keep_game(g);
end $$;

-- Most likely. The board: the deck, whether the votes show, and the ten prompts.
create function private.ml_deck(g public.circle_games) returns int
language sql stable set search_path = '' as $$
  select coalesce(g.board[1], (select board[1] from public.circle_games where id = g.rematch_of), 1)
$$;

-- Who has said yes to the spicy deck in a circle, for as long as they are in it.
create table private.ml_spicy (
  member_id uuid primary key references public.memberships (id) on delete cascade
);
alter table private.ml_spicy enable row level security;

create function private.game_mostlikely_joining(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if private.ml_deck(g) = 3 and not exists (
    select 1
    from private.ml_spicy s
    join public.memberships m on m.id = s.member_id
    where m.constellation_id = g.constellation_id and m.user_id = private.me()
  )
  then
    perform private.refuse('spicy_needs_everyone');
  end if;
  return g;
end $$;

create function private.game_mostlikely_again(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board := array[private.ml_deck(g)];
  return g;
end $$;

create function private.game_mostlikely_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
declare deck int := private.ml_deck(g);
begin
  g.turn := null;
  g.board := array[deck, 0] || private.deal(
    g.constellation_id, 'mostlikely', array(select deck * 100 + i from generate_series(1, 30) i), 10
  );
  return g;
end $$;

-- Shows the votes of a round, and one voter by name.
create function private.ml_reveal(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board[2] := 1;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(4, true);
  update private.game_picks
  set marked = true
  where game_id = g.id
    and round = g.round
    and user_id = (
      select user_id from private.game_picks where game_id = g.id and round = g.round order by random() limit 1
    );
  g.scores := array(
    select coalesce(g.scores[i], 0) + case when u = any (best.people) then 1 else 0 end
    from unnest(g.players) with ordinality p (u, i),
      lateral (
        select coalesce(array_agg(about), '{}') as people
        from (
          select about, rank() over (order by count(*) desc) as place
          from private.game_picks
          where game_id = g.id and round = g.round
          group by about
        ) v
        where place = 1
      ) best
    order by i
  );
  return g;
end $$;

create function private.game_mostlikely_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if g.board[2] = 0 then return private.ml_reveal(g); end if;
  if g.round >= 9 then return private.end_by_most(g); end if;
  g.round := g.round + 1;
  g.board[2] := 0;
  g.round_at := clock_timestamp();
  g.deadline := null; -- a vote has no clock until somebody has voted
  return g;
end $$;

create function private.game_mostlikely_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if g.board[2] = 0 and private.all_done(g, g.round + 1) then return private.ml_reveal(g); end if;
  return g;
end $$;

-- Starts a game with one of the decks "chaos", "wholesome" and "spicy".
create function public.start_most_likely(p_circle uuid, p_deck text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare deck int := array_position(array['chaos', 'wholesome', 'spicy'], p_deck);
begin
  if deck is null then perform private.refuse('no_such_deck'); end if;
  return private.new_game(p_circle, 'mostlikely', 8, null, false, array[deck]);
end $$;

-- Votes for a player, oneself included.
create function public.ml_vote(p_game uuid, p_round int, p_target uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'mostlikely');
  seat int := private.may_pick(g, p_round, g.board[2] = 0);
  before int := g.moves;
begin
  g := private.take_pick(
    g, seat, null, p_target, p_round + 1,
    p_target is not null and array_position(g.players, p_target) is not null -- a seat that was left is null, too
  );
  if g.moves = before then return; end if;
  g.deadline := private.stage_end(120); -- or one phone in a pocket would hold up the rest
  if private.all_done(g, g.round + 1) then g := private.ml_reveal(g); end if;
  perform private.keep_game(g);
end $$;

create function public.ml_next(p_game uuid) returns void
language sql security definer set search_path = '' as $$ select private.settle_game(p_game) $$;

-- The votes of the rounds that have been shown.
create function public.ml_tally(p_game uuid)
returns table (round int, target uuid, votes int, spotlight_by uuid)
language plpgsql stable security definer set search_path = '' as $$
declare g public.circle_games := private.see_game(p_game);
begin
  return query
    select p.round, p.about, count(*)::int, (array_agg(p.user_id) filter (where p.marked))[1]
    from private.game_picks p
    where p.game_id = g.id and (p.round < g.round or (p.round = g.round and g.board[2] = 1))
    group by p.round, p.about
    order by p.round, min(p.at);
end $$;

-- Says yes to the spicy deck in a circle, or takes it back; then the caller leaves what was to begin with it.
create function public.set_ml_spicy(p_circle uuid, p_on boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  my_membership uuid := (select id from public.memberships where constellation_id = p_circle and user_id = me);
  x uuid;
begin
  if my_membership is null then perform private.refuse('not_a_member'); end if;
  if p_on then
    insert into private.ml_spicy (member_id) values (my_membership) on conflict do nothing;
    return;
  end if;
  delete from private.ml_spicy where member_id = my_membership;
  for x in
    select id
    from public.circle_games
    where constellation_id = p_circle and status = 'open' and kind = 'mostlikely' and board[1] = 3 and me = any (players)
    order by id
  loop
    perform private.leave_game(x, me);
  end loop;
end $$;

-- The members who have said yes to the spicy deck.
create function public.ml_spicy_people(p_circle uuid) returns uuid[]
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_member(p_circle) then perform private.refuse('not_a_member'); end if;
  return array(
    select m.user_id
    from private.ml_spicy s
    join public.memberships m on m.id = s.member_id
    where m.constellation_id = p_circle
    order by m.joined_at, m.id
  );
end $$;

-- This or that. The board: the topic, whether the picks show, and fifteen pairs.
create function private.game_thisorthat_again(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board := array[(select board[1] from public.circle_games where id = g.rematch_of)];
  return g;
end $$;

create function private.game_thisorthat_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
declare topic int := coalesce(g.board[1], 5);
begin
  g.turn := null;
  g.board := array[topic, 0] || private.deal(
    g.constellation_id, 'thisorthat',
    array(select t * 100 + i from generate_series(1, 4) t, generate_series(1, 30) i where topic in (t, 5)), 15
  );
  return private.first_stage(g, 5);
end $$;

create function private.tt_reveal(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board[2] := 1;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(2, true);
  return g;
end $$;

create function private.game_thisorthat_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if g.board[2] = 0 then return private.tt_reveal(g); end if;
  if g.round >= 14 then return private.end_game(g, 'won'); end if;
  g.round := g.round + 1;
  g.board[2] := 0;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(5);
  return g;
end $$;

create function private.game_thisorthat_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if g.board[2] = 0 and private.all_done(g, g.round + 1) then return private.tt_reveal(g); end if;
  return g;
end $$;

create function public.start_this_or_that(p_room uuid, p_topic text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare topic int := array_position(array['food', 'dates', 'travel', 'habits', 'mixed'], p_topic);
begin
  if topic is null then perform private.refuse('no_such_topic'); end if;
  return private.new_game(p_room, 'thisorthat', 8, null, false, array[topic]);
end $$;

create function public.tt_pick(p_game uuid, p_round int, p_side int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'thisorthat');
  seat int := private.may_pick(g, p_round, g.board[2] = 0);
  before int := g.moves;
begin
  g := private.take_pick(g, seat, p_side, null, p_round + 1, p_side in (0, 1));
  if g.moves = before then return; end if;
  if private.all_done(g, g.round + 1) then g := private.tt_reveal(g); end if;
  perform private.keep_game(g);
end $$;

create function public.tt_next(p_game uuid) returns void
language sql security definer set search_path = '' as $$ select private.settle_game(p_game) $$;

-- The picks of the rounds that have been shown, and the caller's own.
create function public.tt_picks(p_game uuid) returns table (round int, user_id uuid, side int)
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  me uuid := private.me();
begin
  perform private.arrive(g);
  return query
    select p.round, p.user_id, p.pick
    from private.game_picks p
    where p.game_id = g.id and (p.round < g.round or g.board[2] = 1 or p.user_id = me)
    order by p.round, p.at;
end $$;

-- Would you rather. The board: whether the split shows, and twelve questions.
create function private.game_rather_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.turn := null;
  g.board := array[0]
    || private.deal(g.constellation_id, 'rather', array(select i from generate_series(1, 60) i), 12);
  return private.first_stage(g, 20);
end $$;

create function private.wr_split(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board[1] := 1;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(12);
  return g;
end $$;

create function private.game_rather_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if g.board[1] = 0 then return private.wr_split(g); end if;
  if g.round >= 11 then return private.end_game(g, 'won'); end if;
  g.round := g.round + 1;
  g.board[1] := 0;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(20);
  return g;
end $$;

create function private.game_rather_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if g.board[1] = 0 and private.all_done(g, g.round + 1) then return private.wr_split(g); end if;
  return g;
end $$;

create function public.start_would_you_rather(p_room uuid) returns uuid
language sql security definer set search_path = '' as $$
  select private.new_game(p_room, 'rather', 8, null, false)
$$;

create function public.wr_pick(p_game uuid, p_round int, p_side int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'rather');
  seat int := private.may_pick(g, p_round, g.board[1] = 0);
  before int := g.moves;
begin
  g := private.take_pick(g, seat, p_side, null, p_round + 1, p_side in (0, 1));
  if g.moves = before then return; end if;
  if private.all_done(g, g.round + 1) then g := private.wr_split(g); end if;
  perform private.keep_game(g);
end $$;

-- Changes sides once, while the split shows.
create function public.wr_switch(p_game uuid, p_round int) returns void
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, 'rather');
begin
  perform private.may_pick(g, p_round, g.board[1] = 1);
  update private.game_picks
  set pick = 1 - pick, marked = true
  where game_id = g.id and round = g.round and user_id = private.me() and not marked;
  if not found then perform private.refuse('not_now'); end if;
  g.moves := g.moves + 1;
  perform private.keep_game(g);
end $$;

create function public.wr_next(p_game uuid) returns void
language sql security definer set search_path = '' as $$ select private.settle_game(p_game) $$;

-- The sides of the rounds that have been shown, and the caller's own.
create function public.wr_picks(p_game uuid) returns table (round int, user_id uuid, side int, switched boolean)
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  me uuid := private.me();
begin
  perform private.arrive(g);
  return query
    select p.round, p.user_id, p.pick, p.marked
    from private.game_picks p
    where p.game_id = g.id and (p.round < g.round or g.board[1] = 1 or p.user_id = me)
    order by p.round, p.at;
end $$;

grant execute on function
  public.start_most_likely(uuid, text),
  public.ml_vote(uuid, int, uuid),
  public.ml_next(uuid),
  public.ml_tally(uuid),
  public.set_ml_spicy(uuid, boolean),
  public.ml_spicy_people(uuid),
  public.start_this_or_that(uuid, text),
  public.tt_pick(uuid, int, int),
  public.tt_next(uuid),
  public.tt_picks(uuid),
  public.start_would_you_rather(uuid),
  public.wr_pick(uuid, int, int),
  public.wr_switch(uuid, int),
  public.wr_next(uuid),
  public.wr_picks(uuid)
to authenticated;
