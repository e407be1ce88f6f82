-- Has a hosted project call `tidy` every minute: planned calls ring, messages disappear, files of deleted accounts go.
-- Run once, when the vault holds `tidy_address` and `tidy_secret`; once more does no harm. No migration, because the
-- embedded database has none of these extensions; there `local/upkeep.ts` does it.
create extension if not exists pg_cron;
create extension if not exists pg_net;

select cron.schedule('tidy', '* * * * *', $$
  select net.http_post(
    url := (select decrypted_secret from vault.decrypted_secrets where name = 'tidy_address'),
    headers := jsonb_build_object(
      'Content-Type', 'application/json',
      'x-tidy-secret', (select decrypted_secret from vault.decrypted_secrets where name = 'tidy_secret')
    ),
    timeout_milliseconds := 50000
  )
$$);

-- The scheduler notes each run, and never forgets one by itself.
select cron.schedule(
  'forget-runs', '17 3 * * *', $$delete from cron.job_run_details where start_time < now() - interval '3 days'$$
);
