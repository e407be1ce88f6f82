import { expect, it, onTestFinished } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { closeStages, show } from '@/testing/stage';
import { BlockadeGame } from './BlockadeGame';

const nothing = () => {};

it('follows the finger with a wall, and lets none be dropped that shuts somebody in', async () => {
  // Noor stands in a corner of four cells, open below.
  const board = [10, 76, 0, -1, -1, 10, 9, 0, 0, 0, 0, 0, 0, 201, 2, 2201];
  show(
    <BlockadeGame
      game={aGame({ kind: 'blockade', turn: 'ada', board })}
      me="ada"
      nameOf={(user) => (user === 'noor' ? 'Noor' : 'Ada')}
      headToHead={false}
      right={null}
      strip={null}
      onBack={nothing}
      busy={false}
      error={null}
      refresh={async () => {}}
    />,
  );
  const { innerWidth, innerHeight } = window;
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  await page.viewport(360, 640);
  await page.getByRole('tab', { name: 'Place wall · 10' }).click();
  const field = page.getByRole('group', { name: 'The board' });
  const { width } = field.element().getBoundingClientRect();
  const at = (x: number, y: number) => ({ x: (x * width) / 338, y: (y * width) / 338 });
  await userEvent.dragAndDrop(field, field, { sourcePosition: at(200, 200), targetPosition: at(36, 74) });
  await expect.element(page.getByText('That would shut someone in')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Drop wall' })).toBeDisabled();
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
  expect(tops.flat()).toEqual(tops.flat().toSorted((a, b) => a - b));
  await expect.element(page.getByRole('tab', { name: 'Move' })).toBeInViewport({ ratio: 1 });
  closeStages();
});
