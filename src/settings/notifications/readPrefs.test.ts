/*
 * Runs readPrefs and writePrefs against a test database as one signed-in person, from no row at
 * all to a partly changed one.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';
import { DEFAULT_PREFS } from './notificationPrefs';

const it = withPeople(['Ada'], () => import('./readPrefs'));

it('reads what somebody has chosen, and the defaults until they have', async ({ backend, ada }) => {
  await backend.db.query('delete from public.notification_prefs');
  expect(await ada.readPrefs()).toEqual(DEFAULT_PREFS);
  await backend.db.query(
    `insert into public.notification_prefs (user_id, quiet_on, quiet_start, quiet_days) values ($1, true, 60, '{5,1}')`,
    [ada.id],
  );
  // The days were stored as 5, 1 and come back sorted; columns not named in the insert match the
  // defaults.
  expect(await ada.readPrefs()).toEqual({ ...DEFAULT_PREFS, quietOn: true, quietStart: 60, quietDays: [1, 5] });
  await ada.writePrefs({ calls: false, tz: 'Asia/Tokyo' });
  // The write named two columns, and the others must have kept their values.
  expect(await ada.readPrefs()).toMatchObject({ calls: false, tz: 'Asia/Tokyo', quietOn: true, quietDays: [1, 5] });
});
