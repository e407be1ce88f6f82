-- Dice that a couple rolls: for a date, something to talk about, plain ones, or their own choices.
create table public.couple_rolls (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  rolled_by uuid not null references public.profiles (id) on delete cascade,
  kind text not null check (kind in ('date', 'talk', 'dice', 'custom')),
  faces int[] not null,
  options text[],
  created_at timestamptz not null default clock_timestamp()
);
create index couple_rolls_room on public.couple_rolls (constellation_id, created_at desc);
create index couple_rolls_by on public.couple_rolls (rolled_by);
alter table public.couple_rolls enable row level security;
grant select on public.couple_rolls to authenticated;
create policy "partners read their rolls" on public.couple_rolls
  for select to authenticated using (constellation_id = (select private.my_couple()));
alter publication supabase_realtime add table public.couple_rolls;

-- Two who roll at once see the same order on both phones: the clock is read under the room's lock.
create function private.roll(p_room uuid, p_kind text, p_dice int, p_sides int, p_options text[]) returns int[]
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  rolled int[] := array(select 1 + floor(random() * p_sides)::int from generate_series(1, p_dice));
begin
  if (select count(*) from public.memberships where constellation_id = p_room) < 2 then
    perform private.refuse('no_partner_yet');
  end if;
  if private.couple_apart(p_room, me) then perform private.refuse('blocked'); end if;
  perform private.lock('rolls:' || p_room);
  insert into public.couple_rolls (constellation_id, rolled_by, kind, faces, options)
  values (p_room, me, p_kind, rolled, p_options);
  delete from public.couple_rolls
  where id in (
    select id from public.couple_rolls where constellation_id = p_room order by created_at desc offset 50
  );
  return rolled;
end $$;

-- Rolls for a "date", a "talk" or plain "dice", one to three of them.
create function public.roll_dice(p_constellation uuid, p_kind text, p_count int default 1) returns int[]
language plpgsql security definer set search_path = '' as $$
begin
  if p_constellation is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  if not coalesce(p_kind in ('date', 'talk') or (p_kind = 'dice' and p_count between 1 and 3), false) then
    perform private.refuse('illegal_move');
  end if;
  return private.roll(p_constellation, p_kind, case p_kind when 'date' then 2 when 'talk' then 1 else p_count end, 6, null);
end $$;

-- Lets a die choose among two to six texts.
create function public.roll_own_dice(p_constellation uuid, p_options text[]) returns int[]
language plpgsql security definer set search_path = '' as $$
declare options text[] := array(select btrim(o) from unnest(p_options) with ordinality x (o, i) order by i);
begin
  if p_constellation is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  if cardinality(options) not between 2 and 6
    or exists (select 1 from unnest(options) o where not coalesce(char_length(o) <= 40 and private.is_name(o), false))
  then
    perform private.refuse('bad_choices');
  end if;
  return private.roll(p_constellation, 'custom', 1, cardinality(options), options);
end $$;

grant execute on function public.roll_dice(uuid, text, int), public.roll_own_dice(uuid, text[]) to authenticated;
