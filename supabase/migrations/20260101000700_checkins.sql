-- Check-ins: a short question, or a thought, from one member to another.
create table public.flares (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  kind text not null check (kind in ('home_safe', 'come_home', 'free_to_talk', 'thinking_of_you')),
  from_member uuid not null references public.memberships (id) on delete cascade,
  to_member uuid not null references public.memberships (id) on delete cascade,
  answer text,
  answered_at timestamptz,
  created_at timestamptz not null default clock_timestamp(),
  woken_at timestamptz,
  check (
    answer is null
    or (kind, answer) in (
      ('home_safe', 'Home now'), ('home_safe', 'On my way'), ('home_safe', 'Later'), ('come_home', 'Coming'),
      ('come_home', 'Half an hour'), ('come_home', 'Can''t'), ('free_to_talk', 'Calling now'),
      ('free_to_talk', 'In ten'), ('free_to_talk', 'Not today')
    )
  )
);
create index flares_room on public.flares (constellation_id, created_at desc);
create index flares_pair on public.flares (to_member, from_member, created_at desc);
create index flares_unannounced on public.flares (created_at) where woken_at is null;
create index flares_from on public.flares (from_member);
alter table public.flares enable row level security;
alter publication supabase_realtime add table public.flares;
grant
  select (id, constellation_id, kind, from_member, to_member, answer, answered_at, created_at),
  update (answer, answered_at)
on public.flares to authenticated;

create function private.members_apart() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(id), '{}') from public.memberships where user_id = any (private.my_apart())
$$;

grant execute on function private.members_apart() to authenticated;

-- As the messages that carry them: from when one joined, and none of people apart.
create policy "members read the check-ins since they joined" on public.flares
  for select to authenticated using (
    constellation_id = any ((select private.my_rooms())::uuid[])
    and created_at >= ((select private.my_rooms_since()) ->> constellation_id::text)::timestamptz
    and from_member <> all ((select private.members_apart())::uuid[])
    and to_member <> all ((select private.members_apart())::uuid[])
  );

create policy "people answer once what they were asked" on public.flares
  for update to authenticated using (
    to_member = any ((select private.my_members())::uuid[]) and answered_at is null
  )
  with check (to_member = any ((select private.my_members())::uuid[]));

-- A phone sends the time of its own clock.
create function private.answering() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.answer is null then perform private.refuse('answer_missing'); end if;
  new.answered_at := now();
  return new;
end $$;
create trigger answering before update of answer, answered_at on public.flares
  for each row execute function private.answering();

create function private.answered() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  asker uuid;
  other uuid;
  who text;
begin
  select user_id into asker from public.memberships where id = new.from_member;
  select f.id, f.display_name into other, who
  from public.memberships m
  join public.profiles f on f.id = m.user_id
  where m.id = new.to_member;
  perform private.push(
    array[asker], other, 'flare', new.constellation_id,
    private.answer_phrase(new.answer), jsonb_build_object('head', who || ' answered'), 'checkin-' || new.id
  );
  return null;
end $$;
create trigger answered after update of answer on public.flares for each row execute function private.answered();

-- A check-in from the caller to one member, with its line in the chat. The same id once more changes nothing: its answer
-- was lost.
create function public.send_flare(
  p_constellation uuid,
  p_to_member uuid,
  p_kind text,
  p_body text,
  p_id uuid default gen_random_uuid()
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  mine public.memberships;
  theirs public.memberships;
begin
  perform 1 from public.constellations where id = p_constellation for key share; -- nobody leaves meanwhile
  select * into mine from public.memberships where constellation_id = p_constellation and user_id = me;
  select * into theirs from public.memberships where constellation_id = p_constellation and id = p_to_member;
  if mine.id is null
    or theirs.id is null
    or theirs.id = mine.id
    or theirs.user_id = any (private.apart_from(me))
    or (p_kind = 'come_home' and mine.room_kind <> 'couple')
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  if exists (
    select 1 from private.pauses where user_id = theirs.user_id and ends_at > now() and me <> all (allow_from)
  )
  then
    perform private.refuse('they_are_paused');
  end if;
  perform private.lock('flare:' || mine.id || ':' || theirs.id);
  if exists (select from public.flares where id = p_id and from_member = mine.id) then return p_id; end if;
  if p_kind <> 'thinking_of_you'
    and 2 = (
      select count(*)
      from (
        select answered_at
        from public.flares
        where to_member = theirs.id
          and from_member = mine.id
          and kind <> 'thinking_of_you'
          and created_at > now() - interval '24 hours'
        order by created_at desc
        limit 2
      ) f
      where answered_at is null
    )
  then
    perform private.refuse('flare_budget_exhausted');
  end if;
  insert into public.flares (id, constellation_id, kind, from_member, to_member)
  values (p_id, p_constellation, p_kind, mine.id, theirs.id);
  insert into public.messages (constellation_id, sender_member_id, kind, body, flare_id)
  values (p_constellation, mine.id, 'flare', left(p_body, 200), p_id);
  return p_id;
end $$;

grant execute on function public.send_flare(uuid, uuid, text, text, uuid) to authenticated;
