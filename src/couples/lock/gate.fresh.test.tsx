/*
 * Runs the lock of the couples room in a browser, on a small set of routes, and checks what is
 * drawn, what stays mounted and what is stored while the room is shut. Each test sets a lock,
 * either live with turnOn or on the device with saveLock and a reload, then opens the routes and
 * moves with the router. The lock and its stored secrets are shared by the tests, so afterEach
 * turns it off, shuts the room and clears the owner before the next one.
 */
import type {} from '@vitest/browser-playwright';
import { router, Stack } from 'expo-router';
import { type ComponentProps, useState } from 'react';
import { Text, TextInput } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AuthContext, type AuthContextValue, useAuth } from '@/account/AuthContext';
import { loadOutbox, saveOutbox } from '@/backend/data/outbox';
import { setOwner } from '@/backend/data/owner';
import { PeopleStage } from '@/circles/people/people.fake';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { PlayGroupGame } from '@/games/sessions/live/PlayGroupGame';
import { biometrics } from '@/platform/kept/biometrics';
import { secrets } from '@/platform/kept/secrets';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { showRoutes } from '@/testing/stage';
import { MoreMenu } from '@/ui/dev2/MoreMenu';
import { CouplesLayout } from '../room/CouplesLayout';
import { CoupleRoomLock } from './CoupleRoomLock';
import { saveLock } from './lockDevice';
import { couplesLock } from './useCouplesLock';

/**
 * Does nothing at first, so afterEach can call it even when a test fails before open.
 */
let release = () => {};
afterEach(async () => {
  // The routes go first, so no mounted screen reacts while the lock is being reset.
  release();
  await couplesLock.turnOff();
  couplesLock.lockRoom();
  setOwner(null);
  vi.restoreAllMocks();
});
standStill();

const us = circleOf(1, 'Us', 'couple');
/**
 * Shared by the tests, so calls add up. Those that need a fresh count use mockClear first.
 */
const signOut = vi.fn<() => Promise<void>>();

/**
 * Serves as the access token, by which the lock tells one sign-in from the next. It is read when
 * Everything renders, so it has to change before open.
 */
let signIn = 'first';
/**
 * Takes the auth that PeopleStage provides and replaces just the token and signOut, so it has to
 * be rendered inside that stage.
 */
function Everything() {
  const { session, ...others } = useAuth();
  const auth = { ...others, session: { ...session, access_token: signIn }, signOut } as AuthContextValue;
  return (
    <AuthContext value={auth}>
      <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
    </AuthContext>
  );
}

/**
 * Keeps its text in its own state, which a remount would empty. Finding the text again after the
 * PIN therefore proves that the page stayed mounted under the lock.
 */
function Memory() {
  const [text, setText] = useState('');
  return (
    <>
      <TextInput aria-label="Title" value={text} onChangeText={setText} />
      <MoreMenu
        kicker="Menu"
        items={[{ key: 'a', title: 'A secret choice', onPress: () => {} }]}
        button={(open) => <Text onPress={open}>Open menu</Text>}
      />
    </>
  );
}

/**
 * An argument replaces the default as a whole: a stage given without rooms doesn't get the
 * couple's room from here.
 */
function open(stage: Partial<ComponentProps<typeof PeopleStage>> = { rooms: [us] }) {
  release = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <PeopleStage {...stage}>
          <Everything />
        </PeopleStage>
      </ThemeProvider>
    ),
    './index.tsx': () => <Text>Outside</Text>,
    './couples/_layout.tsx': CouplesLayout,
    './couples/memory.tsx': Memory,
    './couples/info.tsx': () => <Text>About the two</Text>,
    './media.tsx': () => (
      <CoupleRoomLock roomId={us.id} title="Media">
        <Text>Their photos</Text>
      </CoupleRoomLock>
    ),
    './games/play/[id].tsx': PlayGroupGame,
    './welcome.tsx': () => <Text>Welcome</Text>,
  });
}

