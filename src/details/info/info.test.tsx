/*
 * Runs the info screens in a browser against answers given through InfoStage, and checks what they
 * show, offer and send. A test renders a screen with `open` or `show`, presses what it finds by
 * role or text, and waits for the outcome; `release` is shared by the tests and called after each
 * of them. Where state has to change midway, the fake answers read a variable afresh at each call,
 * and `slowLine` holds writes back until the test settles them.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import type { ComponentProps, ReactElement } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { errorSentences } from '@/backend/client/errorSentences';
import { circleOf, idOf } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { CircleInfo } from './CircleInfo';
import { ContactInfo } from './ContactInfo';
import { chat, circle, ines, InfoStage, maximiliana, noor } from './info.fake';
import { RoomInfoScreen } from './RoomInfoScreen';

/**
 * Starts as a function that does nothing, so that the cleanup also works when a test fails before
 * it has rendered.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

standStill();

type Stage = Omit<ComponentProps<typeof InfoStage>, 'children'>;

function open(what: ReactElement, stage: Stage = {}) {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // what fails is reported too
  release = show(<InfoStage {...stage}>{what}</InfoStage>);
}
const text = (words: string) => page.getByText(words);
const button = (name: string) => page.getByRole('button', { name, exact: true });
const toggle = (name: RegExp) => page.getByRole('switch', { name });

/** A button counts only while it can be pressed. */
function isThere(words: string): boolean {
  // A button of that name decides the matter, even when it is disabled; plain text is looked for
  // just when there is no such button. So a greyed-out "Audio" counts as absent, while "Alfama",
  // which is no button, is found by its text.
  const buttons = button(words).elements();
  const isOpen = (one: Element) => one.ariaDisabled !== 'true' && !one.hasAttribute('disabled');
  return buttons.length > 0 ? buttons.some(isOpen) : text(words).elements().length > 0;
}

const alone = "You and Noor don't have a chat of your own yet, so there is nothing to search or call.";
const soon = new Date(Date.now() + 3_600_000).toISOString();
/**
 * With the ledger rows of InfoStage, captured five minutes ago, this reads as "Alfama · 3 km"
 * under the name, 2600 metres being rounded, and as "Alfama · 5m ago" for the place.
 */
const place = { place_label: 'Alfama', distance_m: 2600 };

// The screen is opened from the circle, so the rows about a chat depend on whether `rooms` and
// `connections` also hold a direct one. A stage that names either replaces the default list whole:
// the partner's case has no direct chat left, and therefore expects the sentence in `alone`.
it.each<[state: string, stage: Stage, says: string[], offers: string[], lacks: string[]]>([
  [
    'connected',
    { shared: place },
    ['Alfama · 3 km', 'Alfama · 5m ago', 'Mute notifications'],
    ['Message', 'Audio', 'Check-in', 'Clear chat', 'Delete chat', 'Block Noor'],
    ['Send a message request'],
  ],
  [
    'not connected',
    { connections: [] },
    [alone],
    ['Check-in', 'Send a message request', 'Block Noor'],
    ['Message', 'Audio', 'Search', 'Export chat', 'Clear chat', 'Delete chat'],
  ],
  [
    'their partner',
    { rooms: [circle, circleOf(3, 'Us', 'couple')] },
    [alone],
    ['Check-in', 'Voice call', 'Video call'],
    ['Audio', 'Search', 'Export chat', 'Clear chat', 'Delete chat'],
  ],
  [
    'blocked',
    { shared: place, answers: { blocks: () => [{ blocked_id: noor.userId }] } },
    ['You blocked Noor.'],
    ['Clear chat', 'Delete chat', 'Unblock Noor', 'Report Noor'],
    ['Audio', 'Check-in', 'Export chat', 'Alfama'],
  ],
  ['paused', { shared: { ...place, dark_until: soon } }, ['Paused until'], ['Audio'], ['Alfama']],
  ['without a place', { shared: { sharesPlace: false } }, ["Noor isn't sharing place with Sunday people"], [], []],
  ['yet to share a place', {}, ['No place update yet'], [], []],
])('tells of somebody who is %s what holds, and offers what can be done', async (_, stage, says, offers, lacks) => {
  open(<ContactInfo room={circle} them={noor} />, stage);
  for (const words of says) await expect.element(text(words).first()).toBeVisible();
  for (const name of offers) await expect.element(button(name).first()).toBeEnabled();
  // Looked at once, without waiting, so it has to come after the expectations above: on a screen
  // that is still loading, nothing would be there and the check would pass for no reason.
  expect(lacks.filter(isThere)).toEqual([]);
});

