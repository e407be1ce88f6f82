-- Ends a block of the caller's. Takes the two first, as blocking does: a row that is deleted by itself is locked before
-- anything else can be, and two who do this at once, or delete their accounts, would wait for one another.
create function public.unblock_person(p_user uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare me uuid := private.me();
begin
  perform private.lock_pair(me, p_user);
  delete from public.blocks where blocker_id = me and blocked_id = p_user;
end $$;
grant execute on function public.unblock_person(uuid) to authenticated;
