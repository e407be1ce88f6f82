-- Who may play, pause and skip for everybody, where a circle has decided on it.
create table private.watch_control (
  constellation_id uuid primary key references public.constellations (id) on delete cascade,
  mode text not null default 'everyone' check (mode in ('everyone', 'admins', 'chosen')),
  chosen uuid[] not null default '{}',
  -- whoever joined later was not chosen, also when they had been here before
  chosen_at timestamptz not null default clock_timestamp()
);
alter table private.watch_control enable row level security;

-- In a room for two nobody decides over the other.
create function private.decides_watch(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select 1
    from public.memberships
    where user_id = auth.uid() and constellation_id = p_room and room_kind in ('friends', 'family') and is_admin
  )
$$;

-- Whether this person may play, pause and skip for everybody in the room.
create function private.may_control(p_room uuid, p_person uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select 1
    from public.memberships m
    left join private.watch_control w using (constellation_id)
    where m.constellation_id = p_room
      and m.user_id = p_person
      and (
        coalesce(w.mode, 'everyone') = 'everyone'
        or m.is_admin
        or w.mode = 'chosen' and m.user_id = any (w.chosen) and m.joined_at < w.chosen_at
      )
  )
$$;

-- Who may play, pause and skip for everybody in a room, and whether the caller may.
create function public.watch_control_state(p_circle uuid)
returns table (mode text, chosen uuid[], can_control boolean, can_manage boolean, applies boolean)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select coalesce(w.mode, 'everyone'), c.people,
    private.may_control(p_circle, me), private.decides_watch(p_circle), m.room_kind in ('friends', 'family')
  from public.memberships m
  left join private.watch_control w on w.constellation_id = m.constellation_id
  cross join lateral (
    select array(
      select o.user_id
      from public.memberships o
      where o.constellation_id = p_circle
        and o.user_id = any (w.chosen)
        and o.joined_at < w.chosen_at
        and not o.is_admin
      order by array_position(w.chosen, o.user_id)
    ) as people
  ) c
  where m.constellation_id = p_circle and m.user_id = me;
  if not found then perform private.refuse('not_a_member'); end if; -- no row would read as "everyone may"
end $$;

-- For admins of a circle: everyone, admins or the chosen.
create function public.set_watch_control(p_circle uuid, p_mode text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.decides_watch(p_circle) then perform private.refuse('not_an_admin'); end if;
  insert into private.watch_control (constellation_id, mode)
  values (p_circle, p_mode)
  on conflict (constellation_id) do update set mode = excluded.mode;
end $$;

-- For admins of a circle. Answers who is on the list now: admins may control anyway, and whoever has left meanwhile
-- is no reason to refuse.
create function public.set_watch_chosen(p_circle uuid, p_users uuid[]) returns uuid[]
language plpgsql security definer set search_path = '' as $$
declare
  fresh uuid[];
  kept uuid[];
begin
  if not private.decides_watch(p_circle) then perform private.refuse('not_an_admin'); end if;
  fresh := array(
    select unnest(p_users)
    except
    select unnest(chosen) from private.watch_control where constellation_id = p_circle
  );
  if exists (
    select unnest(fresh) except select user_id from public.memberships where constellation_id = p_circle
  )
  then
    perform private.refuse('not_a_member');
  end if;
  if fresh && private.my_apart() then perform private.refuse('blocked'); end if;
  kept := array(
    select user_id
    from public.memberships
    where constellation_id = p_circle and user_id = any (p_users) and not is_admin
    order by array_position(p_users, user_id)
  );
  insert into private.watch_control (constellation_id, chosen)
  values (p_circle, kept)
  on conflict (constellation_id) do update set chosen = excluded.chosen, chosen_at = excluded.chosen_at;
  return kept;
end $$;

grant execute on function
  public.watch_control_state(uuid),
  public.set_watch_control(uuid, text),
  public.set_watch_chosen(uuid, uuid[])
to authenticated;
