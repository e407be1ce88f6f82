/*
 * Drives two sessions against each other in memory and checks the session, payload, safety code
 * and Base64 code around them. Most session tests go through `phones`, which holds one state per
 * person and replaces it after each successful write or read, so later calls depend on the earlier
 * ones. Randomness comes from a seeded generator, which makes keys and envelopes repeatable and
 * lets one test compare them with fixed text.
 */
import { describe, expect, it } from 'vitest';
import { fromB64, toB64, u32, utf8 } from './bytes';
import { decodePayload, encodePayload, type SecretPayload, timerLine } from './payload';
import { checkKey, pinAfter, safetyCode } from './safetyCode';
import { decrypt, encrypt, newIdentity, parseState, type SessionState, startSession } from './secretSession';

const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
/**
 * Order matters: the smaller id becomes the initiator, so ada starts with a ratchet sending chain
 * and noor writes on the opening chain until she has read something.
 */
const [ADA, NOOR] = ['0a000000-0000-4000-8000-000000000000', '0b000000-0000-4000-8000-000000000000'];

/** Bytes that are the same in each run. */
function seeded(seed: number) {
  let state = seed;
  // The product stays below 2^53, so the arithmetic is exact before `>>> 0` cuts it to 32 bits.
  // Each byte is the top eight bits: seed 1 gives state 1015568748 and byte 60.
  return (count: number) =>
    Uint8Array.from({ length: count }, () => (state = (state * 1_664_525 + 1_013_904_223) >>> 0) >>> 24);
}

function pair() {
  const random = seeded(1);
  // Both identities and ada's ratchet key draw from the same generator in this order. Another
  // order changes the keys, and with them the fixed envelope and digits below.
  const [ada, noor] = [newIdentity(ADA, random), newIdentity(NOOR, random)];
  return {
    ada: startSession(ROOM, ada, noor, random),
    noor: startSession(ROOM, noor, ada, random),
    random,
    ids: { ada, noor },
  };
}

const said = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

/** Two phones that write and read, each message by its text. */
function phones() {
  const { ada, noor, random } = pair();
  const states: Record<'ada' | 'noor', SessionState> = { ada, noor };
  return {
    states,
    write(who: 'ada' | 'noor', text: string) {
      const { state, envelope } = encrypt(states[who], utf8(text));
      states[who] = state;
      return envelope;
    },
    read(who: 'ada' | 'noor', envelope: Uint8Array) {
      const { state, plaintext } = decrypt(states[who], envelope, random);
      // Reached only when `decrypt` succeeds, so a refused envelope leaves the stored state as it
      // was.
      states[who] = state;
      return said(plaintext);
    },
  };
}

it('lets either write first, and both at once', () => {
  const { write, read, states } = phones();
  const [first, second, hers] = [write('noor', 'one'), write('noor', 'two'), write('ada', 'three')];
  // Byte 1 is the type: 0 for the opening chain, 1 for the ratchet.
  expect([first[1], hers[1]]).toEqual([0, 1]);
  expect(read('noor', hers)).toBe('three');
  const after = write('noor', 'four');
  expect(after[1]).toBe(1);
  expect([read('ada', after), read('ada', second), read('ada', first)]).toEqual(['four', 'two', 'one']);
  expect(() => read('noor', first)).toThrow('unexpected_opening');
  // Opening 'two' first kept the key of 'one' under `o:0`; reading 'one' then took it out again.
  expect(states.ada.skipped).toEqual([]);
});

it('opens everything once, in whatever order it comes, through a long evening', () => {
  const { write, read } = phones();
  const chance = seeded(5);
  const under: Record<'ada' | 'noor', [string, Uint8Array][]> = { ada: [], noor: [] };
  const opened: string[] = [];
  for (let n = 0; n < 400; n++) {
    const [who, other] = (chance(1)[0] ?? 0) % 2 ? (['ada', 'noor'] as const) : (['noor', 'ada'] as const);
    under[other].push([`${who} ${n}`, write(who, `${who} ${n}`)]);
    const waiting = under[who];
    while (waiting.length > 0 && (chance(1)[0] ?? 0) % 3) {
      const [[text, envelope] = ['', new Uint8Array()]] = waiting.splice((chance(1)[0] ?? 0) % waiting.length, 1);
      expect(read(who, envelope)).toBe(text);
      // A second read fails in different ways. On the current chain the number is below the
      // counter, which gives a replay; an older ratchet key is taken for a new one, and the keys
      // derived from it fail the tag.
      expect(() => read(who, envelope)).toThrow(/replay|opening|tag|too_many/);
      opened.push(text);
    }
  }
  expect(new Set(opened).size).toBe(opened.length);
  // Guards against a run in which the random loop hardly reads anything and the checks inside
  // prove little.
  expect(opened.length).toBeGreaterThan(150);
});

