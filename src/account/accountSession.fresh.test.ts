/*
 * Runs the account's session against a client whose events and answers each test times itself.
 * open() builds that world, notes each change of status and user, and starts the session; a test
 * then tells events, answers the account reads by their number in whatever order it likes, and
 * compares status, owner, mark and draft. The storage and the queue of turns are shared, so two
 * calls of open() behave like two windows, or like one app before and after a restart.
 */
import type { AuthChangeEvent, Session } from '@supabase/supabase-js';
import { beforeEach, expect, it, vi } from 'vitest';
import { currentOwner, readMark } from '@/backend/data/owner';
import { wipeLocalCache } from '@/rooms/localData';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';
import { storage } from '@/platform/kept/storage';
import { createAccountSession } from './accountSession';
import { inTurn, rememberEmail, wipeAfterSignOut } from './accountData';
import { type Account, profileOf, statusOf } from './authState';
import { keepAccount, keptAccount } from './keptAccount';
import { recall } from './rememberedFields';
import { clearSignedOutElsewhere, wasSignedOutElsewhere } from './lastSignOut';

vi.mock('@/rooms/localData', () => ({
  cancelAllUploads: vi.fn<() => Promise<void>>(async () => {}),
  dropAllFiles: vi.fn<() => Promise<void>>(async () => {}),
  wipeLocalCache: vi.fn<() => Promise<void>>(async () => {}),
}));

const MARK = 'velmora.account.owner';
/**
 * This key is not among those that stay with the phone, so whether the draft is still there tells
 * whether a wipe has run.
 */
const DRAFT = 'velmora.draft.room';

/** A sign-in has an id of its own, which its refreshed tokens keep. */
const session = (name: string, signIn = 1, token = 1): Session =>
  ({
    access_token: `.${btoa(JSON.stringify({ session_id: `${name}-${signIn}`, token }))}.`,
    user: { id: name },
  }) as Session;

/**
 * As it stands, this account makes the status 'ready'. A test overrides single parts, such as a
 * null profile for 'needs-profile'.
 */
const accountOf = (name: string, more: Partial<Account> = {}): Account => ({
  profile: { id: name, display_name: name, hex_tone: 'plum', photo_path: null },
  setup: { existing: false, email_proved: true, has_password: true, done: true },
  ...more,
});

const offline = new TypeError('fetch failed');

/**
 * An app that starts on a phone, with a client that says and answers what the test wants, when it wants. `kept` is what the
 * phone holds where the client can't tell.
 */
