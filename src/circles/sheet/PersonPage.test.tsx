/*
 * Runs the sheet and its page in a real browser against a staged backend with two rooms, a family
 * and a couple. `open` mounts something on that stage and keeps its release in a shared variable,
 * which afterEach calls, so each test starts from an empty page. The tests cover where an address
 * leads, what is left after removal from a room, what is offered to others and to oneself, the
 * battery request under repeated presses, and closing.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import type { ReactElement } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { type Rooms, useRoomStores } from '@/rooms/RoomsContext';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { PeopleStage } from '../people/people.fake';
import { MemberSheet } from './MemberSheet';
import { PersonPage } from './PersonPage';

/**
 * Holds the release of the latest stage only: a test that opens a second one must release the
 * first itself.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

standStill();

const family = circleOf(1, 'Family');
const people = [
  { member_id: idOf(200), user_id: ME, display_name: 'Ines', hex_tone: 'sage', is_self: true },
  { member_id: idOf(201), user_id: idOf(301), display_name: 'Noor', hex_tone: 'sand', is_self: false },
];

const button = (name: string) => page.getByRole('button', { name, exact: true });
const text = (words: string) => page.getByText(words);

/**
 * Without `messages` the stage gets no answer for that call, so only the test that sends something
 * passes one.
 */
function open(what: ReactElement, messages?: (request: { body: object }) => unknown) {
  const answers = {
    constellation_ledger: () => people,
    constellation_people: () => people,
    ...(messages && { messages }),
  };
  release = show(
    <PeopleStage rooms={[family, circleOf(2, 'Us', 'couple')]} answers={answers}>
      {what}
    </PeopleStage>,
  );
}
const sheetOf = (memberId: string) => <MemberSheet roomId={family.id} memberId={memberId} />;

// The page starts without parameters and so shows that it can't find anything; setParams then
// leads it to each case. waitFor tries again for as long as setParams throws.
it.each([
  ['no room', { id: idOf(201), room: 'demo' }, "We can't find this."],
  ['a couple’s room', { id: idOf(201), room: circleOf(2, 'Us').id }, 'At /couples/info'],
  ['a stranger', { id: idOf(999), room: family.id }, "That person isn't in this circle."],
])('says or leads on for %s', async (_, params, shown) => {
  open(<PersonPage />);
  await expect.element(text("We can't find this.")).toBeVisible();
  await vi.waitFor(() => router.setParams(params));
  await expect.element(text(shown)).toBeVisible();
});

it('shows nothing of a circle to somebody who has just been removed from it', async () => {
  let rooms: Rooms | undefined;
  // Renders nothing; it only takes the room stores out of the context, so that the test can empty
  // them as a removal would.
  const Rooms = () => void (rooms = useRoomStores());
  open(
    <>
      {sheetOf(idOf(201))}
      <Rooms />
    </>,
  );
  await expect.element(page.getByRole('heading', { name: 'Noor' })).toBeVisible();
  rooms?.allRooms.set([]);
  await expect.element(text("You're not in this circle.")).toBeVisible();
  expect(page.getByRole('heading', { name: 'Noor' }).elements()).toEqual([]);
});

// No connection is staged with Noor, hence the disabled call next to the enabled message request.
it('offers a stranger’s request and a check-in, and nothing of that for oneself', async () => {
  open(sheetOf(idOf(201)));
  await expect.element(button('Send a message request')).toBeEnabled();
  await expect.element(button('Call Noor')).toBeDisabled();
  // Needed before the second open, which would overwrite this release and leave both sheets on the
  // page.
  release();
  open(sheetOf(idOf(200)));
  await expect.element(page.getByRole('heading', { name: 'Ines' })).toBeVisible();
  expect(page.getByRole('button', { name: /check-in|request|battery/ }).elements()).toEqual([]);
});

// The first message fails and the second gets through. Each pair of presses may send only one, and
// the retry must carry the same id: two sent, one distinct id.
it('asks for the battery with one message, however often it is pressed', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const sent: unknown[] = [];
  open(sheetOf(idOf(201)), ({ body }) => {
    sent.push(body);
    if (sent.length === 1) throw new Error('no answer');
    return { ...body, created_at: new Date().toISOString() };
  });
  const ask = button('Ask Noor to share their battery');
  // Both clicks fall in one tick, before a render could disable the button, so the guard against a
  // double send has to work without it.
  const pressTwice = () => [0, 0].forEach(() => (ask.element() as HTMLElement).click());
  await expect.element(ask).toBeEnabled();
  pressTwice();
  // The reported error marks the end of the first attempt; pressing earlier would still count as
  // part of it.
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled(), 20_000);
  pressTwice();
  await expect.element(button('Asked in the chat')).toBeDisabled();
  const ids = new Set(sent.map((row) => (row as { id: string }).id));
  expect([sent.length, ids.size]).toEqual([2, 1]);
});

// Nothing was visited before the sheet, so onClose has no way back and replaces the route with
// /sky.
it('leads home when it was opened by a link', async () => {
  open(sheetOf(idOf(201)));
  await expect.element(button('Message Noor')).toBeVisible();
  (button('Close').element() as HTMLElement).focus(); // a finger presses beside the sheet
  await userEvent.keyboard('{Enter}');
  await expect.element(text('At /sky')).toBeVisible();
});
