/*
 * Tests the suggestions in a browser page, starting from one message of the partner that makes
 * 'Coming home?' fit. `open` draws them, and the text from `trailing` shows which titles the other
 * chips are told of. Network and session are replaced within the tests that need it, and put back
 * after each one.
 */
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { supabase } from '@/backend/client/supabase';
import { toMessage } from '@/backend/models/message';
import { show } from '@/testing/stage';
import { CheckInSuggestions } from './CheckInSuggestions';

/**
 * Does nothing at first, so that the clean-up also works after a test that failed before `open`.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

const onTheWay = toMessage({
  id: '1',
  sender_member_id: 'noor',
  kind: 'text',
  body: 'omw',
  created_at: new Date(Date.now() - 600_000).toISOString(),
});
const room = { id: 'us', kind: 'couple', memberId: 'ada' } as const;

function open() {
  release = show(
    <CheckInSuggestions
      room={room}
      partner={{ memberId: 'noor', name: 'Noor', userId: null }}
      messages={[onTheWay]}
      flares={[]}
      isRead
      entries={[]}
      trailing={(titles) => <Text>{`Shown: ${titles[0] ?? 'none'}`}</Text>}
    />,
  );
}

const words = (text: string | RegExp) => page.getByText(text);
const chip = page.getByRole('button', {
  name: "Send Coming home? to Noor. Suggested because Noor said they're on the way",
});

it('sends with one tap what fits, says so, and offers it no more', async () => {
  open();
  await expect.element(words('Shown: Coming home?')).toBeVisible();
  // The first press is refused, the second accepted, and any later request gets an empty list.
  // This is set only after the suggestion is visible, so that reading the settings doesn't use up
  // an answer.
  const answers = [Response.json({ message: 'flare_budget_exhausted' }, { status: 400 }), Response.json('flare')];
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => answers.shift() ?? Response.json([]));
  await chip.click();
  await expect
    .element(words("Noor hasn't answered your last 2 check-ins. You can send another once they answer."))
    .toBeVisible();
  // The same chip is still there, because a failed sending isn't remembered as sent.
  await chip.click();
  await expect.element(words('Coming home? sent to Noor.')).toBeVisible();
  await expect.element(words('Shown: Coming home?')).not.toBeInTheDocument();
});

// The chips wait 1,000 ms: an answer after 500 is in time, one after 1,400 is not.
it.each([
  ['together with what fits, when it is known in time', 500, 'Shown: Coming home?'],
  ['alone, when it comes too late to push them aside', 1_400, 'Shown: none'],
])('shows the other chips %s', async (_how, latency, shown) => {
  vi.spyOn(supabase.auth, 'getSession').mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, latency));
    // Failing is enough here, as the default settings are used then. What counts is when that
    // happens.
    throw new Error('no settings');
  });
  open();
  await new Promise((resolve) => setTimeout(resolve, 200));
  // After 200 ms both cases are still waiting, so not even the trailing chips may be drawn.
  expect(words(/^Shown/).elements()).toEqual([]);
  await expect.element(words(shown)).toBeVisible();
  // In the late case the row appears at about 1,000 ms, so this looks again at about 1,600, after
  // the settings have come at 1,400. They must not change the row any more.
  await new Promise((resolve) => setTimeout(resolve, 600));
  await expect.element(words(shown)).toBeVisible();
});

it('hides for a while what was not wanted', async () => {
  open();
  await page.getByRole('button', { name: 'Hide these suggestions for now' }).click();
  await expect.element(words('Shown: none')).toBeVisible();
});
