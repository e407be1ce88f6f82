insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values
  ('avatars', 'avatars', false, 10485760, '{image/jpeg,image/png,image/webp}'),
  ('media', 'media', false, 52428800, null),
  ('moments', 'moments', false, 20971520, '{image/jpeg,video/mp4}'),
  ('stickers', 'stickers', false, 102400, '{image/webp}');

-- Whether a row outside messages that the caller may see names this file.
create function private.media_elsewhere(p_path text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (
    select 1 from public.couple_memories where media_path = p_path and constellation_id = private.my_couple()
  );
end $$;

create function private.can_see_media(p_name text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (
    select 1
    from public.messages x
    where x.media_path = regexp_replace(p_name, '\.thumb\.jpg$', '')
      and x.constellation_id = any (private.my_rooms())
      and private.sees(
        x.constellation_id, x.created_at, x.sender_user_id, x.hidden_from, x.expires_at, auth.uid(),
        private.my_rooms_since(), private.my_apart()
      )
  )
    or private.media_elsewhere(p_name);
end $$;

create function private.can_see_moment(p_name text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select 1 from public.sparks where media_path = p_name and id = any (private.my_sparks()));
end $$;

-- Only the photo that somebody shows now: earlier ones wait to be removed.
create function private.can_see_photo(p_name text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare person uuid := (select id from public.profiles where id = split_part(p_name, '/', 1)::uuid and photo_path = p_name);
begin
  return exists (
    select 1
    from public.memberships a
    join public.memberships b using (constellation_id)
    where a.user_id = auth.uid() and b.user_id = person and b.share_photo
  )
    or exists (select 1 from private.connections where asked = auth.uid() and asker = person and not accepted);
end $$;

grant execute on function
  private.can_see_media(text),
  private.can_see_moment(text),
  private.can_see_photo(text)
to authenticated;

-- The cheap question first: a listing asks about every object of a bucket.
create policy "people read the files that they may see" on storage.objects
  for select to authenticated using (
    case bucket_id
      when 'avatars' then
        (storage.foldername(name))[1] = (select private.caller())::text
        or (
          (storage.foldername(name))[1] = any ((select private.my_people())::text[])
          and private.can_see_photo(name)
        )
      when 'media' then
        (storage.foldername(name))[2] = (select private.caller())::text
        or (
          (storage.foldername(name))[1] = any ((select private.my_room_keys())::text[])
          and private.can_see_media(name)
        )
      when 'moments' then
        (storage.foldername(name))[2] = (select private.caller())::text
        or (
          (storage.foldername(name))[1] = any ((select private.my_room_keys())::text[])
          and private.can_see_moment(name)
        )
      when 'stickers' then (storage.foldername(name))[1] = (select private.caller())::text
      else false
    end
  );

-- Whether others may have seen another file under this name. One that is still there refuses a second by itself.
create function private.is_name_spent(p_name text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return not exists (select 1 from storage.objects where name = p_name)
    and (
      exists (
        select 1
        from public.messages
        where media_path = regexp_replace(p_name, '\.thumb\.jpg$', '') and p_name in (media_path, media_thumb_path)
      )
      or exists (select 1 from public.sparks where media_path = p_name)
      or exists (select 1 from public.reports where evidence ->> 'media_path' = p_name)
    );
end $$;
grant execute on function private.is_name_spent(text) to authenticated;

create policy "people add files to their own folders" on storage.objects
  for insert to authenticated with check (
    case
      when bucket_id in ('avatars', 'stickers') then
        array_length(storage.foldername(name), 1) = 1
        and (storage.foldername(name))[1] = (select id::text from public.profiles where id = (select private.caller()))
      when bucket_id in ('media', 'moments') then
        array_length(storage.foldername(name), 1) = 2
        and (storage.foldername(name))[2] = (select private.caller())::text
        and (storage.foldername(name))[1] = any ((select private.my_room_keys())::text[])
        and not private.is_name_spent(name)
      else false
    end
  );

create policy "people remove their own files" on storage.objects
  for delete to authenticated using (
    case
      when bucket_id in ('avatars', 'stickers') then (storage.foldername(name))[1] = (select private.caller())::text
      when bucket_id in ('media', 'moments') then (storage.foldername(name))[2] = (select private.caller())::text
      else false
    end
  );

-- A file, or a folder when it ends in a slash. In plpgsql, because only known bounds make the planner trust the index
-- on names.
create function private.files_under(p_bucket text, p_name text) returns setof text
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
  select o.name
  from storage.objects o
  where o.bucket_id = p_bucket
    and o.name ~>=~ p_name
    and o.name ~<~ (rtrim(p_name, '/') || '0')
    and (right(p_name, 1) = '/' or o.name = p_name);
end $$;

create function private.files_of(p_user uuid, p_bucket text) returns setof text
language sql stable security definer set search_path = '' as $$
  select o.name
  from (
    select p_user::text || '/' as p where p_bucket in ('avatars', 'stickers')
    union all
    select constellation_id || '/' || p_user || '/'
    from private.past_rooms
    where user_id = p_user and p_bucket in ('media', 'moments')
  ) f
  cross join lateral private.files_under(p_bucket, f.p) o (name)
$$;

-- What nobody needs any more, for `dead_files`: a file, or a folder when it ends in a slash. Whoever deletes rows
-- notes it here.
create table private.gone_files (
  bucket text not null,
  name text not null,
  gone_at timestamptz not null default now(),
  primary key (bucket, name)
);
alter table private.gone_files enable row level security;

create function private.room_gone() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.gone_files
  values ('media', old.id || '/'), ('moments', old.id || '/')
  on conflict do nothing;
  return null;
end $$;
create trigger files after delete on public.constellations for each row execute function private.room_gone();

create function private.person_gone() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.gone_files select b, old.id || '/' from unnest('{avatars,stickers}'::text[]) b
  union all
  select b, constellation_id || '/' || old.id || '/'
  from private.past_rooms, unnest('{media,moments}'::text[]) b
  where user_id = old.id
  on conflict do nothing;
  return old;
end $$;
create trigger files before delete on public.profiles for each row execute function private.person_gone();

create function private.moment_gone() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.gone_files values ('moments', old.media_path) on conflict do nothing;
  return null;
end $$;
create trigger files after delete on public.sparks
  for each row when (old.media_path is not null) execute function private.moment_gone();

-- All files of the caller's, which the app removes before the account goes.
create function public.my_uploads() returns table (bucket text, path text)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select b, f
  from unnest('{avatars,media,moments,stickers}'::text[]) b, private.files_of(me, b) f
  limit 5000;
end $$;

-- Files that no message of the caller's has named for a week. Younger ones may still wait for theirs.
create function public.my_orphan_uploads() returns table (path text)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare me uuid := private.me();
begin
  return query
  select o.name
  from private.files_of(me, 'media') f
  join storage.objects o on o.bucket_id = 'media' and o.name = f
  where o.created_at < now() - interval '7 days'
    and not private.is_media_named(o.name)
    and not private.media_elsewhere(o.name)
  limit 500;
end $$;

grant execute on function public.my_uploads(), public.my_orphan_uploads() to authenticated;

-- Files that nobody needs any more. For the function `tidy`, which removes them.
create function public.dead_files(p_limit int default 500) returns table (bucket text, path text)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
begin
  -- a file that was on its way arrives after its folder is gone
  delete from private.gone_files g
  where (g.gone_at < now() - interval '1 day' or right(g.name, 1) <> '/')
    and not exists (select 1 from private.files_under(g.bucket, g.name));
  return query
  select g.bucket, o.name
  from private.gone_files g
  cross join lateral private.files_under(g.bucket, g.name) o (name)
  -- it can have been posted again by a phone that never heard of the first time
  where not exists (select 1 from public.sparks s where s.media_path = o.name)
  union
  select 'media', o.name
  from private.erased_media e
  join storage.objects o on o.bucket_id = 'media' and o.name = e.path
  where e.erased_at < now() - interval '1 day' and not private.is_media_named(e.path)
  union
  select 'moments', o.name -- uploaded for a moment that was never posted
  from storage.objects o
  where o.bucket_id = 'moments'
    and o.created_at < now() - interval '1 day'
    and not exists (select 1 from public.sparks s where s.media_path = o.name)
  limit p_limit;
end $$;
