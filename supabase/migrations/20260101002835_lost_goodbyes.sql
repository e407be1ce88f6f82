-- A phone that is killed or has no network can't say goodbye, and its call would go on here for hours. So each call knows
-- which phones have come into it, each as "user device", and a phone can say later that it has left.
alter table private.calls add column phones text[] not null default '{}';

create function private.has_phones(c private.calls, p_user uuid) returns boolean
language sql immutable set search_path = '' as $$
  select exists (select 1 from unnest(c.phones) x where starts_with(x, p_user || ' '))
$$;

create or replace function private.note_signal(p_key text, p_me uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  phone text := concat(p_me, ' ', left(p ->> 'from', 200));
  still uuid[];
begin
  if not exists (select 1 from private.calls where call_key = p_key and ended_at is null) then return; end if;
  c := private.live_call(p_key);
  if c.id is null or (not c.is_group and c.caller = any (private.apart_from(p_me))) then return; end if;
  if p ->> 'kind' = 'bye' then
    update private.calls set phones = array_remove(phones, phone) where id = c.id returning * into c;
    if c.is_group and private.has_phones(c, p_me) then return; end if; -- of two phones one is still there
    perform private.leave_call(c, p_me, p);
    return;
  end if;
  still := array(select distinct unnest(c.inside || p_me));
  update private.calls -- the second hello answers the call, also when word of the answer was lost
  set
    inside = still,
    phones = array(select distinct unnest(c.phones || phone)),
    answered_at = case when cardinality(still) > 1 then coalesce(answered_at, clock_timestamp()) end,
    accepted = case when p_me <> caller then array(select distinct unnest(accepted || p_me)) else accepted end
  where id = c.id;
end $$;

-- Whether a phone has come into a call. Whoever calls says hello before the call is known here, but its rings begin with
-- the first eight letters of the phone's name.
create function private.has_phone(c private.calls, p_user uuid, p_device text) returns boolean
language sql immutable set search_path = '' as $$
  select c.phones @> array[p_user || ' ' || p_device]
    or (
      c.caller = p_user
      and not private.has_phones(c, p_user)
      and exists (select 1 from unnest(c.ring_ids) x where starts_with(x, left(p_device, 8) || '-'))
    )
$$;

-- Says that a phone of the caller's has left a call, for when its goodbye may be lost. `p_seconds` is how long it talked,
-- if it did. Anybody may call it, for the phones that they came with.
create function public.left_call(p_key text, p_device text, p_seconds int default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  c private.calls;
begin
  if not exists (
    select 1 from private.calls x where call_key = p_key and ended_at is null and private.has_phone(x, me, p_device)
  )
  then
    return;
  end if;
  c := private.live_call(p_key);
  if c.id is null or not private.has_phone(c, me, p_device) then return; end if;
  update private.calls set phones = array_remove(phones, me || ' ' || p_device) where id = c.id returning * into c;
  if private.has_phones(c, me) then return; end if; -- on another phone
  if not c.is_group or cardinality(array_remove(c.inside, me)) < 2 then
    -- The talk may have been over for long: how long it was counts, not when this is said.
    update private.calls
    set answered_at = greatest(answered_at, clock_timestamp() - make_interval(secs => greatest(p_seconds, 0)))
    where id = c.id and answered_at is not null;
  end if;
  perform private.leave_call(c, me, jsonb_build_object('connected', p_seconds is not null));
end $$;
grant execute on function public.left_call(text, text, int) to authenticated;
