/*
 * Tries the call panel in a real browser together with its controls and the sheets they open,
 * around a fake call. A test hands in the fields of the call state and mocks for the call's
 * methods, then presses by accessible name as a user would. `call` returns the state's store, so a
 * test can change the call while the panel stays mounted. What was shown is removed after each
 * test.
 */
import { View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { fakeCallWindow } from '@/platform/sound/callWindow.fake';
import { createStore } from '@/store';
import { show } from '@/testing/stage';
import type { AddCandidates, Calls } from '../CallContext';
import { fakeCallState } from '../calls.fake';
import type { CallState } from '../session/callState';
import { CallPanel } from './CallPanel';
import { InCall, OTHERS, ROOM_ID } from './kit.fake';
import { useInCallControls } from './useInCallControls';
import { useOpenCallChat } from './useOpenCallChat';

/**
 * Does nothing until `call` has shown something, so the cleanup also works for a test that ends
 * before that.
 */
let leave = () => {};
afterEach(() => leave());

/**
 * Joins the parts as a call screen does: one hook gives the controls, their sheets and the number
 * of columns, and the panel draws them. Chat presses go through the real hook, so a test can see
 * where they lead.
 */
function Panel() {
  const openChat = useOpenCallChat();
  const { controls, sheets, columns } = useInCallControls({ onCamera: () => {}, onMessage: openChat(ROOM_ID) });
  return (
    <View>
      <CallPanel controls={controls} columns={columns} endLabel="End call" onEnd={() => {}} />
      {sheets}
    </View>
  );
}

type Call = { calls?: Partial<Calls>; kind?: 'friends' | 'direct' };

/**
 * `calls` is spread after `state`, so a test replaces just the methods it cares about.
 */
function call(fields: Partial<CallState>, { calls, kind }: Call = {}) {
  const state = createStore<CallState | null>(fakeCallState(fields));
  leave = show(
    <InCall kind={kind} calls={{ state, ...calls }}>
      <Panel />
    </InCall>,
  );
  return state;
}

const ALL: AddCandidates = { plan: 'upgrade', people: OTHERS, room: 2 };

/**
 * Reads the visible words in document order, switches and buttons alike, so the tests check the
 * order as well as the choice. It is polled because the page renders after the store changes.
 */
const labels = () =>
  Array.from(document.querySelectorAll('[role="button"], [role="switch"]'), (one) => one.textContent);
/**
 * Exact, since names share words: 'Speaker' alone must not match a longer name that contains it.
 */
const press = (name: string) => page.getByLabelText(name, { exact: true }).click();

it('offers what makes sense in each kind of call', async () => {
  // Each `set` below puts in a whole new state, so fields of the step before, such as `cameraOn`,
  // don't carry over.
  const state = call({});
  const end = ['End call'];
  await expect.poll(labels).toEqual(['Mute', 'Speaker', 'Camera', 'Message', 'Add', 'More', ...end]);
  state.set(fakeCallState({ cameraOn: true }));
  await expect.poll(labels).toEqual(['Mute', 'Camera', 'Flip', 'Speaker', 'Message', 'Add', ...end]);
  // A group call keeps the order with the camera and its flip, but has no Message. Flip waits for
  // the camera and Add for the connection, so both are there but disabled.
  state.set(fakeCallState({ mode: 'group', muted: true, phase: 'signalling' }));
  await expect.poll(labels).toEqual(['Mute', 'Camera', 'Flip', 'Speaker', 'Add', ...end]);
  await expect.element(page.getByRole('switch', { name: 'Mute', exact: true })).toBeChecked();
  await expect.element(page.getByLabelText('Flip the camera, once it is on')).toBeDisabled();
  await expect.element(page.getByLabelText('Add someone, once the call has connected')).toBeDisabled();
  // Without a call state no controls are left, but the end button stays.
  state.set(null);
  await expect.poll(labels).toEqual(end);
});

it('has nobody to add to a call between two, and opens its chat', async () => {
  call({}, { kind: 'direct' });
  await expect.element(page.getByLabelText('Add someone. Nobody else is in this chat.')).toBeDisabled();
  await press('Open the chat. The call goes on');
  await expect.element(page.getByText(`At /thread/${ROOM_ID}`)).toBeVisible();
});

it('rings somebody into the call, and says why it could not', async () => {
  // The answers go from 'full' to 'failed' to 'ringing'. The sheet stays open with a reason after
  // the first two and closes on the last.
  const addPeople = vi.fn<Calls['addPeople']>(async () => 'full');
  call({}, { calls: { addPeople } });
  await press('Add someone to this call');
  await expect.element(page.getByText('Adding someone makes this a call with Sunday people.')).toBeVisible();
  await press('Ada. Rings them into this call');
  await expect.element(page.getByText('This call is full.')).toBeVisible();
  // Has to come before the next press, for a second call would break "exactly once".
  expect(addPeople).toHaveBeenCalledExactlyOnceWith([OTHERS[0]]);
  addPeople.mockResolvedValue('failed');
  await press('Sam. Rings them into this call');
  await expect.element(page.getByText("We couldn't ring Sam. Try again.")).toBeVisible();
  addPeople.mockResolvedValue('ringing');
  await press('Sam. Rings them into this call');
  await expect.element(page.getByText('Add to this call')).not.toBeInTheDocument();
});

it('finds whom it can add as soon as there is a connection', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // Changing the value tells no listener, so the event is sent as well, here and again when the
  // connection is back.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  // Looks at `navigator.onLine` on each call, so the same mock fails first and succeeds later.
  call({}, { calls: { addCandidates: async () => (navigator.onLine ? ALL : Promise.reject(new Error('offline'))) } });
  await press('Add someone to this call');
  const failure = page.getByText("We couldn't read who is in this circle. Try again.");
  await expect.element(failure).toBeVisible();
  // Nothing is pressed after this: the list has to load again by itself once the 'online' event
  // comes.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByLabelText('Ada. Rings them into this call')).toBeVisible();
  await expect.element(failure).not.toBeInTheDocument();
});

