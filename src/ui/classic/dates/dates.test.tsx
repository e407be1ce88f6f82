/*
 * Runs the date field, stepper, rolling number and countdown in a real browser and checks them by
 * what a user sees, presses or hears read out. Each test mounts its piece with `show` and keeps
 * the returned function in `release`, which is called after the test to take the piece down.
 * `Field` plays the owner that stores day and time, and `seenDigits` reads the rolling digits from
 * their place on the page, since every column holds all ten.
 */
import { type ComponentProps, useState } from 'react';
import { Text, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { Countdown } from './clocks';
import { DateField } from './DateField';
import { addMonths, dayLabelLong, keyOf, keyOfDate, monthName } from '@/dayKey';
import { RollingNumber } from './RollingNumber';
import { Stepper } from './Stepper';

let release = () => {};
// Wrapped in a function so that `release` is read when the test ends. Passed directly, it would
// stay the empty one from above.
afterEach(() => release());

/**
 * Exact, because the name of a day such as "Thursday 7 March 2024" is also part of the field's own
 * label.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

/** Keeps what is picked, and tells it. */
function Field({ time, ...props }: Partial<ComponentProps<typeof DateField>>) {
  const [day, setDay] = useState(props.value);
  const [at, setAt] = useState(time);
  // Without a time at the start there is none to update, so it stays undefined. This handler
  // replaces the one in the `time` prop, which is why a test can pass an empty one.
  const onChange = (hour: number, minute: number) => setAt((last) => last && { ...last, hour, minute });
  return (
    <>
      <DateField {...props} label="Birthday" value={day} onChange={setDay} time={at && { ...at, onChange }} />
      <Text>Picked {day ?? 'nothing'}</Text>
    </>
  );
}

it('opens on the month of the day, goes from month to month within the limits, and closes with a pick', async () => {
  release = show(<Field value="2024-03-07" min="2024-02-10" max="2024-03-20" />);
  await button('Birthday: Thursday 7 March 2024').click();
  await expect.element(page.getByRole('heading', { name: 'March 2024' })).toBeVisible();
  await expect.element(button('Thursday 7 March 2024')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(button('Thursday 21 March 2024')).toBeDisabled();
  await expect.element(button('Next month, April 2024')).toBeDisabled();
  // Today lies past the `max`, so the chip is not offered.
  expect(page.getByRole('button', { name: /^Today/ }).elements()).toEqual([]);
  await button('Previous month, February 2024').click();
  await expect.element(button('Previous month, January 2024')).toBeDisabled();
  await expect.element(button('Friday 9 February 2024')).toBeDisabled();
  // 2024 is a leap year, so the 29th is there to pick.
  await button('Thursday 29 February 2024').click();
  await expect.element(page.getByText('Picked 2024-02-29')).toBeVisible();
  await expect.element(page.getByRole('heading')).not.toBeInTheDocument();
});

it('opens a field without a valid day on today, or on the first month that is allowed', async () => {
  const now = new Date();
  const today = keyOfDate(now);
  // February has no 30th, so the field acts as if it were empty.
  release = show(<Field value="2024-02-30" />);
  await button('Birthday: Choose a date').click();
  await expect.element(button(`${dayLabelLong(today)}, today`)).toBeVisible();
  await button(`Today, ${dayLabelLong(today)}`).click();
  await expect.element(page.getByText(`Picked ${today}`)).toBeVisible();
  // Takes the first field down before the second is shown, or the queries would find two of the
  // same name.
  release();

  // `getMonth` counts from 0, hence the added 1 before moving on a month. With its first day as
  // `min`, today is ruled out and the sheet must open there.
  const next = addMonths(now.getFullYear(), now.getMonth() + 1, 1);
  release = show(<Field min={keyOf({ ...next, d: 1 })} />);
  await button('Birthday: Choose a date').click();
  await expect.element(page.getByRole('heading', { name: `${monthName(next.m)} ${next.y}` })).toBeVisible();
  await expect.element(page.getByRole('dialog', { name: 'Birthday' })).toBeInTheDocument(); // has faded in
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('heading')).not.toBeInTheDocument();
  await expect.element(page.getByText('Picked nothing')).toBeVisible();
});

it('sets the time beside the day, and stays open meanwhile', async () => {
  release = show(<Field value="2024-03-07" time={{ hour: 23, minute: 30, minuteStep: 15, onChange: () => {} }} />);
  await button('Birthday: Thursday 7 March 2024, 23:30').click();
  const minute = page.getByRole('slider', { name: 'Minute' });
  minute.element().focus();
  // The first press goes from 30 to 45. The second would make 60, past the last minute of 45, and
  // does nothing.
  await userEvent.keyboard('{ArrowUp}{ArrowUp}');
  await expect.element(minute).toHaveAttribute('aria-valuenow', '45');
  page.getByRole('slider', { name: 'Hour' }).element().focus();
  // At 23 the step up is refused and the step down gives 22. Together with the minutes that makes
  // the 22:45 below, which also shows that neither stepper undid the other's change.
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}');
  await button('Done, close the calendar').click();
  await expect.element(button('Birthday: Thursday 7 March 2024, 22:45')).toBeVisible();
});

