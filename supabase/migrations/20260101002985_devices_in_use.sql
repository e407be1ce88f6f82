-- All that was written to the caller has reached this phone, which is in use: phones say so as they come to the front.
create or replace function public.mark_delivered_everywhere() returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  insert into private.active_days (day, user_id) values (current_date, me) on conflict do nothing;
  perform private.settle_calls(private.my_rooms()); -- first, because it locks rooms
  perform private.move_marks(private.my_rooms(), null, false);
  update private.device_labels set updated_at = now() where session_id = private.my_session() and user_id = me;
end $$;

-- Where the caller is signed in. A session's own times only tell when its token was made, once an hour.
create or replace function public.my_devices()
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
    greatest(s.updated_at, s.refreshed_at at time zone 'UTC', l.updated_at),
    s.id is not distinct from private.my_session()
  from auth.sessions s
  left join private.device_labels l on l.session_id = s.id
  where s.user_id = me and (s.not_after is null or s.not_after > now())
  order by 6 desc;
end $$;
