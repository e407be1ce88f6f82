-- What kind of phone a sign-in belongs to, for the list of devices.
create table private.device_labels (
  session_id uuid primary key,
  user_id uuid not null references auth.users (id) on delete cascade,
  model text not null,
  variant text not null,
  app_version text not null,
  updated_at timestamptz not null default now()
);
create index device_labels_user on private.device_labels (user_id);
alter table private.device_labels enable row level security;

-- Wrong passwords for an address, which is kept as its hash.
create table private.sign_in_locks (
  address bytea primary key,
  wrong int not null,
  since timestamptz not null,
  locked_until timestamptz,
  password_mark bytea
);
alter table private.sign_in_locks enable row level security;

-- Wrong passwords from one place, whatever the address.
create table private.sign_in_networks (
  ip inet primary key,
  wrong int not null,
  since timestamptz not null
);
alter table private.sign_in_networks enable row level security;

-- Errors that the app reports of itself.
create table private.crash_log (
  id bigint generated always as identity primary key,
  user_id uuid,
  at timestamptz not null default now(),
  message text not null,
  stack text,
  place text,
  fatal boolean not null,
  platform text,
  app_version text
);
create index crash_log_at on private.crash_log (at);
alter table private.crash_log enable row level security;

-- Who opened the app on which day.
create table private.active_days (
  day date,
  user_id uuid,
  primary key (day, user_id)
);
alter table private.active_days enable row level security;

-- Who may see the figures of the whole project.
create table private.app_owners (
  user_id uuid primary key references auth.users (id) on delete cascade
);
alter table private.app_owners enable row level security;

create function private.password_mark(p_stored text) returns bytea
language sql immutable set search_path = '' as $$
  select sha256(convert_to(coalesce(p_stored, ''), 'UTF8'))
$$;

-- Who has entered a code that went to their address.
create table private.proved_emails (user_id uuid primary key references auth.users (id) on delete cascade);
alter table private.proved_emails enable row level security;

-- The auth service keeps the password that an account was made with: one that it made up, or that of a stranger who
-- signed up with somebody else's address. So the first proof of an address empties it, and its owner chooses one.
create function private.forget_unproved_password() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.encrypted_password := '';
  return new;
end $$;
create trigger forget_unproved_password before update of email_confirmed_at on auth.users
  for each row when (old.email_confirmed_at is null and new.email_confirmed_at is not null)
  execute function private.forget_unproved_password();

-- What an account still lacks after signing in by code: the proof of its address, and a password.
create function public.sign_in_setup() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  proved boolean;
  has_password boolean := (select coalesce(encrypted_password, '') <> '' from auth.users where id = me);
begin
  if coalesce(auth.jwt() -> 'amr' @> '[{"method": "otp"}]', false) then
    insert into private.proved_emails values (me) on conflict do nothing;
  end if;
  proved := exists (select 1 from private.proved_emails where user_id = me);
  return jsonb_build_object(
    'existing', false, 'email_proved', proved, 'has_password', has_password, 'done', proved and has_password
  );
end $$;

-- What the list of devices calls the phone that the caller signed in with.
create function public.label_this_device(p_model text, p_variant text, p_version text) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if private.my_session() is null then return; end if;
  delete from private.device_labels l
  where l.user_id = me and not exists (select 1 from auth.sessions where id = l.session_id);
  insert into private.device_labels as l (session_id, user_id, model, variant, app_version)
  values (
    private.my_session(), me, left(coalesce(p_model, ''), 80),
    case p_variant when 'production' then p_variant else 'development' end, left(coalesce(p_version, ''), 32)
  )
  on conflict (session_id) do update set
    model = excluded.model, variant = excluded.variant, app_version = excluded.app_version, updated_at = now()
  where l.user_id = me;
end $$;

