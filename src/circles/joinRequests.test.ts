/*
 * Runs the join request, invite code and invitation calls as several signed-up people against a
 * backend, and checks what each of them is told. The people share one backend within a test, so
 * the order of steps matters: who asked, who was declined and who already sits in a couples room
 * decide the later answers. Calls to the ring function are caught and recorded, while other
 * requests go through to the real fetch.
 */
import { expect, vi } from 'vitest';
import { type Person, withPeople } from '@/testing/people';

/**
 * Spreads the modules into one object, so that a person carries their functions as methods. If two
 * modules exported the same name, the later one would win.
 */
const modules = async () => ({
  ...(await import('./joinRequests')),
  ...(await import('./codes/inviteCodeData')),
  ...(await import('@/couples/invitations')),
  ...(await import('@/rooms/roomsData')),
  ...(await import('@/rooms/members')),
});
type Somebody = Person<typeof modules>;
const it = withPeople(['Ada', 'Noor', 'Sam', 'Eve'], modules);

const consent = { place: true, glow: false, activity: false, battery: false };

/** What the deciders' phones were to be woken for. */
const woken: unknown[] = [];

/**
 * Kept before the stub is set, because the stub passes requests on to it. Reading the global
 * inside the stub would make it call itself.
 */
const { fetch } = globalThis;
vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
  // Only addresses ending in the ring path are answered here; the body is stored in woken, and the
  // caller gets a plain success.
  if (!String(to).endsWith('/functions/v1/ring')) return fetch(to, init);
  woken.push(JSON.parse(String(init?.body)));
  return Response.json({ sent: 1 });
});

/**
 * Insists on a new or still open request. The outcome 'already' is ok too but carries no request
 * id, so it throws here like a refusal.
 */
async function askOnce(person: Somebody, code: string): Promise<string> {
  const answer = await person.requestToJoin(code, consent);
  if (!answer.ok || answer.outcome !== 'requested') throw new Error(`not asked: ${JSON.stringify(answer)}`);
  return answer.requestId;
}

it("tells a code's end to those who run the room, and nothing to others", async ({ ada, eve }) => {
  const { id } = await ada.createRoom('Family', 'family', consent);
  const { code, until } = await ada.readInviteCode(id);
  expect(code).toMatch(/^[A-Z\d]{6}$/);
  expect(until).toBeGreaterThan(Date.now());
  // A member reads code and end, while somebody outside the room gets a rejected promise, not an
  // empty answer.
  await expect(eve.readInviteCode(id)).rejects.toMatchObject({ message: 'not_allowed' });
});

it('tells everybody where they stand with a code, and lets nobody ask who can not come in', async ({
  backend,
  ada,
  noor,
  sam,
  eve,
}) => {
  const circle = await ada.createRoom('Family', 'family', consent);
  const couple = await ada.createRoom('Us', 'couple', consent);
  const other = await sam.createRoom('Us', 'couple', consent);
  // Sam asks and is declined twice. The second askOnce would throw if a single decline shut him
  // out, so this also shows that one decline still leaves room to ask again.
  for (let refusal = 0; refusal < 2; refusal++) {
    await ada.answerJoinRequest(await askOnce(sam, circle.code), false);
  }
  // Noor takes the second place in Ada's couples room. That sets up two rows of the table at once:
  // the room is full for Eve, and Noor is in a couple when she tries Sam's code.
  const partner = await askOnce(noor, couple.code);
  await ada.answerJoinRequest(partner, true);
  const asked = await askOnce(noor, circle.code);

  const refusal = (why: string) => ({ ok: false, why });
  const [inCircle, withAda] = [
    { kind: 'circle', name: 'Family' },
    { kind: 'couple', name: 'Ada' },
  ];
  // Each row holds the expected peek and then the expected answer to asking. Noor's open request
  // to the circle has to exist before this point, since her row compares its id.
  const table: [who: Somebody, code: string, peek: object, answer: object][] = [
    [eve, circle.code, { ...inCircle, standing: 'new' }, { ok: true, outcome: 'requested' }],
    [noor, circle.code, { ...inCircle, standing: 'asked', requestId: asked }, { ok: true, requestId: asked }],
    [ada, circle.code, { ...inCircle, standing: 'already', circle: circle.id }, { ok: true, circle: circle.id }],
    [sam, circle.code, { ...inCircle, standing: 'not_accepted', requestId: null }, refusal('not_accepted')],
    [eve, couple.code, { ...withAda, tone: expect.any(String), standing: 'full' }, refusal('full')],
    [noor, other.code, { kind: 'couple', name: 'Sam', standing: 'in_a_couple' }, refusal('in_a_couple')],
  ];
  // Peeking comes before asking, because asking changes the standing: after her request, Eve would
  // no longer be 'new' to the circle. The lower-case code shows that peeking ignores case.
  for (const [who, code, peek, answer] of table) {
    expect(await who.peekJoinCode(code.toLowerCase())).toMatchObject({ ok: true, peek });
    expect(await who.requestToJoin(code, consent)).toMatchObject(answer);
  }

  // Moves the code's end into the past directly in the database, so the next read has to give out
  // a new code. With that one Sam counts as 'new' again, so his two declines held only for the old
  // code, which is now unknown.
  await backend.db.query(
    `update public.join_codes set expires_at = now() - interval '1 day' where constellation_id = $1`,
    [circle.id],
  );
  const { code: next } = await ada.readInviteCode(circle.id);
  expect(await sam.peekJoinCode(next)).toMatchObject({ peek: { standing: 'new' } });
  expect(await eve.peekJoinCode(circle.code)).toMatchObject({ ok: false, why: 'unknown' });
  expect(await eve.requestToJoin(circle.code, consent)).toEqual({ ok: false, why: 'unknown' });
});

