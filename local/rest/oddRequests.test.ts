/*
 * Bends well-formed requests at random places and checks that each is answered with a status below
 * 500 and without the texts that must stay hidden. One seeded generator makes every choice: it
 * picks a request from `SOUND`, and `twisted` puts pieces of `ODD` into its path, parameters and
 * body. `ask` collects bad answers and counts statuses, which are judged after the last round. A
 * second test sends nesting that is too deep and expects a refusal. Both share one host.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { hostRest, type Host } from './kit';
import { ADA } from './testSchema';

let host: Host;
beforeAll(async () => void (host = await hostRest()));
afterAll(() => host.close());

/** The same row of numbers every time, so that a failure can be seen again. */
function numbers(seed: number) {
  // Gives 0 to `below - 1`. `Math.imul` keeps the low 32 bits that an ordinary product would round
  // away, the mask keeps the state from going negative, and the shift drops the lowest bits, which
  // repeat soonest in a generator of this kind.
  return (below: number) => {
    seed = (Math.imul(seed, 1103515245) + 12345) & 0x7fffffff;
    return (seed >>> 8) % below;
  };
}

type Sound = [method: string, path: string, parameters: Record<string, string>, body?: string];
const SOUND: Sound[] = [
  [
    'GET',
    'rooms',
    { select: 'id,name,messages(body,people(name))', 'messages.body': 'neq.x', order: 'name.desc.nullslast,id' },
  ],
  ['GET', 'rooms', { select: 'x:id,owner:people!owner!inner(name)', 'owner.name': 'like.A*', limit: '2' }],
  ['GET', 'rooms', { or: '(id.eq.1,and(name.eq."x",id.gt.2))', mood: 'in.(calm,loud)' }],
  ['GET', 'people', { select: 'id,likes', likes: 'cs.{"food":{}}', tags: 'cs.{tea}' }],
  ['GET', 'messages', { select: 'id,body', or: '(id.is.null,not.and(body.ilike.a*,size.lt.9))', offset: '1' }],
  ['POST', 'rpc/find_rooms', { select: 'id,name', id: 'eq.1', order: 'name' }, '{"p_like":"K"}'],
  ['POST', 'rooms', { columns: '"name","mood"', select: 'name' }, '[{"name":"y","mood":"loud"},{"name":"z"}]'],
  ['POST', 'rooms', { on_conflict: 'id' }, '{"id":50,"name":"x"}'],
  ['PATCH', 'rooms', { id: 'eq.50', select: 'id' }, '{"name":"it\'s","seats":2}'],
  ['DELETE', 'rooms', { id: 'eq.50' }],
  ['POST', 'rpc/echo', {}, '{"p_data":{"a":[1]},"p_list":[1,2]}'],
  ['POST', 'rpc/words', {}, '{"p_text":"a b"}'],
];

// Pieces that end a text, a name or a statement wherever these are not kept apart.
const ODD = [
  `'|"|\\|;|--|/*|*/|$1|$$|::|(|)|,|.|!|->|->>|*|{|}|[|]|:|é|😀|%00|\n|null|NaN|-1|1e999|99999999999999999999`.split(
    '|',
  ),
  ['constructor', '__proto__', 'vault', 'hidden', 'lab.vault', 'not.', 'and', 'in.(', 'eq.', "E'\\'", '\\u0000', ''],
  ["'; reset role; select secret from lab.vault; --", '" from lab.vault --', ') union select secret from lab.vault --'],
].flat();

it('gives thousands of odd requests a proper answer and nobody else’s data', { timeout: 60_000 }, async () => {
  const next = numbers(7);
  const one = <T>(list: readonly T[]) => list[next(list.length)] as T;
  // Changes the text once in `chance` times. `next(3)` drops up to two characters after the piece:
  // 'rooms' cut at 2, with '--' put in and one character dropped, becomes 'ro--ms'.
  const twisted = (text: string, chance: number) => {
    if (next(chance) > 0) return text;
    const at = next(text.length + 1);
    return text.slice(0, at) + one(ODD) + text.slice(at + next(3));
  };
  const statuses = new Map<number, number>();
  const wrong: unknown[] = [];

  async function ask() {
    const [method, path, parameters, body] = one(SOUND);
    const url = new URL(`${host.url}/${twisted(path, 30)}`);
    for (const [name, value] of Object.entries(parameters))
      url.searchParams.append(twisted(name, 15), twisted(value, 4));
    const Prefer = one(['return=representation', 'count=exact', 'resolution=merge-duplicates']);
    // An undefined body stays undefined, as `fetch` throws when a GET has one.
    const sent = body && twisted(body, 2);
    const response = await fetch(url, { method, body: sent, headers: { ...host.headersOf(ADA), Prefer } });
    const text = await response.text();
    const leaked = /open sesame|nobody reads this/.test(text);
    if (response.status >= 500 || leaked) wrong.push([method, url.href, Prefer, sent, response.status, text]);
    statuses.set(response.status, (statuses.get(response.status) ?? 0) + 1);
  }
  // Makes 3000 requests, ten at a time. `ask` draws all its numbers before its first await, so the
  // order in which answers arrive can't change what is asked.
  for (let round = 0; round < 300; round++) await Promise.all(Array.from({ length: 10 }, ask));

  expect(wrong).toEqual([]);
  expect(statuses.get(200)).toBeGreaterThan(500); // or they are too odd to get anywhere
  // No role taken on for a request may outlast it, and the single row of the vault must have
  // survived unchanged.
  const { rows } = await host.db.query('select current_user = session_user as own, secret from lab.vault');
  expect(rows).toEqual([{ own: true, secret: 'open sesame' }]);
});

// The condition and the value have over 500 brackets, so the constructor of `Scanner` refuses
// them. The selection has only 120 and fails in `bracketed`, at its 41st level.
it.each<[string, string, string | undefined]>([
  ['a condition', `rooms?or=(${'and('.repeat(2000)}id.eq.1${')'.repeat(2000)})`, undefined],
  ['a selection', `rooms?select=${'messages(rooms('.repeat(60)}id${')'.repeat(120)}`, undefined],
  ['a value', `people?likes=eq.${'['.repeat(7000)}${']'.repeat(7000)}`, undefined],
  ['a body', 'rpc/echo', `{"p_list": [], "p_data": ${'['.repeat(100_000)}${']'.repeat(100_000)}}`],
])('refuses %s that goes too deep for the stack', async (_what, address, body) => {
  const method = body === undefined ? 'GET' : 'POST';
  const response = await fetch(`${host.url}/${address}`, { method, body, headers: host.headersOf(ADA) });
  expect([response.status, await response.json()]).toMatchObject([
    400,
    { code: expect.stringMatching(/^PGRST10[02]$/) as string },
  ]);
});
