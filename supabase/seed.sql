-- Sample people, who sign in by password or by a code: ada@velmora.test, noor@velmora.test, sam@velmora.test and
-- ida@velmora.test.
with people (id, name) as (
  values ('ada00001-0000-4000-8000-000000000000'::uuid, 'Ada'),
    ('ada00002-0000-4000-8000-000000000000', 'Noor'),
    ('ada00003-0000-4000-8000-000000000000', 'Sam'),
    ('ada00004-0000-4000-8000-000000000000', 'Ida') -- who would like to join them
), users as (
  insert into auth.users (instance_id, id, aud, role, email, encrypted_password, email_confirmed_at, raw_app_meta_data,
    raw_user_meta_data, created_at, updated_at, confirmation_token, recovery_token, email_change_token_new,
    email_change)
  select '00000000-0000-0000-0000-000000000000', id, 'authenticated', 'authenticated', lower(name) || '@velmora.test',
    extensions.crypt('evening-light', extensions.gen_salt('bf')), now(),
    '{"provider": "email", "providers": ["email"]}',
    '{}', now(), now(), '', '', '', '' -- a hosted project can't read these four when they are null
  from people
  returning id, email
), identities as (
  insert into auth.identities (user_id, provider, provider_id, identity_data, last_sign_in_at, created_at, updated_at)
  select id, 'email', id, jsonb_build_object('sub', id, 'email', email, 'email_verified', true), now(), now(), now()
  from users
)
insert into public.profiles (id, display_name, photo_path)
select id, name, case when name <> 'Ida' then id || '/face.jpg' end from people;
-- Their passwords count, and nobody asks them for a code.
insert into private.proved_emails (user_id) select id from public.profiles;
-- Ada also runs the service, and sees how it is doing.
insert into private.app_owners (user_id) select id from public.profiles where display_name = 'Ada';

insert into public.birthdays (user_id, month, day, year)
select id, extract(month from b.at), extract(day from b.at), extract(year from b.at)
from public.profiles
join (
  values
    ('Ada', current_date + 131 - interval '34 years'),
    ('Noor', current_date + 12 - interval '33 years'),
    ('Sam', current_date + 250 - interval '36 years')
) b (display_name, at) using (display_name);
insert into private.active_days (day, user_id)
select current_date - ago, id
from public.profiles, generate_series(1, 8) ago
where display_name = 'Ada' or display_name = 'Noor' and ago <> 6 or display_name = 'Sam' and ago % 3 <> 0;

-- A circle of three, chats of Ada's with each of the others, and Ada and Noor as a couple.
insert into public.constellations (
  id, name, kind, created_by, share_place, share_glow, share_activity, share_battery, created_at
) values
  (
    'c1c1e001-0000-4000-8000-000000000000', 'Kitchen table', 'friends', 'ada00001-0000-4000-8000-000000000000',
    true, true, true, true, now() - interval '9 days'
  ),
  (
    'd14ec001-0000-4000-8000-000000000000', '', 'direct', null,
    false, true, true, false, now() - interval '8 days'
  ),
  (
    'd14ec002-0000-4000-8000-000000000000', '', 'direct', null,
    false, true, true, false, now() - interval '8 days'
  ),
  (
    'c0ab1e01-0000-4000-8000-000000000000', 'Us', 'couple', 'ada00001-0000-4000-8000-000000000000',
    true, true, true, true, now() - interval '8 days'
  );
select private.enter_room('c1c1e001-0000-4000-8000-000000000000', id, true, true, true, true, display_name = 'Ada')
from public.profiles
where display_name <> 'Ida'
order by id;
select private.enter_room('d14ec001-0000-4000-8000-000000000000', id, false, true, true, false)
from public.profiles
where display_name in ('Ada', 'Noor')
order by id;
select private.enter_room('d14ec002-0000-4000-8000-000000000000', id, false, true, true, false)
from public.profiles
where display_name in ('Ada', 'Sam')
order by id;
select private.enter_room('c0ab1e01-0000-4000-8000-000000000000', id, true, true, true, true, display_name = 'Ada')
from public.profiles
where display_name in ('Ada', 'Noor')
order by id;
update public.memberships set joined_at = joined_at - interval '8 days';
insert into private.connections (asker, asked, accepted, constellation_id, created_at)
select a.id, o.id, true, c.id, now() - interval '8 days'
from (values ('Noor', 'd14ec001-0000-4000-8000-000000000000'::uuid), ('Sam', 'd14ec002-0000-4000-8000-000000000000')) c (who, id)
join public.profiles o on o.display_name = c.who
join public.profiles a on a.display_name = 'Ada';
create temp table chats (room text, constellation_id uuid);
insert into chats values
  ('friends', 'c1c1e001-0000-4000-8000-000000000000'),
  ('direct', 'd14ec001-0000-4000-8000-000000000000'),
  ('sam', 'd14ec002-0000-4000-8000-000000000000'),
  ('couple', 'c0ab1e01-0000-4000-8000-000000000000');

