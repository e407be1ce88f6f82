/*
 * Checks the wrappers around the phone's call module against a fake one: what they send it, what
 * they let through from it, and what they answer when it is absent or throws. Before each test a
 * new fake is installed and the error spy is cleared, and the function that install() hands back
 * takes the fake away afterwards. The tests script replies through phone.answers, read what was
 * sent from phone.calls and raise events with phone.send.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { callAwakeTask, heldCallAwake } from '@/backend/push/ringTasks';
import { fakeCallWindow } from '@/platform/sound/callWindow.fake';
import * as service from './callService';
import * as ring from './nativeRing';
import * as telecom from './telecom';

// Vitest lifts these mocks above the imports, so the wrappers already load with the replacements.
vi.mock('@/platform/device/nativeModule', () => import('@/platform/device/nativeModule.web'));
vi.mock('@/backend/client/supabase', () => ({ supabase: {} }));

/**
 * Reports end up in console.error, so this spy counts them; the mocked return keeps them out of
 * the test output.
 */
const told = vi.spyOn(console, 'error').mockReturnValue();
let phone = fakeCallWindow();
let remove = () => {};
beforeEach(() => {
  phone = fakeCallWindow();
  remove = phone.install();
  told.mockClear();
});
afterEach(() => remove());

const call = { kind: 'call', roomId: 'room' };
const broken = () => {
  throw new Error('The phone is busy.');
};

it('goes on without the module, and lets the scripts stop all the same', async () => {
  // Takes out the fake that beforeEach installed, so findCallWindow has nothing to give for the
  // rest of this test.
  remove();
  void callAwakeTask();
  service.keepJsAwake(true);
  expect(heldCallAwake()).toBe(1);
  service.keepJsAwake(false);
  expect(heldCallAwake()).toBe(0);
  service.showCallService({ title: 'Noor', text: 'Ringing', since: 0 });
  telecom.telecomEnd();
  for (const follow of [ring.onScreenChange, service.onWindowAction, telecom.onTelecom, telecom.onNetworkChange]) {
    // Each one must still answer a function, since callers release without asking whether there
    // was anything to hear.
    follow(() => {})();
  }
  expect([ring.ringNatively(call), ring.cancelNativeRing(call)]).toEqual([false, false]);
  expect([ring.nativeRingOver('ring'), ring.nativeRingNonceOk('nonce')]).toEqual([false, false]);
  expect([ring.nativeOnScreen(), telecom.bluetoothHeadset()]).toEqual([null, null]);
  expect(told).not.toHaveBeenCalled();
});

it('tells the phone of the call, and fails nobody when the phone fails', async () => {
  service.showCallService({ title: 'Noor', text: 'Connected', since: 7, colour: null });
  service.setWindow(true, true, { width: 9, height: 16 });
  service.setWindowClock(null, '#111111', '#222222');
  ring.nativeRingOp('taken', call);
  telecom.telecomDial('room', 'Noor');
  // Missing values are made plain before they cross over: a null colour arrives as '', and a null
  // clock as 0 and ''.
  expect(phone.calls).toEqual([
    { method: 'startCall', args: ['Noor', 'Connected', 7, ''] },
    { method: 'setWindow', args: [true, true, 9, 16] },
    { method: 'setWindowClock', args: [0, '', '#111111', '#222222'] },
    { method: 'ringOp', args: ['taken', call] },
    { method: 'telecomDial', args: ['room', 'Noor'] },
  ]);

  // Failures come in two forms here: ring throws at once, while stopCall rejects its promise. The
  // deleted ringOp stands for a build without that method, which the optional call skips without a
  // report.
  phone.answers.ring = broken;
  phone.answers.stopCall = async () => broken();
  phone.answers.telecomRoute = broken;
  phone.answers.isOnScreen = broken;
  delete phone.answers.ringOp;
  // True says that the module is there, not that the ringing worked.
  expect(ring.ringNatively(call)).toBe(true);
  service.stopCallService();
  telecom.telecomRoute('speaker');
  ring.nativeRingOp('done', call);
  expect(ring.nativeOnScreen()).toBeNull();
  // The rejection of stopCall is reported only in a later microtask, hence the waiting and the
  // sorting. Four answers are broken but three are reported, because askPhone swallows the failure
  // of isOnScreen.
  await vi.waitFor(() => expect(told).toHaveBeenCalledTimes(3));
  expect(told.mock.calls.map(([where]) => where).toSorted()).toEqual(
    ['ring.native', 'callWindow.stop', 'telecom.route'].map((where) => `[velmora] ${where}:`).toSorted(),
  );
});

it.each<[string, (handler: (heard: unknown) => void) => () => void, object[], unknown[]]>([
  [
    'onAction',
    service.onWindowAction,
    [{ action: 'hangup' }, { action: 'dance' }, { action: 'camera' }],
    ['hangup', 'camera'],
  ],
  ['onTelecom', telecom.onTelecom, [{ telecom: 'hold' }, { telecom: 'merge' }], ['hold']],
  ['onScreenChange', ring.onScreenChange, [{ onScreen: true }, {}], [true, false]],
  [
    'onNetworkChange',
    (hear) => telecom.onNetworkChange(() => hear('network')),
    [{ network: 'lost' }, { network: 'available' }],
    ['network'],
  ],
])('hears %s until released, and nothing that it does not know', (event, follow, sent, expected) => {
  const heard: unknown[] = [];
  const release = follow((word) => heard.push(word));
  for (const data of sent) phone.send(event, data);
  release();
  // Sent again after the release: a listener that stayed on would double the list.
  for (const data of sent) phone.send(event, data);
  expect(heard).toEqual(expected);
});

it('believes only plain answers', () => {
  // The number 1 is no boolean, so it becomes null; 'yes' is not exactly true, so the nonce is
  // refused; an empty name counts as no headset.
  Object.assign(phone.answers, { isOnScreen: () => 1, ringNonceOk: () => 'yes', bluetoothAudio: () => '' });
  expect([ring.nativeOnScreen(), ring.nativeRingNonceOk('n'), telecom.bluetoothHeadset()]).toEqual([null, false, null]);
  phone.answers.bluetoothAudio = () => 'Buds';
  expect(telecom.bluetoothHeadset()).toBe('Buds');
});
