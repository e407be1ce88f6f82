/*
 * Plays whole evenings with several phones in one faked world, and checks what each phone shows,
 * plays and sends. Time stands still unless a test lets it pass, so delays, pushes and timeouts
 * come in a fixed order. The world keeps what was said, saved and pushed, and the tests read it to
 * see that nothing went out twice or without need. Phones must be in the phones list to be left
 * after a test, so a test that makes one through world.phone adds it by hand.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { fakeEvening, film, type Phone } from './evening.fake';

let count = 0;
const phones: Phone[] = [];

beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  // A new owner for each test, "owner 1", then "owner 2", so that data kept for the last owner
  // doesn't carry over.
  setOwner(`owner ${++count}`);
});
afterEach(() => {
  // splice empties the list while handing out its phones. They leave while the timers are still
  // fake, since those are the timers they have to clear. A phone that left during its test is told
  // to leave again here.
  for (const phone of phones.splice(0)) phone.leave();
  vi.useRealTimers();
});

/**
 * The async form also lets promises settle between the timers, which the rooms need to get from
 * one await to the next.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

/** A room in which chance plays no part, and everybody who is in it. */
async function together(names: string[], way: Partial<Parameters<typeof fakeEvening>[0]> = {}) {
  // The same "random" number each time keeps the order of events the same from run to run. A test
  // may override this and other settings through way.
  const world = fakeEvening({ random: () => 0.5, ...way });
  const come = async (name: string) => {
    const phone = world.phone(name);
    phones.push(phone);
    // Gives each phone a second to join before the next one comes, so the names are also the order
    // of arrival.
    await pass(1_000);
    return phone;
  };
  const all: Phone[] = [];
  for (const name of names) all.push(await come(name));
  // Typed as three phones so that tests can take them apart without checks. A test may only use as
  // many as it has named.
  return { world, come, all: all as [Phone, Phone, Phone] };
}

/**
 * Whole seconds, or -1 where there is no player, which can't be mistaken for a place in the film.
 */
const at = (phone: Phone) => Math.round(phone.player()?.at() ?? -1);

it('plays one film for both, and tells each what the other did', async () => {
  const { all, world } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  // Noor is here, so there is no question and no wait: the film opens for both at 0.
  ada.room.forBoth(film('Up'));
  await pass(2_000);
  expect(noor.room.notice.get()).toBe('Ada started Up');
  // A film for both is loaded but not playing until somebody presses play.
  expect([noor.player()?.plays(), world.sessions.get('room')?.paused]).toEqual([false, true]);
  noor.room.toggle();
  await pass(10_000);
  expect(ada.room.notice.get()).toBe('Noor pressed play');
  // The fallbacks differ, 0 and 9, so two missing players would give 9 and fail.
  expect(Math.abs((ada.player()?.at() ?? 0) - (noor.player()?.at() ?? 9))).toBeLessThan(1);
  ada.player()?.drag(600);
  await pass(5_000);
  // 600 seconds is 10:00. The last digit is left open, because the film plays on while the skip
  // travels.
  expect(noor.room.notice.get()).toMatch(/^Ada skipped to 10:0/);
  // One drag is one message. Noor's player following along must not be sent back as a skip of its
  // own.
  expect(world.said.filter(({ kind }) => kind === 'pause' || kind === 'seek')).toHaveLength(1);
  noor.player()?.press();
  await pass(2_000);
  expect(ada.room.notice.get()).toMatch(/^Noor paused at 10:0/);
  expect(noor.room.notice.get()).toBe(null); // Ada's skip is no news any more
  expect(ada.player()?.plays()).toBe(false);
});

it('agrees on playing and pausing alone when the film is a live stream', async () => {
  // An endless duration is what makes this a live stream for the player.
  const { all, world } = await together(['Ada', 'Noor'], { player: { duration: Infinity } });
  const [ada, noor] = all;
  ada.room.forBoth(film('News'));
  await pass(2_000);
  noor.room.toggle();
  await pass(60_000);
  ada.room.skip(10);
  await pass(2_000);
  noor.player()?.press();
  await pass(30_000);
  // The skip of 10 leaves no trace: of these kinds only Noor's play and pause were sent. Loads and
  // greetings are filtered out.
  expect(world.said.flatMap(({ kind }) => (/play|pause|seek/.test(kind) ? [kind] : []))).toEqual(['play', 'pause']);
  expect(all.map((phone) => phone.player()?.plays())).toEqual([false, false]);
  // No place is named, unlike the "paused at" of a film with an end.
  expect(ada.room.notice.get()).toBe('Noor paused');
});

