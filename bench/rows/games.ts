/*
 * Times a tic-tac-toe move from ada's press until noor's board shows it, against the bare
 * procedure call and the database feed. The two ways use separate games, and each plays the same
 * middle square again and again, with the board cleared in the database after each round. A round
 * therefore ends only when its clearing is sure not to be mixed up with the next move: sight
 * checks the boards as it starts, telling waits for the feed.
 */
import { chromium, type Page } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { signedInClient, signIn } from '../signIn';
import { soon } from '../soon';
import { byTurns } from '../timing';

const ROUNDS = 20;
/**
 * The procedure counts squares from 0 and the labels from 1, so this is the one called Square 5 on
 * the boards.
 */
const MIDDLE = 4;

/** What the app adds to a move on its way to the other one's board. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const [ada, noor] = [await signedInClient(backend, 'ada'), await signedInClient(backend, 'noor')];
  const { id } = await room(backend.db, 'friends', [ada.session.user, noor.session.user]);

  // Ada starts the game and makes each move. SQL arrays count from 1, so players[1] in clear is
  // the first player, and that has to be her for the next round to work.
  async function newGame(): Promise<string> {
    const { data } = await ada.client.rpc('start_circle_game', { p_circle: id, p_kind: 'tictactoe' });
    await noor.client.rpc('join_circle_game', { p_game: data });
    return String(data);
  }
  /** Takes the move back. */
  const clear = (game: string) =>
    backend.db.query(
      `update circle_games set board = array_fill(0, array[9]), turn = players[1], status = status where id = $1`,
      [game],
    );

  const [shown, bare] = [await newGame(), await newGame()];
  async function open(name: 'ada' | 'noor'): Promise<Page> {
    // Moving grounds, drawn without a graphics card, would be what is measured.
    const page = await (
      await browser.newContext({ viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' })
    ).newPage();
    await signIn(page, backend.url, name);
    await page.goto(`${backend.url}/games/play/${shown}`);
    await page.getByLabel(/^Square 5, /).waitFor();
    return page;
  }
  const [hers, theirs] = [await open('ada'), await open('noor')];

  /** The milliseconds from her press until the other board shows the move. */
  async function sight(): Promise<number> {
    // Both boards must show the cleared state first. A mark left on noor's board would end the
    // wait below at once, and ada could not move before it is her turn.
    await theirs.getByLabel('Square 5, empty').waitFor();
    await hers.getByText('Tap a square.').waitFor();
    // Runs in noor's page until it gives something truthy. That is the time at which the label
    // first stops ending in empty, so the way back to this process is not counted.
    const seen = theirs.waitForFunction(
      () => document.querySelector(`[aria-label^="Square 5, "]:not([aria-label$="empty"])`) && Date.now(),
    );
    const pressed = await hers.getByLabel('Square 5, empty').evaluate((square: HTMLElement) => {
      const began = Date.now();
      square.click();
      return began;
    });
    const ms = Number(await (await soon('the move on the other board', seen)).jsonValue()) - pressed;
    // Ada's own board has to be through with the move before it is taken back, or the next round
    // could begin in the middle of this one.
    await hers.getByText("Noor's turn.").waitFor();
    await clear(shown);
    return ms;
  }

  // The feed looks hear up at each event, so telling can put a new resolver here for each wait.
  // Events outside a round go to a function that does nothing or a promise already settled.
  let hear = (_at: number) => {};
  const change = { event: 'UPDATE', schema: 'public', table: 'circle_games', filter: `id=eq.${bare}` } as const;
  const feed = noor.client.channel('bare').on('postgres_changes', change, () => hear(Date.now()));
  // Waits for the channel's system message about the database feed, not for the status SUBSCRIBED,
  // which only says that the channel is joined. A move made too early would never be told.
  const joined = new Promise<void>((done) => void feed.on('system', {}, () => done()).subscribe());
  await soon('the feed of the bare game', joined);
  async function telling(): Promise<number> {
    const heard = new Promise<number>((tell) => (hear = tell));
    const sent = Date.now();
    await ada.client.rpc('play_circle_move', { p_game: bare, p_move: MIDDLE });
    const ms = (await soon('the feed to tell a move', heard)) - sent;
    // Clearing is an UPDATE as well and comes through the same handler. Left unawaited, it could
    // be taken for the next move and give a time far too short.
    const cleared = new Promise<number>((tell) => (hear = tell));
    await clear(bare);
    await soon('the feed to tell that the move is taken back', cleared);
    return ms;
  }

  const [ours, alone] = await byTurns(ROUNDS, [sight, telling]);
  add({
    name: 'A move from the press until the other one sees it',
    ours,
    against: 'the procedure and the feed alone',
    theirs: alone,
    unit: 'ms',
  });
  await noor.client.removeAllChannels();
  await browser.close();
  await backend.close();
};
