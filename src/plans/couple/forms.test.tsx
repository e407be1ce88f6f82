import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { CoupleLayers } from '@/couples/room/CoupleLayers';
import { CouplesHome } from '@/couples/room/CouplesHome';
import { keyOfDate } from '@/dayKey';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { show } from '@/testing/stage';

const us = circleOf(2, 'Us', 'couple');
const members = [ME, idOf(9)].map((user_id, index) => ({
  member_id: idOf(71 + index),
  user_id,
  display_name: ['Ines', 'Noor'][index],
  hex_tone: 'rose',
  is_self: user_id === ME,
}));

let leave = () => {};
afterEach(() => {
  leave();
  vi.useRealTimers();
});

const dinnerToday = () => ({
  id: idOf(61),
  title: 'Dinner',
  kind: 'eat',
  added_by: ME,
  on_date: keyOfDate(new Date()),
  at_time: '23:45:00',
});

/** The couple's calendar with one plan for today. Answers what is written. */
function open(refuse: (body: object) => boolean = () => false, plans: object[] = [dinnerToday()]) {
  const written: unknown[] = [];
  const answers = {
    constellation_members: () => members,
    couple_plans({ method, body }: { method: string; body: object }) {
      if (method !== 'GET' && refuse(body)) throw new TypeError('Failed to fetch');
      if (method !== 'GET') written.push(body);
      return plans;
    },
  };
  leave = show(
    <PeopleStage rooms={[us]} answers={answers}>
      <CoupleLayers onExit={() => {}}>
        <Opened by={{ place: 'plan' }}>
          <CouplesHome />
        </Opened>
      </CoupleLayers>
    </PeopleStage>,
  );
  return written;
}

it('renames a plan without moving it back to where it was read', async () => {
  const written = open();
  await page.getByRole('button', { name: 'Change the day, time or name of Dinner' }).first().click();
  await page.getByLabelText('Name: A place to eat').fill('Supper');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await vi.waitFor(() => expect(written).toEqual([{ kind: 'eat', title: 'Supper' }]));
});

it('leads back to what opened a form that is closed', async () => {
  open();
  const change = page.getByRole('button', { name: 'Change the day, time or name of Dinner' }).first();
  await change.click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await vi.waitFor(() => expect(document.activeElement).toBe(change.element()));
  const add = page.getByRole('button', { name: /^Add a plan on/ });
  await add.click();
  await page.getByLabelText('Add: What you will do').fill('Walk');
  await page.getByRole('button', { name: 'Add the plan' }).click();
  await expect.element(add).toHaveFocus();
});

it('looks at the clock once more as a plan is sent', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2030, 5, 5, 19, 30) });
  const written = open();
  await page.getByRole('button', { name: /^Add a plan on/ }).click();
  await page.getByLabelText('Add: What you will do').fill('Walk');
  await page.getByRole('button', { name: 'Add a time' }).click();
  vi.setSystemTime(new Date(2030, 5, 5, 19, 59, 30));
  await page.getByRole('button', { name: 'Add the plan' }).click();
  await expect.element(page.getByText('That time has passed. Choose a later one.')).toBeVisible();
  expect(written).toEqual([]);
  await page.getByRole('button', { name: 'Add a time' }).click(); // without one again
  await page.getByRole('button', { name: 'Add the plan' }).click();
  await vi.waitFor(() => expect(written).toMatchObject([{ title: 'Walk', on_date: '2030-06-05', at_time: null }]));
});

it('does not call a holiday an empty day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2030, 0, 1, 12) });
  open(undefined, []);
  await expect.element(page.getByText("New Year's Day")).toBeVisible();
  await expect.element(page.getByText('Nothing coming up yet.')).toBeVisible();
  expect(page.getByText('Nothing on this day.').elements()).toEqual([]);
});

it('leaves a plan open that is being changed at midnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2030, 5, 5, 23, 50) });
  open();
  await page.getByRole('button', { name: 'Change the day, time or name of Dinner' }).first().click();
  const name = page.getByLabelText('Name: A place to eat');
  await name.fill('Supper');
  vi.setSystemTime(new Date(2030, 5, 6, 0, 1));
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByRole('button', { name: 'Back to today' })).toBeVisible();
  await expect.element(name).toHaveValue('Supper');
});

it('keeps what was entered when it could not be saved, and saves it the next time', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  let isCut = true;
  const written = open(() => isCut);
  await page.getByRole('button', { name: 'Change the day, time or name of Dinner' }).first().click();
  await page.getByLabelText('Name: A place to eat').fill('Supper');
  const save = page.getByRole('button', { name: 'Save', exact: true });
  await save.click();
  await expect.element(page.getByText(/^You.re offline/)).toBeVisible();
  isCut = false;
  await save.click();
  await vi.waitFor(() => expect(written).toEqual([{ kind: 'eat', title: 'Supper' }]));
});

it('keeps a plan while somebody looks elsewhere, and stores it once although answers were lost and its name is corrected', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  setOwner(ME);
  const tried: object[] = [];
  const written = open((body) => tried.push(body) <= 2);
  async function lookAway() {
    await page.getByRole('tab', { name: 'Lists' }).click();
    await expect.element(add).not.toBeInTheDocument();
    await page.getByRole('tab', { name: 'Calendar' }).click();
  }
  const name = page.getByLabelText('Add: A place to eat');
  const add = page.getByRole('button', { name: 'Add the plan' });
  await page.getByRole('button', { name: /^Add a plan on/ }).click();
  await page.getByRole('button', { name: 'Eat', exact: true }).click();
  await name.fill('Noma');
  await lookAway();
  await expect.element(name).toHaveValue('Noma');
  await add.click();
  await expect.element(page.getByText(/^You.re offline/)).toBeVisible();
  await lookAway();
  await expect.element(name).toHaveValue('Noma');
  await add.click();
  await vi.waitFor(() => expect(tried).toEqual([tried[0], tried[0]])); // with the same id
  await name.fill('Noma at last');
  await add.click();
  await expect.element(add).not.toBeInTheDocument();
  expect(written).toEqual([{ ...tried[0], title: 'Noma at last' }]);
  await lookAway();
  await page.getByRole('button', { name: /^Add a plan on/ }).click();
  await expect.element(page.getByLabelText('Add: What you will do')).toHaveValue('');
  setOwner(null);
});

it('follows the partner, and says so when the plan that is being changed is gone', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const plans: object[] = [dinnerToday()];
  open(undefined, plans);
  await page.getByRole('button', { name: 'Change the day, time or name of Dinner' }).first().click();
  plans.push({ ...dinnerToday(), id: idOf(62), title: 'A walk' });
  vi.advanceTimersByTime(10_000);
  await expect.element(page.getByText('A walk').first()).toBeVisible();
  plans.length = 0;
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect.element(page.getByText('That plan is no longer here.')).toBeVisible();
  vi.advanceTimersByTime(10_000);
  await expect.element(page.getByText('A walk')).not.toBeInTheDocument();
  await expect.element(page.getByText('That plan is no longer here.')).toBeVisible();
});