function open(stored: Session | null | Error, kept: Session | null = null) {
  // Each read adds the function that settles it, so the index is the number of the read, and a
  // later read can be answered before an earlier one.
  const answers: ((account: Account | Error) => void)[] = [];
  const world = {
    auth: {
      getSession: vi.fn<() => Promise<unknown>>(async () => {
        if (stored instanceof Error) throw stored;
        return { data: { session: stored }, error: null };
      }),
      onAuthStateChange(listener: (event: AuthChangeEvent, session: Session | null) => void) {
        tell = listener;
        return { data: { subscription: { unsubscribe: () => (tell = () => {}) } } };
      },
      signOut: vi.fn<() => Promise<{ error: Error | null }>>(async () => {
        // The event comes before the answer, so the listener has already run when the caller goes
        // on.
        tell('SIGNED_OUT', null);
        return { error: null };
      }),
    },
    forgetSession: vi.fn<() => Promise<unknown>>(async () => tell('SIGNED_OUT', null)),
    readAccount: vi.fn<(userId: string) => Promise<Account>>(
      () =>
        new Promise<Account>((resolve, reject) =>
          answers.push((answer) => (answer instanceof Error ? reject(answer) : resolve(answer))),
        ),
    ),
    storedSession: async () => kept,
    keptAccount,
    keepAccount,
    onReturn(callback: () => void) {
      comeBack = callback;
      return () => (comeBack = () => {});
    },
    payDebts: vi.fn<() => Promise<void>>(async () => {}),
    register: vi.fn<(userId: string) => void>(),
    meet: vi.fn<() => void>(),
    stopPushes: vi.fn<() => void>(),
  };
  // Does nothing until the session listens, and again after it has stopped.
  let tell: (event: AuthChangeEvent, session: Session | null) => void = () => {};
  let comeBack = () => {};
  const account = createAccountSession(world as unknown as Parameters<typeof createAccountSession>[0]);
  const seen: string[] = [];
  const look = () => {
    const state = account.state.get();
    const now = `${statusOf(state)} ${state.session?.user.id ?? '-'}`;
    // Only a change is noted, so several updates with the same status and user count as one entry.
    if (now !== seen.at(-1)) seen.push(now);
  };
  // Called before start(), so the first entry shows how things stand before anything was read.
  look();
  account.state.subscribe(look);
  const stop = account.start();
  return {
    ...account,
    world,
    stop,
    /** Every status there was, with the user held. */
    seen,
    // Wrapped, because the variable gets a new function when the session listens or stops; passing
    // its present value would go on calling the old one.
    tell: (event: AuthChangeEvent, next: Session | null) => tell(event, next),
    comeBack: () => comeBack(),
    status: () => statusOf(account.state.get()),
    /** Answers the profile read with that number, from 0. */
    async answer(read: number, account: Account | Error) {
      // A read may begin only after a wipe or other storage work, hence the polling. Read 1 exists
      // once there are two answers to give.
      await expect.poll(() => answers.length).toBeGreaterThan(read);
      answers[read]?.(account);
      await rest();
    },
  };
}

/** Until everything that needs no answer has run. */
const rest = () => new Promise((resolve) => setTimeout(resolve, 5));

beforeEach(async () => {
  vi.clearAllMocks();
  vi.spyOn(console, 'error').mockReturnValue();
  await clearSignedOutElsewhere();
  await storage.remove(...(await storage.keys('')));
});

// The draft goes when the mark names somebody other than the person found, or when a mark is there
// and nobody is found. A session that can't be read proves neither, so nothing is wiped and the
// mark stays.
it.each<[what: string, mark: string | null, stored: Session | null | Error, draft: boolean, markAfter: string | null]>([
  ['the same person', 'ada', session('ada'), true, 'ada'],
  ['a person without a mark', null, session('ada'), true, 'ada'],
  ['another person', 'noor', session('ada'), false, 'ada'],
  ['nobody, where somebody was', 'noor', null, false, null],
  ['nobody, where nobody was', null, null, true, null],
  ['a session that can’t be read', 'noor', offline, true, 'noor'],
])('starts with %s', async (_what, mark, stored, draft, markAfter) => {
  await storage.write(DRAFT, 'text');
  if (mark) await storage.write(MARK, mark);
  const app = open(stored);
  await expect.poll(() => app.state.get().isSettling).toBe(false);
  await rest();
  expect([(await storage.read(DRAFT)) !== null, await readMark()]).toEqual([draft, markAfter]);
  // No read is answered in this test, so a person who was found stays at 'loading', and anything
  // else ends as 'signed-out'.
  const isKnown = stored !== null && !(stored instanceof Error);
  expect(app.status()).toBe(isKnown ? 'loading' : 'signed-out');
  expect(currentOwner()).toBe(isKnown ? 'ada' : null);
  expect(app.world.stopPushes).toHaveBeenCalledTimes(stored === null ? 1 : 0);
  // Nobody is found although the mark names somebody, and no sign-out of the user's own was noted:
  // the session must have ended elsewhere.
  expect(await wasSignedOutElsewhere()).toBe(stored === null && mark !== null);
});