-- A week of chat. The server sets the time of every message, so the past comes afterwards. Everything was said at about
-- this time of the day, whatever that is, and nothing names an hour.
create temp table said (
  id uuid default gen_random_uuid(), ago interval, room text, who text, words text, kind text default 'text', file text
);
insert into said (ago, room, who, words) values
  ('6 days 1 hour', 'friends', 'Ada',
    'Soup at mine on ' || to_char(now() - interval '4 days', 'FMDay') || '? I bought far too many leeks.'),
  ('6 days 58 minutes', 'friends', 'Sam', 'Yes. I bring the bread that survived last time.'),
  ('6 days 40 minutes', 'friends', 'Noor', 'I come late, keep me a bowl 🙏'),
  ('5 days 2 hours', 'direct', 'Noor', 'The interview is over. I think it went well?'),
  ('5 days 1 hour 55 minutes', 'direct', 'Ada', 'I knew it! Call me, I want to hear everything.'),
  ('4 days 2 hours', 'friends', 'Sam', 'Bread status: baking'),
  ('4 days 1 hour 8 minutes', 'friends', 'Sam', 'Bread status: we buy some'),
  ('4 days 1 hour 6 minutes', 'friends', 'Ada', '😂'),
  ('4 days', 'friends', 'Noor', 'On my way, ten minutes.'),
  ('3 days 1 hour', 'direct', 'Ada', 'You left your scarf here. It has moved in.'),
  ('3 days 31 minutes', 'direct', 'Noor', 'Then I have to come back for it, I am afraid.'),
  ('3 days 30 minutes', 'direct', 'Ada', 'Terrible. ' || to_char(now(), 'FMDay') || '?'),
  ('3 days 12 minutes', 'direct', 'Noor', to_char(now(), 'FMDay') || '.'),
  ('2 days 1 hour', 'friends', 'Sam', 'My sister had the baby. Everyone is well, I am an uncle and no use to anybody.'),
  ('2 days 58 minutes', 'friends', 'Noor', 'SAM 🥹'),
  ('2 days 57 minutes', 'friends', 'Ada', 'Congratulations! What is the name?'),
  ('2 days 41 minutes', 'friends', 'Sam', 'Frida. She frowns exactly like my grandmother.'),
  ('2 days', 'direct', 'Noor', 'The noodle place is here: https://www.openstreetmap.org/#map=16/53.5436/9.9667'),
  ('1 day 3 hours', 'direct', 'Noor', 'Nothing to say, I just wanted to sit here for a moment.'),
  ('1 day 2 hours 58 minutes', 'direct', 'Ada', 'Sit. Tea is on.'),
  ('1 day 2 hours', 'friends', 'Sam', 'For whoever wants to hear the robots again: https://mango.blender.org'),
  ('1 day 1 hour', 'friends', 'Ada', 'Walk by the harbour tomorrow if it stays dry?'),
  ('1 day 20 minutes', 'friends', 'Sam', 'In. Uncles need air.'),
  ('2 hours', 'friends', 'Noor', 'It stays dry.'),
  ('1 hour 48 minutes', 'friends', 'Sam', 'At the crane, then. Who brings the flask?'),
  ('35 minutes', 'friends', 'Noor', 'Me. I am the one without a scarf.'),
  ('6 days 3 hours', 'couple', 'Noor', 'So this is our room. It needs a plant.'),
  ('6 days 2 hours', 'couple', 'Ada', 'It has a calendar. That is nearly a plant.'),
  ('2 days 3 hours', 'couple', 'Ada', 'I wrote down the lighthouse for spring.'),
  ('2 days 2 hours 50 minutes', 'couple', 'Noor', 'And I found the one with the dragon: https://durian.blender.org'),
  ('1 day 4 hours', 'couple', 'Noor', 'You answered yesterday''s question with one word. ONE.'),
  ('1 day 3 hours 50 minutes', 'couple', 'Ada', 'It was the right word.'),
  ('3 days 22 hours', 'sam', 'Sam', 'You still have my bread knife.'),
  ('3 days 21 hours 50 minutes', 'sam', 'Ada', 'It is not yours any more. It has seen what I do with leeks.'),
  ('1 day 23 hours', 'sam', 'Ada', 'How is the uncle?'),
  ('1 day 22 hours 40 minutes', 'sam', 'Sam', 'I held her for an hour and did not dare to sneeze.'),
  ('21 hours', 'sam', 'Sam', 'What do you give somebody who is three days old?'),
  ('20 hours 52 minutes', 'sam', 'Ada', 'Soup. For her mother.'),
  ('12 minutes', 'direct', 'Noor', 'I come by for the scarf afterwards. Shall I bring anything?');
