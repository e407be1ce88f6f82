/*
 * Plays whole calls between fake phones on a fake clock, and checks what their users would see,
 * hear and find in the log. A test takes its phones from `people`, dials one of the targets below,
 * and moves the time on with `pass` or `soon` before it reads the stores. `world` stands between
 * the phones: tests slow it down, cut a phone off, or send messages through it that no engine
 * would send. Each phone made is noted in `used` and signed out after its test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { pass, onCallClock } from '../session/callClock.fake';
import type { Capture } from '@/platform/sound/webrtc.types';
import { createListeners } from '@/listeners';
import type { Room } from '@/rooms/room';
import type { CallTarget } from '../callTarget';
import { offerRingIntent } from '../ringIntent';
import { type FakePhone, phonesOf } from './engine.fake';

onCallClock();

/**
 * The letter fills the first group of the id: 'a' gives aaaaaaaa-0000-4000-8000-000000000000. So
 * Ann sorts before Ben and Ben before Cem, as in the `dm:` keys written out below, and the fake's
 * short name for Ann is 'aaa'.
 */
const id = (letter: string) => `${letter.repeat(8)}-0000-4000-8000-000000000000`;
const [ANN, BEN, CEM] = [id('a'), id('b'), id('c')];
const roomOf = (letter: string, kind: Room['kind']): Room => ({
  id: id(letter),
  name: kind === 'direct' ? '' : 'Circle',
  kind,
  role: 'member',
  isAdmin: false,
  memberId: 'member',
  disappearSeconds: null,
});
const [PAIR, CIRCLE] = [roomOf('d', 'direct'), roomOf('e', 'friends')];
/**
 * Has no `darkUntil`, so a dial of it first asks the caller's world whether Ben is dark.
 */
const BEN_ALONE: CallTarget = { id: PAIR.id, name: 'Ben', toUser: BEN };
/**
 * Takes the people without the caller, as `begin` puts the caller in front itself.
 */
const EVERYBODY = (...others: string[]): CallTarget => ({
  id: CIRCLE.id,
  name: 'Circle',
  group: true,
  people: others.map((userId) => ({ userId, name: userId.slice(0, 3) })),
});

const used: FakePhone[] = [];
// `splice(0)` hands out the phones and empties the list at once, so the next test starts with
// none.
afterEach(() => used.splice(0).forEach((one) => one.leave())); // all phones share what the ring screen has said

function people(...ids: string[]) {
  const { phone, world } = phonesOf(ids, [PAIR, CIRCLE]);
  return {
    world,
    phone(...of: Parameters<typeof phone>) {
      const one = phone(...of);
      used.push(one);
      return one;
    },
  };
}
const phases = (...phones: FakePhone[]) => phones.map((phone) => phone.phase());

/** Lets what is asked of a phone go on for a while, and answers what it came to. */
async function soon<Answer>(asked: Promise<Answer>, ms = 300): Promise<Answer> {
  // The time has to move before the await. Awaiting first would hang on timers that nobody sets
  // off.
  await pass(ms);
  return asked;
}

it('rings, connects and hangs up, and both remember the call', async () => {
  const { phone, world } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  expect(await soon(ann.dial(BEN_ALONE, 'audio'))).toBe('ringing');
  expect([...ann.sounds, ...ben.sounds]).toEqual(['ringback', 'ringtone']);
  expect([ben.incoming.get()?.userId, ben.paths]).toEqual([ANN, ['/call/ringing']]);
  expect(await soon(ben.accept(), 1_000)).toBe('connected');
  expect(phases(ann, ben)).toEqual(['connected', 'connected']);
  // These two minutes are the `2m` that both logs show below.
  await pass(120_000);
  ben.end('hung-up');
  await pass(1_000);
  expect([ann.details(), ben.details()]).toEqual([['Audio · 2m'], ['Audio · 2m']]);
  expect(ann.lastTarget.get()).toEqual(BEN_ALONE);
  // The set drops repeats but keeps the order in which each word was first told. 'active' as the
  // last but one shows that the call didn't close with two ends in a row.
  expect([...new Set(ann.told), ann.told.at(-2)]).toEqual(['dial', 'active', 'end', 'active']);
  expect([...ann.leftovers(), ...ben.leftovers()]).toEqual([]);
  ann.leave();
  ben.leave();
  // Lets what the sign-outs have started come to its end before the timers and inboxes are
  // counted.
  await pass(0);
  expect([vi.getTimerCount(), world.inboxes(), ann.log.get()]).toEqual([0, 0, []]);
});

