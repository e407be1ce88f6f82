/*
 * Plays the blockade screen in a real browser, with drags, key presses and accessible names, and
 * checks what a user would see or hear. Game builds the screen for one user, and each test gives
 * it a board in the game's stored form. Nothing is sent: the tests stop at proposing a wall. Each
 * one ends with closeStages, which belongs after the last check.
 */
import { expect, it, onTestFinished } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { serverNow } from '@/backend/client/serverClock';
import type { CircleGame } from '@/backend/models/game';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { closeStages, show } from '@/testing/stage';
import { BlockadeGame } from './BlockadeGame';

const nothing = () => {};

/**
 * Ada looks on and has the turn unless a test says otherwise. Everyone but noor is called Ada
 * here, so a test with another rival can't find that pawn by its name.
 */
const Game = (game: Partial<CircleGame>) => (
  <BlockadeGame
    game={aGame({ kind: 'blockade', turn: 'ada', ...game })}
    me="ada"
    nameOf={(user) => (user === 'noor' ? 'Noor' : 'Ada')}
    headToHead={false}
    right={null}
    strip={null}
    onBack={nothing}
    busy={false}
    error={null}
    refresh={async () => {}}
  />
);

it('follows the finger with a wall, and lets none be dropped that shuts somebody in', async () => {
  // Noor stands in a corner of four cells, open below.
  const board = [10, 76, 0, -1, -1, 10, 9, 0, 0, 0, 0, 0, 0, 201, 2, 2201];
  show(<Game board={board} />);
  const { innerWidth, innerHeight } = window;
  // Registered before the size changes, so the window gets its old size back even if a check below
  // fails.
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  await page.viewport(360, 640);
  await page.getByRole('tab', { name: 'Place wall · 10' }).click();
  const field = page.getByRole('group', { name: 'The board' });
  // Measured after the viewport has changed, as the board's side depends on the window.
  const { width } = field.element().getBoundingClientRect();
  // Turns board units, 338 to a side, into pixels: on a board 220 wide, 200 becomes about 130.
  const at = (x: number, y: number) => ({ x: (x * width) / 338, y: (y * width) / 338 });
  // The drag starts well away from where it ends; only the place where the finger stops should
  // count.
  await userEvent.dragAndDrop(field, field, { sourcePosition: at(200, 200), targetPosition: at(36, 74) });
  await expect.element(page.getByText('That would shut someone in')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Drop wall' })).toBeDisabled();
  // The same spot with the wall laid the other way is allowed, so the verdict has to change
  // without a new drag.
  await page.getByRole('button', { name: 'Turn the wall' }).click();
  await expect.element(page.getByText(/^Noor’s path: \d+ → \d+ steps$/)).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Drop wall' })).toBeEnabled();
  // All of it is in sight on a small phone, and nothing lies over the board.
  const tops = [
    field,
    page.getByText(/^(Dashed = .+|Your walls)$/),
    page.getByRole('button', { name: 'Drop wall' }),
  ].map((part) => {
    const { top, bottom } = part.element().getBoundingClientRect();
    return [Math.round(top), Math.round(bottom)];
  });
  // Reading the edges from top to bottom gives a sorted list only if each part ends before the
  // next begins. toSorted makes a copy; sorting in place would compare the list with itself.
  expect(tops.flat()).toEqual(tops.flat().toSorted((a, b) => a - b));
  await expect.element(page.getByRole('tab', { name: 'Move' })).toBeInViewport({ ratio: 1 });
  closeStages();
});

it('shows what is left of a turn also while a wall is placed, beside what is read out', async () => {
  const board = [10, 76, 4, -1, -1, 10, 9, 0, 0, 0, 0, 0, 0, 1133, 1, 1133];
  // The deadline is set by the server's clock, which is what the countdown goes by.
  show(<Game board={board} timed deadline={serverNow() + 50_000} />);
  // Fits both forms: the time within the turn line, and the bare seconds beside a hint or a chip.
  const clock = page.getByText(/\d+ s( left)?$/);
  await expect.element(clock).toBeVisible();
  await page.getByRole('tab', { name: 'Place wall · 10' }).click();
  await expect.element(page.getByText('Drag on the board to lay a wall in the gaps.')).toBeVisible();
  await expect.element(clock).toBeVisible();
  // Keys go to the element that has the focus, so the slider needs it before the arrow is pressed.
  await page.getByRole('slider', { name: 'Where the wall goes' }).element().focus();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(page.getByText(/^Noor’s path/)).toBeVisible();
  await expect.element(clock).toBeVisible();
  // Inside a live region the countdown would be read out again and again.
  expect(clock.element().closest('[aria-live="polite"]')).toBeNull();
  closeStages();
});

it('names each wall, and takes one that is placed by keys to the row above', async () => {
  const board = [10, 76, 40, -1, -1, 10, 9, 0, 0, 0, 0, 0, 0, 1133, 1, 1133];
  show(<Game board={board} />);
  await expect.element(page.getByRole('img', { name: 'Your wall: Under row 4, columns 4 and 5' })).toBeInTheDocument();
  await page.getByRole('tab', { name: 'Place wall · 10' }).click();
  const place = page.getByRole('slider', { name: 'Where the wall goes' });
  place.element().focus();
  // From nowhere, the first step goes to a place beside the rival, who stands in row 5 here.
  await userEvent.keyboard('{ArrowRight}');
  // Read anew at each poll; a missing attribute becomes an empty string, so the match fails and is
  // tried again.
  const said = () => place.element().getAttribute('aria-valuetext') ?? '';
  await expect.poll(said).toMatch(/^Under row 5, columns 4 and 5/);
  await userEvent.keyboard('{ArrowUp}');
  await expect.poll(said).toMatch(/^Under row 3, columns 4 and 5/); // over the one that lies there
  closeStages();
});

/** Somebody whose tone is the colour in which each sees their own pawn. */
const GOLD = '4';

it('tells the pawns apart of two whose colour is the same', async () => {
  show(<Game players={['ada', GOLD]} board={[10, 76, 4, -1, -1, 10, 10]} />);
  // The fills of the hexagon's polygons, which are what tells one pawn from another by eye.
  const colours = (name: RegExp) =>
    [...page.getByRole('img', { name }).element().querySelectorAll('polygon')].map((part) => part.getAttribute('fill'));
  // Waits until the pawns are drawn, as the reading of colours below doesn't wait.
  await expect.element(page.getByRole('img', { name: /^You, row 9/ })).toBeInTheDocument();
  expect(colours(/, row 1,/)).not.toEqual(colours(/^You/));
  closeStages();
});
