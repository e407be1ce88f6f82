/*
 * Runs the room calls as several signed-in people against a test backend, mostly checking what one
 * person does through what another can then read. The `circle` fixture makes a room with two of
 * them in it, and `backend.db` reaches the database directly where a test needs a state that the
 * calls don't give. A wrapper around `fetch` records the requests in one list that all tests
 * share, so a test that compares exact requests has to empty it first or rely on nothing having
 * been sent.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

const nothing = { place: false, glow: false, activity: false, battery: false };
const all = { place: true, glow: true, activity: true, battery: true };

/**
 * Functions such as `myRooms` take no user but ask who is signed in, so each person needs a set of
 * their own, which one import at the top couldn't give.
 */
const it = withPeople(['Ada', 'Noor', 'Stranger'], async () => ({
  ...(await import('./roomsData')),
  ...(await import('./joinCodes')),
  ...(await import('./members')),
  ...(await import('./sharing')),
  ...(await import('./people/blocks')),
  ...(await import('@/conversation/reports')),
}))
  // Makes a circle of Ada's, with Noor in it.
  .extend('circle', ({ backend, ada, noor }) => async () => {
    const { id } = await ada.createRoom('Home', 'friends', nothing);
    // Puts Noor in without a code or an invitation. The four flags are place, glow, activity and
    // battery, so she starts with all but the battery shared.
    await backend.db.query('select private.enter_room($1, $2, true, true, true, false)', [id, noor.id]);
    // Relies on `roomPeople` listing Ada, who came first, before Noor.
    const [adaThere, noorThere] = (await ada.roomPeople(id)).map((person) => person.memberId);
    return { id, adaThere: adaThere ?? '', noorThere: noorThere ?? '' };
  });

const requests: { to: string; body: unknown }[] = [];
const sentTo = (to: string) => requests.filter((request) => request.to === to).map(({ body }) => body);

/**
 * Taken before the stub is set, so that the stub can pass requests on without calling itself.
 */
const { fetch } = globalThis;
vi.stubGlobal('fetch', (...[to, init]: Parameters<typeof fetch>) => {
  const body = typeof init?.body === 'string' ? JSON.parse(init.body) : null;
  requests.push({ to: `${init?.method} ${new URL(String(to)).pathname}`, body });
  // Only the ring is answered here, with an empty object; every other request goes on to the real
  // `fetch`.
  return String(to).endsWith('/functions/v1/ring') ? Promise.resolve(Response.json({})) : fetch(to, init);
});

it('lets in who asked and was let in, and who was invited and has the code, but nobody by the code alone', async ({
  ada,
  noor,
  stranger,
}) => {
  const home = await ada.createRoom(' Home ', 'family', { ...nothing, place: true });
  // Noor has neither asked nor been invited yet, so a valid code gets the same answer as a wrong
  // one.
  expect(await noor.joinRoom(home.code, all)).toMatchObject({ ok: false, why: 'unknown' });
  // What she consents to while asking is what counts once Ada lets her in: glow alone, as her
  // layers show further down.
  const asked = { p_code: home.code, ...noor.consentArgs({ ...nothing, glow: true }) };
  await noor.supabase.rpc('request_to_join', asked);
  await ada.addMember(home.id, noor.id);
  expect(await noor.myRooms()).toMatchObject([{ id: home.id, name: 'Home', kind: 'family', isAdmin: false }]);
  expect(sentTo('POST /functions/v1/ring')).toEqual([]); // she was in at once

  const trip = await ada.createRoom('Trip', 'friends', nothing);
  // This time she hasn't asked, so the same call only invites her, and she gets in with the code.
  await ada.addMember(trip.id, noor.id);
  await vi.waitFor(() =>
    expect(sentTo('POST /functions/v1/ring')).toEqual([{ kind: 'invite', invitationId: expect.any(String) }]),
  );
  expect(await ada.roomCode(trip.id)).toBe(trip.code);
  expect(await noor.joinRoom(trip.code, { ...nothing, battery: true })).toEqual({
    ok: true,
    id: trip.id,
    already: false,
  });
  // Joining again changes nothing: although it passes `all`, the layers below still have only the
  // battery for this room.
  expect(await noor.joinRoom(trip.code, all)).toEqual({ ok: true, id: trip.id, already: true });
  const layers = new Map((await noor.readMyLayers()).map((choice) => [choice.constellationId, choice]));
  expect(layers.get(home.id)).toMatchObject({ place: false, glow: true, battery: false });
  expect(layers.get(trip.id)).toMatchObject({ place: false, glow: false, battery: true });
  expect(await ada.roomMembers(trip.id)).toMatchObject([
    { userId: ada.id, name: 'Ada', isSelf: true, isAdmin: true, isCreator: true },
    { userId: noor.id, name: 'Noor', isSelf: false, isAdmin: false, isCreator: false },
  ]);

  // Somebody outside gets empty answers, not errors.
  expect(await stranger.myRooms()).toEqual([]);
  expect(await stranger.roomPeople(home.id)).toEqual([]);
  expect((await stranger.readMemberChoices(home.id)).size).toBe(0);
});

