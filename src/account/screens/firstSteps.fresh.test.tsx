import type { Session } from '@supabase/supabase-js';
import { type Href, router, Stack, usePathname } from 'expo-router';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setMyPhoto } from '@/account/myPhoto';
import { pickFromLibrary, type PhotoPick } from '@/backend/media/photoPicking';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { battery } from '@/platform/device/battery';
import { permissions } from '@/platform/device/permissions';
import { storage } from '@/platform/kept/storage';
import { setMyBirthday } from '../birthdays/birthdays';
import { showRoutes } from '@/testing/stage';
import { AuthContext, type AuthContextValue, type AuthResult } from '../AuthContext';
import { JourneyContext, type JourneyContextValue } from '../JourneyContext';
import { GrantsScreen } from './GrantsScreen';
import { IntroScreen } from './IntroScreen';
import { LocationPermissionScreen } from './LocationPermissionScreen';
import { RegisterScreen } from './RegisterScreen';

// With `spy` the modules keep their real behaviour, and a test replaces only the calls that it
// names.
vi.mock('@/account/myPhoto', { spy: true });
vi.mock('@/backend/media/photoPicking', { spy: true });
vi.mock('../birthdays/birthdays', { spy: true });

const happened: string[] = [];
let answer: AuthResult = { ok: true };
let told: Record<string, unknown> = {};
let invite: string | null = null;
let release = () => {};

const profile = { display_name: 'Ada' };
/**
 * Notes the call before answering, so an attempt that is refused is in the list too.
 */
const createProfile = async (name: string) => {
  happened.push(`create ${name}`);
  return answer;
};
const refreshProfile = async () => void happened.push('refresh');
const advance = (event: string) => void happened.push(event);

function Layout() {
  // Only the fields that these screens read are filled in, hence the casts.
  const session = { user: { id: 'ada', user_metadata: told } } as unknown as Session;
  const auth = { status: 'ready', session, profile, createProfile, refreshProfile } as unknown as AuthContextValue;
  return (
    <ThemeProvider>
      <AuthContext value={auth}>
        <JourneyContext value={{ advance, invite } as JourneyContextValue}>
          <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
        </JourneyContext>
      </AuthContext>
    </ThemeProvider>
  );
}

/**
 * Catches every other route and prints its path, so a test can read where a screen has led.
 */
const Elsewhere = () => <Text>At {usePathname()}</Text>;

async function open(path: string) {
  // The browser's address outlives a test, so each one starts again from the index.
  history.replaceState(null, '', '/');
  release = showRoutes({
    './_layout.tsx': Layout,
    './index.tsx': Elsewhere,
    './register.tsx': RegisterScreen,
    './intro/[step].tsx': IntroScreen,
    './permissions/location.tsx': LocationPermissionScreen,
    './permissions/grants.tsx': GrantsScreen,
    './[...elsewhere].tsx': Elsewhere,
  });
  // Navigation waits until the router has its methods, which it gets once the routes are mounted.
  return expect
    .poll(() => router.canDismiss)
    .toBeDefined()
    .then(() => router.replace(path as Href));
}

const button = (name: string | RegExp) => page.getByRole('button', { name });

beforeEach(async () => {
  // Emptied in place, because the functions above hold on to this very array.
  happened.length = 0;
  [answer, told, invite] = [{ ok: true }, {}, null];
  // Names and marks stored by one test would otherwise be found by the next.
  await storage.remove(...(await storage.keys('velmora.')));
});
// The screens go first, so that none of them meets a real function where it had a mock.
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

it('fills in the name that the sign-in tells, and keeps what was typed when the profile does not save', async () => {
  // A name from an earlier visit is stored as well, so the 'Ada' below shows that it does not win.
  await storage.write('velmora.remember.givenName', 'Noor');
  told = { full_name: 'Ada Lune' };
  answer = { ok: false, message: 'Not now.' };
  await open('/register');
  const name = page.getByLabelText('Your name');
  await expect.element(name).toHaveValue('Ada');
  // Spaces alone are no name, so the button must stay disabled.
  await name.fill('   ');
  await expect.element(button('Looks good')).toBeDisabled();
  await name.fill(' Sam Reed ');
  // The greeting takes the first word of the trimmed text, while the field keeps its spaces.
  await expect.element(page.getByRole('heading', { name: 'Hi, Sam.' })).toBeVisible();
  await button('Looks good').click();
  await expect.element(page.getByText('Not now.')).toBeVisible();
  await expect.element(name).toHaveValue(' Sam Reed ');
  // Two spaces follow "create" because the name is handed over as typed; only the remembered copy
  // below is trimmed.
  expect(happened).toEqual(['profile-created', 'create  Sam Reed ']); // the introduction waits before there is a profile
  expect(await storage.read('velmora.remember.givenName')).toBe('Sam Reed');
});

