import { timeOf } from '@/backend/models/time';
import type { OpenDatabase } from '@/platform/kept/database.types';
import type { Random } from '@/platform/kept/random.types';
import type { Secrets } from '@/platform/kept/secrets.types';
import { createTurns } from '@/turns';
import { fromB64, toB64 } from '../session/bytes';
import {
  decodePayload,
  encodePayload,
  isTimer,
  type SecretPayload,
  type SecretTimer,
  timerLine,
} from '../session/payload';
import { checkKey, keyChangeLine, type PinnedPeer, pinAfter, safetyCode } from '../session/safetyCode';
import { decrypt, encrypt, resumed, type SessionState, startSession, turnedTo } from '../session/secretSession';
import { createSecretHistory, type SecretLine } from '../store/secretHistory';
import { chatWith, createSecretKeys, type SecretIdentity } from '../store/secretKeys';
import { whileHere } from './whileHere';

export type Partner = { userId: string; name: string };
export type PublishedKey = { device: string; pub: string };
export type Envelope = { id: string; envelope: string; created: string };

/** What the backend does for the chat. It never sees more than this. */
export type SecretBackend = {
  readKey(userId: string): Promise<PublishedKey | null>;
  publish(key: PublishedKey): Promise<void>;
  /** One that is stored already counts as stored. */
  send(room: string, id: string, envelope: string): Promise<void>;
  /** Of the partner, the oldest first, at most a batch, from after the time at which another was created. */
  waiting(room: string, me: string, after: string | null): Promise<Envelope[]>;
  remove(id: string): Promise<void>;
};

export type SecretStatus =
  | { kind: 'ready'; pinned: PinnedPeer }
  /** The partner hasn't opened the chat yet, or has signed out. */
  | { kind: 'waiting' }
  /** The user's secret chat is on another phone. */
  | { kind: 'elsewhere' };

export type SecretDraft = { text: string; ttl: SecretTimer };
/** A timer on its way. The same one, sent again, is the same message: a second try can't say it twice. */
export type TimerDraft = { ttl: SecretTimer };

/** "held" when the chat or the partner's key has moved meanwhile: not all was sent, and the new state shows. */
export type Sending = 'sent' | 'held';

export const UNOPENED = "A secret message couldn't be opened on this phone.";
const NEWER = 'A secret message came from a newer version of Velmora. Update the app to read it.';
export const BATCH = 200;

type Tools = {
  backend: SecretBackend;
  secrets: Secrets;
  openDatabase: OpenDatabase;
  random: Random;
  now: () => number;
  /** Whether the person is still signed in. */
  isHere: () => boolean;
  report: (error: unknown, where: string) => void;
};

/** A timer that left this phone, or was about to, and the keys that it was locked between. */
type LockedTimer = { id: string; at: number; envelope: string; selfKey: string; peerKey: string };

export type SecretService = ReturnType<typeof createSecretService>;

/**
 * Carries a couple's secret chat between their two phones. Whatever reads or advances a session runs in turns, and needs
 * the history first: a browser lends that to one tab alone.
 */