it('counts the stars anew when the user comes back from them', async () => {
  const star = (id: string) => ({ message_id: id, constellation_id: chat.id, messages: { id, kind: 'text' } });
  // The answer reads this variable at each call, so giving it a new list while the other screen is
  // open changes what the next read finds. The count can drop from 2 to 1 only by reading again.
  let stars = [star('a'), star('b')];
  open(<ContactInfo room={chat} them={noor} />, { answers: { message_stars: () => stars } });
  await button('Starred messages, 2').click();
  await expect.element(text('At /starred')).toBeVisible();
  stars = [star('b')];
  router.back();
  await expect.element(button('Starred messages, 1')).toBeVisible();
});

/** A slow line: what waits is answered from the newest on. */
function slowLine() {
  const waiting: (() => void)[] = [];
  return {
    wait: () => new Promise<void>((go) => waiting.push(go)),
    async settle() {
      // Goes on until five rounds in a row end with nothing waiting, about 200 ms, because
      // answering one request may cause the next to be sent. A request that turns up in between
      // sets the count back to 0.
      for (let quiet = 0; quiet < 5; quiet = waiting.length > 0 ? 0 : quiet + 1) {
        waiting.pop()?.();
        await new Promise((done) => setTimeout(done, 40));
      }
    },
  };
}

// The backend starts unmuted and the presses ask for true, then false. If the second is lost, the
// true of the first stands; in the other cases the chat ends up unmuted.
it.each([
  ['both arrive', [true, true], false],
  ['the first is lost', [false, true], false],
  ['the second is lost', [true, false], true],
  ['both are lost', [false, false], false],
])('mutes a chat as the last of two quick presses says that arrived: %s', async (_, arrives, muted) => {
  // Were both writes waiting together, the newest would be answered first and the older true would
  // be stored last. The case where both arrive ends in false, so it also proves that the second is
  // held back until the first is answered.
  const line = slowLine();
  const sent: unknown[] = [];
  let kept = false;
  const set_chat_muted = async ({ body }: { body: { p_muted?: unknown } }) => {
    // `push` returns the new length, so less one it is the index of this request. Whether it is
    // lost is thus settled by the order of sending, before any waiting.
    const isLost = !arrives[sent.push(body.p_muted) - 1];
    await line.wait();
    if (isLost) throw new Error('broken');
    kept = body.p_muted === true;
  };
  open(<ContactInfo room={chat} them={noor} />, {
    answers: { set_chat_muted, chat_prefs: () => [{ muted: kept, cleared_before: null }] },
  });
  const mute = toggle(/^Mute notifications/);
  await mute.click();
  await expect.element(mute).toBeChecked();
  await mute.click();
  await expect.element(mute).not.toBeChecked();
  await line.settle();
  expect(sent).toEqual([true, false]);
  expect(kept).toBe(muted);
  await expect.element(page.getByRole('switch', { name: /^Mute notifications/, checked: muted })).toBeVisible();
  // A failure is told just when the last press was lost; that of an earlier press, which the user
  // has since overruled, stays unmentioned.
  expect(text(errorSentences.offline).elements()).toHaveLength(arrives[1] ? 0 : 1);
});

/** A circle with who may control Watch, where Noor can't be chosen. */
function openWatch(control: { mode: string; chosen: string[] }, answers: Stage['answers'] = {}) {
  const members = [{ ...ines, isAdmin: true }, noor, maximiliana];
  const line = slowLine();
  const set_watch_chosen = async ({ body }: { body: { p_users?: unknown } }) => {
    // The whole list is sent, not the one person added, so a list that still holds Noor is refused
    // along with everybody else on it.
    const users = body.p_users as string[];
    await line.wait();
    if (users.includes(noor.userId)) throw new Error('blocked');
    // Writes into the object the test passed in, which lets the test read what was stored and the
    // next read of the state answer with it.
    return (control.chosen = users);
  };
  const watch_control_state = () => [{ ...control, can_control: true, can_manage: true, applies: true }];
  const stage = { members, answers: { set_watch_chosen, watch_control_state, ...answers } };
  open(<CircleInfo room={circle} members={members} />, stage);
  return line;
}

