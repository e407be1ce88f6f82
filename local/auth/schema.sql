-- What a hosted project brings along in the schema `auth`. Can run again.
create schema if not exists auth;
create schema if not exists extensions;
create extension if not exists pgcrypto with schema extensions;
do $$ begin
  -- The role under which the auth service calls a project's own functions.
  if to_regrole('supabase_auth_admin') is null then create role supabase_auth_admin nologin noinherit; end if;
end $$;
grant usage on schema auth to anon, authenticated, service_role;

create or replace function auth.jwt() returns jsonb language sql stable as $$
  select coalesce(nullif(current_setting('request.jwt.claims', true), ''), '{}')::jsonb $$;
create or replace function auth.uid() returns uuid language sql stable as $$ select (auth.jwt() ->> 'sub')::uuid $$;
create or replace function auth.role() returns text language sql stable as $$ select auth.jwt() ->> 'role' $$;

create table if not exists auth.users (
  id uuid primary key default gen_random_uuid(),
  email text,
  encrypted_password text,
  email_confirmed_at timestamptz,
  last_sign_in_at timestamptz,
  email_change text not null default '', -- the new address, until the change is confirmed
  raw_app_meta_data jsonb not null default '{"provider": "email", "providers": ["email"]}',
  raw_user_meta_data jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  -- Nothing here reads these; sample data that also serves a hosted project fills them.
  instance_id uuid,
  aud text default 'authenticated',
  role text default 'authenticated',
  recovery_sent_at timestamptz,
  confirmation_token text default '',
  recovery_token text default '',
  email_change_token_new text default ''
);
create unique index if not exists users_email on auth.users (lower(email));

-- How a person can prove who they are: one row for each provider.
create table if not exists auth.identities (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users (id) on delete cascade,
  provider text not null,
  provider_id text not null,
  identity_data jsonb not null default '{}',
  last_sign_in_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (provider, provider_id)
);
create index if not exists identities_user on auth.identities (user_id);

-- One row for each phone that is signed in. Deleting it ends the session.
create table if not exists auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users (id) on delete cascade,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  refreshed_at timestamp, -- in UTC and without a zone, as on a hosted project
  not_after timestamptz,
  amr jsonb not null default '[]', -- how the person proved who they are, and when
  refreshes int not null default 0 -- the newest refresh token carries this number
);
create index if not exists sessions_user on auth.sessions (user_id);

-- Codes that were mailed, with the link that does the same. Both are kept as keyed hashes.
create table if not exists auth.one_time_codes (
  user_id uuid not null references auth.users (id) on delete cascade,
  purpose text not null check (purpose in ('sign_in', 'recovery', 'email_change')),
  email text not null,
  code_hash text not null,
  link_hash text not null unique,
  wrong_tries int not null default 0,
  expires_at timestamptz not null,
  primary key (user_id, purpose, email) -- a change of address is confirmed at both addresses
);
create index if not exists one_time_codes_email on auth.one_time_codes (email);

-- Counts what an address may do only so often. Keys are hashes, whether or not somebody has the address.
create table if not exists auth.throttles (
  key text primary key,
  count int not null,
  ends_at timestamptz not null
);
create index if not exists throttles_end on auth.throttles (ends_at);
