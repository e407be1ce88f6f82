-- What a couple has chosen for its room together: its colour.
create table public.couple_settings (
  constellation_id uuid primary key references public.constellations (id) on delete cascade,
  accent text not null check (
    accent in ('plum', 'violet', 'garnet', 'terracotta', 'marigold', 'sage', 'teal', 'ocean', 'slate')
  ),
  updated_by uuid references public.profiles (id) on delete set null,
  updated_at timestamptz not null default now()
);
create index couple_settings_updated_by on public.couple_settings (updated_by);
alter table public.couple_settings enable row level security;
grant
  select,
  insert (constellation_id, accent, updated_by, updated_at),
  update (constellation_id, accent, updated_by, updated_at)
on public.couple_settings to authenticated;

create policy "partners read their settings" on public.couple_settings
  for select to authenticated using (constellation_id = (select private.my_couple()));

create policy "partners make their settings" on public.couple_settings
  for insert to authenticated
  with check (constellation_id = (select private.my_couple()) and updated_by = (select auth.uid()));

create policy "partners change their settings" on public.couple_settings
  for update to authenticated
  using (constellation_id = (select private.my_couple()))
  with check (constellation_id = (select private.my_couple()) and updated_by = (select auth.uid()));

-- Writing a row that may exist asks for the right to change its key. It never changes.
create function private.keep_room() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.constellation_id := old.constellation_id;
  return new;
end $$;
create trigger keeps_room before update on public.couple_settings
  for each row execute function private.keep_room();

alter publication supabase_realtime add table public.couple_settings;
