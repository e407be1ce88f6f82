/*
 * Checks that the live region is emptied before each announcement fills it, so equal words in a
 * row still make two changes.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { screenReader } from './screenReader';

it('says one thing after the other, also the same words twice, as changes of what is read out', async () => {
  const said: string[] = [];
  screenReader.announce('Your turn');
  const region = page.getByRole('status');
  await expect.element(region).toHaveTextContent('Your turn');
  // Watching begins once the first words stand there, so the record starts with the emptying
  // before the second.
  new MutationObserver(() => said.push(region.element().textContent ?? '')).observe(region.element(), {
    childList: true,
  });
  screenReader.announce('Your turn');
  screenReader.announce('Noor joined'); // at once, and takes nobody's words
  await expect.poll(() => said).toEqual(['', 'Your turn', '', 'Noor joined']);
});
