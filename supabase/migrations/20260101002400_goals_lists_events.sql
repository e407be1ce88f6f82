-- What the members of a room save towards, tick off and meet for. Whoever is in the room reads all of it.

-- A sum of money to save up, a number of days to reach, or nights to count.
create table public.goals (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  title text not null check (char_length(title) <= 120 and title ~ '\S'),
  kind text not null check (kind in ('sum', 'days', 'streak')),
  target_amount numeric check (target_amount is null or (kind = 'sum' and target_amount > 0 and target_amount <= 1e12
    and scale(target_amount) <= 20)),
  target_days int check (target_days is null or (kind = 'days' and target_days between 1 and 366)),
  currency text not null default 'NGN' check (currency ~ '^[A-Z]{3}$'),
  due_on date check (due_on between '1900-01-01' and '2999-12-31'),
  created_by uuid references public.profiles (id) on delete set null,
  created_at timestamptz not null default clock_timestamp(),
  closed_at timestamptz,
  status text not null default 'open' check (status in ('open', 'closed'))
);
create index goals_room on public.goals (constellation_id, created_at desc);
create index goals_created_by on public.goals (created_by);

-- What somebody put in. The upper bound also keeps out NaN, which is greater than every number and would spoil the sum.
create table public.goal_contributions (
  id uuid primary key default gen_random_uuid(),
  goal_id uuid not null references public.goals (id) on delete cascade,
  user_id uuid references public.profiles (id) on delete set null,
  amount numeric not null check (amount > 0 and amount < 1e12 and scale(amount) <= 20),
  note text check (char_length(note) <= 500 and note ~ '\S'),
  at timestamptz not null default clock_timestamp()
);
create index goal_contributions_goal on public.goal_contributions (goal_id, at desc);
create index goal_contributions_user on public.goal_contributions (user_id);

create table public.lists (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  title text not null check (char_length(title) <= 120 and title ~ '\S'),
  created_by uuid references public.profiles (id) on delete set null,
  created_at timestamptz not null default clock_timestamp()
);
create index lists_room on public.lists (constellation_id, created_at desc);
create index lists_created_by on public.lists (created_by);

create table public.list_items (
  id uuid primary key default gen_random_uuid(),
  list_id uuid not null references public.lists (id) on delete cascade,
  body text not null check (char_length(body) <= 500 and body ~ '\S'),
  done_by uuid references public.profiles (id) on delete set null,
  done_at timestamptz,
  added_by uuid references public.profiles (id) on delete set null,
  created_at timestamptz not null default clock_timestamp()
);
create index list_items_list on public.list_items (list_id, created_at);
create index list_items_done_by on public.list_items (done_by);
create index list_items_added_by on public.list_items (added_by);

-- The times are those that phones can read.
create table public.events (
  id uuid primary key,
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  title text not null check (char_length(title) <= 120 and title ~ '\S'),
  at timestamptz not null check (at >= '1900-01-01 00:00+00' and at < '3000-01-01 00:00+00'),
  place_label text check (char_length(place_label) <= 80 and place_label ~ '\S'),
  note text check (char_length(note) <= 2000 and note ~ '\S'),
  created_by uuid references public.profiles (id) on delete set null,
  created_at timestamptz not null default clock_timestamp()
);
create index events_room on public.events (constellation_id, at);
create index events_created_by on public.events (created_by);

create table public.event_replies (
  event_id uuid not null references public.events (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  reply text not null check (reply in ('coming', 'cannot', 'maybe')),
  at timestamptz not null default now(),
  primary key (event_id, user_id)
);
create index event_replies_user on public.event_replies (user_id);

alter table public.goals enable row level security;
alter table public.goal_contributions enable row level security;
alter table public.lists enable row level security;
alter table public.list_items enable row level security;
alter table public.events enable row level security;
alter table public.event_replies enable row level security;

grant
  select,
  insert (id, constellation_id, title, kind, target_amount, target_days, due_on, created_by),
  update (status)
on public.goals to authenticated;
grant select, insert (id, goal_id, user_id, amount, note), delete on public.goal_contributions to authenticated;
grant select, insert (id, constellation_id, title, created_by), delete on public.lists to authenticated;
grant select, insert (id, list_id, body, added_by), update (done_at), delete on public.list_items to authenticated;
grant select, delete on public.events to authenticated;
-- an answer that replaces another sends the key too
grant
  select,
  insert (event_id, user_id, reply, at),
  update (event_id, user_id, reply, at)
on public.event_replies to authenticated;

create policy "members read their goals" on public.goals
  for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));

create policy "members make goals" on public.goals
  for insert to authenticated
  with check (constellation_id = any ((select private.my_rooms())::uuid[]) and created_by = (select auth.uid()));

create policy "people close and reopen their own goals" on public.goals
  for update to authenticated
  using (constellation_id = any ((select private.my_rooms())::uuid[]) and created_by = (select auth.uid()));

-- What belongs to a goal, a list or a date is there for whoever reads that. No `exists`, which the planner may answer by
-- reading every goal.
create policy "members read what was added" on public.goal_contributions
  for select to authenticated using ((select true from public.goals g where g.id = goal_id));

create policy "members add to goals" on public.goal_contributions
  for insert to authenticated
  with check (user_id = (select auth.uid()) and (select true from public.goals g where g.id = goal_id));

