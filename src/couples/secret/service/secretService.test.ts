/*
 * Runs whole chats between phones in memory and checks what each one shows after lost answers,
 * killed apps, moved chats, changed keys and damaged entries. `couple` gives a test a fresh server
 * and two phones that are ready to write; the test then breaks one step through `server.answer`,
 * the `step` of a phone, its held entries or the rows themselves. `phoneOf` makes a further phone
 * with empty stores. While the server has a key of that person from another device, such a phone
 * must call `moveHere` before `prepare` can make it ready.
 */
import { expect, it } from 'vitest';
import { createPhone, createServer, seeded, type Step } from './phones.fake';
import type { SecretTimer } from '../session/payload';
import { BATCH, UNOPENED } from './secretService';

const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
const ada = { userId: '0a000000-0000-4000-8000-000000000000', name: 'Ada' };
const noor = { userId: '0b000000-0000-4000-8000-000000000000', name: 'Noor' };
/**
 * Notes are stored with `who: 'line'`, hence the prefix that `said` puts before the text.
 */
const NEW_KEY = "line: Noor's secret chat key changed, maybe a new phone. Compare your safety code again.";

/** The two with the chat open, and what they do. */
async function couple() {
  const random = seeded(1);
  const server = createServer();
  // Every phone draws from the one random source, so two phones don't come up with the same ids or
  // keys.
  const phoneOf = (who: typeof ada, step?: Step) => {
    const { service, ...phone } = createPhone(who.userId, server, random, step);
    // The partner is found by comparing objects, so callers must pass `ada` or `noor` themselves,
    // not copies.
    const place = [who.userId, ROOM, who === ada ? noor : ada] as const;
    return {
      ...phone,
      service,
      prepare: () => service.prepare(...place),
      // The text is stored before it is sent. If sending throws or answers "held", it stays on the
      // phone as unsent.
      async write(text: string, ttl: SecretTimer = 0) {
        await service.write(who.userId, ROOM, { text, ttl });
        return service.sendWritten(...place);
      },
      send: (isAsked: boolean) => service.sendWritten(...place, isAsked),
      unsent: async () =>
        (await service.readChat(who.userId, ROOM)).lines.filter(({ isUnsent }) => isUnsent).map(({ body }) => body),
      setTimer: (ttl: 0 | 5 | 60) => service.setTimer(...place, { ttl }),
      read: () => service.receive(...place),
      said: () => phone.said(ROOM),
    };
  };
  const [hers, theirs] = [phoneOf(ada), phoneOf(noor)];
  // Her first turn only publishes her key, as his isn't there yet. His turn finds hers and
  // publishes his own, and her second turn finds that.
  for (const phone of [hers, theirs, hers]) await phone.prepare();
  return { server, phoneOf, hers, theirs };
}

it('lets the two write to each other once both have opened it, and leaves nothing on the way', async () => {
  const { server, phoneOf } = await couple();
  // With no key on the server, the two new phones make and publish their own instead of answering
  // "elsewhere".
  server.keys.clear();
  const [hers, theirs] = [phoneOf(ada), phoneOf(noor)];
  expect(await hers.prepare()).toEqual({ kind: 'waiting' });
  expect(await theirs.prepare()).toMatchObject({ kind: 'ready' });
  expect(await hers.prepare()).toMatchObject({ kind: 'ready' });
  await theirs.write(' Hello ');
  await hers.write('Hi');
  // Nothing is left after trimming, so this neither shows a line nor sends a row.
  await hers.write('  ');
  await hers.setTimer(60);
  expect(server.rows.every(({ envelope }) => !atob(envelope).includes('Hello'))).toBe(true);
  await Promise.all([hers.read(), theirs.read()]);
  const changed = 'set disappearing messages to 1 minute.';
  expect(await hers.said()).toEqual(['them: Hello', 'me: Hi', `line: You ${changed}`]);
  expect(await theirs.said()).toEqual(['me: Hello', 'them: Hi', `line: Ada ${changed}`]);
  expect((await theirs.service.readChat(noor.userId, ROOM)).timer).toBe(60);
  expect(server.rows).toEqual([]);
});

it('is ready for at least one of two who open it at the same time', async () => {
  const { server, phoneOf } = await couple();
  server.keys.clear();
  // A phone that had no key on the server publishes its own and then reads the partner's again.
  // Whichever publishes last therefore finds the other's key.
  const states = await Promise.all([phoneOf(ada).prepare(), phoneOf(noor).prepare()]);
  expect(states.map(({ kind }) => kind)).toContain('ready');
});

