/*
 * Tests of what the app hands to the home screen widget. A fake native module notes each write as
 * a parsed snapshot and each clearing as null, so `shown` is the widget's history in order and its
 * last entry is what the home screen shows now. The tests sign in, change data or hold back
 * answers, and then read that history.
 */
import { expect, vi } from 'vitest';
import { room } from '../../supabase/tests/kit';
import type { WidgetSnapshot } from '@/settings/device/widget/snapshot';
import { createDevice } from './fake/device';
import { it, signIn } from './world';

/** A phone whose home screen shows the app's widget. */
function createHomeScreen() {
  const device = createDevice();
  const shown: (WidgetSnapshot | null)[] = [];
  device.ownModules.VelmoraWidget = {
    write: (text: string) => void shown.push(JSON.parse(text)),
    clear: () => void shown.push(null),
  };
  return { device, shown };
}

it('shows the first circle, then its goal and date, and of a feeling only what holds once it is over', async ({
  open,
}) => {
  const { device, shown } = createHomeScreen();
  await signIn(open(device));
  await expect.poll(() => shown.at(-1)?.goal).toBeTruthy();
  const written = shown.filter((snapshot) => snapshot !== null);
  // The first write already names the circle, before its goal and date are known.
  expect(written[0]).toMatchObject({ constellation: 'Kitchen table', goal: null, next: null });
  expect(written.at(-1)?.next).toMatchObject({ title: expect.any(String) });
  const lit = written[0]?.lines.find(({ glow }) => glow);
  // If no line glowed, both sides would be undefined here, and the next expectation would fail.
  expect(lit?.word).toBe(lit?.glow);
  expect(lit?.fadedWord).not.toBe(lit?.glow);
});

it('loses a circle as soon as another one is the first, and everything once nobody is signed in', async ({
  open,
  backend,
}) => {
  const { device, shown } = createHomeScreen();
  const phone = open(device);
  await signIn(phone);
  await expect.poll(() => shown.at(-1)?.goal).toBeTruthy();

  const { rows } = await backend.db.query<{ id: string }>(`select id from profiles where display_name = 'Ada'`);
  const ada = rows[0]?.id ?? '';
  const choir = await room(backend.db, 'friends', [{ id: ada }]);
  await backend.db.query(`update constellations set name = 'Choir' where id = $1`, [choir.id]);
  // An earlier date of joining makes Choir the first circle, ahead of Kitchen table.
  const earlier = `update memberships set joined_at = '2020-01-01' where constellation_id = $1`;
  await backend.db.query(earlier, [choir.id]);
  const before = shown.length;
  await phone.turnTo('background');
  await phone.turnTo('active');
  await expect.poll(() => shown.at(-1)?.constellation).toBe('Choir');
  // Only entries since `before` count: the old circle has to be cleared away, not just written
  // over.
  expect(shown.slice(before)).toContain(null);

  let answer = () => {};
  // Stays open until `answer` is called, which happens after signing out.
  const answered = new Promise<void>((resolve) => (answer = resolve));
  const { fetch } = globalThis;
  const slow = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    const response = await fetch(url, init);
    // The goals have been fetched while Ada was signed in, but reach the app only after she has
    // left.
    if (/\/goals\?/.test(String(url))) await answered;
    return response;
  });
  await phone.turnTo('background');
  await phone.turnTo('active');
  await new Promise((resolve) => setTimeout(resolve, 1_000)); // so that nothing else is still being read
  await phone.follow('velmora://you');
  await phone.press(/^Sign out/);
  await phone.see('Already have an account? Sign in');
  answer();
  // Gives the late answer time to do harm: a snapshot written now would be the last entry instead
  // of null.
  await new Promise((resolve) => setTimeout(resolve, 1_000));
  expect(shown.at(-1)).toBeNull();
  slow.mockRestore();
});
