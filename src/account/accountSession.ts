import type { AuthChangeEvent, Session, SupabaseClient } from '@supabase/supabase-js';
import { inTime } from '@/backend/client/inTime';
import { report, reported } from '@/backend/client/report';
import { readMark, setOwner, writeMark } from '@/backend/data/owner';
import { needsWipe } from '@/backend/models/owner';
import { signInId } from '@/backend/models/signInId';
import { createStore } from '@/store';
import { inTurn, wipeAccount, wipeAfterSignOut } from './accountData';
import type { Profile } from './AuthContext';
import { AT_START, type Account, type AuthState } from './authState';
import { clearSignedOutElsewhere, noteSignedOutElsewhere, noteSignedOutHere, wasSignedOutHere } from './lastSignOut';

const DEBT_PATIENCE_MS = 3000;
/** For a token that has to be renewed at the start. After that the stored session will do. */
const RENEWAL_PATIENCE_MS = 3000;
/** For what is still to be done in somebody's name. Their session must end even if the phone's services hang. */
const FAREWELL_PATIENCE_MS = 10_000;

/** Other phones stay signed in. */
const THIS_PHONE = { scope: 'local' } as const;

/** What of the backend and of the phone takes part when somebody comes or goes. */
export type Surroundings = {
  auth: Pick<SupabaseClient['auth'], 'getSession' | 'onAuthStateChange' | 'signOut'>;
  /** Ends the session on the phone alone, without asking anybody. */
  forgetSession(): Promise<void>;
  /** The session as the phone holds it. Its token may have run out. */
  storedSession(): Promise<Session | null>;
  readAccount(userId: string): Promise<Account>;
  /** What the backend last told of this user, if the phone has it. */
  keptAccount(userId: string): Promise<Account | null>;
  keepAccount(userId: string, account: Account): Promise<void>;
  /** Calls back whenever the backend may answer again, until released. */
  onReturn(callback: () => void): () => void;
  /** Does what an earlier sign-out left undone for want of a network. */
  payDebts(): Promise<void>;
  /** Somebody signed in, or still is at a start: the backend may learn of their phone. */
  register(userId: string): void;
  meet(profile: Profile): void;
  /** Nobody is signed in any more, so nothing may be pushed here. */
  stopPushes(): void;
};

/**
 * Who is signed in on this phone. The start and whatever the client tells go through one queue, together with the wipes:
 * nobody is held as signed in before the phone is free of everybody else's data.
 */