it('skips 500 messages and no more, and changes nothing when it fails', () => {
  const { write, read, states } = phones();
  read('noor', write('ada', 'hello'));
  // 'hello' was number 0, so `envelopes[i]` carries number i + 1 and noor expects 1. Index 501
  // would skip 502 - 1 = 501 keys, one too many; index 500 skips exactly 500, numbers 1 to 500.
  const envelopes = Array.from({ length: 502 }, (_, n) => write('ada', String(n)));
  // A deep copy, so that a change made inside the nested arrays would show too.
  const before = structuredClone(states.noor);
  expect(() => read('noor', envelopes[501] as Uint8Array)).toThrow('too_many_skipped');
  expect(states.noor).toEqual(before);
  expect(read('noor', envelopes[500] as Uint8Array)).toBe('500');
  expect(states.noor.skipped).toHaveLength(500);
  expect(read('noor', envelopes[0] as Uint8Array)).toBe('0');
});

// The header takes 42 bytes and the tag 16, so 57 is one short. Byte 41 is the lowest of the
// message number, and byte 50 is the last encrypted letter of 'A message'. `with` returns a copy,
// which leaves the real envelope to be opened afterwards.
it.each<[string, (envelope: Uint8Array) => Uint8Array, string | RegExp]>([
  ['cut short', (envelope) => envelope.slice(0, 57), 'too_short'],
  ['of another version', (envelope) => envelope.with(0, 2), 'bad_version'],
  ['of another type', (envelope) => envelope.with(1, 2), 'bad_type'],
  ['with another number', (envelope) => envelope.with(41, 3), /tag/],
  ['with another letter', (envelope) => envelope.with(50, (envelope[50] ?? 0) ^ 1), /tag/],
])('refuses an envelope %s', (_, altered, reason) => {
  const { write, read } = phones();
  const envelope = write('ada', 'A message');
  expect(() => read('noor', altered(envelope))).toThrow(reason);
  expect(read('noor', envelope)).toBe('A message');
});

it('trusts no key that would make the secret known', () => {
  const { ids, random } = pair();
  const zero = { userId: NOOR, pub: toB64(new Uint8Array(32)) };
  expect(() => startSession(ROOM, ids.ada, zero, random)).toThrow('bad_key');
  // 'AAAA' is valid Base64 but only three bytes, so the length check refuses it.
  expect(() => startSession(ROOM, ids.ada, { userId: NOOR, pub: 'AAAA' }, random)).toThrow('bad_key');
  expect(() => startSession(ROOM, ids.ada, { ...ids.noor, userId: ADA }, random)).toThrow('same_person');
});

it('reads what earlier versions have written', () => {
  // Written down once. A version that can't read these would lose people's chats.
  const { ada, noor, random, ids } = pair();
  const { envelope } = encrypt(ada, utf8('Still here'));
  expect(toB64(envelope)).toBe(
    'AQGkwUps2wwrB9F0OKpzNPXO5agGvRXBz62NdL0InTOQPAAAAAAAAAAAmVBLeB6shxiOYLTgkmXozs7tiJiWG3Xb+1I=',
  );
  expect(said(decrypt(noor, envelope, random).plaintext)).toBe('Still here');
  expect(safetyCode(ids.ada, ids.noor).join(' ')).toBe(
    '83541 75393 07656 98207 13195 22007 98426 80763 47425 40653 52583 76639',
  );
  // The state has to survive JSON unchanged, because that is how it is kept as text.
  expect(parseState(JSON.parse(JSON.stringify(noor)))).toEqual(noor);
});

it.each([null, 'text', {}, { v: 2 }, { v: 1, room: ROOM }])('takes %j for no session', (value) => {
  expect(parseState(value)).toBeNull();
});

