/*
 * Tests the counting and progress marks and the typing dots in a real browser, with motion allowed
 * so that their animations really run. The bar is checked with frames held and passed by hand,
 * while the dots run in real time and are polled. Each test leaves its unmount function in
 * `release` for the clean-up after it.
 */
import { View } from 'react-native';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { createStore, useStore } from '@/store';
import { holdFrames } from '@/testing/frames';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Bar } from './Bar';
import { CountBadge } from './CountBadge';
import { JumpToLatest } from './JumpToLatest';
import { ProgressRing } from '../unused/dev2/ProgressRing';
import { TypingDots } from './TypingDots';
import { UnreadDivider } from './UnreadDivider';

beforeAll(() => preferMotion('no-preference'));
// Puts the preference back, since the last test switches it to reduced motion.
afterAll(() => preferMotion('no-preference'));

let release = () => {};
afterEach(() => release());

// Each row gives a count, the badge's text and the spoken wording. NaN and counts below 1 show
// nothing, 2.7 is cut to 2, and 100 is shortened for the eye but spoken in full.
it.each<[number, string, string]>([
  [NaN, '', ''],
  [-3, '', ''],
  [0, '', ''],
  [1, '1', '1 unread message'],
  [2.7, '2', '2 unread messages'],
  [100, '99+', '100 unread messages'],
])('counts %s as "%s"', async (count, shown, spoken) => {
  release = show(
    <View testID="marks">
      <CountBadge count={count} />
      <UnreadDivider count={count} />
    </View>,
  );
  // The badge comes first and the divider second, so a count of 2.7 reads "22 unread messages" in
  // one piece.
  await expect.element(page.getByTestId('marks')).toHaveTextContent(shown + spoken);
  const labels = page.getByLabelText('unread').elements();
  expect(labels.map((badge) => badge.ariaLabel)).toEqual(spoken ? [spoken] : []);
});

it('says how many new messages a jump leads to', async () => {
  release = show(
    <View>
      <JumpToLatest count={1} onPress={() => {}} />
      <JumpToLatest count={0} onPress={() => {}} />
    </View>,
  );
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await expect.element(button('1 new message. Go to the newest')).toHaveTextContent('1');
  await expect.element(button('Go to the newest message')).toHaveTextContent('');
});

// Progress is held within its total: 7 of 5 reports 5, 2 of 0 reports 0, and NaN counts as nothing
// done.
it.each<[number, number, string, string]>([
  [7, 5, '5', '5'],
  [2, 0, '0', '0'],
  [NaN, 5, '0', '5'],
])('reports %s of %s as %s', async (done, total, now, most) => {
  release = show(<ProgressRing done={done} total={total} label="Answered" />);
  const ring = page.getByRole('progressbar', { name: 'Answered' });
  await expect.element(ring).toHaveAttribute('aria-valuenow', now);
  await expect.element(ring).toHaveAttribute('aria-valuemax', most);
});

it('shows a bar filled as far as it is, and runs to what comes next', async () => {
  const pct = createStore(60);
  const Download = () => (
    <View style={{ width: 100 }}>
      <Bar pct={useStore(pct)} />
    </View>
  );
  release = show(<Download />);
  const bar = page.getByRole('progressbar');
  // Measures from the track's left edge to the fill's right edge. The track is 100 px wide, so the
  // pixels equal the percentage.
  const filled = () => {
    const [track, fill] = [bar.element(), bar.element().firstElementChild].map((part) => part?.getBoundingClientRect());
    return Math.round((fill?.right ?? NaN) - (track?.left ?? NaN));
  };
  await expect.element(bar).toHaveAttribute('aria-valuenow', '60');
  expect(filled()).toBe(60);
  // Frames are held before the value changes, so the run to the new value happens wholly under the
  // test's control.
  const frames = holdFrames();
  pct.set(150);
  const places: number[] = [];
  for (const ms of [40, 460]) {
    await frames.pass(ms);
    places.push(filled());
  }
  frames.release();
  // A precision of -1.5 allows about 15.8 either way, so after 40 ms the bar must be between 64
  // and 96: under way, but not there. After 500 ms in all it is full, as 150 is capped at 100.
  expect(places).toEqual([expect.closeTo(80, -1.5), 100]);
  expect(bar.element().ariaValueNow).toBe('100');
});

it('lets the dots bob one after the other, or stand still', async () => {
  release = show(
    <View testID="line">
      <TypingDots color="black" />
    </View>,
  );
  const line = page.getByTestId('line');
  const strengths = () =>
    [...(line.element().firstElementChild?.children ?? [])].map((dot) => Number(getComputedStyle(dot).opacity));
  await expect.element(line).toBeVisible();
  // Going back to 0 at the end proves that the wave starts over.
  for (const place of [0, 1, 2, 0]) {
    // Waits for a moment when the dot in turn is the only one above 0.9. That moment is short,
    // hence the 5 ms between looks.
    await vi.waitUntil(() => strengths().every((strength, dot) => strength > 0.9 === (dot === place)), { interval: 5 });
  }
  await preferMotion('reduce');
  await expect.poll(strengths).toEqual([1, 1, 1]);
});
