/*
 * Moves a phone through several time zones and reads what the backend has stored after each.
 * Between them another preference is changed, to show that a sync writes the zone and leaves the
 * rest of the row alone.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada'], () => import('./syncTimeZone'));

it('tells the backend of a new time zone, and changes nothing else', async ({ backend, ada }) => {
  const stored = async () => {
    const { rows } = await backend.db.query('select tz, calls from public.notification_prefs');
    return rows;
  };
  const zone = vi.spyOn(Intl, 'DateTimeFormat');
  const live = (timeZone: string) =>
    zone.mockImplementation(function () {
      return { resolvedOptions: () => ({ timeZone }) } as Intl.DateTimeFormat;
    });
  live('Europe/Oslo');
  await ada.syncTimeZone();
  expect(await stored()).toEqual([{ tz: 'Europe/Oslo', calls: true }]);
  await backend.db.query('update public.notification_prefs set calls = false');
  live('Asia/Tokyo');
  await ada.syncTimeZone();
  // An empty name counts as no zone, so nothing is written.
  live('');
  await ada.syncTimeZone();
  live('America/Lima');
  // This doesn't wait for the sync that it starts, hence the polling below.
  ada.keepTimeZone(); // the app comes to the front again
  await expect.poll(async () => (await stored())[0]).toMatchObject({ tz: 'America/Lima' });
  live('Asia/Tokyo');
  await ada.syncTimeZone();
  expect(await stored()).toEqual([{ tz: 'Asia/Tokyo', calls: false }]);
});
