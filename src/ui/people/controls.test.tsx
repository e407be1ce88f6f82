/*
 * Draws the controls of the people screens in a real browser and checks how they take presses,
 * pastes and typing, and what they tell assistive tools. A test hands its elements to `draw`,
 * which leaves the way to remove them in `release` for the hook that runs after each test.
 * Controls are mostly found by role and spoken name, so a wrong name fails a test as surely as a
 * wrong action. Where a press must be refused, `hit` is used, because the usual click would wait
 * for the control to become ready.
 */
import type {} from '@vitest/browser-playwright';
import { type ReactElement, useState } from 'react';
import { Text, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { CodeBoxes } from './CodeBoxes';
import { Field } from './Field';
import { PButton } from './PButton';
import { PPill } from './PPill';
import { Row } from './Row';
import { AdminTools } from './rows';
import { Segmented } from './Segmented';
import { RowTag } from './texts';
import { ToggleRow } from './ToggleRow';

/**
 * Does nothing at first, so the hook can also run after a test that failed before it drew.
 */
let release = () => {};
afterEach(() => release());

const draw = (what: ReactElement) => (release = show(what));
const button = (name: string) => page.getByRole('button', { name, exact: true });
/** A press that doesn't wait for the control to take it. */
const hit = (name: string) => (button(name).element() as HTMLElement).click();
/**
 * Computed styles come as text, so full strength is '1' and half is '0.5'.
 */
const strength = (name: string) => getComputedStyle(button(name).element()).opacity;

// "Closed" is both disabled and busy: disabled decides its look, while busy alone leaves "Sending"
// at full strength.
it('refuses presses while a button is busy or disabled, and only then weakens the disabled one', async () => {
  const onPress = vi.fn<() => void>();
  draw(
    <View>
      <PButton label="Send" onPress={onPress} />
      <PButton label="Sending" busy onPress={onPress} icon={<Text>icon</Text>} />
      <PButton label="Leaving" kind="linkWarning" busy onPress={onPress} />
      <PButton label="Closed" disabled busy onPress={onPress} accessibilityLabel="The circle is closed" />
    </View>,
  );
  await expect.element(button('Sending')).toHaveAttribute('aria-busy', 'true');
  await expect.element(button('Sending')).not.toHaveAttribute('aria-disabled');
  await expect.element(button('The circle is closed')).toHaveAttribute('aria-disabled', 'true');
  expect(page.getByText('icon').element().closest('[aria-hidden=true]')).not.toBeNull(); // the mark stands in its place
  expect([strength('Sending'), strength('The circle is closed')]).toEqual(['1', '0.5']);
  for (const name of ['Sending', 'Leaving', 'The circle is closed']) hit(name);
  expect(onPress).not.toHaveBeenCalled();
  // The same `hit` works on the free button, which shows that the silence before came from the
  // buttons and not from the way of pressing.
  hit('Send');
  expect(onPress).toHaveBeenCalledOnce();
});

it('keeps a pill busy until its action has ended, whichever way', async () => {
  // A promise runs its function at once, so `runs[0]` belongs to the first press that was taken
  // and `runs[1]` to the second. The test decides when and how each ends.
  const runs: { end: () => void; fail: (error: Error) => void }[] = [];
  const run = vi.fn<() => Promise<void>>(() => new Promise((end, fail) => runs.push({ end, fail })));
  // Counts rejections that nobody caught. The pill has to take the failure of its action itself,
  // so the count must still be zero at the end.
  const unhandled = vi.fn<(event: PromiseRejectionEvent) => void>((event) => event.preventDefault());
  addEventListener('unhandledrejection', unhandled);
  draw(<PPill label="Accept" onPress={run} />);
  const busy = () => button('Accept').element().getAttribute('aria-busy');

  await button('Accept').click();
  await expect.poll(busy).toBe('true');
  // Unlike the busy button above, a busy pill does weaken.
  await expect.poll(() => strength('Accept')).toBe('0.5');
  hit('Accept');
  expect(run).toHaveBeenCalledOnce();
  runs[0]?.fail(new Error('refused'));
  await expect.poll(busy).toBe('false');

  // Polled until the pill listens again. While it is deaf both presses are lost and the count
  // stays 1; once it hears, the first makes it 2 and the second must be refused. If both were
  // taken the count would jump to 3 and never be 2.
  const pressed = () => {
    hit('Accept');
    hit('Accept'); // before the pill is drawn again
    return run.mock.calls.length;
  };
  await expect.poll(pressed).toBe(2); // it hears a little later than it is drawn
  runs[1]?.end();
  await expect.poll(busy).toBe('false');
  expect(unhandled).not.toHaveBeenCalled();
  removeEventListener('unhandledrejection', unhandled);
});

// Letters are raised before the cut to six, and signs, spaces and accented letters fall out:
// "straße" becomes "STRASSE" and then "STRASS", while "é-ü!" leaves nothing.
it.each([
  ['AB12CD', 'AB12CD'],
  ['ab1-2cd', 'AB12CD'],
  [' a b 1 2 c d e f ', 'AB12CD'],
  ['straße', 'STRASS'],
  ['é-ü!', ''],
])('takes a pasted "%s" as "%s"', async (pasted, code) => {
  function Entry() {
    // Starts with a letter, so that the case with an empty result also has to change something.
    const [value, setValue] = useState('Q');
    return (
      <>
        <CodeBoxes value={value} onChange={setValue} />
        <Text>{`[${value}]`}</Text>
      </>
    );
  }
  draw(<Entry />);
  await page.getByLabelText('Invite code').fill(pasted);
  await expect.element(page.getByText(`[${code}]`)).toBeVisible();
});

it('brings the typing into the boxes from wherever they are touched', async () => {
  draw(<CodeBoxes value="AB" onChange={() => {}} />);
  await page.getByText('B', { exact: true }).click();
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Invite code');
  // The six places are drawn around a single input, so a screen reader meets one field.
  expect(page.getByRole('textbox').elements()).toHaveLength(1);
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}'); // the boxes themselves are no stop on the way
  expect(document.activeElement).toBe(document.body);
});

