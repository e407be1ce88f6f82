/*
 * Drives real key presses through a list and a board to check where the focus lands. The list
 * mixes rows with a slider that has arrow keys of its own, between a button before it and one
 * after it. The board disables its only button once pressed, which leaves the focus without a
 * place.
 */
import { useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { adjustable } from './adjustable';
import { useArrowKeys } from './arrowKeys';
import { Reach } from './reach';

/** Rows as a list leaves them in the page: not in the order in which they stand. */
const ROWS = [7, 2, 9, 0, 4, 1, 8, 3, 6, 5];

/**
 * The slider's step, which must stay uncalled: the list handles the arrow in the capture phase and
 * prevents its default, and the slider then ignores it.
 */
const step = vi.fn<() => void>();

function Page() {
  return (
    <View>
      <Pressable>
        <Text>Head</Text>
      </Pressable>
      <View {...useArrowKeys()}>
        <ScrollView style={{ height: 250 }} contentContainerStyle={{ height: 1000 }}>
          {ROWS.map((row) => (
            <Pressable key={row} style={{ position: 'absolute', top: row * 100, height: 90 }}>
              <Text>Row {row}</Text>
            </Pressable>
          ))}
          <View {...adjustable(step).view} style={{ position: 'absolute', top: 310, height: 50 }}>
            <Text>Slider</Text>
          </View>
        </ScrollView>
      </View>
      <Pressable>
        <Text>Foot</Text>
      </Pressable>
    </View>
  );
}

it('stops once in a list, which the arrow keys walk as it stands', async () => {
  const release = show(<Page />);
  await expect.poll(() => document.body.textContent).toContain('Foot');
  const way: (string | null | undefined)[] = [];
  for (const keys of ['Tab', 'Tab', 'ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowUp', 'Tab', 'Shift>}{Tab}{/Shift']) {
    await userEvent.keyboard(`{${keys}}`);
    way.push(document.activeElement?.textContent);
  }
  // Tab enters at Row 2, whose top at 200 is the last within the height of 250. The slider's lower
  // edge at 360 puts it between Row 2 at 290 and Row 3 at 390. Coming back from Foot, the list has
  // scrolled, so the last row that shows is Row 4.
  expect(way).toEqual(['Head', 'Row 2', 'Slider', 'Row 3', 'Slider', 'Row 2', 'Foot', 'Row 4']);
  expect(step).not.toHaveBeenCalled();
  release();
});

function Board() {
  const [moves, setMoves] = useState(0);
  return (
    <Reach isInFront>
      <View {...useArrowKeys({ grid: true })} role="group" aria-label="Board">
        <Pressable role="button" disabled={moves > 0} onPress={() => setMoves(1)}>
          <Text>{moves > 0 ? 'Taken' : 'Free'}</Text>
        </Pressable>
      </View>
      <Pressable role="button">
        <Text>Sound</Text>
      </Pressable>
    </Reach>
  );
}

it('stays on a board that waits for others', async () => {
  const release = show(<Board />);
  await page.getByRole('button', { name: 'Free' }).click();
  // The board has tabIndex -1: it can take the focus from code, though Tab passes it by. The focus
  // must not move on to Sound.
  await expect.poll(() => document.activeElement?.ariaLabel).toBe('Board');
  release();
});
