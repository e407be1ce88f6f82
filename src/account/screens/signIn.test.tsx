/*
 * Draws the welcome, sign-up, email and verify screens in a browser and works them by their
 * accessible names, as a user would. The auth context is a set of mocks that say yes unless a test
 * tells them otherwise, while storage is the real one. So a screen that is released and drawn
 * again finds what the last one wrote, which is how the tests play somebody leaving and coming
 * back. Mocks and stored keys are shared by the tests, and are reset before each.
 */
import type { Session } from '@supabase/supabase-js';
import type { ReactElement } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { links } from '@/platform/device/links';
import { storage } from '@/platform/kept/storage';
import { show } from '@/testing/stage';
import { AuthContext, type AuthContextValue, type AuthResult } from '../AuthContext';
import { JourneyContext, type JourneyContextValue } from '../JourneyContext';
import { EmailScreen } from './EmailScreen';
import { SignUpScreen } from './SignUpScreen';
import { VerifyScreen } from './VerifyScreen';
import { WelcomeScreen } from './WelcomeScreen';

const YES: AuthResult = { ok: true };
/**
 * Typed by its string arguments, so that a test can read from mock.calls which address was asked
 * for.
 */
const action = () => vi.fn<(...asked: string[]) => Promise<AuthResult>>(async () => YES);
const auth = {
  sendSignUpCode: action(),
  verifySignUpCode: action(),
  sendMyCode: action(),
  signInWithPassword: action(),
  requestPasswordReset: action(),
  resetPasswordWithCode: action(),
};
/**
 * The id is the end of the key `velmora.signup.sent.ada`, and the provider is what makes the
 * verify screen speak of a Google account.
 */
const session = { user: { id: 'ada', email: 'ada@velmora.test', app_metadata: { provider: 'google' } } } as unknown;

beforeEach(async () => {
  // The reset also drops one-time answers that a failed test never used up; success is then set
  // again for each mock.
  Object.values(auth).forEach((each) => each.mockReset().mockResolvedValue(YES));
  // Greeting marks, remembered addresses and sent codes all lie under this prefix, and one left
  // over would change what the next test's screen opens with.
  await storage.remove(...(await storage.keys('velmora.')));
});

/**
 * The casts hide that both contexts are partial. A screen that reads something not listed in
 * `auth`, such as signInWithGoogle, gets undefined here.
 */
const draw = (screen: ReactElement) =>
  show(
    <AuthContext value={{ ...auth, session: session as Session } as unknown as AuthContextValue}>
      <JourneyContext value={{} as JourneyContextValue}>{screen}</JourneyContext>
    </AuthContext>,
  );