// Both controls get fixed values and handlers that store nothing. The switch must therefore stay
// on after reporting false, and "Invited" must stay selected after "Sent" was reported.
it('only reports choices, and shows what it is told', async () => {
  const onSwitch = vi.fn<(value: boolean) => void>();
  const onPick = vi.fn<(key: string) => void>();
  const items = [
    { key: 'in', label: 'Invited' },
    { key: 'out', label: 'Sent' },
  ];
  draw(
    <View>
      <ToggleRow label="Share my place" sub="With Ada" value onChange={onSwitch} />
      <Segmented items={items} value="in" onChange={onPick} />
    </View>,
  );
  const place = page.getByRole('switch', { name: 'Share my place, With Ada' });
  await place.click();
  expect(onSwitch).toHaveBeenCalledExactlyOnceWith(false);
  await expect.element(place).toBeChecked();
  await page.getByRole('tab', { name: 'Sent' }).click();
  expect(onPick).toHaveBeenCalledExactlyOnceWith('out');
  await expect.element(page.getByRole('tab', { selected: true })).toHaveTextContent('Invited');
});

it('keeps what stands in a row apart from the press of the row', async () => {
  const pressed: string[] = [];
  // `void` drops the new length that `push` returns, so the pills get a handler without a result.
  const note = (what: string) => () => void pressed.push(what);
  draw(
    <Row title="Ada" sub="Admin" onPress={note('row')} right={<PPill label="Call" onPress={note('call')} />}>
      <AdminTools>
        <PPill label="Remove" onPress={note('remove')} />
      </AdminTools>
    </Row>,
  );
  for (const name of ['Remove', 'Call', 'Ada, Admin']) await button(name).click();
  // A press that also reached the row would leave an extra "row" after "remove" or "call".
  expect(pressed).toEqual(['remove', 'call', 'row']);
  // Buttons inside buttons are invalid for assistive tools, so the row's own press area must lie
  // beside the others and not around them.
  expect(document.querySelector('[role=button] [role=button]')).toBeNull();
});

it('takes the press of a row also on a tag at its end', async () => {
  const onPress = vi.fn<() => void>();
  // A tag has no action of its own, so a press on it counts for the row, and just once.
  draw(<Row title="Ada" onPress={onPress} right={<RowTag>Admin</RowTag>} />);
  await page.getByText('Admin').click();
  expect(onPress).toHaveBeenCalledOnce();
});

it('corrects no code, whatever else a field is asked for', async () => {
  const onFocus = vi.fn<() => void>();
  // Asks for the opposite of what `code` demands, to show that `code` wins, while an unrelated
  // prop such as `onFocus` still gets through.
  draw(<Field code autoCorrect autoCapitalize="none" accessibilityLabel="Code" onFocus={onFocus} />);
  const field = page.getByLabelText('Code');
  await field.click();
  expect(onFocus).toHaveBeenCalledOnce();
  await expect.element(field).toHaveAttribute('autocorrect', 'off');
  await expect.element(field).toHaveAttribute('autocapitalize', 'characters');
});
