-- The room of a couple that the caller is in now. Everything that belongs to a couple hangs on it, once a statement: a
-- person has one such room at most, and no circle is ever the answer.
create function private.my_couple() returns uuid
language sql stable security definer set search_path = '' as $$
  select constellation_id from public.memberships where user_id = (select private.caller()) and room_kind = 'couple'
$$;
grant execute on function private.my_couple() to authenticated;