insert into said (ago, room, who, kind, file, words) values
  ('4 days 3 hours', 'friends', 'Ada', 'file', 'soup.txt', null),
  ('3 days 20 minutes', 'direct', 'Noor', 'file', 'things.txt', null),
  ('2 days 39 minutes', 'friends', 'Sam', 'voice', 'lullaby.m4a', '8'), -- its seconds
  ('2 days 2 hours 58 minutes', 'couple', 'Ada', 'photo', 'lighthouse.jpg', null),
  ('1 day 2 hours 50 minutes', 'direct', 'Noor', 'photo', 'window.jpg', null),
  ('1 day 50 minutes', 'friends', 'Noor', 'photo', 'harbour.jpg', null),
  ('22 minutes', 'friends', 'Ada', 'photo', 'ready.jpg', null);
insert into public.messages (
  id, constellation_id, sender_member_id, kind, body, media_path, media_peaks, file_name, file_size, file_mime
)
select s.id, m.constellation_id, m.id, s.kind, s.words, m.constellation_id || '/' || p.id || '/' || s.file,
  case when s.kind = 'voice' then jsonb '[1,69,68,61,100,82,19,55,61,72,88,98,35,19,72,76,70,90,27,89,62,55,94,29,86,70,44,100,85,22,9,2]' end,
  f.name, f.size, case when s.kind = 'file' then 'text/plain' end
from said s
left join (values ('soup.txt', 'Leek soup.txt', 266), ('things.txt', 'Things of mine at yours.txt', 153)) f (file, name, size)
  using (file)
join public.profiles p on p.display_name = s.who
join chats using (room)
join public.memberships m on m.user_id = p.id and m.constellation_id = chats.constellation_id
order by s.ago desc;
update public.messages m set created_at = now() - s.ago from said s where s.id = m.id;
insert into public.message_reactions (constellation_id, message_id, user_id, emoji)
select m.constellation_id, m.id, p.id, '❤️'
from public.messages m, public.profiles p
where m.body like '%the baby%' and p.display_name in ('Ada', 'Noor');
update public.messages
set reply_to = (select id from said where words like 'At the crane%')
where body like 'Me. I am the one%';
insert into public.message_stars (user_id, message_id, constellation_id)
select p.id, m.id, m.constellation_id
from public.messages m, public.profiles p
where p.display_name = 'Ada' and (m.body like 'Frida.%' or m.body like 'Nothing to say,%' or m.media_path like any ('{%/window.jpg,%/lighthouse.jpg}'));
drop table said;
-- Who has called whom, and what has been agreed on: the circle meets tomorrow, and Noor waits for Ada's answer.
insert into public.messages (
  constellation_id, sender_user_id, kind, body, call_media, call_outcome, call_seconds, call_started_at, call_group,
  call_people
)
select m.constellation_id, m.user_id, 'system', initcap(c.media) || ' call', c.media, c.outcome, c.seconds,
  now() - c.ago, c.room = 'friends',
  array(select user_id from public.memberships where constellation_id = m.constellation_id)
