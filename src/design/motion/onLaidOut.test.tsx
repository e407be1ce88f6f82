import { Text, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { useLaidOut } from '@/design/glass/useLaidOut';
import { show } from '@/testing/stage';
import { useSlidingPill } from './slidingMark';

const sizes: string[] = [];

function Measured() {
  const { width, height, onLayout } = useLaidOut();
  const mark = useSlidingPill('cell');
  sizes.push(`${width} x ${height}`);
  return (
    <View style={{ width: 200, height: 60 }} onLayout={onLayout}>
      <Text onLayout={mark.onCell('cell')} style={{ width: 90, height: 30 }}>
        Cell
      </Text>
      {mark.ready && <Animated.View testID="mark" style={mark.style} />}
    </View>
  );
}

it('takes what is covered for as large as it was', async ({ onTestFinished }) => {
  onTestFinished(show(<Measured />));
  const mark = page.getByTestId('mark');
  await expect.poll(() => mark.element().getBoundingClientRect().width).toBe(90);
  const frame = mark.element().closest('body > div') as HTMLElement;
  frame.style.display = 'none';
  await new Promise((resolve) => setTimeout(resolve, 200));
  frame.style.display = 'flex';
  expect(mark.element().getBoundingClientRect().width).toBe(90);
  expect(sizes.filter((size, index) => size !== sizes[index - 1])).toEqual(['0 x 0', '200 x 60']);
});
