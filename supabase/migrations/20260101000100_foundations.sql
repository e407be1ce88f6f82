-- What every later file builds on: schemas, default rights, helpers, and people's profiles. `public` is what the API
-- shows; `private` holds the rest. Nobody has a right that is not granted by name.
create schema if not exists extensions;
create extension if not exists pgcrypto with schema extensions;
create schema private;
grant usage on schema private to authenticated, service_role;
alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon, authenticated;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant execute on functions to service_role;

-- Ends a call with a bare word, which the app turns into a sentence.
create function private.refuse(p_word text, p_code text default 'P0001') returns void
language plpgsql set search_path = '' as $$
begin raise exception using message = p_word, errcode = p_code; end $$;

-- The caller, or a refusal.
create function private.me() returns uuid
language plpgsql stable set search_path = '' as $$
declare u uuid := auth.uid();
begin
  if u is null then perform private.refuse('not signed in', '42501'); end if;
  return u;
end $$;

-- A session can end without its phone being told.
create function private.is_live(p_session uuid) returns boolean
language plpgsql stable set search_path = '' as $$
begin
  return p_session is null
    or exists (select 1 from auth.sessions where id = p_session and (not_after is null or not_after > now()));
end $$;

create function private.my_session() returns uuid
language sql stable set search_path = '' as $$
  select (auth.jwt() ->> 'session_id')::uuid
$$;

-- The caller's id, or null once the session has ended. Files and feeds go by it: `check_request` stands only before the
-- API's tables and procedures.
create function private.caller() returns uuid
language sql stable security definer set search_path = '' as $$
  select auth.uid() where private.is_live(private.my_session())
$$;
grant execute on function private.caller() to authenticated;

-- Deleting an account takes one that is gone already as well, for the answer to the first time may have been lost.
create function private.still_signed_in(p_or_gone boolean default false) returns void
language plpgsql stable set search_path = '' as $$
begin
  if private.is_live(private.my_session())
    or (p_or_gone and not exists (select 1 from auth.users where id = auth.uid()))
  then
    return;
  end if;
  perform private.refuse('not signed in', 'PT401');
end $$;

-- What the API asks before each request. A token outlives its session by up to an hour: too long for a phone that
-- somebody else has.
create function public.check_request() returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.still_signed_in(
    coalesce(current_setting('request.path', true) in ('/rpc/my_uploads', '/rpc/delete_my_account'), false)
  );
end $$;
grant execute on function public.check_request() to anon, authenticated;
alter role authenticator set pgrst.db_pre_request = 'public.check_request';
notify pgrst, 'reload config';

-- A code to read out or type: no letter or digit that can be taken for another.
create function private.new_code(p_length int) returns text
language sql volatile set search_path = '' as $$
  select string_agg(substr('ABCDEFGHJKLMNPQRSTUVWXYZ23456789', (get_byte(b, i) & 31) + 1, 1), '')
  from (select extensions.gen_random_bytes(p_length) b) r, generate_series(0, p_length - 1) i
$$;

-- Held until the transaction ends.
create function private.lock(p_what text) returns void
language sql volatile set search_path = '' as $$
  select pg_advisory_xact_lock(hashtextextended(p_what, 0))
$$;

-- How often something happened within a window of time.
create table private.rates (
  key text primary key,
  since timestamptz not null,
  n int not null
);
alter table private.rates enable row level security;

-- The count after adding; holds the row until commit.
create function private.rate(p_key text, p_window interval, p_add int default 1) returns int
language plpgsql security definer set search_path = '' as $$
declare k int;
begin
  insert into private.rates as r (key, since, n)
  values (p_key, now(), p_add)
  on conflict (key) do update set
    n = case when r.since < now() - p_window then 0 else r.n end + p_add,
    since = case when r.since < now() - p_window then now() else r.since end
  returning n into k;
  return k;
end $$;

-- Each person hears it on a private channel of their own.
create function private.tell(p_users uuid[], p_topic text, p_event text, p_payload jsonb default '{}')
returns void
language plpgsql security definer set search_path = '' as $$
declare u uuid;
begin
  foreach u in array coalesce(p_users, '{}') loop
    perform realtime.send(p_payload, p_event, p_topic || '@' || u, true);
  end loop;
end $$;

create policy "people hear the channels that end in their own id" on realtime.messages
  for select to authenticated using (
    extension = 'broadcast' and right((select realtime.topic()), 37) = '@' || (select private.caller())::text
  );

-- Deletions would be told to everybody who is signed up, because no policy can be asked about a row that is gone.
alter publication supabase_realtime set (publish = 'insert, update');

-- Whether a name shows: a sign that can be seen, and none that breaks the line.
create function private.is_name(p_text text) returns boolean
language sql immutable set search_path = '' as $$
  select p_text !~ '[\x01-\x1f\x7f-\x9f\u2028\u2029]'
    and p_text ~ '[^\s\u00a0\u00ad\u034f\u061c\u115f\u1160\u1680\u17b4\u17b5\u180b-\u180f\u2000-\u200f\u202a-\u202f'
      '\u205f-\u206f\u2800\u3000\u3164\ufe00-\ufe0f\ufeff\uffa0\U000e0000-\U000e0fff]'
$$;
grant execute on function private.is_name(text) to authenticated;

-- The tone follows from the id, as the app works it out too.
create table public.profiles (
  id uuid primary key references auth.users (id) on delete cascade,
  display_name text not null check (
    display_name = btrim(display_name) and char_length(display_name) between 1 and 24 and private.is_name(display_name)
  ),
  hex_tone text not null generated always as (
    (array['sage', 'rose', 'sand', 'ink', 'gold'])[1 + (('x' || left(id::text, 8))::bit(32)::bigint % 5)::int]
  ) stored,
  photo_path text check (photo_path like id::text || '/%' and char_length(photo_path) <= 200),
  created_at timestamptz not null default now()
);
