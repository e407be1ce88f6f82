/*
 * Plays games on the pages of two or three people and checks what each of them sees of the others'
 * moves. Every test invites its people, joins them in a room with meet, and starts a game by a
 * database call or from a page. The pages run apart from each other, so a player's click mostly
 * waits for a text or label that shows the other's move has arrived. Starting times and blocks are
 * written straight into the database.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { meet, press } from './chatPage';
import { it, type Person } from './world';

const says = (page: Page, words: string | RegExp) => page.getByText(words).first().waitFor();
const live = (page: Page, people: number) => page.getByRole('button', { name: `Voice, live with ${people}` }).waitFor();
/**
 * What follows the comma is left open, because it changes from "empty" to the owner, and the same
 * locator has to find the square before and after a move. The comma also keeps 1 from matching 10.
 */
const square = (page: Page, at: number) => page.getByRole('button', { name: new RegExp(`^Square ${at}, `) });

/** Starts a game as this person, and opens it on everybody's phone. */
async function start(people: readonly Person[], room: string, kind: string, pack: string | null = null) {
  const { data, error } = await (people[0] as Person).client.rpc('start_circle_game', {
    p_circle: room,
    p_kind: kind,
    p_pack: pack,
  });
  // The client returns an error instead of throwing it; without this line the pages would open
  // /games/play/null and fail much later.
  if (error) throw error;
  // The others merely have the page open after this. They aren't in the game until a test presses
  // Join for them.
  await Promise.all(people.map(({ page }) => page.goto(`/games/play/${data}`)));
  return String(data);
}

// Ada takes squares 1, 2 and 3 and Noor takes 4 and 5, so Ada wins with her third move. On the way
// each of them misses one move of the other, in a different manner.
it('plays tic-tac-toe over a closed page and a lost connection, and on into a rematch', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  const game = await start(people, id, 'tictactoe');
  await says(ada, 'Waiting for a second player.');
  await press(noor, 'Join');
  await says(ada, 'Tap a square.');
  await square(ada, 1).click();
  await says(noor, 'Tap a square.');
  await square(noor, 4).click();

  // Ada moves while Noor has no page at all, so Noor's page must find square 2 in the stored game
  // when it loads.
  await noor.goto('about:blank');
  await square(ada, 2).click();
  await noor.goto(`/games/play/${game}`);
  await expect.poll(() => square(noor, 2).getAttribute('aria-label')).toBe("Square 2, Ada's");
  // Here the page stays open and only the connection goes. Square 5 is taken meanwhile, and Ada's
  // page has to catch up without a reload before she can move.
  await people[0].offline();
  await square(noor, 5).click();
  await people[0].online();
  await expect.poll(() => square(ada, 5).getAttribute('aria-label')).toBe("Square 5, Noor's");
  await square(ada, 3).click();
  await Promise.all([says(ada, 'You won!'), says(noor, 'Ada won.')]);

  await press(ada, /^Voice/);
  await press(noor, 'Voice. Ada is in voice');
  // The talk must be up before the rematch, or the check after it wouldn't show that it was
  // carried over.
  await live(ada, 2);
  await press(noor, 'Play again');
  await expect.poll(() => ada.url()).not.toContain(game); // she is taken along, and so is their talk
  await Promise.all([live(ada, 2), live(noor, 2)]);
  await says(noor, 'Tap a square.'); // who did not begin last time begins
  await square(noor, 1).click();
  await says(ada, 'Tap a square.');
  // It doesn't matter whether going back works, since the next line opens the old game by its
  // address.
  await noor.goBack().catch(() => null);
  await noor.goto(`/games/play/${game}`);
  await press(noor, 'Go to the new game'); // an old result takes nobody along
  await expect.poll(() => square(noor, 1).getAttribute('aria-label')).toBe('Square 1, yours');
});

