-- Live games of a room: who sits where, how a game goes on by the clock, and how it ends.
--
-- A procedure that plays: private.hold_game locks the game and refuses whoever may not. Then come its own refusals,
-- and it changes the record alone. Where the game is over, private.end_game; last private.keep_game, which writes it.
-- Locks are taken in this order: room, game, chat.
--
-- What differs by kind stands in functions private.game_<kind>_<step>(public.circle_games, int), found by name. They
-- get the locked record and give it back, and write to private tables alone:
--   joining  may the caller start it, take a seat or play again? Refuses, or gives the record back as it is
--   begun    the players are settled: first board, secrets, first deadline
--   move     the one in turn plays this (moves counts it already): the board, the next turn, the end
--   left     this seat was just emptied in an active game, and enough are still there
--   late     the deadline has passed: the next stage, or the end
--   over     deletes what must not outlive the game
--   again    a new game that follows rematch_of; it comes before begun and may change began
create table private.game_kinds (
  kind text primary key,
  name text not null,
  seats int not null,
  fewest int not null,
  move_seconds int not null,
  can_be_timed boolean not null,
  scored boolean not null
);
alter table private.game_kinds enable row level security;
insert into private.game_kinds values
  ('tictactoe', 'Tic-tac-toe', 2, 2, 30, true, true),
  ('connect4', 'Connect four', 2, 2, 30, true, true),
  ('ayo', 'Ayo', 2, 2, 30, true, true),
  ('blockade', 'Blockade', 4, 2, 30, true, true),
  ('trivia', 'Trivia', 8, 2, 20, true, true),
  ('mostlikely', 'Most Likely To', 8, 3, 0, false, true),
  ('thisorthat', 'This or That', 8, 2, 0, false, false),
  ('rather', 'Would You Rather', 8, 2, 0, false, false),
  ('truths', 'Two Truths and a Lie', 8, 3, 0, false, false),
  ('story', 'Story Chain', 8, 2, 0, false, false),
  ('draw', 'Draw and Guess', 8, 2, 0, false, false),
  ('hotcold', 'Hot and Cold', 6, 2, 600, false, true),
  ('dice', 'Dice', 8, 2, 30, true, true),
  ('truthdare', 'Truth or dare', 8, 2, 0, false, false),
  ('bottle', 'Spin the bottle', 8, 3, 0, false, false);

-- Lists go by seat; null is a seat that somebody left. What the members of a room may not know yet never stands here:
-- they read whole rows, and hear every change.
create table public.circle_games (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  kind text not null check (
    kind in (
      'tictactoe', 'connect4', 'ayo', 'blockade', 'trivia', 'mostlikely', 'thisorthat', 'rather', 'truths', 'story',
      'draw', 'hotcold', 'dice', 'truthdare', 'bottle'
    )
  ),
  pack text,
  seats int not null check (seats between 2 and 8),
  players uuid[] not null default '{}',
  status text not null default 'open' check (status in ('open', 'active', 'won', 'draw', 'abandoned')),
  board int[] not null default '{}',
  turn uuid,
  round int not null default 0,
  round_at timestamptz,
  scores int[] not null default '{}',
  progress int[] not null default '{}',
  winners uuid[] not null default '{}',
  moves int not null default 0,
  ended_by uuid,
  timed boolean not null default false,
  deadline timestamptz, -- when the server has to act next, for stages too; `timed` says whether phones show it
  forfeit text check (forfeit in ('time', 'left')),
  starts_at timestamptz,
  created_at timestamptz not null default clock_timestamp(),
  updated_at timestamptz not null default clock_timestamp(),
  rematch_of uuid unique references public.circle_games (id) on delete set null,
  acted_at timestamptz not null default clock_timestamp(), -- when somebody last played, or the game began
  began uuid, -- who has the first turn
  choices int[] not null default '{}' -- what its starter chose, to know the same start when it is asked again
);
create index circle_games_room on public.circle_games (constellation_id, updated_at desc);
create index circle_games_live on public.circle_games (constellation_id) where status in ('open', 'active');
create index circle_games_over on public.circle_games (updated_at) where status not in ('open', 'active');
alter table public.circle_games enable row level security;
grant select (
  id, constellation_id, kind, pack, seats, players, status, board, turn, round, round_at, scores, progress, winners,
  moves, ended_by, timed, deadline, forfeit, starts_at, created_at, updated_at, rematch_of
) on public.circle_games to authenticated;