/**
 * Exact, because a looser match for "1" would take any button with a 1 in its name.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
async function type(pin: string) {
  for (const digit of pin) await button(digit).click();
}
const question = page.getByRole('heading', { name: 'Enter your PIN' });

it('keeps a half-written form under the lock, and opens what a notification asked for after the PIN', async () => {
  open();
  // Turning the lock on leaves the room open, so the form can be filled in without a PIN until
  // lockRoom shuts it.
  await couplesLock.turnOn(ME, '0451', false);
  router.navigate('/couples/memory');
  await page.getByLabelText('Title').fill('Our first trip');
  await page.getByText('Open menu').click();
  await expect.element(page.getByText('A secret choice')).toBeVisible();

  couplesLock.lockRoom();
  await expect.element(question).toBeVisible();
  // The two checks differ on purpose: the menu has to leave the document altogether, while the
  // form is only hidden and keeps its state.
  await expect.element(page.getByText('A secret choice')).not.toBeInTheDocument();
  await expect.element(page.getByLabelText('Title')).not.toBeVisible();
  // Moves on while the room is shut. The question has to stay, and the PIN then opens this page
  // with the form one step back.
  router.navigate('/couples/info');
  await expect.element(question).toBeVisible();

  await type('0451');
  await expect.element(page.getByText('About the two')).toBeVisible();
  router.back();
  await expect.element(page.getByLabelText('Title')).toHaveValue('Our first trip');
  await expect.element(page.getByText('A secret choice')).toBeVisible();
});

it('draws nothing of the room before the first PIN, on pages of its chat either, and says how many tries are left', async () => {
  await saveLock(ME, '0451', false);
  // saveLock only writes to the device. The reload makes couplesLock read it, as at a start of the
  // app, so no PIN has been given yet.
  await couplesLock.reload();
  open();
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate('/media');
  await expect.element(question).toBeVisible();
  await expect.element(page.getByText('Their photos')).not.toBeInTheDocument();
  // The first two misses give no number, the third leaves 2 tries and the fourth 1. The fifth,
  // after the loop, starts the wait and disables the keys.
  for (const words of ['Try again.', 'Try again.', '2 tries left before a wait.', '1 try left before a wait.']) {
    await type('1111');
    await expect.element(page.getByText(`That PIN didn't match. ${words}`)).toBeVisible();
  }
  await type('1111');
  // Stops after "0:" because the seconds run down while the test looks.
  await expect.element(page.getByText('Too many wrong PINs. Try again in 0:')).toBeVisible();
  await expect.element(button('1')).toBeDisabled();
});

it.each([
  ['chat', '/media', 'Their photos'],
  ['game', `/games/play/${idOf(7)}`, 'Tic-tac-toe'],
])('draws nothing of a %s while it is unknown whose it is, as the rooms could not be read', async (_, path, drawn) => {
  await couplesLock.turnOn(ME, '0451', false);
  // The game belongs to the couple's room, but with the lists failed nothing can tell that the
  // room is a couple's.
  const game = { id: idOf(7), constellation_id: us.id, kind: 'tictactoe', seats: 2, players: [ME], status: 'open' };
  open({ lists: 'failed', answers: { circle_games: () => [game] } });
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate(path as '/media/[id]');
  await expect.element(button('Try again')).toBeVisible();
  // Looks only once "Try again" is there. Asked earlier, it would pass simply because nothing had
  // been drawn yet.
  expect(page.getByText(drawn).elements()).toEqual([]);
});

it('stays shut when signing out fails, and then loses its lock and nothing else', async () => {
  await saveLock(ME, '0451', true);
  // A cancelled prompt leaves the room shut, so the test can go on to the forgotten PIN.
  vi.spyOn(biometrics, 'confirm').mockResolvedValue('cancelled');
  await couplesLock.reload();
  setOwner(ME);
  open();
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate('/couples/info');
  await expect.element(question).toBeVisible();
  await vi.waitFor(() => expect(biometrics.confirm).toHaveBeenCalledOnce());
  await button('Forgot your PIN?').click();
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // Fails once only: the first press has to leave the room shut and the lock stored, and the
  // second one goes through.
  signOut.mockRejectedValueOnce(new Error('offline'));
  await button('Sign out').click();
  await vi.waitFor(() => expect(signOut).toHaveBeenCalled());
  await expect.element(page.getByText('About the two')).not.toBeInTheDocument();
  expect(await secrets.read('velmora.couplesLock.v1')).not.toBeNull();

  signOut.mockClear().mockImplementation(async () => setOwner(null));
  // An unsent message that has to outlive the sign-out, which may remove the lock but nothing
  // else.
  await saveOutbox(us.id, [{ localId: 'a', body: 'Not sent yet', at: '', state: 'failed' }]);
  await button('Sign out').click();
  await vi.waitFor(async () => expect(await secrets.read('velmora.couplesLock.v1')).toBeNull());
  expect(signOut).toHaveBeenCalledExactlyOnceWith({ keepsPhone: true });
  // The sign-out set the owner to null, so it is put back before the outbox is read.
  setOwner(ME);
  expect(await loadOutbox(us.id)).toMatchObject([{ body: 'Not sent yet' }]);
});

it('has no lock after the next sign-in when the app was closed while whoever forgot the PIN signed out', async () => {
  await saveLock(ME, '0451', false);
  await couplesLock.reload();
  open();
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate('/couples/info');
  await button('Forgot your PIN?').click();
  // A promise that never settles holds the sign-out halfway, and the release below then stands for
  // closing the app.
  signOut.mockClear().mockReturnValue(new Promise(() => {}));
  await button('Sign out').click();
  await vi.waitFor(() => expect(signOut).toHaveBeenCalled());
  release();

  await couplesLock.reload();
  open();
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate('/couples/info');
  await expect.element(question).toBeVisible(); // it is still the same sign-in
  release();

  // With another token the same stored lock no longer counts: the room opens without a PIN, and
  // the lock is removed from the device.
  signIn = 'next';
  open();
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate('/couples/info');
  await expect.element(page.getByText('About the two')).toBeVisible();
  await vi.waitFor(async () => expect(await secrets.read('velmora.couplesLock.v1')).toBeNull());
});

it('asks for a finger once, and only where the lock is what the user sees', async () => {
  vi.spyOn(biometrics, 'confirm').mockResolvedValue('cancelled');
  open();
  await couplesLock.turnOn(ME, '0451', true);
  router.navigate('/couples/info');
  await expect.element(page.getByText('About the two')).toBeVisible();
  // Lies over the couples page, which stays mounted beneath. The lock is then in the document but
  // not in front, and must not ask for a finger.
  router.navigate('/welcome');
  await expect.element(page.getByText('Welcome')).toBeVisible();
  couplesLock.lockRoom();
  await expect.element(page.getByText('Forgot your PIN?')).toBeInTheDocument();
  await new Promise((resolve) => setTimeout(resolve, 100)); // the wrong PINs so far are read first
  expect(biometrics.confirm).not.toHaveBeenCalled();

  router.back();
  await vi.waitFor(() => expect(biometrics.confirm).toHaveBeenCalledOnce());
  await button('Forgot your PIN?').click();
  await button('Keep trying').click();
  // Waits until the keys are back, so a second prompt would have had its chance before the calls
  // are counted.
  await expect.element(button('1')).toBeEnabled();
  expect(biometrics.confirm).toHaveBeenCalledOnce();
});

it('keeps the room shut while the lock cannot be read, and lets a finger open it', async () => {
  await saveLock(ME, '0451', true);
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // Makes the reload below fail, which is not the same as finding no lock: the room has to stay
  // shut.
  vi.spyOn(secrets, 'read').mockRejectedValue(new Error('keystore'));
  await couplesLock.reload();
  open();
  await expect.element(page.getByText('Outside')).toBeVisible();
  router.navigate('/couples/info');
  await expect.element(page.getByText(/^We couldn't check the lock/)).toBeVisible();
  // Gives back the real read, so "Try again" can find the lock. The new spy has to come after it,
  // or it would be undone as well.
  vi.restoreAllMocks();
  vi.spyOn(biometrics, 'confirm').mockResolvedValue('confirmed');
  await button('Try again').click();
  await expect.element(page.getByText('About the two')).toBeVisible();
});
