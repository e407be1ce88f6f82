-- Broadcasts and change feeds. The embedded database has no logical replication, so triggers on the published tables
-- announce each change; a notification leaves with the commit, in the order of the commits, and never after a rollback.
create schema if not exists realtime;
grant usage on schema realtime to anon, authenticated, service_role;
do $$ begin
  if not exists (select from pg_publication where pubname = 'supabase_realtime') then
    create publication supabase_realtime;
  end if;
end $$;

-- A notification holds less than 8000 bytes. What is longer waits here for a while, and its number is announced.
drop table if exists realtime.long_notes;
create unlogged table realtime.long_notes (
  id bigint generated always as identity primary key,
  note text not null,
  announced_at timestamptz not null default now()
);
create or replace function realtime.announce(note text) returns void language plpgsql as $$
declare number bigint;
begin
  if octet_length(note) >= 8000 then
    insert into realtime.long_notes (note) values (announce.note) returning id into number;
    note := number;
  end if;
  perform pg_notify('realtime', note);
end $$;

-- Messages to channels. Policies on this table say who may join a private channel (select) and send there (insert).
create unlogged table if not exists realtime.messages (
  id uuid primary key default gen_random_uuid(),
  topic text not null,
  extension text not null,
  event text,
  payload jsonb,
  private boolean default false,
  inserted_at timestamp not null default now(),
  updated_at timestamp not null default now()
);
alter table realtime.messages enable row level security;
grant select, insert, update on realtime.messages to anon, authenticated, service_role;

create or replace function realtime.announce_message() returns trigger
  language plpgsql security definer set search_path = '' as $$
begin
  perform realtime.announce(json_build_object('kind', 'message', 'id', new.id, 'topic', new.topic,
    'private', new.private, 'event', new.event, 'payload', new.payload)::text);
  return null;
end $$;
create or replace trigger announce after insert on realtime.messages
  for each row when (new.event is not null) execute function realtime.announce_message();

-- The channel that a policy is asked about.
create or replace function realtime.topic() returns text language sql stable as $$
  select nullif(current_setting('realtime.topic', true), '') $$;

-- Sends to a channel once the transaction has committed. A message that can't be sent is no reason to undo the caller's work.
create or replace function realtime.send(payload jsonb, event text, topic text, private boolean default true) returns void
  language plpgsql as $$
declare id uuid := gen_random_uuid();
begin
  insert into realtime.messages (id, payload, event, topic, private, extension)
    values (id, case when payload ? 'id' then payload else jsonb_set(payload, '{id}', to_jsonb(id)) end, event, topic, private, 'broadcast');
exception when others then
  raise warning 'ErrorSendingBroadcastMessage: %', sqlerrm;
end $$;

-- What a person may do on a private channel. Messages written to find out are undone.
create or replace function realtime.rights(role text, claims text, topic text, out may_receive boolean, out may_send boolean)
  language plpgsql as $$
declare probe uuid := gen_random_uuid();
begin
  insert into realtime.messages (id, topic, extension) values (probe, rights.topic, 'broadcast');
  perform set_config('request.jwt.claims', claims, true), set_config('realtime.topic', rights.topic, true), set_config('role', role, true);
  may_receive := exists (select from realtime.messages where id = probe);
  begin
    insert into realtime.messages (topic, extension) values (rights.topic, 'broadcast');
    may_send := true;
  exception when others then
    may_send := false;
  end;
  raise exception using errcode = 'RT000';
exception when sqlstate 'RT000' then
  return;
end $$;

create sequence if not exists realtime.change_number;
-- Numbered, because Postgres drops a notification that repeats an earlier one of the same transaction.
create or replace function realtime.announce_change() returns trigger
  language plpgsql security definer set search_path = '' set timezone = 'UTC' as $$
begin
  perform realtime.announce(json_build_object('kind', 'change', 'number', nextval('realtime.change_number'),
    'table', tg_relid::bigint, 'type', tg_op, 'record', new, 'old', old)::text);
  return null;
end $$;

