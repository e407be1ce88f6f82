/*
 * Checks in a real browser that the bottle turns gradually for a spin but takes its new angle at
 * once when a player leaves. A small table holds the players and the count of spins, and two texts
 * change one of them each. The angle is read from the style of the turned element.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Text } from '@/design/type/Text';
import { bottleAngle } from '@/games/board/party-table/partyMaths';
import { closeStages, show } from '@/testing/stage';

import { BottleRing3D } from './BottleRing3D';

const all = ['ada', 'noor', 'sam', 'bo'];

function Table() {
  const [{ players, spins }, setTable] = useState<{ players: (string | null)[]; spins: number }>({
    players: all,
    spins: 1,
  });
  // Seat 3 is the target, which is sam, and 7 is the seed; only the count of spins changes.
  const board = [0, 0, 0, 0, 3, 7, 1, spins, 0, 0];
  return (
    <>
      <BottleRing3D board={board} players={players} size={300} colours={[]} nameOf={(user) => user ?? 'Someone'} />
      <Text onPress={() => setTable({ spins, players: [...all.slice(0, 3), null] })}>Bo leaves</Text>
      <Text onPress={() => setTable({ players, spins: spins + 1 })}>Ada spins</Text>
    </>
  );
}

it('turns for a spin alone, and not when somebody leaves', async () => {
  show(<Table />);
  const ring = page.getByRole('img', { name: 'The bottle points at sam' });
  const angle = () => {
    const turned = ring.element().querySelector<HTMLElement>('[style*="rotate"]');
    return Number(/rotate\((-?[\d.]+)deg/.exec(turned?.style.transform ?? '')?.[1]);
  };
  // One spin, seed 7, place 2 in a ring of 4. When bo leaves, sam keeps place 2 but the ring has
  // 3.
  await expect.poll(angle).toBe(bottleAngle(1, 7, 2, 4));
  await page.getByText('Bo leaves').click();
  // Asked often, so that a turn on the way would be caught as the first new angle.
  await expect.poll(angle, { interval: 10 }).not.toBe(bottleAngle(1, 7, 2, 4));
  expect(angle()).toBe(bottleAngle(1, 7, 2, 3)); // no turn between
  await page.getByText('Ada spins').click();
  // An angle between the old and the new one shows that it is still turning.
  await expect.poll(angle, { interval: 10 }).toBeGreaterThan(bottleAngle(1, 7, 2, 3));
  expect(angle()).toBeLessThan(bottleAngle(2, 7, 2, 3));
  closeStages();
});