it('says a text once, though its answer was lost', async () => {
  const { server, hers, theirs } = await couple();
  let answers = 0;
  server.answer = () => {
    // Only the first change loses its answer. The row is on the server by then, because `answer`
    // runs after the change.
    if (answers++ === 0) throw new Error('no network');
  };
  await expect(hers.write('Once')).rejects.toThrow('no network');
  expect(await hers.unsent()).toEqual(['Once']);
  await theirs.read();
  // The first row was read and removed, so this puts it on the server again, with the id and
  // envelope that were stored before the first try. His phone knows that id and adds no second
  // line.
  expect(await hers.send(false)).toBe('sent');
  await theirs.read();
  expect([await hers.said(), await theirs.said()]).toEqual([['me: Once'], ['them: Once']]);
});

it.each([
  ['before it left the phone', false],
  ['before the answer came', true],
])('keeps a text for both when the app is killed %s', async (_when, hasArrived) => {
  const { server, hers, theirs } = await couple();
  server.answer = () => {
    // Taking the row back makes it look as if the message had never reached the server.
    if (!hasArrived) server.rows.pop();
    hers.phone.isHere = false; // nothing more is stored
    throw new Error('killed');
  };
  await expect(hers.write('Good night')).rejects.toThrow('killed');
  server.answer = () => {};
  hers.phone.isHere = true;
  // `write` stores the text as unsent before the service locks or sends it, so it outlives the
  // app.
  expect(await hers.unsent()).toEqual(['Good night']);
  await hers.send(false);
  await theirs.read();
  expect([await hers.said(), await theirs.said()]).toEqual([['me: Good night'], ['them: Good night']]);
  expect(await hers.unsent()).toEqual([]);
});

it('locks a text anew when its answer was lost and the partner has another phone since, once somebody wants that', async () => {
  const { server, phoneOf, hers } = await couple();
  server.answer = () => {
    // The hook replaces itself, so just this one send fails.
    server.answer = () => {};
    throw new Error('no network');
  };
  await expect(hers.write('For whichever phone')).rejects.toThrow('no network');
  const newPhone = phoneOf(noor);
  await newPhone.service.moveHere(noor.userId);
  await newPhone.prepare();
  await hers.prepare();
  // The text was meant for the key that was pinned when it was written. `prepare` has pinned the
  // new phone's key since, so the text waits.
  expect(await hers.send(false)).toBe('held');
  // Asked for, it is locked for the new key under a new message id.
  expect(await hers.send(true)).toBe('sent');
  await newPhone.read();
  // The first envelope is still on the server. The new phone can't open it, so it shows that line
  // before the text.
  expect(await newPhone.said()).toEqual([`line: ${UNOPENED}`, 'them: For whichever phone']);
});

it('reads what was written to the old phone of somebody with a new one, tells of the key, and asks for a new comparison', async () => {
  const { phoneOf, hers, theirs } = await couple();
  const shown = await hers.service.codeFor(ada.userId, ROOM);
  expect(shown?.code).toEqual((await theirs.service.codeFor(noor.userId, ROOM))?.code);
  if (!shown) throw new Error('There is no code.');
  expect(await hers.service.setVerified(ada.userId, ROOM, shown.pinned, true)).toBe(true);
  await theirs.write('From the old phone');

  const newPhone = phoneOf(noor);
  // The server has his key under the old phone's device, and this phone has no identity of its own
  // yet.
  expect(await newPhone.prepare()).toEqual({ kind: 'elsewhere' });
  await newPhone.service.moveHere(noor.userId);
  await newPhone.prepare();
  expect(await theirs.prepare()).toEqual({ kind: 'elsewhere' });

  // Sending finds the new key and stops. Before the key is taken over, `collect` opens the waiting
  // row with the old session, which is why his text shows although nobody called `read`.
  expect(await hers.write('Still for the old one')).toBe('held');
  expect(await hers.said()).toEqual(['them: From the old phone', 'me: Still for the old one', NEW_KEY]);
  expect(await hers.prepare()).toMatchObject({ kind: 'ready', pinned: { verified: false } });
  // `shown` still holds the old key, so a comparison made with it can't mark the new one.
  expect(await hers.service.setVerified(ada.userId, ROOM, shown.pinned, true)).toBe(false);
  await hers.write('For the new one');
  await newPhone.read();
  // The text that was held isn't here: it keeps waiting, since the later send wasn't asked to
  // include it.
  expect(await newPhone.said()).toEqual(['them: For the new one']);
});

