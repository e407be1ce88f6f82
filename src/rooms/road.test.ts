/*
 * Takes three people through the life of a room against a backend: creating, joining, sharing,
 * writing, reading, blocking and signing out. `view` gathers what one person can read, so that the
 * two members and the stranger can be compared at the same points. The long test is one story in
 * which each step needs the state left by those before it. A shorter one checks that reads fail,
 * and don't come back empty, when the network is gone.
 */
import { expect, vi } from 'vitest';
import { type Person, withPeople } from '@/testing/people';

/**
 * Joins the functions of all these modules into one object, through which each person in the tests
 * acts.
 */
const modules = async () => ({
  ...(await import('@/backend/client/ask')),
  ...(await import('./people/blocks')),
  ...(await import('@/backend/data/chatPrefs')),
  ...(await import('@/backend/data/checkIns')),
  ...(await import('./joinCodes')),
  ...(await import('./members')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/moments/momentsData')),
  ...(await import('./ledger/presenceData')),
  ...(await import('./roomsData')),
  ...(await import('./sharing')),
  ...(await import('@/backend/data/unread')),
  ...(await import('@/backend/media/chatMedia')),
  ...(await import('@/moments/momentFiles')),
  ...(await import('@/backend/data/owner')),
  ...(await import('@/backend/media/signedAddresses')),
});
type Somebody = Person<typeof modules>;
const it = withPeople(['Ada', 'Noor', 'Stranger'], modules);

/** The smallest JPEG that passes the checks, at an address that Node can read like a file. */
const PHOTO = `data:;base64,${Buffer.from([0xff, 0xd8, 0xff, 0xda, 0, 2, 1, 2, 3, 0xff, 0xd9]).toString('base64')}`;

/** Everything that somebody can read of a room and its people. */
async function view(person: Somebody, room: string) {
  // Leaves out what isn't shared, so somebody who shows nothing becomes an empty text but keeps
  // their place in the list.
  const textOf = (...parts: (string | null)[]) => parts.filter(Boolean).join(', ');
  return {
    rooms: (await person.myRooms()).map(({ name }) => name),
    people: (await person.roomPeople(room)).map(({ name }) => name),
    sharing: [...(await person.readMemberChoices(room)).values()].map(({ shares }) => shares),
    presence: (await person.readLedger(room)).map((entry) => textOf(entry.glow, entry.placeLabel, entry.activity)),
    messages: (await person.listMessages(room)).map(({ kind, body }) => body ?? kind),
    checkIns: (await person.readFlares(room)).map(({ answer }) => answer),
    moments: (await person.listSparks()).map(({ caption }) => caption),
    unread: (await person.readUnread()).get(room)?.unread,
  };
}
/**
 * `unread` isn't listed: it is undefined for a room that somebody isn't in, and `toEqual` takes
 * that as absent.
 */
const nothing = { rooms: [], people: [], sharing: [], presence: [], messages: [], checkIns: [], moments: [] };

it('takes no lost connection for an empty answer', async ({ ada }) => {
  const { id: room } = await ada.createRoom('Away', 'friends', {
    place: true,
    glow: true,
    activity: true,
    battery: true,
  });
  const { fetch } = globalThis;
  // Replaced only now, since creating the room needs the network.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('fetch failed')));
  const reads = {
    rooms: ada.myRooms(),
    people: ada.roomPeople(room),
    choices: ada.readMemberChoices(room),
    own: ada.readMyLayers(),
    battery: ada.readBatteryMode(),
    history: ada.readKeepHistory(),
    ledger: ada.readLedger(room),
    messages: ada.listMessages(room),
    checkIns: ada.readFlares(room),
    moments: ada.listSparks(),
    unread: ada.readUnread(),
    prefs: ada.readChatPrefs(room),
    disappearing: ada.readDisappearing(room),
    blocked: ada.blockedUserIds(),
  };
  // Waits for all of them, whatever their outcome, before the network is put back. `leaveRoom`
  // below needs it again.
  const outcomes = await Promise.allSettled(Object.values(reads));
  vi.stubGlobal('fetch', fetch);
  // Collects names instead of a count, so a failing test says which read passed off the lost
  // connection as an answer.
  const answered = Object.keys(reads).filter((_, n) => outcomes[n]?.status === 'fulfilled');
  expect(answered).toEqual([]);
  await ada.leaveRoom(room);
});

it('leads two people from a new room to signing out, and shows a stranger nothing of it', async ({
  ada,
  noor,
  stranger,
}) => {
  const consent = { place: true, glow: true, activity: false, battery: false };
  const { id: room, code } = await ada.createRoom('Home', 'friends', consent);
  expect(await noor.joinRoom(code, consent)).toMatchObject({ ok: false, why: 'unknown' }); // so she asks
  await noor.ask(noor.supabase.rpc('request_to_join', { p_code: code, ...noor.consentArgs(consent) }));
  const [request] = await ada.ask(ada.supabase.rpc('join_requests_to_me'));
  await ada.ask(ada.supabase.rpc('answer_join_request', { p_request: request?.id ?? '', p_accept: true }));
  // Accepting the request has already made her a member, so the same code now answers with
  // `already`.
  expect(await noor.joinRoom(code, consent)).toEqual({ ok: true, id: room, already: true });
  // Relies on the order of the list: the one who created the room comes first.
  const [adaThere = '', noorThere = ''] = (await noor.roomPeople(room)).map(({ memberId }) => memberId);

  const everybody = [ada, noor, stranger];
  // Sets, so a message that is heard twice counts once.
  const heard = everybody.map(() => new Set<string | null>());
  const stops = everybody.map((person, n) => person.onMessage(room, ({ body, kind }) => heard[n]?.add(body ?? kind)));
  const isJoined = ({ supabase }: Somebody) => supabase.getChannels().some(({ state }) => state === 'joined');
  // Nothing may be sent before all three are listening, or a message could be missed. The
  // stranger's channel must be joined too; otherwise hearing nothing would prove nothing.
  await vi.waitFor(() => expect(everybody.every(isJoined)).toBe(true));

  const now = { captured_at: new Date().toISOString(), activity: 'working' } as const; // which neither shares
  await ada.ask(
    ada.supabase.from('beacons').upsert({ member_id: adaThere, ...now, glow: 'low', place_label: 'Lekki' }),
  );
  await noor.ask(
    noor.supabase.from('beacons').upsert({ member_id: noorThere, ...now, glow: 'buzzing', place_label: 'Yaba' }),
  );
  await noor.sendMessage(room, noorThere, 'Made it');

  const fromAda = { constellationId: room, senderMemberId: adaThere, uri: PHOTO };
  const photo = { id: crypto.randomUUID(), kind: 'photo', path: `${room}/${ada.id}/1.jpg` } as const;
  // This one has a body and the photo has none, so they appear below as "7" and "photo".
  const note = { id: crypto.randomUUID(), kind: 'voice', path: `${room}/${ada.id}/2.m4a`, body: '7' } as const;
  await ada.sendMediaMessage({ ...fromAda, ...photo });
  await ada.sendMediaMessage({ ...fromAda, ...note });

  await ada.sendFlares(room, adaThere, 'home_safe', 'Home safe?', [{ memberId: noorThere, name: 'Noor' }]);
  const [checkIn] = await noor.readFlares(room);
  await noor.answerFlare(checkIn?.id ?? '', 'home_safe', 'Home now');

  // Chosen here and not left to the backend, because the path of the file contains it and the
  // upload comes before the post.
  const id = crypto.randomUUID();
  const mediaPath = `${room}/${noor.id}/${id}.jpg`;
  const durationMs = await noor.uploadMomentFile({ kind: 'photo', uri: PHOTO, path: mediaPath });
  const moment = { id, constellationId: room, kind: 'photo', caption: 'The view', mediaPath, durationMs } as const;
  await noor.postMoment({ ...moment, recipients: [adaThere] });
  await ada.markSparkSeen(id);
  // One recipient was named, so the total is 1 and leaves out the one who posted.
  expect(await noor.momentSeenCount(id)).toEqual({ seen: 1, total: 1 });

  // The check-in adds a message of its own to the chat, the last of these four.
  const messages = ['Made it', 'photo', '7', 'Home safe? · to Noor'];
  const sharing = { ...consent, exact: false };
  const shared = {
    rooms: ['Home'],
    people: ['Ada', 'Noor'],
    sharing: [sharing, sharing],
    presence: ['low, Lekki', 'buzzing, Yaba'],
    messages,
    checkIns: ['Home now'],
    moments: ['The view'],
  };
  // Own messages don't count as unread: one of the four came from the guest, so the host has 1
  // unread and the guest has 3.
  expect(await view(ada, room)).toEqual({ ...shared, unread: 1 });
  expect(await view(noor, room)).toEqual({ ...shared, unread: 3 });
  expect(await view(stranger, room)).toEqual(nothing);
  // The members also hear what they wrote themselves.
  await vi.waitFor(() => expect(heard.map((texts) => [...texts])).toEqual([messages, messages, []]));
  for (const [bucket, path] of [
    ['media', photo.path],
    ['media', note.path],
    ['moments', mediaPath],
  ] as const) {
    const addresses = await Promise.all(everybody.map((person) => person.signedUrl(bucket, path)));
    // No address and an address that doesn't open both count as closed.
    const opened = await Promise.all(addresses.map(async (address) => address !== null && (await fetch(address)).ok));
    expect(opened).toEqual([true, true, false]);
  }

  const newest = (await noor.listMessages(room)).at(-1);
  await noor.markRoomRead(room, newest?.id ?? '');
  await noor.setChatMuted(room, true);
  expect((await noor.readUnread()).get(room)?.unread).toBe(0);
  // Muting is personal: the other member's setting stays as it was.
  expect(await Promise.all([noor, ada].map((person) => person.readChatPrefs(room)))).toMatchObject([
    { muted: true },
    { muted: false },
  ]);

  await noor.blockPerson(ada.id);
  await ada.sendMessage(room, adaThere, 'Are you there?');
  // Waits until the sender has heard the message, so that the next line doesn't look before it has
  // gone round.
  await vi.waitFor(() => expect(heard[0]).toContain('Are you there?'));
  expect(heard[1]).not.toContain('Are you there?');
  // Blocking works backwards as well: the earlier messages of the blocked person are gone, and
  // only her own is left. Presence is blank in both directions, and the blocked person loses the
  // moment too.
  expect(await view(noor, room)).toMatchObject({ presence: ['', 'buzzing, Yaba'], messages: ['Made it'], unread: 0 });
  expect(await view(ada, room)).toMatchObject({ presence: ['low, Lekki', ''], moments: [] });

  for (const stop of stops) stop();
  await noor.supabase.auth.signOut();
  // Names the other member as owner while nobody is signed in. That alone opens nothing: the rooms
  // come back empty, the messages are refused with Postgres's code for missing privileges, and the
  // photo gets no address.
  noor.setOwner(ada.id);
  expect(await noor.myRooms()).toEqual([]);
  await expect(noor.listMessages(room)).rejects.toMatchObject({ code: '42501' });
  expect(await noor.signedUrl('media', photo.path)).toBeNull();
});
