/*
 * Checks that `LongPage` tells its parts apart by scroll position: three tall parts write down
 * whether they are awake, and the test scrolls from one to the next and reads the texts.
 */
import { Text } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { useAwake } from '@/design/motion/useAwake';
import { show } from '@/testing/stage';
import { LongPage } from './LongPage';

/**
 * A part is 3000 high, far more than a usual window, so the parts further down start well out of
 * sight.
 */
const Part = ({ name }: { name: string }) => (
  <Text style={{ height: 3000 }}>{`${name} ${useAwake() ? 'moves' : 'rests'}`}</Text>
);

it('lets the parts rest that are scrolled out of sight', async () => {
  const release = show(
    <LongPage>
      <Part name="First" />
      <Part name="Second" />
      <Part name="Third" />
    </LongPage>,
  );
  // Read anew on each poll, since layout and scroll events arrive some time after the scroll
  // itself.
  const texts = () =>
    page
      .getByText(/^(First|Second|Third) /)
      .elements()
      .map((part) => part.textContent);
  await expect.poll(texts).toEqual(['First moves', 'Second rests', 'Third rests']);
  page
    .getByText(/^Second/)
    .element()
    .scrollIntoView();
  await expect.poll(texts).toEqual(['First moves', 'Second moves', 'Third rests']); // the first has just left
  page
    .getByText(/^Third/)
    .element()
    .scrollIntoView({ block: 'end' });
  await expect.poll(texts).toEqual(['First rests', 'Second rests', 'Third moves']);
  release();
});