it('takes over a key that changed while messages were on their way', async () => {
  const { phoneOf, hers } = await couple();
  const newPhone = phoneOf(noor);
  await newPhone.service.moveHere(noor.userId);
  await newPhone.prepare();
  await newPhone.write('I have a new phone');
  // The old session can't open the row, so `collect` fetches the newest key, tells of it, and
  // tries the same row once more.
  await hers.read(); // without opening the chat anew
  expect((await hers.said()).toSorted()).toEqual([NEW_KEY, 'them: I have a new phone']);
});

it('goes on where it was when a partner is back on the phone from before', async () => {
  const { server, phoneOf, hers, theirs } = await couple();
  await hers.write('One');
  await theirs.write('Two');
  const newPhone = phoneOf(noor);
  await newPhone.service.moveHere(noor.userId);
  await hers.prepare();
  server.keys.delete(noor.userId); // signed out there
  await theirs.read();
  // With no key published, the old phone uses the identity that it kept and publishes it again.
  expect(await theirs.prepare()).toMatchObject({ kind: 'ready' });
  await theirs.write('Back again');
  await hers.read();
  await hers.write('Good');
  await theirs.read();
  // One is for the move to the new phone and one for the way back.
  expect((await hers.said()).filter((line) => line === NEW_KEY)).toHaveLength(2);
  expect((await hers.said()).at(-1)).toBe('me: Good');
  expect(await theirs.said()).toEqual(['them: One', 'me: Two', 'me: Back again', 'them: Good']);
});

it('takes new keys when a chat was lost, and both write on', async () => {
  const { server, hers, theirs } = await couple();
  await theirs.write('Before');
  await hers.read();
  const before = server.keys.get(noor.userId)?.pub;
  const shown = await theirs.service.codeFor(noor.userId, ROOM);
  if (shown) await theirs.service.setVerified(noor.userId, ROOM, shown.pinned, true);
  // Only the session goes. The identity still lists this chat as begun, so `join` makes new keys
  // for the same device rather than use the old ones from the start again.
  theirs.held.delete(`velmora.secret.session.${ROOM}`);
  await theirs.write('After');
  // The safety code is made from both keys, so his new one undoes the comparison, although hers is
  // unchanged.
  expect(await theirs.prepare()).toMatchObject({ kind: 'ready', pinned: { verified: false } });
  expect(server.keys.get(noor.userId)?.pub).not.toBe(before);
  await hers.read();
  await hers.write('Heard');
  await theirs.read();
  expect((await hers.said()).toSorted()).toEqual([NEW_KEY, 'me: Heard', 'them: After', 'them: Before']);
  expect(await theirs.said()).toEqual(['me: Before', 'me: After', 'them: Heard']);
});

it.each(['identity', `session.${ROOM}`, `peer.${ROOM}`, 'rooms', 'dbkey'])(
  'gets over a damaged entry for %s',
  async (entry) => {
    // Empty text, JSON that breaks off, JSON of the wrong shape, and text that isn't JSON, each on
    // a fresh couple.
    for (const damage of ['', '{', 'null', '7', '[]', '{"v":1}', 'QQ==']) {
      const { hers, theirs } = await couple();
      await hers.said();
      hers.held.set(`velmora.secret.${entry}`, damage);
      const { kind } = await hers.prepare();
      // Without a readable identity the phone can't show that the published device is its own, so
      // the chat has to be moved here again.
      if (kind === 'elsewhere') await hers.service.moveHere(ada.userId);
      for (const phone of [hers, theirs]) await phone.prepare();
      await hers.write('Hello');
      await theirs.write('Hi');
      for (const phone of [hers, theirs]) await phone.read();
      // Repairs may add lines of their own, so only the end is compared. On his phone "Hello"
      // comes just before his own "Hi".
      expect([(await hers.said()).at(-1), (await theirs.said()).at(-2)]).toEqual(['them: Hi', 'them: Hello']);
    }
  },
);

it('takes in what somebody wrote who has signed out since', async () => {
  const { server, hers, theirs } = await couple();
  await theirs.write('Good night');
  server.keys.delete(noor.userId);
  // There is no key to write to, but her session stays, and `read` needs nothing else to open the
  // row.
  expect(await hers.prepare()).toEqual({ kind: 'waiting' });
  await hers.read();
  expect(await hers.said()).toEqual(['them: Good night']);
});

