-- Moments: a text, photo or video that chosen members see for a day.
create table public.sparks (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  author_member uuid not null references public.memberships (id) on delete cascade,
  body text not null default '' check (char_length(body) <= 500),
  kind text not null check (kind in ('text', 'photo', 'video')),
  caption text check (char_length(caption) <= 500),
  media_path text,
  duration_ms int,
  caption_x double precision check (caption_x between 0 and 1),
  caption_y double precision check (caption_y between 0 and 1),
  text_font text check (text_font in ('clean', 'serif', 'strong', 'hand', 'type', 'script')),
  text_ground text check (text_ground in ('plum', 'sunset', 'ocean', 'forest', 'dusk', 'ember', 'rose', 'night')),
  created_at timestamptz not null default clock_timestamp(),
  expires_at timestamptz not null
);
create index sparks_author on public.sparks (author_member);
create index sparks_media on public.sparks (media_path);
create index sparks_room on public.sparks (constellation_id, expires_at);

-- Who was chosen to see a moment.
create table private.spark_recipients (
  spark_id uuid not null references public.sparks (id) on delete cascade,
  member_id uuid not null references public.memberships (id) on delete cascade,
  primary key (spark_id, member_id)
);
create index spark_recipients_member on private.spark_recipients (member_id);
alter table private.spark_recipients enable row level security;

-- Who has seen which moment.
create table public.spark_views (
  spark_id uuid not null references public.sparks (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  seen_at timestamptz not null default now(),
  primary key (spark_id, user_id)
);
create index spark_views_user on public.spark_views (user_id);

create function private.my_sparks() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(distinct s.id), '{}')
  from public.memberships me
  join public.sparks s on s.expires_at > now()
    and (
      s.author_member = me.id
      or exists (select 1 from private.spark_recipients r where r.spark_id = s.id and r.member_id = me.id)
    )
  join public.memberships a on a.id = s.author_member
  where me.user_id = (select private.caller())
    and me.constellation_id = s.constellation_id
    and a.user_id <> all (private.apart_from(me.user_id))
$$;

grant execute on function private.my_sparks() to authenticated;
alter table public.sparks enable row level security;
alter table public.spark_views enable row level security;
grant select on public.sparks, public.spark_views to authenticated;

create policy "people read the moments shared with them" on public.sparks
  for select to authenticated using (id = any ((select private.my_sparks())::uuid[]));

create policy "viewers read their own marks" on public.spark_views
  for select to authenticated using (user_id = (select auth.uid()));

