-- What a couple wants to do: with a day or without one, and ticked off once it is done.
create table public.couple_plans (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  added_by uuid not null references public.profiles (id) on delete cascade,
  kind text not null check (kind in ('date', 'eat', 'goal', 'place', 'watch', 'try', 'gift')),
  title text not null check (char_length(title) between 1 and 120),
  note text check (char_length(note) <= 2000),
  on_date date check (on_date between '1900-01-01' and '2999-12-31'),
  at_time time check (at_time < '24:00'),
  tz text check (char_length(tz) <= 64),
  done_by uuid references public.profiles (id) on delete set null,
  done_at timestamptz,
  created_at timestamptz not null default clock_timestamp()
);
create index couple_plans_room on public.couple_plans (constellation_id, created_at desc);
create index couple_plans_added_by on public.couple_plans (added_by);
create index couple_plans_done_by on public.couple_plans (done_by);
alter table public.couple_plans enable row level security;
grant
  select,
  insert (id, constellation_id, added_by, kind, title, note, on_date, at_time, tz),
  update (kind, title, on_date, at_time, tz),
  delete
on public.couple_plans to authenticated;

create policy "partners read their plans" on public.couple_plans
  for select to authenticated using (constellation_id = (select private.my_couple()));

create policy "partners make plans" on public.couple_plans
  for insert to authenticated
  with check (constellation_id = (select private.my_couple()) and added_by = (select auth.uid()));

create policy "partners change each other's plans" on public.couple_plans
  for update to authenticated using (constellation_id = (select private.my_couple()));

create policy "people delete their own plans" on public.couple_plans
  for delete to authenticated
  using (constellation_id = (select private.my_couple()) and added_by = (select auth.uid()));

-- Ticks a plan off, or takes the tick back. Who did it first stays. For the two.
create function public.set_plan_done(p_plan uuid, p_done boolean, out done boolean, out done_by uuid)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  update public.couple_plans p
  set
    done_by = case when p_done then case when p.done_at is null then me else p.done_by end end,
    done_at = case when p_done then coalesce(p.done_at, now()) end
  where p.id = p_plan and p.constellation_id = private.my_couple()
  returning p.done_at is not null, p.done_by into done, done_by;
  if not found then perform private.refuse('no_such_plan', 'P0002'); end if;
end $$;
grant execute on function public.set_plan_done(uuid, boolean) to authenticated;
