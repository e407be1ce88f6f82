import { createClient } from '@supabase/supabase-js';
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright';
import WebSocket from 'ws';
import { startBackend, type Backend } from '../local/backend';
import { chromiumPath } from '../tools/chromium.mts';

export type Place = { latitude: number; longitude: number };
export type Person = Awaited<ReturnType<World['person']>>;
export type World = Awaited<ReturnType<typeof openWorld>>;

/** The whole app for one test file: a backend of its own, and a browser in which several people live. */
export async function openWorld() {
  const backend = await startBackend({ app: 'dist/web' });
  const browser = await chromium.launch({
    executablePath: chromiumPath(),
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  });
  return {
    backend,
    browser,
    person: (name: string, options: PersonOptions = {}) => invite(backend, browser, name, options),
    async close() {
      await browser.close();
      await backend.close();
    },
  };
}

type PersonOptions = { place?: Place } & Pick<BrowserContextOptions, 'colorScheme' | 'reducedMotion' | 'viewport'>;

/** Somebody with a phone of their own: a window of its size, a camera, a microphone and a place. */
async function invite(backend: Backend, browser: Browser, name: string, { place, ...look }: PersonOptions) {
  const context = await browser.newContext({
    baseURL: backend.url,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    permissions: ['camera', 'microphone', 'notifications', 'clipboard-read', 'clipboard-write'],
    ...look,
  });
  const faults: string[] = [];
  context.on('weberror', (error) => faults.push(String(error.error())));
  const page: Page = await context.newPage();
  const email = `${name.toLowerCase()}-${Date.now().toString(36)}@velmora.test`;

  const person = {
    name,
    email,
    page,
    /** What went wrong in this person's window; a test ends by expecting none. */
    faults,
    /** Talks to the backend as this person, without the app. */
    client: createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } }),
    /** The newest code that was mailed to this person. */
    async code(): Promise<string> {
      for (let tries = 0; tries < 50; tries++) {
        const answer = await fetch(`${backend.url}/local/mail.json?to=${encodeURIComponent(email)}`);
        const [newest] = (await answer.json()) as { code: string | null }[];
        if (newest?.code) return newest.code;
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
      throw new Error(`no code came for ${email}`);
    },
    /** Signs up with the code from the mail, and answers the new person's id. */
    async signUp(): Promise<string> {
      const sent = await person.client.auth.signInWithOtp({ email });
      if (sent.error) throw sent.error;
      const { data, error } = await person.client.auth.verifyOtp({ email, token: await person.code(), type: 'email' });
      if (error || !data.user) throw error ?? new Error('the code signed nobody in');
      return data.user.id;
    },
    async goTo(where: Place) {
      await context.grantPermissions(['geolocation']);
      await context.setGeolocation({ accuracy: 10, ...where });
    },
    offline: () => context.setOffline(true),
    online: () => context.setOffline(false),
    async leave() {
      await person.client.removeAllChannels();
      await context.close();
    },
  };
  if (place) await person.goTo(place);
  return person;
}