-- One policy that raises an error would silence the feeds of everybody, so nothing here can.
create policy "members read live games, and those that ended since they joined" on public.circle_games
  for select to authenticated using (
    constellation_id = any ((select private.my_rooms())::uuid[])
    and (
      status in ('open', 'active')
      or updated_at >= ((select private.my_rooms_since()) ->> constellation_id::text)::timestamptz
    )
  );
alter publication supabase_realtime add table public.circle_games;

-- Phones drop a row that looks older than theirs.
create function private.stamp_game() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := greatest(clock_timestamp(), old.updated_at + interval '1 microsecond');
  return new;
end $$;
-- Of the status, which every change by the game itself names. A game that loses only its rematch_of has not changed:
-- whoever joined since it ended must not come to see it.
create trigger stamp before update of status on public.circle_games
  for each row execute function private.stamp_game();

-- Who has looked at an open game, and who wants to hear no more of it.
create table private.game_marks (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  muted boolean not null default false,
  primary key (game_id, user_id)
);
create index game_marks_user on private.game_marks (user_id);
alter table private.game_marks enable row level security;

-- When a room was last dealt an item of a deck.
create table private.dealt (
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  deck text not null,
  item int not null,
  at timestamptz not null,
  primary key (constellation_id, deck, item)
);
alter table private.dealt enable row level security;

-- So many of these items for a room, for every deck of every game: new ones first, then from the half that it hasn't
-- had for longest. Strictly the oldest would bring the same ten back together.
create function private.deal(p_room uuid, p_deck text, p_items int[], p_n int) returns int[]
language sql volatile set search_path = '' as $$
  with known as (
    select i as item,
      case when d.at is not null then ntile(2) over (partition by d.at is null order by d.at) end as half
    from unnest(p_items) i
    left join private.dealt d on d.constellation_id = p_room and d.deck = p_deck and d.item = i
  ),
  chosen as (select item from known order by half nulls first, random() limit p_n),
  noted as (
    insert into private.dealt (constellation_id, deck, item, at)
    select p_room, p_deck, item, clock_timestamp() from chosen
    on conflict (constellation_id, deck, item) do update set at = excluded.at
    returning item
  )
  select array_agg(item order by random()) from noted
$$;

-- Whether a block stands between the two of a couple's room. In a circle it shuts nobody out of a game, or it would
-- show.
create function private.couple_apart(p_room uuid, p_user uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select 1
    from public.memberships
    where constellation_id = p_room and room_kind = 'couple' and user_id = any (private.apart_from(p_user))
  )
$$;

create function private.filled(g public.circle_games) returns int
language sql immutable set search_path = '' as $$ select count(u)::int from unnest(g.players) u $$;

-- Who sits next after a seat, round the table.
create function private.next_filled(g public.circle_games, p_seat int) returns uuid
language sql immutable set search_path = '' as $$
  select u from unnest(g.players) with ordinality p (u, i) where u is not null order by i <= p_seat, i limit 1
$$;

-- The caller's seat, from 1.
create function private.my_seat(g public.circle_games) returns int
language plpgsql stable set search_path = '' as $$
declare seat int := array_position(g.players, private.me());
begin
  if seat is null then perform private.refuse('not_seated'); end if;
  return seat;
end $$;

-- Who has the best score, of those who still sit there.
create function private.highest(g public.circle_games) returns uuid[]
language sql immutable set search_path = '' as $$
  select coalesce(array_agg(u order by i), '{}')
  from (
    select u, i, rank() over (order by coalesce(g.scores[i], 0) desc) as place
    from unnest(g.players) with ordinality p (u, i)
    where u is not null
  ) s
  where place = 1
$$;

-- Whether everybody who still sits there has come so far.
create function private.all_done(g public.circle_games, p_progress int) returns boolean
language sql immutable set search_path = '' as $$
  select coalesce(bool_and(coalesce(g.progress[i], 0) >= p_progress), true)
  from unnest(g.players) with ordinality p (u, i)
  where u is not null
$$;

-- When the clock of the next move runs out. It stands still until everybody has moved once: somebody may open a game
-- at noon whose other player first sees it at six.
create function private.move_clock(g public.circle_games) returns timestamptz
language sql volatile set search_path = '' as $$
  select clock_timestamp() + make_interval(secs => move_seconds)
  from private.game_kinds
  where kind = g.kind and g.timed and g.moves >= private.filled(g)
$$;