it('joins and reads rooms on an older backend, with the choices written afterwards', async ({
  backend,
  ada,
  stranger,
}) => {
  const { id } = await ada.createRoom('Old', 'friends', nothing);
  // Hides the newer join function and the `disappear_seconds` column, and adds a join that takes
  // only a code. The room has to exist by now, because its id is written into the function's text.
  await backend.db.exec(`
    alter function public.join_with_consent rename to later;
    alter table public.constellations rename column disappear_seconds to later;
    create function public.join_with_code(p_code text) returns uuid language plpgsql security definer as $$
    begin
      if p_code <> 'CODE' then raise exception 'no such code'; end if;
      perform private.enter_room('${id}', auth.uid(), true, true, true, false);
      return '${id}';
    end $$;
    grant execute on function public.join_with_code to authenticated`);
  try {
    requests.length = 0;
    expect(await stranger.joinRoom('CODE', { ...nothing, place: true, battery: true })).toEqual({
      ok: true,
      id,
      already: false,
    });
    // Only the differences are written. The old join shares place, glow and activity but no
    // battery; place and battery are wanted, so glow and activity go off, battery goes on, and
    // place needs no request.
    expect(sentTo('PATCH /rest/v1/memberships')).toEqual([
      { share_glow: false },
      { share_activity: false },
      { share_battery: true },
    ]);
    expect(await stranger.joinRoom('OTHER', all)).toMatchObject({ ok: false, why: 'unknown' });
    // The first read fails for lack of the column and `myRooms` asks again without it, which
    // leaves `disappearSeconds` null.
    expect(await stranger.myRooms()).toMatchObject([{ id, name: 'Old', disappearSeconds: null }]);
  } finally {
    // Runs even when an expectation fails, so that the renamed function and column don't stay
    // behind in the database.
    await backend.db.exec(`
      drop function public.join_with_code;
      alter function public.later rename to join_with_consent;
      alter table public.constellations rename column later to disappear_seconds`);
  }
});

it('reads the people of all rooms at once, as it does those of each', async ({ ada, noor, stranger, circle }) => {
  await circle();
  await noor.createRoom('Walks', 'friends', nothing);
  // The three are in different rooms, so the single read must also keep to the rooms of whoever
  // asks.
  for (const person of [ada, noor, stranger]) {
    const rooms = (await person.myRooms()).map(async ({ id }) => [id, await person.roomPeople(id)] as const);
    expect(await person.peopleByRoom()).toEqual(new Map(await Promise.all(rooms)));
  }
});

it('renames a room for those who may, and says what is wrong with a name', async ({ ada, noor, circle }) => {
  const { id } = await circle();
  // The name is sent with its spaces; the trimmed one is what the backend answers that it stored.
  expect(await ada.renameRoom(id, ' Hearth ')).toEqual({ ok: true, name: 'Hearth' });
  expect(await ada.renameRoom(id, ' ')).toMatchObject({ ok: false, why: 'length' });
  expect(await noor.renameRoom(id, 'Mine')).toMatchObject({ ok: false, why: 'not-allowed' });
});

it('lets admins decide who is in, and everybody leave', async ({ ada, noor, circle }) => {
  const { id, adaThere, noorThere } = await circle();
  // Tried before Noor is made an admin, since afterwards she would be allowed to.
  await expect(noor.removeMember(adaThere)).rejects.toMatchObject({ code: '42501' });
  await ada.setAdmin(noorThere, true);
  expect((await noor.roomMembers(id)).map((member) => member.isAdmin)).toEqual([true, true]);
  await ada.removeMember(noorThere);
  expect(await noor.roomMembers(id)).toEqual([]);
  await ada.leaveRoom(id);
  expect((await ada.myRooms()).map((room) => room.id)).not.toContain(id);
});

