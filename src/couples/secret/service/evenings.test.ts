import { expect, it } from 'vitest';
import { createPhone, createServer, seeded } from './phones.fake';

const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
const people = [
  { userId: '0a000000-0000-4000-8000-000000000000', name: 'Ada' },
  { userId: '0b000000-0000-4000-8000-000000000000', name: 'Noor' },
] as const;
type Who = 0 | 1;

/** Two people with a phone each, on which anything may fail once `trouble.is` says so. */
async function evening(seed: number) {
  const random = seeded(seed);
  const server = createServer();
  const trouble = { is: false };
  const perhaps = (in_: number) => trouble.is && random.below(in_) === 0;
  server.answer = () => {
    if (perhaps(10)) throw new Error('no network');
  };
  function phoneOf(who: Who) {
    const { service, ...phone } = createPhone(people[who].userId, server, random, () => {
      if (perhaps(20)) throw new Error('storage');
    });
    const place = [people[who].userId, ROOM, people[who ? 0 : 1]] as const;
    return {
      ...phone,
      prepare: () => service.prepare(...place),
      moveHere: () => service.moveHere(people[who].userId),
      read: () => service.receive(...place),
      async lines() {
        const was = trouble.is;
        trouble.is = false;
        const { lines } = await service.readChat(people[who].userId, ROOM);
        trouble.is = was;
        return lines;
      },
      trusted: () => /"pub":"(.*?)"/.exec(phone.held.get(`velmora.secret.peer.${ROOM}`) ?? '')?.[1],
      /** Tries until it is sent, as a person would. False when it isn't yet. */
      async write(text: string) {
        let isKept = false;
        for (let tries = 0; tries < 30; tries++) {
          const send = () => service.sendWritten(...place, true);
          const write = () =>
            service.write(people[who].userId, ROOM, { text, ttl: 0 }).then(() => void (isKept = true));
          if ((await (isKept ? send() : write()).catch(() => null)) === 'sent') return true;
        }
        return false;
      },
    };
  }
  const phones = [phoneOf(0), phoneOf(1)];
  const at = (who: Who) => phones[who] ?? phoneOf(who);
  for (const who of [0, 1, 0] as const) await at(who).prepare();
  trouble.is = true;
  return { random, server, trouble, phones, phoneOf, at };
}

/** Text is locked by adding a stream to it. All payloads begin alike, so two with one stream do so when locked, too. */
function lockedAlike(envelopes: Iterable<string>) {
  const beginnings = Array.from(envelopes, (envelope) => atob(envelope).slice(42, 54));
  return beginnings.length - new Set(beginnings).size;
}

it('brings each text once, whatever fails, but for those to and from a phone that was left', async () => {
  for (let seed = 1; seed <= 10; seed++) {
    const { random, server, trouble, phones, phoneOf, at } = await evening(seed);
    const sent: { to: Who; text: string; phone: unknown; isMet: boolean }[] = [];
    const left: { who: Who; phone: ReturnType<typeof at> }[] = [];
    for (let n = 0; n < 60; n++) {
      const who = random.below(2) as Who;
      const other = who ? 0 : 1;
      if (random.below(3) === 0)
        await at(who)
          .read()
          .catch(() => {});
      else if (seed % 2 && random.below(12) === 0) {
        left.push({ who, phone: at(who) });
        phones[who] = phoneOf(who);
        for (let tries = 0; tries < 30; tries++)
          if (
            await at(who)
              .moveHere()
              .then(
                () => true,
                () => false,
              )
          )
            break;
        await at(who)
          .prepare()
          .catch(() => {});
      } else if (await at(who).write(`${who}.${n}`)) {
        const isMet = at(other).trusted() === server.keys.get(people[who].userId)?.pub;
        sent.push({ to: other, text: `${who}.${n}`, phone: at(other), isMet });
      }
    }
    trouble.is = false;
    for (const who of [0, 1, 0, 1] as const) await at(who).prepare().then(at(who).read);
    for (const who of [0, 1] as const) {
      const mine = [...left.filter((each) => each.who === who).map(({ phone }) => phone), at(who)];
      const read = (await Promise.all(mine.map(({ lines }) => lines()))).flat().filter((line) => line.who === 'them');
      const texts = read.map(({ body }) => body);
      expect(new Set(texts).size).toBe(texts.length);
      const missed = sent.filter(({ to, text }) => to === who && !texts.includes(text));
      // Nobody can open what was written to a phone that was left, or from one whose key was never seen.
      const lost = missed.filter(({ phone, isMet }) => phone === at(who) && isMet);
      expect([seed, lost.map(({ text }) => text)]).toEqual([seed, []]);
    }
    expect(server.rows).toEqual([]);
    expect(lockedAlike(server.seen)).toBe(0);
  }
});

it('gives a hostile server no second text under the same key, and tells of every key that it slips in', async () => {
  const told: boolean[] = [];
  for (let seed = 1; seed <= 12; seed++) {
    const { random, server, trouble, at } = await evening(seed);
    trouble.is = seed % 2 === 0;
    const written = new Set<string>();
    const stored = [...server.rows];
    const keys = people.map(({ userId }) => [server.keys.get(userId)]);
    const zeros = btoa('\0'.repeat(32));
    const any = <Each>(list: readonly Each[]) => list[random.below(list.length)];
    for (let n = 0; n < 80; n++) {
      const who = random.below(2) as Who;
      const phone = at(who);
      const { userId } = people[who];
      const trusted = phone.trusted();
      const notes = async () => (await phone.lines()).filter(({ body }) => body.includes('key changed')).length;
      const before = await notes();
      const write = () => {
        written.add(`${who}.${n}`);
        return phone.write(`${who}.${n}`);
      };
      const acts = [
        write,
        write,
        () => phone.read(),
        () => phone.prepare().then((status) => (status.kind === 'elsewhere' ? phone.moveHere() : undefined)),
        // the phone loses something
        () => phone.held.delete(`velmora.secret.${any([`session.${ROOM}`, `session.${ROOM}`, 'identity'])}`),
        // the server gives out another key: one from before, or one that is nobody's
        () => {
          const { device = '', pub = '' } = server.keys.get(userId) ?? {};
          keys[who]?.push({ device, pub });
          const other = any([...(keys[who] ?? []), { device, pub: random.below(4) ? pub : zeros }]);
          if (other) server.keys.set(userId, { device, pub: other.pub });
        },
        // and envelopes doubled, late, out of order, cut, or under other names
        () => {
          stored.push(...server.rows);
          const row = any(stored);
          if (row) server.rows.push({ ...row, id: any([row.id, random.uuid()]) ?? '' });
        },
        () => server.rows.reverse(),
        () => server.rows.splice(random.below(3), random.below(2)),
        () => server.rows.push(...server.rows.slice(0, 1).map((row) => ({ ...row, envelope: row.envelope.slice(4) }))),
      ];
      await Promise.resolve(any(acts)?.()).catch(() => {});
      const now = phone.trusted();
      if (trusted && now && now !== trusted) told.push((await notes()) > before);
    }
    expect([seed, lockedAlike(server.seen)]).toEqual([seed, 0]);
    for (const who of [0, 1] as const) {
      const texts = (await at(who).lines()).flatMap(({ who: by, body }) => (by === 'them' ? body : []));
      expect(new Set(texts).size).toBe(texts.length);
      expect(texts.filter((text) => !written.has(text))).toEqual([]);
    }
  }
  expect(told.length).toBeGreaterThan(20);
  expect(told).not.toContain(false);
});
