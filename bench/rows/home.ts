/*
 * Measures how quickly the home tab follows a change and how it starts with no network behind it.
 * The first figure comes from a page of its own. The others share one seeded backend and two
 * signed-in browser pages: Ada's page sends a feeling, Noor's page waits for it, and a plain
 * database write with its broadcast gives the time to compare with. The starts come last and use
 * Ada's page again, so each step must leave that page on home for the next.
 */
import { chromium, type Page } from 'playwright';
import { type Backend, startBackend } from '../../local/backend';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import { measuredInPage } from '../page';
import type { Measure } from '../run';
import { signedInClient, signIn } from '../signIn';
import { soon } from '../soon';
import { byTurns } from '../timing';

const ROUNDS = 9;
/** By then home has read what several rooms have told it, and reads the next change at once. */
const PACE_MS = 4_700;
const STARTS = 5;

/** The home tab is open for long, and each of the others changes now and then. */
export const measure: Measure = async (add) => {
  const { twelve, two } = await measuredInPage<{ twelve: number; two: number }>('home');
  add({
    name: 'Drawing the home tab again when one member of twelve changed',
    ours: twelve,
    against: 'of two',
    theirs: two,
    unit: 'components',
  });

  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  // Each page gets a browser context of its own, so the two sign-ins don't share storage and both
  // people stay signed in side by side.
  const open = async (name: 'ada' | 'noor') => {
    const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
    await signIn(page, backend.url, name);
    return page;
  };
  const [ada, noor] = [await open('ada'), await open('noor')];
  const write = await bareWrite(backend);
  let told = 0;
  // The two words alternate, so each press changes something, and the wait on Noor's page can't be
  // met by the card that the previous round left.
  const tell = () => tellFeeling(ada, noor, told++ % 2 === 0 ? 'excited' : 'sensitive');
  const [theirs, ours] = await byTurns(ROUNDS, [write, tell]);
  const against = 'the bare write and its signal';
  add({ name: 'A feeling, until the other one sees it', ours, against, theirs, unit: 'ms' });
  const [answered, silent] = await byTurns(STARTS, [() => startAgain(ada, true), () => startAgain(ada, false)]);
  add({
    name: 'Home with its people, on a network that answers nothing',
    ours: silent,
    against: 'on a good one',
    theirs: answered,
    unit: 'ms',
  });
  await browser.close();
  await backend.close();
};

/** Milliseconds from a new start of the app until home shows a member. The backend answers, or nothing does. */
async function startAgain(page: Page, isAnswered: boolean): Promise<number> {
  // The init script runs in each new document before the app's own scripts, so the app starts with
  // this fetch already in place.
  const silence = await page.addInitScript((isSilent) => {
    const { fetch } = globalThis;
    const isAsked = (to: RequestInfo | URL) => /\/(auth|rest|storage|functions)\/v1\//.test(String(to));
    // A promise that never settles is neither an answer nor an error. A request for /rest/v1/
    // hangs, while other paths still go through, so the app itself can load.
    globalThis.fetch = (to, init) => (isSilent && isAsked(to) ? new Promise(() => {}) : fetch(to, init));
  }, !isAnswered);
  await page.goto(new URL('/sky', page.url()).href, { waitUntil: 'commit' });
  // The selector gives null until the card is there, which keeps the wait going. After that,
  // performance.now() counts from the start of this navigation, so no clock outside the page is
  // needed.
  const seen = page.waitForFunction(
    () => document.querySelector('[role=button][aria-label^="Noor, "]') && performance.now(),
  );
  const shown = await soon(`Noor on home, ${isAnswered ? 'answered' : 'with no answer'}`, seen);
  // Init scripts add up on a page. Left in place, a silent one would also mute the answered starts
  // that follow.
  await silence.dispose();
  return Number(await shown.jsonValue());
}

/** Milliseconds from the press on one phone to the card on the other. */
async function tellFeeling(from: Page, to: Page, feeling: string): Promise<number> {
  await to.waitForTimeout(PACE_MS);
  await from.getByRole('button', { name: 'You. Set your feeling.' }).click();
  await from.getByRole('radio', { name: feeling }).click();
  // The watch is set before the press and awaited after it, so a card that changes quickly isn't
  // noticed late.
  const shown = to.waitForFunction(
    (word) => document.querySelector(`[role=button][aria-label^="Ada, ${word}"]`) && Date.now(),
    feeling,
  );
  // The clock is read inside the page right before the click, which leaves out the way from the
  // test to the browser. It is Date.now() because the two pages count performance.now() from
  // different starts.
  const began = await from.getByRole('button', { name: 'Set feeling' }).evaluate((button: HTMLElement) => {
    const now = Date.now();
    button.click();
    return now;
  });
  const ended = Number(await (await soon(`Ada, ${feeling}, on Noor's home`, shown)).jsonValue());
  // The next round looks for the feeling button on home, so the sender has to be back there first.
  await from.waitForURL('**/sky');
  return ended - began;
}

/** Writes Ada's presence to each of her rooms, and waits until Noor is told. */
async function bareWrite(backend: Backend): Promise<() => Promise<number>> {
  const [ada, noor] = await Promise.all(
    (['ada', 'noor'] as const).map(async (name) => {
      const { client, session } = await signedInClient(backend, name);
      await client.realtime.setAuth();
      return { client, id: session.user.id };
    }),
  );
  if (!ada || !noor) throw new Error('Nobody is signed in');
  const { data: memberships } = await ada.client
    .from('memberships')
    .select('id, constellation_id, room_kind')
    .eq('user_id', ada.id);
  const circle = memberships?.find(({ room_kind: kind }) => kind === 'friends');
  let told = () => {};
  const topic = `beacon:${circle?.constellation_id}@${noor.id}`;
  const channel = noor.client.channel(topic, { config: { private: true } });
  // The arrow looks up told at each signal. Passing told itself would bind the empty function for
  // good, and no later write would see its signal.
  channel.on('broadcast', { event: 'beacon_changed' }, () => told());
  const joined = new Promise<void>((done) => channel.subscribe((status) => status === 'SUBSCRIBED' && done()));
  await soon('the line to Noor', joined);
  let written = 0;
  return async () => {
    // The promise stands before the write, since the broadcast may arrive before the upsert has
    // answered.
    const signal = new Promise<void>((done) => (told = done));
    const began = performance.now();
    const captured_at = new Date().toISOString();
    const glow = written++ % 2 === 0 ? 'wired' : 'low'; // nobody is told of what stays as it was
    const rows = memberships?.map(({ id }) => ({ member_id: id, glow, captured_at })) ?? [];
    await ada.client.from('beacons').upsert(rows, { onConflict: 'member_id' });
    await soon("the signal of Ada's presence", signal);
    return performance.now() - began;
  };
}
