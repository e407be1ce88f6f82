/*
 * Mounts the couples' components in a real browser page and drives them by role and accessible
 * name, as somebody with a screen reader would meet them. Apart from the first test, which only
 * compares colours, the tests render through `inRoom`, which wraps the tree in the room's theme
 * and stage and keeps what `show` returns in the shared `release`. `afterEach` calls that
 * function, so the next test starts from its own tree. Handlers are mocks, and the props never
 * change after a render, so the tests check what a component calls and shows for fixed props.
 */
import type { ReactNode } from 'react';
import { TextInput } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { DEV2_COUPLES_LIGHT } from '@/design/tokens/dev2Colours';
import { garnetPalette, roomLightPalette } from '@/design/tokens/dev2Palette';
import { BackTarget } from '@/ui/back';
import { show } from '@/testing/stage';
import { couplesInk } from './couplesInk';
import { RoomHeader } from './headers';
import { AnswerSwitch, RoomButton, RoomChip, RoomField, RoomRow, RoomSection, RoomStage, RoomToggle } from './index';
import { MonthCard, type MonthCell } from './plans/MonthCard';
import { QuickAdd } from './plans/pieces';

/**
 * Starts as a function that does nothing, because `afterEach` also runs after the colour test,
 * which renders nothing.
 */
let release = () => {};
afterEach(() => release());

/**
 * Overwrites `release` on each call. A test that renders twice has to call the old one itself in
 * between, or the first tree could no longer be taken down.
 */
const inRoom = (children: ReactNode) =>
  (release = show(
    <Dev2Scope variant="room">
      <RoomStage>{children}</RoomStage>
    </Dev2Scope>,
  ));