from (
  values
    ('direct', 'Noor', 'video', 'completed', 1460, interval '5 days 1 hour 50 minutes'),
    ('friends', 'Sam', 'audio', 'completed', 2820, interval '4 days 5 hours'),
    ('direct', 'Ada', 'audio', 'declined', null, interval '3 days 2 hours'),
    ('direct', 'Ada', 'video', 'missed', null, interval '2 days 4 hours'),
    ('sam', 'Ada', 'audio', 'completed', 540, interval '1 day 22 hours 30 minutes'),
    ('direct', 'Noor', 'audio', 'missed', null, interval '1 day 5 hours'),
    ('friends', 'Noor', 'video', 'missed', null, interval '20 hours')
) as c (room, who, media, outcome, seconds, ago)
join public.profiles p on p.display_name = c.who
join chats using (room)
join public.memberships m on m.user_id = p.id and m.constellation_id = chats.constellation_id;
drop table chats;
update public.messages
set created_at = call_started_at + make_interval(secs => coalesce(call_seconds, 40))
where call_outcome is not null;
insert into public.scheduled_calls (constellation_id, created_by, starts_at, kind, weekly, video_id)
select m.constellation_id, m.user_id, date_trunc('day', now()) + c.at, c.kind, c.weekly, c.film
from (
  values
    ('friends', 'Sam', interval '1 day 19 hours', 'video', true, null),
    ('direct', 'Noor', interval '2 days 20 hours', 'audio', false, null),
    ('couple', 'Noor', interval '4 days 20 hours', 'watch', false, 'eRsGyueVLvQ')
) as c (room, who, at, kind, weekly, film)
join public.profiles p on p.display_name = c.who
join public.memberships m on m.user_id = p.id and m.room_kind = c.room;
update public.messages
set created_at = now() - case body when 'Watch together' then interval '2 days' else interval '1 hour 40 minutes' end
where kind = 'card';
-- Everybody has seen the week but its last half hour.
insert into private.receipts (member_id, delivered_at, delivered_id, read_at, read_id)
select m.id, l.created_at, l.id, l.created_at, l.id
from public.memberships m
cross join lateral (
  select created_at, id
  from public.messages x
  where x.constellation_id = m.constellation_id and x.created_at < now() - interval '1 hour'
  order by x.created_at desc
  limit 1
) l;

-- What waits for an answer: a question of Noor's, and somebody who asks to join.
with asked as (
  insert into public.flares (constellation_id, kind, from_member, to_member, created_at)
  select n.constellation_id, 'free_to_talk', n.id, a.id, now() - interval '9 minutes'
  from public.memberships n
  join public.memberships a on a.constellation_id = n.constellation_id
  where n.room_kind = 'direct'
    and n.user_id = 'ada00002-0000-4000-8000-000000000000'
    and a.user_id = 'ada00001-0000-4000-8000-000000000000'
  returning id, constellation_id, from_member
)
insert into public.messages (constellation_id, sender_member_id, kind, body, flare_id)
select constellation_id, from_member, 'flare', 'Free to talk?', id from asked;
update public.messages set created_at = now() - interval '9 minutes' where flare_id is not null;
insert into private.join_requests (constellation_id, user_id, code, name, place, glow, activity, battery, expires_at)
select id, 'ada00004-0000-4000-8000-000000000000', 'HARBOUR', name, false, true, true, false, now() + interval '7 days'
from public.constellations
where kind = 'friends';

-- How they are now, and a few moments of today.
insert into public.beacons (
  member_id, captured_at, glow, activity, expires_at, place_label, place_kind, geohash6, battery_pct
)
select m.id, now() - b.ago, b.glow, b.activity, now() + interval '5 hours', b.place, 'neighbourhood', b.cell, b.battery
from (
  values
    ('Ada', interval '4 minutes', 'steady', 'resting', 'Old Town', 'u1x0ej', 81),
    ('Noor', interval '11 minutes', 'tender', 'commuting', 'Harbour', 'u1x0em', 46),
    ('Sam', interval '52 minutes', 'buzzing', 'out', 'Riverside', 'u1x0dv', 17)
) b (who, ago, glow, activity, place, cell, battery)
join public.profiles p on p.display_name = b.who
join public.memberships m on m.user_id = p.id;
with told as (
  insert into public.sparks (
    constellation_id, author_member, kind, body, caption, media_path, text_font, text_ground, created_at, expires_at
  )
  select m.constellation_id, m.id, case when s.file is null then 'text' else 'photo' end,
    case when s.file is null then s.words else '' end, case when s.file is not null then s.words end,
    m.constellation_id || '/' || p.id || '/' || s.file, s.font, s.ground, now() - s.ago,
    now() - s.ago + interval '24 hours'
  from (
    values
      ('Noor', interval '7 hours', 'Low tide, three herons.', 'serif', 'dusk', null),
      ('Sam', interval '3 hours', 'Uncle, day three.', 'hand', 'ember', null),
      ('Sam', interval '2 hours', 'Up here you can hear the ships.', 'clean', null, 'rooftop.jpg'),
      ('Ada', interval '1 hour', 'Leeks, again.', 'clean', 'forest', null)
  ) s (who, ago, words, font, ground, file)
  join public.profiles p on p.display_name = s.who
  join public.memberships m on m.user_id = p.id and m.room_kind = 'friends'
  returning id, constellation_id, author_member
)
insert into private.spark_recipients (spark_id, member_id)
select t.id, m.id
from told t
join public.memberships m on m.constellation_id = t.constellation_id and m.id <> t.author_member;
insert into public.spark_views (spark_id, user_id, seen_at)
select s.id, p.id, now() - interval '20 minutes'
from public.sparks s, public.profiles p
where (s.body, p.display_name) in (('Leeks, again.', 'Noor'), ('Leeks, again.', 'Sam'), ('Low tide, three herons.', 'Ada'));

