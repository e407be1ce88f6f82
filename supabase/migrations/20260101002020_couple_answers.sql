-- What the two have answered to the questions that they share. A round has one answer of each, which never changes: it
-- could otherwise be altered once the other's is known.
create table public.couple_answers (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  round text not null check (char_length(round) <= 200),
  deck text not null check (deck in ('daily', 'moment', 'rather', 'likely', 'guess', 'truths', 'trivia')),
  prompt text not null check (char_length(prompt) <= 100),
  answer jsonb not null default '{}' check (jsonb_typeof(answer) = 'object' and octet_length(answer::text) <= 20000),
  skipped boolean not null default false,
  created_at timestamptz not null default clock_timestamp(),
  unique (constellation_id, user_id, round),
  check (starts_with(round, deck || ':')),
  check (skipped or answer <> '{}') -- an empty answer would open the other's
);
create index couple_answers_deck on public.couple_answers (constellation_id, deck, created_at desc);
create index couple_answers_user on public.couple_answers (user_id);

-- The rounds that the caller has answered in their couple's room, not skipped. A function, or the policy below would ask
-- itself.
create function private.my_answered() returns text[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(round), '{}')
  from public.couple_answers
  where constellation_id = private.my_couple() and user_id = auth.uid() and not skipped
$$;
grant execute on function private.my_answered() to authenticated;

-- Not in the realtime publication: whoever hasn't answered may not read the row, but is to hear that something waits.
alter table public.couple_answers enable row level security;
grant select, insert (constellation_id, user_id, round, deck, prompt, answer, skipped) on public.couple_answers
to authenticated;

create policy "partners read an answer once they have answered" on public.couple_answers
  for select to authenticated using (
    constellation_id = (select private.my_couple())
    and (user_id = (select auth.uid()) or round = any ((select private.my_answered())::text[]))
  );

-- Trivia is written by the procedures of its games.
create policy "partners answer for themselves" on public.couple_answers
  for insert to authenticated with check (
    constellation_id = (select private.my_couple()) and user_id = (select auth.uid()) and deck <> 'trivia'
  );

create function private.on_answer() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.tell_room(new.constellation_id, 'answers', 'answers_changed');
  return null;
end $$;
create trigger told after insert on public.couple_answers for each row execute function private.on_answer();

-- All that the partner has answered or skipped, newest first, without what they said. For the two.
create function public.couple_waiting(p_constellation uuid) returns table (round text, skipped boolean)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select a.round, a.skipped
  from public.couple_answers a
  where a.constellation_id = p_constellation
    and a.constellation_id = private.my_couple()
    and a.user_id <> me
  order by a.created_at desc, a.id
  limit 2000;
end $$;

-- The three lines of two truths and a lie as their author wrote them, never which is the lie. For the two.
create function public.couple_round_lines(p_constellation uuid, p_round text) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  return (
    select answer -> 'lines'
    from public.couple_answers
    where constellation_id = p_constellation
      and constellation_id = private.my_couple()
      and round = p_round
      and deck = 'truths'
      and user_id::text = split_part(p_round, ':', 2)
  );
end $$;

-- On how many days both have answered the question of the day. For the two.
create function public.couple_days_together(p_couple uuid) returns int
language plpgsql stable security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  return (
    select count(*)
    from public.couple_answers mine
    join public.couple_answers theirs using (constellation_id, round)
    where mine.constellation_id = p_couple
      and mine.constellation_id = private.my_couple()
      and mine.deck = 'daily'
      and mine.user_id = me
      and theirs.user_id <> me
      and not mine.skipped
      and not theirs.skipped
  );
end $$;

grant execute on function
  public.couple_waiting(uuid),
  public.couple_round_lines(uuid, text),
  public.couple_days_together(uuid)
to authenticated;
