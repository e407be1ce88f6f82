/*
 * Runs sheets in a real browser and checks how they are dragged, closed, routed to and reopened.
 * Most tests mount through `open`, which waits until the panel rests and answers the title's top
 * edge; later positions are measured against that number. Drags go through `finger`, which sends
 * touches over the browser's debugging protocol with timestamps of its own. The tests share the
 * `close` mock, the `leave` function that unmounts what is shown, and the touch clock `lastTouch`.
 * The hooks clear the mock before each test, then unmount and reset the motion preference after
 * it.
 */
import type {} from '@vitest/browser-playwright';
import { Stack, router } from 'expo-router';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { rubberBand } from '@/design/scroll/rubberBand';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { preferMotion } from '@/testing/motion';
import { show, showRoutes } from '@/testing/stage';
import { MoreMenu } from './MoreMenu';
import { Sheet } from './Sheet';

const close = vi.fn<() => void>();
/**
 * Starts as a function that does nothing, so the cleanup also works after a test that failed
 * before it showed anything.
 */
let leave = () => {};

const closers = () => page.getByRole('button', { name: 'Close' });
const title = () => page.getByRole('heading', { name: 'Plans' });
/**
 * The title rides on the panel, so its top edge tells how far the panel has moved.
 */
const top = () => title().element().getBoundingClientRect().top;
const frame = () => new Promise(requestAnimationFrame);
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));
/** Longer than a sheet takes to leave. */
const leaving = () => pause(320);

/** Answers where the title rests. */
async function open() {
  leave = show(
    <Sheet title="Plans" onClose={close}>
      <View style={{ height: 240 }}>
        <Text>Dinner</Text>
      </View>
    </Sheet>,
  );
  // Its place alone does not tell: on a busy machine it stands still on its way, or has not set out yet.
  const panel = () => title().element().closest<HTMLElement>('[style*="translateY"]');
  await expect.poll(() => panel()?.style.transform).toBe('translateY(0px)');
  return top();
}

// Vitest takes a function returned from this hook as a cleanup and calls it after the test.
// `mockClear` returns the mock itself, so without `void` the cleanup would call `close`.
beforeEach(() => void close.mockClear());
afterEach(async () => {
  leave();
  await preferMotion('no-preference');
});

/**
 * Outlives the single test, because the browser compares a touch with the one before it, whichever
 * test sent that.
 */
let lastTouch = 0;

/** Events with times of their own, so that a busy machine doesn't change their speed. */
function finger() {
  // The test's page stands scaled in a larger one, which is what the browser's own input knows.
  const outer = window.frameElement?.getBoundingClientRect();
  // A page 800 high that is shown 400 high gives 0.5, so a touch meant for (180, 600) is sent as
  // (90, 300). Without a frame around it the scale is 1.
  const scale = (outer?.height ?? innerHeight) / innerHeight;
  // This clock can run ahead of the real one: four moves of 200 ms add 0.8 s to it, however
  // briefly the test waited. The next finger then starts 0.1 s after the last touch instead of at
  // the present time.
  let now = Math.max(Date.now() / 1000, lastTouch + 0.1); // the browser drops what seems older than the touch before
  const send = (type: string, ms: number, ...touchPoints: { x: number; y: number }[]) => {
    lastTouch = now += ms / 1000;
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: now } as never);
  };
  const at = (x: number, y: number) => ({ x: x * scale, y: y * scale });
  return {
    down: (x: number, y: number) => send('touchStart', 0, at(x, y)),
    /** Waits until the page has heard it: the browser makes one of several moves in a frame. */
    async move(x: number, y: number, ms: number) {
      await send('touchMove', ms, at(x, y));
      await frame();
      await frame();
    },
    // The protocol wants an empty list of points when a touch ends. `ms` is how long the finger
    // rested after its last move, which lowers the speed at which it lets go.
    up: (ms: number) => send('touchEnd', ms),
  };
}

const HANDLE = -18; // above the title
const X = 180;

// After the name come the share of the panel's height to drag, the milliseconds for each of four
// moves, the expected calls of `close`, and the rest before lifting, 8 ms unless given. The last
// two rows differ in nothing but that rest, so there the speed at the end decides.
it.each([
  ['stays after a slow drag over less than a third', 0.3, 200, 0],
  ['closes after a slow drag over more', 0.4, 200, 1],
  ['stays after a throw that came to rest', 0.2, 10, 0, 300],
  ['closes after a flick', 0.2, 10, 1],
])('%s', async (_, share, msPerStep, closes, rest = 8) => {
  const start = await open();
  // The panel's top edge lies 18 + 12 = 30 above the title. With a window 800 high and the title
  // at 500 the height is 330, so a share of 0.4 is a drag of 132, in four moves of 33.
  const height = innerHeight - start - HANDLE + 12;
  const { down, move, up } = finger();
  const y = start + HANDLE;
  await down(X, y);
  for (let step = 1; step <= 4; step++) await move(X, y + (share * height * step) / 4, msPerStep);
  await expect.poll(top).toBeCloseTo(start + share * height, 0);
  await up(rest);
  // Where no call is expected, the poll below would pass at once, so the time for leaving has to
  // be over first.
  await leaving();
  await expect.poll(() => close.mock.calls.length).toBe(closes);
  // `closes` is 0 or 1 and so serves as a factor too. The title can still be measured after
  // leaving, since the mock doesn't unmount the sheet.
  const rests = start + closes * (height + 40); // out of sight, shadow and all
  await expect.poll(() => Math.abs(top() - rests)).toBeLessThan(1);
});

