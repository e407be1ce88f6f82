/*
 * Plays moves on the drawn board in a browser and follows them by the spoken names of pits and
 * stores. `Table` takes the server's part: a press sows the pit and hands the new board straight
 * back, so whatever is seen on the way there is the board's own replay.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { closeStages, show } from '@/testing/stage';
import { AyoBoard3D } from './AyoBoard3D';
import { ayoSowSteps } from './ayo';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const store = (name: string) => page.getByRole('img', { name, exact: true });

/** The server answers at once. */
function Table({ start, isOld }: { start: number[]; isOld?: boolean }) {
  const [board, setBoard] = useState(start);
  return (
    <AyoBoard3D
      pits={board.slice(0, 12)}
      stores={board.slice(12)}
      mySeat={1}
      nameOf={() => 'Noor'}
      onPitPress={(pit) => setBoard(ayoSowSteps(board, 1, pit).board)}
      isOld={() => !!isOld}
    />
  );
}

it('shows a move as it was made, and a second one from where the first has led', async () => {
  // The one seed of pit 1 brings pit 2 to four, which are taken: the store gets 4 and pit 2 is
  // left with 0.
  show(<Table start={[1, 3, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0]} />);
  await expect.element(button("Noor's pit 1, 0 seeds")).toBeDisabled();
  await button('Your pit 1, 1 seed').click();
  await expect.element(button('Your pit 2, 4 seeds')).toBeVisible(); // before they are taken
  await expect.element(store('Your store, 4 seeds')).toBeVisible();
  await expect.element(button('Your pit 2, 0 seeds')).toBeDisabled();
  await button('Your pit 6, 1 seed').click();
  await expect.element(button("Noor's pit 1, 1 seed")).toBeVisible();
  closeStages();
});

it('shows at once where an old move has led', async () => {
  // Eleven seeds from pit 1 fall one to a pit, the last into the far side's pit 6.
  show(<Table start={[11, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]} isOld />);
  await button('Your pit 1, 11 seeds').click();
  await expect.element(button("Noor's pit 6, 1 seed"), { timeout: 1_000 }).toBeVisible(); // four seconds of stones
  closeStages();
});
