alter publication supabase_realtime add table public.messages, public.message_reactions;
create policy velmora_inbox on realtime.messages for select to authenticated using (extension = 'broadcast' and right((select realtime.topic()), 37) = '@' || (select auth.uid())::text);
do $$ declare t regclass; begin
  for t in select c.oid from pg_class c where c.relkind = 'r' and c.relnamespace = 'private'::regnamespace loop execute format('alter table %s enable row level security', t); end loop;
end $$;
