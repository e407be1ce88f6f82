-- The chat of a couple counts down to what the two have planned, at the hour of the place where it was planned.

-- Since when a plan has its day, and which milestones (days before it) the chat has had.
create table private.countdowns (
  plan_id uuid primary key references public.couple_plans (id) on delete cascade,
  since timestamptz not null default now(),
  told int[] not null default '{}'
);
alter table private.countdowns enable row level security;
create index couple_plans_day on public.couple_plans (on_date);

-- "Dinner", or "A plan".
create function private.plan_name(p_title text) returns text
language sql immutable set search_path = '' as $$
  select coalesce(nullif(btrim(p_title, E' \t\n\r'), ''), 'A plan')
$$;

-- " at 19:30", or nothing.
create function private.at_clock(p_time time) returns text
language sql immutable set search_path = '' as $$
  select coalesce(' at ' || to_char(p_time, 'HH24:MI'), '')
$$;

-- A plan that gets a day, or another day or time, begins its countdown anew. The chat says when it moves.
create function private.plan_dated() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' and old.on_date is not null then
    if new.on_date = old.on_date and private.at_clock(new.at_time) = private.at_clock(old.at_time) then
      return null;
    end if;
    insert into public.messages (constellation_id, sender_user_id, kind, body, countdown_plan)
    values (
      new.constellation_id, auth.uid(), 'system',
      private.plan_name(new.title) || ' moved to ' || to_char(new.on_date, 'Dy FMDD Mon') || private.at_clock(new.at_time),
      new.id
    );
  end if;
  insert into private.countdowns (plan_id) values (new.id)
  on conflict (plan_id) do update set since = default, told = default;
  return null;
end $$;
create trigger dated after insert or update of on_date, at_time on public.couple_plans
  for each row when (new.on_date is not null) execute function private.plan_dated();

-- The time where a plan was made; where its zone isn't known, where its author is.
create function private.plan_clock(p public.couple_plans, p_at timestamptz) returns timestamp
language sql stable security definer set search_path = '' as $$
  select coalesce(private.clock_in(p.tz, p_at), private.clock_of(p.added_by, p_at), p_at at time zone 'UTC')
$$;

-- When the chat first says that a plan is so many days ahead: at eight, or an hour before an earlier plan of that day.
create function private.milestone_opens(p public.couple_plans, p_days int) returns timestamp
language sql immutable set search_path = '' as $$
  select p.on_date - p_days + case
    when p_days = 0 and p.at_time < '01:00' then time '00:00'
    when p_days = 0 and p.at_time < '09:00' then p.at_time - interval '1 hour'
    else time '08:00'
  end
$$;

-- The milestone that the chat is to hear of now, if there is one. What had opened before the plan got its day would come
-- as a surprise, but for the day itself.
create function private.milestone_now(p public.couple_plans, p_at timestamptz) returns int
language plpgsql stable security definer set search_path = '' as $$
declare
  local timestamp := private.plan_clock(p, p_at);
  days int := p.on_date - local::date;
  opens timestamp := private.milestone_opens(p, days);
begin
  if days not in (0, 1, 3) or local < opens or local >= p.on_date + p.at_time then return null; end if;
  return (
    select days
    from private.countdowns
    where plan_id = p.id and days <> all (told) and (days = 0 or private.plan_clock(p, since) < opens)
  );
end $$;

create function private.count_down(p public.couple_plans, p_at timestamptz) returns void
language plpgsql security definer set search_path = '' as $$
declare days int;
begin
  if private.milestone_now(p, p_at) is null then return; end if;
  -- held from here on: since the sweep read it, it may have moved, been done, or gone
  select * into p from public.couple_plans where id = p.id and done_at is null for share;
  days := private.milestone_now(p, p_at);
  if days is null then return; end if;
  update private.countdowns set told = told || days where plan_id = p.id and days <> all (told);
  if not found then return; end if;
  insert into public.messages (constellation_id, kind, body, countdown_plan, countdown_days)
  values (
    p.constellation_id, 'system',
    private.plan_name(p.title) || ' · ' || case days
      when 0 then 'today' || private.at_clock(p.at_time)
      when 1 then 'tomorrow' || private.at_clock(p.at_time)
      else 'in ' || days || ' days'
    end,
    p.id, days
  );
end $$;

create function private.sweep_countdowns(p_at timestamptz default now()) returns void
language plpgsql security definer set search_path = '' as $$
declare
  today date := p_at at time zone 'UTC';
  p public.couple_plans;
begin
  for p in
    select * from public.couple_plans where on_date between today - 1 and today + 4 and done_at is null
  loop
    begin
      perform private.count_down(p, p_at);
    exception when others then
      raise warning 'plan %: %', p.id, sqlerrm;
    end; -- one that fails must not stop the others
  end loop;
end $$;
