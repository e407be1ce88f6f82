import type { Page } from 'playwright';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import type { Person } from './world';

/** People who share a room, each with the app open. */
export async function meet(
  backend: Backend,
  kind: 'direct' | 'friends' | 'family' | 'couple',
  people: [Person, ...Person[]],
) {
  const join = async (person: Person) => ({ id: await person.register() });
  const [first, ...others] = people;
  const ids = [await join(first), ...(await Promise.all(others.map(join)))] as const;
  const shared = await room(backend.db, kind, [...ids]);
  await Promise.all(people.map((person) => person.signIn()));
  return { id: shared.id, member: ids.map(({ id }) => shared.member[id] ?? ''), ids: ids.map(({ id }) => id) };
}

/** A message as it is read out: who says what, when, and how far it has come. */
export const said = (page: Page, words: RegExp) => page.getByRole('group', { name: words });
export const field = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true });

export async function write(page: Page, text: string) {
  await field(page).fill(text);
  await page.getByRole('button', { name: 'Send', exact: true }).click();
}

/** Presses a button of the screen in front. */
export async function press(page: Page, name: string | RegExp): Promise<void> {
  const button = page.getByRole('button', { name }).last();
  // One that was found on a screen just before the next one covered it can't be pressed any more, and is looked for anew.
  await button.click({ trial: true, timeout: 10_000 }).catch(() => {});
  await button.click();
}
