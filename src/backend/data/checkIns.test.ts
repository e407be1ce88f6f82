import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { arrive } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

const modules = async () => ({ ...(await import('./checkIns')), ...(await import('@/rooms/members')) });

let backend: Backend;
let ada: Awaited<ReturnType<typeof arrive<Awaited<ReturnType<typeof modules>>>>>;
let noor: typeof ada;
let sam: typeof ada;
let room: string;
const woken: unknown[] = [];

beforeAll(async () => {
  backend = await startBackend();
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', (...[to, init]: Parameters<typeof fetch>) => {
    if (!String(to).endsWith('/functions/v1/ring')) return fetch(to, init);
    woken.push(JSON.parse(String(init?.body)));
    return Promise.resolve(Response.json({ sent: 1 }));
  });
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  sam = await arrive(backend, 'Sam', modules);
  const nothing = { p_place: false, p_glow: false, p_activity: false, p_battery: false };
  const made = await ada.supabase.rpc('create_constellation', { p_name: 'Home', p_kind: 'friends', ...nothing });
  room = made.data?.[0]?.constellation_id ?? '';
  for (const { id } of [noor, sam]) {
    await backend.db.query('select private.enter_room($1, $2, false, false, false, false)', [room, id]);
  }
});
afterAll(async () => {
  for (const person of [ada, noor, sam]) await person?.leave();
  vi.unstubAllGlobals();
  await backend.close();
});

it('sends check-ins until two are unanswered, one by one, and keeps the first answer', async () => {
  const [me, toNoor, toSam] = await ada.roomPeople(room);
  if (!me || !toNoor || !toSam) throw new Error('The room is not complete.');
  const send = (...targets: Parameters<typeof ada.sendFlares>[4]) =>
    ada.sendFlares(room, me.memberId, 'home_safe', 'Home safe?', targets);

  expect(await send(toNoor)).toEqual([{ memberId: toNoor.memberId, ok: true }]);
  await send(toNoor);
  expect(await send(toNoor, { ...toSam, userId: null }, me)).toEqual([
    { memberId: toNoor.memberId, ok: false, why: 'budget', message: 'flare_budget_exhausted' },
    { memberId: toSam.memberId, ok: true },
    { memberId: me.memberId, ok: false, why: 'error', message: 'not_allowed' },
  ]);
  const wakeNoor = { kind: 'flare', roomId: room, to: [noor.id] };
  await vi.waitFor(() => expect(woken).toEqual([wakeNoor, wakeNoor])); // Sam's user id was not known

  const [forSam, latest] = await noor.readFlares(room);
  expect(forSam?.toMember).toBe(toSam.memberId);
  expect(latest).toMatchObject({ kind: 'home_safe', fromMember: me.memberId, answer: null, answeredAt: null });
  const id = latest?.id ?? '';
  await noor.answerFlare(id, 'home_safe', 'On my way');
  await noor.answerFlare(id, 'home_safe', 'Later');
  const answered = (await ada.readFlares(room)).find((flare) => flare.id === id);
  expect(answered).toMatchObject({ answer: 'On my way', answeredAt: expect.any(String) });
  expect(await send(toNoor)).toMatchObject([{ ok: true }]);
});

it.each([
  ['home_safe', 'Maybe'],
  ['thinking_of_you', ''],
  ['constructor', 'Later'],
])('refuses an answer that a check-in of the kind %s does not have', async (kind, answer) => {
  await expect(noor.answerFlare(crypto.randomUUID(), kind, answer)).rejects.toThrow('Not one of the fixed answers.');
});
