-- Nobody's words wait for longer than a week. But whoever they were for learns that there were some: the row stays, with an
-- envelope that no phone can open, and goes after three months.
create index secret_messages_waiting on public.secret_messages (created_at) where envelope <> 'AA==';

create or replace function private.sweep_secret() returns void
language plpgsql security definer set search_path = '' as $$
begin
  for round in 1..20 loop -- the rest waits for the next sweep: one that runs out of time undoes everything
    update public.secret_messages
    set envelope = 'AA=='
    where id in (
      select id
      from public.secret_messages
      where created_at < now() - interval '7 days' and envelope <> 'AA=='
      order by created_at
      limit 1000
      for update skip locked
    );
    exit when not found;
  end loop;
  for round in 1..20 loop
    delete from public.secret_messages
    where id in (
      select id
      from public.secret_messages
      where created_at < now() - interval '3 months'
      order by created_at
      limit 1000
      for update skip locked
    );
    exit when not found;
  end loop;
end $$;

-- Nobody is called to what has been read.
create or replace function private.secret_taken() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.push_outbox o
  using (select distinct constellation_id as room, sender_user_id as sender from gone) g
  where o.tag = 'secret-' || g.room
    and o.sent_at is null
    and o.user_id <> g.sender
    and not exists (
      select 1 from public.secret_messages where constellation_id = g.room and sender_user_id = g.sender
    );
  return null;
end $$;
drop trigger taken on public.secret_messages;
create trigger taken after delete on public.secret_messages
  referencing old table as gone for each statement execute function private.secret_taken();

-- Far more than one of the two writes in a lively week. Phones try again later, and by then the other one may have taken some.
create function private.bound_secrets() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select 1
    from (select distinct constellation_id as room, sender_user_id as sender from made) r
    where (
      select count(*)
      from public.secret_messages
      where constellation_id = room and sender_user_id = sender and created_at > now() - interval '7 days'
    ) > 5000
  )
  then
    perform private.refuse('too many requests', 'PT429');
  end if;
  return null;
end $$;
create trigger bounded after insert on public.secret_messages
  referencing new table as made for each statement execute function private.bound_secrets();
