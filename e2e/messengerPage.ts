/*
 * Puts the app's messaging modules on a page without screens and drives them through the global
 * messenger object. Opening the page signs the person in, resuming makes them the owner of what is
 * kept there, and a chat is opened after both.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import type { Messenger } from './messenger';
import { ownPage } from './ownPage';
import type { Person } from './world';

declare global {
  var messenger: Messenger;
}

/** Signs somebody in on a page with the messenger. Answers whether pushes arrive there from now on. */
export async function openMessenger(backend: Backend, { client, page }: Person, window = page): Promise<boolean> {
  const body = await ownPage('e2e/messenger.tsx', backend);
  await window.route('/messenger', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body }));
  await window.goto('/messenger');
  // A client that isn't signed in gives null here, and start then answers false without rendering
  // anything.
  const { data } = await client.auth.getSession();
  return window.evaluate((session) => messenger.start(session), data.session);
}

/** Two people in a room, each signed in on a page with the messenger. */
export async function meet(backend: Backend, people: [Person, Person]) {
  const ids = await Promise.all([people[0].register(), people[1].register()]);
  const { id, member } = await room(backend.db, 'friends', [{ id: ids[0] }, { id: ids[1] }]);
  const places = ids.map((userId) => ({ userId, place: { id, memberId: member[userId] ?? '' } }));
  await Promise.all(
    people.map(async (person, at) => {
      // The page has to be loaded first: the global messenger exists only once its script has run.
      await openMessenger(backend, person);
      await person.page.evaluate((userId) => messenger.resume(userId), ids[at] ?? '');
    }),
  );
  return places as [(typeof places)[0], (typeof places)[0]];
}

export async function openChat(page: Page, where: { id: string; memberId: string }) {
  await page.evaluate((place) => messenger.openChat(place), where);
  // The chat is null until its first render has taken effect, so the poll may begin with
  // undefined.
  await expect.poll(() => page.evaluate(() => messenger.chat?.served)).toBe(true);
}

export const bodies = (page: Page) => page.evaluate(() => messenger.chat?.messages.map(({ body }) => body));