export function createSecretService({ isHere, random, now, report, ...tools }: Tools) {
  const backend = whileHere(tools.backend, isHere);
  const keys = createSecretKeys(whileHere(tools.secrets, isHere), random);
  const history = createSecretHistory(async (name) => whileHere(await tools.openDatabase(name), isHere), report);
  const turns = createTurns();
  const lockedFor = new WeakMap<TimerDraft, LockedTimer>();

  const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
    turns(async () => {
      await history.open();
      return work();
    });

  const add = async (me: string, room: string, line: SecretLine) =>
    history.addLine(await keys.localKey(), random.randomBytes(24), me, room, line);

  const note = (me: string, room: string, body: string, at = now(), id = random.uuid()) =>
    add(me, room, { id, who: 'line', body, at, ttl: 0, expiresAt: null });

  /** The user's keys on this phone, or null when the chat is on another one. */
  async function ownIdentity(me: string, published: PublishedKey | null): Promise<SecretIdentity | null> {
    const kept = await keys.loadIdentity(me);
    if (published && published.device !== kept?.device) return null;
    const identity = kept ?? (await keys.createIdentity(me));
    if (published?.pub !== identity.pub) await backend.publish(identity); // or it was interrupted when it made new ones
    return identity;
  }

  /** Takes over the partner's newest key, and tells of another one before it is trusted. */
  async function meet(me: string, room: string, partner: Partner, identity: SecretIdentity, { pub }: PublishedKey) {
    const peer = { userId: partner.userId, pub };
    const session = await keys.loadSession(room);
    if (session && (session.selfKey !== identity.pub || session.peerKey !== peer.pub)) {
      await collect(me, room, partner, false); // what was locked with the old keys opens with the old session alone
    }
    const kept = await keys.loadPinned(room);
    // Whoever runs the server could give the two a new room, and there a key of its own.
    const before = kept ?? (session ? null : await keys.loadTrusted(partner.userId));
    const pinned = pinAfter(before, peer);
    if (pinned !== kept) {
      const isOther = before ? checkKey(before, peer) !== 'same' : session && session.peerKey !== peer.pub;
      if (isOther) {
        await note(me, room, keyChangeLine(partner.name));
        // A new phone doesn't know when the timer was set, so whatever it sets comes later.
        await history.saveTimer(me, room, (await history.readTimer(me, room)).timer, 0);
      }
      await keys.savePinned(room, pinned);
    }
    return join(me, room, identity, pinned);
  }

  /**
   * Goes on with the chat of these two keys, or begins it. One that was begun and then lost can't begin again with the same
   * keys, for it would lock other words with what was used before: this phone takes new ones.
   */
  async function join(me: string, room: string, identity: SecretIdentity, pinned: PinnedPeer): Promise<PinnedPeer> {
    let peer = pinned;
    const kept = await keys.loadSession(room);
    const chat = chatWith(room, peer.pub);
    let own = identity;
    let session = resumed(kept, own.pub, peer);
    if (!session) {
      if (own.begun.includes(chat)) {
        own = await keys.createIdentity(me, own.device);
        await backend.publish(own);
      }
      peer = { ...pinned, verified: false }; // other keys have another code
      if (pinned.verified) await keys.savePinned(room, peer);
      session = turnedTo(startSession(room, own, peer, random.randomBytes), kept);
    }
    if (session !== kept) await keys.saveSession(room, session);
    if (!own.begun.includes(chat)) await keys.noteBegun(own, chat); // before anything is locked
    return peer;
  }

  async function ready(me: string, room: string, partner: Partner): Promise<SecretStatus> {
    const readTheirs = () => backend.readKey(partner.userId);
    const [mine, theirs] = await Promise.all([backend.readKey(me), readTheirs()]); // each text waits for them
    const identity = await ownIdentity(me, mine);
    if (!identity) return { kind: 'elsewhere' };
    const newest = mine ? theirs : await readTheirs(); // of two who open it at once, one sees the other
    if (!newest) return { kind: 'waiting' };
    return { kind: 'ready', pinned: await meet(me, room, partner, identity, newest) };
  }

  /** The session as it is now, unless the chat or the partner's key turns out to have moved. Then it answers null. */
  async function steady(me: string, room: string, partner: Partner) {
    const before = await keys.loadPinned(room);
    const status = await ready(me, room, partner);
    if (status.kind !== 'ready' || !before || checkKey(before, status.pinned) !== 'same') return null;
    return sessionOf(me, room);
  }

  async function sessionOf(me: string, room: string) {
    const session = await keys.loadSession(room);
    if (session?.self !== me) throw new Error('secret_not_ready');
    return session;
  }

  async function lock(room: string, session: SessionState, payload: SecretPayload): Promise<string> {
    const { state, envelope } = encrypt(session, encodePayload(payload));
    await keys.saveSession(room, state); // first, or the same key would lock two texts
    return toB64(envelope);
  }

  /** Opens one envelope. Answers why when this session can't. */
  async function opened(room: string, envelope: string) {
    const session = await keys.loadSession(room);
    try {
      if (!session) throw new Error('secret_not_ready');
      const { state, plaintext } = decrypt(session, fromB64(envelope), random.randomBytes);
      return { state, payload: decodePayload(plaintext) };
    } catch (error) {
      return { error };
    }
  }

  async function keep(me: string, room: string, partner: Partner, id: string, at: number, payload: SecretPayload) {
    const place = { owner: me, room, id: payload.id };
    if (payload.id !== id && (await history.knows(place))) return; // the server gives it out anew
    if (payload.t === 'text') {
      const { body, ttl } = payload;
      return add(me, room, { id: payload.id, who: 'them', body, at, ttl, expiresAt: null });
    }
    if (payload.at < (await history.readTimer(me, room)).setAt) return history.noteDone(place);
    await history.saveTimer(me, room, payload.ttl, payload.at);
    return note(me, room, timerLine(partner.name, payload.ttl), at, payload.id);
  }

  /**
   * Takes what waits: the line first, then the session, then the row goes. So whatever fails in between, the next try
   * loses nothing. `toTheEnd` also tells of what can't be opened; without it such rows stay. Answers false when they turn
   * out to be for another phone of the user's.
   */
  async function collect(me: string, room: string, partner: Partner, toTheEnd: boolean): Promise<boolean> {
    for (let after: string | null = null; ;) {
      const rows = await backend.waiting(room, me, after);
      let isCurrent = false; // nothing in these rows can be locked with keys that are newer than they are
      for (const { id, envelope, created } of rows) {
        after = created;
        if (!(await history.knows({ owner: me, room, id }))) {
          let found = await opened(room, envelope);
          if (found.error && !toTheEnd) continue;
          if (found.error && !isCurrent) {
            if ((await ready(me, room, partner)).kind === 'elsewhere') return false;
            isCurrent = true;
            found = await opened(room, envelope);
          }
          const at = timeOf(created) || now();
          if (found.state) {
            if (found.payload) await keep(me, room, partner, id, at, found.payload);
            else await note(me, room, NEWER, at, id);
            await keys.saveSession(room, found.state);
          } else {
            report(found.error, 'secret.decrypt');
            await note(me, room, UNOPENED, at, id);
          }
        }
        await backend.remove(id).catch((error: unknown) => report(error, 'secret.ack'));
      }
      if (rows.length < BATCH) return true;
    }
  }

  return {
    /** Makes the chat ready on this phone, if it can be. */
    prepare: (me: string, room: string, partner: Partner) => inTurn(() => ready(me, room, partner)),

    /** Makes this phone the one that the user's secret chat is on. */
    moveHere: (me: string) => inTurn(async () => backend.publish(await keys.createIdentity(me))),

    /** Keeps a text, which shows from now on. `sendWritten` sends it. */
    async write(me: string, room: string, { text, ttl }: SecretDraft) {
      const body = text.trim();
      if (body === '') return;
      const place = { owner: me, room, id: random.uuid() };
      await history.noteUnsent(place, (await keys.loadPinned(room))?.pub ?? '', null);
      await add(me, room, { id: place.id, who: 'me', body, at: now(), ttl, expiresAt: null });
    },

    /**
     * Sends what was written, the oldest first. What was meant for another key than the partner has now waits until `isAsked`:
     * somebody has seen that, and sends it all the same.
     */
    sendWritten: (me: string, room: string, partner: Partner, isAsked = false) =>
      inTurn(async (): Promise<Sending> => {
        const texts = await history.readUnsent(await keys.localKey(), me, room);
        if (texts.length === 0) return 'sent';
        if (!(await steady(me, room, partner))) return 'held';
        let sending: Sending = 'sent';
        for (const { id, body, ttl, ...text } of texts) {
          const place = { owner: me, room, id };
          const session = await sessionOf(me, room);
          const { selfKey, peerKey } = session;
          let locked = text.peerKey === peerKey ? text.locked : null;
          if (text.peerKey !== peerKey && !isAsked) {
            sending = 'held';
            continue;
          }
          if (locked?.selfKey !== selfKey) {
            const messageId = random.uuid(); // another one, too, when the first was for a phone that is gone
            const payload = { v: 1, t: 'text', id: messageId, body, ttl: isTimer(ttl) ? ttl : 0, at: now() } as const;
            locked = { messageId, selfKey, envelope: await lock(room, session, payload) };
            await history.noteUnsent(place, peerKey, locked); // first, so that a second try can't say it twice
          }
          await backend.send(room, locked.messageId, locked.envelope);
          await history.noteSent(place, now());
        }
        return sending;
      }),

    setTimer: (me: string, room: string, partner: Partner, draft: TimerDraft) =>
      inTurn(async (): Promise<Sending> => {
        const { ttl } = draft;
        const { setAt } = await history.readTimer(me, room);
        // Later than the one that it changes, by whichever phone's clock: then both phones end with the same timer.
        const at = Math.max(now(), setAt + 1);
        if (setAt > (lockedFor.get(draft)?.at ?? at)) lockedFor.delete(draft); // the partner was faster
        const session = await steady(me, room, partner);
        if (!session) return 'held';
        const { selfKey, peerKey } = session;
        let locked = lockedFor.get(draft);
        if (locked?.selfKey !== selfKey || locked.peerKey !== peerKey) {
          const id = random.uuid(); // another one, too, when the first was for a phone that is gone
          locked = { id, at, envelope: await lock(room, session, { v: 1, t: 'timer', id, ttl, at }), selfKey, peerKey };
          lockedFor.set(draft, locked);
        }
        await backend.send(room, locked.id, locked.envelope);
        await history.saveTimer(me, room, ttl, locked.at);
        await note(me, room, timerLine(null, ttl), now(), locked.id);
        return 'sent';
      }),

    /** Takes what waits. False when the chat turns out to be on another phone by now. */
    receive: (me: string, room: string, partner: Partner) => inTurn(() => collect(me, room, partner, true)),

    async readChat(me: string, room: string, before?: Pick<SecretLine, 'at' | 'id'>) {
      const lines = await history.readLines(await keys.localKey(), me, room, now(), before);
      return { lines, timer: (await history.readTimer(me, room)).timer };
    },

    shown: (me: string, room: string, ids: readonly string[]) => history.markShown(me, room, ids, now()),

    async codeFor(me: string, room: string) {
      const [identity, pinned] = [await keys.loadIdentity(me), await keys.loadPinned(room)];
      return identity && pinned && { code: safetyCode(identity, pinned), pinned };
    },

    /** Marks the key that the shown code was made from. False when there is another one by now. */
    setVerified: (me: string, room: string, shown: PinnedPeer, verified: boolean) =>
      inTurn(async () => {
        const pinned = await keys.loadPinned(room);
        if (pinned?.pub !== shown.pub || pinned.userId !== shown.userId) return false;
        await keys.savePinned(room, { ...pinned, verified });
        return true;
      }),

    forget: history.forget,
  };
}
