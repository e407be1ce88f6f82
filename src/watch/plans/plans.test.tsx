/*
 * Drives the schedule in a real browser page against a pretend backend, once as the one who
 * proposes and once as the one who answers. The answers close over variables of each test, so a
 * write changes what the next reading of `room_plans` returns. That is how the tests see that the
 * screen reads again after sending or answering.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PeopleStage } from '@/circles/people/people.fake';
import { idOf, ME } from '@/testing/signedIn';
import { show } from '@/testing/stage';
import { WatchSchedule } from './WatchSchedule';

/**
 * Does nothing until `schedule` puts the stage's own clean-up here; it runs after each test so
 * that no screen is left for the next.
 */
let release = () => {};
afterEach(() => release());

const noor = idOf(2);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();

/**
 * By default a proposal of the partner that is the user's turn to answer. A start 26 hours ahead
 * keeps it in the future at whatever hour the test runs.
 */
const planned = (fields: object = {}) => ({
  id: idOf(9),
  constellation_id: idOf(11),
  created_by: noor,
  starts_at: inHours(26),
  kind: 'watch',
  ring_everyone: true,
  weekly: false,
  invitees: [],
  status: 'proposed',
  turn_of: ME,
  ...fields,
});

type Answers = NonNullable<Parameters<typeof PeopleStage>[0]['answers']>;

/**
 * Mounts the schedule and returns the spy for `onOpen`, so a test can check that the films were
 * asked for.
 */
function schedule(answers: Answers) {
  const open = vi.fn<() => void>();
  const nameOf = (id: string) => (id === ME ? 'You' : 'Noor');
  release = show(
    <PeopleStage answers={answers}>
      <WatchSchedule roomId={idOf(11)} me={ME} partner="Noor" nameOf={nameOf} onOpen={open} />
    </PeopleStage>,
  );
  return open;
}

it('proposes an evening, and gives way to its card once it is sent', async () => {
  const plans: object[] = [];
  const ids = new Set<unknown>();
  let fails = true;
  schedule({
    room_plans: () => plans,
    scheduled_calls({ body }) {
      // Noted before the failure is thrown, so the refused try counts too.
      ids.add(body.id);
      if (fails) throw new Error('no');
      // The sent body overrides the defaults, and then the sides are swapped: the user made it and
      // the partner is to answer, hence "Waiting for" on the card.
      const row = planned({ ...body, created_by: ME, turn_of: noor });
      plans.push(row);
      return row;
    },
  });
  await page.getByRole('button', { name: /^Plan a watch/ }).click();
  // Tomorrow at 19:00 is ahead at any hour, while tonight at 20:00 would be late in an evening
  // run.
  await page.getByRole('tab', { name: 'Tomorrow 19:00' }).click();
  await page.getByRole('switch', { name: /^Repeat every week/ }).click();
  await expect.element(page.getByText('Watch together with Noor, Tomorrow at 19:00, every week')).toBeVisible();
  await button('Send to Noor').click();
  await expect.element(page.getByText("Your plan didn't save. Nothing was sent. Try again.")).toBeVisible();
  fails = false;
  await button('Send to Noor').click();
  await expect.element(page.getByText('Waiting for Noor')).toBeVisible();
  // The form is gone by now, so this text comes from the schedule's own Outcome.
  await expect.element(page.getByText('Sent. Noor can accept it or suggest another time.')).toBeVisible();
  await expect.element(button('Send to Noor')).not.toBeInTheDocument();
  expect(ids.size).toBe(1); // or there were two plans, if only the first answer was lost
});

it('answers a plan of the partner, and opens what both have agreed on', async () => {
  let plan = planned();
  const answer = vi.fn<(body: object) => string>(() => 'accepted');
  const open = schedule({
    // The video call is there to be left out of the cards.
    room_plans: () => [plan, planned({ id: idOf(8), kind: 'video' })],
    answer_call_plan({ body }) {
      // Changed before the answer returns, so the reading that follows already finds the evening
      // accepted.
      plan = planned({ status: 'accepted', turn_of: null });
      return answer(body);
    },
  });
  await expect.element(page.getByText('Noor planned this')).toBeVisible();
  await button("I'll be there").click();
  await expect.element(page.getByText("You're both going")).toBeVisible();
  expect(answer).toHaveBeenCalledWith({ p_plan: idOf(9), p_answer: 'accept' });
  await expect.element(button('Cancel')).not.toBeInTheDocument(); // it is the partner's
  await button('Open').click();
  expect(open).toHaveBeenCalledOnce();
});
