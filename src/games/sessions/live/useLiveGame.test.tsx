/*
 * Checks that the move to a rematch waits while another screen lies over the result. The calls
 * given to useLiveGame are plain functions, and the listener for the next game is kept in a
 * variable so that the test can announce a rematch itself. It must do so after the chat has opened
 * and before going back.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import type { RematchListener } from '../data/gameFeeds';
import { aGame } from '../model/circleGame.fake';
import { useLiveGame } from './useLiveGame';

standStill();

it('leaves a chat over the result where it is, and goes along once the user is back', async () => {
  let rematch: RematchListener | undefined;
  function Result() {
    const { game } = useLiveGame(
      'game',
      {
        read: async () => aGame({ status: 'won', updatedAt: 1 }),
        follow: () => () => {},
        followNext: (_, listener) => {
          rematch = listener;
          return () => {};
        },
        where: { game: 'game', step: 'game' },
        sentence: (_, fallback) => fallback,
        counted: () => false,
      },
      (nextId) => router.replace(`/play/${nextId}`),
    );
    // Nothing is drawn until the game has been read, so waiting for this text also waits for that.
    return game && <p>You won!</p>;
  }
  const release = show(<Result />);
  await expect.element(page.getByText('You won!')).toBeVisible();
  router.push('/thread/1');
  await expect.element(page.getByText('At /thread/1')).toBeVisible();
  rematch?.made('next');
  // A move made too early would show within this pause; there is no change to wait for instead.
  await new Promise((resolve) => setTimeout(resolve, 200));
  await expect.element(page.getByText('At /thread/1')).toBeVisible();
  router.back();
  await expect.element(page.getByText('At /play/next')).toBeVisible();
  release();
});
