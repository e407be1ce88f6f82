/*
 * Three tests of watching together: a couple with a film, a circle where only admins may control
 * it, and a shared screen during a group call. Films and their titles are answered by routes set
 * up here, so they must be in place before the app opens. What one person presses is checked in
 * the other's window, by the spoken notices, by the names of the buttons and by the time shown on
 * the stage.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { meet } from './chatPage';
import { openFilmSites } from './filmSites';
import { it, type Person } from './world';

const LINK = 'https://youtu.be/abcdefghijk';
const TITLE = 'An evening by the lake';

/** Films answer to the person, and the app learns their titles. */
async function findsFilms({ page }: Person) {
  await openFilmSites(page.context());
  const details = { ok: true, describe: true, title: TITLE, thumbnail: null, sourceName: 'YouTube' };
  await page.context().route('**/functions/v1/scan-media', (route) => route.fulfill({ json: details }));
}

/**
 * The exact match keeps "Pause" apart from "Pause for both". It has no effect on a regular
 * expression.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** What is shown is read out, too. */
const hears = (page: Page, words: string) =>
  page.getByRole('status').filter({ hasText: words }).waitFor({ state: 'attached' });

/** Where the film stands that is paused on the stage, in seconds. */
async function place(page: Page): Promise<number> {
  const text =
    (await page
      .getByText(/^\d+:\d\d$/)
      .first()
      .textContent()) ?? '';
  // "1:05" becomes 1 and 5, so 65 seconds. An empty text gives 0.
  const [minutes = 0, seconds = 0] = text.split(':').map(Number);
  return minutes * 60 + seconds;
}

/** Both have paused, and stand at the same second. */
async function standTogether(...pages: Page[]): Promise<number> {
  // The play button shows only in a paused window. Times read from a running film would differ
  // just because one was read later.
  for (const page of pages) await button(page, 'Play for both').waitFor();
  await expect
    .poll(async () => {
      const [one = 0, other = 0] = await Promise.all(pages.map(place));
      // Whole seconds are shown, so two films a moment apart, at 40.9 and 41.0, read as 40 and 41.
      // One second of difference is therefore allowed.
      return Math.abs(one - other);
    })
    .toBeLessThanOrEqual(1);
  return place(pages[0] as Page);
}

it('lets two watch a film in step, wherever they look meanwhile, and alone, and find it again', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = await Promise.all([invite('Ada'), invite('Noor')]);
  const [one, other] = await Promise.all([ada.register(), noor.register()]);
  await room(backend.db, 'couple', [{ id: one }, { id: other }]);
  await Promise.all([ada, noor].map(findsFilms));
  // Noor begins on another screen, so the invitation has to find her outside of Watch.
  await Promise.all([ada.open('/couples?place=watch'), noor.open('/lists')]);
  const [hers, theirs] = [ada.page, noor.page];

  await hers.getByRole('textbox', { name: 'Video link' }).fill(LINK);
  await button(hers, 'Play with Noor').click();
  await hears(theirs, `Ada is watching ${TITLE}. Join them`);
  await button(theirs, 'Join Ada in Watch').click();
  await hers.getByText('Noor is here too').waitFor();
  await hers.getByText("Noor isn't here right now.").first().waitFor({ state: 'detached' });

  await button(hers, 'Play for both').click();
  await hears(theirs, 'Ada pressed play');
  // Four skips of 10 seconds are why the film must stand at 40 or later below.
  for (let skips = 0; skips < 4; skips++) await button(theirs, 'Forward 10s').click();
  await hers
    .getByText(/^Noor skipped to/)
    .first()
    .waitFor();
  await button(theirs, 'React').click();
  await hers.getByText('❤️', { exact: true }).waitFor();
  await button(theirs, 'Pause for both').click();
  const first = await standTogether(hers, theirs);
  expect(first).toBeGreaterThanOrEqual(40);

  await button(theirs, 'Play for both').click();
  await button(hers, 'Pause for both').waitFor();
  await theirs.getByRole('tab', { name: 'Chat' }).click(); // looks into the chat while the film goes on
  await theirs.getByRole('tab', { name: 'Watch' }).click();
  await button(theirs, 'Pause for both').waitFor();
  await hers.goto('/couples?place=watch'); // closes the app and comes back
  await button(hers, 'Pause for both').waitFor();
  await button(theirs, 'Pause for both').click();
  // Later than the first stop, so the film went on while one looked into the chat and the other
  // loaded the page again.
  expect(await standTogether(hers, theirs)).toBeGreaterThan(first);

  await theirs.getByRole('radio', { name: 'Watch on my own' }).click();
  await button(theirs, /^Continue from/).click();
  await hers.getByText(new RegExp(`^Noor is watching ${TITLE} on their own`)).waitFor();
  // Alone, the button is called just "Pause". The film is stopped before Noor goes back to
  // watching with Ada.
  await button(theirs, 'Pause').click();
  await theirs.getByRole('radio', { name: 'Watch with Ada' }).click();
  await button(theirs, /^Continue from/).click();
  await hers.getByText('Noor is here too').waitFor();
  await hers.getByRole('tab', { name: 'History' }).click();
  await hers.getByText(/^Noor watched it on their own/).waitFor();
  await hers.getByRole('tab', { name: 'Together' }).click();
  await hers.getByText(/^You watched it together/).waitFor();
});