it.each<[token: string, stored: Session | Error]>([
  ['a token that still holds', session('ada')],
  ['one that has run out', offline],
])('opens without a network as it was left, with %s, until the backend answers again', async (_token, stored) => {
  // This first run only serves to keep Ada's account on the phone for the starts that follow.
  const last = open(session('ada'));
  await last.answer(0, accountOf('ada'));
  last.stop();

  const app = open(stored, session('ada'));
  await app.answer(0, offline);
  // The kept account is shown together with the user, so there is never a 'loading ada' between.
  // The backend has confirmed nothing yet, so the phone is not registered.
  expect(app.seen).toEqual(['loading -', 'ready ada']);
  expect([currentOwner(), app.world.register.mock.calls.length]).toEqual(['ada', 0]);
  app.comeBack();
  await app.answer(1, accountOf('ada', { profile: null }));
  expect(app.status()).toBe('needs-profile');
  // The second read has succeeded, so coming back once more reads nothing: two reads and one
  // registration in all.
  app.comeBack();
  await rest();
  expect([app.world.readAccount.mock.calls.length, app.world.register.mock.calls.length]).toEqual([2, 1]);
  app.stop();

  await storage.write(DRAFT, 'by Ada');
  const next = open(stored, session('ada'));
  await next.answer(0, offline);
  next.comeBack();
  await rest();
  next.tell('SIGNED_OUT', null); // as the client says once the service has refused the session
  // This answer was asked for before the end and must not bring Ada back.
  await next.answer(1, accountOf('ada'));
  next.tell('TOKEN_REFRESHED', session('ada', 1, 2)); // was under way
  await rest();
  expect([next.status(), await wasSignedOutElsewhere()]).toEqual(['signed-out', true]);
  // The late token belongs to the sign-in that has ended, 'ada-1', so the client is told to let go
  // of it.
  expect(next.world.forgetSession).toHaveBeenCalledOnce();
  expect(await storage.readMany([DRAFT, MARK, 'velmora.account.kept'])).toEqual([null, null, null]);
});

it('takes the stored session when renewing its token takes too long', async () => {
  // Only these two are replaced, so that whatever else the start waits for still runs at its own
  // pace.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const app = open(offline, session('ada'));
    // This answer never comes. After three seconds the session that the phone holds is used
    // instead.
    app.world.auth.getSession.mockReturnValueOnce(new Promise(() => {}));
    await vi.advanceTimersByTimeAsync(3_000);
    expect(app.seen).toEqual(['loading -', 'loading ada']);
  } finally {
    // Without this, the polling and rest() of later tests would wait on a clock that nobody moves.
    vi.useRealTimers();
  }
});

it('never shows a second person the first one’s phone', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  await storage.write(DRAFT, 'by Ada');
  app.tell('SIGNED_IN', session('noor'));
  // Checked without waiting in between: Ada must be gone from the state as soon as the event has
  // been told, before the wipe has even run.
  expect([app.status(), currentOwner()]).toEqual(['loading', null]);
  await app.answer(1, accountOf('noor'));
  expect(await storage.readMany([DRAFT, MARK])).toEqual([null, 'noor']);
  expect(app.seen).toEqual(['loading -', 'loading ada', 'ready ada', 'loading -', 'loading noor', 'ready noor']);
  expect(app.world.register.mock.calls).toEqual([['ada'], ['noor']]);
});

it('lets the next person wait for a wipe, which then takes nothing of theirs', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  let finish = () => {};
  // Holds the wipe open in the middle, so that Noor signs in while it still runs.
  vi.mocked(wipeLocalCache).mockReturnValueOnce(new Promise<void>((resolve) => (finish = resolve)));
  app.tell('SIGNED_OUT', null);
  expect(app.status()).toBe('signed-out');
  expect(await wasSignedOutElsewhere()).toBe(true);
  app.tell('SIGNED_IN', session('noor'));
  await rest();
  // The one read so far is Ada's. Noor waits for her turn: she is neither the owner yet, nor is
  // her account asked for.
  expect([app.status(), currentOwner(), app.world.readAccount.mock.calls.length]).toEqual(['loading', null, 1]);
  finish();
  await app.answer(1, accountOf('noor'));
  await storage.write(DRAFT, 'by Noor');
  // Noor is the current owner by now, so this late call finds the next person there and wipes
  // nothing.
  await wipeAfterSignOut(); // as of a screen that signed Ada out and was slow to say so
  expect(await storage.readMany([DRAFT, MARK])).toEqual(['by Noor', 'noor']);
});

