-- How far each of the others has received and read a room, since when they are in it, and which of the caller's messages
-- they will never see: those written while the two were apart. Whoever hides their own reading sees nobody's.
drop function public.room_receipts(uuid); -- it answers one column more
create function public.room_receipts(p_room uuid)
returns table (
  user_id uuid,
  delivered_at timestamptz,
  delivered_id uuid,
  read_at timestamptz,
  read_id uuid,
  withheld uuid[],
  joined_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  me uuid := private.me();
  apart uuid[] := private.apart_from(me);
  shown boolean := public.my_read_receipts();
begin
  if not private.is_member(p_room) then return; end if;
  return query
  select m.user_id, d.at, d.id, case when s.on then r.read_at end, case when s.on then r.read_id end,
    array(
      select x.id
      from public.messages x
      where x.constellation_id = p_room
        and x.sender_user_id = me
        and x.hidden_from is not null
        and m.user_id = any (x.hidden_from)
        and x.kind <> 'system'
      order by x.created_at desc
      limit 1000
    ),
    m.joined_at
  from public.memberships m
  left join lateral (
    select a.delivered_at, a.delivered_id, a.read_at, a.read_id
    from private.receipts a
    where a.member_id = m.id and m.user_id <> all (apart)
    union all
    select b.delivered_at, b.delivered_id, b.read_at, b.read_id
    from private.still_receipts b
    where b.member_id = m.id and b.viewer_id = me and m.user_id = any (apart)
  ) r on true
  cross join lateral (
    select shown
      and not exists (select 1 from private.settings t where t.user_id = m.user_id and not t.read_receipts) as on
  ) s
  -- what was written before somebody joined does not wait for them
  cross join lateral (
    select v.*
    from (
      values (r.delivered_at, r.delivered_id), (m.joined_at, '00000000-0000-0000-0000-000000000000'::uuid)
    ) v (at, id)
    order by v.at desc nulls last
    limit 1
  ) d
  where m.constellation_id = p_room and m.user_id <> me
  order by m.joined_at, m.id;
end $$;
grant execute on function public.room_receipts(uuid) to authenticated;
