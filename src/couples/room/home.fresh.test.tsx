/*
 * Drives the couple's home in a real browser, with the backend's answers given by each test.
 * `open` puts the home on a stage with one couple room, Ines as the user and Noor as the partner,
 * unless a test passes other rooms or answers. The address is changed through `router.setParams`,
 * as a link would change it, and the user's part is played by clicks and the Escape key. Each
 * stage is released before the next one opens or the test ends, so none is left behind.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import type { ComponentProps, ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import type { Calls } from '@/calls/CallContext';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { CoupleLayers } from './CoupleLayers';
import { CouplesHome } from './CouplesHome';

type Above = { above: (chat: { messages: []; people: []; flares: [] }) => ReactNode };
// The real thread is replaced by one that renders just what the chat puts above its messages, with
// empty lists. The tests of the room then don't depend on the thread.
vi.mock('@/conversation/thread/lazyRoomThread', () => ({
  RoomThread: ({ above }: Above) => above({ messages: [], people: [], flares: [] }),
}));

/**
 * Starts as an empty function, so the clean-up can run even when a test failed before it opened
 * anything.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

const us = circleOf(1, 'Us', 'couple');
/**
 * A row as the backend sends it. The member's id is the user's number plus 100, so the two ids of
 * one person differ and can't be mixed up unnoticed: Noor is user 2 and member 102.
 */
const member = (n: number, display_name: string, is_self = false) => ({
  member_id: idOf(n + 100),
  user_id: idOf(n),
  display_name,
  hex_tone: 'sage',
  role: 'member',
  is_self,
});
const ines = member(1, 'Ines', true);
const noor = member(2, 'Noor');
/**
 * Shared by the tests; it stands for leaving the home altogether.
 */
const onExit = vi.fn<() => void>();

/**
 * A test's own answers are spread last and replace the usual ones by name, so
 * `constellation_members` can be changed without repeating the rest.
 */
function open({ answers, ...stage }: Omit<ComponentProps<typeof PeopleStage>, 'children'> = {}) {
  release = show(
    <PeopleStage
      rooms={[us]}
      {...stage}
      answers={{ constellation_members: () => [ines, noor], constellation_ledger: () => [ines, noor], ...answers }}
    >
      <CoupleLayers onExit={onExit}>
        <CouplesHome />
      </CoupleLayers>
    </PeopleStage>,
  );
}
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * Finds a tab only while it is selected, so seeing it proves that the place is open.
 */
const place = (name: string) => page.getByRole('tab', { name, selected: true });
const back = () => userEvent.keyboard('{Escape}');

it('goes where the address says, and back to the chat before it leaves', async () => {
  open();
  await expect.element(place('Chat')).toBeVisible();
  await expect.element(button('Ines and Noor: couples info')).toBeVisible();
  router.setParams({ place: 'memories' });
  await expect.element(place('Memories')).toBeVisible();
  await page.getByRole('tab', { name: 'Plans' }).click();
  // The click on Plans has cleared the param, so the same value counts as a new wish. Had it
  // stayed, nothing would have changed and Plans would remain open.
  router.setParams({ place: 'memories' }); // once more
  await expect.element(place('Memories')).toBeVisible();
  // No place has this key, so the home falls back to the chat.
  router.setParams({ place: 'attic' });
  await expect.element(place('Chat')).toBeVisible();
  await page.getByRole('tab', { name: 'Games' }).click();
  // From Games, back is used up inside the room; only the second press, from the chat, reaches
  // `onExit`.
  await back();
  await expect.element(place('Chat')).toBeVisible();
  expect(onExit).not.toHaveBeenCalled();
  await back();
  expect(onExit).toHaveBeenCalledOnce();
});

it('says once that the other one has closed the room', async () => {
  setOwner(ME);
  open();
  await expect.element(place('Chat')).toBeVisible();
  release();
  const closed = page.getByText('Your couples room with Noor was closed.');
  // With no rooms the members aren't read at all, so the name in the message has to come from what
  // the first stage left on the phone.
  open({ rooms: [] });
  await expect.element(closed).toBeVisible();
  release();
  // The third stage shows that the message was used up by the second, which leaves the plain offer
  // to invite.
  open({ rooms: [] });
  await expect.element(button('Invite your partner')).toBeVisible();
  await expect.element(closed).not.toBeInTheDocument();
});

