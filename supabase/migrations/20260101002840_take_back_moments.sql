-- A moment that was shared by mistake can be taken back before its day is over. Its file goes with it.
grant delete on public.sparks to authenticated;

create policy "authors take back their moments" on public.sparks
  for delete to authenticated using (author_member = any ((select private.my_members())::uuid[]));
