/*
 * Tests `Segmented` in a browser, in a box of 240 where its five tabs have to scroll. `Filter`
 * holds the picked value, so that a click goes the whole way through `onChange` and back.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Segmented } from './Segmented';

standStill();
let release = () => {};
afterEach(() => release());

const GAMES = ['All games', 'Noughts and crosses', 'Battleships', 'Draughts'].map((label) => ({ key: label, label }));

/** In a box that is too narrow for all of them. */
function Filter({ first }: { first: string }) {
  const [game, setGame] = useState(first);
  return (
    <View style={{ width: 240 }}>
      <Segmented options={[...GAMES, { key: 'new', label: 'New', count: 120 }]} value={game} onChange={setGame} />
    </View>
  );
}

const tab = (name: string) => page.getByRole('tab', { name, exact: true });
const middleOf = (element: Element) => {
  const { left, right } = element.getBoundingClientRect();
  return (left + right) / 2;
};

it('selects no tab for a value that it does not know, and then the pressed one', async () => {
  // "Chess" is none of the keys, so no tab may claim to be selected.
  release = show(<Filter first="Chess" />);
  await expect.element(tab('New, 120')).toHaveTextContent('99+');
  // A function and not a result, so that `poll` looks at the page anew on each try.
  const selected = () => page.getByRole('tab', { selected: true }).elements();
  expect(selected()).toEqual([]);
  await tab('Battleships').click();
  await expect.poll(selected).toEqual([tab('Battleships').element()]);
});

it('brings the picked tab into the middle and cuts no label', async () => {
  release = show(<Filter first="Battleships" />);
  const list = page.getByRole('tablist');
  // Less than a pixel off counts as the middle. Scrolling stops at both ends, so the test picks
  // inner tabs, which can get there.
  const isInTheMiddle = (name: string) => Math.abs(middleOf(tab(name).element()) - middleOf(list.element())) < 1;
  await expect.poll(() => isInTheMiddle('Battleships')).toBe(true);
  await tab('Noughts and crosses').click();
  await expect.poll(() => isInTheMiddle('Noughts and crosses')).toBe(true);
  // The label's text element: if its content were wider than its box, the text would be cut off.
  const cut = tab('Noughts and crosses').element().firstElementChild;
  expect(cut?.scrollWidth).toBe(cut?.clientWidth);
});
