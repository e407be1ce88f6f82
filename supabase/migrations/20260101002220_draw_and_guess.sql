-- Draw and guess. The board: the stage (0 pick, 1 draw, 2 reveal), the drawer's seat, the level of the word, how many
-- rounds there are, who got it, the drawer's points, and how often each draws. Rounds count from 1.
create table private.draw_rounds (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  round int not null,
  seat int not null,
  words text[] not null, -- one of each level
  word text,
  changes int not null default 0, -- to the drawing, so that a phone notices what it has missed
  primary key (game_id, round)
);
alter table private.draw_rounds enable row level security;

create table private.draw_strokes (
  game_id uuid not null,
  round int not null,
  seq int not null,
  colour int not null check (colour between 1 and 5),
  pts int[] not null,
  primary key (game_id, round, seq),
  foreign key (game_id, round) references private.draw_rounds on delete cascade
);
alter table private.draw_strokes enable row level security;

create table private.draw_guesses (
  id bigint generated always as identity primary key,
  game_id uuid not null references public.circle_games (id) on delete cascade,
  round int not null,
  user_id uuid not null references public.profiles (id) on delete cascade,
  body text not null,
  verdict text not null check (verdict in ('right', 'close', 'wrong')),
  points int not null default 0,
  at timestamptz not null default clock_timestamp()
);
create index draw_guesses_round on private.draw_guesses (game_id, round, id);
create index draw_guesses_user on private.draw_guesses (user_id);
alter table private.draw_guesses enable row level security;

