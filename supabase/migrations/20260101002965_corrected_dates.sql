-- Makes a date in one of the caller's rooms and answers its id. The same id again replaces what its author saved first, for
-- the answer to that may have been lost, and the form corrected since. An id from elsewhere is refused like a room from
-- elsewhere, or ids could be tried out.
create or replace function public.create_event(
  p_id uuid,
  p_constellation uuid,
  p_title text,
  p_at timestamptz,
  p_place text default null,
  p_note text default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if not private.is_member(p_constellation) then perform private.refuse('not_allowed', '42501'); end if;
  -- whoever has answered has answered what stood there
  delete from public.event_replies r
  using public.events e
  where r.event_id = e.id
    and e.id = p_id
    and e.created_by = me
    and r.user_id <> me
    and (e.title, e.at, e.place_label, e.note) is distinct from (p_title, p_at, p_place, p_note);
  insert into public.events (id, constellation_id, title, at, place_label, note, created_by)
  values (p_id, p_constellation, p_title, p_at, p_place, p_note, me)
  on conflict (id) do update
  set title = excluded.title, at = excluded.at, place_label = excluded.place_label, note = excluded.note
  where events.constellation_id = excluded.constellation_id and events.created_by = excluded.created_by;
  if not found then perform private.refuse('not_allowed', '42501'); end if;
  return p_id;
end $$;

-- What is replaced fills as much as what is new.
create trigger rewritten after update on public.events referencing new table as written
  for each statement when (auth.uid() is not null) execute function private.count_rows();
