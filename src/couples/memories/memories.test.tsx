/*
 * Runs the memories list and the form for a new memory in a real browser page, with a staged
 * signed-in user and made-up backend answers. Each test mounts a screen through `open`, giving one
 * answer function per table, and then works it by roles and visible words as a person would. An
 * answer that throws stands for a failed request. The function that `open` stores in `release` is
 * called after each test, before the mocks are restored, so one test's screen doesn't reach into
 * the next.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PeopleStage } from '@/circles/people/people.fake';
import { keyOfDate } from '@/dayKey';
import { picker } from '@/platform/pictures/picker';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { CoupleProvider } from '../room/CoupleProvider';
import { Memories } from './Memories';
import { NewMemoryScreen } from './NewMemoryScreen';

/**
 * Does nothing until `open` replaces it, so the cleanup also works when a test fails before it has
 * mounted a screen.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

const us = circleOf(1, 'Us', 'couple');
const person = { hex_tone: 'sage', role: 'member' };
/**
 * The two members of the room. `us.memberId` ties Ines to the signed-in user, which is how the
 * list tells "You" from "Noor".
 */
const constellation_members = () => [
  { ...person, member_id: us.memberId, user_id: ME, display_name: 'Ines', is_self: true },
  { ...person, member_id: idOf(102), user_id: idOf(2), display_name: 'Noor', is_self: false },
];
type Answers = Parameters<typeof PeopleStage>[0]['answers'];

/**
 * The given answers are spread last, so a test can replace the members too. An empty `rooms` gives
 * a user without a couple room.
 */
function open(what: 'list' | 'form', answers: Answers, rooms = [us]) {
  release = show(
    <PeopleStage rooms={rooms} answers={{ constellation_members, ...answers }}>
      <CoupleProvider>{what === 'list' ? <Memories /> : <NewMemoryScreen />}</CoupleProvider>
    </PeopleStage>,
  );
}
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const words = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();

const today = new Date();
/**
 * The same month and day one year back, so that a memory of that day is due under "One year ago
 * today".
 */
const lastYear = keyOfDate(new Date(today.getFullYear() - 1, today.getMonth(), today.getDate()));
const memory = { kind: 'note', body: 'It rained.', media_path: null, happened_on: lastYear };

it('shows what there is although one source fails, and lets only the author delete', async () => {
  // Reassigned when a DELETE comes in, so that the read after it finds one memory fewer.
  let memories = [
    { ...memory, id: 'a', author: ME, title: 'The old house' },
    { ...memory, id: 'b', author: idOf(2), title: 'Her first film' },
  ];
  const plan = { id: 'p', kind: 'place', title: 'See the sea', added_by: ME, created_at: today.toISOString() };
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  open('list', {
    couple_memories({ method, url }) {
      // The id arrives as a filter such as `eq.a`, so the comparison puts the same prefix before
      // each row's id.
      if (method === 'DELETE') memories = memories.filter(({ id }) => `eq.${id}` !== url.searchParams.get('id'));
      return memories;
    },
    couple_plans: () => [plan],
    // Of the three sources of traces this one fails, yet the plan must still show, next to the
    // line that says something is missing.
    watch_history() {
      throw new TypeError('Failed to fetch');
    },
  });
  await words('One year ago today');
  await words(/^Some of what you did together didn't load/);
  await expect.element(button(/^Planned: See the sea, .*, You\. Opens Plans$/)).toBeVisible();
  await button(/^Her first film, .*, kept by Noor$/).click();
  await words('It rained.');
  // Noor's card is open at this point. A closed card has no Delete for anybody, so the check would
  // prove nothing before the press.
  await expect.element(button(/^Delete/)).not.toBeInTheDocument();
  await button(/^The old house, /).click();
  await button('Delete The old house').click();
  await expect.element(button(/^The old house, /)).not.toBeInTheDocument();
  await button('Show photos only').click();
  await words('No photos shared in your chat yet.');
});

it('shows the memories as soon as there is a connection, and no more that they failed to load', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // The property is what the answer below reads, and the event is what tells listeners. Both are
  // set before mounting, so that the first look at the list is already offline.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  open('list', {
    couple_memories() {
      if (!navigator.onLine) throw new TypeError('Failed to fetch');
      return [{ ...memory, id: 'a', author: ME, title: 'The old house' }];
    },
  });
  const offline = page.getByText("You're offline. Check your connection and try again.");
  await expect.element(offline).toBeVisible();
  // The real value must be back before the event goes out, or a read started by it would throw
  // again.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(button(/^The old house, /)).toBeVisible();
  await expect.element(offline).not.toBeInTheDocument();
});

it('keeps what was typed when a memory does not save, and sends a photo only with a photo', async () => {
  // Each body is recorded before the answer throws, so the test can see what was sent although the
  // save failed.
  const sent: unknown[] = [];
  const photo = {
    kind: 'photo',
    uri: 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7',
    width: 1,
    height: 1,
  } as const;
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  const choose = vi.spyOn(picker, 'fromLibrary').mockResolvedValue({ status: 'denied' });
  open('form', {
    couple_memories({ body }) {
      sent.push(body);
      throw new TypeError('Failed to fetch');
    },
  });
  await expect.element(button('Save memory')).toBeDisabled();
  await page.getByLabelText('Title').fill('  Our first trip ');
  // The switch may be exposed as a tab or as a button; either role is accepted.
  await page
    .getByRole('tab', { name: 'Photo' })
    .or(page.getByRole('button', { name: 'Photo', exact: true }))
    .click();
  // A title is there by now, but a photo memory can't be saved until a photo is chosen.
  await expect.element(button('Save memory')).toBeDisabled();
  await button('Choose a photo').click();
  await words("Velmora can't open your photos. You can allow this in your phone settings.");
  // The same spy now gives a photo, so the second press succeeds where the first was refused.
  choose.mockResolvedValue({ status: 'picked', items: [photo] });
  await button('Choose a photo').click();
  await expect.element(page.getByRole('img', { name: 'The photo you chose' })).toBeVisible();
  await page
    .getByRole('tab', { name: 'Note' })
    .or(page.getByRole('button', { name: 'Note', exact: true }))
    .click();
  await button('Save memory').click();
  await words("Your memory didn't save. Try again.");
  // The field keeps its outer spaces, while the title that was sent is trimmed.
  await expect.element(page.getByLabelText('Title')).toHaveValue('  Our first trip ');
  // The chosen photo must stay out once the kind is back to a note, hence the null path.
  // `toMatchObject` on an array also checks its length, so exactly one save was tried.
  expect(sent).toMatchObject([{ title: 'Our first trip', body: null, media_path: null, kind: 'note' }]);
});

it('leads to the way into a room where there is none to keep a memory in', async () => {
  open('form', {}, []);
  await expect.element(page.getByText('At /couples')).toBeVisible();
});