drop view if exists realtime.published_tables;
create view realtime.published_tables as
  select c.oid, p.schemaname::text as schema, p.tablename::text as name, c.relrowsecurity as secured,
    array_remove(array[case when o.pubinsert then 'INSERT' end, case when o.pubupdate then 'UPDATE' end,
      case when o.pubdelete then 'DELETE' end], null) as events,
    (select json_agg(json_build_object(
        'name', a.attname,
        'type', t.typname,
        'cast', format_type(a.atttypid, a.atttypmod),
        'key', coalesce(a.attnum = any (key.indkey), false),
        'identity', c.relreplident = 'f' or coalesce(a.attnum = any (identity.indkey), false),
        'roles', array(select r from unnest(array['anon', 'authenticated', 'service_role']) r
          where has_column_privilege(r, c.oid, a.attnum, 'select'))
      ) order by a.attnum)
      from pg_attribute a join pg_type t on t.oid = a.atttypid
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns
  from pg_publication_tables p
  join pg_publication o on o.pubname = p.pubname
  join pg_namespace n on n.nspname = p.schemaname
  join pg_class c on c.relnamespace = n.oid and c.relname = p.tablename
  left join pg_index key on key.indrelid = c.oid and key.indisprimary
  left join pg_index identity on identity.indrelid = c.oid
    and case c.relreplident when 'd' then identity.indisprimary when 'i' then identity.indisreplident end
  where p.pubname = 'supabase_realtime';

-- Gives every published table its trigger, and a function that tells which people may read which of its rows.
-- The function exists a table, not once for all, so that Postgres keeps the plan of the table's policies.
create or replace function realtime.follow_publication() returns void language plpgsql set search_path = '' as $$
declare t record;
begin
  for t in
    select p.proname, c.oid::regclass as name from pg_proc p left join pg_class c on c.oid = substr(p.proname, 9)::oid
    where p.pronamespace = 'realtime'::regnamespace and p.proname ~ '^readers_\d+$'
      and substr(p.proname, 9)::oid not in (select oid from realtime.published_tables)
  loop
    if t.name is not null then execute format('drop trigger if exists "0_realtime" on %s', t.name); end if;
    execute format('drop function realtime.%I', t.proname);
  end loop;
  for t in
    select oid, oid::regclass as name, format($f$
      #variable_conflict use_variable
      declare person jsonb; wanted jsonb; answers boolean[] := '{}'; sees boolean;
      begin
        for person in select * from jsonb_array_elements(people) loop
          perform set_config('request.jwt.claims', person ->> 'claims', true), set_config('role', person ->> 'role', true);
          for wanted in select * from jsonb_array_elements(person -> 'keys') loop
            begin
              sees := exists (select from %s t where %s);
            exception when others then
              sees := false; -- a policy that fails for one person must not silence the others
            end;
            answers := answers || sees;
          end loop;
        end loop;
        return answers;
      end $f$, oid::regclass, coalesce((
        select string_agg(format('t.%I = (wanted ->> %L)::%s', c ->> 'name', c ->> 'name', c ->> 'cast'), ' and ')
        from json_array_elements(columns) c where (c ->> 'key')::boolean
      ), 'false')) as readers
    from realtime.published_tables
  loop
    -- The name sorts first, so that a change is announced before those that other triggers make because of it.
    if not exists (select from pg_trigger where tgrelid = t.oid and tgname = '0_realtime') then
      execute format('create trigger "0_realtime" after insert or update or delete on %s
        for each row execute function realtime.announce_change()', t.name);
    end if;
    -- Written only when it differs: a migration and this backend, which looks after each, would fail on one another.
    -- A row is found by its key. The plan is kept for as long as the connection lives, so it must not be one that read
    -- the whole table because that was still empty.
    if not exists (select from pg_proc
      where pronamespace = 'realtime'::regnamespace and proname = 'readers_' || t.oid and prosrc = t.readers) then
      execute format('create or replace function realtime.readers_%s(people jsonb) returns boolean[]
        language plpgsql set enable_seqscan = off as %L',
        t.oid, t.readers);
    end if;
  end loop;
end $$;

create or replace function realtime.heed_ddl() returns event_trigger
  language plpgsql security definer set search_path = '' as $$
begin
  if tg_tag like '%PUBLICATION' then perform realtime.follow_publication(); end if;
  perform pg_notify('realtime', '{"kind":"schema"}');
end $$;
do $$ begin
  drop event trigger if exists realtime_heed_ddl;
  create event trigger realtime_heed_ddl on ddl_command_end
    when tag in ('CREATE PUBLICATION', 'ALTER PUBLICATION', 'DROP PUBLICATION', 'ALTER TABLE', 'DROP TABLE', 'GRANT', 'REVOKE')
    execute function realtime.heed_ddl();
exception when insufficient_privilege then
  null; -- only a superuser may; without it a table published later is followed once somebody asks for it
end $$;
