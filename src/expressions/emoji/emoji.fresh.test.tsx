/*
 * Runs the tab and the animated pictures in a browser, with real storage and a fake service of
 * animations. Whatever a test mounts or replaces leaves its undoing in releases, which afterEach
 * calls. Before each test the owner is set and the stored recent list removed, so that the tests
 * don't see each other's picks.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { files } from '@/platform/files/files';
import { storage } from '@/platform/kept/storage';
import { show } from '@/testing/stage';
import { AnimatedEmoji } from './AnimatedEmoji';
import { ANIMATION, fakeAnimations } from './emoji.fake';
import { EmojiTab } from './EmojiTab';

/**
 * Has to match the key that recentEmoji makes from the owner's id, as the tests read and write the
 * stored list directly.
 */
const KEY = 'velmora.emoji.recent.ada';
const host = { onEmoji: vi.fn<(emoji: string) => void>(), onSearching: vi.fn<(on: boolean) => void>() };

let releases: (() => void)[] = [];
beforeEach(async () => {
  vi.clearAllMocks();
  setOwner('ada');
  await storage.remove(KEY);
  // Another file may have left word in this browser that there is no such animation.
  await files.remove(`${files.cache}noto-emoji/1f600.none`).catch(() => {});
  // A new array rather than a push, which drops the releases that have already run.
  releases = [fakeAnimations()];
});
afterEach(() => releases.forEach((release) => release()));

const open = () => releases.push(show(<EmojiTab height={276} onBackspace={() => {}} {...host} />));
/**
 * Exact, since "grinning face" is also how "grinning face with big eyes" begins.
 */
const emoji = (name: string) => page.getByRole('button', { name, exact: true });
const header = (name: string) => page.getByRole('heading', { name });
const field = page.getByLabelText('Search emoji');

it('hands on each tap, and shows the last ones first from then on', async () => {
  // The 7 is no string and is dropped on reading, which leaves the other two in their order.
  await storage.write(KEY, '["🍲", 7, "👋"]');
  open();
  // Once picked, an emoji stands in the recent rows as well as in its group; last() takes the one
  // in the group.
  for (const name of ['grinning face', 'grinning face with big eyes']) await emoji(name).last().click();
  expect(host.onEmoji.mock.calls.flat()).toEqual(['😀', '😃']);
  // Polled, because the list is written some time after the tap. Each pick went to the front, so
  // the later one leads.
  await expect.poll(() => storage.read(KEY)).toBe('["😃","😀","🍲","👋"]');
  await expect.element(header('Recently used')).toBeVisible();
  // This time the one among the recent. It moves from fourth place to first and isn't listed
  // twice.
  await emoji('waving hand').first().click();
  await expect.poll(() => storage.read(KEY)).toBe('["👋","😃","😀","🍲"]');
});

it('finds emoji, and has the groups back without a query', async () => {
  open();
  await field.fill('pirate');
  await expect.element(header('Found')).toBeVisible();
  await expect.element(emoji('pirate flag')).toBeVisible();
  // The bar leads into rows that aren't there during a search, so it is gone.
  expect(page.getByRole('tab').elements()).toEqual([]);
  await field.fill('xyzzy');
  await expect.element(header('Nothing found')).toBeVisible();
  // Spaces alone count as no query.
  await field.fill('  ');
  await expect.element(header('Smileys')).toBeVisible();
  // Reported once for the whole search, not again for each new text.
  expect(host.onSearching.mock.calls).toEqual([[true]]);
});

it('leads to a group', async () => {
  open();
  await page.getByRole('tab', { name: 'Flags' }).click();
  await expect.element(emoji('flag: Andorra')).toBeInViewport();
});

