import { expect, it } from 'vitest';
import { arrive } from '@/testing/people';
import { startBackend } from '../../../local/backend';
import { DEFAULT_PREFS } from './notificationPrefs';

it('reads what somebody has chosen, and the defaults until they have', async () => {
  const backend = await startBackend();
  const ada = await arrive(backend, 'Ada', () => import('./readPrefs'));
  try {
    await backend.db.query('delete from public.notification_prefs');
    expect(await ada.readPrefs()).toEqual(DEFAULT_PREFS);
    await backend.db.query(
      `insert into public.notification_prefs (user_id, quiet_on, quiet_start, quiet_days) values ($1, true, 60, '{5,1}')`,
      [ada.id],
    );
    expect(await ada.readPrefs()).toEqual({ ...DEFAULT_PREFS, quietOn: true, quietStart: 60, quietDays: [1, 5] });
  } finally {
    await ada.leave();
    await backend.close();
  }
});