create function private.put_moment(
  p_id uuid,
  p_room uuid,
  p_kind text,
  p_body text,
  p_caption text,
  p_x double precision,
  p_y double precision,
  p_path text,
  p_ms int,
  p_recipients uuid[]
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  author uuid;
  seers uuid[];
begin
  perform private.lock('moment:' || p_id);
  select author_member into author from public.sparks where id = p_id;
  if found then -- the answer to the first try was lost
    if not exists (select 1 from public.memberships where id = author and user_id = me) then
      perform private.refuse('not_allowed', '42501');
    end if;
    return p_id;
  end if;
  select id into author from public.memberships where constellation_id = p_room and user_id = me;
  if not found then perform private.refuse('not_allowed', '42501'); end if;
  if private.is_dark(me) then perform private.refuse('dark_writes_nothing'); end if;
  if p_kind <> 'text'
    and coalesce(
      p_kind not in ('photo', 'video')
      or coalesce(p_ms, 0) > 30500
      or p_path is distinct from p_room || '/' || me || '/' || p_id || case p_kind
        when 'photo' then '.jpg'
        else '.mp4'
      end,
      true
    )
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  seers := array(
    select id
    from public.memberships
    where constellation_id = p_room
      and id = any (p_recipients)
      and user_id <> me
      and user_id <> all (private.apart_from(me))
  );
  if seers = '{}' then perform private.refuse('nobody_to_see_it'); end if;
  if p_path is not null
    and not exists (select 1 from storage.objects where bucket_id = 'moments' and name = p_path)
  then
    perform private.refuse('moment_file_missing');
  end if;
  insert into public.sparks (
    id, constellation_id, author_member, kind, body, caption, caption_x, caption_y, media_path, duration_ms,
    expires_at
  ) values (
    p_id, p_room, author, p_kind, p_body, nullif(btrim(p_caption), ''), p_x, p_y, p_path, p_ms,
    clock_timestamp() + interval '24 hours'
  );
  insert into private.spark_recipients (spark_id, member_id) select p_id, unnest(seers);
  return p_id;
end $$;

-- Posts a photo or video that is uploaded already. The same id can be posted again when an answer was lost.
create function public.share_moment(
  p_id uuid,
  p_constellation uuid,
  p_kind text,
  p_caption text,
  p_media_path text,
  p_duration_ms double precision,
  p_recipients uuid[],
  p_caption_x double precision,
  p_caption_y double precision
) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  if coalesce(p_kind not in ('photo', 'video') or p_id is null, true) then
    perform private.refuse('not_allowed', '42501');
  end if;
  return private.put_moment(
    p_id, p_constellation, p_kind, '', p_caption, p_caption_x, p_caption_y, coalesce(p_media_path, ''),
    round(p_duration_ms)::int, p_recipients
  );
end $$;

-- The same for apps that don't place the caption.
create function public.post_moment(
  p_id uuid,
  p_constellation uuid,
  p_kind text,
  p_caption text,
  p_media_path text,
  p_duration_ms double precision,
  p_recipients uuid[]
) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  return public.share_moment(
    p_id, p_constellation, p_kind, p_caption, p_media_path, p_duration_ms, p_recipients, null, null
  );
end $$;

-- Posts a text. The same id can be posted again when an answer was lost.
create function public.post_spark(
  p_constellation uuid,
  p_body text,
  p_recipients uuid[],
  p_id uuid default gen_random_uuid()
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare words text := btrim(coalesce(p_body, ''), E' \t\n\r');
begin
  if char_length(words) not between 1 and 500 then perform private.refuse('body_length'); end if;
  return private.put_moment(p_id, p_constellation, 'text', words, null, null, null, null, null, p_recipients);
end $$;

-- How a text of the caller's looks.
create function public.style_moment(p_id uuid, p_font text, p_ground text) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  update public.sparks s
  set
    text_font = case when p_font in ('clean', 'serif', 'strong', 'hand', 'type', 'script') then p_font end,
    text_ground = case
      when p_ground in ('plum', 'sunset', 'ocean', 'forest', 'dusk', 'ember', 'rose', 'night') then p_ground
    end
  where s.id = p_id
    and exists (select 1 from public.memberships m where m.id = s.author_member and m.user_id = me);
  if not found then perform private.refuse('not_allowed', '42501'); end if;
end $$;

-- For the caller. A repeat is fine.
create function public.mark_spark_seen(p_spark uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  insert into public.spark_views (spark_id, user_id)
  select s.id, me
  from public.sparks s
  join private.spark_recipients r on r.spark_id = s.id
  join public.memberships m on m.id = r.member_id
  where s.id = p_spark and m.user_id = me and s.id = any (private.my_sparks())
  on conflict do nothing;
end $$;

-- By how many of those whom it was shared with. For its author alone.
create function public.moment_seen_count(p_spark uuid) returns table (seen int, total int)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select count(v.user_id)::int, count(r.member_id)::int
  from public.sparks s
  join public.memberships a on a.id = s.author_member and a.user_id = me
  left join private.spark_recipients r on r.spark_id = s.id -- whoever left the room is gone from here
  left join public.memberships m on m.id = r.member_id
  left join public.spark_views v on v.spark_id = s.id and v.user_id = m.user_id
  where s.id = p_spark
  group by s.id;
end $$;

grant execute on function
  public.share_moment(uuid, uuid, text, text, text, double precision, uuid[], double precision, double precision),
  public.post_moment(uuid, uuid, text, text, text, double precision, uuid[]),
  public.post_spark(uuid, text, uuid[], uuid),
  public.style_moment(uuid, text, text),
  public.mark_spark_seen(uuid),
  public.moment_seen_count(uuid)
to authenticated;

create function private.sweep_moments() returns void
language plpgsql security definer set search_path = '' as $$
begin delete from public.sparks where expires_at < now() - interval '1 day'; end $$;
