import type {} from '@vitest/browser-playwright';
import { View } from 'react-native';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { CropFrame } from './CropFrame';
import type { CropFractions } from './cropMath';

it('takes the part to which a corner and then the whole frame were dragged', async () => {
  const take = vi.fn<(part: CropFractions) => void>();
  const release = show(
    <CropFrame mediaWidth={800} mediaHeight={800} onCancel={() => {}} onDone={take}>
      <View />
    </CropFrame>,
  );
  const frame = page.getByLabelText('Crop frame');
  const corner = page.getByLabelText('Crop corner, bottom right');
  await expect.poll(() => frame.element().clientWidth).toBeGreaterThan(100);
  const slowly = { steps: 4 }; // a single one only begins a drag
  await userEvent.dragAndDrop(corner, frame, slowly); // onto the frame's middle
  await userEvent.dragAndDrop(frame, corner, slowly);
  await page.getByRole('button', { name: 'Use this crop' }).click();
  const [quarter, half] = [expect.closeTo(0.25, 1), expect.closeTo(0.5, 1)];
  expect(take).toHaveBeenCalledExactlyOnceWith({ x: quarter, y: quarter, width: half, height: half });
  release();
});