it('names its phone anew for each call, so that late word of the last one says nothing of the next', async () => {
  const { phone } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  const names: string[] = [];
  for (const _ of [1, 2]) {
    await soon(ann.dial(BEN_ALONE, 'audio'));
    // The ring id and the device name of the caller begin with the same eight characters, so that
    // much is compared.
    const ring = ben.incoming.get()?.ringId.slice(0, 8) ?? '';
    await soon(ben.accept(), 1_000);
    expect(ben.state.get()?.peers[0]?.device.slice(0, 8)).toBe(ring); // the backend knows a caller by it
    names.push(ring);
    ann.end('hung-up');
    await pass(1_000);
  }
  // Two calls have to give two names. A name kept from the first call would leave one in the set.
  expect(new Set(names).size).toBe(2);
});

/**
 * `notice` is what the caller is shown, or null for nothing. The last two are the log lines of the
 * caller and of the called, without the time of day.
 */
type Ending = [
  how: string,
  end: (ann: FakePhone, ben: FakePhone) => unknown,
  notice: string | null,
  ofCaller: string,
  ofCalled: string,
];
it.each<Ending>([
  ['declined', (_, ben) => ben.decline(), null, 'Audio · declined', 'Audio · declined'],
  [
    'declined with words',
    (_, ben) => ben.decline('Call you back'),
    "Ben: I'll call you back",
    'Audio · declined',
    'Audio · declined',
  ],
  ['unanswered', () => pass(45_000), null, 'Audio · no answer', 'Missed audio call'],
  ['hung up while it rings', (ann) => ann.end('hung-up'), null, 'Audio · no answer', 'Missed audio call'],
  [
    'answered without a microphone',
    (_, ben) => {
      // The answer in this row isn't awaited: the clock stands still until `end` has returned, so
      // waiting here could hang.
      ben.answers.microphone = false;
      void ben.accept();
    },
    "The call didn't connect. Call again.",
    "Audio · didn't connect",
    "Audio · didn't connect",
  ],
  [
    'answered too late',
    async (ann, ben) => {
      // Both happen without any time between them, so Ben answers while the word that Ann has hung
      // up is still on its way.
      ann.end('hung-up');
      void ben.accept();
    },
    null,
    'Audio · no answer',
    'Missed audio call',
  ],
])('leaves one line each, and nothing that sounds, of a call that is %s', async (_how, end, notice, mine, theirs) => {
  const { phone } = people(ANN, BEN);
  // The second phone of Ben rings as well and is never touched. It shows what a phone does when
  // the matter is settled elsewhere.
  const [ann, ben, other] = [phone(ANN), phone(BEN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  expect([...other.sounds]).toEqual(['ringtone']);
  await end(ann, ben);
  await pass(2_000);
  expect([ann.details(), ben.details()]).toEqual([[mine], [theirs]]);
  expect(ann.notice.get()?.text ?? null).toBe(notice);
  expect([ann, ben, other].flatMap((one) => one.leftovers())).toEqual([]);
  // A missed call is in the log of both of Ben's phones, but one that he dealt with on the first
  // leaves no line on the second.
  expect(other.details()).toEqual(theirs.startsWith('Missed') ? ['Missed audio call'] : []);
  // A further minute would bring to light any timer that starts the call or its ring again.
  await pass(60_000);
  expect(phases(ann, ben, other)).toEqual([null, null, null]);
});

it.each<[how: string, end: (ann: FakePhone, ben: FakePhone) => unknown, theirs: string[]]>([
  ['the caller gives up', (ann) => ann.end('hung-up'), ['Missed video call']],
  ['the user signs out', (_, ben) => ben.leave(), []],
])("opens no call when %s while the caller's picture still closes", async (_how, end, theirs) => {
  const { phone } = people(ANN, BEN);
  const awake: boolean[] = [];
  // Notes each time the app is told to stay awake or is let go, for the check at the end.
  const [ann, ben] = [phone(ANN), phone(BEN, { keepJsAwake: (on) => void awake.push(on) })];
  ben.road.iceServers = () => [{ urls: ['turn:a'] }];
  const { openInbox } = ben.road;
  ben.road.openInbox = (...inbox) => ({
    ...openInbox(...inbox),
    // Half a second of closing keeps `accept` waiting, and the cancel or the sign-out falls into
    // that gap.
    remove: () => new Promise((resolve) => setTimeout(resolve, 500)),
  });
  await soon(ann.dial(BEN_ALONE, 'video'));
  const answer = ben.accept();
  await end(ann, ben);
  expect(await soon(answer, 2_000)).toBe('failed');
  // [true, false] means that the app was kept awake once and let go again, although no call came
  // of it.
  expect([ben.phase(), ben.details(), [...ben.open], awake]).toEqual([null, theirs, [], [true, false]]);
});

it('lets one of two phones talk that answer at once, and leads the other one to the chat', async () => {
  const { phone } = people(ANN, BEN);
  const [ann, ...both] = [phone(ANN), phone(BEN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  await soon(Promise.all(both.map((one) => one.accept())), 3_000);
  // Either phone may win, so the phases are sorted: as text, 'connected' comes before 'null'.
  expect(phases(...both).toSorted()).toEqual(['connected', null]);
  const other = both.find((one) => one.phase() === null);
  // The phone that lost gets the room as its last target, but no log line, since the call goes on
  // elsewhere.
  expect([other?.lastTarget.get()?.id, other?.details(), ann.phase()]).toEqual([PAIR.id, [], 'connected']);
});

it('keeps a call back, whatever is still heard of the ring before it', async () => {
  const { phone, world } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  const ringId = ben.incoming.get()?.ringId;
  ann.end('hung-up');
  await soon(ben.accept(), 1_000);
  await soon(ben.dial({ ...BEN_ALONE, name: 'Ann', toUser: ANN }, 'audio'));
  // The cancel of the first ring comes once more, after Ben has called back. It names the old ring
  // id and must leave the new call alone.
  void world.relay('', ANN, `ring:${PAIR.id}`, 'ring', { kind: 'cancel', ringId });
  await pass(1_000);
  expect([ben.phase(), ann.incoming.get()?.userId]).toEqual(['signalling', BEN]);
});

it('goes on ringing when the user calls somebody who has gone dark', async () => {
  const { phone } = people(ANN, BEN, CEM);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  // An hour ahead, and given with the target below. The dial thus needs no lookup and can be
  // awaited without moving the clock.
  const darkUntil = new Date(Date.now() + 3_600_000).toISOString();
  expect(await ben.dial({ id: PAIR.id, name: 'Cem', toUser: CEM, darkUntil }, 'audio')).toBe('dark');
  await pass(500);
  // Ann still rings at Ben's, because the dark gate is asked before a live ring is refused.
  expect([ben.incoming.get()?.userId, ann.phase()]).toEqual([ANN, 'signalling']);
});

it('looks up whether somebody has gone dark when the caller can’t know, and rings when that takes too long', async () => {
  const { phone } = people(ANN, BEN);
  const ben = phone(BEN);
  const isDark = phone(ANN, { darkUntil: async () => new Date(Date.now() + 3_600_000).toISOString() });
  expect(await soon(isDark.dial(BEN_ALONE, 'audio'))).toBe('dark');
  expect([isDark.notice.get()?.id, ben.incoming.get()]).toEqual([PAIR.id, null]);

  // This lookup never answers, so nothing but the limit of `DARK_WAIT_MS` gets the dial any
  // further.
  const slow = phone(ANN, { darkUntil: () => new Promise(() => {}) });
  const dialling = slow.dial(BEN_ALONE, 'audio');
  // The first dial has no session yet. It is the lookup under way that makes the phone busy.
  expect(await slow.dial(BEN_ALONE, 'audio')).toBe('busy');
  // Three seconds cover the two of the lookup and leave one for the ring to arrive.
  expect(await soon(dialling, 3_000)).toBe('ringing');
  expect(ben.incoming.get()?.userId).toBe(ANN);
});

it('answers as busy during another call, and when the user calls somebody else', async () => {
  const { phone } = people(ANN, BEN, CEM);
  const [ann, ben, cem] = [phone(ANN), phone(BEN), phone(CEM)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  await soon(ben.accept(), 1_000);
  await soon(cem.dial(BEN_ALONE, 'video'), 2_000);
  expect(cem.notice.get()?.text).toBe('Ben is on another call');
  expect([phases(ann, ben, cem), ben.details()]).toEqual([['connected', 'connected', null], ['Missed video call']]);

  ann.end('hung-up');
  await soon(cem.dial(BEN_ALONE, 'audio'));
  // Ben doesn't decline Cem himself. Calling Ann refuses the ring that is live on his phone, which
  // ends Cem's call.
  await soon(ben.dial({ ...BEN_ALONE, name: 'Ann', toUser: ANN }, 'audio'));
  expect([cem.phase(), ann.incoming.get()?.userId]).toEqual([null, BEN]);
});

it.each([
  ['at the same moment', 0],
  ['while the other one rings', 400],
])('connects two who call each other %s', async (_case, later) => {
  const { phone } = people(ANN, BEN);
  const [ann, ben, other] = [phone(ANN), phone(BEN), phone(BEN)];
  const dialling = ann.dial(BEN_ALONE, 'audio');
  // After 400 ms Ann's ring is live on Ben's phone, and his dial accepts it. With 0 both dial at
  // once, and the two calls have to become one.
  await pass(later);
  const back = ben.dial({ id: PAIR.id, name: 'Ann', toUser: ANN }, 'audio');
  await pass(2_000);
  expect(await Promise.all([dialling, back])).toEqual(['ringing', 'ringing']);
  expect(phases(ann, ben, other)).toEqual(['connected', 'connected', null]);
  expect([...ann.sounds, ...ben.sounds, ...other.sounds]).toEqual([]);
  // The call still goes on, so neither of the two has a line yet, and Ben's second phone must not
  // take it for a missed one.
  expect([ann.details(), ben.details(), other.details()]).toEqual([[], [], []]);
});

it('rings for a push that has opened the app once it knows where', async () => {
  const { phone } = people(ANN, BEN);
  // A ring line that neither sends nor hears anything, which leaves the push as the one way to
  // ring Ben.
  const deaf = { send: async () => 0, status: () => 'joining' as const, close() {} };
  const [ann, ben] = [phone(ANN), phone(BEN, { ringLine: () => deaf })];
  // Without rooms the push has nowhere to ring, so it waits for a change of this store.
  ben.allRooms.set([]);
  await soon(ann.dial(EVERYBODY(BEN), 'audio'));
  expect(ben.incoming.get()).toBeNull();
  ben.allRooms.set([CIRCLE]);
  // No time has to pass: the ring that waited is heard as soon as its room is known.
  await pass(0);
  expect(ben.incoming.get()?.roomName).toBe('Circle');
});

it('calls a ring off by push only after the push that rings', async () => {
  const { phone } = people(ANN, BEN);
  const woken: string[] = [];
  // Replaced when the push that rings is sent. Calling it then lets that push arrive, so the test
  // decides how long it is under way.
  let arrive = (_phones: number) => {};
  const ann = phone(ANN, {
    async wake({ kind }) {
      woken.push(kind);
      return kind === 'call' ? new Promise((resolve) => (arrive = resolve)) : 1;
    },
  });
  await soon(ann.dial(BEN_ALONE, 'audio'));
  ann.end('hung-up');
  await pass(1_000);
  // Ann hung up a second ago, yet the push that calls off is held back. Sent now, it could
  // overtake the ring and leave a phone ringing.
  expect(woken).toEqual(['call']);
  arrive(1);
  await pass(0);
  expect(woken).toEqual(['call', 'call-cancel']);
});

it('tells both that a call was cut off, until the next one', async () => {
  const { phone, world } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  await soon(ben.accept(), 1_000);
  world.cut(ben.owner);
  // A minute is long enough for both sides to give up on the broken link, the one cut off as well
  // as the other.
  await pass(60_000);
  const cutOff = { id: PAIR.id, text: 'The call was cut off.' };
  expect([phases(ann, ben), ann.notice.get(), ben.notice.get()]).toEqual([[null, null], cutOff, cutOff]);
  world.mend(ben.owner);
  await soon(ann.dial(BEN_ALONE, 'audio'));
  await soon(ben.accept(), 1_000);
  // Taking up a new call has cleared the notice on both phones, the caller's and that of the one
  // who answers.
  expect([ann.notice.get(), ben.notice.get()]).toEqual([null, null]);
});

// A refusal that doesn't say what was refused is taken for the microphone. `settings` is there
// just when the refusal is final.
it.each<[refusal: Partial<Extract<Capture, { status: 'denied' }>>, said: string, settings?: true]>([
  [{}, 'Voice needs your microphone. Nothing is recorded.'],
  [{ what: 'camera' }, 'Video needs your camera. Nothing is recorded.'],
  [{ what: 'camera', isFinal: true }, 'Video needs your camera. You can allow it in Settings.', true],
])('tells who answers why the call is gone (%o)', async (refusal, text, settings) => {
  const { phone } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'video'));
  vi.spyOn(ben.phone.webrtc, 'openMedia').mockResolvedValue({ status: 'denied', ...refusal });
  expect(await soon(ben.accept())).toBe('failed');
  // `toEqual` treats an undefined field like a missing one, so the rows without `settings` match a
  // notice that lacks it.
  expect(ben.notice.get()).toEqual({ id: PAIR.id, text, settings });
});

it('says that a call has ended only to those with whom it does', async () => {
  const { phone } = people(ANN, BEN, CEM);
  const circle = [phone(ANN), phone(BEN), phone(CEM)] as const;
  const [ann, ben, cem] = circle;
  await soon(ann.dial(EVERYBODY(BEN, CEM), 'audio'));
  await soon(ben.accept(), 1_000);
  await soon(cem.accept(), 1_000);
  // Ann goes first and leaves two behind who talk on. When Ben goes half a second later, Cem is
  // alone and the call is over.
  for (const one of [ann, ben]) {
    one.end('hung-up');
    await pass(500);
  }
  const ended = 'Call with Circle ended';
  // In the order Ann, Ben, Cem: for Ann the call went on without her, while for Ben and Cem it
  // ended.
  expect(circle.map(({ last }) => last.get()?.spoken)).toEqual(['You left the call', ended, ended]);
  expect(circle.map(({ notice }) => notice.get())).toEqual([null, null, null]);
});

it('leaves whom the user has blocked out of a call of their circle, also after a start without network', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {}); // the report
  const { phone } = people(ANN, BEN, CEM);
  const online = createListeners();
  // The first read fails and those after it give Cem, as on a phone that starts without network.
  const blockedUserIds = vi.fn<() => Promise<string[]>>(async () => [CEM]).mockRejectedValueOnce(new Error('offline'));
  const [ann, ben, cem] = [phone(ANN), phone(BEN, { blockedUserIds, onBackOnline: online.add }), phone(CEM)];
  await pass(1);
  // Nothing has been read yet, so coming online makes `createBlocked` read again.
  online.tell();
  await soon(ann.dial(EVERYBODY(BEN, CEM), 'audio'));
  await soon(ben.accept(), 1_000);
  // Ann sees both others and Ben sees just Ann. Cem has an empty roster, as she hasn't answered.
  expect([ann, ben, cem].map((one) => one.roster.get().map(({ userId }) => userId))).toEqual([[BEN, CEM], [ANN], []]);
  expect([...ben.blocked.get()]).toEqual([CEM]);
});

it('calls nobody whom the user has blocked, and says why until they are unblocked', async () => {
  const { phone } = people(ANN, BEN);
  // Will hold the listener that the engine hands over, so that the test can say who is blocked and
  // when.
  let change = (_userId: string, _isBlocked: boolean) => {};
  const ann = phone(ANN, {
    onBlockChange(listener) {
      change = listener;
      return () => {};
    },
  });
  const ben = phone(BEN);
  change(BEN, true);
  // A blocked person is turned away before the dark lookup, so this is awaited without moving the
  // clock.
  expect(await ann.dial(BEN_ALONE, 'audio')).toBe('failed');
  await pass(2_000);
  expect([phases(ann, ben), ben.incoming.get()]).toEqual([[null, null], null]);
  expect(ann.notice.get()).toEqual({ id: PAIR.id, text: 'You blocked Ben. Unblock them to call.' });
  change(BEN, false);
  // Read right after the change: the notice goes in the same step, with no time in between.
  expect(ann.notice.get()).toBeNull();
  await soon(ann.dial(BEN_ALONE, 'audio'));
  expect(ben.incoming.get()?.userId).toBe(ANN);
});

it('tells whoever answers late who has declined', async () => {
  const { phone } = people(ANN, BEN, CEM);
  const [ann, ben, cem] = [phone(ANN), phone(BEN), phone(CEM)];
  await soon(ann.dial(EVERYBODY(BEN, CEM), 'audio'));
  ben.decline();
  await pass(500);
  await soon(cem.accept(), 1_000);
  // Ann comes first and has joined, then Ben. His refusal was told half a second before Cem
  // answered, and Cem's roster has it all the same.
  expect(cem.roster.get().map(({ status }) => status)).toEqual(['joined', 'declined']);
});

it('rings a circle, shows who comes, and lets one who was gone come back', async () => {
  const { phone, world } = people(ANN, BEN, CEM);
  const [ann, ben, second, cem] = [phone(ANN), phone(BEN), phone(BEN), phone(CEM)];
  await soon(ann.dial(EVERYBODY(BEN, CEM), 'audio'));
  await soon(ben.accept(), 1_000);
  cem.decline();
  await pass(500);
  // Ben's second phone falls silent with his answer on the first, and Cem's with her refusal.
  expect([phases(ann, ben), [...second.sounds, ...cem.sounds]]).toEqual([['connected', 'connected'], []]);
  expect(ann.roster.get().map(({ status }) => status)).toEqual(['joined', 'declined']);

  // Cem has declined, but can be asked again: for Ben, too, her status goes from declined to
  // ringing.
  await soon(ann.addPeople([{ userId: CEM, name: 'Cem' }]), 3_000);
  expect(ben.roster.get().map(({ status }) => status)).toEqual(['joined', 'ringing']);
  await soon(cem.accept(), 6_000);
  // Cut off before he leaves, so that no word of his going gets out. The others have to find out
  // for themselves that the old phone is gone.
  world.cut(ben.owner);
  ben.leave();
  const back = phone(BEN);
  await soon(back.dial(EVERYBODY(ANN, CEM), 'audio'), 3_000);
  // Each has two connected peers. Were Ben's old phone still counted, Ann and Cem would have
  // three.
  expect([ann, back, cem].map((one) => one.state.get()?.peers.map(({ connected }) => connected))).toEqual([
    [true, true],
    [true, true],
    [true, true],
  ]);
  expect([...ann.sounds, ...back.sounds, ...cem.sounds]).toEqual([]);
});

it.each([
  ['one brings a third', 20, false],
  ['both do, and one hears of it in time to give way', 1, true],
  ['both do, and neither hears of it before', 20, true],
])('moves a call of two into their circle when %s', async (_case, ms, isBoth) => {
  const { phone, world } = people(ANN, BEN, CEM);
  const [ann, ben, cem] = [phone(ANN), phone(BEN), phone(CEM)];
  // A call of two in the circle's room, since `toUser` outweighs the room. That is what leaves
  // room for a third.
  await soon(ann.dial({ id: CIRCLE.id, name: 'Ben', toUser: BEN }, 'audio'));
  await soon(ben.accept(), 1_000);
  const { plan, people: others } = await ben.addCandidates();
  expect([plan, others.map(({ userId }) => userId)]).toEqual(['upgrade', [CEM]]);
  // Sets how long a message travels. With 1 ms one side hears of the other's move in time to give
  // way, with 20 ms neither does.
  world.carry = () => [ms];
  // Muted before the move, to see below that Ann stays muted in the new call and Ben doesn't
  // become so.
  ann.setMuted(true);
  // Gathers each phase that the two pass through during the move. 'ending' or null among them
  // would mean that the user saw the call drop.
  const seen = new Set<string | null>();
  for (const one of [ann, ben]) one.state.subscribe(() => seen.add(one.phase()));
  void ben.addPeople(others);
  if (isBoth) void ann.addPeople(others);
  await pass(2_000);
  expect([...phases(ann, ben), [...cem.sounds]]).toEqual(['connected', 'connected', ['ringtone']]);
  await soon(cem.accept(), 2_000);
  expect([ann, ben, cem].map((one) => one.state.get()?.peers.length)).toEqual([2, 2, 2]);
  // The call of two gets its own line in the log once the circle's call has taken its place.
  expect([ann.details(), ben.details()]).toEqual([['Audio · under a minute'], ['Audio · under a minute']]);
  expect(ben.roster.get().map(({ status }) => status)).toEqual(['joined', 'joined']);
  expect([ann, ben].map((one) => one.state.get()?.muted)).toEqual([true, false]);
  expect([seen.has('ending'), seen.has(null)]).toEqual([false, false]);
});

it('leaves a camera off that was turned off, when the call moves into the circle', async () => {
  const { phone } = people(ANN, BEN, CEM);
  // Cem's phone isn't used by name, but has to be there to be rung.
  const [ann, ben] = [phone(ANN), phone(BEN), phone(CEM)];
  await soon(ann.dial({ id: CIRCLE.id, name: 'Ben', toUser: BEN }, 'video'));
  await soon(ben.accept(), 1_000);
  await soon(ann.setCamera(false));
  await soon(ann.addPeople([{ userId: CEM, name: 'Cem' }]), 2_000);
  // Ann's camera is still off after the move, and Ben's, which nobody touched, is still on.
  expect([ann, ben].map((one) => [one.state.get()?.mode, one.state.get()?.cameraOn])).toEqual([
    ['group', false],
    ['group', true],
  ]);
});

it('rings for a push until the ring line brings the same ring, and answers what the phone says is genuine', async () => {
  const { phone, world } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  // Deliveries now take four seconds, hence the 4.5 seconds that the dial is given below.
  world.carry = () => [4_000];
  await soon(ann.dial(BEN_ALONE, 'video'), 4_500);
  const first = ben.incoming.get();
  await pass(10_000);
  // The ring heard by push and the one from the ring line share an id, and the ring screen was
  // opened once.
  expect([ben.incoming.get()?.ringId, ben.paths]).toEqual([first?.ringId, ['/call/ringing']]);
  ann.end('hung-up');
  // The cancel needs its four seconds too before Ben's phone can fall silent.
  await pass(5_000);
  expect([ben.details(), ben.leftovers()]).toEqual([['Missed video call'], []]);
});

it.each([
  ['knows its id', { ringId: 'ring' }],
  ['does not', {}],
])('learns from the ring line who is called by a push that %s', async (_case, known) => {
  const { phone, world } = people(ANN, BEN, CEM);
  let push = (_data: unknown) => {};
  const ben = phone(BEN, {
    onPush(listener) {
      push = listener;
      return () => {};
    },
  });
  const call = { callKey: `group:${CIRCLE.id}`, mode: 'group' };
  push({ ...call, ...known, kind: 'call', roomId: CIRCLE.id, media: 'audio', from: ANN, who: 'Ann' });
  // Past the grace period given to the ring line, so the push now rings by itself. It names no
  // people, and the list is empty.
  await pass(3_500);
  expect(ben.incoming.get()).toMatchObject({ userId: ANN, people: [] });
  const named = [ANN, BEN, CEM].map((userId) => ({ userId, name: 'x' }));
  const ring = { ...call, kind: 'ring', ringId: 'ring', name: 'Ann', callKind: 'audio', to: [BEN], people: named };
  void world.relay('', ANN, `ring:${CIRCLE.id}`, 'ring', ring);
  await pass(500);
  // The ring line fills in the names and the ring id, and the one path shows that the screen
  // wasn't opened again.
  expect([ben.incoming.get(), ben.paths]).toMatchObject([{ ringId: 'ring', people: named }, ['/call/ringing']]);
  // No caller's phone stands behind this ring and nothing calls it off, so it has to run out by
  // itself.
  await pass(9_000);
  expect([ben.details(), ben.leftovers()]).toEqual([['Missed group audio call'], []]);
});

it('rings for nobody who has given up already, and whoever else takes that back', async () => {
  const { phone, world } = people(ANN, BEN, CEM);
  const ben = phone(BEN);
  const say = (by: string, ringId: string, message: object) =>
    world.relay('', by, `ring:${PAIR.id}`, 'ring', { ...message, ringId });
  const call = { callKey: `dm:${ANN}:${BEN}`, mode: 'direct', name: 'Ann', callKind: 'audio', to: [BEN], people: [] };
  void say(ANN, 'first', { kind: 'cancel' }); // it overtakes its ring
  void say(ANN, 'first', { ...call, kind: 'ring' });
  // Cem calls off a ring that is Ann's and hasn't come yet. A cancel counts together with its
  // sender, so this one must not silence Ann below.
  void say(CEM, 'second', { kind: 'cancel' });
  await pass(500);
  expect(ben.incoming.get()).toBeNull();
  void say(ANN, 'second', { ...call, kind: 'ring' });
  await pass(500);
  expect(ben.incoming.get()?.ringId).toBe('second');
});

it("answers what was pressed on the phone's own ring screen, if the phone says that it was", async () => {
  const { phone } = people(ANN, BEN);
  const [ben, ann] = [phone(BEN), phone(ANN)];
  const callKey = `dm:${ANN}:${BEN}`;
  const data = { kind: 'call', roomId: PAIR.id, callKey, mode: 'direct', media: 'audio', from: ANN, who: 'Ann' };
  await soon(ann.dial(BEN_ALONE, 'audio'));
  // One false word and one missing one. The check that follows shows that neither answers the
  // ring.
  for (const nonce of ['forged', null]) offerRingIntent({ action: 'answer', data, nonce });
  await pass(500);
  expect([ben.phase(), ben.paths]).toEqual([null, ['/call/ringing']]);
  // The data has no ring id, and still the press finds the ring that is live. The path to the call
  // then follows, and `answering` is null again.
  offerRingIntent({ action: 'answer', data, nonce: 'genuine' });
  await pass(1_000);
  expect([ben.phase(), ben.paths, ben.answering.get()]).toEqual(['connected', ['/call/ringing', '/call/audio'], null]);
});

it("takes no answer, cancel or ring in somebody else's name, and survives what makes no sense", async () => {
  const { phone, world } = people(ANN, BEN, CEM);
  const [ann, ben, cem] = [phone(ANN), phone(BEN), phone(CEM)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  const ringId = ben.incoming.get()?.ringId ?? '';
  const say = (message: object, topic = `ring:${PAIR.id}`, event = 'ring') =>
    world.relay('', CEM, topic, event, message);
  const ring = { kind: 'ring', ringId: 'r', name: 'Cem', callKind: 'audio', mode: 'group', to: [ANN, BEN], people: 7 };
  // The first four messages claim to be from Ann or Ben, though Cem sends them. The others are
  // rings with a key of a pair without Cem or of another room, with people that are none, and a
  // message with nothing in it.
  for (const message of [
    { kind: 'accept', ringId, userId: BEN },
    { kind: 'decline', ringId, userId: BEN },
    { kind: 'cancel', ringId, userId: ANN },
    { kind: 'answered', ringId, userId: ANN, by: BEN },
    { ...ring, callKey: `dm:${ANN}:${BEN}`, mode: 'direct' },
    { ...ring, callKey: 'group:elsewhere' },
    { ...ring, callKey: `group:${PAIR.id}`, to: [{}, null, 'x'.repeat(300)] },
    {},
  ]) {
    void say(message);
  }
  await pass(1_000);
  // Ann still waits for an answer and Ben still has her ring, so nothing of this has counted.
  expect([ann.phase(), ben.incoming.get()?.ringId]).toEqual(['signalling', ringId]);
  expect(cem.details()).toEqual([]);
});

it('ends the call with its room, and with the sign-out of its user', async () => {
  const { phone } = people(ANN, BEN);
  const [ann, ben] = [phone(ANN), phone(BEN)];
  await soon(ann.dial(BEN_ALONE, 'audio'));
  await soon(ben.accept(), 1_000);
  // The room of the call goes from Ben's list alone, and that ends the call for Ann as well.
  ben.allRooms.set([CIRCLE]);
  await pass(500);
  expect(phases(ann, ben)).toEqual([null, null]);
  // The room has to be back before the second call, as a ring for an unknown room isn't taken up.
  ben.allRooms.set([CIRCLE, PAIR]);
  await soon(ann.dial(BEN_ALONE, 'audio'));
  await soon(ben.accept(), 1_000);
  ben.leave();
  await pass(500);
  // The sign-out also clears what was kept of the last call, so the next user of the phone doesn't
  // see it.
  expect([phases(ann, ben), ben.last.get(), ben.lastTarget.get()]).toEqual([[null, null], null, null]);
});
