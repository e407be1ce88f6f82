/*
 * Fills rooms with missed calls by SQL, then checks in the browser that the list can be followed
 * back to its end, grows by a call missed meanwhile, and starts new calls. Ada is the one who
 * reads the list, so past gets the ids with Noor's first: Noor called, and Ada missed it. The
 * second test starts from such a call and makes it one of three people.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import { meet, press } from './chatPage';
import { it } from './world';

/** Leaves as many calls in a room, one an hour. The second person missed them. */
const past = (backend: Backend, roomId: string, [caller, other]: string[], count: number) =>
  backend.db.query(
    `insert into messages (constellation_id, sender_user_id, kind, body, call_media, call_outcome, call_started_at,
       call_people, call_group)
     select $1, $2, 'system', 'Call', 'audio', 'missed', now() - n * interval '1 hour', array[$3::uuid], false
     from generate_series(1, $4::int) n`,
    [roomId, caller, other, count],
  );

async function openCalls(page: Page) {
  await page.goto('/signals');
  await page.getByRole('tab', { name: 'Calls' }).click();
}

/**
 * Someone is matched too, so a call listed without its caller's name would still raise the number.
 */
const calls = (page: Page) => page.getByRole('button', { name: /^(Noor|Someone)\. / });

it('finds all past calls again, hears of one that is missed meanwhile, and calls back', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id, ids } = await meet(backend, 'direct', [...people]);
  const both = [{ id: ids[0] ?? '' }, { id: ids[1] ?? '' }] as const;
  await room(backend.db, 'friends', [...both]); // the list of calls stands among the circles
  const us = await room(backend.db, 'couple', [...both]);
  await past(backend, id, [...ids].reverse(), 70);
  await past(backend, us.id, [...ids].reverse(), 3);
  await openCalls(ada);
  // The first press adds 29 and the second 11. The three calls of the couple room don't come into
  // the count, which ends at 70 and not at 73.
  for (const shown of [30, 59, 70]) {
    await expect.poll(() => calls(ada).count()).toBe(shown);
    if (shown < 70) await press(ada, 'Show older calls');
  }
  // The calls lie an hour apart and each is expected to have a name of its own, so a row shown
  // twice would make the set smaller than 70.
  const names = await calls(ada).evaluateAll((all) => all.map((one) => one.getAttribute('aria-label')));
  expect(new Set(names).size).toBe(70);

  await noor.goto(`/thread/${id}`);
  await press(noor, 'Voice call');
  // Noor may hang up only once the call has reached Ada's screen, so that it is one she has seen
  // ringing and missed.
  await ada.getByText('Send a quick message').waitFor();
  await noor.getByLabel('End call', { exact: true }).click();
  await expect.poll(() => calls(ada).count()).toBe(71); // and the older ones stay
  await ada.getByLabel('Call Noor', { exact: true }).first().click();
  await noor.getByLabel('Answer', { exact: true }).click();
  await ada.getByText('Audio call').waitFor();
  await ada.getByLabel('End call', { exact: true }).click();
  await expect.poll(() => ada.url()).toContain(`/thread/${id}`);
});

it('brings a third person of the circle into a call between two', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id, ids } = await meet(backend, 'friends', [...people]);
  await past(backend, id, [ids[1] ?? '', ids[0] ?? ''], 1);
  await Promise.all([noor, sam].map((page) => page.goto('/people')));
  await openCalls(ada);
  await ada.getByLabel('Call Noor', { exact: true }).click();
  await noor.getByLabel('Answer', { exact: true }).click();
  // Up to here the call is between Ada and Noor; adding Sam turns it into a call of the whole
  // circle, and all three pages must count the same people.
  await ada.getByLabel('Add someone to this call').click();
  await ada.getByText('Adding someone makes this a call with Evening.').waitFor();
  await ada.getByRole('button', { name: 'Sam. Rings them into this call' }).click();
  await sam.getByText('Group audio call · Ada is calling everyone').waitFor();
  await sam.getByLabel('Answer', { exact: true }).click();
  for (const page of [ada, noor, sam]) await page.getByText(/^3 on the call · 0\d:\d\d$/).waitFor();
});
