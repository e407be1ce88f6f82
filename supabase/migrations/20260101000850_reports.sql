-- Complaints about people and what they said, for whoever runs the project.
create table public.reports (
  id uuid primary key default gen_random_uuid(),
  reporter_id uuid not null default auth.uid(),
  reason text not null check (reason in ('harassment', 'threat', 'sexual', 'spam', 'impersonation', 'other')),
  note text check (char_length(note) <= 500),
  message_id uuid,
  subject_member uuid,
  constellation_id uuid,
  spark_id uuid,
  subject_user uuid,
  evidence jsonb,
  created_at timestamptz not null default now()
);
create index reports_media on public.reports ((evidence ->> 'media_path'));
alter table public.reports enable row level security;
grant insert (
  reporter_id, reason, note, message_id, subject_member, constellation_id, spark_id
) on public.reports to authenticated;

create policy "people report under their own name" on public.reports
  for insert to authenticated with check (
    reporter_id = (select auth.uid()) and (constellation_id is null or private.is_member(constellation_id))
  );

-- A report outlives what it reports, as far as that was in a room of the reporter's.
create function private.keep_evidence() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  about record;
  rooms uuid[];
begin
  new.reporter_id := private.me();
  if private.rate('reports:' || new.reporter_id, interval '1 hour') > 30 then
    perform private.refuse('too many requests', 'PT429');
  end if;
  rooms := array(select constellation_id from private.past_rooms where user_id = new.reporter_id);
  select user_id into new.subject_user from public.memberships where id = new.subject_member;
  if new.message_id is not null then
    select kind, body, media_path, sender_user_id as "by", created_at into about
    from public.messages
    where id = new.message_id and constellation_id = any (rooms);
  elsif new.spark_id is not null then
    select s.kind, coalesce(nullif(s.body, ''), s.caption) as body, s.media_path, m.user_id as "by",
      s.created_at into about
    from public.sparks s
    join public.memberships m on m.id = s.author_member
    where s.id = new.spark_id and s.constellation_id = any (rooms);
  else
    return new;
  end if;
  if not found then return new; end if;
  new.subject_user := coalesce(new.subject_user, about."by");
  new.evidence := to_jsonb(about);
  return new;
end $$;
create trigger evidence before insert on public.reports for each row execute function private.keep_evidence();
