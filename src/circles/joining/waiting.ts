/*
 * Holds the invitations and requests that are still open in one store, with the words on how the
 * last action went. The backend calls, the connections and the subscriptions are passed in, so
 * nothing here depends on a screen. `start` reads both lists at once and again when the phone is
 * back online, when the app comes to the front and when the rooms change. Actions run through
 * `act`, which clears the old words, does the work and stores its answer or its failure as the new
 * ones.
 */
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import type { answerInvitation, Invitation, myInvitations } from '@/couples/invitations';
import { createStore } from '@/store';
import type { Connection } from '@/rooms/people/connection';
import type { respond, withdrawConnection } from '@/rooms/people/connections';
import { NOTHING_CHANGED, REQUEST_GONE } from '../joinLines';
import type { MyJoinRequest, myJoinRequests, withdrawJoinRequest } from '../joinRequests';

type Calls = {
  myInvitations: typeof myInvitations;
  myJoinRequests: typeof myJoinRequests;
  answerInvitation: typeof answerInvitation;
  withdrawJoinRequest: typeof withdrawJoinRequest;
  respond: typeof respond;
  withdrawConnection: typeof withdrawConnection;
  /** Reads the rooms and connections again. */
  refresh(): Promise<void>;
  connections(): Connection[];
  /** Tells of each change of the user's rooms: somebody may have let them in. */
  onRooms(listener: () => void): () => void;
  onFrontChange(listener: (isInFront: boolean) => void): () => void;
  onBackOnline(listener: () => void): () => void;
};

type Waiting = {
  /** Both null before the first read. */
  invitations: Invitation[] | null;
  requests: MyJoinRequest[] | null;
  /** How the last answer went. */
  note: string | null;
  error: string | null;
  /** Why the invitations could not be read. */
  readError: string | null;
};

/**
 * Keyed by the outcome of an accepted invitation that didn't lead into the room. An outcome that
 * isn't listed gives no words.
 */
const REFUSALS = new Map([
  ['gone', 'That invitation is no longer open. It may have been cancelled.'],
  ['expired', 'That invitation has expired. Ask them to send a new one.'],
  ['withdrawn', "That invitation was cancelled, so you can't accept it now."],
  ['already_in_a_couple', "You're already in a couples room with someone. Leave it first to accept this one."],
  ['full', "That circle is full, so there's no space for you right now."],
]);

/** What waits for the user's answer and what the user waits for, with what can be done about each. */
export function createWaiting(calls: Calls) {
  const state = createStore<Waiting>({ invitations: null, requests: null, note: null, error: null, readError: null });
  const change = (next: Partial<Waiting>) => state.set({ ...state.get(), ...next });
  // The number of the newest reading.
  let latest = 0;

  /** Reads both lists anew. Only the newest reading counts. */
  async function read(): Promise<void> {
    // If readings 1 and 2 overlap and 1 answers last, its number no longer equals `latest`, which
    // is 2, and its lists are dropped.
    const mine = ++latest;
    const show = (next: Partial<Waiting>) => mine === latest && change(next);
    // Both calls handle their own failure, so one that fails neither rejects this nor holds back
    // the other's list.
    await Promise.all([
      calls.myInvitations().then(
        (invitations) => show({ invitations, readError: null }),
        (error: unknown) => {
          report(error, 'invitations.read');
          show({ readError: humanError(error, "We couldn't load your invitations. Try again.") });
        },
      ),
      calls.myJoinRequests().then(
        (requests) => show({ requests }),
        (error: unknown) => {
          report(error, 'invitations.mine');
          // A failure before the first answer gives an empty list, so that null doesn't stay.
          // Later on, the earlier requests are kept.
          show({ requests: state.get().requests ?? [] });
        },
      ),
    ]);
  }

  /** Does what a button says, which answers the note or throws. */
  async function act(work: () => Promise<Partial<Waiting> | void>, where: string, lineOf: (error: unknown) => string) {
    // The old words go first, so they don't stand there while the new work runs.
    change({ note: null, error: null });
    try {
      // Work that answers nothing leaves note and error cleared. The lists stay, since `change`
      // merges.
      change((await work()) ?? {});
    } catch (error) {
      report(error, where);
      change({ error: lineOf(error) });
    }
  }
  const actOnChat = (work: () => Promise<Partial<Waiting> | void>) =>
    act(work, 'invitations.chat', () => "That didn't work. Nothing changed. Try again.");

  return {
    state,
    read,

    /** Answers the id of the room that was joined, if any. */
    async answer({ id, constellationId }: Invitation, accept: boolean): Promise<string | null> {
      // `act` answers nothing itself, so the work sets this from within. It stays null when the
      // call fails.
      let joined: string | null = null;
      const work = async () => {
        const answer = await calls.answerInvitation(id, accept);
        if (answer.outcome === 'joined') {
          await calls.refresh();
          // Comes after the refresh, so the caller gets the id once the rooms were read again.
          // This path starts no reading of its own: a change of rooms does that through `onRooms`.
          joined = answer.constellationId ?? constellationId;
          return;
        }
        // Not awaited, so the words needn't wait for the lists. `read` deals with its own
        // failures.
        void read();
        if (answer.outcome === 'declined') return { note: 'You said no, thanks.' };
        return { error: REFUSALS.get(answer.outcome) ?? null };
      };
      await act(work, 'invitations.respond', (error) => humanError(error, NOTHING_CHANGED));
      return joined;
    },

    withdrawRequest({ id, state: before }: MyJoinRequest): Promise<void> {
      const work = async () => {
        const isWithdrawn = await calls.withdrawJoinRequest(id);
        if (!isWithdrawn) await calls.refresh(); // the user is in by now
        void read();
        // `before` is the state that the user saw. Deleting a request that was already refused
        // needs no words, nor does one accepted meanwhile.
        return { note: isWithdrawn && before === 'pending' ? 'Request withdrawn.' : null };
      };
      return act(work, 'invitations.withdraw', (error) => humanError(error, NOTHING_CHANGED));
    },

    /** Answers the id of the chat that was opened, if any. */
    async answerChat({ id, name }: Connection, accept: boolean): Promise<string | null> {
      let chat: string | null = null;
      await actOnChat(async () => {
        const opened = await calls.respond(id, accept);
        await calls.refresh();
        // Comes before the check of `opened`, because a refusal opens no chat and null is no
        // failure then.
        if (!accept) return { note: 'You said not now.' };
        if (opened === null) return { error: REQUEST_GONE };
        chat = opened;
        return { note: `You and ${name} can chat now.` };
      });
      return chat;
    },

    withdrawChat({ id, name }: Connection): Promise<void> {
      return actOnChat(async () => {
        await calls.withdrawConnection(id);
        await calls.refresh();
        // Needs the refresh above: the other person may have accepted before the withdrawal
        // arrived, and then the connection is still listed as accepted.
        const isAccepted = calls.connections().some((one) => one.id === id && one.status === 'accepted');
        return { note: isAccepted ? `You and ${name} can chat now.` : 'Request withdrawn.' };
      });
    },

    start(): () => void {
      const again = () => void read();
      again();
      const releases = [
        calls.onBackOnline(again),
        calls.onFrontChange((inFront) => inFront && again()),
        calls.onRooms(again),
      ];
      // Stops further readings. One that is under way still writes to the store.
      return () => releases.forEach((release) => release());
    },
  };
}
