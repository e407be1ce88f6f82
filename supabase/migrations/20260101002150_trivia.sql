-- Trivia: the questions, and games in which everybody answers the same ten.
--
-- A filter is "mixed", or a group and a value, as "category.food" or "tag.nba". The packs that phones carry too are
-- here as well, in their order, for the server alone says who was right.
create table private.trivia_questions (
  id int primary key,
  question text not null check (char_length(question) between 1 and 200),
  options text[] not null check (cardinality(options) = 4 and array_position(options, null) is null),
  answer int not null check (answer between 0 and 3), -- the place of the right one, from 0
  category text not null check (
    category in (
      'history', 'geography', 'science', 'nature', 'sport', 'music', 'film-tv', 'literature', 'food', 'language',
      'people', 'technology', 'art', 'religion-myth', 'general'
    )
  ),
  continent text not null default 'world' check (
    continent in (
      'africa', 'asia', 'europe', 'north-america', 'south-america', 'oceania', 'antarctica', 'world'
    )
  ),
  era text check (era in ('ancient', 'medieval', 'early-modern', 'c19', 'c20', 'c21')),
  difficulty int not null check (difficulty between 1 and 3),
  topic text check (
    topic in (
      'football', 'basketball', 'tennis', 'cricket', 'athletics', 'motorsport', 'combat', 'golf', 'rugby',
      'american-football', 'baseball', 'olympics', 'cycling', 'other'
    )
  ),
  tags text[] not null default '{}' check (
    tags <@ array[
      'premier-league', 'efl', 'fa-cup', 'la-liga', 'serie-a', 'bundesliga', 'ligue-1', 'champions-league',
      'europa-league', 'club-world-cup', 'world-cup', 'euros', 'afcon', 'copa-america', 'nba', 'euroleague', 'fiba',
      'wnba'
    ]
  ),
  pack text,
  place int check (place between 1 and 10),
  unique (pack, place),
  check ((pack is null) = (place is null))
);
alter table private.trivia_questions enable row level security;

-- What a game asks. It goes with the game, for the last answer may be asked for after its end.
create table private.trivia_games (
  game_id uuid primary key references public.circle_games (id) on delete cascade,
  questions int[] not null
);
alter table private.trivia_games enable row level security;

create function private.questions_for(p_filter text) returns int[]
language sql stable set search_path = '' as $$
  select coalesce(array_agg(id), '{}')
  from private.trivia_questions
  where p_filter in (
      'mixed', 'category.' || category, 'continent.' || continent, 'era.' || era, 'difficulty.' || difficulty,
      'topic.' || topic
    )
    or (p_filter like 'tag.%' and substr(p_filter, 5) = any (tags))
$$;

-- Ten questions for a room. One that came up under another filter isn't new under this one.
create function private.deal_questions(p_room uuid, p_filter text) returns int[]
language plpgsql volatile set search_path = '' as $$
declare found_questions int[] := private.questions_for(p_filter);
begin
  if cardinality(found_questions) < 10 then perform private.refuse('no_such_pack'); end if;
  return private.deal(p_room, 'trivia', found_questions, 10);
end $$;

-- The ten of a pack that phones carry, in order; none for any other name.
create function private.pack_questions(p_pack text) returns int[]
language sql stable set search_path = '' as $$
  select coalesce(array_agg(id order by place), '{}') from private.trivia_questions where pack = p_pack
$$;

create function private.game_trivia_joining(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if cardinality(
    case
      when g.pack like 'bank:%' then private.questions_for(substr(g.pack, 6))
      else private.pack_questions(g.pack)
    end
  ) < 10
  then
    perform private.refuse('no_such_pack');
  end if;
  return g;
end $$;

create function private.game_trivia_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  insert into private.trivia_games (game_id, questions)
  values (
    g.id,
    case
      when g.pack like 'bank:%' then private.deal_questions(g.constellation_id, substr(g.pack, 6))
      else private.pack_questions(g.pack)
    end
  );
  g.turn := null;
  if g.timed then g.deadline := g.round_at + interval '20 seconds'; end if;
  return g;
end $$;

create function private.next_question(g public.circle_games) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if g.round >= 9 then
    if g.moves = 0 then return private.end_game(g, 'abandoned'); end if; -- the clock asked, and nobody was there
    return private.end_by_scores(g);
  end if;
  g.round := g.round + 1;
  g.round_at := clock_timestamp();
  if g.timed then g.deadline := g.round_at + interval '22 seconds'; end if; -- two of them show the last answer
  return g;
end $$;

create function private.game_trivia_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  if private.all_done(g, g.round + 1) then return private.next_question(g); end if;
  return g;
end $$;

create function private.game_trivia_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
begin
  g.progress := array_fill(g.round + 1, array[cardinality(g.players)]);
  return private.next_question(g);
end $$;

create function private.right_option(p_game uuid, p_question int) returns int
language sql stable set search_path = '' as $$
  select q.answer
  from private.trivia_games t
  join private.trivia_questions q on q.id = t.questions[p_question + 1]
  where t.game_id = p_game
$$;

create function public.start_circle_trivia(p_circle uuid, p_filter text default null, p_timed boolean default false)
returns uuid
language plpgsql security definer set search_path = '' as $$
begin return private.new_game(p_circle, 'trivia', 8, 'bank:' || coalesce(p_filter, 'mixed'), p_timed); end $$;

-- Answers whether this was right. The next question comes when everybody has answered.
create function public.answer_circle_question(p_game uuid, p_question int, p_pick int) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'trivia');
  seat int;
  correct boolean;
begin
  if p_question is distinct from g.round then perform private.refuse('not_this_question'); end if;
  seat := private.my_seat(g);
  if g.progress[seat] > g.round then perform private.refuse('already_answered'); end if;
  if coalesce(p_pick not between 0 and 3, true) then perform private.refuse('illegal_move'); end if;
  correct := coalesce(p_pick = private.right_option(p_game, p_question), false);
  g.scores[seat] := g.scores[seat] + correct::int;
  g.progress[seat] := g.round + 1;
  g.moves := g.moves + 1;
  if private.all_done(g, g.round + 1) then g := private.next_question(g); end if;
  perform private.keep_game(g);
  return correct;
end $$;

-- The question that is asked now, for the members of the room.
create function public.circle_trivia_question(p_game uuid)
returns table (
  question text,
  options text[],
  round int
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare g public.circle_games := private.see_game(p_game);
begin
  return query
  select q.question, q.options, g.round
  from private.trivia_games t
  join private.trivia_questions q on q.id = t.questions[g.round + 1]
  where t.game_id = p_game and g.status = 'active';
end $$;

-- The right option, once the caller has answered that question or it is over; else null.
create function public.circle_trivia_answer(p_game uuid, p_question int) returns int
language plpgsql stable security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games := private.see_game(p_game);
begin
  if p_question < g.round
    or (p_question = g.round and (g.status <> 'active' or g.progress[array_position(g.players, me)] > g.round))
  then
    return private.right_option(p_game, p_question);
  end if;
  return null;
end $$;

grant execute on function
  public.start_circle_trivia(uuid, text, boolean),
  public.answer_circle_question(uuid, int, int),
  public.circle_trivia_question(uuid),
  public.circle_trivia_answer(uuid, int)
to authenticated;
