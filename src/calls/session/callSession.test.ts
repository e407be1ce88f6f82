/*
 * Plays whole calls between several phones in one process, over a fake network that can be cut,
 * parted and mended. `between` builds a fresh world for a test, `phone` adds a device with its own
 * session, and `call` lets one place the call and others answer in turn. Time stands still until
 * `pass` moves it, so the waits decide how far the sessions have got. The tests then read the
 * snapshots for phase, peers and reason.
 */
import { expect, it, vi } from 'vitest';
import { pass, onCallClock } from './callClock.fake';
import { type CallSession, createCallSession } from './callSession';
import { type Carry, callWorld } from './callWorld.fake';

onCallClock();

const KEY = 'dm:ann:ben';

function between(people: string[], carry?: Carry) {
  const world = callWorld(carry);
  world.people.set(`call:${KEY}`, people);
  // One short text for each message sent so far, such as `c bye`: the device, then the kind.
  const signals = () => world.relayed.map(({ payload }) => `${payload.from} ${payload.kind}`);
  /** `device` decides who offers: the later one in the alphabet. */
  const phone = (userId: string, device: string, options: Partial<Parameters<typeof createCallSession>[2]> = {}) => {
    const own = world.phone(device, userId);
    const me = { device, userId, name: userId };
    const session = createCallSession(own.phone, own.road, { callKey: KEY, me, kind: 'audio', ...options });
    // `state` is a function, so each use reads the present snapshot and not the one from when the
    // phone was made.
    return { ...own, device, session, state: () => session.snapshot };
  };
  /** One phone that called, and others that have answered one after the other. */
  async function call(caller: ReturnType<typeof phone>, ...others: ReturnType<typeof phone>[]) {
    // Neither placing nor answering is awaited: they need the clock to move, and only `pass` moves
    // it. With two others, 2.1 seconds go by in all.
    void caller.session.place();
    await pass(100);
    for (const other of others) {
      void other.session.answer();
      await pass(1_000);
    }
  }
  return { world, phone, call, signals };
}

const phases = (...phones: { session: CallSession }[]) => phones.map(({ session }) => session.snapshot.phase);
const group = { mode: 'group' } as const;
const called = { role: 'callee' } as const;

