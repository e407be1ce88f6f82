import { useEffect } from 'react';
import { Text } from 'react-native';
import Animated from 'react-native-reanimated';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { useSheetMotion } from './useSheetMotion';

const close = vi.fn<() => void>();
const shown = vi.fn<(sheet: ReturnType<typeof useSheetMotion>) => void>();
let leave = () => {};

function Sheet() {
  const sheet = useSheetMotion(close);
  useEffect(() => shown(sheet), []);
  return (
    <Animated.View style={[{ height: 200 }, sheet.panel]} onLayout={sheet.onLayout}>
      <Text>Sheet</Text>
    </Animated.View>
  );
}

async function open() {
  shown.mockClear();
  leave = show(<Sheet />);
  await expect.poll(() => shown.mock.lastCall?.[0].height.current).toBe(200);
  return shown.mock.calls[0]?.[0] as ReturnType<typeof useSheetMotion>;
}

const top = () => page.getByText('Sheet').element().getBoundingClientRect().top;
const closing = () => new Promise((done) => setTimeout(done, 300));

beforeEach(() => {
  close.mockClear();
});

afterEach(async () => {
  leave();
  await preferMotion('no-preference');
});

it.each([
  ['stays after a slow drag over less than a third', 60, 0, 0],
  ['stays after a drag that is thrown back up', 60, -950, 0],
  ['closes after a slow drag over more', 80, 0, 1],
  ['closes after a flick', 5, 950, 1],
])('%s', async (_, distance, velocity, closes) => {
  const sheet = await open();
  sheet.follow(distance);
  sheet.release(distance, velocity);
  await closing();
  expect(close).toHaveBeenCalledTimes(closes);
  await expect.poll(() => Math.round(top())).toBe(closes * 240);
});

it('closes once however often it is told to', async () => {
  const sheet = await open();
  sheet.dismiss();
  sheet.dismiss();
  sheet.release(190, 2000);
  expect(close).not.toHaveBeenCalled(); // it is still on its way
  await closing();
  expect(close).toHaveBeenCalledTimes(1);
});

it('closes nothing once it is gone, on its way out or before', async () => {
  (await open()).dismiss();
  leave();
  await closing();
  const sheet = await open();
  leave();
  sheet.dismiss();
  await closing();
  expect(close).not.toHaveBeenCalled();
});

it('is there and gone at once under reduced motion', async () => {
  await preferMotion('reduce');
  const sheet = await open();
  expect(top()).toBe(0);
  sheet.dismiss();
  expect(close).toHaveBeenCalledTimes(1);
});
