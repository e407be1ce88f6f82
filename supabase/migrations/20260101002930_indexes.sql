-- What reads rows by these columns would read whole tables without them. First the keys by which rows go with a room or an
-- account.
create index constellations_created_by on public.constellations (created_by);
create index scheduled_calls_created_by on public.scheduled_calls (created_by);
create index chat_prefs_room on public.chat_prefs (constellation_id);
create index movement_watches_watcher on public.movement_watches (watcher_id);
create index calls_caller on private.calls (caller);
create index greetings_user on private.greetings (user_id);
create index join_requests_room on private.join_requests (constellation_id);
create index invitations_room on private.invitations (constellation_id);
create index invitations_to_user on private.invitations (to_user);

-- A chat that opens asks for the next of its weekly calls.
create index scheduled_calls_weekly_room on public.scheduled_calls (constellation_id) where weekly;

-- The upkeep looks for games that nobody goes on with.
create index couple_games_status on public.couple_games (status, updated_at);
