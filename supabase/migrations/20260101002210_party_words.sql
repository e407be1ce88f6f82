-- Party games that are written: a story that goes round line by line, and two truths and a lie.

-- What somebody wrote, on one line; refused when it is too long or shows nothing.
create function private.one_line(p_text text, p_most int) returns text
language plpgsql stable set search_path = '' as $$
declare line text := btrim(regexp_replace(p_text, '[\s\u0085\u2028\u2029]+', ' ', 'g'));
begin
  if not coalesce(char_length(line) <= p_most and private.is_name(line), false) then
    perform private.refuse('illegal_move');
  end if;
  return line;
end $$;

-- Story chain. The board: the genre, the number of lines, how many turns have passed since the last one, the writer's
-- seat, and the nudge. `round` counts the lines.
create table private.story_lines (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  n int not null,
  user_id uuid not null references public.profiles (id) on delete cascade,
  body text not null check (char_length(body) <= 140),
  primary key (game_id, n)
);
create index story_lines_user on private.story_lines (user_id);
alter table private.story_lines enable row level security;

-- A story begins with a line, so it can't be begun like other games.
create function private.game_story_joining(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if cardinality(g.board) = 0 then perform private.refuse('illegal_move'); end if;
  return g;
end $$;

create function private.sc_pass(g public.circle_games, p_from int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.turn := private.next_filled(g, p_from);
  g.board[4] := array_position(g.players, g.turn);
  g.board[5] := 0;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(3 * 60 * 60);
  return g;
end $$;

create function private.game_story_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.round := 1;
  g.board := array[g.board[1], greatest(6, private.filled(g)), 0, 0, 0];
  return private.sc_pass(g, 1);
end $$;

create function private.game_story_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  g.board[3] := g.board[3] + 1;
  if g.board[3] >= private.filled(g) then return private.end_game(g, 'won'); end if; -- it ends where it stands
  return private.sc_pass(g, g.board[4]);
end $$;

create function private.game_story_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if p_seat = g.board[4] then return private.sc_pass(g, p_seat); end if;
  return g;
end $$;

-- Starts a story with its first line.
create function public.start_story_chain(p_circle uuid, p_genre int, p_line text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  line text := private.one_line(p_line, 140);
  game uuid;
begin
  if not coalesce(p_genre between 1 and 4, false) then perform private.refuse('illegal_move'); end if;
  game := private.new_game(p_circle, 'story', 8, null, false, array[p_genre]);
  insert into private.story_lines (game_id, n, user_id, body)
  values (game, 1, private.me(), line)
  on conflict (game_id, n) do update set body = excluded.body; -- the same start, asked again with a better line
  return game;
end $$;

create function public.sc_write(p_game uuid, p_round int, p_line text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'story');
  seat int := private.may_pick(g, p_round, g.turn = private.me());
begin
  insert into private.story_lines (game_id, n, user_id, body)
  values (g.id, g.round + 1, private.me(), private.one_line(p_line, 140));
  g.round := g.round + 1;
  g.moves := g.moves + 1;
  g.board[3] := 0;
  if g.round >= g.board[2] then
    g := private.end_game(g, 'won');
  else
    g := private.sc_pass(g, seat);
  end if;
  perform private.keep_game(g);
end $$;

create function public.sc_next(p_game uuid) returns void
language sql security definer set search_path = '' as $$ select private.settle_game(p_game) $$;

-- Asks the writer for their line, once a turn.
create function public.sc_nudge(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'story');
  seat int := private.my_seat(g);
begin
  if seat = g.board[4] then perform private.refuse('not_your_turn'); end if;
  if g.board[5] = g.round + 1 then perform private.refuse('not_now'); end if;
  g.board[5] := g.round + 1;
  perform private.push(
    array[g.turn], private.me(), 'message', g.constellation_id, 'is waiting for your line',
    jsonb_build_object(
      'game', g.id, 'scope', 'circle',
      'chat', (select name from public.constellations where id = g.constellation_id and kind <> 'couple')
    ),
    'game-' || g.id
  );
  perform private.keep_game(g);
end $$;

-- Who wrote which line. While the story runs, its writer reads the last one, and nobody any other, not even their own.
create function public.sc_lines(p_game uuid) returns table (n int, user_id uuid, body text)
language plpgsql stable security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  me uuid := private.me();
begin
  return query
    select l.n, l.user_id, case when g.status <> 'active' or (l.n = g.round and g.turn = me) then l.body end
    from private.story_lines l
    where l.game_id = g.id and g.status <> 'open'
    order by l.n;
end $$;

-- Two truths and a lie. The board: the stage (0 all write, 1 the others guess, 2 the lie shows) and the writer's seat.
create table private.truth_lines (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  n int not null check (n between 1 and 3),
  body text not null check (char_length(body) <= 120),
  lie boolean not null,
  round int, -- of the writer's turn, once it has come
  primary key (game_id, user_id, n)
);
create index truth_lines_user on private.truth_lines (user_id);
alter table private.truth_lines enable row level security;

create function private.game_truths_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.turn := null;
  g.board := array[0, 0];
  g.deadline := private.stage_end(80);
  return g;
end $$;

-- The next who saved three lines, in the order of the seats.
create function private.tl_turn(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare
  seat int := (
    select min(i)
    from unnest(g.players) with ordinality p (u, i)
    where i > g.board[2] and exists (select 1 from private.truth_lines where game_id = g.id and user_id = u)
  );
begin
  if seat is null then
    if g.board[1] = 0 then return private.end_game(g, 'abandoned'); end if;
    return private.end_by_most(g);
  end if;
  if g.board[1] <> 0 then g.round := g.round + 1; end if;
  g.board := array[1, seat];
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(20);
  update private.truth_lines set round = g.round where game_id = g.id and user_id = g.players[seat];
  return g;
end $$;

create function private.tl_reveal(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board[1] := 2;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(6, true);
  g.scores[g.board[2]] := g.scores[g.board[2]] + (
    select count(*)
    from private.game_picks p
    join private.truth_lines l on l.game_id = g.id and l.user_id = p.about and l.n = p.pick
    where p.game_id = g.id and p.round = g.round and not l.lie
  );
  return g;
end $$;

-- Whether everybody but the writer has guessed.
create function private.tl_all_guessed(g public.circle_games) returns boolean
language sql stable set search_path = '' as $$
  select bool_and(coalesce(g.progress[i], 0) > g.round + 1)
  from unnest(g.players) with ordinality p (u, i)
  where u is not null and i <> g.board[2]
$$;

create function private.game_truths_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if g.board[1] = 1 then return private.tl_reveal(g); end if;
  return private.tl_turn(g);
end $$;

create function private.game_truths_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if g.board[1] = 0 and private.all_done(g, 1) then return private.tl_turn(g); end if;
  if g.board[1] = 1 and p_seat = g.board[2] then return private.tl_turn(g); end if;
  if g.board[1] = 1 and private.tl_all_guessed(g) then return private.tl_reveal(g); end if;
  return g;
end $$;

-- Saves the caller's three lines. The lie is 1, 2 or 3.
create function public.tl_write(p_game uuid, p_one text, p_two text, p_three text, p_lie int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'truths');
  seat int := private.my_seat(g);
  lines text[];
begin
  if g.board[1] <> 0 then perform private.refuse('not_your_turn'); end if;
  lines := array[private.one_line(p_one, 120), private.one_line(p_two, 120), private.one_line(p_three, 120)];
  if exists (select 1 from private.truth_lines where game_id = g.id and user_id = private.me()) then
    if exists (
      select 1
      from private.truth_lines
      where game_id = g.id and user_id = private.me() and (body <> lines[n] or lie <> (n = p_lie))
    )
    then
      perform private.refuse('already_answered');
    end if;
    return;
  end if;
  if not coalesce(p_lie between 1 and 3, false) then perform private.refuse('illegal_move'); end if;
  insert into private.truth_lines (game_id, user_id, n, body, lie)
  select g.id, private.me(), i, lines[i], i = p_lie
  from generate_series(1, 3) i;
  g.progress[seat] := 1;
  g.moves := g.moves + 1;
  if private.all_done(g, 1) then g := private.tl_turn(g); end if;
  perform private.keep_game(g);
end $$;

-- Takes one of the writer's lines for the lie.
create function public.tl_guess(p_game uuid, p_round int, p_pick int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'truths');
  writer uuid := g.players[g.board[2]];
  seat int := private.may_pick(g, p_round, g.board[1] = 1 and writer <> private.me());
  before int := g.moves;
begin
  g := private.take_pick(g, seat, p_pick, writer, p_round + 2, p_pick between 1 and 3);
  if g.moves = before then return; end if;
  if private.tl_all_guessed(g) then g := private.tl_reveal(g); end if;
  perform private.keep_game(g);
end $$;

create function public.tl_next(p_game uuid) returns void
language sql security definer set search_path = '' as $$ select private.settle_game(p_game) $$;

-- The caller's own lines; those of whoever had their turn, and of the writer, whose lie shows last. Of the others, none.
create function public.tl_lines(p_game uuid) returns table (user_id uuid, n int, body text, lie boolean)
language plpgsql stable security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  me uuid := private.me();
begin
  return query
    select l.user_id, l.n, l.body, case when l.user_id = me or l.round < g.round or g.board[1] = 2 then l.lie end
    from private.truth_lines l
    where l.game_id = g.id and (l.user_id = me or l.round <= g.round)
    order by l.round, l.user_id, l.n;
end $$;

-- Who took which line for the lie, once it has shown, and the caller's own guesses.
create function public.tl_guesses(p_game uuid) returns table (subject uuid, user_id uuid, pick int)
language plpgsql stable security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  me uuid := private.me();
begin
  return query
    select p.about, p.user_id, p.pick
    from private.game_picks p
    where p.game_id = g.id and (p.round < g.round or g.board[1] = 2 or p.user_id = me)
    order by p.round, p.at;
end $$;

grant execute on function
  public.start_story_chain(uuid, int, text),
  public.sc_write(uuid, int, text),
  public.sc_next(uuid),
  public.sc_nudge(uuid),
  public.sc_lines(uuid),
  public.tl_write(uuid, text, text, text, int),
  public.tl_guess(uuid, int, int),
  public.tl_next(uuid),
  public.tl_lines(uuid),
  public.tl_guesses(uuid)
to authenticated;
