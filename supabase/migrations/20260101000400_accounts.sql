create table private.device_labels (session_id uuid primary key, user_id uuid not null references auth.users (id) on delete cascade, model text not null, variant text not null, app_version text not null, updated_at timestamptz not null default now());
create index device_labels_user on private.device_labels (user_id);
create table private.sign_in_locks (address bytea primary key, wrong int not null, since timestamptz not null, locked_until timestamptz, password_mark bytea);
create table private.sign_in_networks (ip inet primary key, wrong int not null, since timestamptz not null);
create table private.crash_log (id bigint generated always as identity primary key, user_id uuid, at timestamptz not null default now(), message text not null, stack text, place text, fatal boolean not null, platform text, app_version text);
create index crash_log_at on private.crash_log (at);
create table private.active_days (day date, user_id uuid, primary key (day, user_id));
create table private.app_owners (user_id uuid primary key references auth.users (id) on delete cascade);
create table public.birthdays (user_id uuid primary key references public.profiles (id) on delete cascade, month int not null, day int not null, year int,
  check (make_date(coalesce(year, 2000), month, day) is not null and coalesce(year, 1900) >= 1900));
alter table public.birthdays enable row level security;
grant select on public.birthdays to authenticated;
create policy own on public.birthdays for select to authenticated using (user_id = (select auth.uid()));
create table public.reports (
  id uuid primary key default gen_random_uuid(), reporter_id uuid not null default auth.uid(),
  reason text not null check (reason in ('harassment','threat','sexual','spam','impersonation','other')),
  note text check (char_length(note) <= 500), message_id uuid, subject_member uuid, constellation_id uuid, spark_id uuid,
  subject_user uuid, evidence jsonb, created_at timestamptz not null default now()
);
alter table public.reports enable row level security;
grant insert (reporter_id, reason, note, message_id, subject_member, constellation_id, spark_id) on public.reports to authenticated;
create policy file on public.reports for insert to authenticated with check (reporter_id = (select auth.uid()) and (constellation_id is null or private.is_member(constellation_id)));