-- A week of the couple's questions. Today Noor has answered already, and waits for Ada.
create function pg_temp.question_of(p_room uuid, p_day date) returns text -- as the app picks it
language plpgsql as $$
declare
  hash bigint := 2166136261;
  letter text;
begin
  foreach letter in array regexp_split_to_array(p_room || ':' || p_day, '') loop
    hash := (hash # ascii(letter)) * 16777619 % 4294967296;
  end loop;
  return 'd' || to_char(hash % 60 + 1, 'FM00');
end $$;
with said (ago, who, words) as (
  values
    (6, 'Ada', 'You, laughing at your own joke.'),
    (6, 'Noor', 'The harbour at six in the morning.'),
    (5, 'Ada', 'Soup. It is always soup.'),
    (5, 'Noor', 'Ask me again when I have slept.'),
    (4, 'Ada', 'The kitchen, with the radio on.'),
    (4, 'Noor', 'That evening without a plan.'),
    (3, 'Ada', 'More than I say.'),
    (3, 'Noor', 'The way you fold maps. Badly.'),
    (2, 'Ada', 'Yes.'),
    (2, 'Noor', 'The long way home, with you.'),
    (1, 'Ada', 'Noor.'),
    (1, 'Noor', 'Three things, and two of them are cake.'),
    (0, 'Noor', 'I only tell you when you have told me.')
)
insert into public.couple_answers (constellation_id, user_id, round, deck, prompt, answer, created_at)
select m.constellation_id, p.id, 'daily:' || d.day, 'daily', pg_temp.question_of(m.constellation_id, d.day), jsonb_build_object('text', s.words),
  now() - s.ago * interval '1 day' - interval '20 minutes'
from said s
cross join lateral (
  select ((now() + interval '1 hour') at time zone 'UTC')::date - s.ago -- the couple's day begins at 23:00 UTC
) d (day)
join public.profiles p on p.display_name = s.who
join public.memberships m on m.user_id = p.id and m.room_kind = 'couple';
insert into public.couple_answers (constellation_id, user_id, round, deck, prompt, answer)
select m.constellation_id, p.id, a.deck || ':' || a.prompt, a.deck, a.prompt, jsonb_build_object('pick', a.pick)
from (
  values
    ('Ada', 'rather', 'r01', 'a'),
    ('Noor', 'rather', 'r01', 'a'),
    ('Ada', 'likely', 'l01', 'you'),
    ('Noor', 'likely', 'l01', 'me'),
    ('Noor', 'likely', 'l02', 'you')
) a (who, deck, prompt, pick)
join public.profiles p on p.display_name = a.who
join public.memberships m on m.user_id = p.id and m.room_kind = 'couple';
insert into public.couple_answers (constellation_id, user_id, round, deck, prompt, answer)
select constellation_id, user_id, 'truths:' || user_id || ':1', 'truths', 'truths',
  '{"lines": ["I can drive a tram.", "I was once locked in a library.", "I like your singing."], "lie": 0}'
from public.memberships
where room_kind = 'couple' and user_id = 'ada00002-0000-4000-8000-000000000000';

-- What they keep, want to do and celebrate.
insert into public.couple_memories (constellation_id, author, kind, title, body, media_path, happened_on)
select m.constellation_id, p.id, k.kind, k.title, k.body,
  m.constellation_id || '/' || p.id || '/' || k.file, k.happened_on
from (
  values
    ('Noor', 'photo', 'The first snow from our window', null, 'memory-window.jpg', current_date - interval '1 year'),
    ('Ada', 'milestone', 'A key of your own', 'You lost it the same week.', null, current_date - interval '5 months'),
    ('Ada', 'note', 'The scarf stays', 'It has a hook now.', null, current_date)
) k (who, kind, title, body, file, happened_on)
join public.profiles p on p.display_name = k.who
join public.memberships m on m.user_id = p.id and m.room_kind = 'couple';
insert into public.couple_plans (constellation_id, added_by, kind, title, on_date, at_time, tz, done_by, done_at)
select m.constellation_id, p.id, w.kind, w.title, w.on_date, w.at_time::time, case when w.at_time is not null then 'UTC' end,
  case when w.done then p.id end, case when w.done then now() - interval '2 days' end
from (
  values
    ('Noor', 'eat', 'The noodle place by the ferry', current_date + 3, '19:30', false),
    ('Ada', 'place', 'The lighthouse', current_date + 70, null, false),
    ('Noor', 'try', 'Pottery, once', null, null, false),
    ('Ada', 'watch', 'The long one about the sea', null, null, true)
) w (who, kind, title, on_date, at_time, done)
join public.profiles p on p.display_name = w.who
join public.memberships m on m.user_id = p.id and m.room_kind = 'couple';
insert into public.couple_dates (constellation_id, kind, label, month, day, year)
select id, d.kind, d.label, extract(month from d.at), extract(day from d.at), extract(year from d.at)
from public.constellations, (
  values
    ('together', null, current_date + 20 - interval '3 years'),
    ('other', 'The night ferry', current_date + 55 - interval '2 years')
) d (kind, label, at)
where constellations.kind = 'couple';
insert into public.couple_status select id, 'relationship' from public.constellations where kind = 'couple';
insert into public.couple_settings (constellation_id, accent)
select id, 'teal' from public.constellations where kind = 'couple';
-- What they have watched: one film is half over, and the couple would go on there.
insert into public.watch_history (
  constellation_id, user_id, item_key, source, video_id, title, source_name, thumbnail_url, position_s, duration_s,
  together, finished, updated_at, together_at, alone_at
)
select m.constellation_id, p.id, 'yt:' || f.id, 'youtube', f.id, f.title, 'YouTube',
  'https://i.ytimg.com/vi/' || f.id || '/hqdefault.jpg', f.at, f.duration, f.together, f.at > f.duration - 60, t.at,
  case when f.together then t.at end, case when not f.together then t.at end
from (
  values
    ('couple', 'Ada', 'eRsGyueVLvQ', 'Sintel', 402, 888, true, 1),
    ('couple', 'Noor', 'eRsGyueVLvQ', 'Sintel', 402, 888, true, 1),
    ('couple', 'Noor', 'aqz-KE-bpKQ', 'Big Buck Bunny', 635, 635, false, 3),
    ('friends', 'Ada', 'R6MlUcmOul8', 'Tears of Steel', 734, 734, true, 4),
    ('friends', 'Sam', 'R6MlUcmOul8', 'Tears of Steel', 734, 734, true, 4),
    ('friends', 'Sam', 'aqz-KE-bpKQ', 'Big Buck Bunny', 210, 635, false, 2)
) f (kind, who, id, title, at, duration, together, ago)
cross join lateral (select now() - f.ago * interval '1 day') t (at)
join public.profiles p on p.display_name = f.who
join public.memberships m on m.user_id = p.id and m.room_kind = f.kind;
insert into public.watch_sessions (
  constellation_id, source, video_id, title, duration_s, position_s, paused, updated_by, updated_at
)
select constellation_id, source, video_id, title, duration_s, position_s, true, user_id, updated_at
from public.watch_history
where together and user_id = 'ada00001-0000-4000-8000-000000000000';
-- What the circle saves for, ticks off and meets for, and a list and a date of the couple's.
create temp table made (id uuid default gen_random_uuid(), room text, who text, name text);
insert into made (room, who, name) values
  ('friends', 'Ada', 'A weekend on the islands'),
  ('friends', 'Noor', 'A month of cooking at home'),
  ('friends', 'Sam', 'Phones off by ten'),
  ('friends', 'Ada', 'A bigger soup pot'),
  ('friends', 'Noor', 'For the islands'),
  ('friends', 'Sam', 'Soup night'),
  ('friends', 'Ada', 'Harbour walk'),
  ('friends', 'Sam', 'Meet Frida'),
  ('couple', 'Noor', 'The flat'),
  ('couple', 'Ada', 'Concert on the pier');
create temp view makers as
select d.id, d.name, m.constellation_id, p.id as who
from made d
join public.profiles p on p.display_name = d.who
join public.memberships m on m.user_id = p.id and m.room_kind = d.room;
insert into public.goals (id, constellation_id, title, kind, target_amount, target_days, created_by, created_at)
select d.id, d.constellation_id, d.name, g.kind, g.amount, g.days, d.who, now() - g.ago * interval '1 day'
from (
  values
    ('A weekend on the islands', 'sum', 180000, null::int, 6),
    ('A month of cooking at home', 'days', null, 30, 7),
    ('Phones off by ten', 'streak', null, null, 8),
    ('A bigger soup pot', 'sum', 6000, null, 9)
) g (name, kind, amount, days, ago)
join makers d using (name);
insert into public.goal_contributions (goal_id, user_id, amount, at)
select d.id, p.id, c.amount, now() - c.ago * interval '1 day'
from (
  values
    ('A weekend on the islands', 'Ada', 45000, 5),
    ('A weekend on the islands', 'Noor', 30000, 3),
    ('A weekend on the islands', 'Sam', 10000, 1),
    ('A bigger soup pot', 'Sam', 2000, 8),
    ('A bigger soup pot', 'Noor', 2500, 7),
    ('A bigger soup pot', 'Ada', 1500, 5),
    ('A month of cooking at home', 'Noor', 4, 4),
    ('A month of cooking at home', 'Ada', 3, 2),
    ('A month of cooking at home', 'Sam', 1, 1),
    ('Phones off by ten', 'Sam', 1, 3),
    ('Phones off by ten', 'Ada', 1, 2)
) c (name, who, amount, ago)
join made d using (name)
join public.profiles p on p.display_name = c.who;
insert into public.lists (id, constellation_id, title, created_by, created_at)
select d.id, d.constellation_id, d.name, d.who, now() - l.ago * interval '1 day'
from (values ('For the islands', 2), ('Soup night', 5), ('The flat', 3)) l (name, ago)
join makers d using (name);
insert into public.list_items (list_id, body, added_by, done_by, done_at, created_at)
select d.id, i.body, p.id, case when i.done then p.id end, case when i.done then now() - interval '1 day' end,
  now() - interval '2 days' + i.n * interval '1 minute'
from (
  values
    (1, 'For the islands', 'Noor', 'Ferry tickets', true),
    (2, 'For the islands', 'Ada', 'The small stove', false),
    (3, 'For the islands', 'Sam', 'Playing cards, all of them', false),
    (4, 'For the islands', 'Noor', 'A second flask', false),
    (5, 'Soup night', 'Ada', 'Leeks', true),
    (6, 'Soup night', 'Sam', 'Bread', false),
    (7, 'The flat', 'Noor', 'A plant', false),
    (8, 'The flat', 'Ada', 'A hook for the scarf', true)
) i (n, name, who, body, done)
join made d using (name)
join public.profiles p on p.display_name = i.who;
insert into public.events (id, constellation_id, title, at, place_label, created_by)
select d.id, d.constellation_id, d.name, date_trunc('hour', now()) + e.hours * interval '1 hour', e.place, d.who
from (
  values
    ('Harbour walk', 26, 'The crane'),
    ('Meet Frida', 100, 'Sam''s sister'),
    ('Concert on the pier', 50, 'Old pier')
) e (name, hours, place)
join makers d using (name);
insert into public.event_replies (event_id, user_id, reply)
select d.id, p.id, r.reply
from (
  values
    ('Harbour walk', 'Ada', 'coming'),
    ('Harbour walk', 'Sam', 'coming'),
    ('Meet Frida', 'Sam', 'coming'),
    ('Concert on the pier', 'Ada', 'coming')
) r (name, who, reply)
join made d using (name)
join public.profiles p on p.display_name = r.who;
drop view makers;
drop table made;
-- Two games at the kitchen table: one waits for Ada's move, one for players. Another waits for her in the couple's room.
-- And how the evenings before went.
insert into public.circle_games (constellation_id, kind, seats, players, status, board, turn, moves, began)
select 'c1c1e001-0000-4000-8000-000000000000', 'connect4', 2, array[a.id, n.id], 'active',
  (select array_agg(case when i in (31, 37, 38) then 1 when i in (30, 36, 39) then 2 else 0 end order by i)
    from generate_series(0, 41) i),
  a.id, 6, a.id
from public.profiles a, public.profiles n
where a.display_name = 'Ada' and n.display_name = 'Noor';
insert into public.circle_games (constellation_id, kind, seats, players)
select 'c1c1e001-0000-4000-8000-000000000000', 'dice', 8, array[id] from public.profiles where display_name = 'Sam';
-- A story in which it is Ada's turn, and how the last round of Most likely went.
with story as (
  insert into public.circle_games
    (constellation_id, kind, seats, players, status, board, turn, round, round_at, deadline, moves, began)
  select 'c1c1e001-0000-4000-8000-000000000000', 'story', 8, array[n.id, s.id, a.id], 'active', array[2, 6, 0, 3, 0],
    a.id, 2, now() - interval '40 minutes', now() + interval '140 minutes', 1, n.id
  from public.profiles a, public.profiles n, public.profiles s
  where a.display_name = 'Ada' and n.display_name = 'Noor' and s.display_name = 'Sam'
  returning id, players
)
insert into private.story_lines (game_id, n, user_id, body)
select id, n, players[n], body
from story, (
  values
    (1, 'The lighthouse had been dark for nine years when somebody rang its bell.'),
    (2, 'Nobody in the village owned a boat any more, except for the baker, and she denied it.')
) l (n, body);
with game as (
  insert into public.circle_games
    (constellation_id, kind, seats, players, status, board, round, progress, scores, winners, moves, began)
  select 'c1c1e001-0000-4000-8000-000000000000', 'mostlikely', 8, array[a.id, n.id, s.id], 'won',
    array[1, 1] || array(select 100 + 3 * i from generate_series(1, 10) i), 9, array[10, 10, 10], array[3, 3, 4],
    array[s.id], 30, a.id
  from public.profiles a, public.profiles n, public.profiles s
  where a.display_name = 'Ada' and n.display_name = 'Noor' and s.display_name = 'Sam'
  returning id, players
)
insert into private.game_picks (game_id, round, user_id, about, marked)
select id, round, players[voter], players[case voter when 1 + round % 3 then voter else 1 + (round + 2) % 3 end], voter = 1
from game, generate_series(0, 9) round, generate_series(1, 3) voter;
insert into public.circle_games (constellation_id, kind, seats, players, status, board, turn, moves, began)
select 'c0ab1e01-0000-4000-8000-000000000000', 'ayo', 2, array[a.id, n.id], 'active',
  array[1, 3, 0, 1, 3, 0, 2, 2, 1, 3, 1, 3, 12, 16, 8], a.id, 13, n.id
from public.profiles a, public.profiles n
where a.display_name = 'Ada' and n.display_name = 'Noor';
-- Who washes up, and what else the dice have decided for the two.
insert into public.couple_rolls (constellation_id, rolled_by, kind, faces, options, created_at)
select m.constellation_id, p.id, r.kind, r.faces, r.options, now() - r.ago
from (
  values
    ('Noor', 'date', array[2, 2], null, interval '4 days'),
    ('Ada', 'talk', array[4], null, interval '2 days 2 hours'),
    ('Ada', 'custom', array[1], array['Ada washes up', 'Noor washes up'], interval '1 day 1 hour')
) r (who, kind, faces, options, ago)
join public.profiles p on p.display_name = r.who
join public.memberships m on m.user_id = p.id and m.room_kind = 'couple';
insert into private.game_results (constellation_id, user_id, kind, outcome, ended_at)
select r.room::uuid, p.id, r.kind, r.outcome, now() - r.ago * interval '1 day'
from (
  values
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'trivia', 'win', 6),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'trivia', 'loss', 6),
    ('c1c1e001-0000-4000-8000-000000000000', 'Sam', 'trivia', 'loss', 6),
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'dice', 'loss', 4),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'dice', 'loss', 4),
    ('c1c1e001-0000-4000-8000-000000000000', 'Sam', 'dice', 'win', 4),
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'connect4', 'win', 2),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'connect4', 'loss', 2),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'ayo', 'win', 5),
    ('c1c1e001-0000-4000-8000-000000000000', 'Sam', 'ayo', 'loss', 5),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'blockade', 'win', 3),
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'blockade', 'loss', 3),
    ('c1c1e001-0000-4000-8000-000000000000', 'Sam', 'tictactoe', 'draw', 3),
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'tictactoe', 'draw', 3),
    ('c1c1e001-0000-4000-8000-000000000000', 'Sam', 'hotcold', 'win', 2),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'hotcold', 'loss', 2),
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'hotcold', 'loss', 2),
    ('c1c1e001-0000-4000-8000-000000000000', 'Sam', 'mostlikely', 'win', 1),
    ('c1c1e001-0000-4000-8000-000000000000', 'Noor', 'mostlikely', 'loss', 1),
    ('c1c1e001-0000-4000-8000-000000000000', 'Ada', 'mostlikely', 'loss', 1),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Ada', 'ayo', 'win', 5),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Noor', 'ayo', 'loss', 5),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Ada', 'connect4', 'win', 4),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Noor', 'connect4', 'loss', 4),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Noor', 'trivia', 'win', 2),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Ada', 'trivia', 'loss', 2),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Ada', 'tictactoe', 'draw', 3),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Noor', 'tictactoe', 'draw', 3),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Ada', 'tictactoe', 'loss', 1),
    ('c0ab1e01-0000-4000-8000-000000000000', 'Noor', 'tictactoe', 'win', 1)
) r (room, who, kind, outcome, ago)
join public.profiles p on p.display_name = r.who;
delete from private.push_outbox; -- nobody is told of the past
