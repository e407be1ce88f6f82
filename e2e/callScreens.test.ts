/*
 * Holds calls between two or three pages and checks the call screens as well as where people land
 * afterwards, which is their chat. tap finds a control by its whole name, and pictures tells from
 * the videos with a size whose camera has come through. The pages act on each other, so a step
 * waits for what one person sees before the next person moves. The last two tests start from a
 * planned time instead of a call button.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { meet, press, said, write } from './chatPage';
import { startRelay } from './relay';
import { it } from './world';

/** Presses something of a call, which has to be one control by its whole name. */
const tap = (page: Page, name: string) => page.getByLabel(name, { exact: true }).click();
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
/** How many pictures are moving on the page. */
const pictures = (page: Page) =>
  page
    .locator('video')
    .evaluateAll((all) => (all as HTMLVideoElement[]).filter(({ videoWidth }) => videoWidth > 0).length);

it('leads two people through a video call, and back to their chat', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'direct', [...people]);
  const stop = await startRelay(ada, noor);
  await noor.route(/CallStrip/, (route) => route.abort()); // as after a new build, or without a network
  await noor.goto('/people');
  await ada.goto(`/thread/${id}`);
  await press(ada, 'Video call');
  await heading(noor, 'Ada').waitFor();
  await expect.poll(() => pictures(noor)).toBe(1);
  await noor.getByText('No answer yet.').waitFor({ state: 'detached' });
  // Noor answers without her camera and gets the audio screen, though Ada called with video. Once
  // she turns it on, both pages have to show 2 pictures.
  await tap(noor, 'Audio only');
  await expect.poll(() => noor.url()).toContain('/call/audio');
  await ada.getByText('Good connection').waitFor();
  await tap(noor, 'Camera');
  await expect.poll(() => pictures(ada)).toBe(2);
  await expect.poll(() => pictures(noor)).toBe(2);

  await tap(noor, 'Open the chat. The call goes on');
  // Written while requests for CallStrip still fail, as the chat has to work without it. They are
  // let through just before the way back to the call is needed.
  await write(noor, 'One moment');
  await noor.unroute(/CallStrip/);
  await press(noor, /Tap to return to the call$/);
  await expect.poll(() => noor.url()).toContain('/call/audio');
  await tap(ada, 'End call');
  for (const page of [ada, noor]) {
    await expect.poll(() => page.url()).toContain(`/thread/${id}`);
    await said(page, /One moment/).waitFor();
  }
  stop();
});

it('keeps a circle together on one screen, by voice and with pictures', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  await Promise.all([noor, sam].map((page) => page.goto('/people')));
  await ada.goto(`/thread/${id}`);
  await press(ada, 'Voice call');
  // What is read out stands there for a moment only, and names both when they come together.
  const heard = ada.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const regions = () => [...document.querySelectorAll('[role=status]')];
        // Fits "Sam joined" as well as "Noor and Sam joined". If neither is said, the promise
        // stays open and the test runs into its time limit.
        const isSaid = () => regions().some(({ textContent }) => /\bSam\b.* joined$/.test(textContent));
        const watch = new MutationObserver(() => isSaid() && resolve());
        watch.observe(document.body, { subtree: true, childList: true, characterData: true });
      }),
  );
  for (const page of [noor, sam]) {
    await page.getByText('Group audio call · Ada is calling everyone').waitFor();
    await tap(page, 'Answer');
  }
  for (const page of [ada, noor, sam]) await page.getByText(/^3 on the call · 0\d:\d\d$/).waitFor();
  await heard;

  await tap(noor, 'Camera');
  await expect.poll(() => pictures(sam)).toBe(1);
  await ada.getByLabel('Turn my camera on').waitFor();
  await ada.getByText('Sam · camera off').waitFor();

  await tap(sam, 'Leave call');
  await ada.locator('#root').getByText('Sam left').waitFor(); // it is announced, too
  await expect.poll(() => sam.url()).toContain(`/thread/${id}`);
  // Where the second press lands, the chat has words that go out at once.
  const { x, y, width, height } = (await ada.getByLabel('Leave call', { exact: true }).boundingBox()) ?? expect.fail();
  const where = [x + width * 0.7, y + height / 2] as const;
  await ada.touchscreen.tap(...where);
  await ada.waitForTimeout(110);
  await ada.touchscreen.tap(...where);
  await expect.poll(() => noor.url()).toContain(`/thread/${id}`);
  // Without columns a row comes back as an empty object, but it is still a row, so a single text
  // sent by the second tap would fail the comparison.
  const written = await backend.db.query("select from messages where constellation_id = $1 and kind = 'text'", [id]);
  expect(written.rows).toEqual([]);
});

it('lets two people agree on a time, and meet then', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'direct', [...people]);
  for (const page of [ada, noor]) await page.goto(`/thread/${id}`);
  await ada.goto(`/call/schedule?room=${id}`);
  await press(ada, 'Tomorrow at 19:00');
  await press(ada, 'Send to Noor');
  await ada.goto(`/thread/${id}`);
  await ada.getByText('Waiting for Noor').waitFor();

  await press(noor, /^Suggest another time for the video call Tomorrow at 19:00/);
  await press(noor, 'Tomorrow');
  // 19:00 was offered and one press leads to 21:00, so this relies on the hour the form opens
  // with.
  await tap(noor, 'More hour');
  await press(noor, 'Suggest this time');
  await noor.getByText('Waiting for Ada').waitFor();
  await press(ada, /^Accept the video call Tomorrow at 21:00/);
  await noor.getByText('Waiting for Ada').waitFor({ state: 'detached' });

  for (const person of people) await person.reachable();
  // Without a where clause this moves each plan in the table to now. The sweep is then called by
  // hand instead of being waited for, after both people have been made reachable for its
  // notifications.
  await backend.db.query('update scheduled_calls set starts_at = now()');
  await backend.db.query('select private.sweep_plans()');
  for (const { notifications } of people) {
    await expect.poll(notifications.shown).toContainEqual(expect.objectContaining({ body: 'Video call now' }));
  }
  // Each of them taps the notification that bears the other's name, and both have to arrive in the
  // same call.
  await people[0].notifications.tap('Noor');
  await people[1].notifications.tap('Ada');
  for (const page of [ada, noor]) await page.getByText('Good connection').waitFor();
  await tap(ada, 'End call');
  await expect.poll(() => noor.url()).toContain(`/thread/${id}`);
});

it('makes one call of three who join a plan at once', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const { id, ids } = await meet(backend, 'friends', [...people]);
  await people[0].client.from('scheduled_calls').insert({
    constellation_id: id,
    created_by: ids[0],
    kind: 'audio',
    starts_at: new Date().toISOString(),
  });
  const pages = people.map(({ page }) => page);
  await Promise.all(pages.map((page) => page.goto(`/thread/${id}`)));
  const join = (page: Page) => page.getByRole('button', { name: /^Join the audio call/ });
  // All three buttons have to be there before the first click. dispatchEvent then skips
  // Playwright's waiting and scrolling, so the clicks fall close together. If each of them had
  // started a separate call, no page would get to 3.
  await Promise.all(pages.map((page) => join(page).waitFor()));
  await Promise.all(pages.map((page) => join(page).dispatchEvent('click')));
  for (const page of pages) await page.getByText(/^3 on the call · 0\d:\d\d$/).waitFor();
});
