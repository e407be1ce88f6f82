-- How finished games went, for each who played. They outlive the games.
create table private.game_results (
  id bigint generated always as identity primary key,
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  kind text not null,
  outcome text not null check (outcome in ('win', 'draw', 'loss')),
  ended_at timestamptz not null default clock_timestamp()
);
create index game_results_room on private.game_results (constellation_id, ended_at);
create index game_results_user on private.game_results (user_id);
alter table private.game_results enable row level security;

-- Only for the kinds that scoreboards count.
create function private.note_result(p_room uuid, p_kind text, p_user uuid, p_outcome text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.game_results (constellation_id, user_id, kind, outcome)
  select p_room, p_user, k.kind, p_outcome
  from private.game_kinds k
  where k.kind = p_kind and k.scored;
  if found then perform private.tell_room(p_room, 'scores', 'scores'); end if;
end $$;

-- A shared win is a draw for those who share it, and a loss for the others.
create function private.note_results(p_room uuid, p_kind text, p_players uuid[], p_status text, p_winners uuid[])
returns void
language plpgsql security definer set search_path = '' as $$
begin
  if p_status = 'abandoned' or (p_status = 'won' and p_winners = '{}') then return; end if;
  insert into private.game_results (constellation_id, user_id, kind, outcome)
  select p_room, u, k.kind,
    case
      when p_status = 'draw' then 'draw'
      when u <> all (p_winners) then 'loss'
      when cardinality(p_winners) > 1 then 'draw'
      else 'win'
    end
  from unnest(p_players) u, private.game_kinds k
  where u is not null and k.kind = p_kind and k.scored;
  if found then perform private.tell_room(p_room, 'scores', 'scores'); end if;
end $$;
