/*
 * Plays whole evenings with two or three fake phones and checks that they end with the same film,
 * at nearly the same place, all playing or all paused. `evening` draws what people do from a seed,
 * lets fake time pass, and has `look` read what was said meanwhile for decisions that nobody
 * pressed for. At the end it gives the phones time to settle and compares their players. It
 * answers a list of oddities, which the tests expect to be empty.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { seededRandom } from '@/seededRandom';
import { fakeEvening, film, type Phone } from './evening.fake';

const NAMES = ['Ada', 'Noor', 'Sam'];
const EVENINGS = Number(process.env.EVENINGS) || 100;

/** A press in a player that loads is told once it has. */
const SLOW_MS = 9_000;

beforeEach(() => void vi.useFakeTimers({ now: 1_800_000_000_000 }));
afterEach(() => void vi.useRealTimers());

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

/** People come, press, drag, start another film, look away, leave and return, as chance has it. Answers what is odd afterwards. */
async function evening(seed: number, count: number): Promise<string[]> {
  // Evenings start 10,000 seconds apart, far longer than one lasts, so a time left over from the
  // evening before lies well in the past.
  vi.setSystemTime(1_800_000_000_000 + seed * 10_000_000);
  setOwner(`evening ${seed}`);
  // People, network and players draw from this one source, so a seed repeats its evening exactly.
  // One draw more or less, here or in the fakes, changes everything after it for that seed.
  const random = seededRandom(seed);
  const below = (most: number) => Math.floor(random() * most);
  const refusesRates = random() < 0.3;
  const world = fakeEvening({
    random,
    // Multiplying two draws makes short delays common and long ones rare: 0.5 twice gives 320 ms,
    // and the longest stay below 1,220 ms.
    delay: () => 20 + random() * random() * 1_200,
    lost: 0.03,
    doubled: 0.03,
    circle: count > 2 ? 'Evening' : null,
    player: { loadMs: [100, 400, 1_500][below(3)], adverts: [0, 0, 0.3][below(3)], refusesRates },
  });
  /** A player with one speed skips, and only when it is worth the interruption: two may be so far apart. */
  if (count > 2 && random() < 0.3) world.viewersOnly.add('Sam');
  const tolerance = refusesRates ? 1.5 : 1;
  const log: string[] = [];
  const started = Date.now();
  const note = (text: string) => log.push(`${((Date.now() - started) / 1000).toFixed(1)} ${text}`);
  const phones = new Map<string, Phone>();
  const pressed = new Map<string, number>();
  const away = new Set<string>();
  const come = (name: string) => {
    note(`${name} comes`);
    phones.set(name, world.phone(name));
  };
  const press = (name: string, what: string, work: () => void) => {
    note(`${name} ${what}`);
    // Noted before the work, because the room may speak while it is being pressed.
    pressed.set(name, Date.now());
    work();
  };

  for (const name of NAMES.slice(0, count)) {
    come(name);
    await pass(below(15_000));
  }
  // This is Ada, who may always control; only Sam is ever made a viewer.
  const [first] = phones.values();
  first?.room.pick(film('Up'), true);
  await pass(3_000);

  const odd: string[] = [];
  let heard = 0;
  function look() {
    for (const event of world.said.slice(heard)) {
      if (event.kind === 'tick' || event.kind === 'here') continue;
      note(`  ${event.by} says ${JSON.stringify(event)}`);
      if (event.kind === 'load') continue;
      // Counts from the speaker's last press to this look, not to the moment of speaking. Somebody
      // who has never pressed gets the whole time since 1970, and so is odd as soon as they decide
      // anything.
      const since = Date.now() - (pressed.get(event.by) ?? 0);
      if (world.viewersOnly.has(event.by)) odd.push(`${event.by} moved the others`);
      if (since > SLOW_MS) odd.push(`${event.by} decided without a press: ${event.kind}`);
    }
    heard = world.said.length;
  }

  const steps = 5 + below(20);
  for (let step = 0; step < steps; step++) {
    const name = NAMES[below(count)] ?? '';
    const phone = phones.get(name);
    const what = below(12);
    if (!phone) {
      come(name);
      // Half of those who return do nothing yet, and the next step follows without a wait. The
      // others press once their player is ready, or after three seconds even if it isn't.
      if (random() < 0.5) continue;
      for (let ms = 0; ms < 3_000 && !phones.get(name)?.room.ready.get(); ms += 50) await pass(50);
      // some press before they have heard of the others
      press(name, 'presses at once', () => phones.get(name)?.player()?.press());
    } else if (away.has(name)) {
      away.delete(name);
      note(`${name} looks back`);
      phone.lookAway(false);
    } else if (what < 4) press(name, 'toggles', phone.room.toggle);
    else if (what < 6) press(name, 'skips', () => phone.room.skip(random() < 0.5 ? -10 : 10));
    else if (what === 6) press(name, 'presses in the player', () => phone.player()?.press());
    else if (what < 9) press(name, 'drags', () => phone.player()?.drag(below(2_000), 50 + below(1_000)));
    else if (what === 9) {
      away.add(name);
      note(`${name} looks away`);
      phone.lookAway(true);
    } else if (what === 10) {
      note(`${name} leaves`);
      phone.leave();
      phones.delete(name);
    } else if (random() < 0.5) press(name, 'syncs', phone.room.resync);
    else if (!world.viewersOnly.has(name)) {
      press(name, 'starts a film', () => {
        phone.room.pick(film(random() < 0.5 ? 'Up' : 'Down'), true);
        phone.room.resume(random() < 0.5);
      });
    }
    // Three in ten waits are shorter than a second, so that presses cross with events still on
    // their way.
    const wait = random() < 0.3 ? below(1_000) : below(20_000);
    for (let ms = 0; ms < wait; ms += 1_000) {
      await pass(Math.min(1_000, wait - ms));
      look();
    }
  }
  for (const name of away) phones.get(name)?.lookAway(false);
  // Looking goes on while things settle: nobody presses any more, so a play, pause or seek said
  // late in this minute is odd.
  for (let second = 0; second < 60; second++) {
    await pass(1_000);
    look();
  }
  // an advert or a slow start at the very end costs its owner a moment
  for (let second = 0; second < 30 && [...phones.values()].some((phone) => phone.player()?.isBusy()); second++)
    await pass(1_000);
  await pass(6_000);

  const ends = Array.from(phones.values(), ({ me, room, player }) => ({
    me,
    film: room.opened.get()?.item.title,
    plays: player()?.plays(),
    at: player()?.at() ?? -1,
  }));
  // Everybody is measured against the first phone. With a tolerance of 1, places 100 and 100.8
  // agree, while 101.2 is odd; with 1.5 it passes too.
  for (const end of ends) {
    const other = ends[0];
    if (!other) continue;
    if (end.film !== other.film) odd.push(`${end.me} watches ${end.film}, ${other.me} ${other.film}`);
    if (end.plays !== other.plays) odd.push(`${end.me} plays: ${end.plays}, ${other.me}: ${other.plays}`);
    if (Math.abs(end.at - other.at) > tolerance) odd.push(`${end.me} is at ${end.at}, ${other.me} at ${other.at}`);
  }
  // Comes after the places were read, and before the next evening, which shares these fake timers
  // and would otherwise run with the old rooms in it.
  for (const phone of phones.values()) phone.leave();
  if (odd.length > 0 && process.env.EVENING) console.log(log.join('\n'), ends);
  return odd;
}

it.each([2, 3])(
  'ends at one place on all phones, whatever %d people and their players do',
  async (count) => {
    const odd: string[] = [];
    const only = Number(process.env.EVENING);
    // `EVENING=7` plays just the seventh and prints its log if it is odd. Without it, the seeds
    // run from 1 to `EVENINGS`.
    for (let seed = only || 1; seed <= (only || EVENINGS); seed++) {
      for (const what of await evening(seed, count)) odd.push(`evening ${seed}: ${what}`);
    }
    expect(odd).toEqual([]);
  },
  120_000,
);

// The case in the name comes about through the draws of this very seed. When the order of draws
// changes, another seed has to be found for it.
it('takes whoever only watches along, also once nobody is left who told them last', async () => {
  expect(await evening(1_360, 3)).toEqual([]);
});