/**
 * Without `exact`, a name also matches as a part of a longer one and in any case, so "Add" would
 * find "Add a date" too.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const nothing = () => {};

it('keeps its words readable: by the accent in the dark, by a red of its own on light grounds', () => {
  const dark = garnetPalette('ocean');
  expect(couplesInk(dark).word).toBe(dark.accent.base);
  expect(couplesInk(roomLightPalette('ocean')).word).toBe(DEV2_COUPLES_LIGHT.accentWord);
});

it('takes no second press while a button is busy or disabled, and reads what can only be read as a text', async () => {
  const act = vi.fn<() => void>();
  inRoom(
    <>
      <RoomButton label="Busy" busy onPress={act} />
      <RoomButton label="Disabled" disabled onPress={act} />
      <RoomChip label="Together" />
      <AnswerSwitch items={[{ key: 'yes', label: 'Yes' }]} value="yes" disabled onChange={act} />
    </>,
  );
  await expect.element(button('Busy')).toHaveAttribute('aria-busy', 'true');
  // Both buttons refuse a press, but only the disabled one fades: a busy one stays at full
  // strength.
  expect(getComputedStyle(button('Busy').element()).opacity).toBe('1');
  expect(getComputedStyle(button('Disabled').element()).opacity).toBe('0.5');
  // A plain click waits until its target is enabled and would time out here; `force` skips that
  // wait. The three share one mock, so a single check covers them.
  for (const name of ['Busy', 'Disabled', 'Yes']) await button(name).click({ force: true });
  expect(act).not.toHaveBeenCalled();
  await expect.element(button('Yes')).toHaveAttribute('aria-pressed', 'true');
  // A chip without `onPress` must not be announced as a button.
  await expect.element(button('Together')).not.toBeInTheDocument();
});

it('lets a row be pressed as a whole, or the control at its end by itself', async () => {
  const open = vi.fn<() => void>();
  const turn = vi.fn<(on: boolean) => void>();
  inRoom(
    <>
      <RoomRow title="Dates" detail="Three of them" onPress={open} />
      <RoomRow title="Lock" right={<RoomToggle label="Lock this room" value onChange={turn} />} />
      <RoomSection title="Plans" action="See all" aside="None yet" />
    </>,
  );
  // The row's name is its title and detail joined by a full stop and a space.
  await button('Dates. Three of them').click();
  expect(open).toHaveBeenCalledOnce();
  await page.getByRole('switch', { name: 'Lock this room' }).click();
  // The toggle was given `value` as true, so a press asks for false.
  expect(turn).toHaveBeenCalledWith(false);
  await expect.element(page.getByText('None yet')).toBeVisible(); // an action that does nothing would be a dead word
  await expect.element(page.getByText('See all')).not.toBeInTheDocument();
});

it("lets nothing take the place of a field's own text and name", async () => {
  const write = vi.fn<(text: string) => void>();
  inRoom(
    <RoomField
      label="Title"
      value=""
      onChangeText={write}
      inputProps={{ value: 'Other', accessibilityLabel: 'Other' }}
    />,
  );
  // `inputProps` carries another value and another name. Finding the field by "Title", and finding
  // it empty, shows that the field's own props win over both.
  await expect.element(page.getByLabelText('Title')).toHaveValue('');
  await page.getByLabelText('Title').fill('A');
  expect(write).toHaveBeenCalledWith('A');
});

it('keeps what somebody writes while the phone turns dark', async () => {
  // Speaks the browser's debugging protocol to change what the `prefers-color-scheme` media query
  // answers, which is how a page learns that the system has turned dark.
  const system = (value: 'light' | 'dark') =>
    cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value }] });
  // The input has no `value` prop, so its text lives only in the element itself. If the change of
  // theme mounted the tree anew, the text would be gone.
  inRoom(<TextInput aria-label="Details" />);
  const field = page.getByRole('textbox', { name: 'Details' });
  await field.fill('The night ferry');
  await system('dark');
  // Waits until the theme has reached the document. Without this, the next check could pass before
  // anything had changed.
  await expect.poll(() => document.documentElement.style.colorScheme).toBe('dark');
  await expect.element(field).toHaveValue('The night ferry');
  // The emulation belongs to the page and not to the rendered tree, so it has to be put back for
  // the tests that follow.
  await system('light');
});

it('shows the way back only where there is one, and calls and a menu only when they can be used', async () => {
  const back = vi.fn<() => void>();
  const call = vi.fn<() => void>();
  const person = { name: 'Ada' };
  // One element serves both renders, so the surrounding `BackTarget` is the only difference
  // between them and the only thing that can bring the way back.
  const header = (
    <RoomHeader
      me={person}
      partner={person}
      title="Ada and Noor"
      onTitle={nothing}
      onAudio={call}
      onVideo={call}
      callsDisabled
      place="games"
      onPlace={nothing}
      menu={[]}
    />
  );
  inRoom(header);
  await expect.element(button('Start a video call')).toBeDisabled();
  await expect.element(button('Start a voice call')).toBeDisabled();
  await expect.element(page.getByRole('tab', { name: 'Games' })).toHaveAttribute('aria-selected', 'true');
  await expect.element(button('More')).not.toBeInTheDocument();
  await expect.element(button('Back')).not.toBeInTheDocument();
  // Takes the first header down before the second `inRoom` overwrites its `release`.
  release();
  inRoom(<BackTarget value={back}>{header}</BackTarget>);
  await button('Back').click();
  expect(back).toHaveBeenCalledOnce();
});

it('puts days in the columns of their weekdays, and says what falls on them', async () => {
  const pick = vi.fn<() => void>();
  // Day 1 is today, day 2 is picked and day 3 is neither, so three cells cover the three looks.
  const day = (n: number, important?: string[]): MonthCell => {
    const look = { today: n === 1, picked: n === 2, marked: false, important };
    return { key: String(n), day: n, a11y: `${n} March`, onPress: pick, ...look };
  };
  const blank = Array.from({ length: 6 }, () => null); // a month that begins on a Sunday
  inRoom(
    <MonthCard
      label="March 2026"
      onPrev={nothing}
      onNext={nothing}
      cells={[...blank, day(1, ['Together', 'Eid']), day(2), day(3)]}
    />,
  );
  // The important days are added to the day's own words, separated by commas.
  const sunday = button('1 March, Together, Eid');
  await sunday.click();
  expect(pick).toHaveBeenCalledOnce();
  const [first, monday] = [sunday, button('2 March')].map((at) => at.element().getBoundingClientRect());
  // Six blanks put day 1 at index 6, the last column, and day 2 at index 7, the first column of
  // the next row. The fallbacks to 0 are for the types, which can't tell that both elements exist.
  expect(first?.left).toBeGreaterThan((monday?.left ?? 0) + 100);
  expect(monday?.top).toBeGreaterThan(first?.top ?? 0);
});

it('adds by the button only what has words, and leaves the keyboard to whoever owns the list', async () => {
  const add = vi.fn<() => void>();
  inRoom(<QuickAdd label="New idea" placeholder="Add" value="  " onChangeText={nothing} onAdd={add} />);
  // Two spaces trim to nothing, so the button is off although the value isn't empty.
  await expect.element(button('Add')).toBeDisabled();
  await page.getByLabelText('New idea').click();
  // The event has to bubble, because React listens at the root of its tree and not on the input.
  (page.getByLabelText('New idea').element() as HTMLElement).dispatchEvent(
    new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }),
  );
  // The Enter key gets through with the same blank text that disables the button: the list's owner
  // decides what to do with it.
  await vi.waitFor(() => expect(add).toHaveBeenCalledOnce());
});
