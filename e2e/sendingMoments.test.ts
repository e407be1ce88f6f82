/*
 * Tests two hard cases of the queue in which the phone keeps moments until they are sent. In the
 * first, a moment shared offline has to survive a closed app and lost answers without arriving
 * twice; in the second, signing out has to empty the queue while an upload is on its way. Both
 * judge the result from two sides: `waiting` tells what the phone still keeps, and a query on
 * sparks tells what the backend got.
 */
import { expect } from 'vitest';
import { people, room } from '../supabase/tests/kit';
import { kept } from './kept';
import { it, pollAhead, type Person } from './world';

/** What the phone still keeps of moments to be sent: the queue, and the names of files. */
const waiting = async ({ page }: Person) =>
  (await kept(page)).filter((text) => /^velmora\.outbox\.|^file:.*\.(jpg|mp4)$/.test(text));

it('sends what was shared offline to three rooms once, though the app was closed and each first answer was lost', async ({
  backend,
  invite,
}) => {
  const ada = await invite('Ada');
  const { page } = ada;
  const me = await ada.register();
  for (const friend of await people(backend.db, 'Noor', 'Sam', 'Lea')) {
    await room(backend.db, 'friends', [{ id: me }, friend]);
  }
  await ada.open('/signals');
  await page.getByRole('button', { name: 'Share a moment', exact: true }).click();
  await page.getByLabel('Write your moment').fill('The lake was warm tonight');
  await page.getByLabel('Lea', { exact: true }).waitFor();
  await ada.offline();
  await page.getByLabel('Share moment', { exact: true }).click();
  await page.getByRole('button', { name: 'Your moment is sending' }).waitFor();
  await page.goto('about:blank');

  const lost = new Set<unknown>();
  // The first request for each room is carried out and its answer thrown away, so the backend has
  // the moment while the phone sees a failure. The set remembers the room, and the next request
  // for it goes through untouched.
  await page.context().route('**/rpc/post_spark', async (route) => {
    const { p_constellation: where } = route.request().postDataJSON() as { p_constellation: string };
    if (lost.has(where)) return route.continue();
    lost.add(where);
    await route.fetch();
    await route.abort();
  });
  await ada.online();
  // Installed before the page loads, so that the app's timers run on a clock the test can wind on.
  await page.clock.install();
  await page.goto('/signals');
  await pollAhead(page, () => waiting(ada)).toEqual([]);
  const { rows } = await backend.db.query(
    `select constellation_id from sparks where body = 'The lake was warm tonight'`,
  );
  expect(rows).toHaveLength(3);
  // Three rows alone could be two in one room and none in another; comparing the sets of rooms
  // rules that out.
  expect([new Set(rows.map((row) => row.constellation_id)), lost.size]).toEqual([lost, 3]);
  await page.getByRole('button', { name: 'See your moments' }).waitFor();
});

it('leaves nothing to the next person when somebody signs out in the middle of an upload', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const ids = [await ada.register(), await noor.register()];
  const circle = await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  const { page } = ada;
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  const uploading = new Promise<void>((resolve) => {
    void page.route('**/storage/v1/object/upload/sign/moments/**', async (route) => {
      // The PUT carries the file and is held until `letGo`; the other requests to this address go
      // on at once.
      if (route.request().method() === 'PUT') {
        resolve();
        await held;
      }
      await route.continue().catch(() => {}); // the app has given it up
    });
  });
  await page.clock.install();
  await ada.open('/spark/new?kind=photo');
  await page.getByRole('button', { name: 'Take the photo' }).click();
  await page.getByLabel('Share with Everyone').click();
  await uploading;
  // This shows that `waiting` finds something here, so the empty result at the end means that it
  // was removed.
  expect((await waiting(ada)).length).toBeGreaterThan(1);
  await page.getByRole('tab', { name: /^You/ }).click();
  const question = page.getByRole('alertdialog', { name: 'Sign out?' });
  // Cancelling first has to lose nothing: the second round must meet the same question with the
  // same count.
  for (const answer of ['Cancel', 'Sign out']) {
    await page.getByRole('button', { name: /^Sign out/ }).click();
    await question.getByText("1 moment hasn't been sent yet, and would be lost.").waitFor();
    await question.getByRole('button', { name: answer }).click();
  }
  await page.waitForURL('**/welcome');
  letGo();

  // The app was not closed in between.
  await noor.client.rpc('sign_in_setup');
  await noor.client.auth.updateUser({ password: 'evening-light' });
  await page.getByRole('button', { name: 'Let’s set you up' }).click();
  await page.getByRole('button', { name: 'Already have an account? Sign in' }).click();
  await page.getByLabel('Email', { exact: true }).fill(noor.email);
  await page.getByLabel('Password', { exact: true }).fill('evening-light');
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.waitForURL('**/sky');
  for (const _ of [1, 2]) {
    await page.clock.runFor(4_000); // a round of whoever would still follow the upload
    await page.waitForTimeout(500);
  }
  // The page is still Ada's, though Noor is signed in on it now, so this reads the storage of the
  // same phone.
  expect(await waiting(ada)).toEqual([]);
  const { rows } = await backend.db.query('select from sparks where constellation_id = $1', [circle.id]);
  expect(rows).toEqual([]);
});
