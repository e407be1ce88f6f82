import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { CoupleProvider } from '../room/CoupleProvider';
import { CoupleInfoScreen } from './CoupleInfoScreen';
import { roughly } from './roughly';

let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

const us = circleOf(1, 'Us', 'couple');
const person = { hex_tone: 'sage', role: 'member' };
const both = [
  { ...person, member_id: us.memberId, user_id: ME, display_name: 'Ines', is_self: true },
  { ...person, member_id: idOf(102), user_id: idOf(2), display_name: 'Noor', is_self: false },
];
type Answers = Parameters<typeof PeopleStage>[0]['answers'];

function open(answers: Answers, rooms = [us]) {
  release = show(
    <PeopleStage rooms={rooms} answers={{ constellation_members: () => both, ...answers }}>
      <CoupleProvider>
        <CoupleInfoScreen />
      </CoupleProvider>
    </PeopleStage>,
  );
}
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const words = (text: string | RegExp) => expect.element(page.getByText(text, { exact: true })).toBeVisible();

const together = { id: idOf(50), kind: 'together', label: null, month: 2, day: 14, year: 2019 };

it('says since when they are what to each other, and takes back a status that did not change', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  open({
    couple_dates: () => [together],
    couple_status: () => ({ status: 'married' }),
    set_relationship_status() {
      throw new TypeError('Failed to fetch');
    },
  });
  await words('Married · since 14 February 2019');
  await button('Relationship status. Married').click();
  await page.getByRole('radio', { name: 'Not set' }).or(button('Not set')).click();
  await words('Married · since 14 February 2019');
  await expect.element(button('Relationship status. Married')).toBeVisible();
});

it('shows the status that was just picked, also when the one before is told late', async () => {
  let answer: (row: unknown) => void = () => {};
  const set_relationship_status = vi.fn<() => null>(() => null);
  const couple_status = vi
    .fn<() => unknown>(() => ({ status: 'engaged' }))
    .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  open({ couple_dates: () => [], couple_status, set_relationship_status });
  await button('Relationship status. …').click();
  await page.getByRole('radio', { name: 'Engaged' }).click();
  await vi.waitFor(() => expect(set_relationship_status).toHaveBeenCalled());
  answer({ status: 'dating' });
  await new Promise((done) => setTimeout(done, 200));
  await expect.element(button('Relationship status. Engaged')).toBeVisible();
});

it('offers the date that is missing, keeps a thirteenth out and says why', async () => {
  const sent: unknown[] = [];
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  open({
    couple_dates: () => [together, { ...together, id: idOf(51), kind: 'other', label: 'First trip', day: 20 }],
    set_couple_date({ body }) {
      sent.push(body);
      throw new Error('too_many_dates');
    },
  });
  await page.getByText('+ Add a date').click();
  await expect.element(button('Wedding day: Choose the day')).toBeVisible();
  await expect.element(button('Save date')).toBeDisabled();
  await button('Cancel').click();
  await button(/^First trip/).click();
  await page.getByLabelText('Name of the day').fill('  ');
  await expect.element(button('Save date')).toBeDisabled();
  await page.getByLabelText('Name of the day').fill('Our trip');
  await button('Save date').click();
  await words('You can keep up to twelve other days. Remove one first.');
  expect(sent).toMatchObject([{ p_id: idOf(51), p_label: 'Our trip', p_day: 20 }]);
});

it('leads to the way into a room where there is none', async () => {
  open({}, []);
  await expect.element(page.getByText('At /couples')).toBeVisible();
});

it.each([
  [90 * 60, '2 hours'],
  [20 * 3600, '1 day'],
  [29, '1 minute'],
])('writes %s seconds as %s', (seconds, text) => expect(roughly(seconds)).toBe(text));

it('says that the room is still open when it could not be left', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  open({
    leave_constellation() {
      throw new TypeError('Failed to fetch');
    },
  });
  await button('Leave the room').click();
  await button('Close the room').click();
  const problem = page.getByText("We couldn't close the room. It's still open. Try again.");
  await expect.element(problem).toBeVisible();
});
