create table public.notification_prefs (
  user_id uuid primary key references auth.users (id) on delete cascade,
  calls boolean not null default true, flares boolean not null default true, battery_low boolean not null default true, moments boolean not null default true,
  lit_nearby boolean not null default false, light_reminders boolean not null default true,
  quiet_on boolean not null default false, quiet_start smallint not null default 1380 check (quiet_start between 0 and 1439), quiet_end smallint not null default 390 check (quiet_end between 0 and 1439),
  quiet_days smallint[] not null default '{1,2,3,4,5}' check (quiet_days <@ '{1,2,3,4,5,6,7}'::smallint[]), quiet_flares boolean not null default true, quiet_hold_first_light boolean not null default false,
  tz text not null default 'UTC' check (char_length(tz) between 1 and 64), previews boolean not null default true
);
alter table public.notification_prefs enable row level security;
grant select, insert, update on public.notification_prefs to authenticated;
create policy own on public.notification_prefs for all to authenticated using (user_id = (select auth.uid()));
create table private.push_tokens (token text primary key check (char_length(token) <= 4096), user_id uuid not null references auth.users (id) on delete cascade, session_id uuid, platform text not null, app_variant text not null, draws int not null default 0 check (draws between 0 and 16), updated_at timestamptz not null default now());
create index push_tokens_user on private.push_tokens (user_id);
create table private.push_outbox (
  id bigint generated always as identity primary key, user_id uuid not null references auth.users (id) on delete cascade, from_user uuid,
  kind text not null, room_id uuid, tag text, style text check (style in ('1','2')), channel text, title text, body text, data jsonb not null,
  batch uuid, created_at timestamptz not null default clock_timestamp(), not_before timestamptz not null default now(), dead_at timestamptz not null, claimed_at timestamptz, sent_at timestamptz
);
create index push_outbox_due on private.push_outbox (not_before) where sent_at is null;
create index push_outbox_tag on private.push_outbox (user_id, tag) where sent_at is null;

create function private.quiet_until(p_user uuid, p_at timestamptz default now()) returns timestamptz  -- the end of the quiet spell that p_at falls in, or null
language plpgsql stable security definer set search_path = '' as $$
declare p public.notification_prefs; t timestamp; m int; d int; morning boolean;
begin
  select * into p from public.notification_prefs where user_id = p_user and quiet_on and quiet_start <> quiet_end;
  if not found then return null; end if;
  begin t := p_at at time zone p.tz; exception when others then p.tz := 'UTC'; t := p_at at time zone 'UTC'; end;
  m := extract(hour from t) * 60 + extract(minute from t); d := extract(isodow from t);
  morning := p.quiet_start > p.quiet_end and m < p.quiet_end;  -- belongs to the day before
  if morning then d := (d + 5) % 7 + 1; end if;
  if d <> all (p.quiet_days) or not (morning or (m >= p.quiet_start and (m < p.quiet_end or p.quiet_start > p.quiet_end))) then return null; end if;
  return (t::date + (p.quiet_start > p.quiet_end and not morning)::int + make_interval(mins => p.quiet_end)) at time zone p.tz;
end $$;
