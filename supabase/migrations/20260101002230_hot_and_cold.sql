-- Hot and cold: one hides, the others are told how far away they are. The board: the area's radius in metres, the
-- hider's seat, and the pings left by seat. `progress`: 0 seeks, 1 claims, 2 found, 3 gave up, 4 hides, 5 out of time.
-- `round` is 0 until the first distance is known; the ten minutes begin then.

-- Where somebody was in the last minute. Nobody reads a place: what goes out are distances.
create table private.hotcold_fixes (
  game_id uuid not null references public.circle_games (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  at timestamptz not null default clock_timestamp(),
  lat double precision not null,
  lng double precision not null,
  accuracy double precision not null,
  counts_from timestamptz not null, -- after a jump its sender has no distance for a while
  primary key (game_id, user_id, at)
);
create index hotcold_fixes_user on private.hotcold_fixes (user_id);
create index hotcold_fixes_at on private.hotcold_fixes (at);
alter table private.hotcold_fixes enable row level security;

create table private.hotcold_pings (
  id bigint generated always as identity primary key,
  game_id uuid not null references public.circle_games (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  at timestamptz not null default clock_timestamp()
);
create index hotcold_pings_game on private.hotcold_pings (game_id);
create index hotcold_pings_user on private.hotcold_pings (user_id);
alter table private.hotcold_pings enable row level security;

create function private.metres_apart(a_lat float8, a_lng float8, b_lat float8, b_lng float8) returns float8
language sql immutable strict set search_path = '' as $$
  select 12742000 * asin(
    sqrt(
      least(
        1,
        power(sind((b_lat - a_lat) / 2), 2) + cosd(a_lat) * cosd(b_lat) * power(sind((b_lng - a_lng) / 2), 2)
      )
    )
  )
$$;

create function private.game_hotcold_begun(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql set search_path = '' as $$
declare hider int := 1;
begin
  if g.rematch_of is not null then
    hider := array_position(g.players, g.began);
  elsif coalesce(g.board[2], 1) <> 1 then
    hider := (
      select i from unnest(g.players) with ordinality p (u, i) where u is not null order by random() limit 1
    );
  end if;
  g.turn := null;
  g.progress[hider] := 4;
  g.board := array[coalesce(g.board[1], 500), hider] || array_fill(3, array[cardinality(g.players)]);
  g.deadline := private.stage_end(600);
  return g;
end $$;

-- The whole seconds that have been played.
create function private.hc_passed(g public.circle_games) returns int
language sql volatile set search_path = '' as $$
  select least(600, extract(epoch from clock_timestamp() - g.round_at))::int
$$;

-- Fewest seconds win, else the hider. Claims that still wait for an answer count.
create function private.hc_finish(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare
  hider int := g.board[2];
  best int;
begin
  g.progress := array(
    select case p when 0 then 5 when 1 then 2 else p end from unnest(g.progress) with ordinality x (p, i) order by i
  );
  best := (select min(g.scores[i]) from unnest(g.progress) with ordinality x (p, i) where p = 2);
  g.scores[hider] := coalesce(
    (select max(g.scores[i]) from unnest(g.progress) with ordinality x (p, i) where p = 2 and 5 <> all (g.progress)),
    private.hc_passed(g)
  );
  return private.end_game(
    g, 'won',
    case
      when best is null then array[g.players[hider]]
      else array(
        select g.players[i]
        from unnest(g.progress) with ordinality x (p, i)
        where p = 2 and g.scores[i] = best
        order by i
      )
    end
  );
end $$;

-- Ends it once nobody seeks any more.
create function private.hc_settled(g public.circle_games) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select 1 from unnest(g.players) with ordinality p (u, i) where u is not null and g.progress[i] in (0, 1)
  )
  then
    return g;
  end if;
  return private.hc_finish(g);
end $$;

create function private.game_hotcold_late(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  if g.round = 0 then return private.end_game(g, 'abandoned'); end if;
  return private.hc_finish(g);
end $$;

create function private.game_hotcold_left(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  g.progress[p_seat] := 3; -- whoever leaves has given up, also after finding the hider
  delete from private.hotcold_fixes where game_id = g.id and user_id <> all (array_remove(g.players, null));
  return private.hc_settled(g);
end $$;

create function private.game_hotcold_over(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.hotcold_fixes where game_id = g.id;
  if g.forfeit is not null then g.scores[g.board[2]] := private.hc_passed(g); end if; -- the only seeker has left
  return g;
end $$;

-- The fastest finder hides next, else the seat after the hider's. If they don't join, whoever starts it hides.
create function private.game_hotcold_again(g public.circle_games, p_seat int) returns public.circle_games
language plpgsql security definer set search_path = '' as $$
declare o public.circle_games;
begin
  select * into o from public.circle_games where id = g.rematch_of;
  g.began := coalesce(
    (
      select o.players[i]
      from unnest(o.progress) with ordinality x (p, i)
      where p = 2 and o.players[i] is not null
      order by o.scores[i], i
      limit 1
    ),
    private.next_filled(o, o.board[2])
  );
  g.board := array[o.board[1], case when g.began = g.players[1] then 1 else 0 end];
  return g;
end $$;

-- Starts a game in which the caller hides, or somebody at random.
create function public.start_hotcold(p_room uuid, p_me_hides boolean, p_radius int) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  if not coalesce(p_radius between 100 and 1000, false) then perform private.refuse('illegal_move'); end if;
  return private.new_game(
    p_room, 'hotcold', 6, null, true, array[p_radius, case when coalesce(p_me_hides, true) then 1 else 0 end]
  );
end $$;

-- A phone's newest fix that counts, before a moment.
create function private.hc_fix_of(p_game uuid, p_user uuid, p_before timestamptz default null)
returns private.hotcold_fixes
language sql stable set search_path = '' as $$
  select *
  from private.hotcold_fixes
  where game_id = p_game
    and user_id = p_user
    and at > clock_timestamp() - interval '60 seconds'
    and at <= coalesce(p_before, clock_timestamp())
    and counts_from <= coalesce(p_before, clock_timestamp())
  order by at desc
  limit 1
$$;

-- Tells the game where the caller is. Only distances come of it, and a minute later it is gone.
create function public.hc_fix(p_game uuid, p_lat float8, p_lng float8, p_accuracy float8 default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games := private.hold_game(p_game, 'hotcold');
  seat int := private.my_seat(g);
  now timestamptz := clock_timestamp();
  accuracy float8 := coalesce(p_accuracy, 50);
  last private.hotcold_fixes;
  counts_from timestamptz := now;
begin
  if g.progress[seat] not in (0, 1, 4) then perform private.refuse('not_seeking'); end if;
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  -- 'NaN' is a number to the API, and greater than all others
  if not coalesce(p_lat between -90 and 90 and p_lng between -180 and 180 and accuracy between 0 and 5000, false) then
    perform private.refuse('illegal_move');
  end if;
  delete from private.hotcold_fixes where game_id = g.id and at < now - interval '60 seconds';
  if accuracy > 100 then return; end if;
  select * into last from private.hotcold_fixes where game_id = g.id and user_id = me order by at desc limit 1;
  if found then
    counts_from := last.counts_from;
    -- Faster than anybody runs: a place that jumped, or one that was made up. Three of those would give the hider away.
    if private.metres_apart(last.lat, last.lng, p_lat, p_lng) - last.accuracy - accuracy
      > 12 * extract(epoch from now - last.at)
    then
      delete from private.hotcold_fixes where game_id = g.id and user_id = me;
      counts_from := now + interval '30 seconds';
    end if;
  end if;
  insert into private.hotcold_fixes (game_id, user_id, at, lat, lng, accuracy, counts_from)
  values (g.id, me, now, p_lat, p_lng, accuracy, counts_from);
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

-- How far a seeker was from the hider at a moment, and how exactly that was known.
create function private.hc_between(
  p_game uuid,
  p_seeker uuid,
  p_hider uuid,
  p_before timestamptz default null,
  out metres float8,
  out accuracy float8,
  out at timestamptz
)
language plpgsql stable set search_path = '' as $$
declare
  a private.hotcold_fixes := private.hc_fix_of(p_game, p_seeker, p_before);
  b private.hotcold_fixes := private.hc_fix_of(p_game, p_hider, p_before);
begin
  metres := private.metres_apart(a.lat, a.lng, b.lat, b.lng);
  accuracy := greatest(a.accuracy, b.accuracy);
  at := case when metres is not null then least(a.at, b.at) end;
end $$;

-- What a player may know now, in whole metres. Two who are apart learn nothing of one another.
create function public.hc_state(p_game uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.circle_games := private.see_game(p_game);
  seat int := private.my_seat(g);
  hider uuid := g.players[g.board[2]];
  apart uuid[] := private.apart_from(me);
  is_hider boolean := seat = g.board[2];
  mine record;
  before record;
  earlier record;
  change float8;
  burning boolean;
  signal text;
  closest jsonb;
  pings jsonb;
begin
  if g.status <> 'active' then return jsonb_build_object('status', g.status); end if;
  select * into mine from private.hc_between(g.id, me, case when not is_hider and hider <> all (apart) then hider end);
  select * into before from private.hc_between(g.id, me, hider, clock_timestamp() - interval '10 seconds');
  select * into earlier from private.hc_between(g.id, me, hider, clock_timestamp() - interval '30 seconds');
  if mine.metres is not null then
    burning := mine.metres <= case when mine.accuracy > 15 then 30 else 15 end;
    change := mine.metres - before.metres;
    signal := case
      when burning then 'burning'
      when change is null then null
      -- a phone that lies still drifts by that much
      when abs(change) <= greatest(3, greatest(mine.accuracy, before.accuracy) * 2 / 3) then 'same'
      when change < 0 then 'warmer'
      else 'colder'
    end;
  end if;
  select jsonb_build_object('user_id', u, 'metres', round(d.metres))
  into closest
  from unnest(g.players) with ordinality p (u, i)
  cross join lateral private.hc_between(g.id, u, hider) d
  where i <> g.board[2]
    and g.progress[i] in (0, 1)
    and d.metres is not null
    and u <> all (apart)
    and hider <> all (apart)
    and u <> all (private.apart_from(hider))
  order by d.metres, i
  limit 1;
  if is_hider then
    select jsonb_build_object('count', count(*), 'last_at', max(p.at), 'last_from', (array_agg(p.user_id order by p.at desc))[1])
    into pings
    from private.hotcold_pings p
    where p.game_id = g.id and p.user_id <> all (apart);
  end if;
  return jsonb_build_object(
    'status', g.status,
    'metres', round(mine.metres),
    'fixed_at', mine.at,
    'signal', signal,
    'trend', round(mine.metres - earlier.metres),
    'heat', case
      when burning then 1
      when mine.metres is not null then round((1 - least(1, mine.metres / g.board[1]))::numeric, 2)
    end,
    'closest', closest,
    'hider_fixed', hider <> all (apart) and (private.hc_fix_of(g.id, hider)).at is not null,
    'my_fix_at', (
      select max(at) from private.hotcold_fixes where game_id = g.id and user_id = me
    ),
    'pings', pings
  );
end $$;

-- Makes the hider's phone sound.
create function public.hc_ping(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'hotcold');
  seat int := private.my_seat(g);
begin
  if g.progress[seat] <> 0 then perform private.refuse('not_seeking'); end if;
  if g.board[2 + seat] < 1 then perform private.refuse('no_pings_left'); end if;
  g.board[2 + seat] := g.board[2 + seat] - 1;
  g.moves := g.moves + 1;
  insert into private.hotcold_pings (game_id, user_id) values (g.id, private.me());
  perform private.keep_game(g);
end $$;

-- Claims to have found the hider. The time counts from here, not from the hider's yes.
create function public.hc_found(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'hotcold');
  seat int := private.my_seat(g);
  me uuid := private.me();
  hider uuid := g.players[g.board[2]];
  between_us record;
begin
  if g.progress[seat] = 1 then return; end if;
  if g.progress[seat] <> 0 then perform private.refuse('not_seeking'); end if;
  select * into between_us from private.hc_between(g.id, me, hider);
  if coalesce(between_us.metres > 30, true) or hider = any (private.apart_from(me)) then -- as if no phone had sent
    perform private.refuse('too_far');
  end if;
  g.progress[seat] := 1;
  g.scores[seat] := private.hc_passed(g);
  g.moves := g.moves + 1;
  perform private.keep_game(g);
end $$;

-- The hider's yes or no to whoever claims.
create function public.hc_confirm(p_game uuid, p_seat int, p_yes boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'hotcold');
  seat int := private.my_seat(g);
begin
  if seat <> g.board[2] then perform private.refuse('not_the_hider'); end if;
  if g.progress[p_seat] is distinct from 1 or g.players[p_seat] is null then perform private.refuse('not_now'); end if;
  g.moves := g.moves + 1;
  if coalesce(p_yes, false) then
    g.progress[p_seat] := 2;
    delete from private.hotcold_fixes where game_id = g.id and user_id = g.players[p_seat];
    g := private.hc_settled(g);
  else
    g.progress[p_seat] := 0;
    g.scores[p_seat] := 0;
  end if;
  perform private.keep_game(g);
end $$;

create function public.hc_give_up(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  g public.circle_games := private.hold_game(p_game, 'hotcold');
  seat int := private.my_seat(g);
begin
  if g.progress[seat] = 3 then return; end if;
  if g.progress[seat] not in (0, 1) then perform private.refuse('not_seeking'); end if;
  g.progress[seat] := 3;
  g.scores[seat] := 0;
  g.moves := g.moves + 1;
  delete from private.hotcold_fixes where game_id = g.id and user_id = private.me();
  perform private.keep_game(private.hc_settled(g));
end $$;

-- Going dark takes one's places back. A refused hc_fix can't: what it deletes comes back with the refusal.
create function private.hotcold_dark() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.hotcold_fixes where user_id = new.user_id;
  return null;
end $$;
create trigger hotcold after insert or update on private.pauses for each row execute function private.hotcold_dark();

create function private.sweep_hotcold() returns void
language sql security definer set search_path = '' as $$
  delete from private.hotcold_fixes where at < clock_timestamp() - interval '60 seconds'
$$;

grant execute on function
  public.start_hotcold(uuid, boolean, int),
  public.hc_fix(uuid, float8, float8, float8),
  public.hc_state(uuid),
  public.hc_ping(uuid),
  public.hc_found(uuid),
  public.hc_confirm(uuid, int, boolean),
  public.hc_give_up(uuid)
to authenticated;
