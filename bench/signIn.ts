/*
 * Signs sample people in by two ways that share the same address and password: `signIn` fills in
 * the app's form in a browser page, and `signedInClient` asks the backend directly and answers the
 * client with its session.
 */
import { createClient } from '@supabase/supabase-js';
import type { Page } from 'playwright';
import WebSocket from 'ws';
import type { Backend } from '../local/backend';

type SamplePerson = 'ada' | 'noor';

const PASSWORD = 'evening-light';
const emailOf = (name: SamplePerson) => `${name}@velmora.test`;

/** Signs a sample person in, on the home tab. */
export async function signIn(page: Page, url: string, name: SamplePerson): Promise<void> {
  await page.goto(`${url}/email`);
  await page.getByRole('textbox', { name: 'Email' }).fill(emailOf(name));
  await page.getByRole('textbox', { name: 'Password' }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  // Callers may open other pages right after this, so it waits until the app has left the form.
  await page.waitForURL('**/sky');
}

/** Signs a sample person in without the app. */
export async function signedInClient({ url, anonKey }: Backend, name: SamplePerson) {
  const client = createClient(url, anonKey, { realtime: { transport: WebSocket as never } });
  const { data, error } = await client.auth.signInWithPassword({ email: emailOf(name), password: PASSWORD });
  if (error) throw error;
  return { client, session: data.session };
}
