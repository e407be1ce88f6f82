/*
 * Takes the connections page and the buttons for a person through whole stories, from a link or a
 * press to the words on the screen. Each test opens one element on the stage with backend answers
 * of its own, presses what a user would, and checks both the text shown and the calls made. The
 * three connections near the top of the later tests stand for someone asking, someone asked and
 * someone connected. The page is released after each test, so the router and the listeners are not
 * left to a page that is still mounted.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import type { ComponentProps, ReactElement } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { onBackOnline } from '@/backend/client/online';
import type { CallNotice, Calls } from '@/calls/CallContext';
import { createStore, useStore } from '@/store';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { personView } from '../personView';
import { ConnectionsPage } from './ConnectionsPage';
import { connectionWith, PeopleStage } from './people.fake';
import { connectLink } from './personalCode';
import { PersonActions } from './PersonActions';

let release = () => {};
afterEach(() => {
  // Opening a page puts its release here, so a test is expected to open only one.
  release();
  vi.restoreAllMocks();
});

standStill();

/**
 * The user's own code is answered by default, and a test's answers are spread after it, so they
 * add to it or replace it.
 */
function open(what: ReactElement, { answers, ...stage }: Omit<ComponentProps<typeof PeopleStage>, 'children'> = {}) {
  release = show(
    <PeopleStage {...stage} answers={{ my_personal_code: () => 'WXMQ7PR4', ...answers }}>
      {what}
    </PeopleStage>,
  );
}
/**
 * Exact, because the short and the round buttons differ only by the name at the end: Withdraw
 * request must not match Withdraw request, Noor.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const text = (words: string) => page.getByText(words);

const pending = { status: 'pending', roomId: null } as const;
const asking = connectionWith('Ada', { ...pending, incoming: true });
const asked = connectionWith('Noor', pending);

it('takes the code of a link into the field, and keeps it when the request is refused', async () => {
  const clearInvite = vi.fn<() => void>();
  // Handed out one per request: the first is refused, the second goes through.
  const result = ['unknown', 'requested'];
  const sent: unknown[] = [];
  const request_connection_counted = ({ body }: { body: object }) => {
    sent.push(body);
    return result.shift();
  };
  open(<ConnectionsPage />, { clearInvite, answers: { request_connection_counted } });
  const field = page.getByRole('textbox', { name: 'Their code' });
  await expect.element(button('Send request')).toBeDisabled();
  expect(clearInvite).not.toHaveBeenCalled();
  // Tried again for as long as it throws, as vi.waitFor does with its callback.
  await vi.waitFor(() => router.setParams({ code: 'ada-4ever and more' }));
  // The hyphen and the spaces go, the letters become capitals, and ADA4EVERANDMORE is cut after
  // twelve characters.
  await expect.element(field).toHaveValue('ADA4EVERANDM');
  // Not called before the link's code came in, and once after, though the page has rendered
  // several times since.
  expect(clearInvite).toHaveBeenCalledOnce();

  // A whole message can be pasted: only the code inside its link is kept, not the letters of the
  // words before it.
  await field.fill(`Add me: ${connectLink('SAM2TEST')}`);
  await expect.element(field).toHaveValue('SAM2TEST');
  await field.fill('noor 23');
  await button('Send request').click();
  await expect.element(text('No one has that code. Check it with them and try again.')).toBeVisible();
  await expect.element(field).toHaveValue('NOOR23');
  // Enter sends as the button does. The field still holds the code of the refused try, so nothing
  // has to be typed again.
  await userEvent.type(field, '{Enter}');
  await expect.element(text('Request sent. You can chat once they accept.')).toBeVisible();
  await expect.element(field).toHaveValue('');
  // Both tries carried the same cleaned code, not the text with the space that was filled in.
  expect(sent).toEqual([{ p_code: 'NOOR23' }, { p_code: 'NOOR23' }]);
});

it('says whose link was followed, and asks them with one press', async () => {
  const peek_personal_code = () => [{ display_name: 'Jo', hex_tone: 'sage', standing: 'new' }];
  const request_connection_counted = vi.fn<() => string>(() => 'requested');
  open(<ConnectionsPage />, { answers: { peek_personal_code, request_connection_counted } });
  await expect.element(button('Send request')).toBeDisabled();
  await vi.waitFor(() => router.setParams({ code: 'JO4EVER' }));
  await button('Ask Jo to connect').click();
  await expect.element(text('Request sent. You can chat once they accept.')).toBeVisible();
  // The offer goes once the request is sent, so it can't be pressed a second time.
  expect(button('Ask Jo to connect').elements()).toEqual([]);
  expect(request_connection_counted).toHaveBeenCalledOnce();
});

it('looks only once for whose code it is, however often the phone comes back online', async () => {
  const peek_personal_code = vi.fn<() => object[]>(() => []); // nobody's: each look counts as a guess
  open(<ConnectionsPage />, { answers: { peek_personal_code, request_connection_counted: () => 'unknown' } });
  await expect.element(button('Send request')).toBeDisabled();
  await vi.waitFor(() => router.setParams({ code: 'JO4EVER' }));
  await vi.waitFor(() => expect(peek_personal_code).toHaveBeenCalledOnce());
  // Follows the same signal as the page. Once it has been called, the return online has been
  // announced, and a second look would have had its occasion.
  const isBack = vi.fn<() => void>();
  const unfollow = onBackOnline(isBack);
  // The browser is made to say it is offline while the first event runs. The real value is back
  // before the second one, so the two events agree with what the browser reports.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(isBack).toHaveBeenCalledOnce());
  unfollow();
  await button('Send request').click();
  await expect.element(text('No one has that code. Check it with them and try again.')).toBeVisible();
  // Checked only after the request was refused, so neither the return online nor the refusal led
  // to another look.
  expect(peek_personal_code).toHaveBeenCalledOnce();
});

it('leads to the chat that a yes has opened, and says so when the request was withdrawn', async () => {
  // The first press gets null, which becomes an empty string and stands for a withdrawn request.
  // The second gets the id of the room that the chat opens in.
  const rooms = [null, 'room'];
  open(<ConnectionsPage />, { connections: [asking], answers: { respond_connection: () => rooms.shift() ?? '' } });
  await button('Accept Ada').click();
  await expect.element(text('That request is no longer open.')).toBeVisible();
  await button('Accept Ada').click();
  await expect.element(text('At /thread/room')).toBeVisible();
});

it('offers to try again while the connections could not be read', async () => {
  open(<ConnectionsPage />, { lists: 'failed' });
  await expect.element(text("We couldn't load your circles.")).toBeVisible();
  // A list that couldn't be read must not be passed off as an empty one.
  expect(text('No one yet.').elements()).toEqual([]);
});

/**
 * The standing follows from the name: Ada is asking, Noor was asked, Sam is connected, and any
 * other name has no connection.
 */
