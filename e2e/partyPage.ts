/*
 * Holds the moves that the party game tests share: finding things on a page by role or text, and
 * bringing three players into a running game. circle comes first and leaves Ada's page at the
 * games; once a test has opened a game there, begin takes the same pages and answers the id that
 * hurry needs. hears waits only for the status to be attached, since words meant to be read out
 * needn't be visible.
 */
import type { Page } from 'playwright';
import type { Backend } from '../local/backend';
import { meet, press } from './chatPage';
import type { Person } from './world';

export const says = (page: Page, words: string | RegExp) => page.getByText(words).first().waitFor();
/** Waits until it is read out. */
export const hears = (page: Page, words: string) =>
  page.getByRole('status').filter({ hasText: words }).waitFor({ state: 'attached' });
export const choose = (page: Page, name: string | RegExp) => page.getByRole('radio', { name }).first().click();
export const pick = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
export const write = (page: Page, field: string, words: string) =>
  page.getByRole('textbox', { name: field, exact: true }).fill(words);
/**
 * Answers when the slowest page is done, or fails with the first that fails.
 */
export const all = (pages: readonly Page[], what: (page: Page) => Promise<unknown>) => Promise.all(pages.map(what));

type Invite = (name: string) => Promise<Person>;

/** Three in a circle, the first of them in its games. */
export async function circle(backend: Backend, invite: Invite) {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const { id } = await meet(backend, 'friends', [...people]);
  const pages = people.map(({ page }) => page) as [Page, Page, Page];
  await pages[0].goto(`/games/${id}`);
  return pages;
}

/** Takes the others into the game that the first has just opened, and starts it. Answers its id. */
export async function begin([host, ...others]: readonly [Page, ...Page[]]) {
  await host.waitForURL('**/games/play/**');
  const { pathname } = new URL(host.url());
  // In turn, so that the order of joining is the order of the pages.
  for (const page of others) {
    await page.goto(pathname);
    await press(page, 'Join');
  }
  await says(host, 'Start when everyone is in.');
  await press(host, 'Start the game');
  return pathname.split('/').at(-1) ?? '';
}

/** Lets the current stage end in `seconds`. */
export const hurry = (backend: Backend, game: string, seconds = 0) =>
  backend.db.query(
    `update circle_games
     set round_at = round_at - (deadline - now() - make_interval(secs => $2)), deadline = now() + make_interval(secs => $2),
       status = status -- or nobody is told
     where id = $1`,
    [game, seconds],
  );

export async function leave(page: Page) {
  // Asks first; the press after it confirms, and only then is the player out.
  await press(page, 'Leave the game');
  await press(page, 'Leave game');
}