it('remembers the address of whoever signs in, although the last one’s is still to be wiped', async () => {
  await storage.write(MARK, 'noor');
  const app = open(offline);
  await expect.poll(app.status).toBe('signed-out');
  app.tell('SIGNED_IN', session('ada'));
  // Queued behind the wipe of what Noor left, which the sign-in has asked for; stored at once, the
  // address would go with her data.
  await rememberEmail(' ada@velmora.test ');
  await app.answer(0, accountOf('ada'));
  expect(await recall('lastEmail')).toBe('ada@velmora.test');
});

it('does not take the user’s own sign-out for one from elsewhere, in another window or at the next start', async () => {
  const [first, second] = [open(session('ada')), open(session('ada'))];
  await Promise.all([first.answer(0, accountOf('ada')), second.answer(0, accountOf('ada'))]);
  // Both windows hear of the end before the service has answered, as when they share one session.
  first.world.auth.signOut.mockImplementationOnce(async () => {
    for (const window of [first, second]) window.tell('SIGNED_OUT', null);
    return { error: null };
  });
  await first.leave(async () => {});
  expect([second.status(), await wasSignedOutElsewhere()]).toEqual(['signed-out', false]);

  await storage.write(MARK, 'ada'); // closed before the wipe was done
  // The mark is still there, so this start finishes the wipe. Unlike a start where only a mark is
  // found, it does not count as ended elsewhere, because the user had signed out.
  const next = open(null);
  await expect.poll(next.status).toBe('signed-out');
  expect([await readMark(), await wasSignedOutElsewhere()]).toEqual([null, false]);

  // The second sign-in has an id of its own, so the earlier sign-out no longer explains its end.
  next.tell('SIGNED_IN', session('ada', 2));
  await next.answer(0, accountOf('ada'));
  next.tell('SIGNED_OUT', null);
  expect(await wasSignedOutElsewhere()).toBe(true);
});

it('ends at the next start what the user had signed out of when the app was closed', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  await storage.write(DRAFT, 'by Ada');
  // The farewell never ends, so closing the app comes before the client was asked to sign out.
  void app.leave(() => new Promise(() => {})).catch(() => {});
  await rest();
  app.stop();

  const next = open(session('ada'));
  await expect.poll(next.status).toBe('signed-out');
  await rest();
  // Ada's session is still stored, but she never appears, not even as loading: the sign-out is
  // completed before anybody is taken up.
  expect(next.seen).toEqual(['loading -', 'signed-out -']);
  expect(next.world.auth.signOut).toHaveBeenCalledOnce();
  expect([await readMark(), await storage.read(DRAFT), await wasSignedOutElsewhere()]).toEqual([null, null, false]);
  // The same person with a new sign-in id is let in; only the sign-in that was left stays closed.
  next.tell('SIGNED_IN', session('ada', 2));
  await next.answer(0, accountOf('ada'));
  expect(next.status()).toBe('ready');
});

it('keeps the phone as it is for whoever leaves it so, also through a restart, and for nobody else', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  await storage.write(DRAFT, 'by Ada');
  const other = open(session('ada')); // another window, which only hears of it
  await other.answer(0, accountOf('ada'));
  vi.spyOn(notifications, 'shown').mockResolvedValueOnce([{ id: 'message' } as AppNotification]);
  const dismissed = vi.spyOn(notifications, 'dismiss');
  await app.leave(async () => {}, { keepsPhone: true });
  await expect.poll(() => dismissed.mock.calls).toEqual([['message']]); // anybody could read it who holds the phone
  // This window did not ask for the phone to be kept, and has to learn from the storage that it
  // must not wipe.
  other.tell('SIGNED_OUT', null);
  await rest();
  expect([app.status(), await storage.read(DRAFT)]).toEqual(['signed-out', 'by Ada']);

  // A mark without a session would make a start wipe the phone, but the wish to keep it has
  // outlived the restart.
  const next = open(null);
  await expect.poll(next.status).toBe('signed-out');
  next.tell('SIGNED_IN', session('ada', 2));
  await next.answer(0, accountOf('ada'));
  expect([next.status(), await storage.read(DRAFT)]).toEqual(['ready', 'by Ada']);

  await next.leave(async () => {}, { keepsPhone: true });
  next.tell('SIGNED_IN', session('noor'));
  await next.answer(1, accountOf('noor'));
  // The mark still names Ada, so her draft goes before Noor is let in, although the phone was
  // kept.
  expect([next.status(), await storage.read(DRAFT)]).toEqual(['ready', null]);
});

