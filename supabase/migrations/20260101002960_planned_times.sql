-- Nobody means a call in more than ten years, and phones can't show every year. `infinity` is later than all of them.
create function private.is_too_far(p_at timestamptz) returns boolean
language sql stable set search_path = '' as $$
  select p_at > now() + interval '10 years'
$$;

create or replace function private.new_plan() returns trigger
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
  if new.starts_at < now() - interval '1 minute' or private.is_too_far(new.starts_at) then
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

-- Accept, decline or counter with another time, for whoever's turn it is. Answers the plan's state, which can have
-- changed.
create or replace function public.answer_call_plan(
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
    if coalesce(p_starts_at <= now() or private.is_too_far(p_starts_at), true) then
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
