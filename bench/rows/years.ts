/*
 * Checks that what a person has gathered over time does not make everyday screens ask for more. It
 * counts the requests on coming back to home, before and after rooms are added, and then the kB
 * that an open tab of lists reads again, with 5 lists and with 150. Both go through `told`, which
 * gathers the answers a page receives within a given time.
 */
import { chromium, type Page } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { signIn } from '../signIn';

const ROOMS = 30;
const ITEMS = 30;
/** By then a screen has asked for all that it needs. */
const SETTLED_MS = 3_000;
/** By then lists have been read once more. */
const AGAIN_MS = 9_000;

/** After years somebody is in many rooms, and a circle has kept many lists. What opens day by day costs no more for it. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
  await signIn(page, backend.url, 'ada');
  const idOf = async (name: string) => {
    const { rows } = await backend.db.query<{ id: string }>('select id from profiles where display_name = $1', [name]);
    return { id: rows[0]?.id ?? '' };
  };
  const [ada, noor] = [await idOf('Ada'), await idOf('Noor')];

  async function returnHome(): Promise<number> {
    await page.goto(`${backend.url}/sky`);
    await page.getByRole('tab', { name: /^Circles/ }).click();
    await page.waitForTimeout(SETTLED_MS);
    // The waiting before this lets the requests of the tab just opened pass, so that only those
    // after going back are counted.
    const answers = await told(page, '/rest/', SETTLED_MS, () => page.goBack());
    return answers.length;
  }
  const few = await returnHome();
  // Selects no columns, as only the number of rows is used. It is read after `few` was measured
  // and before rooms are added: if Ada were in 4, the loop would make 26 more.
  const { rows: own } = await backend.db.query('select from memberships where user_id = $1', [ada.id]);
  for (let made = own.length; made < ROOMS; made++) await room(backend.db, 'friends', [ada, noor]);
  const many = await returnHome();
  const against = `in ${own.length}`;
  add({ name: `Coming back to home in ${ROOMS} rooms`, ours: many, against, theirs: few, unit: 'requests' });

  async function readLists(count: number): Promise<number> {
    const { id } = await room(backend.db, 'friends', [ada, noor]);
    // Each new list is joined with each number up to `ITEMS`, so 150 lists get 4,500 items and 5
    // lists get 150.
    await backend.db.query(
      `with made as (insert into lists (constellation_id, title) select $1, 'List ' || n from generate_series(1, $2) n returning id)
        insert into list_items (list_id, body) select id, 'Something to bring ' || n from made, generate_series(1, $3) n`,
      [id, count, ITEMS],
    );
    await page.goto(`${backend.url}/lists?room=${id}`);
    await page.getByText(`${ITEMS} of ${ITEMS} left`).waitFor();
    // Nothing is done here but wait, so what is counted is what the page asks for by itself. The
    // path has no slash at its end, so it takes in both `lists` and `list_items`.
    const answers = await told(page, '/rest/v1/list', AGAIN_MS);
    return answers.reduce((kB, { length }) => kB + length / 1000, 0);
  }
  const [short, long] = [await readLists(5), await readLists(150)];
  add({ name: 'Reading the tab of 150 lists again', ours: long, against: 'of 5', theirs: short, unit: 'kB' });
  await browser.close();
  await backend.close();
};

/** What the backend answers the page at addresses that begin so, within that time. */
async function told(page: Page, path: string, ms: number, act?: () => Promise<unknown>): Promise<Buffer[]> {
  const answers: Promise<Buffer>[] = [];
  // Listens before `act` runs, so that no early answer is missed. Bodies are asked for as the
  // responses come and awaited together at the end.
  page.on('response', (response) => {
    if (new URL(response.url()).pathname.startsWith(path)) answers.push(response.body());
  });
  await act?.();
  await page.waitForTimeout(ms);
  // Takes away every response listener of the page, so two calls must not overlap on one page.
  page.removeAllListeners('response');
  return Promise.all(answers);
}
