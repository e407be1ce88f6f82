-- Calls and evenings of watching together that are planned for a time.
create table public.scheduled_calls (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  created_by uuid not null references public.profiles (id) on delete cascade,
  starts_at timestamptz not null check (isfinite(starts_at)),
  kind text not null check (kind in ('audio', 'video', 'watch')),
  ring_everyone boolean not null default true,
  weekly boolean not null default false,
  invitees uuid[] not null default '{}',
  video_id text check (video_id ~ '^[A-Za-z0-9_-]{11}$'),
  last_rung_at timestamptz,
  status text not null default 'proposed' check (
    status in ('proposed', 'accepted', 'declined', 'expired', 'cancelled', 'ended')
  ),
  turn_of uuid,
  proposed_by uuid,
  card_message_id uuid,
  created_at timestamptz not null default now()
);
create index scheduled_calls_room on public.scheduled_calls (constellation_id, starts_at);
create index scheduled_calls_due on public.scheduled_calls (status, starts_at)
  where status in ('proposed', 'accepted');
create index scheduled_calls_weekly on public.scheduled_calls (starts_at) where weekly;
alter table public.scheduled_calls enable row level security;
grant
  select,
  insert (id, constellation_id, created_by, starts_at, kind, ring_everyone, weekly, invitees, video_id)
on public.scheduled_calls to authenticated;

create policy "members read the plans of their rooms" on public.scheduled_calls
  for select to authenticated using (constellation_id = any ((select private.my_rooms())::uuid[]));

create policy "members plan under their own name" on public.scheduled_calls
  for insert to authenticated with check (
    created_by = (select auth.uid()) and constellation_id = any ((select private.my_rooms())::uuid[])
  );

create function private.plan_words(p_kind text) returns text
language sql immutable set search_path = '' as $$
  select case p_kind when 'watch' then 'Watch together' when 'video' then 'Video call' else 'Audio call' end
$$;

