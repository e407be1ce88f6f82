-- The upkeep goes part by part, so that one which runs out of time undoes nobody else's work.

-- Whatever files bring under such a name takes part, in the order in which it came.
create function public.sweep_parts() returns text[]
language sql stable security definer set search_path = '' as $$
  select array(
    select proname::text
    from pg_proc
    where pronamespace = 'private'::regnamespace and proname like 'sweep\_%'
    order by oid
  )
$$;

-- One part by itself. Gives way before anybody it meets counts as deadlocked.
create function public.sweep_part(p_part text) returns void
language plpgsql security definer set search_path = '' set lock_timeout = '500ms' as $$
begin
  if coalesce(p_part <> all (public.sweep_parts()), true) then perform private.refuse('no_such_part'); end if;
  execute format('select private.%I()', p_part);
end $$;

-- Everything at once, for a `tidy` that doesn't know of the parts. The time limit holds for all of it together: it ends
-- the part at which it runs out, and the others still do their work.
create or replace function public.sweep() returns void
language plpgsql security definer set search_path = '' set lock_timeout = '500ms' as $$
declare part text;
begin
  foreach part in array public.sweep_parts() loop
    begin
      perform public.sweep_part(part);
    exception when query_canceled or others then
      raise warning '%: %', part, sqlerrm;
    end; -- one that fails must not keep the others from their work
  end loop;
end $$;

-- Tells of a portion, of each couple's plans in turn: nobody's keep the others waiting.
create or replace function private.sweep_countdowns(p_at timestamptz default now()) returns void
language plpgsql security definer set search_path = '' as $$
declare
  today date := p_at at time zone 'UTC';
  p public.couple_plans;
begin
  for p in
    select x.*
    from public.couple_plans x
    where x.on_date between today - 1 and today + 4 and x.done_at is null and private.milestone_now(x, p_at) is not null
    order by row_number() over (partition by x.constellation_id order by x.created_at)
    limit 2000
  loop
    begin
      perform private.count_down(p, p_at);
    exception when others then
      raise warning 'plan %: %', p.id, sqlerrm;
    end; -- one that fails must not stop the others
  end loop;
end $$;

-- Far more than anybody plans in a long life. Only new ones are refused, and those that are open again. A partner's don't
-- count, or one could keep the other from planning.
create function private.bound_plans() returns trigger
language plpgsql security definer set search_path = '' as $$
declare authors uuid[];
begin
  if tg_op = 'INSERT' then
    authors := array(select distinct added_by from made);
  else
    authors := array[new.added_by];
  end if;
  if exists (
    select 1
    from unnest(authors) author
    where (select count(*) from public.couple_plans where added_by = author and done_at is null) > 5000
  )
  then
    perform private.refuse('too_many_plans');
  end if;
  return null;
end $$;
create trigger bounded after insert on public.couple_plans
  referencing new table as made for each statement execute function private.bound_plans();
create trigger bounded_again after update of done_at on public.couple_plans
  for each row when (old.done_at is not null and new.done_at is null) execute function private.bound_plans();
