/*
 * Measures chats in two ways: with the app's engine alone in a bare page for each person, and with
 * the whole app in windows of their own. Rooms of 50,000 and 100 messages are written straight
 * into the database, then opening, paging back, exporting and sending are timed in them. The trips
 * of a text are held against a plain insert and its feed, which shows what the app itself adds.
 * Noor's openings come first, and the later steps build on the rooms being open.
 */
import { randomUUID } from 'node:crypto';
import { type Browser, chromium } from 'playwright';
import { ownPage } from '../../e2e/ownPage';
import { startBackend, type Backend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Chats, Place } from '../pages/chats';
import type { Measure } from '../run';
import { signedInClient, signIn } from '../signIn';
import { soon } from '../soon';
import { byTurns, median } from '../timing';
import { whenShown } from '../whenShown';

declare global {
  var chats: Chats;
}

const ROUNDS = 40;
const PAGES = 30;

/** What the app adds to a text on its way to somebody else, and that a long chat costs no more. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const body = await ownPage('bench/pages/chats.ts', backend);
  const [ada, noor] = [await arrive(backend, browser, body, 'ada'), await arrive(backend, browser, body, 'noor')];
  const [long, short] = [await filled(50_000), await filled(100)];

  /** A room with so many messages, as each of the two is in it. */
  async function filled(count: number): Promise<[Place, Place]> {
    const { id, member } = await room(backend.db, 'friends', [ada, noor]);
    const [hers, his] = [member[ada.id] ?? '', member[noor.id] ?? ''];
    // The replica role keeps ordinary triggers from running for each inserted row, and origin
    // brings them back. Message n is dated count - n minutes ago: of 100, the first is 99 minutes
    // old and the last is from now. The long room reaches back some 35 days, so joined_at is moved
    // to long before its oldest message. The final analyze gives the query planner fresh figures
    // after so large an insert.
    await backend.db.exec(`
      set session_replication_role = replica; -- no triggers
      insert into public.messages (constellation_id, sender_member_id, sender_user_id, body, created_at)
        select '${id}', '${hers}', '${ada.id}', 'Message ' || n, now() - (${count} - n) * interval '1 minute'
        from generate_series(1, ${count}) n;
      set session_replication_role = origin;
      update public.memberships set joined_at = '2000-01-01' where constellation_id = '${id}';
      analyze public.messages`);
    return [
      { id, memberId: hers },
      { id, memberId: his },
    ];
  }

  const openIn = ({ page }: typeof ada, place: Place) => page.evaluate((where) => chats.open(where), place);
  const [longOpening, shortOpening] = await byTurns(ROUNDS, [
    () => openIn(noor, long[1]),
    () => openIn(noor, short[1]),
  ]);
  const against = 'in one of 100';
  add({ name: 'Opening a chat of 50,000 messages', ours: longOpening, against, theirs: shortOpening, unit: 'ms' });

  const pages = await noor.page.evaluate((where) => chats.readAll(where), long[1]);
  // The times come in the order of reading, so the first 30 are the pages nearest the start and
  // the last 30 those deepest in the chat. With fewer than 60 pages the two samples would overlap.
  const [far, near] = [median(pages.slice(-PAGES)), median(pages.slice(0, PAGES))];
  add({ name: 'An older page at its far end', ours: far, against: 'one of the first', theirs: near, unit: 'ms' });

  const exports: [number, number][] = [];
  for (let i = 0; i < 5; i++) exports.push(await noor.page.evaluate((where) => chats.export(where), long[1]));
  // Each export gives a pair, the time for reading and the time for everything. The two medians
  // are taken apart and may come from different runs.
  const [read, done] = [median(exports.map(([ms]) => ms)), median(exports.map(([, ms]) => ms))];
  add({ name: 'Exporting 20,000 messages', ours: done, against: 'only reading them', theirs: read, unit: 'ms' });

  /** The milliseconds that a text of hers is on its way to him. */
  async function trip([hers, his]: [Place, Place], send: 'send' | 'insert', hear: 'arrival' | 'telling') {
    // A new text for each trip, so that the listener cannot take one from an earlier round for
    // this one.
    const text = randomUUID();
    // Started but not awaited, so that noor's page is already listening when the text is sent. The
    // result is the moment of hearing, from which the moment of sending is taken off below.
    const heard = noor.page.evaluate(([how, where, what]) => chats[how](where, what), [hear, his, text] as const);
    const sent = await ada.page.evaluate(([how, where, what]) => chats[how](where, what), [send, hers, text] as const);
    return (await soon(`a text by ${hear}`, heard)) - sent;
  }
  // Noor has opened both rooms in the rounds above; ada has opened neither yet, and she sends in
  // both.
  await Promise.all([openIn(ada, long[0]), openIn(ada, short[0])]);
  // Only the short room is followed, as it is the only one in which the trips use the plain insert
  // and its feed.
  await noor.page.evaluate((where) => chats.follow(where), short[1]);
  const [toLong, toShort, bare] = await byTurns(ROUNDS, [
    () => trip(long, 'send', 'arrival'),
    () => trip(short, 'send', 'arrival'),
    () => trip(short, 'insert', 'telling'),
  ]);
  add({ name: 'A text until a chat of 50,000 holds it', ours: toLong, against, theirs: toShort, unit: 'ms' });
  const alone = { against: 'the insert and the feed alone', theirs: bare };
  add({ name: 'A text until the other one has it', ours: toShort, ...alone, unit: 'ms' });

  /** The milliseconds from her press of Send until he can see the text. */
  async function sight() {
    const text = randomUUID();
    await hers.getByRole('textbox', { name: 'Message', exact: true }).fill(text);
    // The watch on his window begins before the press, so that a quick arrival is not missed.
    const shown = whenShown(his, text);
    const send = hers.getByRole('button', { name: 'Send', exact: true });
    // Clock and click share one call inside the page, so the time Playwright takes to find and
    // reach the button is left out. The clock is read first because click() runs the page's
    // handlers before it returns.
    const pressed = await send.evaluate((button: HTMLElement) => {
      const began = Date.now();
      button.click();
      return began;
    });
    return (await shown) - pressed;
  }
  // A third room, so that the app's windows share no chat with the engine's pages.
  const [place] = await filled(100);
  const [hers, his] = [
    await openApp(browser, backend.url, 'ada', place),
    await openApp(browser, backend.url, 'noor', place),
  ];
  // The plain trip is measured again instead of reusing the earlier figure, since two windows of
  // the app are now open and put load on the same machine.
  const [toSight, bareBeside] = await byTurns(ROUNDS, [sight, () => trip(short, 'insert', 'telling')]);
  add({
    name: 'A text from the press of Send until the other one sees it',
    ours: toSight,
    against: 'the insert and the feed alone',
    theirs: bareBeside,
    unit: 'ms',
  });

  await browser.close();
  await backend.close();
};

/** Somebody with the engine in a window of their own. */
async function arrive(backend: Backend, browser: Browser, body: string, name: 'ada' | 'noor') {
  const { session } = await signedInClient(backend, name);
  const context = await browser.newContext({ baseURL: backend.url, permissions: ['local-network-access'] });
  const page = await context.newPage();
  // The page is served under the backend's own address, so its requests stay within one origin.
  // The route has to be in place before the page goes there.
  await page.route('/chats', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body }));
  await page.addInitScript('globalThis.__name = (made) => made'); // what runs this file marks functions with it
  await page.goto('/chats');
  // Hands the engine its session; arrive returns only after this, so no other call to chats can
  // come before it.
  await page.evaluate((own) => chats.start(own), session);
  return { id: session.user.id, page };
}

/** The app in a window of its own, at a chat. */
async function openApp(browser: Browser, url: string, name: 'ada' | 'noor', { id }: Place) {
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
  await signIn(page, url, name);
  await page.goto(`${url}/thread/${id}`);
  // The box for the message shows that the chat is up, and it is the first thing that sight needs
  // in ada's window.
  await page.getByRole('textbox', { name: 'Message', exact: true }).waitFor();
  return page;
}
