/*
 * Runs the joining screens in a real browser against fake answers, from the code that is typed to
 * the place the user ends up. Each test opens a screen in PeopleStage, with a function for each
 * backend procedure it cares about, and then presses and reads as a user would. Navigation shows
 * up as a text such as "At /members/…", which the tests look for. What open put up is released
 * after each test.
 */
import type {} from '@vitest/browser-playwright';
import type { ComponentProps, ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { JourneyContextValue } from '@/account/JourneyContext';
import { circleOf, idOf } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Opened } from '../opened.fake';
import { connectionWith, Newcomer, PeopleStage } from '../people/people.fake';
import { InvitationsPage } from './InvitationsPage';
import { JoinPage } from './JoinPage';
import { JoinRequestPage } from './JoinRequestPage';

/**
 * Does nothing until open replaces it, so the clean-up below can run even when a test fails before
 * opening a screen.
 */
let release = () => {};
afterEach(() => release());

standStill();

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'>;
const open = (stage: Stage, screen: ReactNode) => {
  release = show(<PeopleStage {...stage}>{screen}</PeopleStage>);
};
const text = (words: string | RegExp) => page.getByText(words);
/**
 * Exact, so that "Accept" or "Done" doesn't also match a longer label that contains it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

const family = circleOf(1, 'Family');
const climbing = { kind: 'circle', name: 'Climbing', tone: null, standing: 'new', request_id: null, circle: null };

it('asks to join with just what was chosen, and leads a newcomer on', async () => {
  const asked = vi.fn<(body: unknown) => void>();
  const advance = vi.fn<JourneyContextValue['advance']>();
  const clearInvite = vi.fn<() => void>();
  const answers: Stage['answers'] = {
    // Answers for WM8Q0W alone. The route's code 'wm8-q0wzz' gets there by losing its dash, being
    // cut to six characters and put in capitals.
    peek_join_code: ({ body }) => (body.p_code === 'WM8Q0W' ? [climbing] : []),
    request_to_join({ body }) {
      asked(body);
      return [{ outcome: 'requested', request_id: idOf(5), circle: null }];
    },
  };
  open(
    { answers, clearInvite },
    <Newcomer advance={advance}>
      <Opened by={{ code: 'wm8-q0wzz' }}>
        <JoinPage />
      </Opened>
    </Newcomer>,
  );
  await page.getByRole('switch', { name: 'Feeling and activity' }).click();
  await button('Ask to join Climbing').click();
  await expect.element(text('Request sent')).toBeVisible();
  // What is expected after that one switch was pressed: p_glow and p_activity are off, while
  // p_place is on without having been touched.
  const choices = { p_place: true, p_glow: false, p_activity: false, p_battery: false };
  // The whole body is compared, so a field sent in addition would fail the test as well.
  expect(asked).toHaveBeenCalledExactlyOnceWith({ p_code: 'WM8Q0W', ...choices });
  expect(clearInvite).toHaveBeenCalled();
  await button('Done').click();
  await expect.element(text('At /permissions/location')).toBeVisible();
  // The newcomer's journey moves on once, although the request has not been accepted yet.
  expect(advance).toHaveBeenCalledExactlyOnceWith('circle-chosen');
});

it('takes back no request with the second of two quick taps, under which the button for it has come', async () => {
  const withdrawn = vi.fn<() => unknown>();
  const answers: Stage['answers'] = {
    peek_join_code: () => [climbing],
    request_to_join: () => [{ outcome: 'requested', request_id: idOf(5), circle: null }],
    withdraw_join_request: withdrawn,
  };
  open(
    { answers },
    <Opened by={{ code: 'WM8Q0W' }}>
      <JoinPage />
    </Opened>,
  );
  await button('Ask to join Climbing').click();
  // Looks every 5 ms, so that the second tap comes almost as soon as the button does, while it
  // should still be ignored.
  const { x, y, width, height } = await vi.waitFor(() => button('Withdraw request').element().getBoundingClientRect(), {
    interval: 5,
  });
  // Clicks whatever lies at the button's centre: one that starts at 20 and is 200 wide is hit at
  // 120. A click on the element itself skips the checks and waits of a Playwright click, which
  // would make the tap too late.
  const pressed = document.elementFromPoint(x + width / 2, y + height / 2);
  if (pressed instanceof HTMLElement) pressed.click();
  await new Promise((done) => setTimeout(done, 200)); // it would be taken back at once
  expect(withdrawn).not.toHaveBeenCalled();
  // The same button works a moment later, so only the quick tap is ignored.
  await button('Withdraw request').click();
  await expect.element(text('Request withdrawn.')).toBeVisible();
});

it('says why a code leads nowhere, until another one is typed', async () => {
  open({}, <JoinPage />);
  // Six characters without the dash, so the code is looked up as soon as it is filled in.
  await page.getByRole('textbox').fill('ab1-2cd');
  await expect.element(text(/^That code doesn't work/)).toBeVisible();
  await expect.element(button('Enter the code')).toBeDisabled();
  // Five characters lead to no look-up; the old error has to go merely because the text changed.
  await page.getByRole('textbox').fill('AB12C');
  await expect.element(text(/^That code doesn't work/)).not.toBeInTheDocument();
});

it('opens the own circle that a code belongs to, by the name that it has there', async () => {
  // The look-up still has the old name, while the stage's rooms call the same id Family, and that
  // is the one to be shown.
  const peek = { ...climbing, name: 'Old name', standing: 'already', circle: family.id };
  open(
    { rooms: [family], answers: { peek_join_code: () => [peek] } },
    <Opened by={{ code: 'WM8Q0W' }}>
      <JoinPage />
    </Opened>,
  );
  await expect.element(text('You’re already in Family.')).toBeVisible();
  await button('Open circle').click();
  await expect.element(text(`At /members/${family.id}`)).toBeVisible();
});

it('shows everything that waits, and opens the circle that an invitation leads to', async () => {
  const invitation = { id: idOf(1), constellation_id: family.id, name: 'Family', kind: 'family' };
  const expires_at = new Date(Date.now() + 86_400_000).toISOString();
  const sam = connectionWith('Sam', { status: 'pending', incoming: true, roomId: null });
  const answers: Stage['answers'] = {
    my_invitations: () => [{ ...invitation, invited_by_name: 'Noor', expires_at }],
    my_join_requests: () => [{ id: idOf(2), kind: 'circle', name: 'Choir', state: 'declined', expires_at }],
    // Answers by what was pressed, so one fake serves both the refusal and the acceptance below.
    answer_invitation: ({ body }) => [{ outcome: body.p_accept ? 'joined' : 'declined', circle: family.id }],
  };
  open({ connections: [sam], answers }, <InvitationsPage />);
  await expect.element(text('Noor invited you to Family.')).toBeVisible();
  await expect.element(text('Sam wants to chat with you.')).toBeVisible();
  await expect.element(text("Your request to join Choir wasn't accepted.")).toBeVisible();
  await button('No, thanks').click();
  await expect.element(text('You said no, thanks.')).toBeVisible();
  // Sam's chat request has an "Accept" too, so the first one is taken. my_invitations gives the
  // same row on every call, whatever was answered, and the path below holds the id of that
  // invitation's circle.
  await button('Accept').first().click();
  await expect.element(text(`At /thread/${family.id}`)).toBeVisible();
});

// Each source is held back in turn. A page that didn't wait for one of them would say too early
// that nothing waits.
it.each(['my_invitations', 'my_join_requests', 'join_requests_to_me'])(
  'says that nothing waits only once %s has answered',
  async (procedure) => {
    // Becomes the resolver of the latest call, so the test decides when the source answers.
    let answer = (_rows: []) => {};
    const asked = vi.fn<() => Promise<[]>>(() => new Promise((resolve) => (answer = resolve)));
    open({ answers: { [procedure]: asked } }, <InvitationsPage />);
    await vi.waitFor(() => expect(asked).toHaveBeenCalled());
    await new Promise((resolve) => setTimeout(resolve, 300)); // the others answer
    // Read once and without retrying, since the text must be absent at this moment, before the
    // last source has answered.
    expect(text('Nothing waiting for your answer.').elements()).toEqual([]);
    answer([]);
    await expect.element(text('Nothing waiting for your answer.')).toBeVisible();
  },
);

// An empty answer and a failed one both leave no card, but the user must be able to tell them
// apart.
it.each([
  ['is no longer open', () => [], /^This request is no longer open/],
  ['could not be read', () => Promise.reject(new Error('offline')), /^We couldn't load this request/],
])('tells of a request that %s', async (_, join_requests_to_me, words) => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  open(
    { answers: { join_requests_to_me } },
    <Opened by={{ id: idOf(3) }}>
      <JoinRequestPage />
    </Opened>,
  );
  await expect.element(text(words)).toBeVisible();
});