it('leaves what it can not open to the phone that the chat has moved to', async () => {
  const { server, phoneOf, hers, theirs } = await couple();
  const newPhone = phoneOf(ada);
  await newPhone.service.moveHere(ada.userId);
  await newPhone.prepare();
  await theirs.prepare();
  await theirs.write('For the new phone');
  // The envelope is locked for her new phone. The old one learns that the chat is elsewhere, so it
  // adds no line and leaves the row.
  expect(await hers.read()).toBe(false);
  expect([await hers.said(), server.rows.length]).toEqual([[], 1]);
  expect(await newPhone.read()).toBe(true);
  expect(await newPhone.said()).toEqual(['them: For the new phone']);
});

it('takes in everything that waits, also when nothing can be deleted or the first rows are for nobody', async () => {
  const { server, phoneOf, hers, theirs } = await couple();
  // These 205 rows fill the first batch of 200, so the real message is row 206 and comes with the
  // second batch. Each gets its own time, because the next batch starts after the last `created`.
  for (let n = 0; n < BATCH + 5; n++) {
    const created = new Date((server.clock += 1)).toISOString();
    server.rows.push({ id: seeded(n + 50).uuid(), envelope: 'AAAA', created, by: noor.userId });
  }
  await theirs.write('Behind them all');
  const newPhone = phoneOf(noor);
  await newPhone.service.moveHere(noor.userId);
  await hers.prepare(); // opens what the old phone wrote, and leaves the rest
  expect(await hers.said()).toEqual(['them: Behind them all', NEW_KEY]);

  server.answer = () => {
    throw new Error('no network');
  };
  // A copy, since the server removes a row before its answer is lost, which empties the original
  // during the read.
  const rows = [...server.rows];
  hers.phone.reports.length = 0;
  await hers.read();
  // Each of the 205 failed removals is reported, and none of them stops the loop.
  expect(hers.phone.reports.filter((where) => where === 'secret.ack')).toHaveLength(rows.length);
});

it('brings nothing twice, nor back when its time was over, whatever its row is called', async () => {
  const { server, phoneOf, theirs } = await couple();
  let isFull = false;
  const hers = phoneOf(ada, (where) => {
    if (isFull && where === 'secrets') throw new Error('storage');
  });
  await hers.service.moveHere(ada.userId);
  for (const phone of [hers, theirs]) await phone.prepare();
  await theirs.write('Soon gone', 5);
  const [row] = server.rows;
  if (!row) throw new Error('Nothing was sent.');
  const { id } = row;
  // The row now has another id than the message inside it.
  row.id = '5a1f0c3e-0000-4000-8000-00000000000a';
  // Reads the chat once while the secrets can still be written, as that asks for the local key.
  await hers.said();
  isFull = true;
  await expect(hers.read()).rejects.toThrow('storage'); // the line is there, and the session as before
  isFull = false;
  // Puts the same envelope on the server as the only row, under the given id, and expects it to be
  // taken away.
  const again = async (id: string) => {
    server.rows.splice(0, Infinity, { ...row, id });
    await hers.read();
    expect(server.rows).toEqual([]);
    return hers.said();
  };
  // The line was stored under the id inside the message, so a row with that id is known and isn't
  // opened.
  expect(await again(id)).toEqual(['them: Soon gone']);
  const { lines } = await hers.service.readChat(ada.userId, ROOM);
  await hers.service.shown(ada.userId, ROOM, [lines[0]?.id ?? '']);
  // Six seconds are more than the five that began when the line was shown.
  server.clock += 6000;
  expect(await hers.said()).toEqual([]);
  expect(await again(id)).toEqual([]);
  // This row id is unknown, and the session, which was never saved after the first read, can still
  // open the envelope. The id inside shows that the message was here before.
  expect(await again('5a1f0c3e-0000-4000-8000-00000000000b')).toEqual([]);
});

it('ends with one timer on both phones, in whatever order the changes come', async () => {
  const { phoneOf, hers, theirs, server } = await couple();
  const timers = async () =>
    Promise.all(
      [hers, theirs].map(async ({ service, me }) => {
        const { timer } = await service.readChat(me, ROOM);
        return timer;
      }),
    );
  await hers.setTimer(5);
  await theirs.setTimer(60); // before hers has come
  await Promise.all([hers.read(), theirs.read()]);
  // His change was made later on the shared clock, so hers, arriving afterwards, is only noted as
  // done.
  expect(await timers()).toEqual([60, 60]);

  await hers.setTimer(5);
  await hers.setTimer(0);
  const [first, second] = server.rows.splice(0);
  // The later change comes first. The earlier one then has a smaller `at` than the stored `setAt`
  // and doesn't bring back 5.
  for (const row of [second, first]) {
    if (row) server.rows.push(row);
    await theirs.read();
  }
  expect(await timers()).toEqual([0, 0]);
  expect((await theirs.said()).at(-1)).toBe('line: Ada turned off disappearing messages.');

  server.clock -= 3_600_000; // another phone, whose clock is behind
  const newPhone = phoneOf(noor);
  await newPhone.service.moveHere(noor.userId);
  await newPhone.prepare();
  await newPhone.setTimer(60);
  // Her last change is about an hour ahead of his clock. On meeting the new key her phone sets
  // `setAt` to 0, so his 60 is taken all the same.
  await hers.read();
  expect((await timers())[0]).toBe(60);
});

