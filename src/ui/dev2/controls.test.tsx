/*
 * Tests buttons, switches, tabs and segments in a real browser, by role and name, computed style
 * and measured position. Each test mounts its own tree with `show` and leaves the clean-up in
 * `release`. Where timing or state matters, the test drives it from outside, with a promise it
 * settles itself or the store `isMoved`, so that what a control reports and what it shows can be
 * checked apart.
 */
import { View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useButtonRun } from '@/design/motion';
import { createStore, useStore } from '@/store';
import { show } from '@/testing/stage';
import { Button } from './Button';
import { IconButton } from './IconButton';
import { SegmentedGlass, SegmentedPlain } from './Segmented';
import { Toggle } from './Toggle';
import { RoomTabs } from './UnderlineTabs';
import { CheckCell } from './CheckCell';

/**
 * The arrow below reads this variable when a test ends, so it calls the release of that test and
 * not this empty start.
 */
let release = () => {};
afterEach(() => release());

const button = (name: string) => page.getByRole('button', { name, exact: true });

it('refuses presses at full strength while it runs, shakes when that fails, and runs again as soon as it is done', async () => {
  // Every run of `save` puts the resolver of its new promise here, so `answer` settles the latest
  // run and no earlier one.
  let answer = (_isDone: boolean) => {};
  const save = vi.fn<() => Promise<boolean>>(() => new Promise((resolve) => (answer = resolve)));
  function Save() {
    const { state, run } = useButtonRun();
    return <Button label="Save" state={state} onPress={() => run(save)} />;
  }
  release = show(<Save />);
  const isBusy = (busy: string) => expect.element(button('Save')).toHaveAttribute('aria-busy', busy);
  // `e` is the sideways shift in the transform matrix. `NaN` for missing content fails both
  // comparisons below, where a 0 would pass the first.
  const offset = () => {
    const content = button('Save').element().lastElementChild;
    return content ? Math.abs(new DOMMatrix(getComputedStyle(content).transform).e) : NaN;
  };

  await button('Save').click();
  await isBusy('true');
  await button('Save').click();
  expect(save).toHaveBeenCalledTimes(1);
  // Still enabled, so the second press wasn't stopped by a disabled element but turned away by the
  // code behind it.
  await expect.element(button('Save')).toBeEnabled();
  await expect.poll(() => getComputedStyle(button('Save').element()).opacity).toBe('1');

  // At rest before the failure, so the movement found next comes from it. The poll looks every 5
  // ms because a shake is short.
  expect(offset()).toBe(0);
  answer(false);
  await expect.poll(offset, { interval: 5 }).toBeGreaterThan(1);
  await isBusy('false');

  await button('Save').click();
  await isBusy('true');
  answer(true);
  await isBusy('false');
  await button('Save').click(); // the tick still shows
  // Four presses, three runs: only the press during the first run was refused.
  expect(save).toHaveBeenCalledTimes(3);
});

it('takes a given state before the flag, and shows neither on a text button', async () => {
  release = show(
    <>
      <Button label="Idle" busy state="idle" />
      <Button label="Text" busy variant="text" />
      <Button label="Busy" busy />
    </>,
  );
  // Waits until the page is drawn, because the count on the next line is taken at once and doesn't
  // retry.
  await expect.element(button('Busy')).toHaveAttribute('aria-busy', 'true');
  expect(document.querySelectorAll('[aria-busy=true]').length).toBe(1);
});

it('adds a count to the label of an icon, but not that there is nothing to count', async () => {
  release = show(
    <>
      <IconButton label="Plans" badge={3}>
        {null}
      </IconButton>
      <IconButton label="Chats" badge={0}>
        {null}
      </IconButton>
    </>,
  );
  await expect.element(button('Plans, 3')).toHaveTextContent('3');
  // The name has to match in full, so a button called 'Chats, 0' would not be found.
  await expect.element(button('Chats')).toHaveTextContent('');
});

const isMoved = createStore(false);
const told = vi.fn<(wish: unknown) => void>();