it('moves the sound where it is told to', async () => {
  const setRoute = vi.fn<Calls['setRoute']>();
  const setSpeaker = vi.fn<Calls['setSpeaker']>();
  const state = call(
    { routes: ['bluetooth', 'wired', 'earpiece', 'speaker'], route: 'wired' },
    { calls: { setRoute, setSpeaker } },
  );
  await press('More: where the sound goes, and sharing your screen');
  await press('Where the sound goes. Now: Headset');
  await expect.element(page.getByRole('radio', { name: 'Headset' })).toBeChecked();
  // Four routes are given but three are offered: the earpiece is left out while a wired headset is
  // there.
  expect(
    page
      .getByRole('radio')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(['Bluetooth', 'Headset', 'Speaker']);
  await press('Bluetooth');
  expect(setRoute).toHaveBeenCalledExactlyOnceWith('bluetooth');

  // The pick has closed the sheet, so it is opened again. With no routes and a null route, the
  // speaker flag decides: 'Phone' is shown now, and a pick goes to `setSpeaker` instead of
  // `setRoute`.
  state.set(fakeCallState({ routes: [], route: null }));
  await press('More: where the sound goes, and sharing your screen');
  await press('Where the sound goes. Now: Phone');
  await page.getByRole('radio', { name: 'Speaker' }).click();
  expect(setSpeaker).toHaveBeenCalledExactlyOnceWith(true);
});

it('offers a headset that calls may not use yet', async () => {
  const phone = fakeCallWindow();
  let headset: string | null = 'Buds';
  // Reads the variable at each look, so the test can take the headset away and bring it back while
  // the sheet polls.
  phone.answers.bluetoothAudio = () => headset;
  const remove = phone.install();
  const allowBluetooth = vi.fn<Calls['allowBluetooth']>(async () => 'refused');
  call({}, { calls: { allowBluetooth } });
  await press('More: where the sound goes, and sharing your screen');
  await press('Where the sound goes. Now: Phone');
  await press('Use Buds');
  await expect.element(page.getByText("Bluetooth wasn't allowed. The phone and the speaker still work.")).toBeVisible();
  // The headset disappears during the request. The button goes at the sheet's next look, up to two
  // seconds later, while the message stays to say why.
  allowBluetooth.mockImplementation(async () => {
    headset = null;
    return 'none';
  });
  await press('Use Buds');
  await expect.element(page.getByLabelText('Use Buds')).not.toBeInTheDocument();
  await expect.element(page.getByText('No Bluetooth headset is connected now.')).toBeVisible();
  // The button has to return with a later look before it can be pressed. This time the answer is
  // 'ok', which closes the sheet.
  headset = 'Buds';
  allowBluetooth.mockResolvedValue('ok');
  await press('Use Buds');
  await expect.element(page.getByText('Audio', { exact: true })).not.toBeInTheDocument();
  remove();
});
