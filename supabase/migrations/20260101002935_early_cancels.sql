-- Whoever calls and gives up at once sends both within a moment, and the second can come first. Phones then know that this
-- ring of theirs is over before they hear of it. Of a ring that is known only its maker can say so, as before.
create or replace function private.hear_ring(p_room uuid, p_me uuid, p jsonb) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(
    select m.user_id
    from public.memberships m
    where m.constellation_id = p_room
      and m.user_id <> p_me
      and case
        when p ->> 'kind' in ('ring', 'cancel') then
          (
            jsonb_typeof(p -> 'to') is distinct from 'array'
            or p -> 'to' ? m.user_id::text
            or p ->> 'mode' is distinct from 'direct' and exists (
              select 1
              from private.calls c
              where c.constellation_id = p_room
                and c.is_group
                and c.ended_at is null
                and c.inside @> array[p_me, m.user_id]
            )
          )
          and (p ->> 'kind' = 'ring' or coalesce((select private.ringer(p_room, p ->> 'ringId')), p_me) = p_me)
        else
          not exists (
            select 1
            from private.calls c
            where c.constellation_id = p_room
              and c.ring_ids @> array[p ->> 'ringId']
              and not c.is_group
              and m.user_id <> all (c.invited || c.caller)
          )
      end
  )
$$;
