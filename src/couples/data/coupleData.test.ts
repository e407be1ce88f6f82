/*
 * Runs the couple data modules against a test backend as two people, Ada and Noor, mostly letting
 * one write and the other read. All tests share one room, `us`, so what a test leaves there is
 * seen by the next. They also share `inPlace`, through which a test can answer a request itself;
 * whoever sets it has to put it back.
 */
import { randomUUID } from 'node:crypto';
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

/**
 * Ada and Noor each carry the functions of these modules beside their id, so a call shows who
 * makes it.
 */
const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./accent')),
  ...(await import('./answers')),
  ...(await import('./datesData')),
  ...(await import('./memories')),
  ...(await import('./plans')),
  ...(await import('./statusData')),
})).extend('us', { scope: 'file' }, async ({ backend, ada, noor }) => {
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into constellations (name, kind, share_place, share_glow, share_activity, share_battery)
     values ('Us', 'couple', true, true, true, true) returning id`,
  );
  const id = rows[0]?.id ?? '';
  for (const person of [ada, noor]) {
    await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [id, person.id]);
  }
  return id;
});

/**
 * Taken before the stub is set, as the stub would otherwise call itself without end.
 */
const { fetch } = globalThis;
/** Answers for the backend where it returns something. */
let inPlace: (request: string) => Response | Promise<Response> | undefined = () => undefined;
vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
  const url = new URL(String(to));
  // A request is matched as one string: method, path and decoded query, so a test can look for a
  // column name in it. Undefined from `inPlace` lets the request through.
  return (await inPlace(`${init?.method} ${url.pathname}${decodeURIComponent(url.search)}`)) ?? fetch(to, init);
});

it('hears that the other one has answered, and reads what they said after answering', async ({ ada, noor, us }) => {
  const round = { round: 'rather:r01', deck: 'rather', prompt: 'r01' } as const;
  const heard = vi.fn<() => void>();
  const stop = ada.onAnswer(us, heard);
  // `onAnswer` also calls its listener on joining, so this first call shows that the line is up.
  await vi.waitFor(() => expect(heard).toHaveBeenCalled()); // it listens now
  // Without this, the call from joining would satisfy the next wait before Noor has answered.
  heard.mockClear();
  await noor.answer(us, noor.id, { ...round, answer: { pick: 'a' } });
  await vi.waitFor(() => expect(heard).toHaveBeenCalled());
  stop();
  expect(await ada.partnerWaiting(us)).toEqual([{ round: 'rather:r01', skipped: false }]);
  // Ada hasn't answered yet, so Noor's answer stays hidden, though `partnerWaiting` already tells
  // of it.
  expect(await ada.readRound(us, round.round)).toEqual([]);
  await ada.answer(us, ada.id, { ...round, answer: { pick: 'b' } });
  const said = (await ada.readRound(us, round.round)).map(({ userId, answer }) => [userId, answer.pick]);
  // `readRound` asks for no order, so the answers are compared by user.
  expect(Object.fromEntries(said)).toEqual({ [ada.id]: 'b', [noor.id]: 'a' });
  expect(await ada.myRounds(us, ada.id)).toEqual(new Set([round.round]));
});

it('follows the colour of the room', async ({ ada, noor, us }) => {
  const heard = vi.fn<(accent: string | null) => void>();
  const stop = noor.onCoupleAccent(us, heard);
  // Joining triggers a read, and null is what it gives for a room without a colour. No earlier
  // test may therefore set one.
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith(null));
  await ada.setCoupleAccent(us, ada.id, 'teal');
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith('teal'));
  // The first colour creates the row and this one changes it, so both kinds of change are heard.
  await noor.setCoupleAccent(us, noor.id, 'plum');
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith('plum'));
  stop();
  expect(await ada.readCoupleAccent(us)).toBe('plum');
});

const photo = `data:;base64,${btoa('\xff\xd8\xff\xda\x00\x02\xff\xd9')}`;

it('keeps a photo with its memory, and none without one', async ({ backend, ada, noor, us }) => {
  const draft = { id: randomUUID(), kind: 'photo', title: 'Quay', photoUri: photo, happenedOn: '2026-01-02' } as const;
  // Looks in the storage table itself, so it also finds files that no memory points to.
  const files = async () =>
    (await backend.db.query(`select name from storage.objects where name like '%memory-%'`)).rows;
  // A title of 81 characters breaks a check constraint, which is Postgres code 23514. The photo is
  // uploaded before the row is inserted, so `keepMemory` has to remove it again.
  await expect(ada.keepMemory(us, ada.id, { ...draft, title: 'x'.repeat(81) })).rejects.toMatchObject({
    code: '23514',
  });
  expect(await files()).toEqual([]);
  await ada.keepMemory(us, ada.id, draft);
  // The same id is taken by now. The second upload is removed and the error swallowed, which
  // leaves one memory with the first photo.
  await ada.keepMemory(us, ada.id, draft); // the reply was lost
  const [memory, second] = await noor.readMemories(us);
  expect(second).toBeUndefined();
  expect(memory).toMatchObject({ author: ada.id, body: null, happenedOn: '2026-01-02' });
  expect(await files()).toEqual([{ name: memory?.mediaPath }]);

  // Only the deletion of the file fails; the row is deleted by a request that passes through.
  inPlace = (request) => (request.startsWith('DELETE /storage') ? Response.json({}, { status: 500 }) : undefined);
  const reports = vi.spyOn(console, 'error').mockImplementation(() => {});
  if (memory) await ada.forgetMemory(memory); // it is gone, whatever becomes of its file
  expect(reports).toHaveBeenCalled();
  reports.mockRestore();
  inPlace = () => undefined;
  expect(await noor.readMemories(us)).toEqual([]);
});

it('leaves the day of a plan alone unless there is a new one', async ({ ada, noor, us }) => {
  const when = { onDate: '2027-02-14', atTime: '19:30', tz: 'Africa/Lagos' };
  const planId = randomUUID();
  await ada.addPlan(us, ada.id, { kind: 'try', title: 'Jolof', onDate: '2027-02-13' }, planId); // the reply was lost
  // The same plan id again: the later call wins, so "Jolof" on the 13th becomes "Jollof" on the
  // 14th, and no second plan appears.
  await ada.addPlan(us, ada.id, { kind: 'eat', title: 'Jollof', note: '', ...when }, planId);
  const [plan, second] = await noor.readPlans(us);
  expect(second).toBeUndefined();
  // An empty note is read back as null, and the time comes back with seconds.
  expect(plan).toMatchObject({ title: 'Jollof', note: null, onDate: '2027-02-14', atTime: '19:30:00', doneAt: null });
  const id = plan?.id ?? '';
  // The edit names no day, so the date and time from before must survive it.
  await noor.editPlan(id, { kind: 'date', title: 'Dinner' });
  expect((await ada.readPlans(us))[0]).toMatchObject({ title: 'Dinner', onDate: '2027-02-14', atTime: '19:30:00' });
  expect(await noor.setPlanDone(id, true)).toEqual({ done: true, doneBy: noor.id });

  // Acts like a database without the column `on_date`; 42703 is Postgres's code for an undefined
  // column. The plan must still be read, with null for its day and time.
  inPlace = (request) =>
    request.includes('on_date')
      ? Response.json({ code: '42703', message: 'column couple_plans.on_date does not exist' }, { status: 400 })
      : undefined;
  expect((await ada.readPlans(us))[0]).toMatchObject({ title: 'Dinner', onDate: null, atTime: null });
  inPlace = () => undefined;

  await ada.removePlan(id);
  await expect(noor.editPlan(id, { kind: 'date', title: 'Late' })).rejects.toMatchObject({
    message: 'That plan is no longer here.',
    code: 'P0002',
  });
});

it('keeps what the two are, and one day on which they got together', async ({ ada, noor, us }) => {
  await ada.setRelationshipStatus(us, 'engaged');
  expect(await noor.readCoupleStatus(us)).toBe('engaged');
  await ada.setRelationshipStatus(us, null);
  expect(await noor.readCoupleStatus(us)).toBeNull();
  // The label and the id are there to be dropped: for the kind "together", `setCoupleDate` sends
  // null for both.
  const day = { kind: 'together', month: 2, day: 14, year: 2019, label: 'ignored', id: us } as const;
  const id = await ada.setCoupleDate(us, day);
  await noor.setCoupleDate(us, { ...day, year: null });
  // The second call changed the one day instead of adding another, so the id is still that of the
  // first.
  expect(await ada.readCoupleDates(us)).toEqual([{ ...day, id, year: null, label: null }]);
  await ada.removeCoupleDate(id);
  expect(await noor.readCoupleDates(us)).toEqual([]);
});
