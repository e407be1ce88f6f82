/*
 * Fills two rooms with 10,000 messages each, straight in the database, and compares the frames
 * shown while each is scrolled up. `filled` prepares a room and answers a step that opens and
 * scrolls it; `byTurns` runs the two steps in alternation, on the one signed-in page. Signing in
 * has to come before `filled`, since the upload takes its token from that page's localStorage.
 */
import { readFile } from 'node:fs/promises';
import { chromium } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import { framesShown } from '../pages/frames';
import type { Measure } from '../run';
import { signIn } from '../signIn';
import { byTurns } from '../timing';
import { whenShown } from '../whenShown';

const ROUNDS = 3;
const SCROLLS_MS = 3_000;
const COUNT = 10_000;
/** How much slower than this machine a phone is. */
const SLOWER = 4;

/** Scrolling up a long chat in which every fourth message is a photo, against one of texts. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const { db } = backend;
  // The order by name is what puts Ada first and Noor second in the destructuring below.
  const named = `select id from profiles where display_name = any('{Ada,Noor}') order by display_name`;
  const [ada, noor] = (await db.query<{ id: string }>(named)).rows;
  if (!ada || !noor) throw new Error('The sample people are gone');
  const browser = await chromium.launch(chromiumOptions());
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
  await page.addInitScript('globalThis.__name = (made) => made'); // what runs this file marks functions with it
  await signIn(page, backend.url, 'ada');

  const filled = async (name: string, photos: number) => {
    const { id, member } = await room(db, 'friends', [ada, noor]);
    const path = `${id}/${ada.id}/photo.webp`;
    await page.evaluate(
      async ([to, picture]) => {
        const [key = ''] = Object.keys(localStorage).filter((each) => each.endsWith('-auth-token'));
        const { access_token: token } = JSON.parse(localStorage.getItem(key) ?? '{}');
        const body = await (await fetch(`data:image/webp;base64,${picture}`)).blob();
        await fetch(`/storage/v1/object/media/${to}`, {
          method: 'POST',
          headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'image/webp' },
          body,
        });
      },
      [path, await readFile('assets/images/welcome/curls.webp', 'base64')] as const,
    );
    // With `photos` at 1, the messages 4, 8, 12 and so on are photos, 2,500 in all, sharing the
    // one uploaded picture; with 0 no remainder is small enough, so all are texts. Message 10,000
    // is dated now and message 1 is 9,999 minutes older, which is why the memberships are moved
    // back to before them.
    await db.exec(`
      set session_replication_role = replica; -- no triggers
      update memberships set joined_at = '2000-01-01' where constellation_id = '${id}';
      insert into messages (constellation_id, sender_member_id, sender_user_id, kind, body, media_path, created_at)
        select '${id}', '${member[ada.id]}', '${ada.id}',
          case when n % 4 < ${photos} then 'photo' else 'text' end, '${name} ' || n,
          case when n % 4 < ${photos} then '${path}' end, now() - (${COUNT} - n) * interval '1 minute'
        from generate_series(1, ${COUNT}) n;
      set session_replication_role = origin;
      analyze messages`);
    return async () => {
      await page.goto(`${backend.url}/thread/${id}`);
      // The last message but one is waited for, because 9,999 leaves 3 when divided by 4 and so is
      // a text in both rooms, while 10,000 is a photo in one of them.
      await whenShown(page, `${name} ${COUNT - 1}`);
      const devtools = await page.context().newCDPSession(page);
      // Slowed only once the chat is there, so that loading it runs at full speed.
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
      await page.mouse.move(200, 400);
      // Not awaited yet: the page has to count its frames while the wheel below is turning.
      const frames = page.evaluate(framesShown, SCROLLS_MS);
      const end = Date.now() + SCROLLS_MS;
      while (Date.now() < end) await page.mouse.wheel(0, -160);
      const shown = await frames;
      // Both steps share the page, so the next one must find it at its usual speed.
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
      await devtools.detach();
      return shown;
    };
  };
  const [withPhotos, texts] = await byTurns(ROUNDS, [await filled('Photos', 1), await filled('Texts', 0)]);
  add({
    name: 'Frames while a chat with photos scrolls up, on a slow phone',
    ours: withPhotos,
    against: 'with texts alone',
    theirs: texts,
    unit: 'per second',
  });
  await browser.close();
  await backend.close();
};