/**
 * With `exact` the whole name has to match, so 'Continue' doesn't also find a button with a longer
 * name around it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const words = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();

// Only the mark '1' counts as having been greeted; 'yes' is treated like no mark. A remembered
// address also skips the greeting, and then no mark is written.
it.each<[string, Record<string, string>, 'greets' | 'tells its story']>([
  ['somebody new', {}, 'greets'],
  ['a mark that it never wrote', { 'velmora.onboarding.hello': 'yes' }, 'greets'],
  ['somebody it greeted before', { 'velmora.onboarding.hello': '1' }, 'tells its story'],
  ['somebody who signed in before', { 'velmora.remember.lastEmail': 'ada@velmora.test' }, 'tells its story'],
])('meets %s', async (_, stored, expected) => {
  for (const [key, text] of Object.entries(stored)) await storage.write(key, text);
  const release = draw(<WelcomeScreen />);
  if (expected === 'greets') await button('Let’s set you up').click();
  await words(/See how they’re doing/);
  // Read after the story is on the screen. Whoever was greeted has the mark '1' now; for the
  // others the key must be as it was, or null where the test stored none.
  expect(await storage.read('velmora.onboarding.hello')).toBe(
    expected === 'greets' ? '1' : (stored['velmora.onboarding.hello'] ?? null),
  );
  release();
});

it('tells the next story for a touch beside the card, not on it', async ({ onTestFinished }) => {
  await storage.write('velmora.onboarding.hello', '1');
  onTestFinished(draw(<WelcomeScreen />));
  await page.getByText('Tap the photo for the next story').click();
  // Still the first story, so the touch on the card's own text did not count.
  await expect.element(page.getByRole('progressbar', { name: '1 of 3' })).toBeVisible();
  await button('Next story').click({ position: { x: 200, y: 100 } });
  // Close to the top edge, which must count as well: two touches lead from story 1 to story 3.
  await button('Next story').click({ position: { x: 200, y: 8 } });
  await expect.element(page.getByRole('progressbar', { name: '3 of 3' })).toBeVisible();
  // `\s` stands for whatever white space keeps the two words apart, be it a plain space or an
  // unbreakable one.
  await words(/your\scircle/);
});

it('leaves the face in its first photograph free on a low phone', async ({ onTestFinished }) => {
  // The size is noted before it is changed, because the viewport outlives the test and would
  // shrink the screens of later ones.
  const { innerWidth, innerHeight } = window;
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  await page.viewport(360, 640);
  await storage.write('velmora.onboarding.hello', '1');
  onTestFinished(draw(<WelcomeScreen />));
  await words(/See how they’re doing/);
  const person = () => document.querySelector('img[src*="curls-person"]')?.getBoundingClientRect();
  // The picture may not be there on the first draw. Without this wait the zeros in `chin` would
  // let the comparison pass with no picture at all.
  await expect.poll(person).toBeDefined();
  // Takes the chin to be halfway down the picture: with its top at 100 and a height of 400, that
  // is 300.
  const chin = () => (person()?.top ?? 0) + 0.5 * (person()?.height ?? 0);
  // The card's upper edge is reckoned as 20 pixels above its heading, so a change of the card's
  // padding has to be followed here.
  const card =
    page
      .getByText(/See how they’re doing/)
      .element()
      .getBoundingClientRect().top - 20;
  await expect.poll(chin).toBeLessThan(card);
});

it('opens the terms by the keyboard too', async ({ onTestFinished }) => {
  // Keeps the browser from really opening a page, and records the addresses.
  const open = vi.spyOn(links, 'open').mockResolvedValue();
  onTestFinished(draw(<SignUpScreen />));
  await field('Email').click();
  const terms = page.getByRole('link', { name: 'Terms' });
  // Goes on by Tab until the link has the focus. The limit of nine ends the loop if the link can't
  // be reached, and the last expectation then fails.
  for (let stops = 0; stops < 9 && document.activeElement !== terms.element(); stops++) await userEvent.tab();
  await userEvent.keyboard('{Enter}');
  // A single Tab, so the privacy link has to be the very next stop after the terms.
  await userEvent.tab();
  await userEvent.keyboard('{Enter}');
  // Only the path is compared, so the test holds for relative addresses and for any host.
  const opened = open.mock.calls.map(([address]) => new URL(address, location.href).pathname);
  expect(opened).toEqual(['/terms', '/privacy']);
});

it('says on Enter that an address is none, and stays in the field', async ({ onTestFinished }) => {
  onTestFinished(draw(<SignUpScreen />));
  // No dot after the @, which is what makes it implausible.
  await field('Email').fill('ada@velmora');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('alert')).toHaveTextContent(/email address doesn't look right/);
  expect(document.activeElement).toBe(field('Email').element());
  // The same line again changes nothing on the screen, so it is announced through the status
  // region instead of the alert.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('status')).toHaveTextContent(/email address doesn't look right/); // once more
  // Typed without a click: it completes the address only because the focus has stayed in the
  // field. The two refused tries must not have sent anything.
  await userEvent.keyboard('.test{Enter}');
  await expect.poll(() => auth.sendSignUpCode.mock.calls).toEqual([['ada@velmora.test']]);
});

it('keeps a wrong code and says why it was refused, until the next key', async ({ onTestFinished }) => {
  onTestFinished(draw(<SignUpScreen />));
  // Spaces and capitals are there to show that the next screen names the address in its normal
  // form.
  await field('Email').fill(' Ada@Velmora.test ');
  await button('Email me a code').click();
  await words('ada@velmora.test');
  await words('Resend code in 1:00');
  auth.verifySignUpCode.mockResolvedValue({ ok: false, status: 403, message: 'Token has expired or is invalid' });
  // Five digits are one too few, so Enter must not reach the server.
  await field('Code from the email').fill('12345');
  await userEvent.keyboard('{Enter}');
  expect(auth.verifySignUpCode).not.toHaveBeenCalled();
  await field('Code from the email').fill('123456');
  await userEvent.keyboard('{Enter}');
  await words(/That code is wrong or has expired/);
  await expect.element(field('Code from the email')).toHaveValue('123456');
  // Any change to the code takes the old refusal away, even one that leaves it incomplete.
  await field('Code from the email').fill('12345');
  await expect.poll(() => page.getByText(/wrong or has expired/).query()).toBeNull();
});

it('offers another code at once when the new password was the old one', async ({ onTestFinished }) => {
  await storage.write('velmora.remember.lastEmail', 'ada@velmora.test');
  onTestFinished(draw(<EmailScreen />));
  await expect.element(field('Email')).toHaveValue('ada@velmora.test');
  await button('Forgot password? Emails a code to reset it').click();
  await field('Code from the email').fill('123456');
  await button('Continue').click();
  await field('New password').fill('evening');

  // Refused at the code stage, so the password was never judged. The user is led back to the code,
  // which stays for correcting, and the wait goes on.
  auth.resetPasswordWithCode.mockResolvedValueOnce({ ok: false, stage: 'code', message: 'Token has expired' });
  await button('Save and sign in').click();
  await words(/Check the latest email/);
  await expect.element(field('Code from the email')).toHaveValue('123456');
  await words(/Resend code in/);

  const message = 'New password should be different from the old password.';
  // Refused at the password stage, by which time the code has been used up. Hence the field is
  // emptied and another code is offered without the minute's wait.
  auth.resetPasswordWithCode.mockResolvedValueOnce({ ok: false, stage: 'password', message });
  await button('Continue').click();
  await button('Save and sign in').click();
  await words(/already your password/);
  await expect.element(field('Code from the email')).toHaveValue('');
  await expect.element(button('Send a new code')).toBeEnabled();
});

it('goes on with the code that it has just sent to somebody who left its screen', async ({ onTestFinished }) => {
  // The second spelling is the same address once it is normalised, so the stored time is found and
  // no second request goes out.
  for (const typed of ['ada@velmora.test', ' ADA@VELMORA.TEST']) {
    const release = draw(<EmailScreen />);
    onTestFinished(release);
    await field('Email').fill(typed);
    await button('Forgot password? Emails a code to reset it').click();
    // Allows ten seconds for a slow run, from 1:00 down to 0:50.
    await words(/Resend code in (1:00|0:5\d)/);
    // Released here so that the second round starts from a fresh screen; the hook above covers a
    // round that fails before this.
    release();
  }
  expect(auth.requestPasswordReset).toHaveBeenCalledExactlyOnceWith('ada@velmora.test');
});

it('opens at the code that somebody looked for in their mail, until it has served', async ({ onTestFinished }) => {
  let release = draw(<SignUpScreen />);
  // Wrapped in a function so that it releases the screen drawn last, not the first one.
  onTestFinished(() => release());
  const closeAndOpen = () => {
    release();
    release = draw(<SignUpScreen />);
  };
  await field('Email').fill('Ada@velmora.test');
  await button('Email me a code').click();
  await words(/Resend code in/);

  closeAndOpen();
  await words('ada@velmora.test');
  await words(/Resend code in (1:00|0:5\d)/);
  await button('Use a different email').last().click();
  await expect.element(field('Email')).toHaveValue('ada@velmora.test');
  // Another address has no wait of its own, so its code goes out although the first was sent only
  // seconds ago.
  await field('Email').fill('noor@velmora.test');
  await button('Email me a code').click();
  await words('noor@velmora.test');
  // The request gets the address as typed, capital included; it is normalised for display and
  // storage. Reopening the screen has added no call.
  expect(auth.sendSignUpCode.mock.calls).toEqual([['Ada@velmora.test'], ['noor@velmora.test']]);

  await field('Code from the email').fill('123456');
  await button('Continue').click();
  // Polled, since the stored code is removed only after the server has said yes.
  await expect.poll(() => storage.read('velmora.code.signUp')).toBeNull();
  closeAndOpen();
  await expect.element(field('Email')).toHaveValue('');

  // Exactly an hour is already too old: the age has to be less than 3,600,000 ms for the screen to
  // open at the code.
  const anHourAgo = { to: 'ada@velmora.test', at: Date.now() - 3_600_000 };
  await storage.write('velmora.code.signUp', JSON.stringify(anHourAgo));
  closeAndOpen();
  await expect.element(field('Email')).toHaveValue('');
});

it('sends another code after a minute, also when the clock was ahead at the last one', async ({ onTestFinished }) => {
  // Only Date is faked. The interval that redraws the countdown stays real, so the screen notices
  // the new time by itself.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // A time ahead of the clock is pulled back to now when it is read, so the wait is 60 seconds
  // instead of a day and a minute.
  const tomorrow = { to: 'ada@velmora.test', at: Date.now() + 86_400_000 };
  await storage.write('velmora.code.signUp', JSON.stringify(tomorrow));
  onTestFinished(draw(<SignUpScreen />));
  await words(/Resend code in 1:00/);
  // One second more than the wait, so the button must be free.
  vi.setSystemTime(Date.now() + 61_000);
  await button('Send a new code').click();
  await words(/Resend code in 1:00/);
  // The one call comes from the button; opening the screen with a stored code sent nothing.
  expect(auth.sendSignUpCode).toHaveBeenCalledExactlyOnceWith('ada@velmora.test');
});

/**
 * Negative seconds give a time in the future: ago(-7200) is two hours ahead.
 */
