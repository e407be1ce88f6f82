import { chromium, type Page } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { signedInClient, signIn } from '../signIn';
import { soon } from '../soon';
import { byTurns } from '../timing';

const ROUNDS = 30;
/** So many lines a drawing may have. */
const MOST = 300;
const CLIENT = 'node_modules/@supabase/supabase-js/dist/umd/supabase.js';

declare const supabase: typeof import('@supabase/supabase-js');

/** Whoever draws, and whoever looks on. */
type Pair = { pen: Page; board: Page; lines: number };

/**
 * How soon a line that somebody draws shows on the others' boards, and whether a full drawing makes that slower. Against
 * two pages that do nothing but send the same line and show it, so that both wait for the same browser and its frames.
 */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const people = { ada: await signedInClient(backend, 'ada'), noor: await signedInClient(backend, 'noor') };
  const { ada, noor } = people;

  /** A game in which Ada draws, for as long as it takes. */
  async function newGame(): Promise<string> {
    const { id } = await room(backend.db, 'friends', [ada.session.user, noor.session.user]);
    const { data: game } = await ada.client.rpc('start_circle_game', { p_circle: id, p_kind: 'draw' });
    await noor.client.rpc('join_circle_game', { p_game: game });
    await ada.client.rpc('begin_circle_game', { p_game: game });
    await ada.client.rpc('dg_pick', { p_game: game, p_round: 1, p_level: 1 });
    await backend.db.query(
      `update circle_games set round_at = now() + interval '1 hour', deadline = now() + interval '2 hours' where id = $1`,
      [game],
    );
    return String(game);
  }

  const newPage = async () =>
    (await browser.newContext({ viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' })).newPage();

  async function inTheApp(game: string, lines: number): Promise<Pair> {
    for (let at = 0; at < lines; at++) {
      await ada.client.rpc('dg_stroke', { p_game: game, p_round: 1, p_colour: 1, p_pts: [at, 100, at, 500, at, 900] });
    }
    const [pen, board] = [await newPage(), await newPage()];
    for (const [name, page] of [
      ['ada', pen],
      ['noor', board],
    ] as const) {
      await signIn(page, backend.url, name);
      await page.goto(`${backend.url}/games/play/${game}`);
    }
    await pen.getByRole('img', { name: 'Drawing board for' }).waitFor();
    await soon(`${lines} lines on the board`, board.waitForFunction(shows, lines));
    return { pen, board, lines };
  }

  async function bare(game: string): Promise<Pair> {
    const [pen, board] = [await newPage(), await newPage()];
    for (const [name, page] of [
      ['ada', pen],
      ['noor', board],
    ] as const) {
      await page.goto(`${backend.url}/auth/v1/health`); // any address without the app
      await page.setContent('<svg aria-label="drawing"></svg>');
      await page.addScriptTag({ content: 'globalThis.__name = (made) => made' }); // what runs this file marks functions with it
      await page.addScriptTag({ path: CLIENT });
      const { access_token: token, user } = people[name].session;
      await page.evaluate(draw, {
        url: backend.url,
        key: backend.anonKey,
        token,
        game,
        topic: `draw:${game}@${user.id}`,
      });
    }
    await soon(
      "the bare board's line",
      board.waitForFunction(() => document.title === 'SUBSCRIBED'),
    );
    return { pen, board, lines: 0 };
  }

  const pairs = [
    await inTheApp(await newGame(), 0),
    await inTheApp(await newGame(), MOST - ROUNDS - 5),
    await bare(await newGame()),
  ] as const;
  for (const { pen } of pairs) {
    await pen.evaluate(() => {
      addEventListener('pointerup', () => (document.documentElement.lang = String(Date.now())), { capture: true });
    });
  }
  const [first, last, alone] = await byTurns(ROUNDS, [
    () => sight(pairs[0]),
    () => sight(pairs[1]),
    () => sight(pairs[2]),
  ]);
  add({
    name: 'A line from the lifted pen until the other one sees it',
    ours: first,
    against: 'between two pages without the app',
    theirs: alone,
    unit: 'ms',
  });
  add({ name: 'The last lines of a full drawing', ours: last, against: 'its first', theirs: first, unit: 'ms' });
  await browser.close();
  await backend.close();
};

/** The milliseconds from the lifted finger until the other page shows the line. */
async function sight(pair: Pair): Promise<number> {
  const { pen, board } = pair;
  const seen = board.waitForFunction(shows, ++pair.lines);
  const x = 40 + pair.lines;
  await pen.mouse.move(x, 300);
  await pen.mouse.down();
  await pen.mouse.move(x, 400, { steps: 5 });
  await pen.mouse.up();
  const at = Number(await (await soon(`line ${pair.lines} on the board`, seen)).jsonValue());
  return at - Number(await pen.locator('html').getAttribute('lang'));
}

/** Runs in the page at every frame. */
const shows = (lines: number) =>
  document.querySelectorAll('[aria-label$="drawing"] path').length === lines && Date.now();

/** What the app does for a line, and nothing else: runs in a page of its own. */
async function draw({ url, key, token, game, topic }: Record<'url' | 'key' | 'token' | 'game' | 'topic', string>) {
  const client = supabase.createClient(url, key, { accessToken: async () => token });
  await client.realtime.setAuth();
  client
    .channel(topic, { config: { private: true } })
    .on('broadcast', { event: 'drawn' }, ({ payload }) => {
      const path = document.createElementNS('http://www.w3.org/2000/svg', 'path');
      path.setAttribute('d', `M${payload.pts}`);
      document.querySelector('svg')?.append(path);
    })
    .subscribe((status) => (document.title = status));
  addEventListener('pointerup', () => {
    void (async () => client.rpc('dg_stroke', { p_game: game, p_round: 1, p_colour: 1, p_pts: [9, 100, 9, 500] }))();
  });
}