create function private.game_step(g public.circle_games, p_step text, p_seat int default null)
returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare name text := format('private.%I', 'game_' || g.kind || '_' || p_step);
begin
  if to_regprocedure(name || '(public.circle_games, int)') is not null then
    execute format('select * from %s($1, $2)', name) into g using g, p_seat;
  elsif p_step = 'move' then
    perform private.refuse('illegal_move');
  elsif p_step = 'left' then
    if g.turn is not null and array_position(g.players, g.turn) is null then
      g.turn := private.next_filled(g, p_seat);
      if g.timed then g.deadline := private.move_clock(g); end if; -- or the next one would be late at once
    end if;
  elsif p_step = 'late' then
    g := private.empty_seat(g, array_position(g.players, g.turn), 'time');
  end if;
  return g;
end $$;

create function private.begin_game(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  g.status := 'active';
  g.round := 0;
  g.round_at := clock_timestamp();
  g.progress := array_fill(0, array[cardinality(g.players)]);
  g.scores := g.progress;
  if array_position(g.players, g.began) is null then g.began := g.players[1]; end if;
  g.turn := g.began;
  return private.game_step(g, 'begun');
end $$;

-- Nobody is called to a game that is over.
create function private.call_off_game(p_room uuid, p_game uuid) returns void
language sql security definer set search_path = '' as $$
  delete from private.push_outbox
  where user_id in (select user_id from public.memberships where constellation_id = p_room)
    and tag = 'game-' || p_game
    and sent_at is null
$$;

create function private.end_game(
  g public.circle_games,
  p_status text,
  p_winners uuid[] default '{}',
  p_ended_by uuid default null,
  p_forfeit text default null
) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  g.status := p_status;
  g.winners := p_winners;
  g.ended_by := p_ended_by;
  g.forfeit := p_forfeit;
  g.deadline := null;
  perform private.note_results(g.constellation_id, g.kind, g.players, p_status, p_winners);
  perform private.call_off_game(g.constellation_id, g.id);
  return private.game_step(g, 'over');
end $$;

-- Ends it by the scores: a draw when all are level, else all with the best one have won.
create function private.end_by_scores(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare best uuid[] := private.highest(g);
begin
  if cardinality(best) = private.filled(g) then return private.end_game(g, 'draw'); end if;
  return private.end_game(g, 'won', best);
end $$;

-- The only statement that changes a game.
create function private.keep_game(g public.circle_games) returns void
language sql security definer set search_path = '' as $$
  update public.circle_games
  set players = g.players, status = g.status, board = g.board, turn = g.turn, round = g.round, round_at = g.round_at,
    scores = g.scores, progress = g.progress, winners = g.winners, moves = g.moves, ended_by = g.ended_by,
    deadline = g.deadline, forfeit = g.forfeit, starts_at = g.starts_at, began = g.began,
    acted_at = case
      when g.moves > moves or (g.status = 'active' and status = 'open') then clock_timestamp()
      else acted_at
    end
  where id = g.id
$$;

-- Takes somebody out of an active game who left it or, with "time", has run out of it.
create function private.empty_seat(g public.circle_games, p_seat int, p_why text) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare
  who uuid := g.players[p_seat];
  fewest int := (select k.fewest from private.game_kinds k where k.kind = g.kind);
begin
  if private.filled(g) = 2 and g.timed then
    return private.end_game(g, 'won', array_remove(array_remove(g.players, null), who), who, p_why);
  end if;
  if g.seats = 2 then return private.end_game(g, 'abandoned', '{}', who); end if;
  g.players[p_seat] := null;
  if g.timed then perform private.note_result(g.constellation_id, g.kind, who, 'loss'); end if;
  -- what each of three wrote of themselves is as good for two
  if private.filled(g) < (case g.kind when 'truths' then 2 else fewest end) then
    return private.end_game(g, 'abandoned', '{}', who);
  end if;
  return private.game_step(g, 'left', p_seat);
end $$;

-- Whether the server has to act: a countdown is over, or a deadline has passed. One second later, so that a move made
-- in time arrives in time.
create function private.is_due(g public.circle_games) returns boolean
language sql volatile set search_path = '' as $$
  select case g.status
    when 'open' then coalesce(g.starts_at <= clock_timestamp(), false)
    when 'active' then coalesce(g.deadline < clock_timestamp() - interval '1 second', false)
    else false
  end
$$;

create function private.do_due(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if g.status = 'active' then return private.game_step(g, 'late'); end if;
  if private.filled(g) < (select k.fewest from private.game_kinds k where k.kind = g.kind) then
    return private.end_game(g, 'abandoned');
  end if;
  return private.begin_game(g);
end $$;

-- The game as its clock has left it, locked, for a member of its room. To strangers there is no game.
create function private.take_game(p_game uuid, p_kind text default null) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid := (select constellation_id from public.circle_games where id = p_game);
  g public.circle_games;
begin
  if private.is_member(room) then perform 1 from public.constellations where id = room for key share; end if;
  select * into g
  from public.circle_games
  where id = p_game and kind = coalesce(p_kind, kind) and private.is_member(room) -- asked now that nobody can leave
  for update;
  if not found then perform private.refuse('no_such_game'); end if;
  if private.couple_apart(room, me) then perform private.refuse('blocked'); end if;
  if g.status = 'active' and private.is_due(g) then g := private.do_due(g); end if;
  return g;
end $$;

create function private.hold_game(p_game uuid, p_kind text, p_status text default 'active')
returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.take_game(p_game, p_kind);
begin
  if g.status <> p_status then
    perform private.refuse(
      case when p_status = 'open' then 'not_open' when g.status = 'open' then 'not_now' else 'game_over' end
    );
  end if;
  return g;
end $$;

-- The game, for whoever may read its row. What a kind keeps secret is read after this, and decided by seat and stage.
create function private.see_game(p_game uuid) returns public.circle_games
language plpgsql stable security definer set search_path = '' as $$
declare g public.circle_games;
begin
  select * into g
  from public.circle_games c
  where c.id = p_game
    and private.is_member(c.constellation_id)
    and (
      c.status in ('open', 'active')
      or c.updated_at >= (private.my_rooms_since() ->> c.constellation_id::text)::timestamptz
    );
  if not found then perform private.refuse('no_such_game'); end if;
  return g;
end $$;

-- Does what is due, if anything is. All phones ask at once, so it looks before it locks, and again after.
create function private.settle_game(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
begin
  if not private.is_due(g) then return; end if;
  perform 1 from public.constellations where id = g.constellation_id for key share;
  select * into g from public.circle_games where id = p_game for update;
  if private.is_due(g) then perform private.keep_game(private.do_due(g)); end if;
end $$;

create function private.leave_game(p_game uuid, p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games;
  seat int;
begin
  perform 1
  from public.constellations
  where id = (select constellation_id from public.circle_games where id = p_game)
  for key share;
  select * into g
  from public.circle_games
  where id = p_game and status in ('open', 'active') and p_user = any (players)
  for update;
  if not found then return; end if;
  if g.status = 'active' and private.is_due(g) then g := private.do_due(g); end if;
  seat := array_position(g.players, p_user);
  if g.status = 'open' then
    if seat = 1 then
      g := private.end_game(g, 'abandoned', '{}', p_user);
    else
      g.players := array_remove(g.players, p_user);
    end if;
  elsif g.status = 'active' and seat is not null then
    if g.kind = 'hotcold' and seat = coalesce(nullif(g.board[2], 0), 1) then -- nobody is left to be found
      g := private.end_game(g, 'abandoned', '{}', p_user);
    else
      g := private.empty_seat(g, seat, 'left');
    end if;
  end if;
  perform private.keep_game(g);
end $$;

-- Whoever leaves a room leaves its games.
create function private.games_left() returns trigger
language plpgsql security definer set search_path = '' as $$
declare x uuid;
begin
  if not exists (select 1 from public.constellations where id = old.constellation_id) then return null; end if;
  for x in
    select id
    from public.circle_games
    where constellation_id = old.constellation_id and status in ('open', 'active') and old.user_id = any (players)
    order by id
  loop
    perform private.leave_game(x, old.user_id);
  end loop;
  return null;
end $$;
create trigger games after delete on public.memberships for each row execute function private.games_left();

-- Two who are apart can't move, so no clock may run against them.
create function private.games_apart() returns trigger
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games;
begin
  for g in
    select x.*
    from public.circle_games x
    join public.constellations r on r.id = x.constellation_id
    join public.memberships a on a.constellation_id = r.id and a.user_id = new.blocker_id
    join public.memberships b on b.constellation_id = r.id and b.user_id = new.blocked_id
    where r.kind = 'couple' and x.status = 'active' and x.deadline is not null
    order by x.id
    for key share of r
    for update of x
  loop
    g.deadline := null;
    perform private.keep_game(g);
  end loop;
  return null;
end $$;
create trigger games after insert on public.blocks for each row execute function private.games_apart();
