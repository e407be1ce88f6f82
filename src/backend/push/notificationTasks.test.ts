/*
 * Runs the notification actions and the delivery task against a started backend, with Ada and Noor
 * in one room and Sam outside it. Ada's deeds make pushes, which are read from the backend's
 * outbox and handed to Noor's functions as if she had pressed a button. The stubbed `fetch` plays
 * a good, a half-broken or a missing network, depending on `network`. The backend, the people and
 * the room are shared by all tests, so each looks at its own messages and undoes what would
 * disturb the next.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { FLARE_TITLE, type FlareKind } from '@/backend/models/checkIns';
import type { PushData, WakeBody } from '@/backend/models/push';
import { fakeCallWindow } from '@/platform/sound/callWindow.fake';
import { arrive, type Person } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

/**
 * The type of this function gives each `Person` its members, so what a test calls on somebody has
 * to be listed here.
 */
const modules = async () => ({
  ...(await import('@/backend/data/chatPrefs')),
  ...(await import('@/backend/data/checkIns')),
  ...(await import('@/rooms/members')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/backend/data/outbox')),
  ...(await import('@/backend/data/owner')),
  ...(await import('@/backend/data/roomHold')),
  ...(await import('@/backend/data/unread')),
  ...(await import('@/platform/background/tasks.web')),
  ...(await import('./deliveryTask')),
  ...(await import('./notificationTasks')),
});

let backend: Backend;
let ada: Person<typeof modules>;
let noor: Person<typeof modules>;
let stranger: Person<typeof modules>;
let roomId: string;
/** What becomes of a request: `lost` ones arrive, but their answer doesn't. */
let network: 'good' | 'lost' | 'none' = 'good';
/**
 * Records in `calls` what is asked of the phone, such as marking a notification as failed.
 */
const phone = fakeCallWindow();
const told = vi.spyOn(console, 'error');

beforeAll(async () => {
  backend = await startBackend();
  // Taken before the stub is in place; looked up inside it, `fetch` would be the stub itself and
  // call itself without end.
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    // Comes before the check of the network, so ringing succeeds even when there is none.
    if (String(request[0]).endsWith('/functions/v1/ring')) return Response.json({ sent: 1 });
    if (network === 'none') throw new TypeError('fetch failed');
    const answer = await fetch(...request);
    // Thrown only after the backend has answered: what was posted is stored, though the sender
    // takes it for failed. Requests that aren't posts still get their answer.
    if (network === 'lost' && request[1]?.method === 'POST') throw new TypeError('fetch failed');
    return answer;
  });
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  stranger = await arrive(backend, 'Sam', modules);
  const nothing = { p_place: false, p_glow: false, p_activity: false, p_battery: false };
  const made = await ada.supabase.rpc('create_constellation', { p_name: 'Home', p_kind: 'friends', ...nothing });
  roomId = made.data?.[0]?.constellation_id ?? '';
  // Noor is put into the room directly in the database. Sam isn't, which makes him the one whose
  // actions must have no effect.
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false)', [roomId, noor.id]);
});
afterAll(async () => {
  // Somebody is undefined here when the setup failed before they arrived.
  for (const person of [ada, noor, stranger]) await person?.leave();
  vi.unstubAllGlobals();
  await backend.close();
});

let remove: () => void;
beforeEach(async () => {
  remove = phone.install();
  // Forgets the errors of earlier tests and keeps the console quiet, so a test can tell whether
  // anything was reported.
  told.mockReset().mockReturnValue();
  // As the last time the app was open: somebody's lists are on the phone, and no screen has said whose.
  await noor.writeMark(noor.id);
});
afterEach(() => {
  network = 'good';
  phone.calls.length = 0;
  noor.setOwner(null);
  remove();
});

/** The push that Noor's phone gets for what Ada has just done. */
async function pushOf(wake: WakeBody): Promise<PushData> {
  await ada.supabase.rpc('wake', { p_body: wake });
  // The highest id is the latest push, so this has to run before anything else sends Noor one.
  const newest = 'select data from private.push_outbox where user_id = $1 order by id desc limit 1';
  return (await backend.db.query<{ data: PushData }>(newest, [noor.id])).rows[0]?.data ?? {};
}

async function adaWrites(body: string) {
  const [me] = await ada.roomPeople(roomId);
  const { id } = await ada.sendMessage(roomId, me?.memberId ?? '', body);
  // The line given here isn't the one that arrives: the push carries the text of the message
  // itself, and its id.
  const push = await pushOf({ kind: 'message', roomId, line: 'said something' });
  expect(push).toMatchObject({ line: body, messageId: id });
  return { ...push, messageId: id };
}

/**
 * Read as Ada, so only what has reached the backend counts. Going by `replyTo` keeps the replies
 * of other tests in the same room apart.
 */
