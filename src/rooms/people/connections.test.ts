/*
 * Plays two people, Ada and Noor, through personal codes and connections, with the functions of
 * four modules merged into one object for each of them. What one does is checked through what the
 * other then sees. Within a test the steps build on each other, so their order matters.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./connections')),
  ...(await import('../codeTries')),
  ...(await import('../roomsData')),
  ...(await import('../members')),
}));

it('gives each their own code, which they can change as long as nobody has it', async ({ ada, noor }) => {
  const first = await ada.myCode();
  expect(await ada.setMyCode('adalovelace')).toEqual({ ok: true, code: 'ADALOVELACE' });
  expect(await noor.peekCode(first)).toMatchObject({ ok: false });
  // Codes are kept in capitals, so another spelling of Ada's code is still the same code and
  // taken.
  expect(await noor.setMyCode('AdaLovelace')).toMatchObject({ ok: false, why: 'taken' });
  expect(await noor.setMyCode('no')).toMatchObject({ ok: false, why: 'format' });
  const code = await ada.shuffleMyCode();
  expect([code, await ada.myCode()]).toEqual([expect.stringMatching(/^[A-Z\d]{6,12}$/), code]);
});

it('leads two people from a code to a chat of their own, and apart again', async ({ ada, noor }) => {
  const code = await ada.myCode();
  expect(await ada.requestConnection(code)).toMatchObject({ ok: false, why: 'self' });
  expect(await noor.peekCode(code)).toMatchObject({ ok: true, owner: { name: 'Ada', standing: 'new' } });
  expect(await noor.requestConnection(code)).toEqual({ ok: true, result: 'requested' });
  expect(await noor.peekCode(code)).toMatchObject({ owner: { standing: 'asked' } });

  const asked = { userId: noor.id, name: 'Noor', status: 'pending', incoming: true, roomId: null, memberId: null };
  const [request] = await ada.myConnections();
  expect(request).toMatchObject(asked);
  const room = await ada.respond(request?.id ?? '', true);
  // Noor's own membership is read from the room's people, to prove that her connection carries her
  // `memberId` and not Ada's.
  const [mine] = (await noor.roomPeople(room ?? '')).filter(({ isSelf }) => isSelf);
  expect(await noor.myConnections()).toMatchObject([
    { id: request?.id, userId: ada.id, status: 'accepted', incoming: false, roomId: room, memberId: mine?.memberId },
  ]);
  expect(await noor.requestConnection(code)).toEqual({ ok: true, result: 'already' });

  await noor.removeConnection(request?.id ?? '');
  // Noor ends the connection, yet it is Ada's side that is looked at: both the connection and the
  // direct room must be gone for her too.
  expect([await ada.myConnections(), await ada.myRooms()]).toEqual([[], []]);
  expect(await ada.respond(request?.id ?? '', true)).toBeNull();
});

it('lets people of one circle ask each other without a code', async ({ backend, ada, noor }) => {
  expect(await ada.requestFromMember(ada.id)).toMatchObject({ ok: false, why: 'self' });
  expect(await ada.requestFromMember(noor.id)).toMatchObject({ ok: false, why: 'error' });
  const consent = { place: false, glow: false, activity: false, battery: false };
  const { id } = await ada.createRoom('Home', 'friends', consent);
  // Puts Noor into the room straight in the database, so that sharing a circle is all that changes
  // between the refused request and this one.
  await backend.db.query('select private.enter_room($1, $2, true, true, true, false)', [id, noor.id]);
  expect(await ada.requestFromMember(noor.id)).toEqual({ ok: true, result: 'requested' });
});

it('says so when somebody has guessed too often', async ({ noor }) => {
  const guess = () => noor.requestConnection('NOBODYS');
  expect(await guess()).toMatchObject({ ok: false, why: 'unknown' });
  const peek = async () => JSON.stringify(await noor.peekCode('NOBODYS'));
  // Peeks until the refusal comes, without fixing how many tries are allowed. The calls after it
  // show that asking and choosing a code are then refused as well.
  while (!(await peek()).includes(noor.TOO_MANY));
  expect(await guess()).toMatchObject({ ok: false, why: 'busy', message: noor.TOO_MANY });
  expect(await noor.setMyCode('NOBODYS')).toMatchObject({ ok: false, why: 'busy', message: noor.TOO_MANY });
});
