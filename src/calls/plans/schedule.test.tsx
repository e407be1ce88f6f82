/*
 * Works the schedule sheet in a browser as a user would, with answers given in place of a server.
 * `open` shows the sheet and returns a spy that receives the row of a new plan, so a test can
 * check exactly what was sent. What is picked, sent or refused passes through useInvitees and
 * useSending on the way.
 */
import type { ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf } from '@/testing/signedIn';
import { type Rooms, useRoomStores } from '@/rooms/RoomsContext';
import { show } from '@/testing/stage';
import { Schedule } from './ScheduleCall';

const family = circleOf(1, 'Family', 'family');
const us = circleOf(2, 'Us', 'couple');
const people = ['Ada', 'Noor', 'Sam', 'Ida'].map((display_name, index) => ({
  user_id: idOf(index + 1),
  display_name,
  is_self: index === 0,
}));

type Row = Record<string, unknown>;
/**
 * Does nothing until `open` replaces it, so it can be called after a test that showed no sheet.
 */
let leave = () => {};
afterEach(() => leave());

/**
 * `answer` is how the plan stands when an answer to it arrives. `beside` is drawn within the same
 * stage and so shares its contexts with the sheet.
 */
function open(params: Parameters<typeof Schedule>[0], answer = 'proposed', beside: ReactNode = null) {
  const sent = vi.fn<(row: Row) => void>();
  const answers = {
    constellation_members({ body }: { body: Row }) {
      // A fetch without a connection rejects with a TypeError too, so the sheet meets the same
      // kind of failure.
      if (!navigator.onLine) throw new TypeError('Failed to fetch');
      return body.p_constellation === us.id ? people.slice(0, 2) : people;
    },
    scheduled_calls({ body }: { body: Row }) {
      sent(body);
      return { ...body, id: idOf(900), status: 'proposed' };
    },
    answer_call_plan: () => answer,
  };
  leave = show(
    <PeopleStage rooms={[family, us]} answers={answers}>
      <Schedule {...params} />
      {beside}
    </PeopleStage>,
  );
  return sent;
}

/**
 * The exact name matters: 'Noor' would otherwise match 'Send to Noor' as well, and 'Tomorrow'
 * would match 'Tomorrow at 19:00'.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

// All are picked at first, so pressing the three names leaves nobody. Sending must be barred then,
// since an empty list of invitees means everybody. Pressing Sam once more picks him alone.
it('invites those who are picked, and never nobody', async () => {
  const sent = open({});
  await press('Tomorrow at 19:00');
  const send = page.getByRole('button', { name: 'Schedule for tomorrow at 19:00' });
  for (const name of ['Noor', 'Sam', 'Ida']) await press(name);
  await expect.element(send).toBeDisabled();
  await press('Sam');
  await page.getByRole('switch', { name: /^Repeat every week/ }).click();
  await send.click();
  await vi.waitFor(() => expect(sent).toHaveBeenCalledOnce());
  const start = new Date();
  start.setDate(start.getDate() + 1);
  start.setHours(19, 0, 0, 0);
  expect(sent.mock.calls[0]?.[0]).toMatchObject({
    constellation_id: family.id,
    invitees: [idOf(3)],
    kind: 'video',
    weekly: true,
    ring_everyone: true,
    starts_at: start.toISOString(),
  });
});

// A second read would pick everybody again and undo the user's choice, so going offline and back
// must leave Noor unpicked.
it('finds who can be invited as soon as there is a connection, and then leaves the choice alone', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const turn = (isOn: boolean) => {
    onLine.mockReturnValue(isOn);
    dispatchEvent(new Event(isOn ? 'online' : 'offline'));
  };
  // Comes before `open`, so that no read can succeed until the connection is turned on.
  turn(false);
  open({});
  const noor = page.getByRole('button', { name: 'Noor', exact: true });
  // There is no event to wait for when nothing should appear, so a wrong button gets 200 ms to
  // show itself.
  await new Promise((done) => setTimeout(done, 200));
  expect(noor.elements()).toEqual([]);
  turn(true);
  await noor.click();
  await expect.element(noor).toHaveAttribute('aria-pressed', 'false');
  turn(false);
  turn(true);
  await new Promise((done) => setTimeout(done, 200));
  await expect.element(noor).toHaveAttribute('aria-pressed', 'false');
  vi.restoreAllMocks();
});

// The only other member is picked, which is everybody, so the list of invitees goes out empty.
it('offers a couple to watch together, which the other one accepts first', async () => {
  const sent = open({ room: us.id, what: 'watch' });
  await expect.element(page.getByRole('tab', { name: 'Watch together' })).toHaveAttribute('aria-selected', 'true');
  await expect.element(page.getByText('Noor accepts it first.')).toBeVisible();
  await press('Tomorrow at 19:00');
  await press('Send to Noor');
  await vi.waitFor(() => expect(sent.mock.calls[0]?.[0]).toMatchObject({ kind: 'watch', invitees: [] }));
});

// tooLate turns these answers into words. A refusal also ends the busy state, which is why the
// button must be enabled again.
it.each([
  ['expired', 'That time has passed.'],
  ['ended', 'This plan is over.'],
  ['accepted', 'This plan was accepted already.'],
])('stays and says so when another time comes for a plan that is %s', async (answer, words) => {
  open({ room: us.id, counter: idOf(900) }, answer);
  await press('Tomorrow');
  await press('Suggest this time');
  await expect.element(page.getByText(words)).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Suggest this time' })).toBeEnabled();
});

it.each([
  ['opened for', { room: family.id }],
  ['begun with', {}],
])('offers no other room in place of the one that it was %s', async (_how, params) => {
  let rooms: Rooms | undefined;
  // Draws nothing, as `void` makes it return undefined. It only hands the stage's room stores to
  // the test.
  const Held = () => void (rooms = useRoomStores());
  open(params, 'proposed', <Held />);
  await expect.element(page.getByRole('button', { name: 'Noor', exact: true })).toBeVisible();
  // Takes the family away and leaves another circle in its place. The sheet must say that the room
  // is gone rather than move the plan to people who weren't chosen.
  rooms?.allRooms.set([circleOf(3, 'Choir')]);
  await expect.element(page.getByText("You're no longer in that circle.")).toBeVisible();
});