it('goes on saying who has paused the film when they have gone', async () => {
  const { all } = await together(['Ada', 'Noor', 'Sam']);
  const [ada, noor, sam] = all;
  ada.room.forBoth(film('Up'));
  await pass(2_000);
  noor.room.toggle();
  await pass(10_000);
  noor.room.toggle();
  await pass(1_000);
  noor.leave();
  await pass(90_000); // somebody else leads by then
  // Both who stayed must still name Noor, who left a minute and a half ago.
  for (const { room } of [ada, sam]) expect(room.notice.get()).toMatch(/^Noor paused at/);
});

it('tells nobody who comes back that the film which goes on was started', async () => {
  const late: number[] = [];
  // Each delay is taken from the front of the list, and is 50 ms once the list is empty. A test
  // can so slow down chosen messages.
  const { all, world } = await together(['Ada', 'Noor'], { delay: () => late.shift() ?? 50 });
  all[0].room.forBoth(film('Up'));
  await pass(5_000);
  all[1].leave();
  await pass(60_000);
  world.isHeard = true;
  // The first delay is short and the nine after it take a second, which puts the two sources in
  // the order that matters here.
  late.push(50, ...Array.from({ length: 9 }, () => 1_000)); // Ada's word is here before the backend's
  const back = world.phone('Noor');
  // Whatever is sent from here on takes the usual 50 ms again.
  late.length = 0;
  phones.push(back);
  await pass(500);
  // The film is open, but with no notice that Ada started it, since it was already running before
  // Noor came back.
  expect([back.room.opened.get()?.item.title, back.room.notice.get()]).toEqual(['Up', null]);

  back.leave();
  await pass(60_000);
  world.isHeard = false;
  world.isCut = true; // as it may be just after a call
  const again = world.phone('Noor');
  phones.push(again);
  await pass(60);
  // The line comes back 60 ms after the room began, so its first attempts fall into the gap.
  world.isCut = false;
  await pass(500);
  expect([again.room.opened.get()?.item.title, again.room.notice.get()]).toEqual(['Up', null]);
});

it("reads again what there is once the couple's lock is open", async () => {
  const { all } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  noor.leave();
  await pass(60_000);
  ada.room.forBoth(film('Up'));
  await pass(10_000);
  // Starts the same room again instead of making a new phone, so its stores are the ones from
  // before. The new leave replaces the old one, and that is what gets called after the test.
  phones.push({ ...noor, leave: noor.room.start() });
  await pass(5_000);
  expect(noor.room.opened.get()?.item.title).toBe('Up');
  expect(noor.room.history.get()).toHaveLength(1);
});

it('says at once that somebody is here whom the banner has brought', async () => {
  const { all, come, world } = await together(['Ada']);
  all[0].room.forBoth(film('Up'));
  await pass(5_000);
  // Five seconds is longer than the four that the question lasts, so the film has started without
  // anybody else.
  expect(all[0].room.away.get()).not.toBeNull();
  world.isHeard = true;
  await come('Noor');
  // The second that passes in come is all the time there is to notice Noor.
  expect(all[0].room.away.get()).toBeNull();
});

it('goes on for both when a phone pauses its player because somebody begins to talk', async () => {
  const { all, world } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  ada.room.forBoth(film('Up'));
  await pass(2_000);
  noor.room.toggle();
  await pass(10_000);
  // Not awaited, because the talk can only go on while the test lets time pass.
  void ada.beginTalk();
  await pass(8_000);
  expect([ada.player()?.plays(), noor.player()?.plays()]).toEqual([true, true]);
  // The phone's own pause must stay on the phone. If it were sent, Noor's film would stop as well.
  expect(world.said.filter(({ kind }) => kind === 'pause')).toEqual([]);
  expect(Math.abs((ada.player()?.at() ?? 0) - (noor.player()?.at() ?? 9))).toBeLessThan(1);
});

const until = async (isSo: () => boolean) => {
  // Goes on in steps of 50 ms with no limit, so the condition has to come true at some point.
  while (!isSo()) await pass(50);
};

it('believes whoever presses play in a player that has just come, and no page that plays by itself', async () => {
  const { all, world } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  // pick goes past the question whether anyone is here, and leaves the film paused.
  ada.room.pick(film('Up'), true);
  await until(noor.room.ready.get);
  // The player says that it plays although nobody pressed anything. No play may go out to the room
  // for that.
  ada.room.playerEvents.onState('playing', 0, true);
  await pass(5_000);
  expect(world.said.filter(({ kind }) => kind === 'play')).toEqual([]);
  ada.room.pick(film('Down'), true);
  await until(() => noor.room.opened.get()?.item.title === 'Down' && noor.room.ready.get());
  // The same moment in a fresh player, but this time with a real press, which must start the film
  // for both.
  noor.player()?.press();
  await pass(4_000);
  expect(all.map((phone) => phone.player()?.plays())).toEqual([true, true]);
});

