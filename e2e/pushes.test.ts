import { build, type Rolldown } from 'vite';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import { browserBuild } from '../tools/browserBuild.mts';
import type { Messenger } from './messenger';
import { it } from './world';

declare global {
  var messenger: Messenger;
}

/** The messenger as a page, which is told the address and key of its backend like every page that one serves. */
async function messengerPage({ url, anonKey }: Backend): Promise<string> {
  const { output } = (await build({
    ...browserBuild,
    configFile: false,
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: 'e2e/messenger.tsx', output: { codeSplitting: false } } },
  })) as Rolldown.RolldownOutput;
  const config = JSON.stringify({ supabaseUrl: url, supabaseAnonKey: anonKey });
  return `<!doctype html>
    <script type="application/json" id="velmora-config">${config}</script>
    <body><script type="module">${output[0].code.replaceAll('</script', '<\\/script')}</script></body>`;
}

it("shows a message on the other one's phone, where a tap opens its room once", async ({ backend, invite }) => {
  const { db } = backend;
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people;
  const [from, to] = [await ada.signUp(), await noor.signUp()];
  await db.query(`insert into profiles (id, display_name) values ($1, 'Ada'), ($2, 'Noor')`, [from, to]);
  const { id: roomId, member } = await room(db, 'friends', [{ id: from }, { id: to }]);

  const body = await messengerPage(backend);
  for (const { page, client } of people) {
    await page.route('/messenger', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body }));
    await page.goto('/messenger');
    const { data } = await client.auth.getSession();
    expect(await page.evaluate((session) => messenger.start(session), data.session)).toBe(true);
  }

  const message = [roomId, member[from] ?? '', 'Dinner?'] as const;
  await ada.page.evaluate((written) => messenger.sendMessage(...written), message);
  await expect.poll(noor.notifications.shown).toEqual([{ title: 'Ada · Evening', body: 'Dinner?' }]);
  await noor.notifications.tap('Ada · Evening');
  expect(await noor.page.evaluate(() => messenger.taps)).toEqual([{ kind: 'message', roomId, from }]);
  expect(await noor.notifications.shown()).toEqual([]);
  expect(await ada.notifications.shown()).toEqual([]);
});