it('steps from where it stands and never over its ends, and Tab finds one thing', async () => {
  const onChange = vi.fn<(value: number) => void>();
  release = show(
    <>
      <Stepper label="Minute" unit="min" value={7} step={15} max={45} onChange={onChange} />
      <Stepper label="Hour" value={30} max={23} onChange={onChange} />
    </>,
  );
  // The step buttons are hidden from the accessibility tree, where the slider stands for them, so
  // they have to be asked for explicitly.
  const hidden = (name: string) => page.getByRole('button', { name, exact: true, includeHidden: true });
  await hidden('More minute').click();
  // 7 and a step of 15. The mock stores nothing, so the stepper still stands at 7 in the checks
  // that follow.
  expect(onChange).toHaveBeenLastCalledWith(22);
  await expect.element(hidden('Fewer minute')).toBeDisabled();
  await expect.element(hidden('More hour')).toBeDisabled();
  await hidden('Fewer hour').click();
  expect(onChange).toHaveBeenLastCalledWith(23);
  expect(button('More minute').elements()).toEqual([]);

  const minute = page.getByRole('slider', { name: 'Minute' });
  await expect.element(minute).toHaveAttribute('aria-valuetext', '7 min');
  minute.element().focus();
  // Down from 7 would pass 0, so the number of calls stays at two. Tab then has to land on the
  // next slider, not on a button.
  await userEvent.keyboard('{ArrowDown}{Tab}');
  expect(onChange).toHaveBeenCalledTimes(2);
  await expect.element(page.getByRole('slider', { name: 'Hour' })).toHaveFocus();
});

it('rolls to a number and reads it as one', async () => {
  const Scores = () => {
    const [score, setScore] = useState(9);
    return (
      <>
        <RollingNumber value={`${score} of 12`} />
        <Text onPress={() => setScore(10)}>Score</Text>
      </>
    );
  };
  release = show(<Scores />);
  await expect.element(page.getByText('9 of 12')).toBeInTheDocument();
  // Polled, as the digits take time to roll into place. "9 of 12" has three digit columns; the
  // words between them are no part of the result.
  await expect.poll(seenDigits).toBe('912');
  await page.getByText('Score').click();
  await expect.element(page.getByText('10 of 12')).toBeInTheDocument();
  await expect.poll(seenDigits).toBe('1012');
});

it('breaks a long word beside a number', async () => {
  release = show(
    <View testID="card" style={{ width: 120, overflow: 'hidden' }}>
      <RollingNumber value={`3 ${'W'.repeat(50)}`} />
    </View>,
  );
  await expect.poll(seenDigits).toBe('3');
  // The scroll width would be more than 120 if the long word stuck out of the card.
  expect(page.getByTestId('card').element().scrollWidth).toBe(120);
});

/** What shows in the windows on the columns of digits. */
function seenDigits() {
  // Matches hidden elements with two neighbouring `div` children: the measuring digit and the
  // column that moves. The hidden words have no such pair and are passed over.
  const windows = [...document.querySelectorAll('[aria-hidden]:has(> div + div)')];
  return windows
    .map((window) => {
      const { top } = window.getBoundingClientRect();
      const all = [...(window.lastElementChild?.children ?? [])];
      // The digit in view is the one whose top is within a pixel of the window's. Between two
      // digits there may be none, and `join` turns that undefined into nothing, so the poll goes
      // on.
      return all.find((digit) => Math.abs(digit.getBoundingClientRect().top - top) < 1)?.textContent;
    })
    .join('');
}

it('counts down to nothing, and on when the end moves away', async () => {
  const start = Date.now();
  const Timer = () => {
    // Already five seconds past, so the countdown starts at 0 with no timer running. Moving the
    // end must start one.
    const [until, setUntil] = useState(start - 5000);
    return (
      <>
        <Countdown until={until} label={(seconds) => `${seconds} left`} />
        <Text onPress={() => setUntil(Date.now() + 2000)}>Again</Text>
      </>
    );
  };
  release = show(<Timer />);
  await expect.element(page.getByText('0 left')).toBeInTheDocument();
  await page.getByText('Again').click();
  await expect.element(page.getByText('2 left')).toBeInTheDocument();
  await expect.element(page.getByText('1 left')).toBeInTheDocument();
  await expect.element(page.getByText('0 left')).toBeInTheDocument();
});
