import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import type { CodeOwner, peekCode, requestConnection } from '@/rooms/people/connections';
import { NOTHING_CHANGED } from '../joinLines';
import { parseScanned } from '../scannedCode';

export type FoundCode = { code: string; owner: CodeOwner };

export type Scan = {
  /** Whose code was read. While it shows, no other one is read. */
  found: FoundCode | null;
  /** How it ended. */
  done: string | null;
  error: string | null;
  asking: boolean;
};

type Calls = {
  peek: typeof peekCode;
  request: typeof requestConnection;
  refreshRooms(): Promise<void>;
  /** Goes on with a room's code. */
  join(code: string): void;
};

/** A code that came to nothing counts as new again once it has been out of view for this long. */
const AWAY_MS = 2000;

/** Reads codes from the camera: a room's leads on, and of a person's the user sees whose it is before they ask. */
export function createScanner(site: string, calls: Calls) {
  const state = createStore<Scan>({ found: null, done: null, error: null, asking: false });
  const show = (news: Partial<Scan>) => state.set({ ...state.get(), ...news });
  let isReading = false;
  let last = { text: '', seenAt: 0 };

  /** The camera reports what it sees several times a second, and the backend counts the tries. */
  function isNew(text: string): boolean {
    const now = Date.now();
    const { text: before, seenAt } = last;
    last = { text, seenAt: now };
    return text !== before || now - seenAt >= AWAY_MS;
  }

  async function read(text: string): Promise<Partial<Scan>> {
    const scanned = parseScanned(text, site);
    if (!scanned) return { error: "That isn't a Velmora code." };
    const { kind, code } = scanned;
    if (kind === 'circle') {
      calls.join(code);
      return {};
    }
    const peeked = await calls.peek(code);
    return peeked.ok ? standingOf({ code, owner: peeked.owner }) : { error: peeked.message };
  }

  function drop(error: string | null = null) {
    last.seenAt = Date.now(); // the camera still points at it
    show({ found: null, error });
  }

  return {
    state,

    /** Goes back to the camera. */
    drop(): void {
      if (!state.get().asking) drop();
    },

    async seen(text: string): Promise<void> {
      const { found, done } = state.get();
      if (isReading || found || done !== null || !isNew(text)) return;
      isReading = true;
      show({ error: null });
      try {
        show(await read(text));
      } catch (error) {
        report(error, 'scan');
        show({ error: humanError(error, NOTHING_CHANGED) });
      }
      last.seenAt = Date.now();
      isReading = false;
    },

    /** Asks the owner of the found code to connect. */
    async ask(): Promise<void> {
      const { found, asking } = state.get();
      if (!found || asking) return;
      show({ asking: true, error: null });
      try {
        const asked = await calls.request(found.code);
        if (asked.ok) {
          await calls.refreshRooms();
          show({ found: null, done: doneLine(asked.result, found.owner.name) });
        } else if (asked.why === 'error') show({ error: asked.message });
        else drop(asked.message);
      } catch (error) {
        report(error, 'scan.confirm');
        show({ error: humanError(error, NOTHING_CHANGED) });
      }
      show({ asking: false });
    },
  };
}

function standingOf(found: FoundCode): Partial<Scan> {
  const { name, standing } = found.owner;
  switch (standing) {
    case 'you':
      return { error: "That's your own code." };
    case 'connected':
      return { done: `You're already connected with ${name}.` };
    case 'asked':
      return { done: `You've already sent ${name} a request. You can chat once they accept.` };
    default:
      return { found };
  }
}

function doneLine(result: 'requested' | 'connected' | 'already', name: string): string {
  if (result === 'connected') return `You and ${name} are connected.`;
  return result === 'already' ? "You're already connected." : 'Request sent. You can chat once they accept.';
}
