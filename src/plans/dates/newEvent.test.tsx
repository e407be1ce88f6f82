/*
 * Runs the real form in a browser against a faked `create_event` that records each body it gets.
 * The first call fails after recording, the form is closed and opened again, and the second save
 * must carry the first one's id. Both mounts share the `saved` list, so it shows the two attempts
 * side by side.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { PeopleStage } from '@/circles/people/people.fake';
import { keyOfDate } from '@/dayKey';
import { circleOf, ME } from '@/testing/signedIn';
import { show } from '@/testing/stage';
import { RealNewEvent } from './NewEvent';

it('saves a date once, also when its answer was lost and the form was left and opened again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  setOwner(ME);
  const circle = circleOf(1, 'Choir', 'friends');
  const saved: Record<string, unknown>[] = [];
  const answers = {
    create_event({ body }: { body: object }) {
      // `push` returns the new length, so only the first call gives 1 and throws. The body is kept
      // by then, as when a server stored it but its answer never arrived.
      if (saved.push(body as Record<string, unknown>) === 1) throw new TypeError('Failed to fetch');
      return '';
    },
  };
  // The day lies 24 hours ahead, so the form fills in its time by itself and a name is enough to
  // save.
  const open = () =>
    show(
      <PeopleStage rooms={[circle]} answers={answers}>
        <RealNewEvent roomId={circle.id} day={keyOfDate(new Date(Date.now() + 86_400_000))} />
      </PeopleStage>,
    );
  const name = page.getByLabelText('Name of the date');
  const save = page.getByRole('button', { name: 'Save', exact: true });

  let leave = open();
  await name.fill('Rehearsal');
  await save.click();
  await expect.element(page.getByText(/^You.re offline/)).toBeVisible();
  leave();
  leave = open();
  await expect.element(name).toHaveValue('Rehearsal');
  await page.getByLabelText('Where').fill('The hall');
  await save.click();
  await expect.poll(() => saved).toHaveLength(2);
  // The place differs between the attempts, which shows that changing it doesn't lead to a new id.
  expect(saved[1]).toMatchObject({ p_id: saved[0]?.p_id, p_place: 'The hall' });
  leave();
  setOwner(null);
});
