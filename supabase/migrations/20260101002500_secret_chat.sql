-- The secret chat of a couple. The server carries envelopes that it can't open, and the keys by which the two phones
-- know one another.
create table public.secret_keys (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  device_id uuid not null,
  public_key text not null check (public_key ~ '^[A-Za-z0-9+/]{43}=$'),
  session_id uuid -- the sign-in that published it. Its phone forgets the keys when it ends
);
alter table public.secret_keys enable row level security;
grant select (user_id, device_id, public_key) on public.secret_keys to authenticated;

create function private.is_key_live(p_user uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_live(session_id) from public.secret_keys where user_id = p_user
$$;

create function private.my_partner() returns uuid
language sql stable security definer set search_path = '' as $$
  select user_id
  from public.memberships
  where constellation_id = private.my_couple() and user_id <> private.caller()
$$;
grant execute on function private.is_key_live(uuid), private.my_partner() to authenticated;

create policy "people read their own key and their partner's" on public.secret_keys
  for select to authenticated using (
    user_id in ((select private.caller()), (select private.my_partner())) and private.is_key_live(user_id)
  );

-- Makes a phone the one that the caller's secret chat is on.
create function public.publish_secret_key(p_device text, p_key text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
begin
  if not coalesce(p_device ~* '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' and p_key ~ '^[A-Za-z0-9+/]{43}=$', false) then
    perform private.refuse('bad_key');
  end if;
  insert into public.secret_keys (user_id, device_id, public_key, session_id)
  values (me, p_device::uuid, p_key, private.my_session())
  on conflict (user_id) do update
  set device_id = excluded.device_id, public_key = excluded.public_key, session_id = excluded.session_id;
end $$;
grant execute on function public.publish_secret_key(text, text) to authenticated;

-- An envelope is here until the other phone has taken it.
create table public.secret_messages (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  sender_user_id uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  envelope text not null check (char_length(envelope) <= 20000 and envelope ~ '^[A-Za-z0-9+/]+={0,2}$'),
  created_at timestamptz not null default clock_timestamp()
);
create index secret_messages_room on public.secret_messages (constellation_id, created_at);
create index secret_messages_sender on public.secret_messages (sender_user_id);
create index secret_messages_at on public.secret_messages (created_at);
alter table public.secret_messages enable row level security;
grant select, delete on public.secret_messages to authenticated;
grant insert (id, constellation_id, envelope) on public.secret_messages to authenticated;
alter publication supabase_realtime add table public.secret_messages;

create policy "partners read what waits" on public.secret_messages
  for select to authenticated using (
    constellation_id = (select private.my_couple()) and sender_user_id <> all ((select private.my_apart())::uuid[])
  );
create policy "partners write to one another" on public.secret_messages
  for insert to authenticated with check (constellation_id = (select private.my_couple()));
create policy "whoever it is for takes it away" on public.secret_messages
  for delete to authenticated using (
    constellation_id = (select private.my_couple()) and sender_user_id <> (select private.caller())
  );

-- While a block stands between the two, a message is taken without a word. The caller's own room comes first: the policy
-- speaks later, and a stranger must not learn anything from what is taken.
create function private.stamp_secret() returns trigger
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  new.sender_user_id := me;
  new.created_at := clock_timestamp();
  if new.constellation_id = private.my_couple() and private.couple_apart(new.constellation_id, me) then return null; end if;
  return new;
end $$;
create trigger stamp before insert on public.secret_messages for each row execute function private.stamp_secret();

create function private.tell_secret() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.push(
    private.others_in(new.constellation_id, new.sender_user_id), new.sender_user_id, 'message', new.constellation_id,
    'said something', '{"secret": "1"}', 'secret-' || new.constellation_id
  );
  return null;
end $$;
create trigger tell after insert on public.secret_messages for each row execute function private.tell_secret();

-- Nobody is called to what has been read.
create function private.secret_taken() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.push_outbox o
  where o.tag = 'secret-' || old.constellation_id
    and o.sent_at is null
    and o.user_id <> old.sender_user_id
    and not exists (
      select 1
      from public.secret_messages
      where constellation_id = old.constellation_id and sender_user_id = old.sender_user_id
    );
  return null;
end $$;
create trigger taken after delete on public.secret_messages for each row execute function private.secret_taken();

create function private.sweep_secret() returns void
language sql security definer set search_path = '' as $$
  delete from public.secret_messages where created_at < now() - interval '7 days'
$$;
