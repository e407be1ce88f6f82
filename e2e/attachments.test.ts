/*
 * Drives the phone's file code inside real browser pages and judges it from outside. `open` serves
 * each person a page that carries the bundle and hands it their session; after that the tests
 * reach the code through `page.evaluate` and the global `phone`. Items made on one page are sent
 * from there, and the message that comes back is given to the other page, which fetches the file.
 * Both pages answer with a hash, so the comparison needs no bytes to leave them.
 */
import { readFile } from 'node:fs/promises';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import type { Phone } from './attachments';
import { ownPage } from './ownPage';
import { it, type Person } from './world';

/**
 * Types the callbacks of `page.evaluate`: they are written here but run in the page, where the
 * bundle sets this global. The test process itself has no `phone`.
 */
declare global {
  var phone: Phone;
}

async function open(backend: Backend, ...people: Person[]) {
  const body = await ownPage('e2e/attachments.ts', backend);
  for (const { client, page } of people) {
    // The route has to stand before `goto`, or the request would go past it.
    await page.route('/phone', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body }));
    await page.goto('/phone');
    const { data } = await client.auth.getSession();
    if (data.session) await page.evaluate((session) => phone.signIn(session), data.session);
  }
}

it('brings files to the other one whole, sent by the phone’s own service or by the app', async ({
  backend,
  invite,
}) => {
  // Both register before `open`, which looks for a session once; a page opened earlier would stay
  // signed out.
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = [await ada.register(), await noor.register()];
  const { id: roomId, member } = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  await open(backend, ada, noor);

  const picture = `data:image/webp;base64,${await readFile('assets/images/welcome/curls.webp', 'base64')}`;
  const picked = await ada.page.evaluate((uri) => phone.pick(uri), picture);
  expect(picked.map(({ kind }) => kind)).toEqual(['photo', 'voice', 'file', 'video']);
  // The list must match exactly, so the PDF that `pick` writes to the cache has to be gone from
  // there once it is kept.
  const cached = await ada.page.evaluate(() => phone.files.list(phone.files.cache));
  expect(cached).toEqual([expect.stringContaining('.mp4')]); // the film, which the chat deletes once it is compressed

  for (const byService of [true, false]) {
    for (const one of picked) {
      // A new id for each sending, since it names both the message and its path; with the old one
      // the second round would meet the first.
      const item = { ...one, localId: crypto.randomUUID() };
      const args = [`${roomId}/${from}`, member[from] ?? '', item, byService] as const;
      const message = await ada.page.evaluate((sent) => phone.send(...sent), args);
      expect(message).toMatchObject({ id: item.localId, kind: item.kind, durationMs: item.durationMs ?? null });
      const isShownSmall = item.kind === 'photo' || item.kind === 'video';
      expect(message.thumbPath).toBe(isShownSmall ? `${message.mediaPath}.thumb.jpg` : null);
      const print = await ada.page.evaluate((sent) => phone.printOf(sent), item);
      expect(await noor.page.evaluate((received) => phone.printOfReceived(received), message)).toBe(print);
    }
  }
});

it('refuses a document for a place that lies across two of its pieces, and an empty one', async ({
  backend,
  invite,
}) => {
  const ada = await invite('Ada');
  await open(backend, ada);
  const answers = await ada.page.evaluate(async () => {
    const file = `${phone.files.cache}notes.txt`;
    const found = [];
    // 4 MiB are 4,194,304 characters here, so the filler leaves "GPSL" before that border and
    // "atitude" behind it. The plain word "latitude" is cut at the same place and has to pass.
    for (const text of [`${'x'.repeat(4_194_300)}GPSLatitude`, `${'x'.repeat(4_194_300)}latitude`, '']) {
      await phone.files.write(file, text);
      // `String` turns a refusal into text, which can leave the page and lets the loop go on to
      // the next document.
      found.push(await phone.assertDocumentSendable(file, text.length).then(() => 'sent', String));
    }
    return found;
  });
  expect(answers).toEqual([
    expect.stringContaining('This file has a location inside it'),
    'sent',
    expect.stringContaining('That file is empty'),
  ]);
});