it('shares by room what the user chose, and tells the others that it changed', async ({
  ada,
  noor,
  stranger,
  circle,
}) => {
  const { id, noorThere } = await circle();
  const heard = vi.fn<(...payload: unknown[]) => void>();
  const stop = ada.onBeaconChange(id, ada.id, heard);
  // The change must wait until the channel has joined, or its signal could pass before anybody
  // listens.
  await vi.waitFor(() => expect(ada.supabase.getChannels()[0]?.state).toBe('joined'));
  await noor.setMyLayer(id, 'glow', false);
  // The signal comes without arguments: it says only that something changed, and the choices have
  // to be read again.
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith());
  stop();
  expect((await ada.readMemberChoices(id)).get(noorThere)).toEqual({
    shares: { place: true, glow: false, activity: true, battery: false, exact: false },
    batteryMode: 'never',
  });
  // A change that reaches no membership must reject, or the user would believe that it was kept.
  await expect(stranger.setMyLayer(id, 'place', true)).rejects.toThrow('That layer was not changed.');
});

it('keeps the choices for all rooms in step, and says when they are not', async ({
  backend,
  noor,
  stranger,
  circle,
}) => {
  const { id } = await circle();
  await noor.setBatteryMode('low');
  expect(await noor.readBatteryMode()).toBe('low');
  const direct = `insert into constellations (kind, share_place, share_glow, share_activity, share_battery)
    values ('direct', false, true, true, false) returning id`;
  const enter = `with chat as (${direct}) select private.enter_room(id, $1, false, true, true, false) from chat`;
  await backend.db.query(enter, [noor.id]);
  expect(await noor.readBatteryMode()).toBe('low'); // that chat begins without the battery
  await noor.setMyLayer(id, 'battery', false);
  // With the battery off in one room the rooms no longer agree, so there is no single mode to
  // answer until `setBatteryMode` writes one for all of them.
  expect(await noor.readBatteryMode()).toBeNull();
  await noor.setBatteryMode('never');
  expect(await noor.readBatteryMode()).toBe('never');
  for (const room of await stranger.myRooms()) await stranger.leaveRoom(room.id);
  await expect(stranger.setBatteryMode('low')).rejects.toThrow('That was not changed.'); // there is no room to keep it

  await noor.setBlurAtHome(true);
  expect((await noor.readMyLayers()).every((choice) => choice.blurAtHome)).toBe(true);
  expect(await noor.readKeepHistory()).toBe(true);
  await noor.setKeepHistory(false);
  expect(await noor.readKeepHistory()).toBe(false);
});

it('blocks for the user alone, and clears the phone of that person even if one place fails', async ({ ada, noor }) => {
  const broken = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('full'));
  const cleared = vi.fn<(me: string, blockedId: string) => Promise<void>>().mockResolvedValue();
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  // The failing listener is registered first, to show that the next one still runs and that the
  // failure is logged without making `blockPerson` reject.
  ada.onBlocked(broken);
  ada.onBlocked(cleared);
  await ada.blockPerson(noor.id);
  await ada.blockPerson(noor.id); // as after an answer that was lost
  expect(cleared).toHaveBeenCalledWith(ada.id, noor.id);
  expect(logged).toHaveBeenCalled();
  // Blocking twice leaves one entry, and Noor's own list doesn't show that she was blocked.
  expect([await ada.blockedUserIds(), await noor.blockedUserIds()]).toEqual([[noor.id], []]);
  await ada.unblockPerson(noor.id);
  expect(await ada.blockedUserIds()).toEqual([]);
});

it('files a report', async ({ backend, ada, circle }) => {
  const { id, noorThere } = await circle();
  await ada.reportSomething({ reason: 'spam', constellationId: id, memberId: noorThere });
  const { rows } = await backend.db.query('select reporter_id, reason, subject_member, note from public.reports');
  expect(rows).toEqual([{ reporter_id: ada.id, reason: 'spam', subject_member: noorThere, note: null }]);
  // A subject that the report doesn't have must not be sent as an explicit null.
  expect(sentTo('POST /rest/v1/reports')).not.toContainEqual(expect.objectContaining({ spark_id: null }));
});

it('asks for nothing once signed out, and changes nothing', async ({ ada, stranger }) => {
  await stranger.supabase.auth.signOut();
  // Emptied after signing out, so that the list shows only what the calls below send: the reads
  // answer empty and the changes reject, all without a request.
  requests.length = 0;
  expect([await stranger.myRooms(), await stranger.readMyLayers(), await stranger.readBatteryMode()]).toEqual([
    [],
    [],
    null,
  ]);
  await expect(stranger.setBatteryMode('low')).rejects.toThrow('Not signed in.');
  await expect(stranger.blockPerson(ada.id)).rejects.toThrow('Not signed in.');
  expect(requests).toEqual([]);
});
