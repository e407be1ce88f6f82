/*
 * Times how long two people need to be connected after a call is answered, against a bare exchange
 * between the same two pages. In answer the app's own calls do the work: ada dials, noor's page
 * rings and accepts, and the time runs until the later of the two is connected. In exchange ada
 * listens and noor connects through bareCall. Both use the same pages, so a call has to be over on
 * both sides before the next round.
 */
import { type Browser, chromium } from 'playwright';
import { openCaller } from '../../e2e/callerPage';
import { startBackend, type Backend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { testChromiumOptions } from '../../tools/chromium.mts';
import type { BareCall } from '../pages/bareCall';
import type { Measure } from '../run';
import { signedInClient } from '../signIn';
import { soon } from '../soon';
import { byTurns } from '../timing';

declare global {
  var bareCall: BareCall;
}

const ROUNDS = 15;

async function arrive(backend: Backend, browser: Browser, name: 'ada' | 'noor') {
  const context = await browser.newContext({
    baseURL: backend.url,
    permissions: ['microphone', 'local-network-access'],
  });
  const { client, session } = await signedInClient(backend, name);
  const page = await context.newPage();
  await page.addInitScript('globalThis.__name = (made) => made'); // what runs this file marks functions with it
  return { name, id: session.user.id, client, page };
}

/** How much longer than it must it takes to be heard after answering. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ seed: true });
  const browser = await chromium.launch(testChromiumOptions());
  const [ada, noor] = [await arrive(backend, browser, 'ada'), await arrive(backend, browser, 'noor')];
  const { id } = await room(backend.db, 'friends', [ada, noor]);
  for (const person of [ada, noor]) await openCaller(backend, person, person.page, 'bench/pages/bareCall.ts');
  // The ids are sorted, so the key is the same whoever calls: ids b and a give dm:a:b.
  const callKey = `dm:${[ada.id, noor.id].toSorted().join(':')}`;
  const target = { id, name: 'Noor', toUser: noor.id, darkUntil: null };

  async function answer(): Promise<number> {
    await backend.db.query('delete from private.rates'); // nobody may call as often as this does
    await ada.page.evaluate((whom) => caller.calls.dial(whom, 'audio'), target);
    await soon(
      'the call to ring',
      noor.page.waitForFunction(() => caller.calls.incoming.get()),
    );
    const connected = () => caller.until('connected');
    // Both waits are started before noor accepts, so that neither page can become connected
    // unnoticed.
    const both = [ada.page.evaluate(connected), noor.page.evaluate(connected)];
    // The clock is read inside the page, and accept is not awaited, so began is the moment of the
    // answer. Waiting for accept would hide a part of what is measured.
    const began = await noor.page.evaluate(() => {
      void caller.calls.accept();
      return Date.now();
    });
    // The slower side counts: accepted at 1000 and connected at 1180 and 1240, the round gives 240
    // ms. The moments can be compared because both pages run on one machine's clock.
    const last = Math.max(...(await soon('both in the call', Promise.all(both))));
    await ada.page.evaluate(() => caller.calls.end('hung-up'));
    // Ada's hanging up has to reach noor's page too, or the next dial could meet a call that is
    // still ending.
    await soon(
      'the call to end',
      noor.page.evaluate(() => caller.until(null)),
    );
    return last - began;
  }

  async function exchange(): Promise<number> {
    // This is awaited, so ada is listening before noor connects. The time itself is what connect
    // returns.
    await ada.page.evaluate(([key, me]) => bareCall.listen(key, me), [callKey, ada.id] as const);
    const connected = noor.page.evaluate(([key, me]) => bareCall.connect(key, me), [callKey, noor.id] as const);
    return soon('the bare call', connected);
  }

  const [ours, theirs] = await byTurns(ROUNDS, [answer, exchange]);
  add({
    name: 'From the answer to a call until both are connected',
    ours,
    against: 'one offer and answer',
    theirs,
    unit: 'ms',
  });
  await browser.close();
  await backend.close();
};