it('leaves alone what the next person has in another window, when it hears late that the last one left', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  // What the other window would have stored: the mark already names Noor while this window still
  // shows Ada.
  await storage.write(MARK, 'noor');
  await storage.write(DRAFT, 'by Noor');
  app.tell('SIGNED_OUT', null);
  // The mark differs from who left here, so the wipe takes Noor to be there already and spares her
  // draft.
  await rest();
  app.tell('SIGNED_IN', session('noor'));
  await app.answer(1, accountOf('noor'));
  expect([app.status(), await storage.read(DRAFT)]).toEqual(['ready', 'by Noor']);
});

it('does not bring back a session that ended while the start waited', async () => {
  const app = open(session('ada'));
  let answer: (found: unknown) => void = () => {};
  // The start has not asked for the session yet at this point, so this one open answer takes the
  // place of the session given to open().
  app.world.auth.getSession.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await rest();
  app.tell('SIGNED_OUT', null);
  // The session is found after its end was told, so it is out of date and must not be taken up;
  // not even a read begins.
  answer({ data: { session: session('ada') }, error: null });
  await rest();
  expect([app.seen.at(-1), currentOwner(), app.world.readAccount.mock.calls.length]).toEqual(['signed-out -', null, 0]);
  expect(await wasSignedOutElsewhere()).toBe(true);
});

it('takes up the person whom a refreshed token brings after a start without network', async () => {
  await storage.write(MARK, 'ada');
  await storage.write(DRAFT, 'by Ada');
  const app = open(offline);
  await expect.poll(app.status).toBe('signed-out');
  // Nobody is held yet, so this event counts as an arrival. The mark names the same person, and
  // the draft stays.
  app.tell('TOKEN_REFRESHED', session('ada'));
  await app.answer(0, offline);
  // There is no kept account to fall back on, so the failed first read shows as an error.
  expect(app.status()).toBe('profile-error');
  app.tell('TOKEN_REFRESHED', session('ada', 1, 2));
  await rest();
  app.tell('TOKEN_REFRESHED', session('ada', 1, 3)); // while it reads
  await rest();
  await app.answer(1, accountOf('ada'));
  app.tell('TOKEN_REFRESHED', session('ada', 1, 4));
  await rest();
  expect([app.status(), await storage.read(DRAFT)]).toEqual(['ready', 'by Ada']);
  // Four tokens lead to two reads: the first read fails, the second token tries again, the third
  // comes while that read runs, and the fourth finds the account known.
  expect(app.world.readAccount).toHaveBeenCalledTimes(2);
  expect(app.world.register).toHaveBeenCalledOnce();
});

it('asks again who is signed in when it comes back after a start that could not tell', async () => {
  await storage.write(MARK, 'ada');
  await storage.write(DRAFT, 'by Ada');
  const app = open(offline);
  await expect.poll(app.status).toBe('signed-out');
  // The client still can't tell, and coming back changes nothing that can be seen.
  app.comeBack();
  await rest();
  expect(app.seen).toEqual(['loading -', 'signed-out -']);
  app.world.auth.getSession.mockResolvedValue({ data: { session: session('ada') }, error: null });
  app.comeBack();
  await app.answer(0, accountOf('ada'));
  expect([app.status(), await storage.read(DRAFT)]).toEqual(['ready', 'by Ada']);
});

