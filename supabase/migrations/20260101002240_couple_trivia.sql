-- Trivia for the two of a couple: ten questions that each answers alone, or a live game together.
create table private.trivia_deals (
  id uuid primary key default gen_random_uuid(),
  constellation_id uuid not null references public.constellations (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  pack text not null, -- a built-in one, or "night"
  filter text,
  questions int[] not null,
  created_at timestamptz not null default clock_timestamp()
);
create index trivia_deals_room on private.trivia_deals (constellation_id, created_at desc);
create index trivia_deals_user on private.trivia_deals (user_id);
alter table private.trivia_deals enable row level security;

create table private.trivia_deal_answers (
  deal_id uuid not null references private.trivia_deals (id) on delete cascade,
  user_id uuid not null references public.profiles (id) on delete cascade,
  q int not null check (q between 0 and 9),
  pick int not null check (pick between 0 and 3),
  primary key (deal_id, user_id, q)
);
create index trivia_deal_answers_user on private.trivia_deal_answers (user_id);
alter table private.trivia_deal_answers enable row level security;

-- Ten questions for the caller alone. The pack is a built-in one, or "night" for the bank.
create function public.couple_trivia_solo(p_room uuid, p_pack text, p_filter text default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  ten int[];
  deal uuid;
begin
  if p_room is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  ten := case p_pack
    when 'night' then private.deal_questions(p_room, coalesce(p_filter, 'mixed'))
    else private.pack_questions(p_pack)
  end;
  if coalesce(cardinality(ten), 0) < 10 then perform private.refuse('no_such_pack'); end if;
  insert into private.trivia_deals (constellation_id, user_id, pack, filter, questions)
  values (p_room, me, p_pack, case p_pack when 'night' then coalesce(p_filter, 'mixed') end, ten)
  returning id into deal;
  -- The newest are enough to go back to.
  delete from private.trivia_deals
  where id in (
    select id
    from private.trivia_deals
    where constellation_id = p_room and user_id = me
    order by created_at desc
    offset 50
  );
  return deal;
end $$;

create function public.deal_couple_trivia(p_room uuid, p_filter text) returns uuid
language sql security definer set search_path = '' as $$ select public.couple_trivia_solo(p_room, 'night', p_filter) $$;

-- A deal of the caller's own couple; nothing for any other.
create function private.see_deal(p_deal uuid) returns private.trivia_deals
language sql stable security definer set search_path = '' as $$
  select * from private.trivia_deals where id = p_deal and constellation_id = private.my_couple()
$$;

-- Its questions, for both. Never the answers.
create function public.couple_trivia_deal(p_deal uuid) returns table (filter text, questions jsonb)
language sql stable security definer set search_path = '' as $$
  select d.filter, jsonb_agg(jsonb_build_object('q', t.question, 'options', to_jsonb(t.options)) order by i)
  from private.see_deal(p_deal) d
  cross join unnest(d.questions) with ordinality x (question, i)
  join private.trivia_questions t on t.id = x.question
  where d.id is not null
  group by d.filter
$$;

-- Under which round a finished ten stands. A night is the partner's of the same kind that still waits, if there is one,
-- or each would wait for the other for good.
create function private.deal_round(d private.trivia_deals) returns text
language sql stable security definer set search_path = '' as $$
  select 'trivia:' || case
    when d.pack <> 'night' then d.pack
    else coalesce(
      (
        select o.id
        from private.trivia_deals o
        join public.couple_answers a on a.constellation_id = o.constellation_id and a.round = 'trivia:' || o.id
        where o.constellation_id = d.constellation_id
          and o.filter = d.filter
          and o.user_id <> private.me()
          and a.user_id = o.user_id
          and not exists (
            select 1
            from public.couple_answers b
            where b.constellation_id = a.constellation_id and b.round = a.round and b.user_id = private.me()
          )
        order by o.created_at
        limit 1
      ),
      d.id
    )::text
  end
$$;

-- Answers a question of a deal, and tells which option was right. The first pick stands, and comes back.
create function public.couple_trivia_check(p_deal uuid, p_q int, p_pick int) returns table (pick int, answer int)
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  d private.trivia_deals := private.see_deal(p_deal);
  picks int[];
begin
  if d.id is null then perform private.refuse('no_such_game'); end if;
  if not coalesce(p_q between 0 and 9 and p_pick between 0 and 3, false) then perform private.refuse('illegal_move'); end if;
  perform private.lock('deal:' || d.id || me);
  insert into private.trivia_deal_answers (deal_id, user_id, q, pick)
  values (d.id, me, p_q, p_pick)
  on conflict do nothing;
  picks := array(select a.pick from private.trivia_deal_answers a where a.deal_id = d.id and a.user_id = me order by a.q);
  if cardinality(picks) = 10 then
    insert into public.couple_answers (constellation_id, user_id, round, deck, prompt, answer)
    select d.constellation_id, me, r, 'trivia', substr(r, 8), jsonb_build_object('picks', to_jsonb(picks))
    from private.deal_round(d) r
    on conflict do nothing;
  end if;
  return query
    select a.pick, t.answer
    from private.trivia_deal_answers a
    join private.trivia_questions t on t.id = d.questions[p_q + 1]
    where a.deal_id = d.id and a.user_id = me and a.q = p_q;
end $$;

-- The right options, once the caller has answered all ten.
create function public.couple_trivia_key(p_deal uuid) returns int[]
language sql stable security definer set search_path = '' as $$
  select array_agg(t.answer order by i)
  from private.see_deal(p_deal) d
  cross join unnest(d.questions) with ordinality x (question, i)
  join private.trivia_questions t on t.id = x.question
  where (select count(*) from private.trivia_deal_answers where deal_id = d.id and user_id = private.me()) = 10
$$;

-- Starts a live game in the couple's room: together, or open for the partner to ask. It closes what the caller had open
-- before, or the partner would join a game that nobody plays any more.
create function public.start_couple_trivia(p_room uuid, p_pack text, p_filter text, p_together boolean) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me uuid := private.me();
  x uuid;
begin
  if p_room is distinct from private.my_couple() then perform private.refuse('not_in_this_couple'); end if;
  for x in
    select id
    from public.circle_games
    where constellation_id = p_room and kind = 'trivia' and status = 'open' and players[1] = me
    order by id
  loop
    perform private.leave_game(x, me);
  end loop;
  return private.new_game(
    p_room, 'trivia', 2, case p_pack when 'night' then 'bank:' || coalesce(p_filter, 'mixed') else p_pack end, false,
    '{}', not coalesce(p_together, false)
  );
end $$;

grant execute on function
  public.couple_trivia_solo(uuid, text, text),
  public.deal_couple_trivia(uuid, text),
  public.couple_trivia_deal(uuid),
  public.couple_trivia_check(uuid, int, int),
  public.couple_trivia_key(uuid),
  public.start_couple_trivia(uuid, text, text, boolean)
to authenticated;