it('is one stop for the Tab key, where the chosen group begins', async () => {
  open();
  await page.getByRole('tab', { name: 'Flags' }).click();
  await expect.element(emoji('flag: Andorra')).toBeInViewport();
  // Focus goes to the last stop before the grid, so that the next Tab enters it.
  (page.getByRole('button', { name: 'Delete the last character' }).element() as HTMLElement).focus();
  const way: (string | null | undefined)[] = [];
  // Tab enters at the first flag, the arrows move within the grid, and the second Tab leaves it
  // for the bar. Its first tab is Smileys, as nothing is recent here.
  for (const key of ['Tab', 'ArrowRight', 'ArrowDown', 'Tab']) {
    await userEvent.keyboard(`{${key}}`);
    way.push(document.activeElement?.ariaLabel);
  }
  expect(way).toEqual(['chequered flag', 'triangular flag', 'flag: Andorra', 'Smileys']);
});

/** In the middle of the first emoji. The test's page stands scaled in a larger one, which is what the browser's input knows. */
function mouse(type: 'mousePressed' | 'mouseReleased') {
  const { x, y, width, height } = emoji('grinning face').element().getBoundingClientRect();
  // The height of the frame as seen from outside, by its height inside. A page 800 high shown at
  // 400 gives 0.5, so a point at 100 is sent as 50. Without a frame the scale is 1.
  const scale = (window.frameElement?.getBoundingClientRect().height ?? innerHeight) / innerHeight;
  const at = { x: (x + width / 2) * scale, y: (y + height / 2) * scale };
  return cdp().send('Input.dispatchMouseEvent', { type, ...at, button: 'left', clickCount: 1 } as never);
}

it('shows a held emoji large, and does not take it for a tap', async () => {
  open();
  const large = page.getByRole('img', { name: 'grinning face', exact: true });
  const seen = async () => expect.element(large).toBeVisible();
  await emoji('grinning face').hover();
  // Press and release are sent apart, as a click would let go before the hold is noticed.
  await mouse('mousePressed');
  await seen(); // however long that takes
  await mouse('mouseReleased');
  await expect.element(large).not.toBeInTheDocument();
  (emoji('grinning face').element() as HTMLElement).focus();
  // The keyboard's way to a context menu. No release follows it, so the large emoji has to go by
  // itself.
  await userEvent.keyboard('{Shift>}{F10}{/Shift}');
  await seen();
  await expect.element(large).not.toBeInTheDocument(); // by itself
  expect(host.onEmoji).not.toHaveBeenCalled();
});

it('plays an animation, and keeps to the text where there is none that makes sense', async () => {
  // The newer fake answers first. What it has for 1f603 passes the loader's check, having an array
  // of layers, but can't be drawn; the waving hand has no entry and gets a 404.
  releases.push(fakeAnimations({ '1f603': { layers: [{ ty: 4 }] }, '1f600': ANIMATION }));
  releases.push(
    show(
      <>
        <AnimatedEmoji emoji="😀" size={88} />
        <AnimatedEmoji emoji="😃" size={88} />
        <AnimatedEmoji emoji="👋" size={88} />
      </>,
    ),
  );
  const picture = (name: string) => page.getByRole('img', { name, exact: true });
  await expect.poll(() => picture('grinning face').element().querySelector('svg path')).toBeTruthy();
  // The text gives way once the animation is drawn.
  await expect.element(picture('grinning face')).toHaveTextContent('');
  await expect.element(picture('grinning face with big eyes')).toHaveTextContent('😃');
  await expect.element(picture('waving hand')).toHaveTextContent('👋');
});

it('keeps to its square, however much is joined into one', async () => {
  // Sixty hands with joiners between them are one sequence to the code, but fonts have no single
  // picture for it and draw many side by side.
  const crowd = Array(60).fill('👋').join('\u200D');
  releases.push(show(<AnimatedEmoji emoji={crowd} size={88} />));
  const picture = page.getByRole('img', { name: crowd });
  await expect.element(picture).toBeVisible();
  const { right, top } = picture.element().getBoundingClientRect();
  // Half a size to the right of the square and halfway down, where the overflow would show.
  expect(picture.element().contains(document.elementFromPoint(right + 44, top + 44))).toBe(false);
});
