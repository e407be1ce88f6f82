-- Who was invited into which room, and by whom.
create table private.invitations (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  from_user uuid not null references public.profiles (id) on delete cascade,
  to_user uuid not null references public.profiles (id) on delete cascade,
  state text not null default 'open' check (state in ('open', 'accepted', 'declined', 'withdrawn', 'closed')),
  created_at timestamptz not null default now(),
  expires_at timestamptz not null,
  answered_at timestamptz,
  woken_at timestamptz
);
create unique index invitations_open on private.invitations (constellation_id, to_user) where state = 'open';
create index invitations_to on private.invitations (to_user) where state = 'open';
create index invitations_from on private.invitations (from_user);
create index invitations_end on private.invitations (expires_at);
alter table private.invitations enable row level security;

create function private.may_invite(p_room uuid, p_user uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select 1 from public.memberships where constellation_id = p_room and user_id = p_user and is_admin)
$$;

-- Whoever leaves a room, or no longer decides over it, no longer invites anybody into it.
create function private.uninvite() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'UPDATE' and new.is_admin then return null; end if;
  update private.invitations
  set state = 'closed', answered_at = now()
  where constellation_id = old.constellation_id and from_user = old.user_id and state = 'open';
  return null;
end $$;
create trigger invitations after delete or update of is_admin on public.memberships
  for each row execute function private.uninvite();

-- An invitation that lapsed is one without answered_at. It stays on its sender's list until it is withdrawn.
-- The cards in chats show how it went, also when the room is gone.
create function private.follow_invitation() returns trigger
language plpgsql security definer set search_path = '' as $$
declare now_state text := 'closed';
begin
  if tg_op = 'UPDATE' then now_state := new.state; end if;
  update public.messages set invite_state = now_state where invite_id = old.id and invite_state = 'open';
  return null;
end $$;
create trigger cards after update of state or delete on private.invitations
  for each row when (old.state = 'open') execute function private.follow_invitation();

