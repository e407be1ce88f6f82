-- Tidies up and does what has become due. Called every minute: by `tidy`, for which `schedule.sql` has a hosted project
-- call that function, and by `local/upkeep.ts`.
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
