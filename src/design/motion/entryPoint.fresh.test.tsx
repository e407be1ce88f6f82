import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Hex } from '@/design/shapes/Hex';
import { DText } from '@/design/type/DText';
import { show } from '@/testing/stage';
import { Press } from '.';

it('fetches no drawing engine for a page of buttons, texts and hexagons', async () => {
  const leave = show(
    <Press accessibilityRole="button">
      <Hex size={40} letter="Ada" />
      <DText>Say hello</DText>
    </Press>,
  );
  await expect.element(page.getByText('Say hello')).toBeVisible();
  await new Promise((done) => setTimeout(done, 300));
  const fetched = performance.getEntriesByType('resource').map(({ name }) => name);
  expect(fetched).toContainEqual(expect.stringMatching(/design\/motion\/Press/));
  const address = /\?import&url$/; // the engine's address, which the module to load it with does know
  expect(fetched.filter((name) => name.includes('canvaskit') && !address.test(name))).toEqual([]);
  leave();
});
