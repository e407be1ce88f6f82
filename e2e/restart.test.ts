/*
 * Carries a chat, a game and a voice call across a stop and new start of the backend. The backend
 * comes from a file-scoped fixture that keeps its data in a temporary directory, and the test
 * starts the second one on the same directory and port. The pages are not reloaded after the stop,
 * so they have to find their way back by themselves.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { startBackend } from '../local/backend';
import { meet, press, said, write } from './chatPage';
import { button, play } from './gamePage';
import { it as journey } from './world';

const it = journey
  .extend('data', { scope: 'file' }, async ({}, { onCleanup }) => {
    const data = await mkdtemp(join(tmpdir(), 'velmora-restart-'));
    onCleanup(() => rm(data, { recursive: true }));
    return data;
  })
  .extend('backend', { scope: 'file' }, async ({ data }, { onCleanup }) => {
    const backend = await startBackend({ app: 'dist/web', data });
    onCleanup(backend.close);
    return backend;
  });

it('goes on with a chat, a game and a call when the backend has restarted', async ({
  backend,
  data,
  invite,
  onTestFinished,
}) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  await sam.goto(`/thread/${id}`);
  await write(sam, 'Who wins?');
  await play(people.slice(0, 2), ['start_circle_game', { p_circle: id, p_kind: 'tictactoe' }]);
  for (const page of [ada, noor]) await press(page, /^Voice/);
  await button(noor, 'Voice, live with 2').waitFor();

  await backend.close();
  // Written while nothing answers, so the message has to wait in the page until there is a backend
  // again.
  await write(sam, 'Still there?');
  // The port is taken from the old address because the open pages go on asking there.
  const again = await startBackend({ app: 'dist/web', data, port: Number(new URL(backend.url).port) });
  onTestFinished(again.close);

  await said(sam, /^You: Still there\?, .* · (sent|delivered|read)$/).waitFor();
  const square = (page: Page) => page.getByRole('button', { name: /^Square 5,/ });
  await square(ada).click();
  await expect.poll(() => square(noor).getAttribute('aria-label')).toBe("Square 5, Ada's");
  for (const page of [ada, noor]) await button(page, 'Voice, live with 2').waitFor();
});