const ago = (seconds: number) => String(Date.now() - seconds * 1000);

// After 20 seconds 40 are left, or 39 if the clock has just moved on; after 60 none are, so a new
// code is sent. A time ahead is cut to now and counts as fresh. 'yesterday' becomes NaN, which
// means no wait. The times are functions because they must be worked out when the test runs, not
// when the table is read.
it.each<[string, () => string | null, number, RegExp]>([
  ['no code yet', () => null, 1, /in 1:00/],
  ['a code of 20 seconds ago', () => ago(20), 0, /in 0:(40|39)/],
  ['a code of a minute ago', () => ago(60), 1, /in 1:00/],
  ['a code from a clock that was ahead', () => ago(-7200), 0, /in (1:00|0:59)/],
  ['an unreadable time', () => 'yesterday', 1, /in 1:00/],
])('sends a first code only when none is fresh: %s', async (_, stored, sent, wait) => {
  const text = stored();
  if (text !== null) await storage.write('velmora.signup.sent.ada', text);
  // Another account's fresh code, which must not hold back the one for ada.
  await storage.write('velmora.signup.sent.noor', ago(5));
  const release = draw(<VerifyScreen />);
  await words(wait);
  await words(/This Google account is new/);
  expect(auth.sendMyCode).toHaveBeenCalledTimes(sent);
  release();
});
