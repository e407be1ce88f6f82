import type { Random } from '@/platform/kept/random.types';
import type { Secrets } from '@/platform/kept/secrets.types';
import { fromB64, toB64 } from '../session/bytes';
import type { PinnedPeer } from '../session/safetyCode';
import { type IdentityKeys, newIdentity, parseState, type SessionState } from '../session/secretSession';
import { ENTRIES, isId, parsed, roomsIn } from './entries';

/** The user's keys on this phone, and how the backend knows the phone. */
export type SecretIdentity = IdentityKeys & {
  device: string;
  /** The chats that were begun with these keys. It stands beside them, so that neither can be lost alone. */
  begun: string[];
};

/** Names a chat among those that were begun. */
export const chatWith = (room: string, peerKey: string) => `${room} ${peerKey}`;

/** The keys of the secret chat. They never leave this phone, and can be read only while it is unlocked. */
export function createSecretKeys(secrets: Secrets, { randomBytes, uuid }: Random) {
  let making: Promise<Uint8Array> | null = null;

  async function note(room: string) {
    if (!isId(room)) throw new Error('bad_room');
    const rooms = roomsIn(await secrets.read(ENTRIES.rooms));
    if (!rooms.includes(room)) await secrets.write(ENTRIES.rooms, JSON.stringify([...rooms, room]));
  }

  async function loadPinned(room: string): Promise<PinnedPeer | null> {
    const value = isId(room) ? parsed(await secrets.read(ENTRIES.peer(room))) : null;
    const { userId, pub, verified } = Object(value) as Record<string, unknown>;
    return typeof userId === 'string' && typeof pub === 'string' ? { userId, pub, verified: verified === true } : null;
  }

  async function keptOrNewLocalKey(): Promise<Uint8Array> {
    const kept = keyIn(await secrets.read(ENTRIES.localKey));
    if (kept) return kept;
    const made = randomBytes(32);
    await secrets.write(ENTRIES.localKey, toB64(made));
    return made;
  }

  async function keep(identity: SecretIdentity): Promise<SecretIdentity> {
    await secrets.write(ENTRIES.identity, JSON.stringify(identity));
    return identity;
  }

  return {
    async loadIdentity(userId: string): Promise<SecretIdentity | null> {
      const value = parsed(await secrets.read(ENTRIES.identity)) as Partial<SecretIdentity> | null;
      const isWhole = value?.userId === userId && isId(value.device) && keyIn(value.pub) && keyIn(value.priv);
      return isWhole ? ({ ...value, begun: value.begun ?? [] } as SecretIdentity) : null;
    },

    /** Takes the place of any other on this phone. */
    createIdentity: (userId: string, device = uuid()): Promise<SecretIdentity> =>
      keep({ ...newIdentity(userId, randomBytes), device, begun: [] }),

    /** Remembers that a chat was begun, for as long as the keys last. */
    noteBegun: (identity: SecretIdentity, chat: string): Promise<SecretIdentity> =>
      keep({ ...identity, begun: [...identity.begun, chat] }),

    loadSession: async (room: string): Promise<SessionState | null> =>
      isId(room) ? parseState(parsed(await secrets.read(ENTRIES.session(room)))) : null,

    async saveSession(room: string, state: SessionState) {
      await note(room);
      await secrets.write(ENTRIES.session(room), JSON.stringify(state));
    },

    loadPinned,

    /** What was trusted last for somebody in any room. */
    async loadTrusted(userId: string): Promise<PinnedPeer | null> {
      for (const room of roomsIn(await secrets.read(ENTRIES.rooms)).reverse()) {
        const pinned = await loadPinned(room);
        if (pinned?.userId === userId) return pinned;
      }
      return null;
    },

    async savePinned(room: string, pinned: PinnedPeer) {
      await note(room);
      await secrets.write(ENTRIES.peer(room), JSON.stringify(pinned));
    },

    /** Seals the history. Two first uses at once share one, or the lines of the first could never be read again. */
    localKey(): Promise<Uint8Array> {
      making ??= keptOrNewLocalKey().finally(() => (making = null));
      return making;
    },
  };
}

/** 32 bytes in Base64, or null. */
function keyIn(text: unknown): Uint8Array | null {
  try {
    const key = fromB64(text);
    return key.length === 32 ? key : null;
  } catch {
    return null;
  }
}