it('gathers three from wherever they are, and keeps the score', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  await Promise.all([ada.goto(`/games/${id}`), noor.goto('/sky'), sam.goto('/sky')]);
  await press(ada, /^Dice\. /);
  await press(ada, 'In 1 min');
  await press(noor, /^Join$/);
  // The 2 are Ada and Noor, so this button appears for Sam only once Noor's join has reached his
  // page.
  await press(sam, /^Dice\. 2 waiting\. Starts in .+ Open the lobby$/);
  await says(sam, 'Hosted by Ada');
  await press(sam, 'Join the lobby');
  // Time has passed since Ada chose one minute, so anything from 1:00 down to 0:00 is right.
  await says(sam, /^Starts by itself in (1:00|0:\d\d)\.$/);
  for (const { page } of people) await press(page, /^Voice/);
  await Promise.all(people.map(({ page }) => live(page, 3)));
  await press(ada, 'Turn your mic on');
  await Promise.all([noor, sam].map((page) => page.getByLabel('Ada, talking').waitFor()));
  // Starts the game without the wait. It has to come after the lobby, voice and microphone steps,
  // which need the game not to have begun.
  await backend.db.query(`update circle_games set starts_at = now(), status = status where constellation_id = $1`, [
    id,
  ]);
  await Promise.all(people.map(({ page }) => press(page, 'Roll the dice')));
  // The dice are left to chance, so a win, another's win and a draw are all accepted.
  await Promise.all(people.map(({ page }) => says(page, /^(You won!|.+ won\.|It's a draw\.)$/)));

  await Promise.all(people.map(({ page }) => page.goto(`/games/${id}`)));
  // Ada's request isn't enough: the scores start again after both of the others have agreed.
  await press(ada, 'Reset scores');
  await press(noor, 'Agree to reset');
  await press(sam, 'Agree to reset');
  await says(sam, 'Everyone agreed. The scores start again from now.');
  await says(ada, /^Counting games since /);
});

it('calls the partner to a game, which nobody loses by a block', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { ids } = await meet(backend, 'couple', [...people]);
  await Promise.all([ada.goto('/couples?place=games'), noor.goto('/sky')]);
  await press(ada, 'Start Tic-tac-toe');
  await says(noor, 'Ada is calling you to play');
  await press(noor, 'Join Ada');
  await square(ada, 1).click();
  await square(noor, 2).click();
  // Once this shows, it is Ada's turn, so the refusal below comes from the block and not from
  // moving out of turn.
  await expect.poll(() => square(ada, 2).getAttribute('aria-label')).toBe("Square 2, Noor's");
  // ids follow the order of people, so Ada is the one who blocks and Noor the one who is blocked.
  await backend.db.query('insert into blocks (blocker_id, blocked_id) values ($1, $2)', ids);
  await square(ada, 3).click();
  await says(ada, 'Games are not open between the two of you just now.');
  // The one row is still active: the block stops the move but neither ends the game nor gives
  // anybody the win.
  expect((await backend.db.query('select status from couple_games')).rows).toEqual([{ status: 'active' }]);
});

it('asks three the same ten questions, and goes on without the one who leaves', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  await start(people, id, 'trivia', 'bank:mixed');
  await press(noor, 'Join');
  await press(sam, 'Join');
  await says(ada, 'Start when everyone is in.');
  await press(ada, 'Start the game');
  for (let question = 1; question <= 10; question++) {
    // Sam answers question 5 and leaves after it, so from question 6 on two answers have to be
    // enough.
    const players = question > 5 ? [ada, noor] : [ada, noor, sam];
    for (const page of players) {
      await says(page, `Question ${question} of 10`);
      // Picks the first choice whether it is right or not, which is why both verdicts are accepted
      // below.
      await page.getByRole('radio').first().click();
      await says(page, /^(Correct! \+1|Not quite)$/); // the last one sees it too
    }
    if (question === 5) {
      // Leaving takes two presses of a button with this name.
      await press(sam, 'Leave this game');
      await press(sam, 'Leave this game');
      await says(sam, /Watching/);
    }
  }
  await Promise.all([ada, noor].map((page) => says(page, /^(You won!|It's a tie!|(Ada|Noor) wins)$/)));
  await says(ada, 'Change settings');
});

it('lets a couple play in their room, and neither of them once they are apart', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id, ids } = await meet(backend, 'couple', [...people]);
  const started = await people[0].client.rpc('start_game', { p_constellation: id, p_kind: 'tictactoe' });
  await Promise.all([ada, noor].map((page) => page.goto(`/couples/game/${started.data}`)));
  await says(ada, 'Your turn. You are X.');
  await square(ada, 5).click();
  await says(noor, 'Your turn. You are O.');
  await square(noor, 1).click();
  // After 5 and 1 it is Ada's turn again, so nothing but the block can refuse her square 2 later.
  await says(ada, 'Your turn. You are X.');

  const table = await people[0].client.rpc('start_circle_game', { p_circle: id, p_kind: 'dice' });
  await noor.goto(`/games/play/${table.data}`);
  // This also waits until Noor's page has settled on the game, so the address is read after she
  // was sent on.
  await press(noor, 'Roll the dice');
  expect(noor.url()).toContain('/couples/play/'); // a couple's game belongs into their room

  await backend.db.query('insert into blocks (blocker_id, blocked_id) values ($1, $2)', ids);
  await square(ada, 2).click();
  await says(ada, 'Games are not open between the two of you just now.');
  // The refused move mustn't stay on the board of the one who made it.
  expect(await square(ada, 2).getAttribute('aria-label')).toBe('Square 2, empty');
  const { rows } = await backend.db.query('select status from couple_games where constellation_id = $1', [id]);
  expect(rows).toEqual([{ status: 'active' }]);
});