const texts = async (replyTo: string) =>
  (await ada.listMessages(roomId)).filter((message) => message.replyTo === replyTo).map(({ body }) => body);
const unread = async () => (await noor.readUnread()).get(roomId)?.unread;

it('mutes, reads and answers from a chat notification', async () => {
  const notification = await adaWrites('Dinner?');
  expect(await unread()).toBe(1);
  await noor.chatActionFromNotification({ op: 'read', ...notification });
  expect(await unread()).toBe(0);

  await adaWrites('At eight?');
  // This answers the first message, yet the second becomes read too: a reply marks the room as
  // read up to the reply itself.
  await noor.chatActionFromNotification({ op: 'reply', ...notification, text: ' Yes! ' });
  expect(await texts(notification.messageId)).toEqual(['Yes!']);
  expect(await unread()).toBe(0);

  await noor.chatActionFromNotification({ op: 'mute', ...notification });
  expect(await noor.readChatPrefs(roomId)).toMatchObject({ muted: true });
  // Undone because the next tests use the same room.
  await noor.setChatMuted(roomId, false);

  // Sam has no membership in the room, so the reply ends quietly: nothing is sent and nothing is
  // reported.
  await stranger.chatActionFromNotification({ op: 'reply', ...notification, text: 'Me too' });
  expect(await texts(notification.messageId)).toEqual(['Yes!']);
  expect(told).not.toHaveBeenCalled();
});

/** Sends what waits, as the opened app does for rooms that are not open. */
async function sendWaiting() {
  noor.setOwner(noor.id);
  const mine = (await noor.roomPeople(roomId)).find(({ userId }) => userId === noor.id)?.memberId ?? '';
  // Passes on the id that the item was given when it was written. Under a new one, a message that
  // had arrived after all would appear twice.
  const send = ({ localId, body, replyTo }: ChatOutboxItem) => noor.sendMessage(roomId, mine, body, localId, replyTo);
  await noor.runForRoom(roomId, async () => {
    for (const item of await noor.loadOutbox(roomId)) await send(item);
    // Reached only when every item was sent; an error before it leaves the list as it was.
    await noor.saveOutbox(roomId, []);
  });
  // Handed back for items that never were in the outbox.
  return send;
}

it.each(['none', 'lost'] as const)('sends a reply once that met this network: %s', async (bad) => {
  const notification = await adaWrites('Still there?');
  // Waits in the outbox already, and must still be there after the failed reply has been added.
  const earlier: ChatOutboxItem = { localId: crypto.randomUUID(), body: 'earlier', at: '', state: 'failed' };
  noor.setOwner(noor.id);
  await noor.saveOutbox(roomId, [{ ...earlier, replyTo: notification.messageId }]);
  noor.setOwner(null);

  network = bad;
  await noor.chatActionFromNotification({ op: 'reply', ...notification, text: 'Yes' });
  expect(told).toHaveBeenCalledWith('[velmora] chatPush.reply:', expect.anything());
  network = 'good';
  // With `lost` the reply is there although its sender saw an error; with `none` it never left the
  // phone.
  expect(await texts(notification.messageId)).toEqual(bad === 'lost' ? ['Yes'] : []);
  await sendWaiting();
  // Still a single "Yes" in both cases. The order of arrival can differ between them, so the texts
  // are sorted, capitals first.
  expect((await texts(notification.messageId)).toSorted()).toEqual(['Yes', 'earlier']);
});

it('hands a reply that fails to the thread that was opened meanwhile', async () => {
  const notification = await adaWrites('Hello?');
  network = 'lost';
  const handed = vi.fn<(item: ChatOutboxItem) => void>();
  // Not awaited: the owner is set and the room held in the same turn, before any answer can come
  // back. So the reply fails while the thread is already open.
  const replied = noor.chatActionFromNotification({ op: 'reply', ...notification, text: 'Hi' });
  noor.setOwner(noor.id);
  const release = noor.holdRoom(roomId, handed);
  await replied;
  expect(handed).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ body: 'Hi', replyTo: notification.messageId }),
  );
  // The item is in one place only: the open thread has it, so it isn't saved as well.
  expect(await noor.loadOutbox(roomId)).toEqual([]);
  release();
  network = 'good';
  const send = await sendWaiting();
  // The first attempt had arrived, so this sends the same id a second time and there must still be
  // one "Hi".
  await Promise.all(handed.mock.calls.map(([item]) => send(item)));
  expect(await texts(notification.messageId)).toEqual(['Hi']);
});

