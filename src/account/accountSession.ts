import type { AuthChangeEvent, Session, SupabaseClient } from '@supabase/supabase-js';
import { inTime } from '@/backend/client/inTime';
import { report, reported } from '@/backend/client/report';
import { readMark, setOwner, writeMark } from '@/backend/data/owner';
import { needsWipe } from '@/backend/models/owner';
import { signInId } from '@/backend/models/signInId';
import { createStore } from '@/store';
import { dismissNotifications, inTurn, wipeAccount, wipeAfterSignOut } from './accountData';
import { createAccountReads, type ReadCalls } from './accountReads';
import { AT_START, type Account, type AuthState } from './authState';
import {
  clearSignedOutElsewhere,
  noteSignedOutElsewhere,
  isPhoneKept,
  noteSignedOutHere,
  wasSignedOutHere,
} from './lastSignOut';

const DEBT_PATIENCE_MS = 3000;
/** For a token that has to be renewed at the start. After that the stored session will do. */
const RENEWAL_PATIENCE_MS = 3000;
/** For what is still to be done in somebody's name. Their session must end even if the phone's services hang. */
const FAREWELL_PATIENCE_MS = 10_000;

/** `keepsPhone`: the user comes back to what the phone holds. Anybody else finds it wiped all the same. */
type LeaveOptions = { keepsPhone?: boolean };

/** Other phones stay signed in. */
const THIS_PHONE = { scope: 'local' } as const;

/** What of the backend and of the phone takes part when somebody comes or goes. */
type Surroundings = ReadCalls & {
  auth: Pick<SupabaseClient['auth'], 'getSession' | 'onAuthStateChange' | 'signOut'>;
  /** Ends the session on the phone alone, without asking anybody. */
  forgetSession(): Promise<void>;
  /** The session as the phone holds it. Its token may have run out. */
  storedSession(): Promise<Session | null>;
  /** What the backend last told of this user, if the phone has it. */
  keptAccount(userId: string): Promise<Account | null>;
  /** Calls back whenever the backend or the phone's store may answer again, until released. */
  onReturn(callback: () => void): () => void;
  /** Does what an earlier sign-out left undone for want of a network. */
  payDebts(): Promise<void>;
  /** Nobody is signed in any more, so nothing may be pushed here. */
  stopPushes(): void;
};

type Place = 'starting' | 'returning' | 'unsure' | 'clearing' | 'nobody' | 'arriving' | 'here' | 'leaving';

/**
 * `told`: of a session whose person isn't held. `unsure` and `empty`: the start could not find out, or found nobody.
 * `taken`: the person is held. `leave`: they sign out here. `stayed`: they had signed in anew by the time that was done.
 */
type AccountEvent = 'told' | 'unsure' | 'empty' | 'taken' | 'leave' | 'stayed' | 'ended';

/** `settles`: who is signed in isn't known yet. `endIsNews`: a session that ends now was ended elsewhere. */
type Allowed = { settles: boolean; endIsNews: boolean };

/** Where the phone stands with its person, what holds there, and where an event leads. One that isn't named changes nothing. */
const PLACES: Record<Place, Allowed & Partial<Record<AccountEvent, Place>>> = {
  starting: { settles: true, endIsNews: true, told: 'returning', unsure: 'unsure', empty: 'clearing', ended: 'nobody' },
  /** Somebody was signed in when the app started, so what the phone holds under no name is theirs. */
  returning: { settles: true, endIsNews: true, taken: 'here', leave: 'leaving', ended: 'nobody' },
  unsure: { settles: false, endIsNews: true, told: 'arriving', ended: 'nobody' },
  /** What the last person left is being wiped. */
  clearing: { settles: true, endIsNews: false, told: 'arriving', ended: 'nobody' },
  nobody: { settles: false, endIsNews: false, told: 'arriving' },
  arriving: { settles: true, endIsNews: true, taken: 'here', leave: 'leaving', ended: 'nobody' },
  here: { settles: false, endIsNews: true, told: 'arriving', leave: 'leaving', ended: 'nobody' },
  leaving: { settles: false, endIsNews: false, told: 'arriving', stayed: 'here', ended: 'nobody' },
};

/**
 * Who is signed in on this phone. The start and whatever the client tells go through one queue, together with the wipes:
 * nobody is held as signed in before the phone is free of everybody else's data.
 */