it('answers the same when a call is made again because its answer was lost', async ({ ada, sam, eve }) => {
  const circle = await ada.createRoom('Climbing', 'friends', consent);
  const request = await askOnce(eve, circle.code);
  // The wake call is started without being awaited by requestToJoin, so its record may arrive
  // after the answer does. Hence the polling.
  await vi.waitFor(() => expect(woken).toContainEqual({ kind: 'join', requestId: request }));
  // Asking again while a request is open gives the same id, and the list that follows shows one
  // entry for this circle, not two.
  expect(await askOnce(eve, circle.code)).toBe(request);
  const waiting = (await ada.joinRequestsToMe()).filter(({ constellationId }) => constellationId === circle.id);
  expect(waiting).toMatchObject([{ id: request, circleName: 'Climbing', requesterName: 'Eve' }]);
  // Sam does not run this circle, so he gets 'gone', the same outcome as for a request that is no
  // longer there. Eve's request stays open, as the next step withdraws it.
  expect(await sam.answerJoinRequest(request, true)).toEqual({ outcome: 'gone', circle: null });

  expect([await eve.withdrawJoinRequest(request), await eve.withdrawJoinRequest(request)]).toEqual([true, true]);
  expect(await ada.answerJoinRequest(request, true)).toEqual({ outcome: 'gone', circle: null });

  // A withdrawn request does not block a new one. Accepting it twice gives the same outcome and
  // circle both times, so a repeated call is harmless to the caller.
  const again = await askOnce(eve, circle.code);
  const joined = { outcome: 'joined', circle: circle.id };
  expect([await ada.answerJoinRequest(again, true), await ada.answerJoinRequest(again, true)]).toEqual([
    joined,
    joined,
  ]);
  expect(await eve.withdrawJoinRequest(again)).toBe(false); // they are in
  expect((await eve.roomPeople(circle.id)).map(({ name }) => name)).toEqual(['Ada', 'Eve']);

  const unwanted = await askOnce(sam, circle.code);
  const declined = { outcome: 'declined', circle: null };
  // Wrapped in a function so that the same decline can be sent twice, the second standing for a
  // retry.
  const refuse = () => ada.answerJoinRequest(unwanted, false);
  expect([await refuse(), await refuse()]).toEqual([declined, declined]);
  expect(await sam.myJoinRequests()).toContainEqual(
    expect.objectContaining({ id: unwanted, kind: 'circle', name: 'Climbing', state: 'not_accepted' }),
  );
});

it('invites people whom the user knows, who answer once and get the same answer again', async ({
  ada,
  noor,
  sam,
  eve,
}) => {
  const { id } = await ada.createRoom('Choir', 'friends', consent);
  // Sends the invitation as Ada and finds its id from the invited person's own list. If none is
  // found the id is an empty string, and the checks on the answer would then fail.
  const invited = async (person: Somebody) => {
    expect(await ada.addMember(id, person.id)).toBe(true);
    return (await person.myInvitations()).find(({ constellationId }) => constellationId === id)?.id ?? '';
  };
  expect(await eve.myInvitations()).toEqual([]);
  const forEve = await invited(eve);
  expect(await eve.myInvitations()).toMatchObject([{ id: forEve, name: 'Choir', kind: 'friends', invitedBy: 'Ada' }]);
  const joined = { outcome: 'joined', constellationId: id };
  const accept = () => eve.answerInvitation(forEve, true);
  expect([await accept(), await accept()]).toEqual([joined, joined]);
  const forNoor = await invited(noor);
  const declined = { outcome: 'declined', constellationId: null };
  const decline = () => noor.answerInvitation(forNoor, false);
  expect([await decline(), await decline()]).toEqual([declined, declined]);
  expect(await sam.answerInvitation(forNoor, true)).toEqual({ outcome: 'gone', constellationId: null });
  // Repeating the same answer is allowed, but changing it is not: after her decline, Noor's
  // acceptance finds the invitation gone, just as Sam's did for one that was not his.
  expect(await noor.answerInvitation(forNoor, true)).toEqual({ outcome: 'gone', constellationId: null });
});

it('says so when somebody has guessed too often', async ({ eve }) => {
  const guess = async () => JSON.stringify(await eve.peekJoinCode('NOBODY'));
  // The guess itself is the loop's condition, so the body is empty. It runs until a peek is
  // refused as 'busy', which keeps the exact limit out of the test.
  while (!(await guess()).includes('busy'));
  // Only peeks were made so far, yet asking is refused as well: both calls draw on the same
  // allowance.
  expect(await eve.requestToJoin('NOBODY', consent)).toEqual({ ok: false, why: 'busy' });
});
