import { createClient, type SupabaseClientOptions } from '@supabase/supabase-js';
import { join } from 'node:path';
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright';
import { expect, test } from 'vitest';
import WebSocket from 'ws';
import { startBackend, type Backend } from '../local/backend';
import { journeyChromiumOptions } from '../tools/chromium.mts';
import { keepNotifications } from './notifications';
import { watchStops } from './stops';

const PASSWORD = 'evening-light';

export type Place = { latitude: number; longitude: number };
export type Person = Awaited<ReturnType<typeof arrive>>;
type Options = { place?: Place } & Pick<
  BrowserContextOptions,
  'colorScheme' | 'locale' | 'permissions' | 'reducedMotion' | 'timezoneId' | 'viewport'
>;

/**
 * A test of the whole app, with as many people as it invites:
 *
 *     it('shows what the other one wrote', async ({ invite }) => {
 *       const [ada, noor] = await Promise.all([invite('Ada'), invite('Noor')]);
 *       await ada.page.goto('/welcome');
 *
 * Every file has a `backend` of its own. At the end of a test its people leave; it fails when something went wrong in
 * one of their windows, and leaves pictures of these in `.local/e2e` when it failed.
 */
export const it = test
  .extend('backend', { scope: 'file' }, async ({}, { onCleanup }) => {
    const backend = await startBackend({ app: 'dist/web', unpacked: true });
    onCleanup(backend.close);
    return backend;
  })
  .extend('browser', { scope: 'worker' }, async ({}, { onCleanup }) => {
    const browser = await chromium.launch(journeyChromiumOptions());
    onCleanup(() => browser.close());
    return browser;
  })
  .extend('invite', async ({ backend, browser, task }, { onCleanup }) => {
    const people: Person[] = [];
    onCleanup(async () => {
      if (task.result?.state === 'fail') {
        for (const { name, page } of people) {
          const path = join('.local', 'e2e', `${`${task.name} ${name}`.replace(/\W+/g, '-')}.png`);
          await page.screenshot({ path }).then(() => console.log(`What ${name} saw: ${path}`), console.log);
        }
      }
      await Promise.all(people.map((person) => person.leave()));
      expect(people.flatMap(({ name, faults }) => faults.map((fault) => `${name}: ${fault}`))).toEqual([]);
    });
    return async (name: string, options: Options = {}) => {
      const person = await arrive(backend, browser, name, options);
      people.push(person);
      return person;
    };
  });

/**
 * `expect.poll` for what a page only does after a while: its clock runs ahead meanwhile. The test installs the clock
 * before it opens the page.
 */
export const pollAhead = <T>(page: Page, read: () => Promise<T>) =>
  expect.poll(
    async () => {
      await page.clock.fastForward(2_000);
      return read();
    },
    { interval: 500 },
  );

/** Somebody with a phone of their own: a window of its size, a camera, a microphone and a place. */
async function arrive(backend: Backend, browser: Browser, name: string, { place, ...look }: Options) {
  const context = await browser.newContext({
    baseURL: backend.url,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    reducedMotion: 'reduce', // moving grounds, drawn without a graphics card, take half of the machine
    // The last one lets pages that a test has made, which come from no address, open sockets to this machine.
    permissions: ['camera', 'microphone', 'notifications', 'clipboard-read', 'clipboard-write', 'local-network-access'],
    ...look,
  });
  const faults: string[] = [];
  context.on('weberror', (error) => faults.push(String(error.error())));
  const page = await context.newPage();
  const notifications = await keepNotifications(page);
  const lookAtStops = watchStops(page, faults);
  const connect = (auth?: SupabaseClientOptions<'public'>['auth']) =>
    createClient(backend.url, backend.anonKey, { auth, realtime: { transport: WebSocket as never } });
  const email = `${name.toLowerCase()}-${Date.now().toString(36)}@velmora.test`;

  const person = {
    name,
    email,
    page,
    notifications,
    /** What went wrong in this person's window. A test that expects such a thing takes it out. */
    faults,
    lookAtStops,
    /** Talks to the backend as this person, without the app. */
    client: connect(),
    /** The newest code that was mailed to this person. */
    async code(): Promise<string> {
      const newest = async () => {
        const answer = await fetch(`${backend.url}/local/mail.json?to=${encodeURIComponent(email)}`);
        return ((await answer.json()) as { code: string | null }[])[0]?.code ?? '';
      };
      await expect.poll(newest, { message: `the code for ${email}` }).not.toBe('');
      return newest();
    },
    /** Signs up with the code from the mail, and answers the new person's id. */
    async signUp(): Promise<string> {
      const sent = await person.client.auth.signInWithOtp({ email });
      if (sent.error) throw sent.error;
      const { data, error } = await person.client.auth.verifyOtp({ email, token: await person.code(), type: 'email' });
      if (error || !data.user) throw error ?? new Error('the code signed nobody in');
      return data.user.id;
    },
    /** Signs up and gives a name, as after the first steps. Answers the id too. */
    async register(): Promise<string> {
      const id = await person.signUp();
      await backend.db.query('insert into profiles (id, display_name) values ($1, $2)', [id, name]);
      return id;
    },
    /** Waits until pushes reach the person's phone. */
    async reachable() {
      const phones = 'select from private.push_tokens t join auth.users u on u.id = t.user_id where u.email = $1';
      await expect.poll(async () => (await backend.db.query(phones, [email])).rows).not.toEqual([]);
    },
    /** Opens the app at a screen, signed in. The person has signed up before. */
    async open(path: string) {
      await person.signIn();
      await page.goto(path);
    },
    /** Leaves a session on the person's phone, as if they had signed in there with a password. */
    async signIn() {
      // A hash that takes a moment to check, not the tenth of a second of those that the backend makes.
      const hash = `extensions.crypt($2, extensions.gen_salt('bf', 4))`;
      await backend.db.query(`update auth.users set encrypted_password = ${hash} where email = $1`, [email, PASSWORD]);
      const kept = new Map<string, string>();
      const setItem = (name: string, value: string) => void kept.set(name, value);
      const storage = { getItem: (name: string) => kept.get(name) ?? null, setItem, removeItem: () => {} };
      const phone = connect({ storage, persistSession: true, autoRefreshToken: false });
      for (const { error } of [
        await person.client.rpc('sign_in_setup'),
        await phone.auth.signInWithPassword({ email, password: PASSWORD }),
      ]) {
        if (error) throw error;
      }
      // Written as the app's next page begins. To hand it to the browser at once would cost as much as that page.
      const leave = (entries: [string, string][]) =>
        entries.forEach(([key, value]) => localStorage.setItem(key, value));
      const script = await page.addInitScript(leave, [...kept]);
      page.once('domcontentloaded', () => void script.dispose());
    },
    async goTo(where: Place) {
      await context.grantPermissions(['geolocation']);
      await context.setGeolocation({ accuracy: 10, ...where });
    },
    async offline() {
      await context.setOffline(true);
      const isOnline = () => page.evaluate(() => fetch('/').then(Boolean, () => false));
      await expect.poll(isOnline).toBe(false); // a busy browser still lets some requests through
    },
    online: () => context.setOffline(false),
    async leave() {
      await lookAtStops();
      await person.client.removeAllChannels();
      await context.close();
    },
  };
  if (place) await person.goTo(place);
  return person;
}