export function createAccountSession(world: Surroundings) {
  const state = createStore<AuthState>(AT_START);
  const reads = createAccountReads(state, world);
  let place: Place = 'starting';
  const change = (part: Partial<AuthState>) => state.set({ ...state.get(), ...part });
  function go(event: AccountEvent, part: Partial<AuthState> = {}) {
    place = PLACES[place][event] ?? place;
    change({ ...part, isSettling: PLACES[place].settles });
  }

  /** The client's session, held already or still in the queue. */
  let told: Session | null = null;
  const signIn = () => told && signInId(told.access_token);
  /** Counts what was told. Whatever stands in the queue for an older count is dropped. */
  let newest = 0;
  /** The sign-in that ended last. An answer still under way could bring it back. */
  let ended: string | null = null;
  let leaving: Promise<void> | null = null;

  function enqueue(work: (mine: number) => Promise<void>) {
    const mine = ++newest;
    void inTurn(async () => {
      if (mine === newest) await work(mine);
    });
  }

  function dropAnswers() {
    newest++;
    reads.drop();
  }

  /** Holds nobody any more, at once. */
  function letGo(event: AccountEvent) {
    dropAnswers();
    setOwner(null);
    go(event, { session: null, read: null });
  }

  async function begin(mine: number) {
    await inTime(world.payDebts(), DEBT_PATIENCE_MS).catch(() => {});
    const found = await inTime(world.auth.getSession(), RENEWAL_PATIENCE_MS).catch(findStored);
    if (mine !== newest) return;
    if (found.error) {
      report(found.error, 'auth.boot'); // no sign-out: a refreshed token may yet tell who it is
      return letGo('unsure');
    }
    told = found.data.session;
    go(told ? 'told' : 'empty');
    if (told) return takeUp(told, mine);
    const endedUnheard = (await readMark()) !== null && !(await isPhoneKept());
    if (endedUnheard) {
      void noteSignedOutElsewhere();
      await wipeAccount();
    }
    world.stopPushes();
    if (mine === newest) letGo('ended');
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
    if (event !== 'TOKEN_REFRESHED') reads.heard();
    const held = state.get().session;
    if (!held) go('told');
    else if (held.user.id !== session.user.id) letGo('told');
    told = session;
    enqueue((mine) => takeUp(session, mine));
  }

  function hearEnd() {
    const { session, isRecovering } = state.get();
    const isNews = PLACES[place].endIsNews && !isRecovering;
    end();
    if (!isNews) return;
    world.stopPushes();
    void wipeAfterSignOut(session?.user.id);
    void noteSignedOutElsewhere();
  }

  function end() {
    ended = signIn() ?? ended;
    told = null;
    letGo('ended');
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
      setOwner(userId, { adoptUntagged: place === 'returning' && mark === null });
      void clearSignedOutElsewhere();
      if (kept) reads.show(userId, kept);
    }
    go('taken', { session });
    // The queue doesn't wait for the backend. A read may itself have renewed the token, and would for ever start anew.
    if (!reads.isReading()) reads.catchUp();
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
    void dismissNotifications().catch(reported('auth.notifications'));
    if (mine && mine === signIn()) end();
  }

  async function leaveAfter(farewell: () => Promise<void>, { keepsPhone }: LeaveOptions) {
    const mine = signIn();
    go('leave');
    try {
      if (mine) await noteSignedOutHere(mine, keepsPhone);
      await inTime(farewell(), FAREWELL_PATIENCE_MS);
    } finally {
      if (mine === signIn()) await endHere(); // another window may have brought the next person meanwhile
      go('stayed');
      leaving = null;
    }
  }

  return {
    state,
    refresh: reads.refresh,
    hold: reads.hold,

    /** Done when whoever has just signed in is taken up and their account was read, or could not be. */
    arrival: (): Promise<void> => inTurn(async () => {}).then(reads.settled),

    /**
     * Signs out, after what has to be done while somebody is still signed in. A failure of that is passed on. A second
     * press joins the first: by the time its own farewell had ended it could sign the next person out.
     */
    leave: (farewell: () => Promise<void>, options: LeaveOptions = {}): Promise<void> =>
      (leaving ??= leaveAfter(farewell, options)),

    /** Runs a recovery. It signs in before the new password is there; whoever it leaves signed in is taken up after it. */
    recover: <T>(recovery: () => Promise<T>): Promise<T> =>
      inTurn(async () => {
        change({ isRecovering: true });
        try {
          return await recovery();
        } finally {
          change({ isRecovering: false });
        }
      }),

    start(): () => void {
      const { data } = world.auth.onAuthStateChange(hear);
      const stopReturning = world.onReturn(() => (place === 'unsure' ? enqueue(begin) : reads.catchUp()));
      enqueue(begin);
      return () => {
        data.subscription.unsubscribe();
        stopReturning();
        dropAnswers();
      };
    },
  };
}