// One name sorts before Noor and the other after it, so the outcome can't rest on the order of the
// names.
it.each(['Ada', 'Zoe'])('lets %s start the film before she has heard of whoever is there', async (name) => {
  const { all, world, come } = await together(['Noor'], { delay: () => 500 });
  const [noor] = all;
  // Two films, a play and a pause give the room some history, so the guest comes in well behind
  // its latest version.
  for (const each of ['Up', 'Down']) {
    noor.room.pick(film(each), true);
    await pass(3_000);
  }
  noor.room.toggle();
  await pass(5_000);
  noor.room.toggle();
  await pass(1_000);
  // Made without come, whose extra second would let the guest hear from Noor before pressing.
  const guest = world.phone(name);
  phones.push(guest);
  await until(guest.room.ready.get);
  guest.room.toggle();
  await pass(5_000);
  expect([noor, guest].map((phone) => phone.player()?.plays())).toEqual([true, true]);
  expect(Math.abs(at(noor) - at(guest))).toBeLessThanOrEqual(1);

  const sam = await come('Sam'); // who has a film of his own in mind
  sam.room.pick(film('Out'), true);
  await pass(5_000);
  // A newcomer's own choice must win as well, for the two who were already watching and not just
  // for Sam.
  expect([noor, guest, sam].map(({ room }) => room.opened.get()?.item.title)).toEqual(['Out', 'Out', 'Out']);
});

it('starts the new film for all, also when play is pressed before the backend knows it', async () => {
  // At 900 ms a message, the player can be ready before the backend has the new film.
  const { all } = await together(['Ada', 'Noor'], { delay: () => 900 });
  const [ada, noor] = all;
  ada.room.pick(film('Up'), true);
  await pass(3_000);
  ada.room.pick(film('Down'), true);
  await until(ada.room.ready.get);
  // Pressed at the first moment the player allows. The press has to be held back until the film is
  // announced, or Noor's phone would apply it to Up.
  ada.room.toggle();
  await pass(6_000);
  expect(noor.room.opened.get()?.item.title).toBe('Down');
  expect(all.map((phone) => phone.player()?.plays())).toEqual([true, true]);
});

it('adds up skips that come while the player still tells where it was', async () => {
  const { all } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  ada.room.pick(film('Up'), true);
  await pass(1_000);
  ada.room.toggle();
  await pass(5_000);
  const before = at(ada);
  for (let skips = 0; skips < 4; skips++) {
    ada.room.skip(10);
    // The player still reports the place from before the skip. If the next skip counted from
    // there, four would end at 10 seconds on and not at 40: from 5 it must go 15, 25, 35, 45.
    ada.room.playerEvents.onTime(before, 3_000);
  }
  await pass(3_000);
  // Above 40, not equal to it, because the film has also played for a while since.
  expect(Math.min(at(ada), at(noor))).toBeGreaterThan(before + 40);
});

it('adds up skips that come just before the player says that it plays from the last one', async () => {
  const { all } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  ada.room.pick(film('Up'), true);
  await pass(1_000);
  ada.room.toggle();
  await pass(5_000);
  const before = at(noor);
  for (let skips = 0; skips < 4; skips++) {
    // Skips on the phone that didn't start the film, so following and deciding have to work
    // together.
    noor.room.skip(10);
    await pass(310); // it loads for 300 ms, and its word takes 30
  }
  await pass(3_000);
  expect(Math.min(at(ada), at(noor))).toBeGreaterThan(before + 40);
});

it('lets nobody stop it who may not control, and says so', async () => {
  const { all, world } = await together(['Ada', 'Noor', 'Sam'], { circle: 'Evening' });
  const [ada, noor, sam] = all;
  world.viewersOnly.add('Sam');
  await pass(31_000);
  ada.room.pick(film('Up'), true);
  await pass(2_000);
  ada.room.toggle();
  await pass(5_000);
  const before = world.said.filter(({ by }) => by === 'Sam').length;
  sam.player()?.press();
  await pass(8_000);
  // Sam's own player plays again too: the press is undone there and changes nothing for the
  // others.
  expect([ada, noor, sam].map((phone) => phone.player()?.plays())).toEqual([true, true, true]);
  expect(world.said.filter(({ by, kind }) => by === 'Sam' && kind !== 'here').length).toBe(0);
  // Shows that Sam's messages are seen at all. Without this, the empty list above could come from
  // a name that never matches.
  expect(before).toBeGreaterThan(0);
});

