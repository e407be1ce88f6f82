/*
 * Runs `PartnerScreen` in a real browser on a `PeopleStage`, whose `answers` stand in for the
 * server. The tests cover a retry after a lost answer, a second tap on a list that has moved, and
 * a room that already has two people. The first two record what the server was asked, since the
 * screen alone can't show a duplicate request.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { connectionWith, PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { PartnerScreen } from './PartnerScreen';

/**
 * Each test stores here what `show` returns, and `afterEach` calls it. The empty start keeps that
 * call valid if a test fails before it shows anything.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

const button = (name: string) => page.getByRole('button', { name, exact: true });

it('makes one room, however often it is tried, and says who was asked', async () => {
  const made: unknown[] = [];
  const asked: unknown[] = [];
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  release = show(
    <PeopleStage
      connections={[connectionWith('Noor'), connectionWith('Zoe')]}
      answers={{
        create_constellation({ body }) {
          made.push(body.p_id);
          // The id is recorded before the throw, so the first attempt counts as having reached the
          // server.
          if (made.length === 1) throw new TypeError('Failed to fetch'); // made, but never heard
          return { constellation_id: body.p_id, code: 'ABC123' };
        },
        add_member({ body }) {
          asked.push(body);
          return 'invitation';
        },
      }}
    >
      <PartnerScreen />
    </PeopleStage>,
  );
  const noor = button('Invite Noor to your couples room');
  await noor.click();
  await expect
    .element(
      page
        .getByRole('alert')
        .or(page.getByText(/Try again|connection/))
        .first(),
    )
    .toBeVisible();
  // The second tap goes through `create` again, because the first one never returned a room.
  await noor.click();
  await expect.element(page.getByText('Invite sent to Noor. The first to accept is your partner.')).toBeVisible();
  expect(made).toHaveLength(2);
  // Equal ids are what lets a server recognise the second request as the same room.
  expect(made[1]).toBe(made[0]);
  // One entry only: the first attempt failed before it got to `addMember`.
  expect(asked).toEqual([{ p_constellation: made[0], p_user: 'user Noor' }]);
});

it('invites one person for two quick taps, though the list has moved in between', async () => {
  const asked: unknown[] = [];
  const add_member = ({ body }: { body: Record<string, unknown> }) => {
    asked.push(body.p_user);
    return 'invitation';
  };
  const create_constellation = ({ body }: { body: Record<string, unknown> }) => ({
    constellation_id: body.p_id,
    code: 'ABC123',
  });
  // "Person 10" to "Person 29". With two digits throughout, sorting by name keeps the numeric
  // order and puts Person 10 first.
  const names = Array.from({ length: 20 }, (_, n) => `Person ${n + 10}`);
  release = show(
    <PeopleStage connections={names.map((name) => connectionWith(name))} answers={{ create_constellation, add_member }}>
      <PartnerScreen />
    </PeopleStage>,
  );
  const first = button('Invite Person 10 to your couples room');
  await expect.element(first).toBeVisible();
  const row = first.element() as HTMLElement;
  row.scrollIntoView();
  // Measured before the tap, since the second tap has to land on the old spot.
  const { x, y, width, height } = row.getBoundingClientRect();
  // A direct DOM click, with no waiting or scrolling by the test tool that could shift the row.
  row.click();
  const frame = () => new Promise(requestAnimationFrame);
  while (!document.body.textContent.includes('Invite sent to')) await frame();
  for (let n = 0; n < 4; n++) await frame(); // it has moved by then
  // Guards the test itself: if the list hadn't moved, the second tap would prove nothing about its
  // neighbours.
  expect(row.getBoundingClientRect().y).not.toBe(y);
  // Whatever now lies at the centre of the old position gets the second tap, be it a row or
  // something covering it.
  const under = document.elementFromPoint(x + width / 2, y + height / 2);
  if (under instanceof HTMLElement) under.click();
  await new Promise((done) => setTimeout(done, 200)); // another one would be asked at once
  expect(asked).toEqual(['user Person 10']);
});

it('shows the way into the room once there are two, and nobody to invite', async () => {
  // The fields that both member rows share, in the server's naming.
  const person = { hex_tone: 'sage', role: 'member' };
  release = show(
    <PeopleStage
      rooms={[circleOf(1, 'Us', 'couple')]}
      connections={[connectionWith('Zoe')]}
      answers={{
        constellation_members: () => [
          { ...person, member_id: idOf(101), user_id: ME, display_name: 'Ines', is_self: true },
          { ...person, member_id: idOf(102), user_id: idOf(2), display_name: 'Noor', is_self: false },
        ],
      }}
    >
      <PartnerScreen />
    </PeopleStage>,
  );
  await expect.element(page.getByRole('heading', { name: 'You and Noor' })).toBeVisible();
  await expect.element(button('Message Noor')).toBeVisible();
  await expect.element(page.getByText('Your invite code')).not.toBeInTheDocument();
});
