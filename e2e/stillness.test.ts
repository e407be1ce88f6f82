/*
 * Measures whether buttons, links and fields shift while the answers for a screen come late.
 * `watchControls` has each page note the controls that moved, and the test fills the rooms with
 * things to show, slows the requests, opens the screens one by one and expects no notes. All
 * screens but one are visited at full speed beforehand, so the slow round begins with whatever
 * those visits left on the phone.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

/**
 * Most requests wait 600 ms and those for messages 900, both far beyond the 100 ms after which a
 * control counts as standing.
 */
const LATENCY_MS = 600;

/** Notes how far each control has moved, by its name, once it has stood long enough for a finger to be on its way. */
const watchControls = (page: Page) =>
  page.addInitScript(() => {
    // Kept by name and not by element, as a control may be drawn anew between two looks.
    const stood = new Map<string, { box: DOMRect; since: number }>();
    const moved: Record<string, number> = {};
    Object.assign(globalThis, { moved });
    function look() {
      const seen = new Map<string, DOMRect | null>();
      for (const control of document.querySelectorAll(
        'button, a, input, textarea, [role=button], [role=tab], [role=link]',
      )) {
        const box = control.getBoundingClientRect();
        const onTop = document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
        const name = control.getAttribute('aria-label') ?? control.textContent;
        // A control counts only if the middle of its box shows the control itself or something in
        // it, which leaves out what is covered or off the screen. Asking `has` keeps a name at
        // null for a third control as well.
        if (control.contains(onTop)) seen.set(name, seen.has(name) ? null : box); // two of one name can't be told apart
      }
      for (const [name, box] of seen) {
        const before = stood.get(name);
        // The larger of the two distances counts, not their sum: 6 px across and 7 px down give 7,
        // which is within the limit of 8.
        const way = box && before ? Math.max(Math.abs(box.x - before.box.x), Math.abs(box.y - before.box.y)) : 0;
        // One that stood at y 200 for 300 ms and is now at 240 is noted with 40. Had it stood for
        // only 50 ms, the new place would be taken and its time begun again. Shifts of up to 8 px
        // leave the old place as it is, so a slow drift adds up.
        if (way > 8 && before && performance.now() - before.since > 100) moved[name] = Math.round(way);
        else if (box && (!before || way > 8)) stood.set(name, { box, since: performance.now() });
      }
    }
    setInterval(look, 30);
  });

it('moves nothing that one might be about to press when answers come late', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = [await ada.register(), await noor.register()];
  const us = await room(backend.db, 'couple', [{ id: from }, { id: to }]);
  const circle = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  const chat = await room(backend.db, 'direct', [{ id: from }, { id: to }]);
  const unopened = await room(backend.db, 'friends', [{ id: to }, { id: from }]); // whose calls she may cancel
  await backend.db.query(
    `insert into couple_memories (constellation_id, author, kind, title, happened_on)
     values ($1, $2, 'note', 'The lake', current_date - interval '1 year')`,
    [us.id, from],
  );
  await backend.db.query(
    `with moment as (
       insert into sparks (constellation_id, author_member, kind, body, expires_at)
       values ($1, $2, 'text', 'It was warm', now() + interval '1 day') returning id
     ) insert into private.spark_recipients select id, $3 from moment`,
    [circle.id, circle.member[from], circle.member[to]],
  );
  const silent = `insert into beacons (member_id, captured_at) values ($1, now() - interval '3 hours')`;
  await backend.db.query(silent, [circle.member[from]]); // of which home tells above all else
  for (const { id } of [circle, chat, unopened]) {
    const plan = { constellation_id: id, created_by: from, kind: 'audio' };
    // 7,200,000 ms is two hours, so the calls are still ahead while the test runs.
    const startsAt = new Date(Date.now() + 7_200_000).toISOString();
    await ada.client
      .from('scheduled_calls')
      .insert({ ...plan, starts_at: startsAt })
      .throwOnError();
  }
  const say = ({ id, member }: typeof us, body: string) => {
    const said = { constellation_id: id, sender_member_id: member[from], kind: 'text', body };
    return ada.client.from('messages').insert(said).throwOnError();
  };
  for (const place of [chat, unopened]) await say(place, 'See www.velmora.test');

  const screens = {
    '/sky': 'It was warm',
    '/signals': 'Audio call with Evening',
    '/couples': 'The lake',
    [`/thread/${chat.id}`]: 'Ada planned this',
  };
  await noor.open('/sky');
  for (const screen of Object.keys(screens)) await noor.page.goto(screen, { waitUntil: 'networkidle' });
  await say(us, 'omw'); // for which a check-in is suggested
  // Added after the quick visits, so that the first time Noor opens this chat is in the slow
  // round.
  Object.assign(screens, { [`/thread/${unopened.id}`]: 'Ada planned this' });
  await watchControls(noor.page);
  await noor.page.route(/\/(rest|storage|functions)\/v1\//, async (route) => {
    const isLong = route.request().url().includes('/messages?'); // whole pages, and all else is asked beside them
    await new Promise((resolve) => setTimeout(resolve, isLong ? 1.5 * LATENCY_MS : LATENCY_MS));
    await route.continue().catch(() => {}); // the page has gone on
  });
  const moved: Record<string, unknown> = {};
  for (const [screen, late] of Object.entries(screens)) {
    await noor.page.goto(screen, { waitUntil: 'networkidle' });
    await noor.page.getByText(late).filter({ visible: true }).waitFor();
    await noor.page.waitForTimeout(200); // until it is noted what that has moved
    // Each `goto` loads a new document with an empty record, so this holds the moves of one screen
    // alone.
    moved[screen] = await noor.page.evaluate(() => Reflect.get(globalThis, 'moved'));
  }
  // An empty record is expected for each screen, so a failure names the screen, the control and
  // the distance.
  expect(moved).toEqual(Object.fromEntries(Object.keys(screens).map((screen) => [screen, {}])));
}, 120_000);
