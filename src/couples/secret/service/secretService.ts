import type { Random } from '@/platform/random.types';
import { createTurns } from '@/turns';
import { fromB64, toB64 } from '../session/bytes';
import { decodePayload, encodePayload, type SecretPayload, type SecretTimer, timerLine } from '../session/payload';
import { checkKey, keyChangeLine, type PinnedPeer, pinAfter, safetyCode } from '../session/safetyCode';
import { decrypt, encrypt, type SessionState, startSession } from '../session/secretSession';
import type { SecretHistory, SecretLine } from '../store/secretHistory';
import type { SecretIdentity, SecretKeys } from '../store/secretKeys';

export type Partner = { userId: string; name: string };
export type PublishedKey = { device: string; pub: string };
export type Envelope = { id: string; envelope: string; at: number | null };

/** What the backend does for the chat. It never sees more than this. */
export type SecretBackend = {
  readKey(userId: string): Promise<PublishedKey | null>;
  publish(key: PublishedKey): Promise<void>;
  /** One that is stored already counts as stored. */
  send(room: string, id: string, envelope: string): Promise<void>;
  /** Of the partner, the oldest first, at most 200. */
  waiting(room: string, me: string): Promise<Envelope[]>;
  remove(id: string): Promise<void>;
};

export type SecretStatus =
  | { kind: 'ready'; pinned: PinnedPeer }
  /** The partner hasn't opened the chat yet. */
  | { kind: 'waiting' }
  /** The user's secret chat is on another phone. */
  | { kind: 'elsewhere' };

/** A text keeps its id until it is changed, so that a second try can't say it twice. */
export type SecretDraft = { id: string; text: string; ttl: SecretTimer };

/**
 * "held" when the chat or the partner's key has moved meanwhile: nothing was sent, and the new state shows. The text needs
 * another id then.
 */
export type Sending = 'sent' | 'held';

export const UNOPENED = "A secret message couldn't be opened on this phone.";
export const NEWER = 'A secret message came from a newer version of Velmora. Update the app to read it.';
const BATCH = 200;

type Tools = {
  backend: SecretBackend;
  keys: SecretKeys;
  history: SecretHistory;
  random: Random;
  now: () => number;
  /** Whether this person is still signed in. Work that outlives them stores nothing more. */
  isHere: (me: string) => boolean;
  report: (error: unknown, where: string) => void;
};

export type SecretService = ReturnType<typeof createSecretService>;

/**
 * Carries a couple's secret chat between their two phones. Whatever reads or advances a session runs in turns, and needs
 * the history first: a browser lends that to one tab alone.
 */