it('calls the partner when the user does, and never because of an address', async () => {
  const dial = vi.fn<Calls['dial']>(async () => 'busy');
  open({ calls: { dial } });
  await expect.element(place('Chat')).toBeVisible();
  // The place is followed, but the `call` beside it must not dial. The exact list of calls below
  // would show an extra one.
  router.setParams({ place: 'games', call: 'audio' });
  await expect.element(place('Games')).toBeVisible();
  await button('Start a voice call').click();
  const target = { id: us.id, name: 'Noor', toUser: noor.user_id, darkUntil: null };
  await vi.waitFor(() => expect(dial.mock.calls).toEqual([[target, 'audio']]));
  // From here on dialling fails, so the second press has to end in a message on the screen instead
  // of an unhandled rejection.
  dial.mockRejectedValue(new Error('no camera'));
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  await button('Start a video call').click();
  await expect.element(page.getByText("We couldn't call Noor. Try again.")).toBeVisible();
  expect(dial).toHaveBeenCalledTimes(2);
});

it('says the same thing once, however often it is tried', async () => {
  const sent: unknown[] = [];
  open({
    answers: {
      messages({ body }) {
        sent.push(body.id);
        // Only the first attempt fails, and in the way that `fetch` does without a network.
        if (sent.length === 1) throw new TypeError('Failed to fetch');
        return { id: body.id, created_at: new Date().toISOString() };
      },
    },
  });
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  for (let times = 1; times <= 3; times++) {
    await button('Send Miss you').click();
    await vi.waitFor(() => expect(sent.length).toBeGreaterThanOrEqual(times));
    await new Promise((later) => setTimeout(later, 600)); // a second tap right away would count as the same
  }
  // The second press repeats a message that never got through, so it keeps the id and can't become
  // a second message. That one succeeded, so the third press is a new message with an id of its
  // own.
  expect(sent[1]).toBe(sent[0]);
  expect(sent[2]).not.toBe(sent[0]);
});

it('waits for a partner, with the invitations that can be taken back', async () => {
  const expires_at = '2027-06-01T12:00:00Z';
  const invitation = { constellation_id: us.id, kind: 'couple', invitee_name: 'Noor', expires_at };
  // One open, one expired and one for another room. The last must not be listed: it is pending
  // too, so it would bring a second `Cancel invite` button.
  let sent = [
    { ...invitation, id: 'a', state: 'pending' },
    { ...invitation, id: 'b', state: 'expired' },
    { ...invitation, id: 'c', state: 'pending', constellation_id: idOf(99) },
  ];
  open({
    answers: {
      constellation_members: () => [ines],
      my_sent_invitations: () => sent,
      withdraw_invitation({ body }) {
        // Withdrawing changes what the next read returns, so the button goes only if the list is
        // read again afterwards.
        sent = sent.filter(({ id }) => id !== body.p_invitation);
      },
    },
  });
  await expect.element(button('Delete')).toBeVisible();
  await button('Cancel invite').click();
  await expect.element(button('Cancel invite')).not.toBeInTheDocument();
  await expect.element(page.getByText(/^Your invite to Noor expired on /)).toBeVisible();
});

// None of the three stages has a room, so only the state of the list tells them apart: still
// loading, failed, or loaded and truly empty.
it.each([
  ['loading', 'Loading your couples room'],
  ['failed', "We couldn't load your couples room. Try again."],
  ['loaded', 'It opens when you both say yes. You can add one person.'],
] as const)('claims nothing that is not known while the rooms are %s', async (lists, words) => {
  open({ rooms: [], lists });
  // The loading words are looked for as a label and as text, so one expectation serves all three
  // rows.
  await expect.element(page.getByLabelText(words).or(page.getByText(words))).toBeVisible();
});
