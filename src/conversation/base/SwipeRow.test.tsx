/*
 * Drives a row with real mouse input, sent through the browser's debugging protocol, and checks
 * what a swipe asks for and how far the row moves. `open` shows a row 300 wide, `swipe` or single
 * `send` calls move the pointer, and `told` collects the answers in order. The row's callbacks run
 * later than the input, so results are polled for.
 */
import type {} from '@vitest/browser-playwright';
import { Pressable, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { SwipeRow } from './SwipeRow';

const told = vi.fn<(what: string) => void>();
let release = () => {};
afterEach(() => {
  release();
  told.mockClear();
});

/** The test's page stands scaled in a larger one, which is what the browser's own input knows. */
const scale = () => (window.frameElement?.getBoundingClientRect().height ?? innerHeight) / innerHeight;
/**
 * Takes page coordinates and scales them. The height stays at 50, halfway down the message, and
 * `buttons` is 1 while the button is held.
 */
const send = (type: string, x: number, buttons = 1) =>
  cdp().send('Input.dispatchMouseEvent', {
    type,
    x: x * scale(),
    y: 50 * scale(),
    button: 'left',
    buttons,
    clickCount: 1,
  } as never);

/** Swipes from the middle over the given distances, in dp. */
async function swipe(...distances: number[]) {
  // Distances count from the press at 150, not from the last stop, and each is reached in two
  // moves. So [70, 40] goes to 185 and 220, then 170 and 190, and lets go at 190.
  await send('mousePressed', 150);
  for (const distance of distances) {
    await send('mouseMoved', 150 + distance / 2);
    await send('mouseMoved', 150 + distance);
  }
  await send('mouseReleased', 150 + (distances.at(-1) ?? 0), 0);
}

/**
 * Without `onReply` the row has no action to the right; the menu is there in any case.
 */
function open(onReply?: () => void) {
  release = show(
    <View style={{ width: 300 }}>
      <SwipeRow mine={false} onReply={onReply} onMenu={() => told('menu')}>
        <Pressable accessibilityLabel="Message" onPress={() => told('press')} style={{ width: 300, height: 100 }} />
      </SwipeRow>
    </View>,
  );
  return page.getByLabelText('Message');
}

// 55 and 57 lie on either side of the threshold. The third case passes it and returns, as the
// place of release decides, not the farthest point.
it.each<[string, number[], string[]]>([
  ['nothing short of the threshold', [55], []],
  ['a reply from there on', [57], ['reply']],
  ['nothing when the finger has come back', [70, 40], []],
  ['the menu to the left', [-57], ['menu']],
  ['a press where it stands still', [0], ['press']],
])('asks for %s', async (_, distances, asked) => {
  const message = open(() => told('reply'));
  await expect.element(message).toBeVisible();
  await swipe(...distances);
  // An empty list matches at once, so for those cases the check after the wait is the one that
  // counts.
  await expect.poll(() => told.mock.calls.flat()).toEqual(asked);
  await new Promise((done) => setTimeout(done, 30)); // a press would come later
  expect(told.mock.calls.flat()).toEqual(asked);
});

it('stays where it is on a side without an action', async () => {
  const message = open();
  await expect.element(message).toBeVisible();
  const left = () => message.element().getBoundingClientRect().left;
  // Moves of 40 and 80 to the right leave the row at 0, while 40 to the left takes it along by 40.
  await send('mousePressed', 150);
  await send('mouseMoved', 190);
  await send('mouseMoved', 230);
  expect(left()).toBe(0);
  await send('mouseMoved', 110);
  await expect.poll(left).toBe(-40);
  await send('mouseReleased', 110, 0);
  await expect.poll(left).toBeCloseTo(0, 0);
});
