/*
 * Measures three things about chats of 50,000 and 100 messages: how long one takes to open, how
 * long an arriving message takes to show, and how many lines are drawn again for a key or an
 * arrival. The rooms are filled in the database first, then one signed-in page does the timing,
 * and a second page, which follows drawing from its start, does the counting. The parts build on
 * each other: `written` numbers the arrivals through the whole run, and the counting page waits
 * for the last of them.
 */
import { chromium } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import { followDrawn } from '../pages/countDrawn';
import type { Measure } from '../run';
import { signIn } from '../signIn';
import { byTurns, median } from '../timing';
import { whenShown } from '../whenShown';

const ROUNDS = 9;
/** As many lines as a search for a quoted message may load, give or take a page. */
const LOADED = 3900;
/** So long after a change nothing more is drawn for it. */
const SETTLES_MS = 1500;

type Chat = { name: string; count: number; id: string; writer: string };

/** Long chats on the screen, against short ones. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const { db } = backend;
  const named = `select id from profiles where display_name = any('{Ada,Noor}') order by display_name`;
  const [ada, noor] = (await db.query<{ id: string }>(named)).rows;
  if (!ada || !noor) throw new Error('The sample people are gone');

  /** A circle with so many messages, of which the last answers one far above it. */
  const filled = async (name: string, count: number): Promise<Chat> => {
    const { id, member } = await room(db, 'friends', [ada, noor]);
    const writer = member[noor.id] ?? '';
    // Message `count` is dated now, and each one before it a minute earlier. The last message
    // quotes the one `LOADED` above it: 46,100 in the chat of 50,000, and message 1 in the chat of
    // 100, where the subtraction would go below the first. The quoted message is found by its
    // body, so the two chats need different names.
    await db.exec(`
      set session_replication_role = replica; -- no triggers
      update constellations set name = '${name}' where id = '${id}';
      update memberships set joined_at = '2000-01-01' where constellation_id = '${id}';
      insert into messages (constellation_id, sender_member_id, sender_user_id, body, created_at)
        select '${id}', '${writer}', '${noor.id}', '${name} ' || n, now() - (${count} - n) * interval '1 minute'
        from generate_series(1, ${count}) n;
      update messages set reply_to = (select id from messages where body = '${name} ${Math.max(1, count - LOADED)}')
        where body = '${name} ${count}';
      set session_replication_role = origin;
      analyze messages`);
    return { name, count, id, writer };
  };
  const [long, short] = [await filled('Long', 50_000), await filled('Short', 100)];

  const browser = await chromium.launch(chromiumOptions());
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
  await signIn(page, backend.url, 'ada');
  await page.getByRole('tab', { name: /^Circles/ }).click();
  await page.getByRole('tab', { name: /^Groups/ }).click();

  const open = async ({ name, count }: Chat) => {
    const row = page.getByRole('button', { name: new RegExp(`^${name}, `) });
    await row.waitFor();
    // The watch is set up before the click, so that it is not part of what is timed.
    const shown = whenShown(page, `${name} ${count}`);
    // The clock is read in the page, right before the click, as `whenShown` also reads it there.
    // The way between this process and the browser is thus left out of the length.
    const began = await row.evaluate((button: HTMLElement) => {
      const now = Date.now();
      button.click();
      return now;
    });
    return (await shown) - began;
  };
  const back = () => page.getByRole('button', { name: /^Back/ }).last().click();
  // Going back is not timed, but needed: the next turn looks for its row in the list of chats.
  const visit = async (chat: Chat) => {
    const length = await open(chat);
    await back();
    return length;
  };
  const [opensLong, opensShort] = await byTurns(ROUNDS, [() => visit(long), () => visit(short)]);
  add({
    name: 'Opening a chat of 50,000 until its last line shows',
    ours: opensLong,
    against: 'one of 100',
    theirs: opensShort,
    unit: 'ms',
  });

  // Counts through both chats, so that no two arrivals have the same text; `whenShown` would
  // otherwise find an earlier one at once.
  let written = 0;
  function insert({ id, writer }: Chat) {
    const values = [id, writer, `Arrival ${++written}`];
    return db.query('insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)', values);
  }
  async function arrive(chat: Chat) {
    // Must name the text that `insert` is about to write, so it looks one ahead of `written`,
    // which is raised only there.
    const shown = whenShown(page, `Arrival ${written + 1}`);
    const began = Date.now();
    await insert(chat);
    return (await shown) - began;
  }
  async function arrivals(chat: Chat) {
    await open(chat);
    if (chat === long) {
      await page.getByText('Tap to find it').click();
      await page
        .getByText(`${long.name} ${long.count - LOADED}`, { exact: true })
        .first()
        .waitFor();
      await page.mouse.move(200, 400);
      await page.getByRole('textbox', { name: 'Message', exact: true }).fill('Here');
      await page.getByRole('button', { name: 'Send', exact: true }).click(); // leads back to the end
      await whenShown(page, 'Here');
    }
    const lengths: number[] = [];
    // Ten arrivals, of which the first only warms up and is dropped; the median is that of the
    // other nine.
    for (let round = 0; round <= ROUNDS; round++) lengths.push(await arrive(chat));
    await back();
    return median(lengths.slice(1));
  }
  // The short chat has to come second: the long one takes arrivals 1 to 10 and the short one 11 to
  // 20, and the counting page below opens the short chat and waits for the latest.
  const [toLong, toShort] = [await arrivals(long), await arrivals(short)];
  add({
    name: 'A message that arrives among 4,000 lines',
    ours: toLong,
    against: 'among 100',
    theirs: toShort,
    unit: 'ms',
  });

  // Opened in the same context, so that it shares the sign-in. The scripts are added before
  // `goto`, since they run only in documents loaded after that.
  const counted = await page.context().newPage();
  await page.close();
  await counted.addInitScript('globalThis.__name = (made) => made'); // what runs this file marks functions with it
  await counted.addInitScript(followDrawn);
  await counted.goto(`${backend.url}/thread/${short.id}`);
  await whenShown(counted, `Arrival ${written}`);
  /** How many of the chat's lines were drawn by a piece of work, and by what it led to. */
  async function linesDrawnBy(work: () => Promise<unknown>) {
    // Waits before clearing too, or lines still being drawn for something earlier would be put
    // down to `work`.
    await counted.waitForTimeout(SETTLES_MS);
    await counted.evaluate(() => drawn.lines.clear());
    await work();
    await counted.waitForTimeout(SETTLES_MS);
    return counted.evaluate(() => drawn.lines.size);
  }
  // Counted once, before either piece of work, and set against both results.
  const inSight = {
    against: 'there are',
    theirs: await counted.locator('[role=group]').count(),
    unit: 'lines',
  } as const;
  const field = counted.getByRole('textbox', { name: 'Message', exact: true });
  await field.fill('A'); // the first letter also brings the button to send it
  const byKey = await linesDrawnBy(() => field.press('b'));
  add({ name: 'Lines drawn by a key in the composer', ours: byKey, ...inSight });
  const byArrival = await linesDrawnBy(() => insert(short));
  // An arrival must draw at least its own line, so zero means that the counting has failed and not
  // that the app does well. A key may truly draw none, so its count is not checked.
  if (byArrival === 0) throw new Error('No line is recognised any more');
  add({ name: 'Lines drawn by a message that arrives', ours: byArrival, ...inSight });
  await browser.close();
  await backend.close();
};
