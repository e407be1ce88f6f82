import { xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { equalBytes, fromB64, joined, readU32, toB64, u32, utf8 } from './bytes';
import {
  agreed,
  chainStep,
  freshPair,
  messageLock,
  openingChain,
  PROTOCOL,
  type RandomBytes,
  ratchetStep,
  rootOf,
} from './derivations';

/** A person's long-term keys on one phone, in Base64. */
export type IdentityKeys = { userId: string; priv: string; pub: string };

/** Everything that one phone knows of a couple's secret chat. It is kept as text, so keys are in Base64. */
export type SessionState = {
  v: 1;
  room: string;
  self: string;
  peer: string;
  selfKey: string;
  /** The partner's public key that it was started with. */
  peerKey: string;
  /** Both keys and names: whatever is locked belongs to these two and this room. */
  ad: string;
  /** Messages sent and received on the current chains, and sent on the chain before. */
  ns: number;
  nr: number;
  pn: number;
  ckr: string | null;
  /** Keys of messages that haven't arrived yet, the oldest first. */
  skipped: [label: string, key: string][];
  /** The chain on which a responder writes until the initiator has been heard. Both know it from the identity keys. */
  open: { ck: string; n: number };
  role: 'initiator' | 'responder';
  dhsPriv: string;
  dhsPub: string;
  dhr: string | null;
  rk: string;
  cks: string | null;
  /** The chats with the partner's other keys, the latest first. They go on where they were left, when such a key is back. */
  earlier?: SessionState[];
};

/** The most keys that one message may skip, and that are kept. */
export const MAX_SKIP = 500;

const VERSION = 1;
const OPENING_TYPE = 0;
const RATCHET_TYPE = 1;
const HEADER = 42;
const SHORTEST = HEADER + 16;

export function newIdentity(userId: string, random: RandomBytes): IdentityKeys {
  const { priv, pub } = freshPair(random);
  return { userId, priv: toB64(priv), pub: toB64(pub) };
}

function keyOf(text: string): Uint8Array {
  const key = fromB64(text);
  if (key.length !== 32) throw new Error('bad_key');
  return key;
}

/**
 * Begins a chat from both people's keys. Each phone does so for itself, and either can write first. Never begin twice with
 * the same two keys: the opening chain comes from them alone, so it would lock other words with keys that were used.
 */
export function startSession(
  room: string,
  identity: IdentityKeys,
  peer: { userId: string; pub: string },
  random: RandomBytes,
): SessionState {
  if (identity.userId === peer.userId) throw new Error('same_person');
  const [own, priv, theirs] = [keyOf(identity.pub), keyOf(identity.priv), keyOf(peer.pub)];
  const isInitiator = identity.userId < peer.userId;
  const people = isInitiator ? [identity.userId, peer.userId] : [peer.userId, identity.userId];
  const context = utf8([PROTOCOL, room, ...people].join('|'));
  const ad = joined(context, ...(isInitiator ? [own, theirs] : [theirs, own]));
  const root = rootOf(agreed(priv, theirs), ad);
  const common = {
    v: VERSION,
    room,
    self: identity.userId,
    peer: peer.userId,
    selfKey: identity.pub,
    peerKey: peer.pub,
    ad: toB64(ad),
    ns: 0,
    nr: 0,
    pn: 0,
    ckr: null,
    skipped: [],
    open: { ck: toB64(openingChain(root)), n: 0 },
  } satisfies Partial<SessionState>;
  if (!isInitiator) {
    const { pub: dhsPub, priv: dhsPriv } = identity;
    return { ...common, role: 'responder', dhsPriv, dhsPub, dhr: null, rk: toB64(root), cks: null };
  }
  const ratchet = freshPair(random);
  const first = ratchetStep(root, agreed(ratchet.priv, theirs));
  return {
    ...common,
    role: 'initiator',
    dhsPriv: toB64(ratchet.priv),
    dhsPub: toB64(ratchet.pub),
    dhr: peer.pub,
    rk: toB64(first.root),
    cks: toB64(first.chain),
  };
}

/** Work goes on in a copy: whoever fails has changed nothing. */
const copied = (state: SessionState): SessionState => ({
  ...state,
  open: { ...state.open },
  skipped: state.skipped.map(([label, key]) => [label, key]),
});

function cipher(state: SessionState, message: Uint8Array, header: Uint8Array) {
  const { key, nonce } = messageLock(message);
  return xchacha20poly1305(key, nonce, joined(fromB64(state.ad), header));
}

/** Locks a message. The new state has to be kept before the envelope leaves. */
export function encrypt(before: SessionState, plaintext: Uint8Array): { state: SessionState; envelope: Uint8Array } {
  const state = copied(before);
  let header: Uint8Array;
  let step: ReturnType<typeof chainStep>;
  if (state.cks !== null) {
    step = chainStep(fromB64(state.cks));
    state.cks = toB64(step.next);
    header = headerOf(RATCHET_TYPE, state.dhsPub, state.pn, state.ns++);
  } else {
    if (state.role !== 'responder' || !state.open) throw new Error('no_sending_chain');
    step = chainStep(fromB64(state.open.ck));
    header = headerOf(OPENING_TYPE, state.selfKey, 0, state.open.n);
    state.open = { ck: toB64(step.next), n: state.open.n + 1 };
  }
  return { state, envelope: joined(header, cipher(state, step.message, header).encrypt(plaintext)) };
}

const headerOf = (type: number, key: string, previous: number, n: number): Uint8Array =>
  joined(Uint8Array.of(VERSION, type), keyOf(key), u32(previous), u32(n));

/** Opens an envelope. Throws when it isn't for this state, was opened before, or has been altered. */
export function decrypt(
  before: SessionState,
  envelope: Uint8Array,
  random: RandomBytes,
): { state: SessionState; plaintext: Uint8Array } {
  if (envelope.length < SHORTEST) throw new Error('too_short');
  if (envelope[0] !== VERSION) throw new Error('bad_version');
  const header = envelope.slice(0, HEADER);
  const [key, previous, n] = [header.slice(2, 34), readU32(header, 34), readU32(header, 38)];
  const state = copied(before);
  let message: Uint8Array;
  if (header[1] === OPENING_TYPE) message = openingKey(state, key, n);
  else if (header[1] === RATCHET_TYPE) message = ratchetKey(state, key, previous, n, random);
  else throw new Error('bad_type');
  return { state, plaintext: cipher(state, message, header).decrypt(envelope.slice(HEADER)) };
}

function openingKey(state: SessionState, key: Uint8Array, n: number): Uint8Array {
  if (state.role !== 'initiator' || !state.open) throw new Error('unexpected_opening');
  if (!equalBytes(key, fromB64(state.peerKey))) throw new Error('wrong_key');
  const kept = takeSkipped(state, `o:${n}`);
  if (kept) return kept;
  if (n < state.open.n) throw new Error('replay');
  const step = chainStep(skipTo(state, fromB64(state.open.ck), state.open.n, n, 'o'));
  state.open = { ck: toB64(step.next), n: n + 1 };
  return step.message;
}

function ratchetKey(state: SessionState, key: Uint8Array, previous: number, n: number, random: RandomBytes) {
  const label = toB64(key);
  const kept = takeSkipped(state, `${label}:${n}`);
  if (kept) return kept;
  if (label !== state.dhr) turn(state, key, previous, random);
  if (state.ckr === null) throw new Error('no_receiving_chain');
  if (n < state.nr) throw new Error('replay');
  const step = chainStep(skipTo(state, fromB64(state.ckr), state.nr, n, label));
  state.ckr = toB64(step.next);
  state.nr = n + 1;
  return step.message;
}

/** The partner has a new ratchet key: both chains begin anew. */
function turn(state: SessionState, key: Uint8Array, previous: number, random: RandomBytes) {
  if (state.ckr !== null && state.dhr !== null) {
    skipTo(state, fromB64(state.ckr), state.nr, previous, state.dhr);
  }
  const received = ratchetStep(fromB64(state.rk), agreed(fromB64(state.dhsPriv), key));
  const own = freshPair(random);
  const sending = ratchetStep(received.root, agreed(own.priv, key));
  Object.assign(state, {
    pn: state.ns,
    ns: 0,
    nr: 0,
    dhr: toB64(key),
    ckr: toB64(received.chain),
    dhsPriv: toB64(own.priv),
    dhsPub: toB64(own.pub),
    rk: toB64(sending.root),
    cks: toB64(sending.chain),
  } satisfies Partial<SessionState>);
}

/** Each kept key opens one message, once. */
function takeSkipped(state: SessionState, label: string): Uint8Array | null {
  const at = state.skipped.findIndex(([each]) => each === label);
  const [taken] = at < 0 ? [] : state.skipped.splice(at, 1);
  return taken ? fromB64(taken[1]) : null;
}

/** Walks a chain to a number, and keeps the keys of what it passes. */
function skipTo(state: SessionState, chain: Uint8Array, from: number, to: number, label: string): Uint8Array {
  if (to - from > MAX_SKIP) throw new Error('too_many_skipped');
  let at = chain;
  for (let n = from; n < to; n++) {
    const { message, next } = chainStep(at);
    state.skipped.push([`${label}:${n}`, toB64(message)]);
    at = next;
  }
  state.skipped.splice(0, Math.max(0, state.skipped.length - MAX_SKIP));
  return at;
}

/** The most chats with earlier keys that are kept. */
const MAX_EARLIER = 4;

/** Turns to a chat with another key of the partner. What was open is left as it is. */
export function turnedTo(next: SessionState, kept: SessionState | null): SessionState {
  const { earlier = [], ...last } = kept ?? {};
  const others = [last as SessionState, ...earlier].filter(
    ({ selfKey, peerKey }) => selfKey === next.selfKey && peerKey !== next.peerKey,
  );
  return { ...next, earlier: others.slice(0, MAX_EARLIER) };
}

/** The chat of two keys, as it was left; null when it isn't kept. */
export function resumed(
  kept: SessionState | null,
  selfKey: string,
  peer: { userId: string; pub: string },
): SessionState | null {
  const isWanted = (state: SessionState) =>
    state.selfKey === selfKey && state.peer === peer.userId && state.peerKey === peer.pub;
  if (!kept || isWanted(kept)) return kept;
  const found = kept.earlier?.find(isWanted);
  return found ? turnedTo(found, kept) : null;
}

/** Reads what was kept; null for anything else. */
export function parseState(value: unknown): SessionState | null {
  const { v, room, rk, dhsPriv, dhsPub, ad, role, skipped } = Object(value) as Partial<
    Record<keyof SessionState, unknown>
  >;
  const hasTexts = [room, rk, dhsPriv, dhsPub, ad].every((text) => typeof text === 'string');
  const isSession =
    v === VERSION && hasTexts && (role === 'initiator' || role === 'responder') && Array.isArray(skipped);
  return isSession ? (value as SessionState) : null;
}