-- For admins: lets somebody in who asked to join, and invites others. Answers the invitation, if there is one.
create function public.add_member(p_constellation uuid, p_user uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c public.constellations;
  q private.join_requests;
  made uuid;
  chat uuid;
begin
  if not private.is_admin(p_constellation) then perform private.refuse('not_allowed', '42501'); end if;
  c := private.hold_room(p_constellation, array[me, p_user]);
  if c.kind is null or c.kind = 'direct' or not private.is_admin(c.id) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if exists (select 1 from public.memberships where constellation_id = c.id and user_id = p_user) then
    return null;
  end if;
  select * into q
  from private.join_requests
  where constellation_id = c.id and user_id = p_user and state = 'pending' and expires_at > now();
  if p_user = any (private.apart_from(me)) or not (q.id is not null or private.share_a_room(me, p_user)) then
    perform private.refuse('not_allowed', '42501');
  end if;
  if private.is_full(c.id) then
    perform private.refuse(case c.kind when 'couple' then 'already_in_a_couple' else 'constellation_full' end);
  end if;
  if q.id is not null and private.let_in(c.id, p_user, q.place, q.glow, q.activity, q.battery) = 'joined' then
    return null;
  end if;

  update private.invitations
  set expires_at = now() + interval '7 days'
  where constellation_id = c.id and to_user = p_user and state = 'open' and expires_at > now()
  returning id into made;
  if found then return made; end if;
  -- an earlier one that lapsed leaves its sender's list
  update private.invitations
  set state = 'closed', answered_at = now()
  where constellation_id = c.id and to_user = p_user and state in ('open', 'closed') and answered_at is null;
  insert into private.invitations (constellation_id, from_user, to_user, expires_at)
  values (c.id, me, p_user, now() + interval '7 days')
  returning id into made;
  select id into chat
  from public.constellations
  where id = (private.connection_of(me, p_user)).constellation_id
  for key share;
  insert into public.messages (
    constellation_id, sender_member_id, kind, body, invite_id, invite_kind, invite_from, invite_to, invite_circle,
    invite_circle_name, invite_state
  )
  select chat, m.id, 'card',
    case c.kind when 'couple' then 'Invitation to a couples room' else 'Invitation to ' || c.name end, made,
    case c.kind when 'couple' then 'couple' else 'circle' end, me, p_user, c.id,
    case when c.kind <> 'couple' then c.name end, 'open'
  from public.memberships m
  where m.constellation_id = chat and m.user_id = me;
  return made;
end $$;

-- Those that wait for the caller's answer.
create function public.my_invitations()
returns table (
  id uuid,
  constellation_id uuid,
  name text,
  kind text,
  invited_by_name text,
  expires_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
begin
  return query
  select i.id, c.id, c.name, c.kind, f.display_name, i.expires_at
  from private.invitations i
  join public.constellations c on c.id = i.constellation_id
  join public.profiles f on f.id = i.from_user
  where i.to_user = me and i.state = 'open' and i.expires_at > now() and i.from_user <> all (apart)
  order by i.created_at, i.id;
end $$;

-- Those that nobody has answered, lapsed ones too.
create function public.my_sent_invitations()
returns table (
  id uuid,
  constellation_id uuid,
  kind text,
  invitee_name text,
  expires_at timestamptz,
  state text
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select i.id, c.id, c.kind, f.display_name, i.expires_at,
    case when i.expires_at > now() then 'pending' else 'expired' end
  from private.invitations i
  join public.constellations c on c.id = i.constellation_id
  join public.profiles f on f.id = i.to_user
  where i.from_user = me and i.state in ('open', 'closed') and i.answered_at is null
  order by i.created_at desc, i.id;
end $$;

-- Answers how it ended, for the room can have changed since.
create function public.answer_invitation(p_invitation uuid, p_accept boolean)
returns table (outcome text, circle uuid)
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  i private.invitations;
  c public.constellations;
  room uuid;
  answer text := 'gone';
begin
  select constellation_id into room from private.invitations where id = p_invitation and to_user = me;
  c := private.hold_room(room, array[me]);
  select * into i from private.invitations where id = p_invitation and to_user = me for update;
  if i.state = 'withdrawn' then
    answer := 'withdrawn';
  elsif p_accept and i.state = 'accepted' and private.is_member(room) then
    answer := 'joined'; -- asked again, because the first answer was lost
  elsif i.state in ('open', 'closed') and i.answered_at is null and i.expires_at <= now() then
    answer := 'expired';
    update private.invitations set state = 'closed' where id = i.id;
  elsif i.state = 'open' and p_accept and private.may_invite(room, i.from_user) then
    answer := private.let_in(room, me, c.share_place, c.share_glow, c.share_activity, c.share_battery);
    answer := case answer
      when 'already' then 'joined'
      when 'in_a_couple' then 'already_in_a_couple'
      else answer
    end;
  elsif i.state in ('open', 'declined') and not p_accept then
    answer := 'declined';
    update private.invitations set state = 'declined', answered_at = now() where id = i.id;
  end if;
  return query select answer, case answer when 'joined' then room end;
end $$;

-- For whoever sent it, until it is answered.
create function public.withdraw_invitation(p_invitation uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  update private.invitations
  set state = 'withdrawn', answered_at = now()
  where id = p_invitation and from_user = me and state in ('open', 'closed') and answered_at is null;
  if not found then perform private.refuse('not_open'); end if;
end $$;

grant execute on function
  public.add_member(uuid, uuid),
  public.my_invitations(),
  public.my_sent_invitations(),
  public.answer_invitation(uuid, boolean),
  public.withdraw_invitation(uuid)
to authenticated;

create function private.sweep_invitations() returns void
language plpgsql security definer set search_path = '' as $$
begin
  update private.invitations
  set state = 'closed'
  where id in (
    select id from private.invitations where state = 'open' and expires_at <= now() for update skip locked
  );
  delete from private.invitations where expires_at < now() - interval '30 days';
end $$;