it('shows a circle what its admins play, and lets nobody else stop it', async ({ backend, invite }) => {
  const [ada, sam] = await Promise.all([invite('Ada'), invite('Sam')]);
  const [admin, guest] = await Promise.all([ada.register(), sam.register()]);
  const circle = await room(backend.db, 'friends', [{ id: admin }, { id: guest }]);
  // Set before anybody opens the page, so that Sam never sees it with controls of his own.
  await ada.client.rpc('set_watch_control', { p_circle: circle.id, p_mode: 'admins' });
  await Promise.all([ada, sam].map(findsFilms));
  await Promise.all([ada, sam].map((person) => person.open(`/watch/${circle.id}`)));
  await ada.page.getByText('Sam is here too').waitFor();

  await ada.page.getByRole('textbox', { name: 'Video link' }).fill(LINK);
  await button(ada.page, 'Play for everyone').last().click();
  await sam.page
    .getByText(/^Ada started/)
    .first()
    .waitFor();
  await expect.poll(() => button(ada.page, 'Play for everyone').count()).toBe(2); // on the stage, and for the next link
  // The first of the two is the one on the stage. The other belongs to the field for the next
  // link.
  await button(ada.page, 'Play for everyone').first().click();
  await sam.page.getByText('Ada pressed play').first().waitFor();
  await sam.page.getByText('Only admins can play and pause here.').first().waitFor();
  expect(await button(sam.page, 'Pause for everyone').count()).toBe(0);

  // Looked up anew on each call, because the frame may not be there yet or may have been replaced.
  const player = () => sam.page.frames().find((frame) => frame.url().includes('/embed/'));
  await expect.poll(() => player()?.evaluate('state')).toBe(1);
  await player()?.evaluate('player.pauseVideo()'); // as by a finger on the film itself
  // The pause inside Sam's own frame must be undone by the app, so the state has to come back to
  // the value it had while playing.
  await expect.poll(() => player()?.evaluate('state'), { timeout: 15_000 }).toBe(1);
  const stop = { kind: 'pause', at: 5, v: 99, by: guest, name: 'Sam' };
  const topic = `watch:${circle.id}`;
  // Goes past the page, which offers Sam no button, to show that the backend itself refuses him.
  const asked = await sam.client.rpc('relay_signal', { p_topic: topic, p_event: 'watch', p_payload: stop });
  expect(asked.error?.message).toContain('not_allowed_to_control');
  // Ada is still offered a pause, so the refused signal didn't stop her film.
  await button(ada.page, 'Pause for everyone').waitFor();
});

it('leaves a shared screen to everybody while their phones ring, and shows it to who comes back', async ({
  backend,
  invite,
}) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam'), await invite('Mia')] as const;
  const [ada, noor, sam, mia] = people.map(({ page }) => page) as [Page, Page, Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  for (const page of [ada, noor, sam]) await page.goto(`/watch/${id}`);
  await ada.getByText('Noor and Sam are here too').waitFor();
  await button(ada, 'Share my screen').dblclick(); // the second press would end it
  const seen = (page: Page) => page.getByText("Ada's screen, shared from their phone.").first();
  for (const page of [noor, sam]) await seen(page).waitFor();

  // Mia never opens the shared screen. She calls from the chat, so the ringing reaches the others
  // while they watch.
  await mia.goto(`/thread/${id}`);
  await button(mia, 'Voice call').click();
  // Sam is left out here, as his phone has to go on ringing while the next checks show that the
  // sharing lasts.
  for (const page of [ada, noor]) {
    await page.getByText('Group audio call · Mia is calling everyone').waitFor();
    await button(page, 'Decline').click();
  }
  await sam.getByText('Group audio call · Mia is calling everyone').waitFor();
  await seen(noor).waitFor();
  await ada
    .getByText(/^Noor and Sam see your screen/)
    .first()
    .waitFor();

  // Answering takes Sam away from the screen: the line in Ada's window goes from "Noor and Sam
  // see" to "Noor sees".
  await button(sam, 'Answer').click();
  await ada
    .getByText(/^Noor sees your screen/)
    .first()
    .waitFor();
  await button(sam, 'Leave call').click();
  await sam.goto(`/watch/${id}`);
  // Ada hasn't pressed anything since, so her sharing must have outlasted the call and be offered
  // to Sam again.
  await seen(sam).waitFor();
});