/**
 * Shows only what `isMoved` says and hands every wish to `told`, which changes nothing. A control
 * that moved by itself would therefore differ from the store.
 */
function Controls() {
  const on = useStore(isMoved);
  const segments = [
    { key: 'all', label: 'All' },
    { key: 'near', label: 'Near', count: 3 },
  ];
  return (
    <View>
      <Toggle label="Sound" value={on} onChange={told} />
      <CheckCell label="Milk" checked={on} onPress={() => told('milk')} />
      <RoomTabs value={on ? 'plans' : 'chat'} onChange={told} />
      <SegmentedGlass items={segments} value={on ? 'near' : 'all'} onChange={told} />
    </View>
  );
}

const tab = (name: string) => page.getByRole('tab', { name, exact: true });

/** How far an element's edges are from those of another. */
function away(element: Element | null | undefined, from: Element) {
  // A missing element counts as a rectangle of zeros, so the result is a plain mismatch and not an
  // exception.
  const one = element?.getBoundingClientRect() ?? new DOMRect();
  const other = from.getBoundingClientRect();
  return (['left', 'right', 'top', 'bottom'] as const).map((side) => Math.round(one[side] - other[side]));
}
/**
 * These three rely on structure: in `Controls` the room tabs come first and the segments second,
 * and pill, line and knob are the first or last child of their control.
 */
const pill = () => page.getByRole('tablist').nth(1).element().firstElementChild;
const line = () => page.getByRole('tablist').first().element().lastElementChild;
const knob = () => page.getByRole('switch').element().lastElementChild;

it('only reports what is wished, and moves once that has come true', async () => {
  isMoved.set(false);
  release = show(<Controls />);
  const stand = async (selected: string[], knobAt: number) => {
    const [tabName = '', segment = ''] = selected;
    const at = tab(tabName);
    await expect.poll(() => away(pill(), tab(segment).element())).toEqual([0, 0, 0, 0]);
    // Index 2 is the top edge, left out because the line shares only the other three edges with
    // its tab.
    await expect.poll(() => away(line(), at.element()).filter((_, i) => i !== 2)).toEqual([0, 0, 0]);
    await expect.poll(() => away(knob(), page.getByRole('switch').element())[0]).toBe(knobAt);
    // Elements come in document order, tab before segment, and the lists must be equal, so nothing
    // else may be selected.
    expect(page.getByRole('tab', { selected: true }).elements()).toEqual([at.element(), tab(segment).element()]);
  };
  await stand(['Chat', 'All'], 3);

  await page.getByRole('switch', { name: 'Sound', checked: false }).click();
  await page.getByRole('checkbox', { name: 'Milk', checked: false }).click();
  for (const name of ['Plans', 'Chat', 'Near, 3']) await tab(name).click();
  // `focus` reaches the switch without pressing it, so the space bar adds exactly one wish.
  (page.getByRole('switch').element() as HTMLElement).focus();
  await userEvent.keyboard(' ');
  // The switch wishes for true both times, since it still stands at false. 'chat' is reported
  // although that tab is already selected.
  expect(told.mock.calls.flat()).toEqual([true, 'milk', 'plans', 'chat', 'near', true]);
  await stand(['Chat', 'All'], 3);

  isMoved.set(true);
  await stand(['Plans', 'Near, 3'], 21);
  await expect.element(page.getByRole('checkbox', { checked: true })).toBeVisible();
});

it('counts on segments only where the count shows', async () => {
  const items = [{ key: 'near', label: 'Nearby', count: 3 }];
  release = show(
    <View>
      <SegmentedGlass items={items} value="near" onChange={told} />
      <SegmentedPlain items={items} value="near" onChange={told} />
    </View>,
  );
  // Both controls get the same item, and the exact names tell them apart: 'Nearby, 3' is the glass
  // one, 'Nearby' the plain one.
  await expect.element(tab('Nearby, 3')).toHaveTextContent('3');
  await expect.element(tab('Nearby')).not.toHaveTextContent('3');
});
