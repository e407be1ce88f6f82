import { chromium, type Page } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { signedInClient, signIn } from '../signIn';
import { byTurns } from '../timing';

const ROUNDS = 15;
/** So many lines a drawing may have. */
const MOST = 300;

/** How soon a line that somebody draws shows on the others' boards, and whether a full drawing makes that slower. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const [ada, noor] = [await signedInClient(backend, 'ada'), await signedInClient(backend, 'noor')];
  const { id } = await room(backend.db, 'friends', [ada.session.user, noor.session.user]);

  /** A game in which Ada draws, for as long as it takes. */
  async function newGame(): Promise<string> {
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
  const stroke = (game: string, at: number) =>
    ada.client.rpc('dg_stroke', { p_game: game, p_round: 1, p_colour: 1, p_pts: [at, 100, at, 500, at, 900] });

  const [shown, bare] = [await newGame(), await newGame()];
  async function open(name: 'ada' | 'noor', board: string): Promise<Page> {
    const page = await (
      await browser.newContext({ viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' })
    ).newPage();
    await signIn(page, backend.url, name);
    await page.goto(`${backend.url}/games/play/${shown}`);
    await page.getByRole('img', { name: board }).waitFor();
    return page;
  }
  const hers = await open('ada', 'Drawing board for');
  const theirs = await open('noor', "'s drawing");
  await hers.evaluate(() => {
    addEventListener('pointerup', () => (document.title = String(Date.now())), { capture: true });
  });
  const { x = 0, y = 0 } = (await hers.getByRole('img', { name: 'Drawing board for' }).boundingBox()) ?? {};

  let lines = 0;
  /** The milliseconds from the lifted finger until the other board shows the line. */
  async function sight(): Promise<number> {
    const seen = theirs.waitForFunction(
      (count) => document.querySelectorAll(`[aria-label$="'s drawing"] path`).length > count && Date.now(),
      lines++,
    );
    await hers.mouse.move(x + 20 + lines, y + 20);
    await hers.mouse.down();
    await hers.mouse.move(x + 20 + lines, y + 120, { steps: 5 });
    await hers.mouse.up();
    const at = Number(await (await seen).jsonValue());
    return at - Number(await hers.title());
  }

  let hear = (_at: number) => {};
  await noor.client.realtime.setAuth(noor.session.access_token);
  const channel = noor.client.channel(`draw:${bare}@${noor.session.user.id}`, { config: { private: true } });
  channel.on('broadcast', { event: 'drawn' }, () => hear(Date.now()));
  await new Promise<void>((joined) => {
    channel.subscribe((status) => status === 'SUBSCRIBED' && joined());
  });
  async function telling(): Promise<number> {
    const heard = new Promise<number>((tell) => (hear = tell));
    const sent = Date.now();
    await stroke(bare, 100);
    return (await heard) - sent;
  }

  const [ours, alone] = await byTurns(ROUNDS, [sight, telling]);
  add({
    name: 'A line from the lifted pen until the other one sees it',
    ours,
    against: 'the procedure and its channel alone',
    theirs: alone,
    unit: 'ms',
  });

  for (; lines < MOST - ROUNDS - 5; lines++) await stroke(shown, lines);
  await theirs.waitForFunction(
    (count) => document.querySelectorAll(`[aria-label$="'s drawing"] path`).length === count,
    lines,
  );
  const [late] = await byTurns(ROUNDS, [sight]);
  add({ name: 'The last lines of a full drawing', ours: late, against: 'its first', theirs: ours, unit: 'ms' });
  await noor.client.removeAllChannels();
  await browser.close();
  await backend.close();
};
