-- What a couple says it is to each other.
create table public.couple_status (
  constellation_id uuid primary key references public.constellations (id) on delete cascade,
  status text not null check (status in ('dating', 'relationship', 'engaged', 'married', 'complicated'))
);

-- The days that a couple celebrates each year. A day without a year is one that exists in some year.
create table public.couple_dates (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  kind text not null check (kind in ('together', 'wedding', 'other')),
  label text check ((kind = 'other') = (label is not null) and char_length(label) between 1 and 40),
  month int not null,
  day int not null,
  year int,
  check (make_date(coalesce(year, 2000), month, day) is not null and coalesce(year, 1900) >= 1900)
);
create unique index couple_dates_one_of_each on public.couple_dates (constellation_id, kind) where kind <> 'other';
create index couple_dates_room on public.couple_dates (constellation_id);
create index couple_dates_day on public.couple_dates (month, day);

alter table public.couple_status enable row level security;
alter table public.couple_dates enable row level security;
grant select on public.couple_status, public.couple_dates to authenticated;

create policy "partners read their status" on public.couple_status
  for select to authenticated using (constellation_id = (select private.my_couple()));

create policy "partners read their dates" on public.couple_dates
  for select to authenticated using (constellation_id = (select private.my_couple()));

-- The caller, who must be in this couple's room now.
create function private.me_in_couple(p_room uuid) returns uuid
language plpgsql stable security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if p_room is distinct from private.my_couple() or p_room is null then
    perform private.refuse('not_allowed', '42501');
  end if;
  return me;
end $$;

