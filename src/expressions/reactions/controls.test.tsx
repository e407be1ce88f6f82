/*
 * Runs the pill, the row, the sheet and the picker in a real browser page and finds them by role
 * and label, as a screen reader would. The tests share one set of groups, with ada as the user.
 * What a test shows is kept in release, which is called after it together with the release of the
 * fake animations.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { fakeAnimations } from '../emoji/emoji.fake';
import { groupReactions } from './reaction';
import { ReactionPicker } from './ReactionPicker';
import { ReactionPill } from './ReactionPill';
import { ReactionRow } from './ReactionRow';
import { ReactionsSheet } from './ReactionsSheet';

/**
 * Starts as an empty function, so that the cleanup can call it even when a test fails before
 * anything is shown.
 */
let release = () => {};
let releaseAnimations = () => {};
// The void matters: Vitest takes a function returned from beforeEach for a cleanup, and would call
// this release a second time.
beforeEach(() => void (releaseAnimations = fakeAnimations({})));
afterEach(() => {
  release();
  releaseAnimations();
});

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * The spread splits the string into five emoji, one per person: ada and noor share 👍, the other
 * three stand alone. That makes four groups and five reactions.
 */
const groups = groupReactions(
  [...'👍👍😂😮😢'].map((emoji, n) => ({ userId: ['ada', 'noor', 'sam', 'kim', 'lee'][n] ?? '', emoji })),
  'ada',
);

it('shows the emoji used first with the count of all, and offers to take the chosen one back', async () => {
  const pick = vi.fn<(emoji: string) => void>();
  release = show(
    <View>
      <ReactionPill groups={groups} onPress={() => {}} />
      <ReactionRow quick={['👍', '😂']} chosen="👍" onPick={pick} onMore={() => pick('more')} />
    </View>,
  );
  // The label names all four groups, while the pill draws three emoji and the total: 2 + 1 + 1 + 1
  // = 5.
  await expect.element(button('Reactions: 👍 2, 😂 1, 😮 1, 😢 1')).toHaveTextContent('👍😂😮5');
  for (const name of ['Remove 👍', 'React 😂', 'More emoji']) await button(name).click();
  expect(pick.mock.calls.flat()).toEqual(['👍', '😂', 'more']);
});

it('lists who reacted, lets only the user’s own row be pressed, and closes by the back button', async () => {
  const takeBack = vi.fn<(emoji: string) => void>();
  // Holds the open state as a parent would, so that closing really takes the sheet away.
  function Thread() {
    const [isOpen, setOpen] = useState(true);
    const close = () => setOpen(false);
    return isOpen ? (
      <ReactionsSheet groups={groups} nameOf={(id) => id} me="ada" onTakeBack={takeBack} onClose={close} />
    ) : null;
  }
  release = show(<Thread />);
  await button('You reacted 👍. Tap to remove').click();
  expect(takeBack).toHaveBeenCalledExactlyOnceWith('👍');
  // Matches the user's own row too, because its label also has "reacted" in it.
  const others = page.getByLabelText(/ reacted /).elements();
  expect(others.map(({ ariaLabel }) => ariaLabel)).toEqual([
    'You reacted 👍. Tap to remove',
    'noor reacted 👍',
    'sam reacted 😂',
    'kim reacted 😮',
    'lee reacted 😢',
  ]);
  // The same pattern among buttons finds just one, so the rows of the others can't be pressed.
  expect(button(/ reacted /).elements()).toHaveLength(1);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => page.getByRole('dialog').elements()).toEqual([]);
});

it('takes every emoji for a reaction that can be one', async () => {
  const pick = vi.fn<(emoji: string) => void>();
  release = show(<ReactionPicker onPick={pick} onClose={() => {}} />);
  await page.getByLabelText('Search emoji').fill('keycap 1');
  // Its emoji begins with the plain digit 1, so this press must leave no call behind; the flag,
  // four code points with none in ASCII, is the single one expected below.
  await button('keycap: 1').click();
  await page.getByLabelText('Search emoji').fill('pirate');
  await button('pirate flag').click();
  expect(pick.mock.calls).toEqual([['🏴‍☠️']]);
});
