-- A code is shown for ten minutes, and whoever has it can ask with it for a day more: they may have to install the app
-- first. All that takes a code goes by this. `sweep_people` deletes it then.
create function private.room_of_code(p_code text) returns uuid
language sql stable security definer set search_path = '' as $$
  select constellation_id from public.join_codes where code = upper(p_code) and expires_at > now() - interval '1 day'
$$;

-- Where the caller stands with a code; a dead one counts as a wrong try.
create or replace function private.code_standing(p_code text)
returns table (room uuid, kind text, standing text, request uuid) rows 1
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  perform private.code_try();
  return query
  select c.id, c.kind,
    case
      when m.id is not null then 'already'
      when q.id is not null then 'asked'
      -- The first refusal may have been a slip. The second one holds for the code it was made with, also once it is off
      -- the asker's list.
      when (
        select count(*)
        from private.join_requests r
        where r.constellation_id = c.id
          and r.user_id = me
          and r.code = upper(p_code)
          and r.answered_by is not null
          and r.state in ('declined', 'withdrawn')
      ) > 1
        then 'not_accepted'
      when c.kind = 'couple'
        and exists (
          select 1
          from public.memberships a
          join public.memberships b using (constellation_id)
          where a.user_id = me and a.room_kind = 'couple' and b.user_id <> me
        )
        then 'in_a_couple'
      when private.is_full(c.id) then 'full'
      else 'new'
    end,
    q.id
  from public.constellations c
  left join public.memberships m on m.constellation_id = c.id and m.user_id = me
  left join private.join_requests q on q.constellation_id = c.id
    and q.user_id = me
    and q.state = 'pending'
    and q.expires_at > now()
  where c.id = (select private.room_of_code(p_code))
    and (
      m.id is not null
      or not exists (
        select 1
        from public.memberships d
        where d.constellation_id = c.id and d.is_admin and d.user_id = any (apart)
      )
    );
  if not found then perform private.code_try(1); end if;
end $$;

-- Asks a room's admins, with what the caller would share there. Asking again renews the request.
create or replace function public.request_to_join(
  p_code text,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean
) returns table (outcome text, request_id uuid, circle uuid)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  s record;
  asked uuid;
  called text;
begin
  perform private.code_try();
  perform private.hold_room(private.room_of_code(p_code), array[me]);
  select * into s from private.code_standing(p_code);
  if not found then return; end if;
  if s.standing not in ('new', 'asked') then
    return query select s.standing, null::uuid, case s.standing when 'already' then s.room end;
    return;
  end if;
  -- the new request takes their place on the list
  update private.join_requests
  set state = 'withdrawn'
  where constellation_id = s.room and user_id = me and state in ('declined', 'expired');
  called := case s.kind
    when 'couple' then (private.host_of(s.room, me)).display_name
    else (select name from public.constellations where id = s.room)
  end;
  insert into private.join_requests as q (
    constellation_id, user_id, code, name, place, glow, activity, battery, expires_at
  ) values (
    s.room, me, upper(p_code), called, coalesce(p_place, false), coalesce(p_glow, false), coalesce(p_activity, false),
    coalesce(p_battery, false), now() + interval '7 days'
  )
  on conflict (constellation_id, user_id) where state = 'pending' do update set
    code = excluded.code,
    name = excluded.name,
    place = excluded.place,
    glow = excluded.glow,
    activity = excluded.activity,
    battery = excluded.battery,
    expires_at = excluded.expires_at,
    woken_at = case when q.expires_at > now() then q.woken_at end
  returning id into asked;
  return query select 'requested', asked, null::uuid;
end $$;

-- Enters by code at once. Only whoever is invited may, or is in the room already.
create or replace function public.join_with_consent(
  p_code text,
  p_place boolean,
  p_glow boolean,
  p_activity boolean,
  p_battery boolean
) returns table (constellation_id uuid, already boolean)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  room uuid := private.room_of_code(p_code);
  answer text;
begin
  perform private.hold_room(room, array[me]);
  -- A refusal can't count as a try. So a code is known here only to those who belong to its room or are invited
  -- there, and guessing tells nothing.
  if room is null
    or not (
      private.is_member(room)
      or exists (
        select 1
        from private.invitations i
        where i.constellation_id = room and i.to_user = me and i.state = 'open' and i.expires_at > now()
      )
    )
  then
    perform private.refuse('no such code');
  end if;
  answer := private.let_in(
    room, me, coalesce(p_place, false), coalesce(p_glow, false), coalesce(p_activity, false),
    coalesce(p_battery, false)
  );
  if answer not in ('joined', 'already') then
    perform private.refuse(
      case answer
        when 'full' then 'constellation_full'
        when 'in_a_couple' then 'already_in_a_couple'
        else 'no such code'
      end
    );
  end if;
  return query select room, answer = 'already';
end $$;
