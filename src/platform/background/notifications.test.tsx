/*
 * Runs the browser's notifications with a push source that the tests hold in their hands.
 * `connectPushes` only sets the source; the first `pushToken` connects to it and fills `push`, so
 * a test asks for the address before it pushes. The module keeps its state between tests, which is
 * why the cleanup empties it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { PushSource } from '../browser/pushStream';
import { answerPermission } from '../device/browserUnderTest.fake';
import { notifications } from './notifications';
import type { AppNotification } from './notifications.types';
import { connectPushes } from './notifications.web';
import { tasks } from './tasks';
import type { Delivery } from './tasks.types';

const message = { id: 'room-r1', at: 1, title: 'Ada', body: 'said something', data: { kind: 'message', roomId: 'r1' } };
const everything = { banner: true, list: true, sound: true };
let push: (message: AppNotification) => void;
let release: () => void;

beforeEach(async () => {
  await answerPermission('notifications', 'granted');
  // Ignores the address and hands the module's receiver to the test. Closing swaps in a function
  // that does nothing, so a late `push` is harmless.
  const source: PushSource = async (_, receive) => {
    push = receive;
    return () => (push = () => {});
  };
  release = connectPushes(source);
});
afterEach(async () => {
  release();
  vi.restoreAllMocks();
  // Open notifications live in the module and would show up in the next test's `shown`.
  for (const { id } of await notifications.shown()) await notifications.dismiss(id);
  await notifications.unregister();
});

it('tells of a push in front, and shows there what the app posts itself when it decides so', async () => {
  const heard: AppNotification[] = [];
  const stop = notifications.onArrival((arrived) => heard.push(arrived));
  // The second call shares the first one's connection, so both give the same address.
  expect(await notifications.pushToken()).toBe(await notifications.pushToken());
  const undecide = notifications.present(({ data }) =>
    data.roomId === 'r1' ? everything : { banner: false, list: false, sound: false },
  );
  push(message);
  // The push was heard, but the page is in front, so `decide` is not even asked.
  expect(await notifications.shown()).toEqual([]);
  const { title, body, data } = message;
  const post = (roomId: string) => notifications.post({ channel: 'messages', title, body, data: { ...data, roomId } });
  await post('r1');
  await post('r2');
  // From here nothing decides, so the last post is heard and stays hidden.
  undecide();
  await post('r1');
  stop();
  // One push and three posts; only the first post, to r1, was also shown.
  expect(heard).toHaveLength(4);
  const shown = await notifications.shown();
  expect(shown).toMatchObject([{ title, body, data }]);
  await notifications.dismiss(shown[0]?.id ?? '');
  expect(await notifications.shown()).toEqual([]);
});

it('shows every push while the page is hidden, and wakes the background task', async () => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  const run = vi.fn<(delivery: Delivery) => Promise<void>>(async () => {});
  tasks.defineBackground('delivered', run);
  await notifications.runInBackground('delivered');
  await notifications.pushToken();
  push(message);
  expect(await notifications.shown()).toMatchObject([message]);
  // Checked before the next push, which would run the task a second time. The push's data arrives
  // wrapped in another `data`, as the module passes it on.
  expect(run).toHaveBeenCalledExactlyOnceWith({ ok: true, data: { data: message.data } });
  // Same id, but neither title nor body: the module dismisses the shown one and draws no new one.
  push({ ...message, title: null, body: null }); // takes it back
  expect(await notifications.shown()).toEqual([]);
});

it('stays whole in browsers where a page may show none', async () => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  // An arrow function can't be called with `new`, so showing throws although permission is
  // granted.
  vi.stubGlobal(
    'Notification',
    Object.assign(() => Promise.reject(), { permission: 'granted' }),
  );
  await notifications.pushToken();
  expect(() => push(message)).not.toThrow();
  // `restoreAllMocks` leaves stubbed globals in place, so this has to be undone by hand.
  vi.unstubAllGlobals();
  expect(await notifications.shown()).toEqual([]);
});

it('has no address without a source, nor hears pushes after giving its address up', async () => {
  await notifications.pushToken();
  const heard = vi.fn<() => void>();
  const stop = notifications.onArrival(heard);
  // Waits until the connection is closed, so the push below reaches nobody.
  await notifications.unregister();
  push(message);
  stop();
  expect(heard).not.toHaveBeenCalled();
  // Puts the default source back, which is expected to give no connection here.
  release();
  expect(await notifications.pushToken()).toBeNull();
});