it('adds a picture that was still being written, though the birthday before it does not save', async () => {
  // The birthday fails on purpose, and this keeps its report out of the test's output.
  vi.spyOn(console, 'error').mockReturnValue();
  // Held open by hand, so that the profile can be saved while the picture is still on its way.
  const picked = Promise.withResolvers<PhotoPick>();
  // The first pick stays pending and the second is cancelled at once, which must not throw away
  // the first.
  vi.mocked(pickFromLibrary).mockReturnValueOnce(picked.promise).mockResolvedValueOnce({ cancelled: true });
  vi.mocked(setMyBirthday).mockImplementation(async ({ day, month }) => {
    happened.push(`born ${day}.${month}.`);
    throw new Error('no birthdays here');
  });
  // `push` returns the new length, here 4, and the template turns it into the string '4' as the
  // result.
  vi.mocked(setMyPhoto).mockImplementation(async (file) => `${happened.push(`photo ${file}`)}`);
  await open('/register');
  await page.getByLabelText('Your name').fill('Ada');
  await button('Birthday, optional: not added').click();
  // One press makes the day 2 and leaves the month at 1, so the list shows "born 2.1.".
  await button('Day, one more').click();
  await button('Done').click();
  await button(/^Add a profile picture/).click();
  await button(/^Add a profile picture/).click(); // and thinks better of another one
  await button('Looks good').click();
  // The list stops here although a picture was chosen, since its file has not arrived.
  await expect.poll(() => happened).toEqual(['profile-created', 'create Ada', 'born 2.1.']);
  picked.resolve({ uri: 'cache/ada.jpg' });
  // Skips the three entries checked above. The refresh has to follow the photo for the profile to
  // show it.
  await expect.poll(() => happened.slice(3)).toEqual(['photo cache/ada.jpg', 'refresh']);
});

it('begins the introduction at its first page, whatever the address says, and ends it at the invite', async () => {
  // Shown as a whole percentage, 0.456 is rounded up to 46%.
  vi.spyOn(battery, 'level').mockResolvedValue(0.456);
  invite = 'person:ABC123';
  // There are three pages, so a 7 in the address must lead to the first and not past the end.
  await open('/intro/7');
  await expect.element(page.getByRole('progressbar', { name: '1 of 3' })).toBeVisible();
  await button('Next').click();
  await expect.element(page.getByText('46%')).toBeVisible();
  await button('Next').last().click();
  await button('Go to Home').click();
  await expect.element(page.getByText('At /people')).toBeVisible();
  // With an invite waiting the way leads to the people page, and nothing is left to go back to, so
  // the introduction cannot be reopened by going back.
  expect([happened, router.canGoBack()]).toEqual([['intro-seen'], false]);
});

it('asks only for what was chosen, and goes on when that fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // Asking rejects, yet the next screen must still open.
  const ask = vi.spyOn(permissions, 'ask').mockRejectedValue(new Error('no location here'));
  await open('/permissions/location');
  await page.getByRole('radio', { name: /^Only while open/ }).click();
  await button('Continue').click();
  await expect.element(page.getByRole('heading', { name: 'A few permissions.' })).toBeVisible();
  // Choosing "Only while open" may not ask for location in the background as well.
  expect(ask.mock.calls).toEqual([['location']]);
});

it('shows what has become of a permission when the user comes back, and opens the settings where asking is over', async () => {
  // Reassigned further down: the mock reads this variable at each call, so later reads see the new
  // state.
  let background = { granted: false, mayAsk: false };
  const granted = { granted: true, mayAsk: false };
  vi.spyOn(permissions, 'read').mockImplementation(async (which) =>
    which === 'backgroundLocation' ? background : granted,
  );
  const ask = vi.spyOn(permissions, 'ask');
  await open('/permissions/grants');
  await expect.element(page.getByText(/Only while open: turn on all the time in Android settings$/)).toBeVisible();
  // `mayAsk` is false, so the button must lead to the dialog and not to another request.
  await button('Allow location all the time').click();
  await page.getByText('OK', { exact: true }).click();
  expect(ask).not.toHaveBeenCalled();
  background = granted;
  // Stands for coming back to the app, which makes the screen read the permissions again.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByLabelText('All the time')).toBeVisible();
  await button('Go to Home').click();
  await expect.element(page.getByText('At /sky')).toBeVisible();
  expect(happened).toEqual(['permissions-done']);
});