-- Where the caller is signed in.
create function public.my_devices()
returns table (
  session_id uuid,
  model text,
  variant text,
  app_version text,
  signed_in_at timestamptz,
  last_active_at timestamptz,
  is_current boolean
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select s.id, l.model, l.variant, l.app_version, s.created_at,
    greatest(s.updated_at, s.refreshed_at at time zone 'UTC'), s.id is not distinct from private.my_session()
  from auth.sessions s
  left join private.device_labels l on l.session_id = s.id
  where s.user_id = me and (s.not_after is null or s.not_after > now())
  order by 6 desc;
end $$;

-- Its pushes stop at once. Its app hears of a change, asks what it is, and is refused.
create function private.end_sessions(p_user uuid, p_sessions uuid[]) returns int
language plpgsql security definer set search_path = '' as $$
declare ended int;
begin
  delete from private.push_tokens where user_id = p_user and session_id = any (p_sessions);
  delete from private.device_labels where user_id = p_user and session_id = any (p_sessions);
  delete from auth.sessions where user_id = p_user and id = any (p_sessions);
  get diagnostics ended = row_count;
  if ended > 0 then perform private.tell(array[p_user], 'rooms', 'rooms_changed'); end if;
  return ended;
end $$;

create function public.end_my_session(p_session uuid) returns boolean
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if private.my_session() is null then perform private.refuse('not_allowed', '42501'); end if;
  return private.end_sessions(me, array[p_session]) > 0;
end $$;

create function public.end_other_sessions() returns int
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if private.my_session() is null then perform private.refuse('not_allowed', '42501'); end if;
  return private.end_sessions(
    me, array(select id from auth.sessions where user_id = me and id <> private.my_session())
  );
end $$;

-- The lock on an address binds to the password that was guessed at, so a new password lifts it.
create function private.sign_in_lock(p_address bytea, p_mark bytea) returns timestamptz
language plpgsql security definer set search_path = '' as $$
declare l private.sign_in_locks;
begin
  perform private.lock('sign-in:' || encode(p_address, 'hex'));
  select * into l from private.sign_in_locks where address = p_address;
  if l.locked_until > now() and l.password_mark = p_mark then return l.locked_until; end if;
  if l.locked_until is not null or l.since < now() - interval '15 minutes' then
    delete from private.sign_in_locks where address = p_address;
  end if;
  return null;
end $$;

create function private.wrong_password(p_address bytea, p_mark bytea) returns private.sign_in_locks
language sql security definer set search_path = '' as $$
  insert into private.sign_in_locks as l (address, wrong, since, password_mark)
  values (p_address, 1, now(), p_mark)
  on conflict (address) do update set
    wrong = l.wrong + 1,
    password_mark = p_mark,
    locked_until = case when l.wrong >= 4 then now() + interval '15 minutes' end
  returning l.*
$$;

-- Whether a password is right, counted by address and by network. For the function `sign-in`, before it asks the
-- auth service.
create function public.sign_in_check(p_email text, p_password text, p_ip inet) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  wanted text := lower(btrim(coalesce(p_email, '')));
  who bytea := sha256(convert_to(wanted, 'UTF8'));
  stored text;
  mark bytea;
  until timestamptz;
  -- a home has a whole /64
  network inet := case
    when family(p_ip) = 6 and not p_ip << '::ffff:0:0/96' then network(set_masklen(p_ip, 64))
    else p_ip
  end;
  l private.sign_in_locks;
  n private.sign_in_networks;
begin
  perform private.lock('sign-in:' || network); -- or guesses sent at once would all be let through
  -- with the instance, because a hosted project's index begins with it
  select encrypted_password into stored
  from auth.users
  where lower(email) = wanted and (instance_id is null or instance_id = '00000000-0000-0000-0000-000000000000');
  mark := private.password_mark(stored);
  until := private.sign_in_lock(who, mark);
  if until is not null then return jsonb_build_object('result', 'locked', 'until', until); end if;
  select * into n from private.sign_in_networks where ip = network and since > now() - interval '10 minutes';
  if n.wrong >= 30 then
    return jsonb_build_object('result', 'slow_down', 'retry_at', n.since + interval '10 minutes');
  end if;
  -- an unknown address takes as long as a known one
  if extensions.crypt(
    coalesce(p_password, ''),
    coalesce(nullif(stored, ''), '$2a$10$X.qNh/nBOwEBuJrmY2kO8eebpyQJ9X6/M/C64W0J0XYu2FOhq7.tC')
  ) = stored
  then
    delete from private.sign_in_locks where address = who;
    return '{"result": "ok"}';
  end if;
  if network is not null then
    insert into private.sign_in_networks as s (ip, wrong, since)
    values (network, 1, now())
    on conflict (ip) do update set
      wrong = case when s.since > now() - interval '10 minutes' then s.wrong + 1 else 1 end,
      since = case when s.since > now() - interval '10 minutes' then s.since else now() end;
  end if;
  l := private.wrong_password(who, mark);
  if l.locked_until is not null then
    return jsonb_build_object('result', 'locked', 'until', l.locked_until);
  end if;
  return jsonb_build_object('result', 'wrong', 'left', 5 - l.wrong);
end $$;

-- Hears of every password the auth service is asked about.
create function public.password_attempt(event jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  who bytea;
  mark bytea;
  until timestamptz;
begin
  select sha256(convert_to(lower(email), 'UTF8')), private.password_mark(encrypted_password) into who, mark
  from auth.users
  where id = (event ->> 'user_id')::uuid;
  if who is null then return '{"decision": "continue"}'; end if;
  until := private.sign_in_lock(who, mark);
  if until is null then
    if event -> 'valid' = 'true' then
      delete from private.sign_in_locks where address = who;
    else
      until := (private.wrong_password(who, mark)).locked_until;
    end if;
  end if;
  if until is null then return '{"decision": "continue"}'; end if;
  -- as to a wrong one, or it would tell that the address has an account
  return '{"decision": "reject", "message": "Invalid login credentials"}';
end $$;

do $$
begin
  if to_regrole('supabase_auth_admin') is not null then
    grant usage on schema public to supabase_auth_admin;
    grant execute on function public.password_attempt(jsonb) to supabase_auth_admin;
  end if;
end $$;

-- For phones whose clock is wrong.
create function public.server_now() returns timestamptz
language plpgsql volatile security definer set search_path = '' as $$
begin
  perform private.me();
  return clock_timestamp();
end $$;

-- Errors that the app reports of itself, ten at a time.
create function public.log_errors(batch jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  r jsonb;
begin
  if jsonb_typeof(batch) is distinct from 'array' then return; end if;
  for r in
    select value
    from jsonb_array_elements(batch)
    where jsonb_typeof(value) = 'object' and value ->> 'message' <> ''
    limit 10
  loop
    if private.rate('errors:' || me, interval '1 hour') > 100 then return; end if;
    insert into private.crash_log (user_id, message, stack, place, fatal, platform, app_version)
    values (
      me, left(r ->> 'message', 300), left(r ->> 'stack', 4000), left(r ->> 'where', 60),
      coalesce(r -> 'fatal' = 'true', false), left(r ->> 'platform', 16), left(r ->> 'app_version', 32)
    );
  end loop;
end $$;

-- Whether the caller may see the figures of the whole project.
create function public.is_app_owner() returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin return exists (select 1 from private.app_owners where user_id = private.me()); end $$;

-- The figures of the whole project: numbers, never words or names of people.
create function public.owner_stats(p_days int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  days int := least(greatest(coalesce(p_days, 30), 1), 365);
  first date := current_date - days + 1;
begin
  if not public.is_app_owner() then perform private.refuse('not_allowed', '42501'); end if;
  if private.rate('stats:' || private.me(), interval '1 minute') > 20 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  return jsonb_build_object(
    'days', days,
    'generated_at', now(),
    'accounts', (select count(*) from auth.users),
    'circles', (
      select coalesce(jsonb_object_agg(kind, n), '{}')
      from (select kind, count(*) n from public.constellations group by kind) c
    ),
    'new_circles', (select count(*) from public.constellations where created_at >= first),
    'signals_sent', (select count(*) from public.flares where created_at >= first),
    'signals_answered', (select count(*) from public.flares where answered_at >= first),
    'active', (select count(distinct user_id) from private.active_days where day >= first),
    'crashes', (
      select coalesce(jsonb_agg(c order by c.n desc, c.last_seen desc), '[]')
      from (
        select message, coalesce(place, '') as "where", coalesce(app_version, '') as app_version, count(*) n,
          count(*) filter (where fatal) fatal, max(at) last_seen
        from private.crash_log
        where at >= first
        group by 1, 2, 3
        order by n desc, last_seen desc
        limit 50
      ) c
    )
  ) || (
    select jsonb_build_object(
      'per_day', jsonb_agg(d order by d.day), 'new_accounts', sum(d.new_accounts), 'messages', sum(d.messages)
    )
    from (
      select g::date as day, coalesce(u.n, 0) as new_accounts, coalesce(a.n, 0) as active,
        coalesce(m.n, 0) as messages
      from generate_series(first, current_date, interval '1 day') g
      left join (
        select created_at::date as day, count(*) n from auth.users where created_at >= first group by 1
      ) u on u.day = g
      left join (select day, count(*) n from private.active_days where day >= first group by 1) a on a.day = g
      left join (
        select created_at::date as day, count(*) n
        from public.messages
        where created_at >= first and kind <> 'system'
        group by 1
      ) m on m.day = g
    ) d
  );
end $$;

-- However an account ends, also by hand: circles keep going, and a partner is free for another.
create function private.person_leaves() returns trigger
language plpgsql security definer set search_path = '' as $$
declare room uuid;
begin
  perform private.lock('person:' || old.id);
  foreach room in array array(select constellation_id from public.memberships where user_id = old.id order by 1) loop
    perform private.exit_room(room, old.id);
  end loop;
  -- open threads hear the words vanish, and within a minute the rows are gone too
  update public.messages
  set deleted_at = now(), expires_at = now() + interval '1 minute', sender_member_id = null,
    sender_user_id = null, body = null, media_path = null, media_ms = null, media_thumb_path = null,
    media_peaks = null, file_name = null, file_size = null, file_mime = null, gif = null, sticker = null,
    reply_to = null
  where sender_user_id = old.id;
  delete from private.push_outbox o
  where o.from_user = old.id
    or (o.room_id is not null and not exists (select 1 from public.constellations where id = o.room_id));
  update private.crash_log set user_id = null where user_id = old.id;
  delete from private.active_days where user_id = old.id;
  return old;
end $$;
create trigger leaves before delete on public.profiles for each row execute function private.person_leaves();

-- For good, with all that the caller has said. The API's own 8 s are too short for years of messages.
create function public.delete_my_account() returns void
language plpgsql security definer set search_path = '' set statement_timeout = '2min' as $$
declare me uuid := private.me();
begin
  perform private.lock('person:' || me); -- first, as everybody does who lets somebody into a room
  delete from private.sign_in_locks
  where address = (select sha256(convert_to(lower(email), 'UTF8')) from auth.users where id = me);
  delete from auth.users where id = me;
end $$;

grant execute on function
  public.sign_in_setup(),
  public.label_this_device(text, text, text),
  public.my_devices(),
  public.end_my_session(uuid),
  public.end_other_sessions(),
  public.server_now(),
  public.log_errors(jsonb),
  public.is_app_owner(),
  public.owner_stats(int),
  public.delete_my_account()
to authenticated;

create index rates_since on private.rates (since);

create function private.sweep_accounts() returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.crash_log where at < now() - interval '90 days';
  delete from private.active_days where day < current_date - 90;
  delete from private.rates where since < now() - interval '2 days'; -- no window is longer than a day
  delete from private.sign_in_locks
  where since < now() - interval '1 day' and coalesce(locked_until, since) < now();
  delete from private.sign_in_networks where since < now() - interval '1 day';
end $$;