-- The next seat draws, round the table.
create function private.dg_turn(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
declare seat int;
begin
  if g.round >= g.board[4] then return private.end_by_most(g); end if;
  seat := array_position(g.players, private.next_filled(g, g.board[2]));
  g.round := g.round + 1;
  g.board := array[0, seat, 0, g.board[4], 0, 0, g.board[7]];
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(20);
  insert into private.draw_rounds (game_id, round, seat, words)
  select g.id, g.round, seat, array_agg(w.word order by w.level)
  from generate_series(1, 3) l
  cross join lateral (
    select private.deal(
      g.constellation_id, 'draw', array(select id from private.draw_words where level = l), 1
    ) as dealt
  ) d
  join private.draw_words w on w.id = d.dealt[1];
  return g;
end $$;

create function private.game_draw_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
declare each int := case when private.filled(g) < 4 then 2 else 1 end;
begin
  g.turn := null;
  g.board := array[0, 0, 0, each * private.filled(g), 0, 0, each];
  return private.dg_turn(g);
end $$;

create function private.dg_draw(g public.circle_games, p_level int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  update private.draw_rounds set word = words[p_level] where game_id = g.id and round = g.round;
  g.board[1] := 1;
  g.board[3] := p_level;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(80);
  return g;
end $$;

create function private.dg_reveal(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.board[1] := 2;
  g.round_at := clock_timestamp();
  g.deadline := private.stage_end(6, true);
  return g;
end $$;

-- Whether everybody who can guess the word has.
create function private.dg_all_right(g public.circle_games) returns boolean
language sql stable set search_path = '' as $$
  select bool_and(
    exists (
      select 1 from private.draw_guesses where game_id = g.id and round = g.round and user_id = u and verdict = 'right'
    )
  )
  from unnest(g.players) with ordinality p (u, i)
  where u is not null and i <> g.board[2]
$$;

create function private.game_draw_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  return case g.board[1]
    when 0 then private.dg_draw(g, 2)
    when 1 then private.dg_reveal(g)
    else private.dg_turn(g)
  end;
end $$;

-- Whoever leaves takes the turns along that they haven't had.
create function private.game_draw_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if p_seat = g.board[2] and g.board[1] = 0 then
    delete from private.draw_rounds where game_id = g.id and round = g.round;
    g.round := g.round - 1;
  end if;
  g.board[4] := g.board[4] - g.board[7]
    + (select count(*)::int from private.draw_rounds where game_id = g.id and seat = p_seat);
  if p_seat = g.board[2] and g.board[1] = 0 then return private.dg_turn(g); end if;
  if g.board[1] = 1 and (p_seat = g.board[2] or private.dg_all_right(g)) then return private.dg_reveal(g); end if;
  return g;
end $$;

-- What a word and a guess have in common: small letters and digits, without accents and article.
create function private.dg_folded(p_text text) returns text
language sql immutable set search_path = '' as $$
  select regexp_replace(
    regexp_replace(
      lower(regexp_replace(normalize(p_text, nfkd), '[\u0300-\u036f]', '', 'g')), '^\s*(the|an|a)\s+', ''
    ),
    '[^[:alnum:]]', '', 'g'
  )
$$;

-- How many letters must change to make one text of the other.
create function private.letters_apart(a text, b text) returns int
language plpgsql immutable set search_path = '' as $$
declare
  before int[] := array(select j from generate_series(0, length(b)) j);
  now int[];
begin
  for i in 1 .. length(a) loop
    now := array[i];
    for j in 1 .. length(b) loop
      now[j + 1] := least(
        now[j] + 1, before[j + 1] + 1, before[j] + case when substr(a, i, 1) = substr(b, j, 1) then 0 else 1 end
      );
    end loop;
    before := now;
  end loop;
  return before[length(b) + 1];
end $$;

create function private.dg_judge(p_word text, p_guess text) returns text
language plpgsql immutable set search_path = '' as $$
declare
  word text := private.dg_folded(p_word);
  guess text := private.dg_folded(p_guess);
begin
  return case
    when word = guess then 'right'
    when strpos(guess, word) > 0
      or private.letters_apart(word, guess) <= case when length(word) < 7 then 1 else 2 end then 'close'
    else 'wrong'
  end;
end $$;

-- Chooses the word by its level.
create function public.dg_pick(p_game uuid, p_round int, p_level int) returns void
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, 'draw');
begin
  perform private.may_pick(g, p_round, g.board[1] = 0 and g.players[g.board[2]] = private.me());
  if not coalesce(p_level between 1 and 3, false) then perform private.refuse('illegal_move'); end if;
  g.moves := g.moves + 1;
  perform private.keep_game(private.dg_draw(g, p_level));
end $$;

-- A change to the drawing goes to the members by itself: the game's row isn't touched, or each line would be checked for
-- everybody who hears of games.
create function private.dg_tell(g public.circle_games, p_change jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare change int;
begin
  update private.draw_rounds
  set changes = changes + 1
  where game_id = g.id and round = g.round
  returning changes into change;
  perform private.tell(
    array(select user_id from public.memberships where constellation_id = g.constellation_id),
    'draw:' || g.id, 'drawn', p_change || jsonb_build_object('round', g.round, 'change', change)
  );
end $$;

create function private.dg_hold(p_game uuid, p_round int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.hold_game(p_game, 'draw');
begin
  perform private.may_pick(g, p_round, g.board[1] = 1 and g.players[g.board[2]] = private.me());
  return g;
end $$;

-- Draws a line: x and y by turns, in thousandths of the board.
create function public.dg_stroke(p_game uuid, p_round int, p_colour int, p_pts int[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.dg_hold(p_game, p_round);
  number int;
begin
  if not coalesce(
    p_colour between 1 and 5
      and cardinality(p_pts) between 2 and 800
      and cardinality(p_pts) % 2 = 0
      and array_ndims(p_pts) = 1
      and array_position(p_pts, null) is null
      and 0 <= all (p_pts)
      and 1000 >= all (p_pts),
    false
  )
  then
    perform private.refuse('illegal_move');
  end if;
  if (select count(*) from private.draw_strokes where game_id = g.id and round = g.round) >= 300 then
    perform private.refuse('not_now');
  end if;
  -- above those that were taken back, too
  number := (select changes + 1 from private.draw_rounds where game_id = g.id and round = g.round);
  insert into private.draw_strokes (game_id, round, seq, colour, pts) values (g.id, g.round, number, p_colour, p_pts);
  perform private.dg_tell(g, jsonb_build_object('seq', number, 'colour', p_colour, 'pts', to_jsonb(p_pts)));
end $$;

-- Takes the newest line back.
create function public.dg_undo(p_game uuid, p_round int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.dg_hold(p_game, p_round);
  gone int;
begin
  delete from private.draw_strokes
  where game_id = g.id
    and round = g.round
    and seq = (select max(seq) from private.draw_strokes where game_id = g.id and round = g.round)
  returning seq into gone;
  if gone is not null then perform private.dg_tell(g, jsonb_build_object('gone', gone)); end if;
end $$;

create function public.dg_clear(p_game uuid, p_round int) returns void
language plpgsql security definer set search_path = '' as $$
declare g public.circle_games := private.dg_hold(p_game, p_round);
begin
  delete from private.draw_strokes where game_id = g.id and round = g.round;
  if found then perform private.dg_tell(g, '{"gone": "all"}'); end if;
end $$;

-- Guesses the word: "right", "close" or "wrong".
create function public.dg_guess(p_game uuid, p_round int, p_guess text) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games := private.hold_game(p_game, 'draw');
  seat int := private.may_pick(g, p_round, g.board[1] = 1 and g.players[g.board[2]] <> me);
  body text;
  verdict text;
  points int := 0;
begin
  body := private.one_line(p_guess, 40);
  verdict := (select private.dg_judge(word, body) from private.draw_rounds where game_id = g.id and round = g.round);
  if exists (
    select 1 from private.draw_guesses d where d.game_id = g.id and d.round = g.round and d.user_id = me and d.verdict = 'right'
  )
  then
    if verdict <> 'right' then perform private.refuse('already_answered'); end if;
    return verdict; -- its answer was lost
  end if;
  if (select count(*) from private.draw_guesses where game_id = g.id and round = g.round and user_id = me) >= 40 then
    perform private.refuse('not_now'); -- words can be tried out by machine
  end if;
  if verdict = 'right' then
    points := round(
      (40 + 60 * greatest(0, extract(epoch from g.deadline - clock_timestamp())) / 80) * (g.board[3] + 1) / 2
    );
    g.scores[seat] := g.scores[seat] + points;
    g.scores[g.board[2]] := g.scores[g.board[2]] + round(points / 4.0);
    g.board[5] := g.board[5] + 1;
    g.board[6] := g.board[6] + round(points / 4.0);
  end if;
  insert into private.draw_guesses (game_id, round, user_id, body, verdict, points)
  values (g.id, g.round, me, body, verdict, points);
  g.moves := g.moves + 1;
  if private.dg_all_right(g) then g := private.dg_reveal(g); end if;
  perform private.keep_game(g);
  return verdict;
end $$;

create function public.dg_next(p_game uuid) returns void
language sql security definer set search_path = '' as $$ select private.settle_game(p_game) $$;

-- The word with its letters hidden, but for one or two: the same ones for everybody.
create function private.dg_hint(p_word text, p_seed text, p_shown boolean) returns text
language sql immutable set search_path = '' as $$
  with letters as (
    select i, substr(p_word, i, 1) as letter, count(*) filter (where substr(p_word, i, 1) ~ '[[:alnum:]]') over (order by i) as place
    from generate_series(1, length(p_word)) i
  ),
  size as (select max(place)::int as n, abs(hashtext(p_seed) % 1000) as chance from letters)
  select string_agg(
    case
      when letter !~ '[[:alnum:]]' then letter
      when p_shown and (place - 1 = chance % n or (n > 7 and place - 1 = (chance + n / 2) % n)) then letter
      else '_'
    end,
    '' order by i
  )
  from letters, size
$$;

-- The three words for whoever picks, the word for whoever draws it, its hint for the others, and at the end the word for
-- all.
create function public.dg_word(p_game uuid) returns table (round int, words text[], word text, hint text)
language plpgsql stable security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  is_drawer boolean := coalesce(g.players[g.board[2]] = private.me(), false);
  is_over boolean := g.status <> 'active' or g.board[1] = 2;
begin
  return query
    select r.round,
      case when is_drawer and not is_over and g.board[1] = 0 then r.words end,
      case when is_drawer or is_over then r.word end,
      case
        when not is_drawer and not is_over and g.board[1] = 1 then
          private.dg_hint(r.word, g.id::text || r.round, clock_timestamp() >= g.round_at + interval '40 seconds')
      end
    from private.draw_rounds r
    where r.game_id = g.id and r.round = g.round;
end $$;

-- The drawing of this round, and the newest change to it.
create function public.dg_strokes(p_game uuid) returns table (round int, seq int, colour int, pts int[], change int)
language plpgsql stable security definer set search_path = '' as $$
declare g public.circle_games := private.see_game(p_game);
begin
  return query
    select s.round, s.seq, s.colour, s.pts, r.changes
    from private.draw_rounds r
    join private.draw_strokes s on s.game_id = r.game_id and s.round = r.round
    where r.game_id = g.id and r.round = g.round
    order by s.seq;
end $$;

-- The guesses of this round. What is right, or close to it, would end the round for everybody.
create function public.dg_feed(p_game uuid)
returns table (user_id uuid, body text, verdict text, points int, guessed_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
declare
  g public.circle_games := private.see_game(p_game);
  me uuid := private.me();
begin
  return query
    select d.user_id,
      case
        when d.verdict = 'wrong' or (d.verdict = 'close' and (d.user_id = me or g.players[g.board[2]] = me)) then d.body
      end,
      d.verdict, d.points, d.at
    from private.draw_guesses d
    where d.game_id = g.id and d.round = g.round
    order by d.id;
end $$;

grant execute on function
  public.dg_pick(uuid, int, int),
  public.dg_stroke(uuid, int, int, int[]),
  public.dg_undo(uuid, int),
  public.dg_clear(uuid, int),
  public.dg_guess(uuid, int, text),
  public.dg_next(uuid),
  public.dg_word(uuid),
  public.dg_strokes(uuid),
  public.dg_feed(uuid)
to authenticated;
