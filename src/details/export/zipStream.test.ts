/*
 * Checks that addText lets other work run while it writes 5,000 lines.
 */
import { expect, it } from 'vitest';
import { ZipStream } from './zipStream';

it('lets the screen move while it writes a long chat', async () => {
  let made = 0;
  function* chat() {
    for (; made < 5_000; made++) yield 'Some words that somebody said to somebody else on an evening.';
  }
  let atOnce = 0;
  let isWriting = true;
  // Notes on every turn how many lines were made since the last one; a piece of 16,384 characters
  // holds about 265 of them.
  const look = (before: number) => {
    atOnce = Math.max(atOnce, made - before);
    if (isWriting) setImmediate(look, made);
  };
  look(0);
  const zip = new ZipStream(() => {});
  await zip.addText('chat.txt', chat());
  isWriting = false;
  expect(made).toBe(5_000);
  expect(atOnce).toBeLessThan(1_000);
});
