-- Sample people, who sign in by password or by a code: ada@velmora.test, noor@velmora.test and sam@velmora.test.
with people (id, name) as (
  values ('ada00001-0000-4000-8000-000000000000'::uuid, 'Ada'),
    ('ada00002-0000-4000-8000-000000000000', 'Noor'),
    ('ada00003-0000-4000-8000-000000000000', 'Sam')
), users as (
  insert into auth.users (instance_id, id, aud, role, email, encrypted_password, email_confirmed_at, raw_app_meta_data,
    raw_user_meta_data, created_at, updated_at, confirmation_token, recovery_token, email_change_token_new, email_change)
  select '00000000-0000-0000-0000-000000000000', id, 'authenticated', 'authenticated', lower(name) || '@velmora.test',
    extensions.crypt('evening-light', extensions.gen_salt('bf')), now(), '{"provider": "email", "providers": ["email"]}',
    '{}', now(), now(), '', '', '', '' -- a hosted project can't read these four when they are null
  from people
  returning id, email
), identities as (
  insert into auth.identities (user_id, provider, provider_id, identity_data, last_sign_in_at, created_at, updated_at)
  select id, 'email', id, jsonb_build_object('sub', id, 'email', email, 'email_verified', true), now(), now(), now()
  from users
)
insert into public.profiles (id, display_name) select id, name from people;