-- A change is told in the chat. For the two.
create function public.set_relationship_status(p_room uuid, p_status text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me_in_couple(p_room);
  who text;
  words text;
begin
  if p_status is null then
    delete from public.couple_status where constellation_id = p_room;
  else
    words := case p_status
      when 'dating' then 'Dating'
      when 'relationship' then 'In a relationship'
      when 'engaged' then 'Engaged'
      when 'married' then 'Married'
      when 'complicated' then 'It''s complicated'
    end;
    if words is null then perform private.refuse('bad_status'); end if;
    insert into public.couple_status as s
    values (p_room, p_status)
    on conflict (constellation_id) do update set status = excluded.status where s.status <> excluded.status;
  end if;
  if not found then return; end if;
  select display_name into who from public.profiles where id = me;
  insert into public.messages (constellation_id, sender_user_id, kind, body)
  values (
    p_room, me, 'system',
    coalesce(
      who || ' changed the relationship status to ' || words || '.', who || ' cleared the relationship status.'
    )
  );
end $$;

-- Keeps a day and answers its id. The day they got together and their wedding day are there once; another day is changed
-- by its id. For the two.
create function public.set_couple_date(
  p_room uuid,
  p_kind text,
  p_month int,
  p_day int,
  p_year int default null,
  p_label text default null,
  p_id uuid default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me_in_couple(p_room);
  name text := case when p_kind = 'other' then btrim(p_label, E' \t\n\r') end;
  at date;
  kept uuid;
begin
  if coalesce(p_kind not in ('together', 'wedding', 'other'), true) then perform private.refuse('bad_kind'); end if;
  begin
    at := make_date(coalesce(p_year, 2000), p_month, p_day);
  exception when datetime_field_overflow then
    at := null;
  end;
  if at is null or p_year < 1900 or p_year > extract(year from current_date + 1) + 10 then
    perform private.refuse('bad_date');
  end if;
  if p_kind = 'other' and coalesce(char_length(name) not between 1 and 40 or not private.is_name(name), true) then
    perform private.refuse('bad_label');
  end if;

  perform 1 from public.constellations where id = p_room for no key update; -- two at once would not see each other
  update public.couple_dates
  set label = name, month = p_month, day = p_day, year = p_year
  where constellation_id = p_room and kind = p_kind and (kind <> 'other' or id = p_id)
  returning id into kept;
  if found then return kept; end if;
  if p_kind = 'other'
    and (select count(*) from public.couple_dates where constellation_id = p_room and kind = 'other') >= 12
  then
    perform private.refuse('too_many_dates');
  end if;
  insert into public.couple_dates (constellation_id, kind, label, month, day, year)
  values (p_room, p_kind, name, p_month, p_day, p_year)
  returning id into kept;
  return kept;
end $$;

-- For the two.
create function public.remove_couple_date(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin delete from public.couple_dates where id = p_id and constellation_id = private.my_couple(); end $$;

grant execute on function
  public.set_relationship_status(uuid, text),
  public.set_couple_date(uuid, text, int, int, int, text, uuid),
  public.remove_couple_date(uuid)
to authenticated;

-- The lines that a day has had in the chat: one a year for each of the two.
create table private.date_lines (
  date_id uuid not null references public.couple_dates (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  year int not null,
  primary key (date_id, user_id, year)
);
create index date_lines_user on private.date_lines (user_id);
alter table private.date_lines enable row level security;

-- What the chat says on the day, so many years later. Null where the year isn't known.
create function private.date_words(p_kind text, p_label text, p_years int) returns text
language sql immutable set search_path = '' as $$
  select case
    when p_years > 0 then case p_kind
      when 'together' then 'Together for ' || n || ' today.'
      when 'wedding' then 'Married for ' || n || ' today.'
      else p_label || ': ' || n || ' ago today.'
    end
    else case p_kind
      when 'together' then 'Today is the day you got together.'
      when 'wedding' then 'Today is your wedding day.'
      else p_label || ' is today.'
    end
  end
  from (select p_years || case p_years when 1 then ' year' else ' years' end) as years (n)
$$;

-- What a clock in a zone shows at a time. Null for a zone that isn't known here: phones learn of new ones earlier.
create function private.clock_in(p_zone text, p_at timestamptz) returns timestamp
language plpgsql stable set search_path = '' as $$
begin
  return p_at at time zone p_zone;
exception when invalid_parameter_value then
  return null;
end $$;

-- What somebody's own clock shows at a time.
create function private.clock_of(p_user uuid, p_at timestamptz) returns timestamp
language sql stable security definer set search_path = '' as $$
  select private.clock_in((select tz from public.notification_prefs where user_id = p_user), p_at)
$$;

-- Each of the two gets the line from 9 in the morning by their own clock. One for both would come a day early, or late,
-- for a partner far to the east or west.
create function private.sweep_dates(p_now timestamptz default now()) returns void
language plpgsql security definer set search_path = '' as $$
declare
  r record;
  words text;
  message uuid;
begin
  for r in
    with near as (select ((p_now at time zone 'UTC')::date + i) as today from generate_series(-1, 1) i),
    celebrated as (
      select today, extract(month from today)::int as month, extract(day from today)::int as day from near
      union all
      select today, 2, 29 from near where to_char(today, 'MMDD') = '0228' and to_char(today + 1, 'MMDD') = '0301'
    )
    select d.id, d.kind, d.label, d.constellation_id as room, m.user_id, extract(year from c.today)::int as year,
      extract(year from c.today)::int - d.year as years
    from celebrated c
    join public.couple_dates d on d.month = c.month and d.day = c.day
    join public.memberships m on m.constellation_id = d.constellation_id
    cross join lateral (
      select coalesce(private.clock_of(m.user_id, p_now), p_now at time zone 'UTC') as local
    ) t
    where t.local::date = c.today
      and t.local::time >= '09:00'
      and (d.year is null or d.year <= extract(year from c.today))
      and not exists (
        select 1
        from private.date_lines l
        where l.date_id = d.id and l.user_id = m.user_id and l.year = extract(year from c.today)
      )
  loop
    insert into private.date_lines values (r.id, r.user_id, r.year) on conflict do nothing;
    continue when not found;
    words := private.date_words(r.kind, r.label, r.years);
    insert into public.messages (constellation_id, kind, body, hidden_from)
    values (
      r.room, 'system', words,
      array(select user_id from public.memberships where constellation_id = r.room and user_id <> r.user_id)
    )
    returning id into message;
    perform private.push(
      array[r.user_id], null, 'message', r.room, words, jsonb_build_object('messageId', message), 'date-' || r.id
    );
  end loop;
end $$;
