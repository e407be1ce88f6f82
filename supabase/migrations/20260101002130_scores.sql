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

-- Only for the kinds that scoreboards count, and for people who still have an account: a game may end because one goes.
create function private.note_result(p_room uuid, p_kind text, p_user uuid, p_outcome text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.game_results (constellation_id, user_id, kind, outcome)
  select p_room, f.id, k.kind, p_outcome
  from private.game_kinds k, public.profiles f
  where k.kind = p_kind and k.scored and f.id = p_user;
  if found then perform private.tell_room(p_room, 'scores', 'scores'); end if;
end $$;

-- A shared win is a draw for those who share it, and a loss for the others.
create function private.note_results(p_room uuid, p_kind text, p_players uuid[], p_status text, p_winners uuid[])
returns void
language plpgsql security definer set search_path = '' as $$
begin
  if p_status = 'abandoned' or (p_status = 'won' and p_winners = '{}') then return; end if;
  insert into private.game_results (constellation_id, user_id, kind, outcome)
  select p_room, f.id, k.kind,
    case
      when p_status = 'draw' then 'draw'
      when f.id <> all (p_winners) then 'loss'
      when cardinality(p_winners) > 1 then 'draw'
      else 'win'
    end
  from private.game_kinds k, public.profiles f
  where k.kind = p_kind and k.scored and f.id = any (p_players);
  if found then perform private.tell_room(p_room, 'scores', 'scores'); end if;
end $$;

-- Requests to count anew. Everybody who has a result since the last time has to agree.
create table private.score_resets (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  asked_by uuid not null,
  asked uuid[] not null,
  agreed uuid[] not null,
  state text not null default 'open' check (state in ('open', 'done', 'cancelled')),
  expires_at timestamptz not null default now() + interval '48 hours',
  done_at timestamptz
);
create index score_resets_room on private.score_resets (constellation_id, done_at);
alter table private.score_resets enable row level security;

-- When a room last began to count anew.
create function private.scores_since(p_room uuid) returns timestamptz
language sql stable set search_path = '' as $$
  select max(done_at) from private.score_resets where constellation_id = p_room
$$;

-- Closes a request that needs nobody's word any more, and tells the room of every step.
create function private.settle_reset(p_request uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare r private.score_resets;
begin
  update private.score_resets
  set state = case when cardinality(asked) < 2 then 'cancelled' when asked <@ agreed then 'done' else state end,
    done_at = case when cardinality(asked) >= 2 and asked <@ agreed then clock_timestamp() end
  where id = p_request
  returning * into r;
  perform private.tell_room(r.constellation_id, 'scores', 'scores');
  return r.state;
end $$;

-- A request, locked, for a member of its room.
create function private.held_reset(p_request uuid) returns private.score_resets
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  room uuid := (select constellation_id from private.score_resets where id = p_request);
  r private.score_resets;
begin
  if private.is_member(room) then perform 1 from public.constellations where id = room for key share; end if;
  select * into r from private.score_resets where id = p_request and private.is_member(room) for update;
  if not found then perform private.refuse('no_such_request'); end if;
  if private.couple_apart(room, me) then perform private.refuse('blocked'); end if;
  return r;
end $$;

-- Whoever leaves is no longer asked, which may have been all that was missing.
create function private.reset_left() returns trigger
language plpgsql security definer set search_path = '' as $$
declare x uuid;
begin
  update private.score_resets
  set asked = array_remove(asked, old.user_id)
  where constellation_id = old.constellation_id
    and state = 'open'
    and expires_at > now()
    and old.user_id = any (asked)
  returning id into x;
  if found then perform private.settle_reset(x); end if;
  return null;
end $$;
create trigger scores after delete on public.memberships for each row execute function private.reset_left();

-- Wins, draws and losses since the last reset, of those who are in the room now.
create function public.game_scoreboard(p_room uuid)
returns table (
  user_id uuid,
  kind text,
  wins int,
  draws int,
  losses int
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then perform private.refuse('not_a_member'); end if;
  return query
  select r.user_id, r.kind, (count(*) filter (where r.outcome = 'win'))::int,
    (count(*) filter (where r.outcome = 'draw'))::int, (count(*) filter (where r.outcome = 'loss'))::int
  from private.game_results r
  join public.memberships m on m.constellation_id = r.constellation_id and m.user_id = r.user_id
  where r.constellation_id = p_room and r.ended_at > coalesce(private.scores_since(p_room), '-infinity')
  group by r.user_id, r.kind;
end $$;

-- Games and wins of all time and of this month (UTC), whatever was reset.
create function public.circle_leaderboard(p_circle uuid)
returns table (
  user_id uuid,
  kind text,
  played int,
  wins int,
  played_month int,
  wins_month int
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  month timestamptz := date_trunc('month', now(), 'UTC');
begin
  if not private.is_member(p_circle) then perform private.refuse('not_a_member'); end if;
  return query
  select r.user_id, r.kind, count(*)::int, (count(*) filter (where r.outcome = 'win'))::int,
    (count(*) filter (where r.ended_at >= month))::int,
    (count(*) filter (where r.outcome = 'win' and r.ended_at >= month))::int
  from private.game_results r
  join public.memberships m on m.constellation_id = r.constellation_id and m.user_id = r.user_id
  where r.constellation_id = p_circle
  group by r.user_id, r.kind;
end $$;

-- The last reset, and the request that waits. People whom the caller is apart from are counted, not named.
create function public.game_reset_state(p_room uuid)
returns table (
  scores_since timestamptz,
  request_id uuid,
  asked_by uuid,
  expires_at timestamptz,
  agreed uuid[],
  waiting uuid[],
  waiting_hidden int,
  mine_to_agree boolean
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  if not private.is_member(p_room) then perform private.refuse('not_a_member'); end if;
  return query
  select private.scores_since(p_room), r.id, r.asked_by, r.expires_at, coalesce(r.agreed, '{}'),
    array(select u from unnest(r.asked) u where u <> all (r.agreed) and u <> all (apart)),
    (select count(*)::int from unnest(r.asked) u where u <> all (r.agreed) and u = any (apart)),
    coalesce(me = any (r.asked) and me <> all (r.agreed), false)
  from (select 1) one
  left join private.score_resets r on r.constellation_id = p_room and r.state = 'open' and r.expires_at > now();
end $$;

create function public.request_score_reset(p_room uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  scored uuid[];
  x uuid;
begin
  if private.is_member(p_room) then perform 1 from public.constellations where id = p_room for key share; end if;
  if not private.is_member(p_room) then perform private.refuse('not_a_member'); end if;
  if exists (select 1 from public.constellations where id = p_room and kind = 'direct') then
    perform private.refuse('not_a_game_room');
  end if;
  if private.couple_apart(p_room, me) then perform private.refuse('blocked'); end if;
  perform private.lock('scores:' || p_room);
  if exists (
    select 1 from private.score_resets where constellation_id = p_room and state = 'open' and expires_at > now()
  )
  then
    perform private.refuse('reset_pending');
  end if;
  scored := array(select distinct user_id from public.game_scoreboard(p_room));
  if cardinality(scored) < 2 then perform private.refuse('need_two'); end if;
  insert into private.score_resets (constellation_id, asked_by, asked, agreed)
  values (p_room, me, scored, array[me])
  returning id into x;
  perform private.settle_reset(x);
  return x;
end $$;

-- Answers done, waiting, expired or cancelled.
create function public.agree_score_reset(p_request uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  r private.score_resets := private.held_reset(p_request);
begin
  if r.state <> 'open' then return r.state; end if;
  if r.expires_at <= now() then return 'expired'; end if;
  if me <> all (r.asked) then perform private.refuse('not_asked'); end if;
  if me = any (r.agreed) then return 'waiting'; end if;
  update private.score_resets set agreed = agreed || me where id = p_request;
  return replace(private.settle_reset(p_request), 'open', 'waiting');
end $$;

-- Any member may call it off.
create function public.cancel_score_reset(p_request uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare r private.score_resets := private.held_reset(p_request);
begin
  if r.state <> 'open' then return; end if;
  update private.score_resets set state = 'cancelled' where id = p_request;
  perform private.tell_room(r.constellation_id, 'scores', 'scores');
end $$;

grant execute on function
  public.game_scoreboard(uuid),
  public.circle_leaderboard(uuid),
  public.game_reset_state(uuid),
  public.request_score_reset(uuid),
  public.agree_score_reset(uuid),
  public.cancel_score_reset(uuid)
to authenticated;

create function private.sweep_scores() returns void
language sql security definer set search_path = '' as $$
  delete from private.score_resets where done_at is null and expires_at < now() - interval '7 days'
$$;
