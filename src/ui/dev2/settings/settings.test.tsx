/*
 * Checks the settings parts in a browser, by role, spoken name and measured layout. Each test
 * mounts its piece with `show` and keeps the function it returns in `release`, which the hook
 * calls after the test. A test that mounts several times in turn has to release each piece before
 * the next, or its queries would find the earlier one as well.
 */
import { Text, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { BackTarget } from '../../back';
import { AccordionRow } from './AccordionRow';
import { BigButton } from './BigButton';
import { Field } from './Field';
import { ListCard } from './ListCard';
import { Page } from './Page';
import { Pill } from './Pill';
import { QuietTimes } from './quietHours';
import { Row } from './Row';
import { Group } from './surfaces';
import { Said, SectionTitle } from './texts';
import { Weekdays } from './Weekdays';

/**
 * Does nothing at first, so the hook has something to call even when a test fails before it mounts
 * anything.
 */
let release = () => {};
afterEach(() => release());

/**
 * Exact, because "Quiet hours" is also the beginning of the longer label that names both times.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const heading = (name: string) => page.getByRole('heading', { name });

it('shows a way back only where there is one, and the title in the middle either way', async () => {
  const leave = vi.fn<() => void>();
  const close = vi.fn<() => void>();
  // Looks the heading up anew on each call, since every mount brings a new element.
  const middle = () => {
    const { left, right } = heading('Goals').element().getBoundingClientRect();
    return (left + right) / 2;
  };
  release = show(<Page title="Goals" />);
  await expect.element(heading('Goals')).toBeVisible();
  // `elements()` looks once and doesn't wait, so the check that the heading is visible has to come
  // first.
  expect(page.getByRole('button').elements()).toEqual([]);
  expect(middle()).toBeCloseTo(innerWidth / 2);
  release();

  release = show(
    <BackTarget value={leave}>
      <Page title="Goals" />
    </BackTarget>,
  );
  await button('Back').click();
  expect(leave).toHaveBeenCalledTimes(1);
  // The button on one side now weighs against the blank slot on the other.
  expect(middle()).toBeCloseTo(innerWidth / 2);
  release();

  release = show(
    <BackTarget value={leave}>
      <Page title="Goals" close danger onBack={close} />
    </BackTarget>,
  );
  await button('Close').click();
  // `leave` still counts the one press from the mount before. The page's own `onBack` took this
  // press, so only `close` went up.
  expect([leave, close].map((each) => each.mock.calls.length)).toEqual([1, 1]);
  release();

  release = show(
    <BackTarget value={leave}>
      <Page tab title="Goals" close onBack={close} right={<Text>Right</Text>} />
    </BackTarget>,
  );
  await expect.element(page.getByText('Right')).toBeVisible();
  // A tab page ignores `title`, `close` and `onBack`, even when they are given. Both queries
  // flatten into one list, which has to be empty.
  expect([page.getByRole('button'), heading('Goals')].flatMap((each) => each.elements())).toEqual([]);
});

it('draws a line between two rows, and none for those that are left out', async () => {
  release = show(
    <Group>
      {null}
      <Row title="First" />
      {false}
      {0}
      {''}
      <Row title="Last" />
    </Group>,
  );
  await expect.element(page.getByText('Last')).toBeVisible();
  // A dividing line is the top border of whatever holds the later row. The only one found should
  // hold "Last": the first row has none above it, and `null`, `false`, 0 and the empty string
  // count as no row.
  const lines = [...document.querySelectorAll('div')].filter((each) => getComputedStyle(each).borderTopWidth === '1px');
  expect(lines.map((line) => line.textContent)).toEqual(['Last']);
});

it('says of a row whether it can be pressed or chosen', async () => {
  const onPress = vi.fn<() => void>();
  release = show(
    <>
      <Row title="Version" sub="1.2" />
      <Row title="Devices" sub="Two phones" onPress={onPress} />
      <Row title="Daily" selected={false} onPress={onPress} />
      <Row title="Weekly" selected onPress={onPress} />
    </>,
  );
  // Without a label of its own, a row that can be pressed is named by its title and detail, joined
  // with a full stop.
  await button('Devices. Two phones').click();
  await expect.element(page.getByRole('radio', { name: 'Daily' })).not.toBeChecked();
  await expect.element(page.getByRole('radio', { name: 'Weekly' })).toBeChecked();
  // Only "Devices" is a button: "Version" has no `onPress`, and `selected` turns the other two
  // into radios.
  expect(page.getByRole('button').elements()).toHaveLength(1);
  expect(onPress).toHaveBeenCalledTimes(1);
});

it('takes no press on a button that is busy, off or has nothing to do, and dims only the one that is off', async () => {
  const onPress = vi.fn<() => void>();
  release = show(
    <>
      <BigButton label="Saving" busy onPress={onPress} />
      <BigButton label="Save" disabled onPress={onPress} />
      <Pill label="Off" disabled onPress={onPress} />
      <Pill label="Only words" />
    </>,
  );
  for (const name of ['Save', 'Off']) await expect.element(button(name)).toBeDisabled();
  // `force` skips the wait for the button to become enabled, which would never end well for one
  // that is off.
  for (const name of ['Saving', 'Save', 'Off']) await button(name).click({ force: true });
  await expect.element(button('Saving')).toHaveAttribute('aria-busy', 'true');
  // A pill without `onPress` isn't marked as disabled. It gets an empty function and only lets
  // pointer events through.
  await expect.element(button('Only words')).toBeEnabled();
  expect(onPress).not.toHaveBeenCalled();
  const strength = (name: string) => getComputedStyle(button(name).element()).opacity;
  // Same order as the names: busy stays at full strength, and so does the pill that has nothing to
  // do.
  expect(['Saving', 'Save', 'Off', 'Only words'].map(strength)).toEqual(['1', '0.45', '0.45', '1']);
});

it('tells which weekday is meant, from Monday as 1 to Sunday as 7', async () => {
  const onToggle = vi.fn<(day: number) => void>();
  release = show(<Weekdays days={[1]} onToggle={onToggle} />);
  await expect.element(page.getByRole('checkbox', { name: 'Monday' })).toBeChecked();
  await page.getByRole('checkbox', { name: 'Sunday' }).click();
  expect(onToggle).toHaveBeenCalledWith(7);
  // The mock never feeds day 7 back into `days`, so the press is reported but the box stays
  // unticked.
  await expect.element(page.getByRole('checkbox', { name: 'Sunday' })).not.toBeChecked();
});

it('shows every text of a list, also those that are alike', async () => {
  // All three texts of the open row begin with this, and the last is nothing else. Keys made from
  // the opening words would clash, and a text might get lost.
  const same = 'Begins with the same four words';
  release = show(
    <>
      <ListCard title="Stays" items={['Photos', 'Photos']} />
      <AccordionRow title="Open" open onToggle={() => {}} body={[`${same} and goes on`, `${same} and ends`, same]} />
      <AccordionRow title="Closed" open={false} onToggle={() => {}} body={['Hidden']} />
    </>,
  );
  await expect.element(button('Open')).toHaveAttribute('aria-expanded', 'true');
  expect(page.getByText('Photos').elements()).toHaveLength(2);
  // `getByText` also matches part of a text, so this counts the two longer ones too.
  expect(page.getByText(same).elements()).toHaveLength(3);
  expect(page.getByText('Hidden').elements()).toHaveLength(0);
});

it('keeps long names without a blank inside a narrow page', async () => {
  const name = 'W'.repeat(200);
  release = show(
    <View testID="page" style={{ width: 316, overflow: 'hidden' }}>
      <SectionTitle right={<Pill label="All" />}>{name}</SectionTitle>
      <Row title={name} sub={name} right={<Pill label={name} />} />
    </View>,
  );
  await expect.element(button('All')).toBeVisible();
  // `scrollWidth` counts content that is cut off as well. It would exceed 316 if a name of 200
  // letters pushed anything past the edge, although `overflow` hides it.
  expect(page.getByTestId('page').element().scrollWidth).toBe(316);
});

it('names the quiet hours only when both times are known', async () => {
  release = show(
    <>
      <QuietTimes from="22:00" onPress={() => {}} />
      <QuietTimes from="22:00" until="07:00" onPress={() => {}} />
    </>,
  );
  await expect.element(button('Quiet hours')).toBeVisible();
  await expect.element(button('Quiet hours from 22:00 until 07:00. Change them')).toBeVisible();
});

it('passes what is typed and the focus on, and reads an error out', async () => {
  const onChangeText = vi.fn<(text: string) => void>();
  const onFocus = vi.fn<() => void>();
  const onBlur = vi.fn<() => void>();
  release = show(
    <>
      <Field label="Amount" error="Too much" {...{ onChangeText, onFocus, onBlur }} />
      <Said>{''}</Said>
    </>,
  );
  await userEvent.type(page.getByRole('textbox', { name: 'Amount' }), '5');
  // Typing has focused the field; Tab leaves it again. That makes one focus and one blur.
  await userEvent.keyboard('{Tab}');
  expect(onChangeText).toHaveBeenCalledWith('5');
  expect([onFocus, onBlur].map((each) => each.mock.calls.length)).toEqual([1, 1]);
  // The query has to find a single alert, so the empty `Said` beside the field mustn't count as a
  // second one.
  await expect.element(page.getByRole('alert')).toHaveTextContent('Too much');
});
