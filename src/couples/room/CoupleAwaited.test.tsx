/*
 * Draws each of the couple's screens, and games opened from the room, while the read of its
 * members keeps failing. Each must offer "Try again" rather than go blank or claim that there is
 * no partner.
 */
import type { ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { DiceScreen } from '@/games/board/dice/DiceScreen';
import { TriviaScreen } from '@/games/party/trivia/TriviaScreen';
import { LiveGame } from '@/games/sessions/live/LiveGame';
import { circleOf, idOf } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { RevealScreen } from '../rounds/RevealScreen';
import { SafetyCodeScreen } from '../secret/SafetyCodeScreen';
import { SecretChatScreen } from '../secret/SecretChatScreen';
import { CoupleInfoScreen } from '../settings/CoupleInfoScreen';
import { CoupleProvider } from './CoupleProvider';
import { CouplesHome } from './CouplesHome';

let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

// One row per screen. The first entry fills the `%s` of the test's name, and the second is a
// function, so the screen is created inside its own test.
it.each<[screen: string, draw: () => ReactNode]>([
  ['the home', () => <CouplesHome />],
  ['the info', () => <CoupleInfoScreen />],
  ['a question', () => <RevealScreen />],
  ['the secret chat', () => <SecretChatScreen />],
  ['the safety code', () => <SafetyCodeScreen />],
  ['the dice', () => <DiceScreen />],
  ['the trivia', () => <TriviaScreen />],
  ['a game', () => <LiveGame />],
])('%s stays, and says that it could not load, while nobody knows who is in the room', async (_, draw) => {
  vi.spyOn(console, 'error').mockReturnValue(); // reports
  // Rejects each time, so the retry fails as well.
  const constellation_members = vi.fn<() => Promise<never>>(() => Promise.reject(new TypeError('Failed to fetch')));
  release = show(
    <PeopleStage rooms={[circleOf(1, 'Us', 'couple')]} answers={{ constellation_members }}>
      <Opened by={{ id: idOf(7), pack: 'night' }}>
        <CoupleProvider>{draw()}</CoupleProvider>
      </Opened>
    </PeopleStage>,
  );
  // The click waits for the button, which means that the first failure has already reached the
  // screen.
  await page.getByRole('button', { name: 'Try again', exact: true }).click();
  // More than one call proves that the button really reads again.
  await expect.poll(() => constellation_members.mock.calls.length).toBeGreaterThan(1);
  // After the second failure the button must still be there, or be back.
  await expect.element(page.getByRole('button', { name: 'Try again', exact: true })).toBeVisible();
});
