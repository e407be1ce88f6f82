/*
 * Puts people into windows that run just the calling code of e2e/caller.tsx, served at /caller, so
 * that a test can drive calls through the global caller without the app's screens.
 */
import type { Page } from 'playwright';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import type { Caller } from './caller';
import { ownPage } from './ownPage';
import type { Person } from './world';

declare global {
  var caller: Caller;
}

/** Opens a window in which somebody can call and be called. */
export async function openCaller(
  backend: Pick<Backend, 'url' | 'anonKey'>,
  person: Pick<Person, 'name' | 'client' | 'page'>,
  window = person.page,
  entry = 'e2e/caller.tsx',
): Promise<Page> {
  const page = await ownPage(entry, backend);
  // caller.start reads document.title as the name of whoever calls, so the person's name travels
  // in the page's title.
  const body = page.replace('<body>', `<title>${person.name}</title><body>`);
  await window.route('/caller', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body }));
  await window.goto('/caller');
  const { data } = await person.client.auth.getSession();
  await window.evaluate((session) => caller.start(session), data.session);
  // Needs a person who already has a room, which is why meetToCall makes the room first: with an
  // empty list this waits until it times out.
  await window.waitForFunction(() => caller.rooms().length > 0);
  return window;
}

/** People who share a room, each with a window that takes calls. */
export async function meetToCall(backend: Backend, kind: 'direct' | 'friends', people: [Person, ...Person[]]) {
  const ids: string[] = [];
  for (const person of people) ids.push(await person.register());
  const [first = '', ...others] = ids;
  const shared = await room(backend.db, kind, [{ id: first }, ...others.map((id) => ({ id }))]);
  await Promise.all(people.map((person) => openCaller(backend, person)));
  return { ...shared, ids };
}