export function createAccountSession(world: Surroundings) {
  const state = createStore<AuthState>(AT_START);
  const change = (part: Partial<AuthState>) => state.set({ ...state.get(), ...part });

  /** The client's session, held already or still in the queue. Undefined while it can't be told. */
  let told: Session | null | undefined;
  const signIn = () => told && signInId(told.access_token);
  /** Counts what was told. Whatever stands in the queue for an older count is dropped. */
  let newest = 0;
  /** The sign-in that ended last. An answer still under way could bring it back. */
  let ended: string | null = null;
  let isStart = true;
  let isLeaving = false;
  let leaving: Promise<void> | null = null;
  /** The backend has not yet told of the account since this sign-in was last heard of. */
  let owesRead = true;

  let reads = 0;
  let reading = Promise.resolve();
  /** Whether the newest read will still tell what has been heard of this sign-in. */
  let isReading = false;

  function enqueue(work: (mine: number) => Promise<void>) {
    const mine = ++newest;
    void inTurn(async () => {
      if (mine === newest) await work(mine);
    });
  }

  function settled(session: Session | null) {
    isStart = false;
    if (!session) setOwner(null);
    change({ isSettling: false, session });
  }

  function dropAnswers() {
    newest++;
    dropRead();
  }

  function dropRead() {
    reads++;
    reading = Promise.resolve();
    isReading = false;
  }

  /** Holds nobody any more, at once. `isSettling` when somebody else arrives. */
  function letGo(isSettling: boolean) {
    dropAnswers();
    setOwner(null);
    change({ isSettling, session: null, read: null });
  }

  async function begin(mine: number) {
    await inTime(world.payDebts(), DEBT_PATIENCE_MS).catch(() => {});
    const found = await inTime(world.auth.getSession(), RENEWAL_PATIENCE_MS).catch(findStored);
    if (mine !== newest) return;
    if (found.error) {
      report(found.error, 'auth.boot'); // no sign-out: a refreshed token may yet tell who it is
      settled(null);
      return;
    }
    told = found.data.session;
    if (told) return takeUp(told, mine);
    const endedUnheard = (await readMark()) !== null;
    if (endedUnheard) {
      void noteSignedOutElsewhere();
      await wipeAccount();
    }
    world.stopPushes();
    if (mine === newest) settled(null);
  }

  /** Only a refusal ends a session. Without a network the stored one still says whose the phone is. */
  async function findStored(error: unknown) {
    const session = await world.storedSession().catch(() => null);
    return { data: { session }, error: session ? null : error };
  }

  /** Must not wait for anything: the client waits for it. */
  function hear(event: AuthChangeEvent, session: Session | null) {
    if (event === 'INITIAL_SESSION') return; // the start asks for itself, and learns when it can't be told
    if (!session) return hearEnd();
    // Of another window, which tells once more when there is a new password.
    if (event === 'PASSWORD_RECOVERY' && !state.get().isRecovering) return;
    if (signInId(session.access_token) === ended) {
      if (!told) void forgetSession();
      return;
    }
    // The client repeats itself whenever a page comes to the front.
    if (event === 'SIGNED_IN' && session.access_token === told?.access_token) return;
    if (event !== 'TOKEN_REFRESHED') {
      owesRead = true;
      isReading = false;
    }
    const held = state.get().session;
    if (!held) change({ isSettling: true });
    else if (held.user.id !== session.user.id) letGo(true);
    told = session;
    enqueue((mine) => takeUp(session, mine));
  }

  function hearEnd() {
    const isUnasked = told !== null && !isLeaving;
    const left = state.get().session?.user.id;
    end();
    if (!isUnasked) return;
    world.stopPushes();
    void wipeAfterSignOut(left);
    void noteSignedOutElsewhere();
  }

  function end() {
    ended = signIn() ?? ended;
    told = null;
    owesRead = false;
    isStart = false;
    letGo(false);
  }

  async function takeUp(session: Session, mine: number) {
    const userId = session.user.id;
    if (state.get().session?.user.id !== userId) {
      const isUnfinished = await wasSignedOutHere(signInId(session.access_token));
      if (mine !== newest) return;
      if (isUnfinished) return endHere(); // the app was closed too soon
      const mark = await readMark();
      if (needsWipe(mark, userId)) await wipeAccount();
      await writeMark(userId);
      const kept = await world.keptAccount(userId);
      if (mine !== newest) return;
      setOwner(userId, { adoptUntagged: isStart && mark === null });
      void clearSignedOutElsewhere();
      if (kept) show(userId, kept);
    }
    settled(session);
    // The queue doesn't wait for the backend. A read may itself have renewed the token, and would for ever start anew.
    if (!isReading) catchUp();
  }

  /** A refreshed token alone is no reason to read again. */
  function catchUp() {
    if (owesRead || !state.get().read?.ok) void refresh();
  }

  /** Reads profile and setup again. Done when the newest read is there, should another one begin meanwhile. */
  function refresh(): Promise<void> {
    const userId = state.get().session?.user.id;
    if (!userId) return Promise.resolve();
    const mine = ++reads;
    isReading = true;
    reading = world.readAccount(userId).then(
      (account) => (mine === reads ? hold(userId, account) : reading),
      (error: unknown) => {
        if (mine !== reads) return reading;
        isReading = false;
        report(error, 'auth.profile.read');
        const { read } = state.get();
        if (!read?.ok || !read.profile) change({ read: { userId, ok: false } });
      },
    );
    return reading;
  }

  function hold(userId: string, account: Account) {
    if (state.get().session?.user.id !== userId) return;
    dropRead();
    show(userId, account);
    void world.keepAccount(userId, account);
    if (!owesRead) return;
    owesRead = false;
    world.register(userId);
  }

  function show(userId: string, account: Account) {
    change({ read: { userId, ok: true, ...account } });
    if (account.profile) world.meet(account.profile);
  }

  const forgetSession = () => world.forgetSession().catch(reported('auth.signOut'));

  /** Ends this phone's session whatever the service says. */
  async function endHere() {
    const mine = signIn();
    try {
      const { error } = await world.auth.signOut(THIS_PHONE);
      if (error) throw error;
    } catch (error) {
      report(error, 'auth.signOut');
      await forgetSession();
    }
    if (mine && mine === signIn()) end();
  }

  async function leaveAfter(farewell: () => Promise<void>) {
    const mine = signIn();
    isLeaving = true;
    try {
      if (mine) await noteSignedOutHere(mine);
      await inTime(farewell(), FAREWELL_PATIENCE_MS);
    } finally {
      if (mine === signIn()) await endHere(); // another window may have brought the next person meanwhile
      isLeaving = false;
      leaving = null;
    }
  }

  return {
    state,
    refresh,
    hold,

    /** Done when whoever has just signed in is taken up and their account was read, or could not be. */
    arrival: (): Promise<void> => inTurn(async () => {}).then(() => reading),

    /**
     * Signs out, after what has to be done while somebody is still signed in. A failure of that is passed on. A second
     * press joins the first: by the time its own farewell had ended it could sign the next person out.
     */
    leave: (farewell: () => Promise<void>): Promise<void> => (leaving ??= leaveAfter(farewell)),

    /** Runs a recovery. It signs in before the new password is there; whoever it leaves signed in is taken up after it. */
    recover: <T>(recovery: () => Promise<T>): Promise<T> =>
      inTurn(async () => {
        isLeaving = true;
        change({ isRecovering: true });
        try {
          return await recovery();
        } finally {
          isLeaving = false;
          change({ isRecovering: false });
        }
      }),

    start(): () => void {
      const { data } = world.auth.onAuthStateChange(hear);
      const stopReturning = world.onReturn(catchUp);
      enqueue(begin);
      return () => {
        data.subscription.unsubscribe();
        stopReturning();
        dropAnswers();
      };
    },
  };
}