create policy "people take back what they added to an open goal" on public.goal_contributions
  for delete to authenticated
  using (user_id = (select auth.uid()) and (select g.status = 'open' from public.goals g where g.id = goal_id));

create policy "members read their lists" on public.lists
  for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));

create policy "members make lists" on public.lists
  for insert to authenticated
  with check (constellation_id = any ((select private.my_rooms())::uuid[]) and created_by = (select auth.uid()));

-- The caller's rooms as an admin.
create function private.my_governed() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(constellation_id), '{}')
  from public.memberships
  where user_id = (select private.caller()) and is_admin
$$;
grant execute on function private.my_governed() to authenticated;

create policy "authors and admins delete lists" on public.lists
  for delete to authenticated
  using (
    constellation_id = any ((select private.my_rooms())::uuid[])
    and (created_by = (select auth.uid()) or constellation_id = any ((select private.my_governed())::uuid[]))
  );

create policy "members read items" on public.list_items
  for select to authenticated using ((select true from public.lists l where l.id = list_id));

create policy "members add items" on public.list_items
  for insert to authenticated
  with check (added_by = (select auth.uid()) and (select true from public.lists l where l.id = list_id));

create policy "members tick items" on public.list_items
  for update to authenticated using ((select true from public.lists l where l.id = list_id));

create policy "members delete items" on public.list_items
  for delete to authenticated using ((select true from public.lists l where l.id = list_id));

create policy "members read their dates" on public.events
  for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));

create policy "authors and admins delete dates" on public.events
  for delete to authenticated
  using (
    constellation_id = any ((select private.my_rooms())::uuid[])
    and (created_by = (select auth.uid()) or constellation_id = any ((select private.my_governed())::uuid[]))
  );

create policy "members read the answers" on public.event_replies
  for select to authenticated using ((select true from public.events e where e.id = event_id));

create policy "members answer" on public.event_replies
  for insert to authenticated
  with check (user_id = (select auth.uid()) and (select true from public.events e where e.id = event_id));

create policy "people change their own answers" on public.event_replies
  for update to authenticated
  using (user_id = (select auth.uid()) and (select true from public.events e where e.id = event_id));

-- Times are the server's, for a phone's clock may be wrong.
create function private.goal_status() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.closed_at := case when new.status = 'closed' then coalesce(old.closed_at, now()) end;
  return new;
end $$;
create trigger closed before update of status on public.goals for each row execute function private.goal_status();

create function private.item_ticked() returns trigger
language plpgsql set search_path = '' as $$
begin
  if new.done_at is null then
    new.done_by := null;
  elsif old.done_at is null then
    new.done_at := now();
    new.done_by := auth.uid();
  else
    new.done_at := old.done_at; -- the first tick stays
  end if;
  return new;
end $$;
create trigger ticked before update of done_at on public.list_items
  for each row execute function private.item_ticked();

create function private.event_answered() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.at := now();
  if tg_op = 'UPDATE' then
    new.event_id := old.event_id;
    new.user_id := old.user_id;
  end if;
  return new;
end $$;
create trigger answered before insert or update on public.event_replies
  for each row execute function private.event_answered();

-- Holds the goal, so that nothing lands in one that is just being closed. Whoever can't read it is left to the policy.
create function private.goal_open() returns trigger
language plpgsql security definer set search_path = '' as $$
declare state text;
begin
  select status into state
  from public.goals
  where id = new.goal_id and constellation_id = any (private.my_rooms())
  for share;
  if state = 'closed' then perform private.refuse('goal_closed'); end if;
  return new;
end $$;
create trigger open before insert on public.goal_contributions for each row execute function private.goal_open();

-- What somebody added stays, but nobody waits for them any more, and somebody else can close their goals: the first
-- admin or, where the last one left, the member who becomes admin next.
create function private.planner_left() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.event_replies r
  using public.events e
  where e.id = r.event_id and e.constellation_id = old.constellation_id and e.at > now() and r.user_id = old.user_id;
  update public.goals
  set created_by = (
    select user_id
    from public.memberships
    where constellation_id = old.constellation_id
    order by is_admin desc, joined_at, id
    limit 1
  )
  where constellation_id = old.constellation_id and created_by = old.user_id and status = 'open';
  return null;
end $$;
create trigger goals_and_dates after delete on public.memberships
  for each row execute function private.planner_left();

-- Makes a date in one of the caller's rooms and answers its id. The same id again changes nothing, for the answer to the
-- first time may have been lost. An id from elsewhere is refused like a room from elsewhere, or ids could be tried out.
create function public.create_event(
  p_id uuid,
  p_constellation uuid,
  p_title text,
  p_at timestamptz,
  p_place text default null,
  p_note text default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_constellation) then perform private.refuse('not_allowed', '42501'); end if;
  insert into public.events (id, constellation_id, title, at, place_label, note, created_by)
  values (p_id, p_constellation, p_title, p_at, p_place, p_note, me)
  on conflict (id) do nothing;
  if not found and not exists (
    select 1 from public.events where id = p_id and constellation_id = p_constellation and created_by = me
  ) then
    perform private.refuse('not_allowed', '42501');
  end if;
  return p_id;
end $$;
grant execute on function public.create_event(uuid, uuid, text, timestamptz, text, text) to authenticated;