it('leaves the room playing when one of them goes, and keeps where they were', async () => {
  const { all, world, come } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  ada.room.pick(film('Up'), true);
  await pass(1_000);
  ada.room.toggle();
  await pass(40_000);
  ada.leave();
  await pass(1_000);
  // Her leaving must not store a pause, for Noor is still watching.
  expect(world.sessions.get('room')?.paused).toBe(false);
  // Entries are kept by user and item, so this is Ada's own place after about 40 seconds of
  // playing.
  expect(world.entries.get('Ada yt:Up_________')?.position).toBeGreaterThan(35);
  const back = await come('Ada');
  await pass(12_000);
  // She is brought to where Noor is by now, not to the place she left at.
  expect(Math.abs(at(back) - at(noor))).toBeLessThanOrEqual(1);
  back.room.toggle(); // what she decides counts, though her room has begun anew
  await pass(1_000);
  expect(noor.player()?.plays()).toBe(false);
});

it('keeps nothing for somebody who only looked, and lets a camera take the stage for a while', async () => {
  const { all, world, come } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  // Noor goes before any film is open, so whatever is kept under that name could only come from
  // the later visit.
  noor.leave();
  ada.room.pick(film('Up'), true);
  await pass(1_000);
  ada.room.toggle();
  await pass(60_000);
  ada.takeAway();
  await pass(5_000);
  ada.bring();
  await pass(5_000);
  // The place from before the player was taken away has survived. Starting over would give no more
  // than a few seconds.
  expect(at(ada)).toBeGreaterThanOrEqual(60);
  ada.room.toggle();
  await pass(1_000);
  const guest = await come('Noor');
  await pass(20_000);
  // The film is paused, so nothing moves and the two places can be compared exactly.
  expect(at(guest)).toBe(at(ada));
  guest.leave();
  await pass(1_000);
  // Twenty seconds in front of a paused film leave no entry for the guest.
  expect([...world.entries.keys()]).toEqual(['Ada yt:Up_________']);
});

it('ends together, once, and begins anew from there', async () => {
  const { all, world } = await together(['Ada', 'Noor'], { player: { duration: 30 } });
  const [ada, noor] = all;
  ada.room.pick(film('Up'), true);
  await pass(1_000);
  ada.room.toggle();
  // Twice the length of the film, so both players have long reached the end.
  await pass(60_000);
  const ends = all.map(({ room, player }) => [room.notice.get(), room.playing.get(), player()?.at()]);
  expect(ends).toEqual([1, 2].map(() => ['You finished it together.', false, 30]));
  // Only the play that began it. A player that stops at its end must not be taken for somebody who
  // paused.
  expect(world.said.filter(({ kind }) => kind === 'play' || kind === 'pause')).toHaveLength(1);
  noor.room.toggle();
  await pass(5_000);
  expect([ada, noor].map((phone) => phone.player()?.plays())).toEqual([true, true]);
  // Five seconds after the press the place is small, so it began at 0 and not at the end.
  expect(at(ada)).toBeLessThan(7);
});

it('asks who is here, starts all the same, and sends one push', async () => {
  const { all, world, come } = await together(['Ada']);
  const [ada] = all;
  // Noor belongs to the room but has no phone in it, so there is somebody to send a push to.
  world.members.push('Noor');
  ada.room.forBoth(film('Up'));
  expect(ada.room.asking.get()).toBe(true);
  // Exactly as long as the question lasts; its timer is due at this moment.
  await pass(4_000);
  expect([ada.room.asking.get(), ada.room.away.get()]).toEqual([false, film('Up')]);
  // Not awaited yet, as the push needs time to pass. This call has to join the push under way and
  // not send a second.
  const waiting = ada.room.waitForThem(); // while the push is on its way
  await pass(5_000);
  await waiting;
  // The wording stands for a push that reached somebody; with a count of 0 other words would be
  // chosen.
  expect([world.wakes, ada.room.waited.get()]).toEqual([1, expect.stringMatching(/^We let/)]);
  ada.room.forBoth(film('Down'));
  await pass(9_000);
  // The second film opens, but the push for the first was so recent that no other goes out.
  expect([world.wakes, ada.room.opened.get()?.item.title]).toEqual([1, 'Down']);
  const noor = await come('Noor');
  await pass(2_000);
  expect(ada.room.notice.get()).toBe("Noor is here. Press play when you're ready.");
  expect(noor.room.opened.get()?.item.title).toBe('Down');
  ada.room.forBoth(film('Up'));
  // Noor is here now, so the film starts without a question.
  expect(ada.room.asking.get()).toBe(false);
});