it('gives way less and less to a pull upward, and none to a swipe or to its content', async () => {
  const start = await open();
  const height = innerHeight - start - HANDLE + 12;
  const { down, move, up } = finger();
  // Leaves the finger down, so that the position can be checked while it still holds the panel.
  const drag = async (from: { x: number; y: number }, x: number, y: number) => {
    await down(from.x, from.y);
    for (let step = 1; step <= 3; step++) await move(from.x + (x * step) / 3, from.y + (y * step) / 3, 100);
  };
  await drag({ x: X, y: start + HANDLE }, 0, -height);
  await expect.poll(top).toBeCloseTo(start + rubberBand(-height, height), 0);
  await up(300);
  await expect.poll(() => Math.abs(top() - start)).toBeLessThan(0.5);

  const content = page.getByText('Dinner').element().getBoundingClientRect();
  // The first drag starts on the handle but goes mostly sideways, 200 across and 40 down. The
  // second goes straight down, but starts on the content.
  for (const [from, x, y] of [
    [{ x: 100, y: start + HANDLE }, 200, 40],
    [{ x: content.x + 5, y: content.y + 5 }, 0, 150],
  ] as const) {
    await drag(from, x, y);
    // The title should not move at all, so a poll would succeed before a wrong movement could
    // show. The pause gives it time to appear.
    await pause(50);
    expect(top()).toBeCloseTo(start, 0);
    await up(8);
  }
  await leaving();
  expect(close).not.toHaveBeenCalled();
});

it('closes once when the scrim and the button are pressed together', async () => {
  await open();
  const button = closers().element() as HTMLElement;
  // Goes from the button up to the panel that carries the transform, then two levels up to the
  // host, and takes the host's direct child that is hidden from screen readers.
  const scrim = button
    .closest('[style*="transform"]')
    ?.parentElement?.parentElement?.querySelector<HTMLElement>(':scope > [aria-hidden]');
  scrim?.click();
  button?.click();
  button?.click();
  expect(close).not.toHaveBeenCalled(); // it is still on its way
  await leaving();
  expect(close).toHaveBeenCalledOnce();
});

it('leaves by itself when it is turned off, and tells first that it sets out', async () => {
  const setOut = vi.fn<() => void>();
  function Plans() {
    const [isOpen, setOpen] = useState(true);
    return (
      <Sheet open={isOpen} title="Plans" onLeave={setOut} onClose={close}>
        <Text onPress={() => setOpen(false)}>Leave</Text>
      </Sheet>
    );
  }
  leave = show(<Plans />);
  await expect.element(title()).toBeVisible();
  (page.getByText('Leave').element() as HTMLElement).click();
  // Asks every 5 ms, because the next line must run between setting out and having left, and a
  // sheet is gone within 320 ms.
  await expect.poll(() => setOut.mock.calls.length, { interval: 5 }).toBe(1);
  expect(close).not.toHaveBeenCalled();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(setOut).toHaveBeenCalledOnce();
});

it('is there and gone at once under reduced motion', async () => {
  await preferMotion('reduce');
  await open();
  // A dispatched event is handled before the call returns, so the next line can demand `close`
  // without any waiting.
  closers()
    .last()
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }));
  expect(close).toHaveBeenCalledOnce();
});

it('stands over the screen beneath as a screen of its own, and leads back to it', async () => {
  leave = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
          <Stack.Screen name="plans" options={{ presentation: 'transparentModal', animation: 'none' }} />
        </Stack>
      </ThemeProvider>
    ),
    './index.tsx': () => <Text>Home</Text>,
    './plans.tsx': () => <Sheet title="Plans" onClose={router.back} />,
  });
  const home = page.getByText('Home');
  await expect.element(home).toBeVisible();
  router.push('/plans');
  await expect.element(title()).toBeVisible();
  // The route beneath must still be drawn while the sheet is open, not just be there again after
  // going back.
  expect(home.element().checkVisibility()).toBe(true);
  await closers().last().click();
  await expect.element(title()).not.toBeInTheDocument();
  await expect.element(home).toBeVisible();
});

it('holds a menu whose actions run once, and which opens anew while its last window still fades', async () => {
  const mute = vi.fn<() => void>();
  const items = [{ key: 'mute', title: 'Mute', onPress: mute }];
  leave = show(<MoreMenu kicker="Circle" items={items} button={(open) => <Text onPress={open}>Open</Text>} />);
  // A locator looks its element up anew at each use, so this one also finds the item in a menu
  // that was opened later.
  const item = page.getByRole('dialog', { name: 'More' }).getByRole('button', { name: 'Mute' });
  const open = async () => {
    (page.getByText('Open').element() as HTMLElement).click();
    await expect.element(item).toBeVisible();
  };
  await expect.element(page.getByText('Open')).toBeVisible();
  await open();
  await closers().last().click();
  const fading = () => item.element().closest('[style*="animation"], [class*="animation"]');
  // While no animated ancestor is found, the body is asked instead, and the poll goes on until the
  // fading window lets presses through.
  await expect.poll(() => getComputedStyle(fading() ?? document.body).pointerEvents).toBe('none');
  await open();
  await item.click();
  // The second press goes straight to the element, without the checks of a locator's click, so it
  // can still hit a menu that is already leaving.
  (item.element() as HTMLElement).click();
  expect(mute).toHaveBeenCalledOnce();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  await open();
  // An event made without `cancelable` can't be cancelled, so `dispatchEvent` returns true and the
  // poll goes on to count the dialogs. Each round presses again.
  const pressBack = () => document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
  await expect.poll(() => pressBack() && page.getByRole('dialog').elements()).toHaveLength(0); // heard once it stands
});