// 'QR==' has the right shape and decodes to the same byte as 'QQ==', but encoding that byte again
// gives 'QQ==', so the comparison refuses it. The others fail the type, length or pattern check.
it.each(['QQ=', 'QR==', 'Q', '====', 'QQ==QQ==', 'Q Q=', null])('refuses %j as Base64', (text) => {
  expect(toB64(fromB64('QQ=='))).toBe('QQ==');
  expect(() => fromB64(text)).toThrow('bad_base64');
});

it.each([-1, 1.5, 2 ** 32])('counts no %s', (value) => {
  expect(() => u32(value)).toThrow('bad_counter');
});

describe('a payload', () => {
  const text: SecretPayload = { v: 1, t: 'text', id: ROOM.toUpperCase(), body: 'Hi', ttl: 5, at: 1 };
  // The cast lets malformed values be encoded, so that `decodePayload` gets to judge them.
  const raw = (value: unknown) => encodePayload(value as SecretPayload);

  it('is as long as others of its step', () => {
    expect(decodePayload(encodePayload(text))).toEqual(text);
    // The JSON around the body takes 87 bytes: 97 and 98 both pad to 128, and 287 pads to 320.
    const lengths = [10, 11, 200].map((length) => encodePayload({ ...text, body: 'x'.repeat(length) }).length);
    expect(lengths).toEqual([128, 128, 320]);
  });

  // The control character and the lone surrogate cost most, as JSON escapes each to six bytes:
  // 12,087 bytes pad to 12,096, the envelope has 12,154, and its Base64 16,208 characters.
  it.each(['x', '\u0001', '💛', '💛'.slice(1), '"'])(
    'fits into what the server takes, also when full of %j',
    (letter) => {
      const { ada, noor, random } = pair();
      const payload = { ...text, body: letter.repeat(2000 / letter.length) };
      const { envelope } = encrypt(ada, encodePayload(payload));
      expect(toB64(envelope).length).toBeLessThan(20_000);
      expect(decodePayload(decrypt(noor, envelope, random).plaintext)).toEqual(payload);
    },
  );

  it.each([
    [{ ...text, body: 'x'.repeat(2000) }, true],
    [{ ...text, body: 'x'.repeat(2001) }, false],
    [{ ...text, body: '   ' }, false],
    [{ ...text, ttl: 10 }, false],
    [{ ...text, t: 'photo' }, false],
    [{ ...text, id: 'short' }, false],
    [{ ...text, at: null }, false],
    [null, false],
  ])('%# is known: %s', (value, known) => {
    expect(decodePayload(raw(value)) !== null).toBe(known);
  });

  // Without a last non-zero byte of 0x80 there is no end mark. The third case is the JSON `{}`
  // followed by a zero, where the last non-zero byte is 125.
  it.each([[[]], [[0, 0]], [[123, 125, 0]]])('is not in %j', (bytes) => {
    expect(decodePayload(Uint8Array.from(bytes))).toBeNull();
  });

  it('tells who changed the timer', () => {
    expect([timerLine(null, 0), timerLine('Noor', 86_400)]).toEqual([
      'You turned off disappearing messages.',
      'Noor set disappearing messages to 1 day.',
    ]);
  });
});

it('shows both the same code, and asks to compare it anew after another key', () => {
  const { ids } = pair();
  const code = safetyCode(ids.ada, ids.noor);
  expect(safetyCode(ids.noor, ids.ada)).toEqual(code);
  // Each half gives six groups of five digits, so there are twelve. `&&` yields the length only if
  // all groups match, otherwise false.
  expect(code.every((group) => /^\d{5}$/.test(group)) && code.length).toBe(12);
  const pinned = { ...pinAfter(null, ids.noor), verified: true };
  expect([checkKey(null, ids.noor), checkKey(pinned, ids.noor)]).toEqual(['new', 'same']);
  // The same person with another key: this has to count as changed and lose the verified mark,
  // while the unchanged key keeps it.
  const swapped = { userId: NOOR, pub: ids.ada.pub };
  expect([checkKey(pinned, swapped), pinAfter(pinned, swapped).verified, pinAfter(pinned, ids.noor)]).toEqual([
    'changed',
    false,
    pinned,
  ]);
});
