/*
 * Runs whole voices against one another in memory, with fake WebRTC and fake timers. voiceRoom
 * plays the server: visit() starts a voice whose phone takes a seat, opens an inbox and relays
 * signals straight into the inboxes of the others. The tests then move the clock with pass() and
 * read links, people and signals. The last two go through createVoiceControl, which asks for the
 * microphone and gets such a voice from `visit`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fakeWebRtc, type Ways } from '@/calls/session/webrtc.fake';
import { createGameVoice, type VoicePhone } from './gameVoice';
import { createVoiceControl } from './voiceControl';
import type { GameVoiceSignal } from './voiceSignal';

beforeEach(() => {
  // Before any voice starts, so that its timers run on the fake clock.
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Alike but for the last digit, so ada sorts before noor and noor before sam; the first test needs
 * a lower and a higher id.
 */
const idOf = (n: number) => `00000000-0000-4000-8000-00000000000${n}`;
const [ada, noor, sam] = [1, 2, 3].map(idOf) as [string, string, string];
let ids = 0;

/** The server's side of one voice: who is seated, and what they tell one another. */
function voiceRoom() {
  const seated: string[] = [];
  const inboxes = new Map<string, (message: unknown) => void>();
  const said: (GameVoiceSignal & { sender: string })[] = [];
  const cut = new Set<string>();
  // A way is open only while neither end is in `cut`, so cutting one person shuts them off from
  // everybody.
  const ways: Ways = { isOpen: (a, b) => !cut.has(a) && !cut.has(b) };
  let refusal: string | null = null;

  function visit(me: string) {
    const { webrtc, open } = fakeWebRtc(me, ways);
    const audio = { start: vi.fn<() => void>(), stop: vi.fn<() => void>() };
    const phone: VoicePhone = {
      webrtc,
      audio: {
        ...audio,
        onRoutes: () => () => {},
        choose: async () => ({ routes: [], selected: null }),
        forceSpeaker() {},
      },
      iceServers: async () => [],
      openInbox: async (hear) => {
        inboxes.set(me, hear);
        return () => void inboxes.delete(me);
      },
      async seat() {
        if (refusal) throw new Error(refusal);
        if (!seated.includes(me)) seated.push(me);
        return [...seated];
      },
      leave: async () => void seated.splice(seated.indexOf(me), 1),
      async relay(to, signal) {
        said.push({ ...signal, sender: me });
        // Goes through JSON as over a real line: the receiver gets a copy, and fields that are
        // undefined are gone.
        const message = JSON.parse(JSON.stringify({ ...signal, sender: me }));
        // Without `to` it reaches all who are seated but the sender; with it, that one alone, and
        // only if seated with an inbox open.
        for (const id of seated) if (id !== me && (!to || to === id)) inboxes.get(id)?.(message);
      },
      newId: () => `id ${++ids}`,
    };
    const voice = createGameVoice(me, phone);
    void voice.start();
    // Not everything in `open` has to be a connection, so only what can make an offer counts as a
    // link.
    return { voice, open, audio, links: () => [...open].filter((each) => 'createOffer' in Object(each)).length };
  }
  return { visit, said, cut, seated, inboxes, refuse: (word: string) => (refusal = word) };
}

