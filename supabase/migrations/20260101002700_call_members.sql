-- Whoever is put out of a circle may no longer signal in its call, but their links to the others stay up. So the server
-- says goodbye for them: nobody else can send a "bye" without a device. It comes with the membership's end, when the
-- room is locked already, and takes the call after it as `settle_calls` does.
create function private.out_of_call() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  c private.calls;
  bye constant jsonb := '{"kind": "bye", "from": "", "reason": "hung-up", "connected": true}';
begin
  select x.* into c
  from private.calls x
  join public.constellations r on r.id = x.constellation_id -- gone when the room itself goes
  join public.profiles p on p.id = x.caller -- gone with an account, and then the call goes too
  where x.call_key = 'group:' || old.constellation_id and x.ended_at is null and old.user_id = any (x.inside)
  for key share of r
  for update of x;
  if not found then return null; end if;
  perform private.leave_call(c, old.user_id, bye);
  perform private.tell(
    array_remove(c.inside, old.user_id), 'call:' || c.call_key, 'signal',
    bye || jsonb_build_object('sender', old.user_id)
  );
  return null;
end $$;
create trigger leaves_call after delete on public.memberships
  for each row execute function private.out_of_call();

-- Sends a signal back to whoever sends it, for a check of calls on one phone alone. Anybody may call it.
create function public.relay_to_me(p_key text, p_payload jsonb) returns int
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  if coalesce(p_key !~ '^selftest-[a-z0-9]{6}$', true)
    or jsonb_typeof(p_payload) is distinct from 'object'
    or octet_length(p_payload::text) > 65536
  then
    perform private.refuse('not_allowed', '42501');
  end if;
  perform private.tell(array[me], 'call:' || p_key, 'signal', p_payload || jsonb_build_object('sender', me));
  return 1;
end $$;
grant execute on function public.relay_to_me(text, jsonb) to authenticated;