it('takes no answer for news that was asked for before the account changed', async () => {
  const app = open(session('ada'));
  await rest();
  let finish = () => {};
  // Occupies the queue, so whatever the event below puts there has to wait until finish(). The
  // first read is answered in that gap.
  void inTurn(() => new Promise<void>((resolve) => (finish = resolve)));
  app.tell('USER_UPDATED', session('ada'));
  await app.answer(
    0,
    accountOf('ada', { setup: { existing: false, email_proved: true, has_password: false, done: false } }),
  );
  finish();
  await app.answer(1, accountOf('ada'));
  // The first answer says the setup is not done. Had it been taken as current, the status would
  // not rest on the second read, which knows of the change.
  expect(app.status()).toBe('ready');
});

it('does a thing once for a session that is told again and again', async () => {
  const app = open(session('ada'));
  app.tell('SIGNED_IN', session('ada')); // the client starts too
  app.tell('INITIAL_SESSION', session('ada'));
  await app.answer(0, accountOf('ada'));
  app.tell('SIGNED_IN', session('ada'));
  app.tell('INITIAL_SESSION', null); // what the client says when it could not read
  await rest();
  expect(app.status()).toBe('ready');
  // The start and the events all bring the same sign-in, so there is one read and one
  // registration.
  expect(app.world.readAccount).toHaveBeenCalledOnce();
  expect(app.world.register).toHaveBeenCalledOnce();
});

it('heeds only the newest read, and a failed one only where none was good', async () => {
  const app = open(session('ada'));
  await rest();
  const again = app.refresh();
  // The newer read is answered first and is taken. The older one comes later with a null profile,
  // and its number no longer is the newest, so it is dropped.
  await app.answer(1, accountOf('ada'));
  await again;
  await app.answer(0, accountOf('ada', { profile: null }));
  expect(app.status()).toBe('ready');
  void app.refresh();
  await app.answer(2, offline);
  // A good account is already held, so the failed read is reported but leaves the state as it is.
  expect(app.status()).toBe('ready');
  void app.refresh();
  app.tell('SIGNED_OUT', null);
  await app.answer(3, accountOf('ada'));
  expect([app.status(), profileOf(app.state.get())]).toEqual(['signed-out', null]);
});

it.each<[what: string, farewell: () => Promise<void>, signOut: () => Promise<{ error: Error | null }>]>([
  ['the service can’t be asked', async () => {}, async () => ({ error: offline })],
  ['asking fails', async () => {}, () => Promise.reject(offline)],
  ['an earlier step throws', () => Promise.reject(new Error('no push service')), async () => ({ error: offline })],
])('ends the session here although %s, and no answer under way brings it back', async (_what, farewell, signOut) => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  // In none of these cases does the client tell of an end, so the session here has to be forgotten
  // by another call.
  app.world.auth.signOut.mockImplementationOnce(signOut);
  await app.leave(farewell).catch(() => {});
  expect(app.world.forgetSession).toHaveBeenCalledOnce();
  expect(app.status()).toBe('signed-out');
  // A token of the sign-in that was just left, as from a refresh under way. It is forgotten again
  // at once, which makes the second call.
  app.tell('TOKEN_REFRESHED', session('ada', 1, 2));
  expect(app.world.forgetSession).toHaveBeenCalledTimes(2);
  await rest();
  expect([app.status(), currentOwner()]).toEqual(['signed-out', null]);
  expect(await wasSignedOutElsewhere()).toBe(false);

  await storage.write(DRAFT, 'by Ada'); // signed out without a wipe, as for a forgotten PIN
  // A new sign-in id of the same person is accepted, and the draft written in between is still
  // hers.
  app.tell('SIGNED_IN', session('ada', 2));
  await app.answer(1, accountOf('ada'));
  expect([app.status(), await storage.read(DRAFT)]).toEqual(['ready', 'by Ada']);
});