/**
 * The async form also lets promises settle between the timers, which the seat, the inbox and the
 * relay need.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const offers = ({ said }: ReturnType<typeof voiceRoom>) => said.filter(({ kind }) => kind === 'offer').length;

it.each([
  ['the lower id', ada, noor],
  ['the higher id', noor, ada],
])('links two with a single offer when %s comes first', async (_, first, second) => {
  const room = voiceRoom();
  const one = room.visit(first);
  await pass(1_000);
  const two = room.visit(second);
  await pass(11_000); // over a check-in
  expect(offers(room)).toBe(1);
  expect(one.voice.state.get().people).toEqual([first, second]);
  two.voice.setOpen(true);
  await pass(500);
  expect(one.voice.state.get().talking).toEqual([second]); // no level can be measured here
  two.voice.end();
  await pass(100);
  expect([one.voice.state.get().people, one.links(), two.open.size]).toEqual([[first], 0, 0]);
});

it('links everybody when three come at once', async () => {
  const room = voiceRoom();
  const all = [ada, noor, sam].map(room.visit);
  await pass(12_000);
  expect(all.map(({ links }) => links())).toEqual([2, 2, 2]);
  expect(all.map(({ voice }) => voice.state.get().people.length)).toEqual([3, 3, 3]);
});

it('links people anew whose connection broke', async () => {
  const room = voiceRoom();
  const [one, two] = [room.visit(ada), room.visit(noor)];
  await pass(1_000);
  room.cut.add(noor);
  await pass(30_000);
  // The way comes back, and 25 seconds have to be enough for one link on each side, with no old
  // one left over.
  room.cut.clear();
  await pass(25_000);
  expect([one.links(), two.links()]).toEqual([1, 1]);
  expect(one.voice.state.get().people).toEqual([ada, noor]);
});

it('drops what makes no sense, and loses no link by it', async () => {
  const room = voiceRoom();
  const one = room.visit(ada);
  room.visit(noor);
  await pass(1_000);
  const sender = noor;
  for (const message of [
    null,
    'hello',
    { kind: 'offer', sender, to: ada },
    { kind: 'ice', sender, session: 'x', to: ada, link: 'y', candidate: 7 },
    { kind: 'answer', sender, session: 'x', to: ada, link: 'an older one', sdp: 'v=0' },
    { kind: 'bye', sender, session: 'an earlier visit' },
  ]) {
    room.inboxes.get(ada)?.(message);
  }
  await pass(100);
  expect([one.links(), one.voice.state.get().people]).toEqual([1, [ada, noor]]);
  // Unlike the bye above, this one names no session, so it isn't taken for one from an earlier
  // visit.
  room.inboxes.get(ada)?.({ kind: 'bye', sender }); // the server's word that she has to go
  expect(one.links()).toBe(0);
});

it('lets go of everything when it ends, however early', async () => {
  const room = voiceRoom();
  const early = room.visit(ada);
  // Ends while start() is still under way, so whatever it gets afterwards must be given back:
  // nothing open and no seat.
  early.voice.end();
  await pass(1_000);
  expect([early.open.size, room.seated]).toEqual([0, []]);
  const late = room.visit(ada);
  await pass(1_000);
  // Makes the next call of seat() throw. The voice is expected to ask for its seat again within
  // ten seconds and then to end itself with 'over'.
  room.refuse('voice_over');
  await pass(10_000);
  expect(late.voice.state.get()).toMatchObject({ phase: 'ended', stopped: 'over' });
  expect([late.open.size, late.audio.stop.mock.calls.length]).toEqual([0, 1]);
});

function control(parts: Partial<Parameters<typeof createVoiceControl>[1]> = {}) {
  const room = voiceRoom();
  const visit = vi.fn<() => ReturnType<typeof createGameVoice>>(() => room.visit(ada).voice);
  const voice = createVoiceControl(ada, {
    visit,
    readMic: async () => 'granted',
    askMic: async () => 'granted',
    isCalling: () => false,
    isHere: async () => true,
    heard: async () => [ada, noor],
    onLock() {},
    ...parts,
  });
  return { ...voice, visit };
}

it('joins once for two presses, and not at all when the screen has gone meanwhile', async () => {
  const twice = control();
  void twice.join();
  void twice.join();
  await pass(1_000);
  expect([twice.visit.mock.calls.length, twice.state.get().status]).toEqual([1, 'live']);

  // Holds the answer to the microphone question back, so that it can come after stop().
  let allow: (answer: 'granted') => void = () => {};
  const asked = new Promise<'granted'>((resolve) => (allow = resolve));
  const gone = control({ readMic: async () => 'denied', askMic: () => asked });
  void gone.join();
  await pass(10);
  expect(gone.state.get().status).toBe('asking');
  gone.stop();
  allow('granted');
  await pass(1_000);
  expect([gone.visit.mock.calls.length, gone.state.get().status]).toEqual([0, 'off']);
});

it('says why there is no voice, until the next try', async () => {
  const blocked = control({ readMic: async () => 'denied', askMic: async () => 'blocked' });
  await blocked.join();
  expect(blocked.state.get()).toMatchObject({
    status: 'off',
    settings: true,
    line: 'Voice needs your microphone. You can allow it in Settings.',
  });
  const live = control();
  await live.join();
  await pass(1_000);
  live.gesture({ type: 'toggle' });
  expect(live.state.get().talking).toEqual([ada]);
  live.stop('call');
  // A second stop without a reason must not wipe the line that the first one left.
  live.stop();
  expect(live.state.get()).toMatchObject({ status: 'off', talking: [], line: 'Voice stopped for your call.' });
  // Not awaited: the old line has to go as soon as join() is called.
  void live.join();
  expect(live.state.get().line).toBeNull();
});
