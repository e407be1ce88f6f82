/*
 * Runs the call screens and the strip above them in a small app with real routes, while the calls
 * behind them are fake. Each test opens that app, moves the stores for the running call and the
 * ring by hand, and checks what is seen, spoken or called and which route is left. Presses reach
 * fake functions that a test passes to `open`, so it also decides when, and whether, they answer.
 */
import { router, Stack, useLocalSearchParams } from 'expo-router';
import { Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PeopleStage } from '@/circles/people/people.fake';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { circleOf, idOf } from '@/testing/signedIn';
import { screenReader } from '@/platform/keys/screenReader';
import { createStore } from '@/store';
import { showRoutes } from '@/testing/stage';
import type { Calls, IncomingCall, RosterEntry } from './CallContext';
import { CallScreen } from './CallScreen';
import { CallStripFrame } from './CallStripFrame';
import { fakeCallState, fakePeer } from './calls.fake';
import type { CallState } from './session/callState';

const circle = circleOf(1, 'Evening');
/**
 * Has the id of the circle, which is why the end of a call is expected to lead to that chat.
 */
const target = { id: circle.id, name: 'Noor' };

const ring: IncomingCall = {
  ringId: 'ring',
  roomId: circle.id,
  roomName: '',
  name: 'Noor',
  userId: idOf(2),
  kind: 'audio',
  mode: 'direct',
  callKey: 'key',
  people: [],
};

/**
 * Replaced by each `open` with what takes its app down again; does nothing if a test fails before
 * that.
 */
let leave = () => {};
afterEach(() => leave());

/**
 * Counts the draws of all plain screens and is never set back, so a test has to compare it with an
 * earlier reading.
 */
let drawn = 0;

function Screen() {
  drawn++;
  // Makes the screen depend on the insets. The frame builds a new insets object whenever it draws
  // with a strip, so a frame that drew every second would show up in the count.
  useSafeAreaInsets();
  return <Text>At {useLocalSearchParams<{ id?: string }>().id ?? 'home'}</Text>;
}

/** The app as far as a call needs it: a start screen, chats, and the call's own screens. */
function open(parts: Partial<Calls> = {}) {
  const state = createStore<CallState | null>(null);
  const incoming = createStore<IncomingCall | null>(null);
  // The parts come last, so a test can replace any of the stores or add functions. The returned
  // state and incoming are the ones made here.
  const calls = { state, incoming, target: createStore(target) as Calls['target'], ...parts };
  leave = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <PeopleStage rooms={[circle]} calls={calls}>
          <CallStripFrame>
            <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
          </CallStripFrame>
        </PeopleStage>
      </ThemeProvider>
    ),
    './index.tsx': Screen,
    './thread/[id].tsx': Screen,
    './call/[view].tsx': CallScreen,
  });
  return { state, incoming };
}

const at = (place: string) => expect.element(page.getByText(`At ${place}`, { exact: true })).toBeVisible();

it('draws no other screen anew while a call runs', async () => {
  const { state } = open();
  await at('home');
  state.set(fakeCallState({ seconds: 1 }));
  await expect.element(page.getByText('Noor · 00:01 · Tap to return to the call')).toBeVisible();
  // Neither the name nor the words beside it may be wider than their box, or they would be cut
  // off.
  for (const words of page.getByText(/^Noor$|Tap to return/).elements())
    expect(words.scrollWidth).toBeLessThanOrEqual(words.clientWidth);
  // Read only after the strip has appeared, since its coming changes the insets and may rightly
  // draw the screen once more.
  const before = drawn;
  for (let seconds = 2; seconds <= 6; seconds++) {
    state.set(fakeCallState({ seconds }));
    await expect.element(page.getByText(`Noor · 00:0${seconds} · Tap to return to the call`)).toBeVisible();
  }
  expect(drawn).toBe(before);
});

it('leads to the chat when a call ends, and leaves whoever is elsewhere where they are', async () => {
  const { state } = open();
  await at('home');
  state.set(fakeCallState({ peers: [fakePeer('Noor')] }));
  router.push('/call/audio');
  await expect.element(page.getByLabelText('End call')).toBeVisible();
  // Here the call screen is in front when the call ends, so it gives way to the chat. In the
  // second half another chat covers it, and the same end must not move the user.
  state.set(null);
  await at(circle.id);

  state.set(fakeCallState());
  router.push('/call/audio');
  await expect.element(page.getByLabelText('End call')).toBeVisible();
  router.push('/thread/other');
  await at('other');
  state.set(null);
  await at('other');
  await expect.element(page.getByLabelText('End call')).not.toBeInTheDocument();
});

it('stays on one screen, however often one comes back to it', async () => {
  const { state } = open();
  await at('home');
  state.set(fakeCallState({ peers: [fakePeer('Noor')] }));
  router.push('/call/audio');
  // Looks through the whole document, covered screens included, so a second call screen left in
  // the stack would make this 2.
  const ends = () => document.querySelectorAll('[aria-label="End call"]').length;
  for (const chat of ['one', 'two']) {
    await expect.poll(ends).toBe(1);
    router.push(`/thread/${chat}`);
    await at(chat);
    await page.getByText(/Tap to return to the call$/).click();
    await vi.waitFor(() => expect(location.pathname).toBe('/call/audio'));
  }
  await expect.poll(ends).toBe(1);
  // Coming back to the call must move its screen to the top instead of adding one. After both
  // rounds the stack is home, one, two, call, and three steps back lead through two and one to
  // home.
  router.back();
  await at('two');
  router.back();
  await at('one');
  router.back();
  await at('home');
});

