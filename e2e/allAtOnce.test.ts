/*
 * Plays through one long evening for three people: Ada and Noor are a couple, and Sam, a friend,
 * keeps calling Ada. Each part brings Ada into the middle of something, runs `call`, and then
 * checks what has become of it. The parts run in order on the same pages, and later ones count on
 * what earlier ones left.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { meet, press, said, write } from './chatPage';
import { openFilmSites } from './filmSites';
import { it } from './world';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();

it('lets a call in over whatever somebody does, and then gives that back', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id: us, ids } = await meet(backend, 'couple', [people[0], people[1]]);
  const friend = await people[2].register();
  const chat = await room(backend.db, 'direct', [{ id: ids[0] ?? '' }, { id: friend }]);
  for (const page of [ada, noor]) await openFilmSites(page.context());
  await people[2].open(`/thread/${chat.id}`);

  /** Sam calls, and Ada has other things to do. */
  async function call() {
    await press(sam, 'Voice call');
    await button(ada, 'Decline').click(); // nothing lies over it
    // Sam's button coming back shows that the call is over for him too, so that `call` can be made
    // again.
    await button(sam, 'Voice call').waitFor();
  }

  await ada.goto(`/thread/${chat.id}`);
  await write(ada, 'Later?');
  // The delay holds the button down for six seconds, and letting go ends the recording.
  await button(ada, 'Record a voice note').click({ delay: 6_000 });
  await button(ada, 'Play voice message').click();
  await button(ada, 'Pause voice message').waitFor();
  await call();
  // The note was playing, so the return of the play button shows that the call has paused it.
  await button(ada, 'Play voice message').waitFor();
  await button(ada, 'Record a voice note').dispatchEvent('click'); // as a screen reader starts it
  await button(ada, 'Cancel recording').waitFor();
  await call();
  await button(ada, 'Record a voice note').waitFor();
  // The two are the text and the first voice note; a third would be the recording that the call
  // cut off.
  expect(await said(ada, /^You: /).count()).toBe(2); // half a sentence is not sent
  await ada.getByText('Later?', { exact: true }).click();
  await button(ada, 'Copy').waitFor();
  await call();
  // The menu opened before the call must still be there and work.
  await button(ada, 'Copy').click();
  await said(ada, /Later/).waitFor();

  const { data: game } = await people[0].client.rpc('start_game', { p_constellation: us, p_kind: 'tictactoe' });
  for (const page of [ada, noor]) await page.goto(`/couples/game/${game}`);
  await press(ada, /^Voice/);
  await press(noor, /^Voice/);
  await button(ada, 'Voice, live with 2').waitFor();
  await call();
  await ada.getByText('Voice stopped for your call.').first().waitFor();
  // Voice does not come back by itself after a call: Ada joins again, and Noor's count of 2 proves
  // it.
  await press(ada, /^Voice/);
  await button(noor, 'Voice, live with 2').waitFor();

  for (const page of [ada, noor]) await page.goto('/couples?place=watch');
  await ada.getByText('Noor is here too').waitFor();
  await ada.getByRole('textbox', { name: 'Video link' }).fill('https://youtu.be/abcdefghijk');
  await press(ada, 'Play with Noor');
  await press(noor, 'Play for both');
  await button(ada, 'Pause for both').waitFor();
  await call();
  // The button offers to pause, so the film is playing for Ada again without a press of hers.
  await button(ada, 'Pause for both').waitFor();
  expect(await button(noor, 'Pause for both').count()).toBe(1); // for her it never stopped
});
