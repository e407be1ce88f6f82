/*
 * Walks through the frame's question in a browser: first the user declines, which must leave the
 * game alone, then agrees, which must call onEnd once and remove the sheet.
 */
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { GameFrame } from './GameFrame';

it('ends a game only once the user has said so twice, and is out of the way before it does', async () => {
  const seen = vi.fn<(open: boolean) => void>();
  const question = page.getByText('End this game?');
  const release = show(
    <GameFrame title="Dice" onEnd={() => seen(true)}>
      <Text>The table</Text>
    </GameFrame>,
  );
  await page.getByRole('button', { name: 'End game' }).click();
  await page.getByRole('button', { name: 'Keep playing' }).last().click();
  await expect.element(question).not.toBeInTheDocument();
  expect(seen).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'End game' }).click();
  // The header's button and the sheet's pill share this label, so the last match is taken to reach
  // the pill.
  await page.getByRole('button', { name: 'End game' }).last().click();
  expect(seen).toHaveBeenCalledTimes(1);
  await expect.element(question).not.toBeInTheDocument();
  release();
});
