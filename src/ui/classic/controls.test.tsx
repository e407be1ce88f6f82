/*
 * Checks in a real browser how the controls behave when pressed: that a running action takes no
 * second press, that a switch leaves its value to the parent, and what screen readers are told.
 * Each test draws what it needs through draw, and the hook after each test clears it away.
 * Promises that end on command keep an action running for as long as a test wants to look. The
 * last cases draw nothing and compare colours only.
 */
import type {} from '@vitest/browser-playwright';
import type { ReactElement } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { palettes } from '@/design/tokens/palette';
import { createStore, useStore } from '@/store';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { ActionChip } from './ActionChip';
import { AsyncButton, Button } from './Button';
import { Chip } from './Chip';
import { IconButton } from './IconButton';
import { iconButtonLook } from './iconButtonLook';
import { IconSearch } from './icons';
import { Pill } from './Pill';
import { Toggle } from './Toggle';

/**
 * Starts as a function that does nothing, so the hook below can call it even when nothing has been
 * drawn.
 */
let leave = () => {};
const draw = (what: ReactElement) => (leave = show(what));
afterEach(async () => {
  leave();
  // The preference belongs to the browser page and not to what was drawn, so it would otherwise
  // carry over into the next test.
  await preferMotion('no-preference');
});

/**
 * Exact, because "Send" is also the beginning of "Sending…" and would match both.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

/** An action that ends when the test says so. */
function pending() {
  const ends: { resolve: (value?: unknown) => void; reject: (error: Error) => void }[] = [];
  // A promise runs its executor at once, so the way to end a run is there as soon as the action
  // has been called.
  const action = vi.fn<() => Promise<unknown>>(() => new Promise((resolve, reject) => ends.push({ resolve, reject })));
  // Takes the latest run off the list, so each run can be ended once. With none left it gives
  // undefined, hence the question marks where it is called.
  return { action, end: () => ends.pop() };
}

it('shows how an action goes, one run at a time, and takes a new press as soon as it is done', async () => {
  const { action, end } = pending();
  draw(<AsyncButton label="Send" workingLabel="Sending…" doneLabel="Sent" onPress={action} />);
  await button('Send').click();
  await expect.element(button('Sending…')).toHaveAttribute('aria-busy', 'true');
  // Pressed while the first run is still open; the count stays at 1.
  await button('Sending…').click();
  expect(action).toHaveBeenCalledTimes(1);
  end()?.resolve();
  // The done label doesn't block: this press starts the second run straight away.
  await button('Sent').click();
  await expect.element(button('Sending…')).toBeVisible();
  expect(action).toHaveBeenCalledTimes(2);
  // An action that resolves with false hasn't been done, so the button goes back to its first
  // label.
  end()?.resolve(false);
  await expect.element(button('Send')).toHaveAttribute('aria-busy', 'false');
});

/**
 * Measures the button's first child, as that is the part that shrinks. A missing child counts as
 * 0, so the poll goes on instead of failing with an error.
 */
const groundWidth = () => Math.round(button('Save').element().firstElementChild?.getBoundingClientRect().width ?? 0);
/**
 * Disabled throughout, to show that work takes precedence: dimmed to 0.45 while idle, but at full
 * strength while working. It reads a store, so the test can change its state without drawing it
 * again.
 */
const ButtonAtWork = () => (
  <Button label="Save" state={useStore(isWorking) ? 'working' : 'idle'} disabled style={{ width: 200 }} />
);
/**
 * Declared after the component that reads it, which works because the component's body runs only
 * once a test draws it.
 */
const isWorking = createStore(false);

