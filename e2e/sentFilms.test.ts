/*
 * Tests how a film, and then a whole screen, gets from one phone to two others in the same circle.
 * `meet` brings three people to Watch with a fixed answer for the link check, and the test goes
 * through page, player and screen in turn. Each stage builds on the one before: Ada sends her
 * player only once the film plays there, and shares her screen only after that sending has
 * stopped. What the phones show is read from the video elements inside their frames, not just from
 * the words around them.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import { openFilmSites } from './filmSites';
import { it, type Person } from './world';

const SITE = 'https://films.example/several';

/** Three who have the same circle's Watch open. */
async function meet(backend: Backend, people: readonly [Person, Person, Person]) {
  const [ada, noor, sam] = await Promise.all(people.map((person) => person.register()));
  const { id } = await room(backend.db, 'friends', [{ id: ada ?? '' }, { id: noor ?? '' }, { id: sam ?? '' }]);
  await Promise.all(
    people.map(async (person) => {
      const context = person.page.context();
      await openFilmSites(context);
      const found = { ok: false, message: 'That is a page.', page: true, title: 'Several films' };
      // Set before the screen opens, so that no link check of this browser gets past it.
      await context.route('**/functions/v1/scan-media', (route) => route.fulfill({ json: found }));
      await person.open(`/watch/${id}`);
    }),
  );
  // Waiting on all three pages keeps a film from being started while somebody is still on the way
  // in.
  for (const { page } of people) await page.getByText(/ are here too$/).waitFor();
}

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** The film of the page, in the frame of its player. */
const film = (page: Page) => page.frame({ url: 'https://player.example/film' });
/**
 * True only for a video that runs. A paused or missing video gives false and a missing frame
 * undefined, so polls for either answer go on until the frame is there.
 */
const plays = (page: Page) => film(page)?.evaluate(() => document.querySelector('video')?.paused === false);
/** How wide the picture is that comes from another phone. */
const picture = (page: Page) =>
  page
    .frames()
    .find((frame) => frame.url().endsWith('/frame'))
    ?.evaluate(() => document.querySelector('video')?.videoWidth);

it('sends the film of a page, and a screen, to those whose phones don’t play it, who play and pause from there', async ({
  backend,
  invite,
}) => {
  const people = await Promise.all([invite('Ada'), invite('Noor'), invite('Sam')]);
  await meet(backend, people);
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  await ada.getByRole('textbox', { name: 'Video link' }).fill(SITE);
  await button(ada, 'Play for everyone').click();
  await noor.getByText('Someone opened a page from films.example. Open it here?').waitFor();
  await button(noor, 'Open page').click();
  await noor
    .getByText(/^Playing from the page/)
    .first()
    .waitFor();
  // `play` answers with a promise of nothing. Turning that into true lets the poll tell success
  // from the undefined of a frame or video that isn't there yet, for which it tries again.
  await expect
    .poll(() =>
      film(ada)?.evaluate(() =>
        document
          .querySelector('video')
          ?.play()
          .then(() => true),
      ),
    )
    .toBe(true);
  await noor.getByText('Ada pressed play').first().waitFor();
  await expect.poll(() => plays(noor)).toBe(true);

  await button(sam, 'Not playing here? Ask them to send theirs').click();
  await ada.getByText("Sam can't play this on their phone.").first().waitFor();
  await button(ada, 'Send my player to everyone').click();
  await ada
    .getByText(/^Noor and Sam see your player|^Sam and Noor see your player/)
    .first()
    .waitFor();
  // A video has width 0 until its stream has brought a picture, so 160 can't be read before one
  // has come through.
  for (const page of [noor, sam]) await expect.poll(() => picture(page)).toBe(160);

  await button(sam, 'Pause for everyone').click();
  await expect.poll(() => plays(ada)).toBe(false);
  await button(sam, 'Stop').click();
  // Sam's stop counts for Sam alone, so Noor has to be left as the one who sees it.
  await ada
    .getByText(/^Noor sees your player/)
    .first()
    .waitFor();
  await button(ada, 'Stop sending').click();
  await noor.getByText('Ada stopped sending their player.').first().waitFor();
  await expect.poll(() => film(noor)?.url()).toBeTruthy(); // her own page is back

  // Then another film, which Ada shows together with the rest of her screen.
  await ada.getByRole('textbox', { name: 'Video link' }).fill('https://youtu.be/abcdefghijk');
  await button(ada, 'Play for everyone').click();
  await noor
    .getByText(/^Ada started/)
    .first()
    .waitFor();
  await button(noor, 'Not playing here? Ask them to send theirs').click();
  // Keeps the streams that the page is given, as the test needs a track of theirs later. This has
  // to be in place before the share button is pressed. The browser's method is bound to its object
  // because it throws when called without it.
  const captured = await ada.evaluateHandle(() => {
    const devices = navigator.mediaDevices;
    const open = devices.getDisplayMedia.bind(devices);
    const streams: MediaStream[] = [];
    devices.getDisplayMedia = async (options) => {
      const stream = await open(options);
      streams.push(stream);
      return stream;
    };
    return streams;
  });
  await button(ada, 'Share my screen with everyone').click();
  for (const page of [noor, sam]) await expect.poll(() => picture(page)).toBeGreaterThan(0);
  await button(noor, 'Play for Ada').click();
  await ada.getByText('Noor pressed play').first().waitFor();
  // Tells the page that the track has ended, as the browser does when somebody stops sharing from
  // its own controls.
  await captured.evaluate((streams) => streams[0]?.getTracks()[0]?.dispatchEvent(new Event('ended')));
  for (const page of [noor, sam]) await page.getByText(/^Ada stopped/).waitFor();

  // From here on Sam's browser refuses as it does when a person says no, and the page has to
  // answer with advice.
  await sam.evaluate(() => {
    navigator.mediaDevices.getDisplayMedia = () => Promise.reject(new DOMException('No.', 'NotAllowedError'));
  });
  await button(sam, 'Share my screen').first().click();
  await sam.getByText("Your screen wasn't shared. Try again, and allow it when Android asks.").first().waitFor();
});