it('offers to go on where one stopped, and moves a film between the two ways to watch', async () => {
  const { all, world } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  ada.room.pick(film('Up'), false);
  await pass(45_000);
  // A film watched alone must not load or move anything on Noor's phone.
  expect(world.said.filter(({ kind }) => kind === 'load' || kind === 'tick')).toEqual([]);
  expect(noor.room.here.get()[0]?.alone).toMatchObject({ title: 'Up' });
  // Keeps the promise and lets time pass before awaiting it. Awaited at once, it would hang,
  // because the save waits for the fake clock.
  const switching = ada.room.chooseWith(true);
  await pass(1_000);
  await switching;
  // 45 seconds have passed, and the place is saved before the switch. An older save or none would
  // offer less.
  expect(ada.room.resumeOffer.get()?.at).toBeGreaterThan(40); // which was kept just now
  ada.room.resume(false);
  await pass(2_000);
  // Brought to the room, the film waits at its place for a press, although it was playing alone.
  expect([noor.room.opened.get()?.item.title, ada.player()?.plays()]).toEqual(['Up', false]);

  const alone = noor.room.chooseWith(false);
  await pass(1_000);
  await alone;
  ada.room.pick(film('Down'), true);
  await pass(1_000);
  // Noor watches alone by now, so Ada's film is only offered there and doesn't replace what is
  // open.
  expect(noor.room.loadOffer.get()).toMatchObject({ name: 'Ada', item: { title: 'Down' } });
  noor.room.joinThem();
  await pass(1_000);
  expect([noor.room.mode.get(), noor.room.opened.get()?.item.title]).toEqual(['together', 'Down']);
});

it('loads no page that somebody else has opened before the user agrees, wherever they take it', async () => {
  const { all } = await together(['Ada', 'Noor']);
  const [ada, noor] = all;
  ada.room.pick({ source: 'page', videoId: null, url: 'https://films.example/up', title: 'Up' }, true);
  await pass(1_000);
  const shown = () => all.map(({ room }) => room.opened.get()?.show);
  // Ada chose the page and sees it. Noor is first asked about the site, named by its host.
  expect(shown()).toMatchObject([{ kind: 'page' }, { kind: 'consent', site: 'films.example' }]);
  const switching = noor.room.chooseWith(false);
  await pass(1_000);
  await switching;
  // Going alone begins the film anew through pick, as if Noor had chosen it. The question must not
  // get lost on the way.
  expect([noor.room.mode.get(), shown()[1]?.kind]).toEqual(['alone', 'consent']);
  noor.room.openPage();
  expect(shown()[1]?.kind).toBe('page');
});

it('says that one is offline rather than that this is the wrong room', async () => {
  const { all, world } = await together(['Ada']);
  const [ada] = all;
  // Fails just once, so the second film meets the cut line and not this error.
  vi.spyOn(ada.calls, 'saveSession').mockRejectedValueOnce(new Error('Something else'));
  ada.room.pick(film('Up'), true);
  await pass(500);
  expect(ada.room.error.get()).toBe('Watching together only works in a couples room.');
  world.isCut = true;
  ada.room.pick(film('Down'), true);
  await pass(500);
  expect(ada.room.error.get()).toMatch(/^You're offline/);
  // The film is open although the room couldn't be told, since it opens on the phone before
  // anything is sent.
  expect(ada.room.opened.get()?.item.title).toBe('Down');
});

it('fills an entry once, also when the backend keeps nothing of it', async () => {
  const { all, world } = await together(['Ada']);
  const [ada] = all;
  const fills = vi.spyOn(ada.calls, 'fillDetails');
  vi.spyOn(ada.calls, 'describeItem').mockResolvedValue({ title: 'Up', thumbnail: 'https://x', sourceName: 'Films' });
  // Without a title the entry counts as incomplete, which is what sets off the filling.
  const item = { ...film('Up'), title: null };
  const bare = { thumbnail: null, sourceName: null, position: 5, duration: 9, together: true, finished: false };
  const times = { updatedAt: 1, togetherAt: 1, aloneAt: null };
  world.entries.set('1', { id: '1', userId: 'Ada', item, ...bare, ...times });
  // Each reload finds the entry as bare as before, so without a memory of its own the room would
  // fill it three times.
  for (let n = 0; n < 3; n++) {
    void ada.room.reloadHistory();
    await pass(1_000);
  }
  expect(fills).toHaveBeenCalledTimes(1);
  // The title that was looked up is used on this phone even though the stored entry still has
  // none.
  expect(ada.room.titleOf(item)).toBe('Up');
});
