/*
 * Drives the crop screen in a real browser, by mouse and by keys, and checks the fractions that
 * its confirm button hands over. Each test opens the screen, waits for the layout to give the
 * frame a size, moves it, confirms and then takes the screen down. The picture is square, so equal
 * drags across and down give equal fractions.
 */
import type {} from '@vitest/browser-playwright';
import { View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { CropFrame } from './CropFrame';
import type { CropFractions } from './cropMath';

const take = vi.fn<(part: CropFractions) => void>();
const open = () =>
  show(
    <CropFrame mediaWidth={800} mediaHeight={800} onCancel={() => {}} onDone={take}>
      <View />
    </CropFrame>,
  );
const frame = page.getByLabelText('Crop frame');
const corner = page.getByLabelText('Crop corner, bottom right');
const use = () => page.getByRole('button', { name: 'Use this crop' }).click();
afterEach(() => void take.mockClear());

it('takes the part to which a corner and then the whole frame were dragged', async () => {
  const release = open();
  await expect.poll(() => frame.element().clientWidth).toBeGreaterThan(100);
  const slowly = { steps: 4 }; // a single one only begins a drag
  await userEvent.dragAndDrop(corner, frame, slowly); // onto the frame's middle
  await userEvent.dragAndDrop(frame, corner, slowly);
  await use();
  // The corner dragged to the middle halves both sides, with the frame still at 0, 0. Its centre
  // is then at 0.25 and the corner at 0.5, so the second drag moves it by 0.25.
  const [quarter, half] = [expect.closeTo(0.25, 1), expect.closeTo(0.5, 1)];
  expect(take).toHaveBeenCalledExactlyOnceWith({ x: quarter, y: quarter, width: half, height: half });
  release();
});

it('goes where the arrow keys lead', async () => {
  const release = open();
  await expect.poll(() => frame.element().clientWidth).toBeGreaterThan(100);
  const press = (at: typeof frame, keys: string) => {
    (at.element() as HTMLElement).focus();
    return userEvent.keyboard(keys);
  };
  // Five steps of 16 dp take 80 dp off the width and the height. Nine steps to the right would be
  // 144 dp, so the frame has to stop at the edge, where x + width is 1.
  await press(corner, '{ArrowLeft>5/}{ArrowUp>5/}');
  await press(frame, '{ArrowRight>9/}');
  await use();
  const { x, y, width, height } = take.mock.calls[0]?.[0] ?? { x: 0, y: 0, width: 0, height: 0 };
  expect([x + width, y]).toEqual([expect.closeTo(1), 0]);
  expect([width < 0.9, height < 0.9]).toEqual([true, true]);
  release();
});