// Ben's device is `m`, so `a` sorts before it and `z` after it: each of the two phones gets to be
// the one who offers.
it.each(['a', 'z'])('connects two phones, whoever offers, and leaves nothing open (%s)', async (device) => {
  const { world, phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', device), phone('ben', 'm', called)];
  await call(ann, ben);
  expect(phases(ann, ben)).toEqual(['connected', 'connected']);
  expect(
    ann
      .state()
      .remote?.getTracks()
      .map(({ kind }) => kind),
  ).toEqual(['audio', 'video']);

  await pass(65_000);
  expect(ben.state().seconds).toBeGreaterThanOrEqual(64);
  ben.session.end('hung-up');
  await pass(100);
  expect(phases(ann, ben)).toEqual(['ended', 'ended']);
  expect(ann.state().reason).toBe('hung-up');
  // Hanging up has to close whatever both phones opened, leave both inboxes and stop the timers; a
  // single timer left over fails this.
  expect([ann.open.size, ben.open.size, world.inboxes(), vi.getTimerCount()]).toEqual([0, 0, 0, 0]);
});

it('leaves nothing open whenever it ends while it is being set up', async () => {
  const seen = new Set<string>();
  // Hangs up after 0, 9, 18 and so on up to 297 ms, in 34 fresh worlds, to catch the setup at many
  // different points.
  for (let ms = 0; ms < 300; ms += 9) {
    const { world, phone, call } = between(['ann', 'ben']);
    const [ann, ben] = [phone('ann', 'a'), phone('ben', 'b', called)];
    await call(ann);
    void ben.session.answer();
    await pass(ms);
    seen.add(ben.state().phase);
    ben.session.end('hung-up');
    await pass(1_000);
    expect([...phases(ann, ben), ann.open.size, ben.open.size, world.inboxes()]).toEqual(['ended', 'ended', 0, 0, 0]);
  }
  // A set keeps the order of first entry, so this also proves that the steps of 9 ms hit all five
  // phases, in this order.
  expect([...seen]).toEqual(['acquiringMedia', 'joining', 'signalling', 'connecting', 'connected']);
});

it("lets nobody in a circle's call speak for the phone of another one", async () => {
  const { world, phone, call } = between(['ann', 'ben', 'cleo']);
  const [ann, ben] = [phone('ann', 'a', group), phone('ben', 'b', { ...called, ...group, kind: 'video' })];
  await call(ann, ben);
  const seen = () => ann.state().peers.map(({ device, connected, cameraOn }) => [device, connected, cameraOn]);
  expect(seen()).toEqual([['b', true, true]]);
  // Claims to come from Ben's device, but is sent by Cleo. Were it believed, Ben's camera would
  // show as off.
  const hello = { kind: 'hello', from: 'b', to: 'a', userId: 'cleo', name: 'Ben', camera: false };
  void world.relay('c', 'cleo', `call:${KEY}`, 'signal', hello);
  await pass(1_000);
  expect(seen()).toEqual([['b', true, true]]);
});

it('lets one of two phones talk that answer at once', async () => {
  const { phone, call, signals } = between(['ann', 'ben']);
  const [ann, one, two] = [phone('ann', 'a'), phone('ben', 'b', called), phone('ben', 'c', called)];
  // Comes before Ann has placed the call and is repeated below, so answering twice mustn't change
  // who gets to talk.
  void one.session.answer();
  await call(ann);
  void one.session.answer();
  void two.session.answer();
  await pass(60_000);
  expect(phases(ann, one, two)).toEqual(['connected', 'connected', 'ended']);
  expect(two.state().reason).toBe('elsewhere');
  // The phone that loses goes without a word to the others.
  expect(signals()).not.toContain('c bye');
});

it('mutes a microphone that opens only later, and holds those who come later', async () => {
  const { phone, call } = between(['ann', 'ben', 'cem']);
  const [ann, ben, cem] = [phone('ann', 'a', group), phone('ben', 'b', group), phone('cem', 'c', group)];
  // There is no microphone track yet, so the wish has to be kept until one opens.
  ann.session.setMuted(true);
  await call(ann, ben);
  // Set before Cem joins, so his sound must be silenced on arrival just as Ben's is now.
  ann.session.setHeld(true);
  await call(cem);
  await pass(1_000);
  expect(ann.state().local?.getAudioTracks()[0]?.enabled).toBe(false);
  expect(ann.state().peers.map(({ stream }) => stream?.getAudioTracks()[0]?.enabled)).toEqual([false, false]);
  // Muting and holding are separate: the microphone stays off until both are lifted.
  ann.session.setMuted(false);
  expect(ann.state().local?.getAudioTracks()[0]?.enabled).toBe(false);
  ann.session.setHeld(false);
  expect(ann.state().local?.getAudioTracks()[0]?.enabled).toBe(true);
});

it('tells the caller at once when whoever answered has no microphone', async () => {
  const { phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', 'a'), phone('ben', 'b', called)];
  await call(ann);
  ben.answers.microphone = false;
  // The answer fails only while the clock moves, so both are awaited together; awaiting the answer
  // first would wait for ever.
  await expect(Promise.all([ben.session.answer(), pass(100)])).rejects.toThrow('refused');
  await pass(100);
  expect(phases(ann, ben)).toEqual(['ended', 'ended']);
  expect(ann.state().reason).toBe('failed');
});

it.each([
  ['goes on, and so does its clock, after a short loss of the network', 12_000, ['connected', null, false]],
  ['ends after a long one', 40_000, ['ended', 'failed', false]],
])('%s', async (_case, ms, expected) => {
  const { world, phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', 'a'), phone('ben', 'b', called)];
  await call(ann, ben);
  world.cut('a');
  await pass(8_000);
  expect([ann.state().reconnecting, ben.state().reconnecting]).toEqual([true, true]);
  // `ms` is the whole length of the loss, of which 8 seconds have already passed.
  await pass(ms - 8_000);
  world.mend('a');
  await pass(6_000);
  for (const { phase, reason, reconnecting, seconds } of [ann.state(), ben.state()]) {
    expect([phase, reason, reconnecting]).toEqual(expected);
    // In the short case about a second before the cut, 12 during it and 6 after it make some 19; a
    // clock that paused meanwhile would show about 7.
    expect(seconds).toBeGreaterThan(15);
  }
});

it.each([
  ['goes on after a short loss', 4_000, 'connected'],
  ['ends after a long loss', 32_000, 'ended'],
])("%s of the network in which the phones' clocks are put back", async (_case, ms, phase) => {
  const { world, phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', 'a'), phone('ben', 'b', called)];
  await call(ann, ben);
  world.cut('a');
  await pass(8_000);
  // Puts the wall clock back by 100 minutes without firing a timer. A loss measured by that clock
  // alone would seem to end before it began.
  vi.setSystemTime(Date.now() - 6_000_000);
  // Here `ms` comes on top of the first 8 seconds, so the losses last 12 and 40 seconds.
  await pass(ms);
  world.mend('a');
  await pass(6_000);
  expect([ann, ben].map(({ state }) => [state().phase, state().reconnecting])).toEqual([
    [phase, false],
    [phase, false],
  ]);
});

it('tells again after a loss of the network whose camera is on', async () => {
  const { world, phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', 'a'), phone('ben', 'b', called)];
  await call(ann, ben);
  void ben.session.setCamera(true);
  await pass(100);
  expect(ann.state().peers[0]?.cameraOn).toBe(true);
  world.cut('b');
  await pass(8_000);
  // Switched off while nothing gets through, so Ann can only learn of it once the network is back.
  void ben.session.setCamera(false);
  await pass(2_000);
  world.mend('b');
  await pass(6_000);
  expect([ann.state().reconnecting, ann.state().peers[0]?.cameraOn]).toEqual([false, false]);
});

it('takes somebody back whose phone has begun anew', async () => {
  const { world, phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', 'a'), phone('ben', 'b', called)];
  await call(ann, ben);
  world.cut('b');
  await pass(6_000);
  // The same person with a new device name, as after a restart. The old device must go, or Ann
  // would see Ben twice.
  const back = phone('ben', 'b2');
  await call(back);
  await pass(7_000);
  expect(phases(ann, back)).toEqual(['connected', 'connected']);
  expect(ann.state().peers.map(({ device }) => device)).toEqual(['b2']);
});

it('finds a way again between two of a circle who had lost each other for good', async () => {
  const { world, phone, call } = between(['ann', 'ben', 'cem']);
  const phones = [phone('ann', 'a', group), phone('ben', 'b', group), phone('cem', 'c', group)] as const;
  await call(...phones);
  const links = () => phones.map(({ state }) => state().peers.filter(({ connected }) => connected).length);
  // Only the way between these two is closed: both still reach Ann, hence two links for her and
  // one for each of them.
  world.part('b', 'c');
  await pass(30_000);
  expect(links()).toEqual([2, 1, 1]);
  world.join();
  await pass(12_000);
  expect(links()).toEqual([2, 2, 2]);
});

it('links two of a circle of whom one had no network when the other came', async () => {
  const { world, phone, call } = between(['ann', 'ben', 'cem']);
  const [ann, ben, cem] = [phone('ann', 'a', group), phone('ben', 'b', group), phone('cem', 'c', group)];
  await call(ann, ben);
  await pass(7_000);
  // Cem joins while Ben is cut off, so Ben hears nothing of the arrival, and the two must still
  // find each other later.
  world.cut('b');
  await call(cem);
  await pass(10_000);
  world.mend('b');
  await pass(30_000);
  const links = [ann, ben, cem].map(({ state }) => state().peers.filter(({ connected }) => connected).length);
  expect(links).toEqual([2, 2, 2]);
});

it.each(['a', 'z'])('leaves nobody alone in a call with somebody who never came through (%s)', async (device) => {
  const { world, phone, call } = between(['ann', 'ben', 'cem']);
  const [ann, ben, cem] = [phone('ann', device, group), phone('ben', 'b', group), phone('cem', 'c', group)];
  await call(ann, ben);
  // Cem's phone can reach Ben's but not Ann's, so once Ben has left, Ann has only somebody who
  // never connected to her.
  world.part(device, 'c');
  await call(cem);
  world.cut('c');
  ben.session.end('hung-up');
  await pass(1_000);
  // A second after Ben went, Ann still waits for Cem; only the following minute ends the call.
  expect(phases(ann)).toEqual(['connected']);
  await pass(60_000);
  expect(phases(ann)).toEqual(['ended']);
});

it.each(['hello', 'hi', 'offer', 'answer'])('links two phones although the first %s gets lost', async (kind) => {
  const { world, phone, call } = between(['ann', 'ben']);
  const [ann, ben] = [phone('ann', 'm', group), phone('ben', 'z', group)];
  await call(ann);
  let isLost = false;
  world.carry = () => {
    // The newest entry of `relayed` is the message now being carried. An empty list loses it, and
    // `isLost` then lets later ones of that kind through.
    const isFirst = !isLost && world.relayed.at(-1)?.payload.kind === kind;
    isLost ||= isFirst;
    return isFirst ? [] : [20];
  };
  void ben.session.answer();
  await pass(25_000);
  // `isLost` is checked too, as the test would prove nothing if no message of that kind had been
  // sent.
  expect([isLost, ...phases(ann, ben)]).toEqual([true, 'connected', 'connected']);
});

it("lets go of whoever was put out of the circle, and of nobody on anybody else's word", async () => {
  const { world, phone, call } = between(['ann', 'ben', 'cem']);
  const phones = [phone('ann', 'a', group), phone('ben', 'b', group), phone('cem', 'c', group)] as const;
  const [ann, ben, cem] = phones;
  await call(ann, ben, cem);
  // `sender` is who really sends, apart from what the message claims in `from` or `userId`; unless
  // told otherwise it is Cem.
  const say = async (message: object, sender = 'cem') => {
    void world.relay('', sender, `call:${KEY}`, 'signal', message);
    await pass(100);
  };
  // Messages that speak for Ben's device or person, then some with fields missing or of the wrong
  // type, and one with an overlong device name. `Object` turns the null into an empty object and
  // leaves the others as they are.
  const forged = [
    { kind: 'bye', from: 'b', reason: 'hung-up', connected: true },
    { kind: 'hello', from: 'x', userId: 'ben', name: 'Ben', camera: true },
    { kind: 'offer', from: 'b', to: 'a', sdp: '{}', turn: 99 },
    { kind: 'camera', from: 'b', on: false },
    ...[null, {}, { kind: 'offer' }, { kind: 'bye' }, { kind: 'ice', from: 'c', to: 'a', candidate: 7 }].map(Object),
    { kind: 'hello', from: 'y'.repeat(5_000), userId: 'cem' },
  ];
  for (const message of forged) await say(message);
  expect(ann.state().peers.map(({ device, cameraOn }) => [device, cameraOn])).toEqual([
    ['b', false],
    ['c', false],
  ]);

  // Sent under Ben's own name and without a device, this one counts: Ann drops him and keeps Cem.
  await say({ kind: 'bye', from: '', reason: 'hung-up', connected: true }, 'ben');
  expect(ann.state().peers.map(({ device }) => device)).toEqual(['c']);
  // Comes from the right sender but can't be read as a description, which mustn't bring the call
  // down.
  await say({ kind: 'answer', from: 'c', to: 'a', sdp: 'no description' });
  expect(phases(ann, ben, cem)).toEqual(['connected', 'connected', 'connected']);
});
