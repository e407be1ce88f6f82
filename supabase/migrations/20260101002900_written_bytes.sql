-- How much somebody writes in an hour. These rows stay for years, so there is no upper number of them; but no evening, and no
-- phone that was offline for a week, comes near this many bytes. After the refusal phones try again later.
-- Whoever writes waits here for their own other requests. So this comes last in a transaction, when it holds all else that
-- it needs, or two of them would wait for each other.
create function private.count_bytes(p_bytes bigint) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.rate('bytes:' || private.me(), interval '1 hour', least(p_bytes, 1000000000)::int) > 200000000 then
    perform private.refuse('too many requests', 'PT429');
  end if;
end $$;

create function private.count_rows() returns trigger
language plpgsql security definer set search_path = '' as $$
declare bytes bigint := (select sum(pg_column_size(w)) from written w);
begin
  if bytes > 0 then perform private.count_bytes(bytes); end if;
  return null;
end $$;

-- The tables that the API lets people add to, as often as they like. What a procedure adds on the way isn't counted: it goes
-- on to wait for other things.
do $$
declare name text;
begin
  foreach name in array '{
    messages, message_stars, secret_messages, couple_answers, couple_memories, couple_plans, goals, goal_contributions,
    lists, list_items, watch_history
  }'::text[]
  loop
    execute format(
      'create trigger written after insert on public.%I referencing new table as written
        for each statement when (current_user = ''authenticated'') execute function private.count_rows()',
      name
    );
  end loop;
end $$;

-- What the API lets people change fills as much: each change stores the whole row once more, of all rows at once.
do $$
declare name text;
begin
  foreach name in array '{couple_plans, goals, list_items, watch_history}'::text[] loop
    execute format(
      'create trigger rewritten after update on public.%I referencing new table as written
        for each statement when (current_user = ''authenticated'') execute function private.count_rows()',
      name
    );
  end loop;
end $$;

-- Its only procedure is done after it.
create trigger written after insert on public.events referencing new table as written
  for each statement when (auth.uid() is not null) execute function private.count_rows();

create or replace function public.relay_to_me(p_key text, p_payload jsonb) returns int
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if coalesce(p_key !~ '^selftest-[a-z0-9]{6}$', true)
    or jsonb_typeof(p_payload) is distinct from 'object'
    or octet_length(p_payload::text) > 65536
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  perform private.count_bytes(octet_length(p_payload::text));
  perform private.tell(array[me], 'call:' || p_key, 'signal', p_payload || jsonb_build_object('sender', me));
  return 1;
end $$;

create or replace function public.relay_game_voice(p_scope text, p_game uuid, p_to uuid, p_payload jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  hearers uuid[];
begin
  if jsonb_typeof(p_payload) is distinct from 'object'
    or octet_length(p_payload::text) > 65536
    or coalesce(p_payload ->> 'kind' not in ('hello', 'hi', 'bye', 'talk', 'offer', 'answer', 'ice'), true)
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if not exists (
    select 1
    from private.game_voice
    where game = p_game and user_id = me and heard_at > clock_timestamp() - interval '30 seconds'
  )
  then
    perform private.refuse('no_such_game');
  end if;
  hearers := array(select u from unnest(private.voices(p_game, me)) u where u <> me and (p_to is null or u = p_to));
  perform private.count_bytes(octet_length(p_payload::text) * cardinality(hearers));
  perform private.tell(hearers, 'gvoice:' || p_game, 'voice', p_payload || jsonb_build_object('sender', me));
end $$;