export function createSecretService({ backend, keys, history, random, now, isHere, report }: Tools) {
  const turns = createTurns();
  /** What was locked and may have arrived, though its answer was lost. */
  const unanswered = new Map<string, string>();

  const inTurn = <T>(me: string, work: () => Promise<T>): Promise<T> =>
    turns(async () => {
      await history.open();
      stillHere(me);
      return work();
    });

  function stillHere(me: string) {
    if (!isHere(me)) throw new Error('secret_signed_out');
  }

  async function add(me: string, room: string, line: SecretLine) {
    const key = await keys.localKey();
    stillHere(me);
    await history.addLine(key, random.randomBytes(24), me, room, line);
  }

  const note = (me: string, room: string, body: string, at = now(), id = random.uuid()) =>
    add(me, room, { id, who: 'line', body, at, ttl: 0, expiresAt: null });

  /** The user's keys on this phone, or null when the chat is on another one. */
  async function ownIdentity(me: string): Promise<SecretIdentity | null> {
    const [kept, published] = [await keys.loadIdentity(me), await backend.readKey(me)];
    if (published) return kept && published.device === kept.device && published.pub === kept.pub ? kept : null;
    stillHere(me);
    const identity = kept ?? (await keys.createIdentity(me));
    await backend.publish(identity);
    return identity;
  }

  const fits = (state: SessionState | null, identity: SecretIdentity, peer: PinnedPeer): state is SessionState =>
    state?.peerKey === peer.pub && state.selfKey === identity.pub && state.peer === peer.userId;

  /** Takes over the partner's newest key, and tells of another one before it is trusted. */
  async function meet(
    me: string,
    room: string,
    partner: Partner,
    identity: SecretIdentity,
  ): Promise<PinnedPeer | null> {
    const published = await backend.readKey(partner.userId);
    if (!published) return null;
    const current = { userId: partner.userId, pub: published.pub };
    const before = await keys.loadPinned(room);
    const check = checkKey(before, current);
    const pinned = pinAfter(before, current);
    if (check === 'changed') {
      await collect(me, room, partner, false); // what the old phone wrote opens with the old session alone
      await note(me, room, keyChangeLine(partner.name));
    }
    stillHere(me);
    if (check !== 'same') await keys.savePinned(room, pinned);
    if (!fits(await keys.loadSession(room), identity, pinned)) {
      await keys.saveSession(room, startSession(room, identity, current, random.randomBytes));
    }
    return pinned;
  }

  async function ready(me: string, room: string, partner: Partner): Promise<SecretStatus> {
    const identity = await ownIdentity(me);
    if (!identity) return { kind: 'elsewhere' };
    const pinned = await meet(me, room, partner, identity);
    return pinned ? { kind: 'ready', pinned } : { kind: 'waiting' };
  }

  /** Sends, unless the chat or the partner's key turns out to have moved. */
  async function send(me: string, room: string, partner: Partner, payload: SecretPayload): Promise<Sending> {
    const before = await keys.loadPinned(room);
    const status = await ready(me, room, partner);
    if (status.kind !== 'ready' || !before || checkKey(before, status.pinned) !== 'same') {
      unanswered.delete(payload.id); // it was locked for a phone that is gone
      return 'held';
    }
    let envelope = unanswered.get(payload.id);
    if (envelope === undefined) {
      const session = await keys.loadSession(room);
      if (session?.self !== me) throw new Error('secret_not_ready');
      const locked = encrypt(session, encodePayload(payload));
      stillHere(me);
      await keys.saveSession(room, locked.state); // first, or the same key would lock two texts
      envelope = toB64(locked.envelope);
      unanswered.set(payload.id, envelope);
    }
    await backend.send(room, payload.id, envelope);
    unanswered.delete(payload.id);
    return 'sent';
  }

  /** Opens one envelope. Null when it can't be opened by this session. */
  async function opened(room: string, envelope: string) {
    const session = await keys.loadSession(room);
    try {
      if (!session) throw new Error('secret_not_ready');
      const { state, plaintext } = decrypt(session, fromB64(envelope), random.randomBytes);
      return { state, payload: decodePayload(plaintext) };
    } catch (error) {
      report(error, 'secret.decrypt');
      return null;
    }
  }

  async function keep(
    me: string,
    room: string,
    partner: Partner,
    id: string,
    at: number,
    payload: SecretPayload | null,
  ) {
    if (payload === null) return note(me, room, NEWER, at, id);
    if (payload.t === 'timer') {
      stillHere(me);
      await history.saveTimer(me, room, payload.ttl);
      return note(me, room, timerLine(partner.name, payload.ttl), at, id);
    }
    return add(me, room, { id, who: 'them', body: payload.body, at, ttl: payload.ttl, expiresAt: null });
  }

  /**
   * Takes what waits: the line first, then the session, then the row goes. So whatever fails in between, the next try
   * loses nothing. `toTheEnd` also tells of what can't be opened; without it such rows stay.
   */
  async function collect(me: string, room: string, partner: Partner, toTheEnd: boolean): Promise<void> {
    const rows = await backend.waiting(room, me);
    for (const { id, envelope, at } of rows) {
      if (!(await history.hasLine({ owner: me, room, id }))) {
        let found = await opened(room, envelope);
        if (!found && toTheEnd && (await hasMoved(me, room, partner))) found = await opened(room, envelope);
        if (!found && !toTheEnd) continue;
        if (found) await keep(me, room, partner, id, at ?? now(), found.payload);
        else await note(me, room, UNOPENED, at ?? now(), id);
        stillHere(me);
        if (found) await keys.saveSession(room, found.state);
      }
      await backend.remove(id).catch((error: unknown) => report(error, 'secret.ack'));
    }
    if (rows.length === BATCH && toTheEnd) await collect(me, room, partner, toTheEnd);
  }

  /** Reads the partner's key again, and takes a new one over. */
  async function hasMoved(me: string, room: string, partner: Partner): Promise<boolean> {
    const before = await keys.loadPinned(room);
    const identity = await keys.loadIdentity(me);
    const pinned = identity && (await meet(me, room, partner, identity));
    return Boolean(pinned) && pinned?.pub !== before?.pub;
  }

  return {
    /** Makes the chat ready on this phone, if it can be. */
    prepare: (me: string, room: string, partner: Partner) => inTurn(me, () => ready(me, room, partner)),

    /** Makes this phone the one that the user's secret chat is on. */
    moveHere: (me: string) => inTurn(me, async () => backend.publish(await keys.createIdentity(me))),

    /** An id for a text that is about to be sent. */
    newId: random.uuid,

    sendText: (me: string, room: string, partner: Partner, { id, text, ttl }: SecretDraft) =>
      inTurn(me, async (): Promise<Sending> => {
        const body = text.trim();
        if (body === '') return 'sent';
        const at = now();
        if ((await send(me, room, partner, { v: 1, t: 'text', id, body, ttl, at })) === 'held') return 'held';
        await add(me, room, { id, who: 'me', body, at, ttl, expiresAt: ttl > 0 ? at + ttl * 1000 : null });
        return 'sent';
      }),

    setTimer: (me: string, room: string, partner: Partner, ttl: SecretTimer) =>
      inTurn(me, async (): Promise<Sending> => {
        const id = random.uuid();
        if ((await send(me, room, partner, { v: 1, t: 'timer', id, ttl, at: now() })) === 'held') return 'held';
        await history.saveTimer(me, room, ttl);
        await note(me, room, timerLine(null, ttl));
        return 'sent';
      }),

    receive: (me: string, room: string, partner: Partner) => inTurn(me, () => collect(me, room, partner, true)),

    async readChat(me: string, room: string, before?: Pick<SecretLine, 'at' | 'id'>) {
      const lines = await history.readLines(await keys.localKey(), me, room, now(), before);
      return { lines, timer: await history.readTimer(me, room) };
    },

    shown: (me: string, room: string, ids: readonly string[]) => history.markShown(me, room, ids, now()),

    async codeFor(me: string, room: string) {
      const [identity, pinned] = [await keys.loadIdentity(me), await keys.loadPinned(room)];
      return identity && pinned && { code: safetyCode(identity, pinned), pinned };
    },

    /** Marks the key that the shown code was made from. False when there is another one by now. */
    setVerified: (me: string, room: string, shown: PinnedPeer, verified: boolean) =>
      inTurn(me, async () => {
        const pinned = await keys.loadPinned(room);
        if (pinned?.pub !== shown.pub || pinned.userId !== shown.userId) return false;
        await keys.savePinned(room, { ...pinned, verified });
        return true;
      }),

    forget: history.forget,
  };
}
