/*
 * Follows `tidyUploads` over a week with a faked date and a backend played by `fetch`. The time of
 * a check is stored for an account only once a purge reports that it is through, and that stored
 * time decides whether the next start asks again.
 */
import { expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { tidyUploads } from './tidyUploads';

it('looks for uploads that nothing needs once a week for each account, and at each start until none is left', async () => {
  const start = Date.now();
  // Only the date is faked and it stands still between calls, so day 7 is exactly `WEEK_MS` after
  // day 0 and no longer counts as recent.
  vi.useFakeTimers({ toFake: ['Date'] });
  let found = 500;
  let asked = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    if (init?.method === 'DELETE') return Response.json(JSON.parse(String(init.body)).prefixes);
    if (String(to).endsWith('my_orphan_uploads')) asked++;
    return Response.json(Array.from({ length: found }, (_, n) => ({ path: `${n}.jpg` })));
  });
  /** Whether the backend is asked as the app starts so many days after the first time. */
  async function asksOn(day: number, userId: string): Promise<boolean> {
    vi.setSystemTime(start + day * 86_400_000);
    setOwner(userId);
    const before = asked;
    await tidyUploads(userId);
    return asked > before;
  }
  expect(await asksOn(0, 'ada')).toBe(true);
  found = 3;
  expect(await asksOn(0, 'ada')).toBe(true); // it names 500 at once
  expect(await asksOn(6, 'ada')).toBe(false);
  expect(await asksOn(6, 'noor')).toBe(true);
  expect(await asksOn(7, 'ada')).toBe(true);
});