it('tells of a new key also when it comes with another id, or when the trusted one was lost', async () => {
  const { hers } = await couple();
  const pinned = `velmora.secret.peer.${ROOM}`;
  const kept = hers.held.get(pinned) ?? '';
  // The key stays as it was, but the pinned entry now names another user.
  hers.held.set(pinned, kept.replace(noor.userId, ada.userId));
  await hers.prepare();
  expect(await hers.said()).toEqual([NEW_KEY]);
});

it('knows the key of a partner in a new room, too, and tells of another one there', async () => {
  const { phoneOf, hers } = await couple();
  const enter = async (room: string) => {
    await hers.service.prepare(ada.userId, room, noor);
    return (await hers.service.readChat(ada.userId, room)).lines.map(({ body }) => `line: ${body}`);
  };
  // This room has no pinned key and no session, so the key trusted for this partner elsewhere is
  // compared. It is the same one, and nothing is said.
  expect(await enter(ROOM.replace(/1$/, '2'))).toEqual([]);
  await phoneOf(noor).service.moveHere(noor.userId); // or a server that puts itself between the two
  expect(await enter(ROOM.replace(/1$/, '3'))).toEqual([NEW_KEY]);
});

it('says of a message that waited for too long that it can not be opened', async () => {
  const { server, hers, theirs } = await couple();
  await theirs.write('Too late');
  for (const row of server.rows) row.envelope = 'AA=='; // as the server leaves it
  await hers.read();
  // It is opened again after a look at the newest keys. Only when that fails too does the line
  // appear and the row go.
  expect([await hers.said(), server.rows]).toEqual([[`line: ${UNOPENED}`], []]);
});

it('tells of a new key also when the phone could not store that at first', async () => {
  const { phoneOf, theirs } = await couple();
  let isFull = false;
  const hers = phoneOf(ada, (where) => {
    if (isFull && where === 'database') throw new Error('storage');
  });
  await hers.service.moveHere(ada.userId);
  for (const phone of [hers, theirs]) await phone.prepare();
  await theirs.service.moveHere(noor.userId);
  isFull = true;
  // The note is stored before the new key is pinned. As the note fails, the old key stays pinned,
  // and the next `prepare` sees the change again.
  await expect(hers.prepare()).rejects.toThrow('storage');
  isFull = false;
  await hers.prepare();
  expect(await hers.said()).toEqual([NEW_KEY]);
});

it('stores and sends nothing more from the moment that somebody signs out', async () => {
  // Each round lets one more thing be stored before the person signs out, until a round in which
  // no work fails.
  for (let steps = 0, isThrough = false; !isThrough; steps++) {
    const { server, phoneOf, theirs } = await couple();
    let left = Infinity;
    // Signing out happens within a step, and that one store still goes through. Any step after it
    // throws "Stored.", which the check of the failures below doesn't accept.
    const phone = phoneOf(ada, () => {
      if (!phone.phone.isHere) throw new Error('Stored.');
      if (left-- === 0) phone.phone.isHere = false;
    });
    await phone.service.moveHere(ada.userId);
    await theirs.prepare();
    await theirs.write('On its way');
    // Until here `left` is infinite, so preparing the phone uses up no steps.
    left = steps;
    const work = [phone.prepare(), phone.write('Late'), phone.read(), phone.setTimer(5)];
    const failures = (await Promise.allSettled(work)).filter(({ status }) => status === 'rejected');
    for (const failure of failures) expect(failure).toMatchObject({ reason: { message: 'secret_signed_out' } });
    isThrough = failures.length === 0;
    expect(steps).toBeLessThan(40);
    // Only round 0 looks at the rows, since in later rounds something may rightly have been sent
    // before the sign-out.
    expect(server.rows.filter(({ by }) => by === ada.userId && steps === 0)).toEqual([]);
  }
});
