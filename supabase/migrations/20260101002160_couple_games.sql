-- The two board games that a couple keeps going beside everything else. No clock runs: a move can wait for days.
create table public.couple_games (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  kind text not null check (kind in ('tictactoe', 'connect4')),
  players uuid[] not null check (cardinality(players) = 2),
  board int[] not null,
  turn uuid,
  winner int check (winner in (1, 2)), -- the seat
  moves int not null default 0,
  status text not null default 'active' check (status in ('active', 'won', 'draw', 'abandoned')),
  ended_by uuid,
  rematch_of uuid unique references public.couple_games (id) on delete set null,
  created_at timestamptz not null default clock_timestamp(),
  updated_at timestamptz not null default clock_timestamp(),
  began uuid not null -- who had the first turn
);
create index couple_games_room on public.couple_games (constellation_id, updated_at desc);
alter table public.couple_games enable row level security;
grant select (
  id, constellation_id, kind, players, board, turn, winner, moves, status, ended_by, rematch_of, created_at, updated_at
) on public.couple_games to authenticated;

create policy "the two read their games" on public.couple_games
  for select to authenticated using (constellation_id = (select private.my_couple()));
alter publication supabase_realtime add table public.couple_games;

create trigger stamp before update of status on public.couple_games
  for each row execute function private.stamp_game();

-- A game, locked, for one of the two.
create function private.take_couple_game(p_game uuid) returns public.couple_games
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid := (select constellation_id from public.couple_games where id = p_game);
  g public.couple_games;
begin
  if private.is_member(room) then perform 1 from public.constellations where id = room for key share; end if;
  select * into g from public.couple_games where id = p_game and private.is_member(room) for update;
  if not found then perform private.refuse('no_such_game'); end if;
  return g;
end $$;

-- Both are there from the start. A game that follows another begins with whoever didn't begin that one.
create function private.new_couple_game(p_room uuid, p_kind text, p_after public.couple_games default null)
returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  other uuid := (select user_id from public.memberships where constellation_id = p_room and user_id <> me);
  first uuid := case when p_after.began = me then other else me end;
  x uuid;
begin
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  if other is null then perform private.refuse('no_partner_yet'); end if;
  if private.couple_apart(p_room, me) then perform private.refuse('blocked'); end if;
  insert into public.couple_games (constellation_id, kind, players, board, turn, began, rematch_of)
  values (p_room, p_kind, array[me, other], private.grid_start(p_kind), first, first, p_after.id)
  returning id into x;
  return x;
end $$;

-- The running game of this kind, or else a new one.
create function public.start_game(p_constellation uuid, p_kind text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  x uuid;
begin
  perform 1 from public.constellations where id = private.my_couple() for key share;
  if p_constellation is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  if coalesce(p_kind not in ('tictactoe', 'connect4'), true) then perform private.refuse('illegal_move'); end if;
  perform private.lock('games:' || p_constellation);
  select id into x
  from public.couple_games
  where constellation_id = p_constellation and kind = p_kind and status = 'active'
  order by created_at desc
  limit 1;
  if found then return x; end if;
  x := private.new_couple_game(p_constellation, p_kind);
  perform private.announce_game(p_constellation, x, 'couple', p_kind);
  return x;
end $$;

create function public.play_move(p_game uuid, p_move int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  g public.couple_games := private.take_couple_game(p_game);
  seat int := array_position(g.players, me);
begin
  if private.couple_apart(g.constellation_id, me) then perform private.refuse('blocked'); end if;
  if g.status <> 'active' then perform private.refuse('game_over'); end if;
  if g.turn is distinct from me then perform private.refuse('not_your_turn'); end if;
  g.board := private.grid_play(g.kind, g.board, seat, p_move);
  if private.grid_won(g.kind, g.board, seat) then
    g.status := 'won';
    g.winner := seat;
  elsif 0 <> all (g.board) then
    g.status := 'draw';
  end if;
  update public.couple_games
  set board = g.board, status = g.status, winner = g.winner, moves = moves + 1, turn = g.players[3 - seat]
  where id = p_game;
  if g.status <> 'active' then
    perform private.call_off_game(g.constellation_id, p_game);
    perform private.note_results(
      g.constellation_id, g.kind, g.players, g.status, case g.status when 'won' then array[me] else '{}' end
    );
  end if;
end $$;

create function public.forfeit_game(p_game uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare g public.couple_games := private.take_couple_game(p_game);
begin
  if g.status <> 'active' then perform private.refuse('game_over'); end if;
  update public.couple_games set status = 'abandoned', ended_by = private.me() where id = p_game;
  perform private.call_off_game(g.constellation_id, p_game);
end $$;

create function public.rematch_couple_game(p_game uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  g public.couple_games := private.take_couple_game(p_game);
  x uuid := (select id from public.couple_games where rematch_of = p_game);
begin
  if g.status = 'active' then perform private.refuse('not_over'); end if;
  return coalesce(x, private.new_couple_game(g.constellation_id, g.kind, g));
end $$;

grant execute on function
  public.start_game(uuid, text),
  public.play_move(uuid, int),
  public.forfeit_game(uuid),
  public.rematch_couple_game(uuid)
to authenticated;

create function private.sweep_couple_games() returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.couple_games
  set status = 'abandoned'
  where id in (
    select id
    from public.couple_games
    where status = 'active' and updated_at < now() - interval '14 days'
    for update skip locked
  );
  delete from public.couple_games
  where id in (
    select id
    from public.couple_games
    where status <> 'active' and updated_at < now() - interval '90 days'
    limit 1000
    for update skip locked
  );
end $$;