const inputs = { isSelf: false, connections: [asking, asked, connectionWith('Sam')], blocked: [], partner: null };
/**
 * The view is found by the id made from the name, while the buttons get the plain id user, which
 * is what a call is then made to.
 */
const actionsFor = (name: string, round = false) => (
  <PersonActions round={round} view={personView({ userId: `user ${name}`, ...inputs })} name={name} userId="user" />
);

// The other person may have accepted just before the press. Taking back a request and removing a
// connection are separate calls, and only the first may be made here.
it('withdraws a request without ending the connection that it may have become', async () => {
  const withdraw_connection = vi.fn<() => null>(() => null);
  const remove_connection = vi.fn<() => null>(() => null);
  open(actionsFor('Noor', true), { answers: { withdraw_connection, remove_connection } });
  await button('Withdraw request, Noor').click();
  await vi.waitFor(() => expect(withdraw_connection).toHaveBeenCalledOnce());
  expect(remove_connection).not.toHaveBeenCalled();
});

it('takes no request back with the second of two quick presses that send it', async () => {
  const withdraw_connection = vi.fn<() => null>(() => null);
  // Stands in for the moment when the request has been sent: setting it turns the stranger into
  // Noor, whose button withdraws.
  const isSent = createStore(false);
  const Asking = () => actionsFor(useStore(isSent) ? 'Noor' : 'A stranger');
  open(<Asking />, { answers: { withdraw_connection } });
  // A trial runs the checks before a click without clicking, so the button is known to be there
  // and ready when the standing changes.
  await button('Send a message request').click({ trial: true });
  isSent.set(true);
  // Taken as soon as the new button exists, to hit the place where a second quick press would
  // land.
  const { x, y, width, height } = await vi.waitFor(() => button('Withdraw request').element().getBoundingClientRect());
  const pressed = document.elementFromPoint(x + width / 2, y + height / 2);
  // Clicks whatever lies on top at that point, at once. A click through the locator would wait
  // until the button can be reached and so miss the moment.
  if (pressed instanceof HTMLElement) pressed.click();
  // What was hit has no text, so it was not the button with the words on it.
  expect(pressed?.textContent).toBe('');
  // Waits until the button takes presses again, then withdraws. The single call counted below is
  // this one, so the early press made none.
  await button('Withdraw request').click();
  await vi.waitFor(() => expect(withdraw_connection).toHaveBeenCalledOnce());
});

it('says why a call or an answer came to nothing', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const fail = () => Promise.reject(new Error('broken'));
  // Both sets of buttons read this one notice. It carries the id of the room that was dialled,
  // which ties it to Sam.
  const notice = createStore<CallNotice | null>(null);
  const dial: Calls['dial'] = async ({ id }) => {
    notice.set({ id, text: "We couldn't call Sam. The call didn't start. Try again.", settings: true });
    return 'failed';
  };
  open(
    <>
      {actionsFor('Sam')}
      {actionsFor('Ada')}
    </>,
    { answers: { respond_connection: fail }, calls: { notice, dial } },
  );
  await button('Video call').click();
  await expect.element(text("We couldn't call Sam. The call didn't start. Try again.")).toBeVisible();
  expect(button('Open Settings').elements()).toHaveLength(1); // for Sam alone
  // Ada's is the only request open here, so this press is the one that meets the failing answer.
  await button('Accept').click();
  await expect.element(text("That didn't go through. Nothing changed. Try again.")).toBeVisible();
});

it('goes to the call once it rings', async () => {
  const dial = vi.fn<Calls['dial']>(async () => 'ringing');
  open(actionsFor('Sam', true), { calls: { dial } });
  await button('Call Sam').click();
  await expect.element(text('At /call/audio')).toBeVisible();
  // The id of the room comes from Sam's connection, the user's from the buttons, and the kind of
  // call from the button that was pressed.
  expect(dial).toHaveBeenCalledWith({ id: 'room Sam', name: 'Sam', toUser: 'user', darkUntil: null }, 'audio');
});
