insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
 ('avatars','avatars',false,10485760,'{image/jpeg,image/png,image/webp}'), ('media','media',false,52428800,null),
 ('moments','moments',false,20971520,'{image/jpeg,video/mp4}'), ('stickers','stickers',false,102400,'{image/webp}');
create function private.can_see_media(p_name text) returns boolean language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select 1 from public.messages x where x.media_path = regexp_replace(p_name, '\.thumb\.jpg$', '') and x.constellation_id = any (private.my_rooms())
      and private.sees(x.constellation_id, x.created_at, x.sender_user_id, x.hidden_from, x.expires_at, auth.uid(), private.my_rooms_since(), private.my_apart()))
    or private.media_elsewhere(p_name);
end $$;
create function private.can_see_moment(p_name text) returns boolean language plpgsql stable security definer set search_path = '' as $$
begin return exists (select 1 from public.sparks where media_path = p_name and id = any (private.my_sparks())); end $$;
create function private.can_see_photo(p_owner text) returns boolean language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select 1 from public.memberships a join public.memberships b using (constellation_id) where a.user_id = auth.uid() and b.user_id::text = p_owner and b.share_photo)
    or exists (select 1 from private.connections where asked = auth.uid() and asker::text = p_owner and not accepted);
end $$;
grant execute on function private.can_see_media(text), private.can_see_moment(text), private.can_see_photo(text) to authenticated;
create policy velmora_read on storage.objects for select to authenticated using (case bucket_id
  when 'avatars' then (storage.foldername(name))[1] = (select auth.uid())::text or private.can_see_photo((storage.foldername(name))[1])
  when 'media' then (storage.foldername(name))[2] = (select auth.uid())::text or private.can_see_media(name)
  when 'moments' then (storage.foldername(name))[2] = (select auth.uid())::text or private.can_see_moment(name)
  when 'stickers' then (storage.foldername(name))[1] = (select auth.uid())::text else false end);
create policy velmora_add on storage.objects for insert to authenticated with check (case
  when bucket_id in ('avatars','stickers') then array_length(storage.foldername(name), 1) = 1 and (storage.foldername(name))[1] = (select auth.uid())::text
  when bucket_id in ('media','moments') then array_length(storage.foldername(name), 1) = 2 and (storage.foldername(name))[2] = (select auth.uid())::text
    and (storage.foldername(name))[1] = any ((select private.my_room_keys())::text[]) else false end);
create policy velmora_remove on storage.objects for delete to authenticated using (case
  when bucket_id in ('avatars','stickers') then (storage.foldername(name))[1] = (select auth.uid())::text
  when bucket_id in ('media','moments') then (storage.foldername(name))[2] = (select auth.uid())::text else false end);

create function private.files_of(p_user uuid, p_bucket text) returns setof text language sql stable security definer set search_path = '' as $$  -- by name prefix, so that the name index serves
  select o.name from (select p_user::text || '/' as p where p_bucket in ('avatars','stickers')
    union all select constellation_id || '/' || p_user || '/' from private.past_rooms where user_id = p_user and p_bucket in ('media','moments')) f
  cross join lateral (select name from storage.objects where bucket_id = p_bucket and name ~>=~ f.p and name ~<~ (rtrim(f.p, '/') || '0')) o $$;