-- A line in the chat, and a push to the other one of a pair.
create function private.tell_plan(p_plan public.scheduled_calls, p_from uuid, p_did text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  who text;
  pair boolean := (
    select kind in ('direct', 'couple') from public.constellations where id = p_plan.constellation_id
  );
  what text := case p_plan.kind
    when 'watch' then 'the plan to watch together'
    else 'the ' || lower(private.plan_words(p_plan.kind))
  end;
begin
  select display_name into who from public.profiles where id = p_from;
  insert into public.messages (constellation_id, sender_user_id, kind, body)
  values (p_plan.constellation_id, p_from, 'system', who || ' ' || p_did || ' ' || what || '.');
  if pair then
    perform private.push(
      private.others_in(p_plan.constellation_id, p_from), p_from, 'message', p_plan.constellation_id,
      p_did || ' ' || what, jsonb_build_object('plan', p_plan.id, 'head', who), 'plan-' || p_plan.id
    );
  end if;
end $$;

create function private.new_plan() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  room_kind text;
  wanted uuid[] := new.invitees;
  mine uuid;
  who text;
begin
  -- for the policy to refuse, or other words would tell who is in the room
  if new.created_by <> auth.uid() then return new; end if;
  select kind into room_kind from public.constellations where id = new.constellation_id;
  select m.id, f.display_name into mine, who
  from public.memberships m
  join public.profiles f on f.id = m.user_id
  where m.constellation_id = new.constellation_id and m.user_id = new.created_by;
  if mine is null or (new.kind = 'watch' and room_kind <> 'couple') then
    perform private.refuse('not_allowed', '42501');
  end if;
  if new.starts_at < now() - interval '1 minute' or not isfinite(new.starts_at) then
    perform private.refuse('bad_time');
  end if;
  -- each is a notification on the others' phones; answers need one's turn, and so bound themselves
  if private.rate('plans:' || new.created_by || ':' || new.constellation_id, interval '1 hour') > 10 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  new.invitees := array(
    select user_id
    from public.memberships
    where constellation_id = new.constellation_id and user_id = any (wanted) and user_id <> new.created_by
  );
  if new.invitees = '{}' and wanted <> '{}' then perform private.refuse('bad_invitees'); end if;
  new.proposed_by := new.created_by;
  new.status := case when room_kind in ('direct', 'couple') then 'proposed' else 'accepted' end;
  new.turn_of := case
    when new.status = 'proposed' then (
      select user_id
      from public.memberships
      where constellation_id = new.constellation_id and user_id <> new.created_by
    )
  end;
  insert into public.messages (constellation_id, sender_member_id, kind, body)
  values (new.constellation_id, mine, 'card', private.plan_words(new.kind))
  returning id into new.card_message_id;
  if new.turn_of is not null then
    perform private.push(
      array[new.turn_of], new.created_by, 'message', new.constellation_id, private.plan_words(new.kind) || '?',
      jsonb_build_object('plan', new.id, 'head', who), 'plan-' || new.id
    );
  end if;
  return new;
end $$;
create trigger plan before insert on public.scheduled_calls for each row execute function private.new_plan();

-- Plans made alone wait for whoever comes.
create function private.second_of_a_pair() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.scheduled_calls
  set turn_of = new.user_id
  where constellation_id = new.constellation_id
    and status = 'proposed'
    and turn_of is null
    and proposed_by <> new.user_id;
  return null;
end $$;
create trigger plans after insert on public.memberships
  for each row when (new.room_kind in ('direct', 'couple')) execute function private.second_of_a_pair();

-- Nobody is called in the name of somebody who is gone.
create function private.drop_plans() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.scheduled_calls
  set status = 'cancelled', turn_of = null
  where constellation_id = old.constellation_id
    and created_by = old.user_id
    and status in ('proposed', 'accepted');
  return null;
end $$;
create trigger dropped after delete on public.memberships for each row execute function private.drop_plans();

-- Calls and evenings planned in a room of the caller's, and what became of those of the last months.
create function public.room_plans(p_room uuid)
returns table (
  id uuid,
  constellation_id uuid,
  created_by uuid,
  starts_at timestamptz,
  kind text,
  ring_everyone boolean,
  weekly boolean,
  invitees uuid[],
  video_id text,
  last_rung_at timestamptz,
  status text,
  turn_of uuid,
  proposed_by uuid,
  card_message_id uuid
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  if not private.is_member(p_room) then return; end if;
  return query
  select p.id, p.constellation_id, p.created_by, p.starts_at, p.kind, p.ring_everyone, p.weekly, p.invitees,
    p.video_id, p.last_rung_at,
    case when p.status = 'proposed' and p.starts_at <= now() then 'expired' else p.status end, p.turn_of,
    p.proposed_by, p.card_message_id
  from public.scheduled_calls p
  where p.constellation_id = p_room
    and (p.starts_at > now() - interval '90 days' or (p.weekly and p.status = 'accepted'))
  order by p.starts_at, p.id;
end $$;

-- A plan, locked. Refuses whoever is not in its room.
create function private.held_plan(p_plan uuid) returns public.scheduled_calls
language plpgsql security definer set search_path = '' as $$
declare
  p public.scheduled_calls;
  room uuid := (select constellation_id from public.scheduled_calls where id = p_plan);
begin
  if not private.is_member(room) then perform private.refuse('not_allowed', '42501'); end if;
  perform 1 from public.constellations where id = room for key share;
  select * into p from public.scheduled_calls where id = p_plan for update;
  if not found then perform private.refuse('not_allowed', '42501'); end if;
  return p;
end $$;

-- Accept, decline or counter with another time, for whoever's turn it is. Answers the plan's state, which can have
-- changed.
create function public.answer_call_plan(
  p_plan uuid,
  p_answer text,
  p_starts_at timestamptz default null
) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  p public.scheduled_calls := private.held_plan(p_plan);
begin
  if p.status in ('declined', 'cancelled', 'ended') then return 'ended'; end if;
  if p.status = 'expired' or (p.status = 'proposed' and p.starts_at <= now()) then
    update public.scheduled_calls set status = 'expired', turn_of = null where id = p.id;
    return 'expired';
  end if;
  if p.status = 'accepted' then return 'accepted'; end if;
  if p.turn_of is distinct from me or coalesce(p_answer not in ('accept', 'decline', 'counter'), true) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if p_answer = 'counter' then
    if coalesce(p_starts_at <= now() or not isfinite(p_starts_at), true) then
      perform private.refuse('bad_time');
    end if;
    update public.scheduled_calls
    set starts_at = p_starts_at, proposed_by = me, turn_of = p.proposed_by
    where id = p.id
    returning * into p;
  else
    update public.scheduled_calls
    set status = case p_answer when 'accept' then 'accepted' else 'declined' end, turn_of = null
    where id = p.id
    returning * into p;
  end if;
  perform private.tell_plan(
    p, me,
    case p_answer
      when 'accept' then 'accepted'
      when 'decline' then 'declined'
      else 'suggested another time for'
    end
  );
  return p.status;
end $$;

-- For whoever made it, and admins.
create function public.cancel_call_plan(p_plan uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  p public.scheduled_calls := private.held_plan(p_plan);
begin
  if p.created_by <> me and not private.is_admin(p.constellation_id) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if p.status not in ('proposed', 'accepted') then return; end if;
  update public.scheduled_calls set status = 'cancelled', turn_of = null where id = p.id;
  perform private.tell_plan(p, me, 'cancelled');
end $$;

grant execute on function
  public.room_plans(uuid),
  public.answer_call_plan(uuid, text, timestamptz),
  public.cancel_call_plan(uuid)
to authenticated;

create function private.ring_plan(p public.scheduled_calls) returns void
language plpgsql security definer set search_path = '' as $$
declare r record;
begin
  update public.scheduled_calls set last_rung_at = now() where id = p.id;
  for r in
    select m.user_id,
      case
        when c.kind in ('direct', 'couple') then (
          select f.display_name
          from public.memberships o
          join public.profiles f on f.id = o.user_id
          where o.constellation_id = c.id and o.user_id <> m.user_id
        )
        else c.name
      end as head
    from public.memberships m
    join public.constellations c on c.id = m.constellation_id
    where c.id = p.constellation_id and (p.invitees = '{}' or m.user_id = any (p.invitees || p.created_by))
  loop
    perform private.push(
      array[r.user_id], nullif(p.created_by, r.user_id), 'message', p.constellation_id,
      private.plan_words(p.kind) || ' now',
      jsonb_build_object(
        'plan', p.id, 'head', coalesce(r.head, 'Velmora'), 'answers', '[{"op":"onmyway","label":"On my way"}]'
      ),
      'plan-' || p.id
    );
  end loop;
end $$;

create function private.sweep_plans() returns void
language plpgsql security definer set search_path = '' as $$
declare p public.scheduled_calls;
begin
  update public.scheduled_calls
  set status = 'expired', turn_of = null
  where status = 'proposed' and starts_at <= now();
  for p in
    select *
    from public.scheduled_calls
    where status = 'accepted'
      and ring_everyone
      and starts_at between now() - interval '10 minutes' and now()
      and (last_rung_at is null or last_rung_at < starts_at)
    order by starts_at, id
    for update skip locked
  loop
    perform private.ring_plan(p);
  end loop;
  update public.scheduled_calls
  set starts_at = starts_at + interval '7 days' * (1 + floor(extract(epoch from now() - starts_at) / 604800))
  where status = 'accepted' and weekly and starts_at <= now() - interval '10 minutes';
end $$;