it('keeps one person on the list of who controls Watch when another, chosen just before, is refused', async () => {
  const control = { mode: 'chosen', chosen: [] };
  const line = openWatch(control);
  await toggle(/^Noor can control/).click();
  await toggle(/^Maximiliana .* can control/).click();
  // Noor still shows as chosen here because nothing has been answered yet; the refusal comes with
  // `settle`.
  await expect.element(toggle(/^Noor can control/)).toBeChecked();
  await line.settle();
  expect(control.chosen).toEqual([maximiliana.userId]);
  await expect.element(toggle(/^Noor can control/)).not.toBeChecked();
  await expect.element(toggle(/^Maximiliana .* can control/)).toBeChecked();
  await expect.element(text('You can’t choose someone you have blocked, or who has blocked you.')).toBeVisible();
});

it('shows a new mode of Watch that was saved, also when it can not be read again', async () => {
  let isSaved = false;
  const control = { mode: 'everyone', chosen: [], can_control: true, can_manage: true, applies: true };
  openWatch(control, {
    // Once this has run, reading the state fails, so the new mode can come from nowhere but the
    // user's own choice.
    set_watch_control: () => void (isSaved = true),
    watch_control_state: () => (isSaved ? Promise.reject(new Error('offline')) : [control]),
  });
  await button('Who can control Watch: Everyone.').click();
  await page.getByRole('radio', { name: 'Admins only' }).click();
  await vi.waitUntil(() => isSaved);
  // Leaves time for the failing read to arrive; checked at once, the new mode might be seen before
  // that read could undo it.
  await new Promise((done) => setTimeout(done, 100));
  await expect.element(button('Who can control Watch: Admins only.')).toBeVisible();
  expect(text("That didn't change. Try again.").elements()).toEqual([]);
});

/**
 * No room, person or membership in these tests is made from 99, so this is a well-formed id that
 * leads nowhere.
 */
const unknown = idOf(99);

// A bad person id is treated in two ways: a well-formed one that is not found is told as such,
// while one that is no id at all is passed over, and the direct chat still opens on Noor.
it.each<[what: string, params: { id: string; person?: string }, stage: Stage, says: string]>([
  ['an id that is none', { id: 'nonsense' }, {}, "We can't find this."],
  ['a chat of others', { id: unknown }, {}, "You're not in this chat."],
  ['rooms that could not be read', { id: chat.id }, { rooms: [], lists: 'failed' }, "We couldn't load this chat."],
  ['a circle that has put them out', { id: circle.id }, { members: [] }, "You're not in this chat."],
  ['somebody who is not there', { id: circle.id, person: unknown }, {}, "That person isn't in this chat."],
  ['themselves', { id: circle.id, person: ines.memberId }, {}, "That person isn't in this chat."],
  ['a person whose id is none', { id: chat.id, person: 'nonsense' }, {}, 'Block Noor'],
])('says what there is to say of %s', async (_, params, stage, says) => {
  open(<RoomInfoScreen />, stage);
  // `waitFor` tries again for as long as `setParams` throws, so the router need not be ready right
  // after rendering.
  await vi.waitFor(() => router.setParams(params));
  await expect.element(text(says)).toBeVisible();
});

it('says when a circle could not be left, and stays', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // The kind of error a browser's fetch throws when it gets no connection, hence the sentence
  // about being offline.
  const leave_constellation = () => Promise.reject(new TypeError('Failed to fetch'));
  release = show(
    <InfoStage answers={{ leave_constellation }}>
      <CircleInfo room={circle} members={[{ ...ines, isAdmin: true }, noor]} />
    </InfoStage>,
  );
  // Found anew at each call. The first press asks and the second confirms, and `last` picks the
  // later button should two bear the same name by then.
  const leave = () => page.getByRole('button', { name: `Leave ${circle.name}`, exact: true }).last();
  await leave().click();
  await leave().click();
  await expect.element(page.getByText("You're offline. Check your connection and try again.")).toBeVisible();
});
