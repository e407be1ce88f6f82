-- People's birthdays. Others learn the day, never the year.
create table public.birthdays (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  month int not null,
  day int not null,
  year int,
  check (make_date(coalesce(year, 2000), month, day) is not null and coalesce(year, 1900) >= 1900)
);
alter table public.birthdays enable row level security;
grant select on public.birthdays to authenticated;

create policy "people read their own birthday" on public.birthdays
  for select to authenticated using (user_id = (select auth.uid()));

create function public.set_my_birthday(p_month int, p_day int, p_year int default null) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  -- a day ahead, because the phone's day may have begun already
  if make_date(p_year, p_month, p_day) > current_date + 1 then perform private.refuse('bad_date'); end if;
  insert into public.birthdays (user_id, month, day, year)
  values (me, p_month, p_day, p_year)
  on conflict (user_id) do update set month = excluded.month, day = excluded.day, year = excluded.year;
end $$;

create function public.clear_my_birthday() returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.birthdays where user_id = private.me();
end $$;

-- For the person, and whoever shares a room with them.
create function public.birthday_of(p_user uuid) returns table (month int, day int, year int)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  if p_user <> me and (not private.share_a_room(me, p_user) or p_user = any (private.apart_from(me))) then
    return;
  end if;
  return query
  select b.month, b.day, case when b.user_id = me then b.year end
  from public.birthdays b
  where b.user_id = p_user;
end $$;

-- Of everybody in a room of the caller's.
create function public.room_birthdays(p_room uuid)
returns table (user_id uuid, month int, day int, year int)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  if not private.is_member(p_room) then return; end if;
  return query
  select b.user_id, b.month, b.day, case when b.user_id = me then b.year end
  from public.memberships m
  join public.birthdays b on b.user_id = m.user_id
  where m.constellation_id = p_room and m.user_id <> all (apart)
  order by m.joined_at, m.id;
end $$;

grant execute on function
  public.set_my_birthday(int, int, int),
  public.clear_my_birthday(),
  public.birthday_of(uuid),
  public.room_birthdays(uuid)
to authenticated;
