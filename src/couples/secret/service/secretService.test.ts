import { expect, it } from 'vitest';
import { createPhone, createServer, seeded } from './phones.fake';
import { UNOPENED } from './secretService';

const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
const ada = { userId: '0a000000-0000-4000-8000-000000000000', name: 'Ada' };
const noor = { userId: '0b000000-0000-4000-8000-000000000000', name: 'Noor' };

async function couple(seed = 1) {
  const random = seeded(seed);
  const server = createServer();
  const phoneOf = (who: typeof ada, step?: () => void) =>
    createPhone(who.userId, server.backendFor(who.userId), random, step);
  const [hers, theirs] = [phoneOf(ada), phoneOf(noor)];
  const write = (from: typeof hers, text: string, id = from.service.newId()) =>
    from.service.sendText(from.me, ROOM, from.me === ada.userId ? noor : ada, { id, text, ttl: 0 });
  const read = (by: typeof hers) => by.service.receive(by.me, ROOM, by.me === ada.userId ? noor : ada);
  const prepare = (by: typeof hers) => by.service.prepare(by.me, ROOM, by.me === ada.userId ? noor : ada);
  return { random, server, phoneOf, hers, theirs, write, read, prepare };
}

it('lets the two write to each other once both have opened it, and leaves nothing on the way', async () => {
  const { server, hers, theirs, write, read, prepare } = await couple();
  expect(await prepare(hers)).toEqual({ kind: 'waiting' });
  expect(await prepare(theirs)).toMatchObject({ kind: 'ready' });
  expect(await prepare(hers)).toMatchObject({ kind: 'ready' });
  await write(theirs, ' Hello ');
  await write(hers, 'Hi');
  await hers.service.setTimer(hers.me, ROOM, noor, 60);
  expect(server.rows.every(({ envelope }) => !atob(envelope).includes('Hello'))).toBe(true);
  await Promise.all([read(hers), read(theirs)]);
  expect(hers.said()).toEqual(['me: Hi', 'line: You set disappearing messages to 1 minute.', 'them: Hello']);
  expect(theirs.said()).toEqual(['me: Hello', 'them: Hi', 'line: Ada set disappearing messages to 1 minute.']);
  expect((await theirs.service.readChat(theirs.me, ROOM)).timer).toBe(60);
  expect(server.rows).toEqual([]);
});

it('says a text once, though its answer was lost', async () => {
  const { server, hers, theirs, write, read, prepare } = await couple();
  for (const by of [hers, theirs, hers]) await prepare(by);
  const backend = server.backendFor(ada.userId);
  const random = seeded(9);
  let answers = 0;
  const lossy = createPhone(
    ada.userId,
    {
      ...backend,
      async send(...sent) {
        await backend.send(...sent);
        if (answers++ === 0) throw new Error('no network');
      },
    },
    random,
  );
  await lossy.service.moveHere(ada.userId);
  await prepare(theirs);
  await prepare(lossy);
  const id = lossy.service.newId();
  await expect(write(lossy, 'Once', id)).rejects.toThrow('no network');
  expect(await write(lossy, 'Once', id)).toBe('sent');
  await read(theirs);
  expect(theirs.said().filter((line) => line.endsWith('Once'))).toEqual(['them: Once']);
});

it('reads what was written to the old phone of somebody with a new one, tells of the key, and asks for a new comparison', async () => {
  const { phoneOf, hers, theirs, write, read, prepare } = await couple();
  for (const by of [hers, theirs, hers]) await prepare(by);
  const shown = await hers.service.codeFor(hers.me, ROOM);
  expect(shown?.code).toEqual((await theirs.service.codeFor(theirs.me, ROOM))?.code);
  if (!shown) throw new Error('There is no code.');
  expect(await hers.service.setVerified(hers.me, ROOM, shown.pinned, true)).toBe(true);
  await write(theirs, 'From the old phone');

  const newPhone = phoneOf(noor);
  expect(await prepare(newPhone)).toEqual({ kind: 'elsewhere' });
  await newPhone.service.moveHere(noor.userId);
  await prepare(newPhone);
  expect(await prepare(theirs)).toEqual({ kind: 'elsewhere' });

  expect(await write(hers, 'Still for the old one')).toBe('held');
  expect(hers.said()).toEqual([
    'them: From the old phone',
    "line: Noor's secret chat key changed, maybe a new phone. Compare your safety code again.",
  ]);
  expect(await prepare(hers)).toMatchObject({ kind: 'ready', pinned: { verified: false } });
  expect(await hers.service.setVerified(hers.me, ROOM, shown.pinned, true)).toBe(false);
  await write(hers, 'For the new one');
  await read(newPhone);
  expect(newPhone.said()).toEqual(['them: For the new one']);
});

it('takes over a key that changed while messages were on their way', async () => {
  const { phoneOf, hers, theirs, write, read, prepare } = await couple();
  for (const by of [hers, theirs, hers]) await prepare(by);
  const newPhone = phoneOf(noor);
  await newPhone.service.moveHere(noor.userId);
  await prepare(newPhone);
  await write(newPhone, 'I have a new phone');
  await read(hers); // without opening the chat anew
  expect(hers.said().at(-1)).toBe('them: I have a new phone');
  expect(hers.said()).toHaveLength(2);
});

it('shows one line for what nobody can open, and nothing twice', async () => {
  const { server, hers, theirs, write, read, prepare } = await couple();
  for (const by of [hers, theirs, hers]) await prepare(by);
  await write(hers, 'Real');
  const [row] = server.rows;
  if (!row) throw new Error('Nothing was sent.');
  server.rows.push({ ...row, id: theirs.service.newId() }, { ...row, id: theirs.service.newId(), envelope: 'AAAA' });
  await read(theirs);
  await read(theirs);
  expect(theirs.said()).toEqual(['them: Real', `line: ${UNOPENED}`, `line: ${UNOPENED}`]);
});

it('stores nothing for somebody who has signed out', async () => {
  const { hers, theirs, write, prepare } = await couple();
  for (const by of [hers, theirs, hers]) await prepare(by);
  hers.phone.isHere = false;
  await expect(write(hers, 'Late')).rejects.toThrow('secret_signed_out');
  expect(hers.lines).toEqual([]);
});

it('loses no text when storage fails at any step', async () => {
  for (let seed = 1; seed <= 25; seed++) {
    const { random, server, phoneOf, write, read, prepare } = await couple(seed);
    let works = true;
    const step = () => {
      if (!works && random.below(8) === 0) throw new Error('storage');
    };
    const phones = [phoneOf(ada, step), phoneOf(noor, step)] as const;
    for (const by of [phones[0], phones[1], phones[0]]) await prepare(by);
    const sent: string[][] = [[], []];
    works = false;
    for (let n = 0; n < 40; n++) {
      const who = random.below(2);
      const phone = phones[who as 0 | 1];
      if (random.below(3) === 0) {
        await read(phone).catch(() => {});
        continue;
      }
      const id = phone.service.newId();
      const text = `${who}.${n}`;
      for (let tries = 0; tries < 20; tries++) {
        if ((await write(phone, text, id).catch(() => null)) === 'sent') break;
      }
      sent[1 - who]?.push(text);
    }
    works = true;
    for (const phone of phones) await read(phone);
    phones.forEach(({ lines }, who) => {
      const read = lines.filter((line) => line.who !== 'me').map(({ body }) => body);
      expect(read.toSorted()).toEqual(sent[who]?.toSorted());
    });
    expect(server.rows).toEqual([]);
  }
});
