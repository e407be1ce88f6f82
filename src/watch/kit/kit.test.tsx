/*
 * Tests the kit in a browser, finding things as a user would, by role, name or text. Each test
 * renders with `show` and keeps the function it returns in `release`, which runs after the test so
 * that nothing is left over for the next to find. Handlers are checked by their whole list of
 * calls, so an extra call fails as surely as a missing one.
 */
import { StyleSheet, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { SubtitlePicker, WatchWith } from './choices';
import { ReactionLayer } from './reactions';
import { WatchStage } from './WatchStage';

/**
 * Does nothing at first, so that the cleanup can run even if a test fails before it has rendered.
 */
let release = () => {};
afterEach(() => release());

const nothing = () => {};
const people = { me: { name: 'Ada' }, partner: { name: 'Noor' } };
const stage = {
  ...people,
  together: true,
  title: 'The lake',
  time: '1:05',
  playLabel: 'Play for both',
  onPlay: nothing,
};
/**
 * Without `exact` a name would also match as part of a longer one.
 */
const radio = (name: string) => page.getByRole('radio', { name, exact: true });

it('shows over a film only what its player does not show itself', async () => {
  release = show(
    <WatchStage {...stage} showChrome={false} overlay={<ReactionLayer items={[]} partnerInitial="N" />}>
      {null}
    </WatchStage>,
  );
  // The stage was given both a title and a play handler, so it is `showChrome` alone that keeps
  // them away.
  await expect.element(page.getByText('The lake')).not.toBeInTheDocument();
  await expect.element(page.getByRole('button', { name: 'Play for both' })).not.toBeInTheDocument();
});

it('is never so high that nothing under it can be seen', async () => {
  await page.viewport(390, 844);
  // The wide film stays under the limit and keeps its ratio; the tall one would be about 693 high
  // and is held to 464.2. The 0.55 repeats the stage's own limit and has to change with it.
  for (const [aspect, expected] of [
    [16 / 9, 390 / (16 / 9)],
    [9 / 16, 844 * 0.55],
  ] as const) {
    release = show(
      <WatchStage {...stage} showChrome aspect={aspect}>
        <View testID="player" style={StyleSheet.absoluteFill} />
      </WatchStage>,
    );
    // Waits for the stage to be drawn before the player is measured.
    await expect.element(page.getByText('The lake')).toBeVisible();
    expect(page.getByTestId('player').element().getBoundingClientRect().height).toBeCloseTo(expected, 0);
    release();
  }
});

it('says with whom one watches, and how one watches alone beside several', async () => {
  const choose = vi.fn<(together: boolean) => void>();
  release = show(
    <>
      <WatchWith together partner="Noor" onChange={choose} />
      <WatchWith together={false} partner="everyone" count={3} onChange={choose} />
    </>,
  );
  await expect.element(radio('Watch with Noor')).toBeChecked();
  await radio('Watch on my own').click();
  await radio('Watch with everyone').click();
  expect(choose.mock.calls).toEqual([[false], [true]]);
  await expect.element(radio('Just me')).toBeChecked();
});

it('lets nobody choose subtitles that cannot be read', async () => {
  const choose = vi.fn<(key: string) => void>();
  const options = [
    { key: 'off', label: 'Off', disabled: false },
    { key: 't0', label: "Deutsch, can't be read", disabled: true },
  ];
  // The unreadable option is also the current value: a forced click on it must report nothing, yet
  // it has to go on showing as picked.
  release = show(<SubtitlePicker options={options} value="t0" onChange={choose} />);
  await radio("Subtitles: Deutsch, can't be read").click({ force: true });
  await radio('Subtitles: Off').click();
  expect(choose.mock.calls).toEqual([['off']]);
  await expect.element(radio("Subtitles: Deutsch, can't be read")).toBeChecked();
});
