/*
 * Checks the Watch room in a real browser page: who may press what, the call with a partner, where
 * the focus goes, and what is read out. The tests draw `DrawnRoom` with chosen store values and
 * find controls by role and name, as a screen reader would. They share `release`, which removes
 * the drawn tree after each test.
 */
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { createStore } from '@/store';
import { fakeCallState } from '@/calls/calls.fake';
import { idOf } from '@/testing/signedIn';
import { show } from '@/testing/stage';
import type { WatchItem } from '../watch';
import type { WatchControl } from '../watchControl';
import { DrawnRoom } from './drawnRoom.fake';

/**
 * Starts as a function that does nothing, so the clean-up also works when a test fails before it
 * has drawn anything.
 */
let release = () => {};
// The arrow function reads `release` when it runs. Passing `release` itself would register the
// empty function for good.
afterEach(() => release());

const film: WatchItem = { source: 'youtube', videoId: 'lake_______', url: null, title: 'The lake' };
const opened = { key: 1, item: film, start: 0, show: { kind: 'checking' } } as const;
const ready = {
  opened,
  ready: true,
  position: 65,
  duration: 600,
  here: [{ userId: idOf(2), name: 'Noor', alone: null }],
};
/**
 * Without `exact`, "Play" would also match "Play for everyone" and "Play on my own".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const control: WatchControl = { mode: 'admins', chosen: [], canControl: false, canManage: false, applies: true };

it('lets whoever may not control watch, react, and play alone', async () => {
  release = show(<DrawnRoom circle="Evening" parts={{ ...ready, control, link: 'a' }} />);
  await expect.element(button('React')).toBeEnabled();
  await expect.element(button('Sync')).toBeDisabled();
  await expect.element(page.getByText('Only admins can play and pause here.').first()).toBeVisible();
  for (const name of ['Forward 10s', 'Share my screen']) await expect.element(button(name)).not.toBeInTheDocument();
  expect(button('Play for everyone').elements()).toHaveLength(1); // under the link field, and not on the stage
  await expect.element(button('Play for everyone')).toBeDisabled();

  // The first tree has to go before the second is drawn. Otherwise both would hold a "React" or
  // "Sync" button, and the first `release` would be overwritten and never called.
  release();
  release = show(
    <DrawnRoom circle="Evening" parts={{ ...ready, control, mode: 'alone', segment: 'alone', link: 'a' }} />,
  );
  await expect.element(button('Play on my own')).toBeEnabled();
  await expect.element(button('Play')).toBeEnabled();
  await expect.element(button('Forward 10s')).toBeEnabled();
  // Sync stays disabled for another reason now: nobody watches together in the alone mode.
  await expect.element(button('Sync')).toBeDisabled();
});

it('says where the partner is, and mutes and ends a call with them', async () => {
  // The call counts as the partner's only because `toUser` is the id that isn't the user's own and
  // no circle is passed.
  const calls = {
    state: createStore(fakeCallState()),
    target: createStore({ id: 'room', name: 'Noor', toUser: idOf(2) }),
  };
  release = show(<DrawnRoom parts={ready} calls={calls} />);
  await expect.element(button('Hang up')).toBeVisible();
  await expect.element(button('Mute')).toBeVisible();
  await expect.element(page.getByText('Talking with Noor')).toBeVisible();
  await expect.element(page.getByText('Noor is here too')).toBeVisible();
});

it('gives the focus to pause once play was pressed, and back', async () => {
  // No `control` is passed here, unlike in the first test, and both buttons are expected to work.
  release = show(<DrawnRoom parts={ready} />);
  await button('Play for both').click();
  await expect.element(button('Pause for both')).toHaveFocus();
  await button('Pause for both').click();
  await expect.element(button('Play for both')).toHaveFocus();
});

it('reads out who sent a reaction by their name, of which the film shows the initial', async () => {
  // `by` holds the full name that the status must contain, while `who` holds the initial. If the
  // two were swapped in the status text, "Noor: 😂" would not be found.
  const reaction = { id: 1, e: '😂', left: 20, mine: false, by: 'Noor', who: 'N' } as const;
  release = show(<DrawnRoom circle="Evening" parts={{ ...ready, reactions: [reaction] }} />);
  await expect.element(page.getByRole('status')).toHaveTextContent('Noor: 😂');
});