it('signs out once for two presses, however late the second one’s farewell ends', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  let finish = () => {};
  const late = () => new Promise<void>((resolve) => (finish = resolve));
  // The first call ends the session while the farewell of the second still waits, and Noor signs
  // in before it is over. A second sign-out would then hit her.
  const leaving = [app.leave(async () => {}), app.leave(late)];
  await leaving[0];
  app.tell('SIGNED_IN', session('noor'));
  await app.answer(1, accountOf('noor'));
  finish();
  await leaving[1];
  expect([app.status(), app.world.auth.signOut.mock.calls.length]).toEqual(['ready', 1]);
});

/** Ada's farewell still runs, and another window has brought Noor. */
async function nextDuringFarewell() {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  let finish = () => {};
  const leaving = app.leave(() => new Promise((resolve) => (finish = resolve)));
  await rest();
  app.tell('SIGNED_OUT', null);
  app.tell('SIGNED_IN', session('noor'));
  await app.answer(1, accountOf('noor'));
  // finish is read here by value, after rest() has let the farewell begin and set it. Read any
  // earlier, it could still be the empty function.
  return { app, leaving, finish };
}

it('does not sign out the next person, whom another window brought during the farewell', async () => {
  const { app, leaving, finish } = await nextDuringFarewell();
  finish();
  await leaving;
  // Ada's sign-out goes on after her farewell, but finds another person there and must leave that
  // session alone.
  expect([app.status(), currentOwner()]).toEqual(['ready', 'noor']);
});

it('wipes the phone after the next person too, although the last one’s farewell still runs', async () => {
  const { app, leaving, finish } = await nextDuringFarewell();
  await storage.write(DRAFT, 'by Noor');
  app.tell('SIGNED_OUT', null); // from another phone
  await expect.poll(() => storage.readMany([DRAFT, MARK])).toEqual([null, null]);
  // Ada's own sign-out is still under way, yet it must not pass for the reason why Noor's session
  // ended.
  expect(await wasSignedOutElsewhere()).toBe(true);
  finish();
  await leaving;
});

it('does not keep the account open for a farewell that never ends', async () => {
  const app = open(session('ada'));
  await app.answer(0, accountOf('ada'));
  // Only now, because answer() above waits with real timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const failure = app.leave(() => new Promise(() => {})).catch(String);
    await vi.advanceTimersByTimeAsync(10_000);
    // The caller learns that the farewell took too long, but the session is ended all the same.
    expect(await failure).toContain('Timed out');
    expect(app.status()).toBe('signed-out');
  } finally {
    vi.useRealTimers();
  }
});

it('counts nobody as signed in before a forgotten password is replaced', async () => {
  await storage.write(MARK, 'noor');
  await storage.write(DRAFT, 'by Noor');
  const app = open(offline);
  await expect.poll(app.status).toBe('signed-out');
  const recover = (succeeds: boolean, signIn: number) =>
    app.recover(async () => {
      // Told inside the callback, as the client does once the code is accepted: there is a session
      // now, but it must not count as a sign-in yet.
      app.tell('PASSWORD_RECOVERY', session('ada', signIn));
      await rest();
      if (succeeds) app.tell('USER_UPDATED', session('ada', signIn));
      else await app.leave(async () => {});
    });
  await recover(false, 1);
  await rest();
  // The recovery was given up, and nothing of it was ever visible: no owner, no loading, and
  // Noor's data is untouched.
  expect(app.seen).toEqual(['loading -', 'signed-out -']);
  expect(await storage.readMany([MARK, DRAFT])).toEqual(['noor', 'by Noor']);

  // Here no recovery runs in this window, so the event alone must not sign anybody in.
  app.tell('PASSWORD_RECOVERY', session('ada', 2)); // in another window
  await rest();
  expect([app.status(), await readMark()]).toEqual(['signed-out', 'noor']);

  await recover(true, 2);
  await app.answer(0, accountOf('ada'));
  expect(app.seen).toEqual(['loading -', 'signed-out -', 'loading -', 'loading ada', 'ready ada']);
  // Only the replaced password makes Ada the new person on the phone, and with that Noor's draft
  // is wiped and the mark changes.
  expect(await storage.readMany([MARK, DRAFT])).toEqual(['ada', null]);
});