it('keeps a reply when the session has run out and nobody can renew it', async () => {
  const notification = await adaWrites('Awake?');
  network = 'none';
  // Two hours later, with no network to renew the session. Only the date and these timers are
  // faked; the rest goes on as usual.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.now() + 2 * 3_600_000 });
  const replied = noor.chatActionFromNotification({ op: 'reply', ...notification, text: 'Now I am' });
  // The ten seconds that a reply is given. Awaiting it before they pass would never end, as the
  // faked clock moves only here.
  await vi.advanceTimersByTimeAsync(10_000);
  await replied;
  noor.setOwner(noor.id);
  // Nobody was signed in and no owner was set while it failed, so the reply was saved for the user
  // named by the mark from `beforeEach`.
  expect(await noor.loadOutbox(roomId)).toMatchObject([{ body: 'Now I am' }]);
  await vi.advanceTimersByTimeAsync(30_000); // the client gives up
  vi.useRealTimers();
  network = 'good';
  await sendWaiting();
  expect(await texts(notification.messageId)).toEqual(['Now I am']);
});

it('answers a check-in, thinks back and is on the way, from a drawn notification', async () => {
  const target = (await ada.roomPeople(roomId)).filter(({ userId }) => userId === noor.id);
  /** Ada sends a check-in, and Noor presses the last button below it. */
  async function press(kind: FlareKind) {
    await ada.sendFlares(roomId, '', kind, FLARE_TITLE[kind], target);
    const push = await pushOf({ kind: 'flare', roomId, to: [noor.id] });
    // The buttons come as JSON text within the push, each with its `op` and, for a question, its
    // `answer`.
    const { op, answer } = JSON.parse(push.answers ?? '').at(-1);
    await noor.drawnActionFromNotification({ ...push, op, answer });
  }
  await press('home_safe');
  await press('thinking_of_you');
  // Needs no push, only a room.
  await noor.drawnActionFromNotification({ op: 'onmyway', roomId });

  // Newest first: Noor's thought back, Ada's thought, which is skipped, and Ada's question.
  const [back, , asked] = await ada.readFlares(roomId);
  expect(asked).toMatchObject({ kind: 'home_safe', answer: 'Later' });
  expect(back).toMatchObject({ kind: 'thinking_of_you', fromMember: target[0]?.memberId });
  const bodies = (await ada.listMessages(roomId)).map(({ body }) => body);
  // The thought back also leaves a line in the chat; the name in it is the `who` of the push.
  expect(bodies.slice(-2)).toEqual(['Thinking of you · to Ada', 'On my way']);
  expect(told).not.toHaveBeenCalled();
  expect(phone.calls).toEqual([]);
});

const tag = `checkin-${crypto.randomUUID()}`;

it('shows on a drawn notification that its button failed', async () => {
  // Three ways to fail: Sam isn't in the room himself, Noor thinks of somebody who isn't, and
  // later there is no network.
  await stranger.drawnActionFromNotification({ op: 'onmyway', roomId, tag });
  await noor.drawnActionFromNotification({ op: 'same', roomId, sender: stranger.id, tag });
  await noor.drawnActionFromNotification({ op: 'same', roomId, sender: stranger.id }); // no notification to show it on
  network = 'none';
  const answer = { op: 'answer', flareId: crypto.randomUUID(), fkind: 'home_safe', answer: 'Later' };
  await noor.drawnActionFromNotification({ ...answer, tag });

  const failed = (line: string) => ({ method: 'pushOp', args: ['push-failed', { tag, line }] });
  const notSent = failed("That didn't send. Open Velmora to try again.");
  // Three lines for four failures, since the one without a tag has nowhere to show.
  expect(phone.calls).toEqual([notSent, notSent, failed("Your answer didn't go. Open Velmora to try again.")]);
  const reasons = told.mock.calls.map(([where, error]) => [where, error.message]);
  // All four are reported, but the last reason is that of the network and isn't compared.
  expect(reasons.slice(0, 3)).toEqual([
    ['[velmora] drawnPush.onmyway:', 'Not in this room.'],
    ['[velmora] drawnPush.same:', 'They are not in this room.'],
    ['[velmora] drawnPush.same:', 'They are not in this room.'],
  ]);
});

it('marks the room of a pushed message as delivered', async () => {
  // The id is taken out of the push, so the delivery task can't read it from there.
  const { messageId, ...push } = await adaWrites('Look!');
  const receipt = async () => (await ada.supabase.rpc('room_receipts', { p_room: roomId })).data?.[0]?.delivered_id;
  await noor.deliver(noor.DELIVERY_TASK, { ok: false, message: 'no memory' });
  // Neither a failed task nor a push of another kind may count as delivery; the check below covers
  // both.
  await noor.deliver(noor.DELIVERY_TASK, { ok: true, data: { data: { ...push, kind: 'reaction' } } });
  expect(await receipt()).not.toBe(messageId);
  await noor.deliver(noor.DELIVERY_TASK, { ok: true, data: { data: push } });
  expect(await receipt()).toBe(messageId);
});
