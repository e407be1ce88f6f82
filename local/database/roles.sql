-- The roles and schemas of a hosted project, and who owns what. Runs before the schemas of the services. Can run again.
create schema if not exists extensions;
create schema if not exists auth;
create schema if not exists storage;
create schema if not exists realtime;

-- Migrations run as `project_owner`, and what they make is its own. A hosted project has one with the same rights: they
-- end where the services begin, so what would be refused there is refused here.
do $$ begin
  if to_regrole('anon') is null then create role anon nologin noinherit; end if;
  if to_regrole('authenticated') is null then create role authenticated nologin noinherit; end if;
  if (select rolsuper from pg_roles where rolname = current_user) then
    if to_regrole('project_owner') is null then create role project_owner nologin createrole bypassrls; end if;
    if to_regrole('service_role') is null then create role service_role nologin noinherit bypassrls; end if;
    grant anon, authenticated, service_role to project_owner;
  else
    -- Only a superuser can let a role pass all policies, but whoever owns a table passes its policies anyway. So here
    -- `project_owner` owns the services' tables too, and `service_role` counts as `project_owner`. This is looser:
    -- migrations can change what belongs to the services, and the service key can change any table.
    if to_regrole('project_owner') is null then create role project_owner nologin createrole; end if;
    if to_regrole('service_role') is null then create role service_role nologin in role project_owner; end if;
    grant anon, authenticated to project_owner;
    grant anon, authenticated, service_role, project_owner to current_user;
    alter schema auth owner to project_owner;
    alter schema storage owner to project_owner;
    alter schema realtime owner to project_owner;
  end if;
  execute format('grant create on database %I to project_owner', current_database());
end $$;

-- Only where a project begins: its migrations may have taken these rights away since.
do $$ begin
  if (select nspowner = 'project_owner'::regrole from pg_namespace where nspname = 'public') then return; end if;
  alter schema public owner to project_owner;
  alter schema extensions owner to project_owner;
  grant usage on schema public, extensions to anon, authenticated, service_role;
  alter default privileges for role project_owner in schema public
    grant all on tables to anon, authenticated, service_role;
  alter default privileges for role project_owner in schema public
    grant all on sequences to anon, authenticated, service_role;
  alter default privileges for role project_owner in schema public
    grant all on functions to anon, authenticated, service_role;
end $$;

-- Rows, foreign keys and triggers, but no tables.
grant usage on schema auth, storage, realtime to project_owner;
alter default privileges in schema auth, storage, realtime grant all on tables to project_owner;
alter default privileges in schema auth, storage, realtime grant all on sequences to project_owner;

do $$ begin
  if not exists (select from pg_publication where pubname = 'supabase_realtime') then
    create publication supabase_realtime;
  end if;
end $$;
alter publication supabase_realtime owner to project_owner;
