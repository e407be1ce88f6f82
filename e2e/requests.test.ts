/*
 * Counts what Ada's page asks of the backend, to catch a screen that reads the same thing twice.
 * The recorder is attached before the page opens. Each test lets the page settle, empties the
 * list, causes one change and waits a little longer before it looks, so that late repeats are
 * counted too.
 */
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { people, room } from '../supabase/tests/kit';
import { type Person, it } from './world';

/** What a page asks the backend for, by name and as often as it does. */
function requestsOf({ page }: Person) {
  // The listener keeps adding to this same array after it is returned. Callers empty it with
  // `length = 0`; a new array in its place would receive nothing.
  const names: string[] = [];
  page.on('request', (request) => {
    // Takes `my_dark` from `/rest/v1/rpc/my_dark` and `messages` from
    // `/rest/v1/messages?select=id`. Other addresses leave the name undefined and are passed over.
    const [, name] = /\/rest\/v1\/(?:rpc\/)?(\w+)/.exec(request.url()) ?? [];
    // A preflight goes to the same address as the request it precedes and would count it twice.
    if (name && request.method() !== 'OPTIONS') names.push(name);
  });
  return names;
}

async function adaWithSam(backend: Backend, invite: (name: string) => Promise<Person>) {
  const ada = await invite('Ada');
  const [sam] = await people(backend.db, 'Sam');
  return { ada, sam, ...(await room(backend.db, 'friends', [{ id: await ada.register() }, sam])) };
}

it('reads a room once for a change, whatever shows it, and nothing but the message for a text', async ({
  backend,
  invite,
}) => {
  const { ada, sam, id, member } = await adaWithSam(backend, invite);
  const requests = requestsOf(ada);
  const tell = (percent: number) =>
    sam.ask(
      `insert into beacons (member_id, captured_at, battery_pct, glow) values ($1, now(), $2, 'steady')
        on conflict (member_id) do update set captured_at = now(), battery_pct = $2`,
      [member[sam.id], percent],
    );
  const say = (body: string) =>
    sam.ask('insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)', [
      id,
      member[sam.id],
      body,
    ]);
  // Sam has a state before the page opens, so the 17% later is a change to a row that exists.
  await tell(90);

  await ada.open('/sky');
  const { page } = ada;
  await page.getByRole('button', { name: /^Sam/ }).first().click();
  await page.getByText('90%').last().waitFor();
  await page.waitForTimeout(1_500); // until whatever the screen asks by itself has been asked
  requests.length = 0;
  await tell(17);
  await page.getByText('17%').last().waitFor();
  await page.waitForTimeout(500);
  // More than one part of the screen shows Sam's battery, yet the ledger may be read just once for
  // all of them.
  expect(requests.filter((name) => name === 'constellation_ledger')).toHaveLength(1);

  await page.goto(`/thread/${id}`);
  await say('Home soon');
  await page.getByText('Home soon').waitFor();
  await page.waitForTimeout(1_500);
  requests.length = 0;
  await say('Right away');
  await page.getByText('Right away').waitFor();
  await page.waitForTimeout(500);
  // These may follow a new text. Anything else fails, a read of `messages` included, so the text
  // has to arrive without one.
  const itsOwn = ['message_reactions', 'mark_room_read', 'my_unread_rooms'];
  expect(requests.filter((name) => !itsOwn.includes(name))).toEqual([]);
});

it('asks once for the pause and for what is unread as home opens, and not for the time', async ({
  backend,
  invite,
}) => {
  const { ada } = await adaWithSam(backend, invite);
  const requests = requestsOf(ada);
  const asked = () => requests.filter((name) => /^(my_dark|my_unread_rooms|server_now)$/.test(name)).sort();
  // The second round opens home in the same browser, with what the first one left there, and must
  // ask for no more and no less.
  for (const _ of ['without anything kept', 'with the rooms kept']) {
    requests.length = 0;
    await ada.open('/sky');
    await ada.page.getByRole('button', { name: /^Sam/ }).first().waitFor();
    await ada.page.waitForTimeout(1_500); // until all has been asked
    // The exact list fails on a repeat, which would add a third entry, and on any `server_now`.
    expect(asked()).toEqual(['my_dark', 'my_unread_rooms']);
  }
});
