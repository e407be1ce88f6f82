/*
 * Sends and answers check-ins between members of one room on a test backend. `fetch` is stubbed to
 * lose an answer on request and to catch the calls that would wake a phone, whose bodies gather in
 * `woken`. The check-ins last for the whole file, so the second test counts a kind that the first
 * doesn't send.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const it = withPeople(['Ada', 'Noor', 'Sam'], async () => ({
  ...(await import('./checkIns')),
  ...(await import('./storeOnce')),
  ...(await import('@/rooms/members')),
})).extend('home', { scope: 'file' }, ({ backend, ada, noor, sam }) => room(backend.db, 'friends', [ada, noor, sam]));

const woken: unknown[] = [];

const { fetch } = globalThis;
let isAnswerLost = false;
vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
  if (isAnswerLost && String(to).endsWith('/send_flare')) {
    // Cleared first, so that one answer is lost and the retry gets through. The backend still does
    // its work before the error is thrown.
    isAnswerLost = false;
    await fetch(to, init);
    throw new TypeError('fetch failed');
  }
  if (!String(to).endsWith('/functions/v1/ring')) return fetch(to, init);
  woken.push(JSON.parse(String(init?.body)));
  return Response.json({ sent: 1 });
});

it('sends check-ins until two are unanswered, one by one, and keeps the first answer', async ({ ada, noor, home }) => {
  const [me, toNoor, toSam] = await ada.roomPeople(home.id);
  if (!me || !toNoor || !toSam) throw new Error('The room is not complete.');
  const send = (...targets: Parameters<typeof ada.sendFlares>[4]) =>
    ada.sendFlares(home.id, me.memberId, 'home_safe', 'Home safe?', targets);

  expect(await send(toNoor)).toEqual([{ memberId: toNoor.memberId, ok: true }]);
  await send(toNoor);
  // Two to Noor are unanswered by now, so a third is refused, yet Sam's goes out: targets succeed
  // or fail on their own. Refused ones wake nobody.
  expect(await send(toNoor, { ...toSam, userId: null }, me)).toEqual([
    { memberId: toNoor.memberId, ok: false, why: 'budget', message: 'flare_budget_exhausted' },
    { memberId: toSam.memberId, ok: true },
    { memberId: me.memberId, ok: false, why: 'error', message: 'not_allowed' },
  ]);
  const wakeNoor = { kind: 'flare', roomId: home.id, to: [noor.id] };
  await vi.waitFor(() => expect(woken).toEqual([wakeNoor, wakeNoor])); // Sam's user id was not known

  const [forSam, latest] = await noor.readFlares(home.id);
  expect(forSam?.toMember).toBe(toSam.memberId);
  expect(latest).toMatchObject({ kind: 'home_safe', fromMember: me.memberId, answer: null, answeredAt: null });
  const id = latest?.id ?? '';
  await noor.answerFlare(id, 'home_safe', 'On my way');
  await noor.answerFlare(id, 'home_safe', 'Later');
  const answered = (await ada.readFlares(home.id)).find((flare) => flare.id === id);
  expect(answered).toMatchObject({ answer: 'On my way', answeredAt: expect.any(String) });
  // The answer left one of two unanswered, which makes room for another.
  expect(await send(toNoor)).toMatchObject([{ ok: true }]);
});

it('asks once, although the answer is lost and the user presses again', async ({ ada, noor, home }) => {
  // Shared by the three sends. After a failure it gives the same id again, so the retry stores no
  // second check-in; after a success the next send gets a new one.
  const withId = ada.createIds();
  const to = { memberId: home.member[noor.id] ?? '', name: 'Noor' };
  const send = () => ada.sendFlares(home.id, '', 'thinking_of_you', 'Thinking of you', [to], withId);
  isAnswerLost = true;
  expect(await send()).toMatchObject([{ ok: false }]);
  expect(await send()).toMatchObject([{ ok: true }]);
  const thoughts = async () => (await noor.readFlares(home.id)).filter(({ kind }) => kind === 'thinking_of_you');
  expect(await thoughts()).toHaveLength(1);
  await send();
  expect(await thoughts()).toHaveLength(2);
});

// Plain objects inherit `constructor`, so a bare lookup of its answers would find something. The
// check comes before any request, so the id needn't exist.
it.for([
  ['home_safe', 'Maybe'],
  ['thinking_of_you', ''],
  ['constructor', 'Later'],
])('refuses an answer that a check-in of the kind %s does not have', async ([kind = '', answer = ''], { noor }) => {
  await expect(noor.answerFlare(crypto.randomUUID(), kind, answer)).rejects.toThrow('Not one of the fixed answers.');
});