it('says who joins a circle and who leaves, and not of those who were there first that they have joined', async () => {
  const said = vi.spyOn(screenReader, 'announce');
  const [noor, sam] = [fakePeer('Noor'), fakePeer('Sam')];
  const others = { role: 'callee', mode: 'group' } as const;
  const roster = createStore<RosterEntry[]>([]);
  const { state } = open({ roster });
  await at('home');
  state.set(fakeCallState({ ...others, phase: 'connecting' }));
  router.push('/call/group');
  await expect.element(page.getByLabelText('Leave call')).toBeVisible();
  // Noor is there while the call still connects, so she counts as somebody who was there first:
  // she is announced as connected, never as joined.
  state.set(fakeCallState({ ...others, phase: 'connecting', peers: [noor] }));
  await expect.element(page.getByText(/^2 on the call/)).toBeVisible();
  state.set(fakeCallState({ ...others, peers: [noor] }));
  await vi.waitFor(() => expect(said).toHaveBeenLastCalledWith('Connected to Noor'));
  state.set(fakeCallState({ ...others, peers: [noor, sam] }));
  await vi.waitFor(() => expect(said).toHaveBeenLastCalledWith('Sam joined'));
  // The roster marks Sam as left before the peer goes, so the reason is already known when the
  // peers shrink.
  roster.set([{ userId: sam.userId, name: 'Sam', status: 'left' }]);
  state.set(fakeCallState({ ...others, peers: [noor] }));
  await vi.waitFor(() => expect(said).toHaveBeenLastCalledWith('Sam left'));
  expect(said.mock.calls.flat()).not.toContain('Noor joined');
  // The spy sits on a shared object and would otherwise stay for the tests that follow.
  said.mockRestore();
});

it('takes one wish about the camera at a time', async () => {
  let answer = (_isOn: boolean) => {};
  // The promise stays open until the test calls `answer`, which leaves time for a second press
  // while the first wish is pending.
  const setCamera = vi.fn<Calls['setCamera']>(() => new Promise((resolve) => (answer = resolve)));
  const { state } = open({ setCamera });
  await at('home');
  state.set(fakeCallState());
  router.push('/call/audio');
  const camera = page.getByRole('switch', { name: 'Camera' });
  await camera.click();
  await camera.click();
  expect(setCamera).toHaveBeenCalledExactlyOnceWith(true);
  // An answer of false means that the camera stayed off. It brings up the notice and also ends the
  // wait, so the next press counts as the second call.
  answer(false);
  await expect.element(page.getByText(/^Your camera didn't turn on/)).toBeVisible();
  await camera.click();
  expect(setCamera).toHaveBeenCalledTimes(2);
});

it('answers a ring once, and not by a press that came before it could be seen', async () => {
  // Never settles, so the button stays in its waiting state and can be seen disabled.
  const accept = vi.fn<Calls['accept']>(() => new Promise(() => {}));
  const { incoming } = open({ accept });
  await at('home');
  incoming.set(ring);
  router.push('/call/ringing');
  const answer = page.getByLabelText('Answer', { exact: true });
  await expect.element(answer).toBeVisible();
  const { x, y, width } = answer.element().getBoundingClientRect();
  // Asks what a press on the middle of the button would hit; half the width serves for both
  // directions, as the button is taken to be as tall as it is wide. At x 100, y 500 and width 80
  // that is the point 140, 540. At first something else receives the press, although the button is
  // already visible.
  const hit = () => answer.element().contains(document.elementFromPoint(x + width / 2, y + width / 2));
  expect(hit()).toBe(false);
  expect(document.activeElement?.textContent).toBe('Noor');
  await expect.poll(hit).toBe(true);
  await answer.click();
  await expect.element(answer).toBeDisabled();
  expect(accept).toHaveBeenCalledExactlyOnceWith('audio');
  await expect.element(page.getByText('Send a quick message')).not.toBeInTheDocument();
});

it('goes when the ring does, and when there never was one', async () => {
  const decline = vi.fn<Calls['decline']>();
  const { incoming } = open({ decline });
  await at('home');
  incoming.set(ring);
  router.push('/call/ringing');
  await page.getByText('Send a quick message').click();
  await page.getByText("I'll call you back").click();
  // What is sent differs from the words on the button.
  expect(decline).toHaveBeenCalledExactlyOnceWith('Call you back');
  incoming.set(null);
  await at('home');
  // An unknown view falls through to the screen of a running call. With no call in the state it
  // has to leave by itself, and the wait for the path proves that it was reached first.
  router.push('/call/anything');
  await vi.waitFor(() => expect(location.pathname).toBe('/call/anything'));
  await at('home');
});