it.each([
  ['shrinks to a circle', 'no-preference', 46],
  ['keeps its width when motion is reduced', 'reduce', 200],
] as const)('%s while it works, at full strength, and grows back', async (_, motion, width) => {
  await preferMotion(motion);
  // Both cases share the store, so each sets it back before drawing.
  isWorking.set(false);
  draw(<ButtonAtWork />);
  await expect.element(button('Save')).toHaveStyle({ opacity: '0.45' });
  isWorking.set(true);
  await expect.element(button('Save')).toHaveStyle({ opacity: '1' });
  // The pause matters for reduced motion: the width is 200 from the start, so the check would pass
  // before a shrinking had a chance to show.
  await new Promise((done) => setTimeout(done, 250)); // long enough to shrink
  await expect.poll(groundWidth).toBe(width);
  isWorking.set(false);
  await expect.poll(groundWidth).toBe(200);
});

it('waits for what a pill has started, also when that fails, and for nothing else', async () => {
  const { action, end } = pending();
  // Returns no promise, so there is nothing to wait for and the label stays.
  const plain = vi.fn<() => void>();
  draw(
    <>
      <Pill label="Let in" onPress={action} />
      <Pill label="Later" onPress={plain} />
    </>,
  );
  await button('Let in').click();
  // Found by its accessible name, which stays "Let in" while the visible words change.
  await expect.element(button('Let in')).toHaveTextContent('One moment…');
  await expect.element(button('Let in')).toHaveAttribute('aria-busy', 'true');
  end()?.reject(new Error('offline')); // unhandled, it would fail the run
  await expect.element(button('Let in')).toHaveTextContent('Let in');
  await button('Later').click();
  expect(plain).toHaveBeenCalledTimes(1);
  await expect.element(button('Later')).toHaveTextContent('Later');
});

it('only reports a press of a switch', async () => {
  const change = vi.fn<(value: boolean) => void>();
  draw(<Toggle label="Share place" value onChange={change} />);
  const toggle = page.getByRole('switch', { name: 'Share place' });
  await toggle.click();
  expect(change).toHaveBeenCalledExactlyOnceWith(false);
  // The parent never passes a new value here, so the switch has to stay on after the press.
  await expect.element(toggle).toBeChecked();
});

it('says of a chip whether it is picked where there is a choice', async () => {
  draw(
    <>
      <ActionChip label="Remind me" />
      <ActionChip label="Photos" selected={false} />
      <Chip label="Tonight" selected tick />
    </>,
  );
  // Without selected the chip is a plain action and has no pressed state; false, by contrast, is a
  // choice that hasn't been made, and is announced as such.
  await expect.element(button('Remind me')).not.toHaveAttribute('aria-pressed');
  await expect.element(button('Photos')).toHaveAttribute('aria-pressed', 'false');
  await expect.element(button('Tonight')).toHaveAttribute('aria-pressed', 'true');
});

it('refuses presses of an icon button that is busy', async () => {
  const press = vi.fn<() => void>();
  draw(<IconButton icon={IconSearch} accessibilityLabel="Search" busy onPress={press} />);
  await button('Search').click();
  expect(press).not.toHaveBeenCalled();
});

it.each([
  ['outline', 'accent', true, { ground: 'bg.raised', ring: 'rule', glyph: 'gold.text' }],
  ['outline', 'danger', false, { ring: 'rust', glyph: 'rust' }],
  ['accent', 'danger', false, { ground: 'gold', glyph: 'bg.page' }],
  ['plain', 'muted', true, { ground: 'bg.raised', glyph: 'text.muted' }],
] as const)('colours an icon button that is %s and %s, lifted: %s', (variant, tone, lifted, colours) => {
  const c = palettes.light;
  // Swaps each token name for its colour in the light palette, so the table above can speak in
  // names.
  const named = Object.entries(colours).map(([part, key]) => [part, c[key]]);
  // The ground is transparent unless a case names one: outline with danger, not lifted, expects a
  // transparent ground with ring and glyph in rust. toEqual passes over undefined values, so cases
  // without a ring needn't mention it.
  expect(iconButtonLook(c, variant, tone, lifted)).toEqual({ ground: 'transparent', ...Object.fromEntries(named) });
});
