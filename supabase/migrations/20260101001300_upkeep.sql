-- Deletions would be told to everybody who is signed up, because no policy can be asked about a row that is gone.
alter publication supabase_realtime set (publish = 'insert, update');
alter publication supabase_realtime add table public.messages, public.message_reactions, public.flares;

create policy "people hear the channels that end in their own id" on realtime.messages
  for select to authenticated using (
    extension = 'broadcast' and right((select realtime.topic()), 37) = '@' || (select auth.uid())::text
  );

do $$
declare t regclass;
begin
  for t in select c.oid from pg_class c where c.relkind = 'r' and c.relnamespace = 'private'::regnamespace loop
    execute format('alter table %s enable row level security', t);
  end loop;
end $$;

-- Every minute where a scheduler exists; nothing depends on it.
-- Gives way before anybody it meets counts as deadlocked.
create function public.sweep() returns void
language plpgsql security definer set search_path = '' set lock_timeout = '500ms' as $$
declare part text;
begin
  -- whatever later files bring under such a name takes part
  foreach part in array array(
    select proname::text
    from pg_proc
    where pronamespace = 'private'::regnamespace and proname like 'sweep\_%'
    order by oid
  )
  loop
    begin
      execute format('select private.%I()', part);
    exception when others then
      raise warning '%: %', part, sqlerrm;
    end; -- one that fails must not keep the others from their work
  end loop;
end $$;
