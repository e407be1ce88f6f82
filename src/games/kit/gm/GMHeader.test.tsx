/*
 * Checks in a real browser how a header shares a narrow row between its title and its buttons,
 * since only real layout gives widths to measure. One test crowds a single header, the other draws
 * a header at many widths at once and compares the pills. Both mount through `show` and call what
 * it returned at the end.
 */
import { View } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { GMHeader } from './GMHeader';
import { GMVoicePill } from './GMVoicePill';
import { GMRound, GMSoundButton } from './gmButtons';

const nothing = () => {};

it('leaves the title room beside a full row of buttons on a narrow phone, and the voice its icon', async () => {
  const title = 'Two Truths and a Lie';
  const release = show(
    <View style={{ width: 316 }}>
      <GMHeader
        title={title}
        onClose={nothing}
        right={
          <>
            <GMSoundButton on onPress={nothing} />
            <GMVoicePill live={false} count={0} heard="Annabel is in voice" open={false} onPress={nothing} />
            <GMRound label="End game" onPress={nothing}>
              {null}
            </GMRound>
          </>
        }
      />
    </View>,
  );
  const voice = page.getByRole('button', { name: 'Voice. Annabel is in voice' });
  await expect.element(voice).toBeVisible();
  const box = (locator: typeof voice) => locator.element().getBoundingClientRect();
  // The 80 and the 38 are the `minWidth` of the header's words and of the pill.
  expect(box(page.getByText(title)).width).toBeGreaterThanOrEqual(80);
  expect(box(voice).width).toBeGreaterThanOrEqual(38);
  // Half a pixel is left for rounding; beyond that the last button would stick out of the header.
  expect(box(page.getByRole('button', { name: 'End game' })).right).toBeLessThanOrEqual(316.5);
  release();
});

it('draws the voice as a round button where its word has no room, and leaves the rest to the title', async () => {
  // From 170 to 299 in steps of one pixel, so the width at which the word stops fitting can't slip
  // between two samples.
  const widths = Array.from({ length: 130 }, (_, at) => 170 + at);
  const release = show(
    <>
      {widths.map((width) => (
        <View key={width} style={{ width }}>
          <GMHeader
            title="Truth or dare"
            right={<GMVoicePill live={false} count={0} open={false} onPress={nothing} />}
          />
        </View>
      ))}
    </>,
  );
  // A `Set` keeps the order of insertion and the narrowest header comes first, so the icon's width
  // is at 0 and the whole word's at 1.
  const drawn = () => {
    const pills = page.getByRole('button', { name: 'Voice' }).elements();
    return [...new Set(pills.map(({ clientWidth }) => clientWidth))];
  };
  await expect.poll(drawn).toHaveLength(2); // nothing between the icon alone and all of the word
  expect(drawn()[0]).toBe(38);
  expect(drawn()[1]).toBeGreaterThan(60);
  release();
});
